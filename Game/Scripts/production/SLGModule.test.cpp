/*
 * Tests production in a small town with a bakery, a mill, a field and a warehouse, using the real
 * modules and settings. Nothing waits for the clock: LetPass moves the start times back, and
 * CheckAllProduceCountdownTime then settles what has become due. States writes the slots of a
 * building as one string, so a single comparison covers the whole house.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "animals/AnimalModule.h"
#include "config/town/BuildingTypes.h"
#include "graphics/Camera.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGDiskData.h"
#include "production/SLGModule.h"
#include "production/TownHallDiskData.h"
#include "production/TownHallModule.h"
#include "save/DataFactory.h"
#include "scene/CameraModule.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "ui/BubbleTips.h"

namespace {
/// A bakery makes one bread after the other, a mill grinds in all slots at once.
struct Production : testing::Test, ModuleControl {
    // Bread and Wheat serve as recipe and as item. The numbers below rest on a bread taking 2
    // wheat and a flour 3.
    static constexpr const char *Bread = "1301", *Wheat = "1101", *Flour = "1201";
    void SetUp() override {
        Own("2021", "bakery");
        Own("2031", "mill");
        Own("2010", "field");
        // Without a finished store the base capacity is missing, and the harvests below would find
        // no room.
        Own(BuildingObjectId::Store, "store");
        PlayerModule->SetLevel(3);
        ItemModule->AddItem(Wheat, 20);
    }
    static void Own(const string& building, const string& uid) {
        PlayerModule->OnAddBuildingObject(building, uid);
        // A building that is only placed does not count, as HasBuilding asks for a complete one.
        PlayerModule->CompleteBuilding(uid);
    }
    // Puts the same recipe into all the slots given, without helpers, and returns how many could
    // not be started.
    static int Make(const string& building, const string& recipe, const List<int>& slots) {
        List<List<string>> helpers;
        return SLGModule->AddProduceSequenceDatas(building, List<string>(size_t(slots.Count()), recipe), slots, helpers);
    }
    /// As if all that runs had begun earlier.
    static void LetPass(double seconds) {
        // Only running work has a timer, so waiting slots gain nothing here. Their turn comes with
        // the next check, which hands them the time left over.
        for (auto& [id, data] : SLGModule->GetSlgDiskData()->timeDataMap) data->startTime -= seconds;
    }
    // A star is done, a dot empty, r running and w waiting for its turn. Done is asked first, as a
    // finished slot still holds its recipe.
    static string States(const string& building) {
        string text;
        for (auto& slot : SLGModule->GetProduceSequenceDatas(building))
            text += slot->isComplete                                                ? '*'
                    : slot->IsEmpty()                                               ? '.'
                    : SLGModule->HasProduceCountdownTime(building, slot->slotIndex) ? 'r'
                                                                                    : 'w';
        return text;
    }
};
}

TEST_F(Production, ABakeryWorksThroughItsQueueOverNight) {
    EXPECT_EQ(Make("bakery", Bread, {0, 1, 2}), 0);
    // All three are paid for at the start, the waiting ones too: 20 - 3 * 2 = 14.
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 14);
    EXPECT_EQ(States("bakery"), "rww");
    LetPass(45);    // the first took 30 s, so the second has half of its time
    SLGModule->CheckAllProduceCountdownTime();
    EXPECT_EQ(States("bakery"), "*rw");
    // Of the 45 s the first bread used 30, and the other 15 count for the second, which leaves 30
    // - 15. The tolerance covers the time the test itself takes.
    EXPECT_NEAR(SLGModule->GetProduceCountdownTime("bakery", 1), 15, 1);

    auto& record = ModuleControl::SLGModule->GetSlgDiskData()->timeDataMap;
    // Neither the finished bread nor the waiting one has a timer, only the one in the oven.
    EXPECT_EQ(record.Count(), 1);
    LetPass(3600);    // the game was closed
    // A check may finish just one bread and start the next, so a long absence can take several
    // ticks to settle.
    for (int tick = 0; tick < 3; ++tick) SLGModule->CheckAllProduceCountdownTime();
    EXPECT_EQ(States("bakery"), "***");
    EXPECT_TRUE(SLGModule->HarvestProduce("bakery", 1, nullptr));
    EXPECT_FALSE(SLGModule->HarvestProduce("bakery", 1, nullptr));    // nothing twice
    EXPECT_EQ(ItemModule->GetItemCount(Bread), 1);
    // Taking from the middle leaves the neighbours where they are; the slots do not move up.
    EXPECT_EQ(States("bakery"), "*.*");
}

/// His other computer has a newer game, with more to sow and to make.
TEST_F(Production, WhatOnlyANewerGameKnowsWaitsForIt) {
    const auto record = SLGModule->GetSlgDiskData();
    record->AddFarmItem("field", "cropOfTomorrow", {});
    // A reference into the record, so the changes below reach the module directly.
    auto& slots = record->GetProduceSequenceDatas("mill");
    slots[0]->combineId = "flourOfTomorrow";
    slots[0]->isComplete = slots[1]->isComplete = true;
    slots[1]->combineId = Flour;
    SLGModule->CheckAllProduceCountdownTime();
    LetPass(86400);
    SLGModule->CheckAllProduceCountdownTime();
    SLGModule->MarkHarvestFarmItemAsync("field", nullptr);
    // What an unknown recipe yields cannot be told, so the slot stays done and full. The known
    // flour beside it must still come out.
    EXPECT_FALSE(SLGModule->HarvestProduce("mill", 0, nullptr));
    EXPECT_TRUE(SLGModule->HarvestProduce("mill", 1, nullptr));
    EXPECT_EQ(SLGModule->GetFarmData("field")->combineId, "cropOfTomorrow");
    EXPECT_FALSE(SLGModule->GetFarmData("field")->isComplete) << "that game alone knows how long it takes";
    EXPECT_EQ(States("mill"), "*..");
}

TEST_F(Production, AMillGrindsInAllSlotsAndTellsWhatIsMissing) {
    // The slots are given out of order on purpose: a mill has no queue, so both run at once and
    // slot 1 stays empty.
    EXPECT_EQ(Make("mill", Flour, {2, 0}), 0);
    EXPECT_EQ(States("mill"), "r.r");
    // Two flours took 6 of the 20, and 11 less leaves 3, enough for exactly one more.
    ItemModule->RemoveItem(Wheat, 11);
    EXPECT_EQ(Make("mill", Flour, {1, 1}), 1);    // 3 wheat are left: one works, the other finds no place
    // The recipe turned away must not have cost anything: 3 - 3 = 0.
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 0);
    EXPECT_TRUE(SLGModule->JumpProduceCountdownTime("mill"));
    // One jump finishes one slot, and the other two go on.
    EXPECT_EQ(States("mill"), "*rr");
}

TEST_F(Production, ForTheHarvestFestivalAllGetsReady) {
    Make("bakery", Bread, {0, 1, 2});
    Make("mill", Flour, {0, 2});
    SLGModule->AddFarmItem("field", Wheat);
    SLGModule->CompleteAllProduction();
    // The bakery gives three stars, its waiting slots included. The mill gives star, dot, star, as
    // an empty slot has nothing to finish.
    EXPECT_EQ(States("bakery") + States("mill"), "****.*");
    EXPECT_TRUE(SLGModule->IsFarmItemComplete("field"));
}

TEST_F(Production, ACropGrowsOnWhateverIsAskedAboutItsField) {
    SLGModule->AddFarmItem("field", Wheat);
    // A field has no slots, and asking for them must not enter it among the workshops, which the
    // last line checks.
    EXPECT_EQ(States("field"), "");    // as the town hall asks about all buildings
    LetPass(5);
    const double begin = SLGModule->GetProduceCountdownStartTime("field", 0);
    for (int tick = 0; tick < 3; ++tick) SLGModule->CheckAllProduceCountdownTime();
    // If a tick set the start anew, the crop would never get ripe.
    EXPECT_EQ(SLGModule->GetProduceCountdownStartTime("field", 0), begin);
    EXPECT_FALSE(SLGModule->GetSlgDiskData()->GetBuildingKeys().Contains("field"));
}

TEST_F(Production, ATapOnTheBubbleTakesAllThatIsReady) {
    CameraModule->SetMainCamera(New<Entity>("Camera")->AddComponent<Camera>(), nullptr);
    ItemModule->AddItem("1102", 3);
    Make("mill", Flour, {0});
    Make("mill", "1202", {1});
    LetPass(3600);
    SLGModule->CheckAllProduceCountdownTime();
    // An assertion that ends the test, since without two finished slots the tap would prove
    // nothing.
    ASSERT_EQ(States("mill"), "**.");
    auto bubble =
        Instantiate(LoadTemplate("Prefabs/Scene/BubbleTip/CombineBubbleTip")->GetComponent<CombineBubbleTip>()->tips->entity)
            ->GetComponent<CombineSceneTipsUI>();
    auto data = New<CombineSceneTipsData>();
    data->buildingUId = "mill";
    bubble->SetData(data);
    // Over its house it looks anew with each harvest
    SLGModule->SLGEventCenter->AddListener(
        SLGEventName::ProduceStateDatasChanged, {nullptr, [=](auto&&...) { bubble->SetData(data); }});
    // One tap has to take both slots, although the first harvest makes the listener set the data
    // of the bubble anew.
    bubble->OnClick();
    EXPECT_EQ(States("mill"), "...");
}

TEST_F(Production, AFullWarehouseLosesNothing) {
    // The text expected is the beginning of what CheckStoreLevelUp says when the store is
    // finished.
    const HeardLog log{"TopMiddleMessage == null:仓库容量不足"};
    // Fills up to one place below the limit; the wheat from SetUp is already in the count.
    ItemModule->AddItem("1102", SLGModule->GetStoreMaxCount() - SLGModule->GetStoreCount() - 1);
    SLGModule->AddFarmItem("field", Wheat);
    SLGModule->JumpFarmCountdownTime("field");
    EXPECT_TRUE(SLGModule->IsFarmItemComplete("field"));
    SLGModule->MarkHarvestFarmItemAsync("field", nullptr);
    EXPECT_TRUE(SLGModule->IsFarmItemComplete("field"));    // two would not fit
    // Now exactly two places are free, which is just enough.
    ItemModule->RemoveItem("1102", 1);
    SLGModule->MarkHarvestFarmItemAsync("field", nullptr);
    EXPECT_FALSE(SLGModule->HasFarmItem("field"));
    // The crop brings 2 on top of the 20 from SetUp, and sowing took none.
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 22);
}

TEST_F(Production, WhatIsMadeSurvivesTheSave) {
    Make("bakery", Bread, {0, 1});
    auto saved = FromJson<Ref<SLGDiskData>>(ToJson(SLGModule->GetSlgDiskData()));
    // The front of the queue is the slot being made, so the bakery goes on with the right bread
    // after loading.
    EXPECT_EQ(saved->GetproduceSequenceProductsIndex("bakery"), 0);
    EXPECT_EQ(saved->GetProduceSequenceDatas("bakery")[1]->combineId, Bread);
    EXPECT_TRUE(saved->HasProduceCountdownTime("bakery_0"));
    // Asking alone gives the mill empty slots. Loading drops them again but keeps the bought ones,
    // which would otherwise be lost.
    saved->GetProduceSequenceDatas("mill");
    for (int i = 0; i < 4; ++i) saved->UnlockProductField("bought", i);
    saved->OnLoadAfter();
    EXPECT_EQ(saved->GetBuildingKeys(), (List<string>{"bakery", "bought"})) << "empty slots need no place in the save";

    auto old = New<SLGDiskData>();    // of version 0: [waiting, empty, complete, waiting], the last one was being made
    for (const auto [recipe, isComplete] : {std::pair("a", false), {"", false}, {"b", true}, {"c", false}}) {
        auto slot = New<ProduceSequenceData>();
        slot->combineId = recipe;
        slot->isComplete = isComplete;
        old->AddProduceSequenceDatas("shop", {slot});
    }
    old->produceSequenceIndexMap["shop"] = 3;
    old->OnUpdateDataVer(1);
    // The new queue starts at slot 3, which was being made, and goes round to slot 0. Slot 1 is
    // empty and slot 2 complete, so neither has a turn.
    EXPECT_EQ(old->produceSequenceProductsIndexMap["shop"], (List{3, 0}));
}

TEST_F(Production, HelpersGoOnAfterARestart) {
    Make("bakery", Bread, {0, 1});
    for (auto& slot : SLGModule->GetProduceSequenceDatas("bakery").Range(0, 2)) {
        slot->InitUnits({"MaiTun"});
        TownHallModule->OnProduceAddUnit("bakery", slot);
    }
    DataFactory::Instance()->TownHallDiskData->AnimalWorkingStart("MaiTun", "bakery", 0);

    const auto saved = DataFactory::GetSaveJsonDataMap();
    // Stands for the restart: everything is written out and read back, so the lines after it work
    // on loaded data.
    DataFactory::LoadData(&saved, false);
    EXPECT_EQ(SLGModule->GetProduceSequenceDatas("bakery")[0]->GetUnits(), (List<string>{"MaiTun"}));
    LetPass(3600);
    SLGModule->CheckAllProduceCountdownTime();
    // The first check ends only the first bread, and he moves on to the second. The next check
    // ends that one and sets him free.
    EXPECT_TRUE(DataFactory::Instance()->TownHallDiskData->IsWorking("MaiTun"));
    SLGModule->CheckAllProduceCountdownTime();
    EXPECT_FALSE(DataFactory::Instance()->TownHallDiskData->IsWorking("MaiTun")) << "the second bread never let him go";
}

/// What a friend is gifted for shows where he works, and only there.
TEST_F(Production, TalentsChangeTheWork) {
    HeardLog log{"获得道具"};    // the tea master never comes empty-pawed
    ItemModule->AddItem(Wheat, 20);
    struct {
        const char *who, *building, *recipe;
        // The share of the time gone right at the start. With 0.05 there are 95 of 100 s left,
        // with -0.05 there are 105, so that helper makes the work longer.
        float done;
        int coins, gifts;
    } cases[] = {{"MuXu", "field", Wheat, 0.05f, 0, 0}, {"MuXu", "bakery", Bread, 0, 0, 0},
        {"XiaoHu", "bakery", Bread, 0.05f, 0, 0}, {"XiaoHu", "mill", Flour, 0, 0, 0}, {"MuDun", "mill", Flour, 0.05f, 0, 0},
        {"YuXue", "mill", Flour, 0, 1, 0}, {"YeLou", "bakery", Bread, 0.12f, 0, 0}, {"LaoCha", "bakery", Bread, -0.05f, 0, 1}};
    // Counts the three crops a gift may consist of. Bread and flour are left out, so the product
    // itself does not disturb the count.
    const auto crops = [] {
        return ItemModule->GetItemCount("1101") + ItemModule->GetItemCount("1102") + ItemModule->GetItemCount("1104");
    };
    for (auto& c : cases) {
        SCOPED_TRACE(Format("{0} in the {1}", c.who, c.building));
        const string building = c.building;
        AnimalModule->UnlockAnimal(c.who);
        // Helpers are assigned by the id of the building's kind, not by that of the single house.
        TownHallModule->SetSlotUnitList(PlayerModule->GetBuildingObjectId(building), {c.who});
        // Read just before the work starts, so the difference shows only the coins that starting
        // it brings.
        const int coins = ItemModule->GetCoin();
        if (building == "field") SLGModule->AddFarmItem(building, c.recipe);
        else Make(building, c.recipe, {0});
        EXPECT_NEAR(1 - SLGModule->GetProduceCountdownTime(building, 0) / SLGModule->GetProduceCountdownTimeMax(building, 0),
            c.done, 0.01f);
        EXPECT_EQ(ItemModule->GetCoin() - coins, c.coins);
        if (building == "field") continue;
        SLGModule->JumpProduceCountdownTime(building, 0);
        // Read after the wheat was paid and before the harvest, so what is added is the gift
        // alone.
        const int before = crops();
        EXPECT_TRUE(SLGModule->HarvestProduce(building, 0, nullptr));
        EXPECT_EQ(crops() - before, c.gifts);
    }
}
TEST_F(Production, SomeTireLess) {
    // The cost is that of the first helper, from a base of 10. ZhenBo pays 8 alone but does not
    // help XiaoHu, who still pays 10 beside him. TanTan does lower the cost of his partner, to 9.
    for (auto& [helpers, cost] : {std::pair(List<string>{"XiaoHu"}, 10.0f), {{"XiaoHu", "ZhenBo"}, 10.0f},
             {{"XiaoHu", "TanTan"}, 9.0f}, {{"ZhenBo"}, 8.0f}}) {
        auto work = New<BaseCombineData>();
        work->combineId = Flour;
        work->InitUnits(helpers);
        for (auto& id : helpers) AnimalModule->UnlockAnimal(id);
        EXPECT_NEAR(TownHallModule->CheckCostVitality(10, "mill", work, helpers[0]), cost, 0.01f) << Join(helpers, " ");
    }
}
