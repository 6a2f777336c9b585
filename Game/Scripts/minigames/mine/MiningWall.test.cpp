/*
 * Tests the wall's rules against the real item and mini game modules, without a window. The
 * fixture hands out tools, and its helpers write rock into the saved cells and read it back as
 * strings of digits, so a case shows the wall before and after a dig. The tests cover the first
 * rise, the reach of the tools, payment and saving, and a long descent through the wall prefabs.
 */
#include "minigames/mine/MiningWall.h"
#include "Tests/Tests.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameModule.h"

namespace {
struct Mine : testing::Test, ModuleControl {
    void SetUp() override {
        for (auto* id : {ItemId::Pickaxe, ItemId::Bomb, ItemId::PrimingDevice}) ItemModule->AddItem(id, 20);
    }
    static List<Ref<MiningGridSaveData>>& Cells() { return MiniGameModule->GetMiningGridData(); }
    /// What follows the open rows, written as in the blocks; h is hard rock with a crack.
    static void Rock(const string& rows) {
        // Four open rows of seven come first, so rock starts at cell 28. Cells beyond the given
        // string keep what they had.
        int cell = 28;
        for (char sign : rows)
            if (sign != ' ') {
                auto& rock = *(Cells()[cell++] = New<MiningGridSaveData>());
                rock.type = sign == 'h' ? MiningGridType::TwoHpGrid : MiningGridType(sign - '0');
                // A cracked cell has the type of hard rock but 1 hp, a state that GetHpByGridType
                // never gives.
                rock.hp = sign == 'h' ? 1 : MiningGridCreateDataPrefab::GetHpByGridType(rock.type);
            }
    }
    /// The same way, from the first row of rock on, as it was before the wall rose.
    string Rows(int count) const {
        // Putting the risen rows back in front keeps the numbering from before the dig, so cell 28
        // is the same cell however far the wall went up.
        auto cells = wall->risen;
        cells.AddRange(Cells());
        string rows;
        for (int i = 28; i < 28 + 7 * count; i++) {
            if (i > 28 && i % 7 == 0) rows += ' ';
            rows += cells[i]->type == MiningGridType::TwoHpGrid && cells[i]->hp == 1 ? 'h' : char('0' + int(cells[i]->type));
        }
        return rows;
    }
    Ref<MiningWall> wall = New<MiningWall>();
};
}    // namespace

TEST_F(Mine, BeginsWithFourOpenRowsAndRises) {
    // Four open rows and one block of six make 28 + 42 cells.
    ASSERT_EQ(Cells().Count(), 70);
    EXPECT_EQ(MiniGameModule->GetlineCount(), 6);
    EXPECT_EQ(wall->Range(DigToolType::SimpleDig, 28), List<int>{28});
    EXPECT_TRUE(wall->Dig(DigToolType::SimpleDig, 28));
    EXPECT_EQ(MiniGameModule->GetlineCount(), 7);
    EXPECT_EQ(Cells()[21]->type, MiningGridType::Empty) << "it went up by a row";
    EXPECT_EQ(Cells()[22]->type, MiningGridType::OneHpGrid);
    // The wall was shorter than twelve rows, so a block was added before the top row left: 70 + 42
    // - 7 = 105.
    EXPECT_GE(Cells().Count(), 12 * 7);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Pickaxe), 19);
}

TEST_F(Mine, ToolsOpenWhatTheyReach) {
    using enum DigToolType;
    // The first sign of a string is cell 28 and the middle of that row is 31. In the chain case,
    // breaking 28 opens the pocket at 29, then 36 below it, then 37 beside that.
    const struct {
        const char* name;
        DigToolType tool;
        int cell;
        const char *before, *after;
        bool isUsed;
    } digs[]{{"buried rock", SimpleDig, 35, "1111111 1111111", "1111111 1111111", false},
        {"hard rock cracks", SimpleDig, 28, "2111111 1111111", "h111111 1111111", true},
        {"and breaks", SimpleDig, 28, "h111111 1111111", "0111111 1111111", true},
        {"stone stays", SimpleDig, 28, "3111111 1111111", "3111111 1111111", false},
        {"pockets open in a chain", SimpleDig, 28, "1411111 1441111", "0011111 1001111", true},
        {"a bomb needs room", CrosswiseDig, 28, "1111111 1111111", "1111111 1111111", false},
        {"a bomb, to hard rock and stone", CrosswiseDig, 31, "1210131 1111111", "1h00031 1111111", true},
        {"a bomb through cracked rock", CrosswiseDig, 31, "11h0111 1111111", "0000000 1111111", true},
        {"a charge breaks all around", RangeDig, 31, "1120311 1121211", "1100311 1100011", true},
        {"nothing to open", RangeDig, 7, "1111111 1111111", "1111111 1111111", false}};
    for (auto& [name, tool, cell, before, after, isUsed] : digs) {
        SCOPED_TRACE(name);
        BaseModule::MiniGameDiskData()->ClearMiningGridData();
        // A refused dig does not clear risen, and Rows would then put the rows of the previous
        // case in front.
        wall->risen.Clear();
        Rock(before);
        const int had = ItemModule->GetItemCount(MiningWall::ItemOf(tool));
        EXPECT_EQ(wall->Dig(tool, cell), isUsed);
        EXPECT_EQ(Rows(2), after);
        // The bool counts as 1 or 0, so a refused dig must leave the number of tools unchanged.
        EXPECT_EQ(ItemModule->GetItemCount(MiningWall::ItemOf(tool)), had - isUsed);
    }
}

TEST_F(Mine, PaysOnceWhatLiesInIt) {
    // Hard rock at 28 with a pocket at 29, and an item in both.
    Rock("2411111");
    for (int cell : {28, 29}) Cells()[cell]->itemId = "5105", Cells()[cell]->itemCount = 1;
    const int had = ItemModule->GetItemCount("5105");
    // The first hit just cracks the rock, so nothing may be paid yet.
    wall->Dig(DigToolType::SimpleDig, 28);
    EXPECT_EQ(ItemModule->GetItemCount("5105"), had + 0);
    // The crack and the item must outlast saving, or a reload would mend the rock or lose its
    // reward.
    const auto saved = FromJson<Ref<MiniGameDiskData>>(ToJson(BaseModule::MiniGameDiskData()));
    EXPECT_EQ(saved->miningGridData[28]->hp, 1);
    EXPECT_EQ(saved->miningGridData[28]->itemId, "5105");
    wall->Dig(DigToolType::SimpleDig, 28);
    EXPECT_EQ(ItemModule->GetItemCount("5105"), had + 2) << "with the pocket beside it";
    // Both cells opened before the wall rose, so they keep their original numbers.
    EXPECT_EQ(wall->finds.Select([](auto& find) { return find.cell; }), (List<int>{28, 29}));
    ItemModule->RemoveAllItem(ItemId::Pickaxe);
    EXPECT_FALSE(wall->Dig(DigToolType::SimpleDig, 29)) << "no tool is left";
}

TEST_F(Mine, NeverEnds) {
    auto deep = [&](int depth, std::initializer_list<const char*> names) {
        auto tier = wall->createDatas.Add(New<SetMiningGridCreateData>());
        tier->maxDeepLineCount = depth;
        for (auto* name : names)
            tier->createDatas.Add(Load<Entity>(string("MiniGame/Mining/") + name)->GetComponent<MiningGridCreateDataPrefab>());
    };
    deep(30, {"Wall_1_1", "Wall_1_2", "Wall_1_3", "Wall_1_4"});
    deep(70, {"Wall_2_1", "Wall_2_2", "Wall_2_3", "Wall_2_4"});
    deep(130, {"Wall_3_1", "Wall_3_2", "Wall_3_3", "Wall_3_4"});
    deep(100000, {"Wall_4_1", "Wall_4_2", "Wall_4_3", "Wall_4_4"});
    ItemModule->AddItem(ItemId::Pickaxe, 5000);
    // A depth of 200 lies past the third limit of 130, so the last tier is reached too.
    for (int digs = 0; MiniGameModule->GetlineCount() < 200; digs++) {
        // The cap turns a wall that makes no progress into a failure instead of an endless loop.
        ASSERT_LT(digs, 3000);
        int lowest = -1;
        // Scanning from top to bottom leaves the deepest cell that a pickaxe can work on.
        for (int cell = 0; cell < Cells().Count(); cell++)
            if (!wall->Range(DigToolType::SimpleDig, cell).IsEmpty()) lowest = cell;
        ASSERT_GE(lowest, 0) << "shut at " << MiniGameModule->GetlineCount();
        ASSERT_TRUE(wall->Dig(DigToolType::SimpleDig, lowest));
        ASSERT_GE(Cells().Count(), 12 * 7);
        // Blocks are added just below 84 cells, so the wall should peak at 77 + 42 = 119, well
        // under this bound.
        ASSERT_LE(Cells().Count(), 200);
    }
}
