/*
 * Carries out the rules of digging through the mine wall, whose cells lie in the mini game save as
 * one flat list, seven to a row. Dig asks Range what the tool would affect, spends one tool and
 * sends the reached cells through Hit, which hands broken rock to Open for its payout. Rise then
 * adds blocks at the bottom and takes rows off the top. What came of it stays in finds and risen
 * until the next Dig that succeeds.
 */
#include "minigames/mine/MiningWall.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameModule.h"
#include "util/ListEx.h"

DESCRIBE(MiningGridCreateDataPrefab, BaseObject, grid, gifts);
DESCRIBE(SetMiningGridCreateData, Object, maxDeepLineCount, createDatas);

// ---- blocks

/// What lies in the cells of a block.
static const char* GiftOf(char sign) {
    // A sign without a case, such as the dot, gives an empty id, which RockCell turns into an item
    // count of 0.
    switch (sign) {
    case 'f': return "10001";
    case 'a': return "10011";
    case 'k': return "10012";
    case 's': return "5002";
    case 'p': return "5218";
    case 'b': return "5219";
    case 'g': return "5220";
    case 'h': return "5201";
    case 'w': return "5105";
    case 'm': return "5106";
    case 'c': return "5104";
    case 't': return "5107";
    case 'n': return "5108";
    case 'd': return "5006";
    case 'e': return "5301";
    case 'o': return "5009";
    default: return "";
    }
}
int MiningGridCreateDataPrefab::GetHpByGridType(MiningGridType type) {
    using enum MiningGridType;
    return type == OneHpGrid ? 1 : type == TwoHpGrid ? 2 : type == UnDestoryableGrid ? 3 : 0;
}
static Ref<MiningGridSaveData> RockCell(MiningGridType type, const string& itemId = {}) {
    auto cell = New<MiningGridSaveData>();
    cell->type = type;
    cell->hp = MiningGridCreateDataPrefab::GetHpByGridType(type);
    cell->itemId = itemId;
    cell->itemCount = itemId.empty() ? 0 : 1;
    return cell;
}
MiningWall::Cells MiningGridCreateDataPrefab::Cells() const {
    MiningWall::Cells cells;
    // Both strings are read by the same index, blanks included, so the breaks between rows must
    // sit at the same places in grid and gifts.
    for (int i = 0; i < int(std::min(grid.size(), gifts.size())); i++)
        if (grid[i] != ' ') cells.Add(RockCell(MiningGridType(grid[i] - '0'), GiftOf(gifts[i])));
    return cells;
}

// ---- what a tool reaches

/// So far to the right and down; -1 is outside.
static int Beside(const MiningWall::Cells& cells, int cell, int right, int down) {
    // The column is checked apart from the index, because one step right of cell 34 is 35, a valid
    // index but the start of the next row.
    const int column = cell % MiningWall::RowCells + right, next = cell + down * MiningWall::RowCells + right;
    return column < 0 || column >= MiningWall::RowCells || next < 0 || next >= cells.Count() ? -1 : next;
}
static constexpr std::pair<int, int> NextTo[]{{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
// The cells straight above and below come before their diagonals: Hit passes over rock that
// touches no open cell yet, so the way to a corner has to be opened first.
static constexpr std::pair<int, int> AllAround[]{{0, -1}, {-1, -1}, {1, -1}, {0, 1}, {-1, 1}, {1, 1}, {-1, 0}, {1, 0}};

string MiningWall::ItemOf(DigToolType tool) {
    return tool == DigToolType::SimpleDig      ? ItemId::Pickaxe
           : tool == DigToolType::CrosswiseDig ? ItemId::Bomb
           : tool == DigToolType::RangeDig     ? ItemId::PrimingDevice
                                               : "";
}
bool MiningWall::IsDigable(const Cells& cells, int cell) {
    if (cells[cell]->type == MiningGridType::Empty || cells[cell]->type == MiningGridType::UnDestoryableGrid) return false;
    for (auto [right, down] : NextTo)
        if (const int next = Beside(cells, cell, right, down); next >= 0 && cells[next]->type == MiningGridType::Empty)
            return true;
    return false;
}
List<int> MiningWall::Range(DigToolType tool, int cell) const {
    const auto& cells = MiniGameModule->GetMiningGridData();
    if (tool == DigToolType::None || cell < 0 || cell >= cells.Count()) return {};
    List<int> range{cell};
    if (tool != DigToolType::SimpleDig && cells[cell]->type != MiningGridType::Empty) return {};    // bombs lie in the open
    const auto reaches = [&](int next) { return next >= 0 && cells[next]->type != MiningGridType::UnDestoryableGrid; };
    if (tool == DigToolType::CrosswiseDig)
        for (int side : {-1, 1})
            for (int next = Beside(cells, cell, side, 0); reaches(next); next = Beside(cells, next, side, 0)) {
                range.Add(next);
                // Uncracked hard rock is still hit, but it stops the blast. Cracked rock has 1 hp
                // left and lets it through.
                if (cells[next]->hp == 2) break;
            }
    if (tool == DigToolType::RangeDig)
        for (auto [right, down] : AllAround)
            if (const int next = Beside(cells, cell, right, down); reaches(next)) range.Add(next);
    // One cell that can be dug now is enough. The others may still be buried, as they can come
    // free while the nearer ones open.
    return range.Any([&](int one) { return IsDigable(cells, one); }) ? range : List<int>();
}

// ---- what it opens

bool MiningWall::Dig(DigToolType tool, int cell) {
    const auto range = Range(tool, cell);
    // The range is tested first, so a tool with nothing to do is not spent. A refused dig also
    // leaves finds and risen as they were.
    if (range.IsEmpty() || !ItemModule->RemoveItem(ItemOf(tool), 1)) return false;
    finds.Clear();
    risen.Clear();
    // Two points of damage break fresh hard rock at once, where the other tools need two hits.
    for (int one : range) Hit(one, tool == DigToolType::RangeDig ? 2 : 1);
    BaseModule::MiniGameDiskData()->SetDirty();
    Rise();
    return true;
}
void MiningWall::Hit(int cell, int damage) {
    const auto& cells = MiniGameModule->GetMiningGridData();
    if (IsDigable(cells, cell) && (cells[cell]->hp -= damage) < 1) Open(cell);
}
/// Pockets beside it open with it.
void MiningWall::Open(int cell) {
    auto& cells = MiniGameModule->GetMiningGridData();
    // The cell is replaced by an empty one before its neighbours are looked at. Otherwise two
    // adjoining pockets would open each other without end.
    const auto rock = std::exchange(cells[cell], New<MiningGridSaveData>());
    if (!rock->itemId.empty()) {
        // Rise can open pockets after rows have gone up, so their number is added back: cell 28
        // after one risen row is reported as 35.
        finds.Add({cell + risen.Count(), rock->itemId, rock->itemCount});
        ItemModule->AddItem(rock->itemId, rock->itemCount, CurrencySourceType::MiningReward, "");
    }
    for (auto [right, down] : NextTo)
        if (const int next = Beside(cells, cell, right, down); next >= 0 && cells[next]->type == MiningGridType::FakeEmptyGrid)
            Open(next);
}
void MiningWall::Rise() {
    const auto& cells = MiniGameModule->GetMiningGridData();
    for (;;) {
        // With twelve rows as the minimum, a wall of 70 cells is below 84 and gets a block of 42.
        while (cells.Count() < LeastRows * RowCells) {
            const int first = cells.Count();
            MiniGameModule->AddMiningGridData(GetNewCreateData());
            // A pocket at the top of the new block may touch space that was opened earlier, so it
            // has to be opened here.
            for (int i = first; i < first + RowCells; i++)
                if (cells[i]->type == MiningGridType::FakeEmptyGrid && IsDigable(cells, i)) Open(i);
        }
        // This is the row of cells 28 to 34, looked up again on each pass because the list has
        // changed since.
        const auto next = cells.begin() + OpenRows * RowCells;
        if (std::none_of(next, next + RowCells, [](auto& cell) { return cell->type == MiningGridType::Empty; })) return;
        for (int i = 0; i < RowCells; i++) risen.Add(cells[i]);
        MiniGameModule->RemoveRowMiningGridData();
        MiniGameModule->AddLineCount();
    }
}
MiningWall::Cells MiningWall::GetNewCreateData() const {
    if (!createDatas.IsEmpty()) {
        const int depth = MiniGameModule->GetlineCount();
        // The first tier that reaches the depth wins, so createDatas must be sorted by rising
        // limit. With limits 30 and 70, depth 31 takes the second; below the last limit the last
        // tier goes on.
        const auto tier = createDatas.Find([=](auto& one) { return one->maxDeepLineCount >= depth; });
        return ListEx::GetRandom((tier ? tier : createDatas.Last())->createDatas)->Cells();
    }
    Cells plain;
    for (int i = 0; i < 42; i++) plain.Add(RockCell(MiningGridType::OneHpGrid));
    return plain;
}
