/*
 * Checks that a friend who changes his workplace leaves the old one, and that leaderboard points
 * end with their season. The fixture provides one friend, Owl, and two finished buildings, 2021
 * and 2031. Both tests work through the real modules and then look at slots, events, save state
 * and item counts.
 */
#include "items/ItemModule.h"
#include "production/TownHallModule.h"
#include <gtest/gtest.h>
#include "animals/AnimalDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "save/DataFactory.h"

namespace {
struct TownHall : testing::Test, ModuleControl {
    void SetUp() override {
        MoveIn("Owl");
        for (auto& [building, uid] : {std::pair("2021", "bakery"), {"2031", "mill"}}) {
            PlayerModule->OnAddBuildingObject(building, uid);
            PlayerModule->CompleteBuilding(uid);
        }
    }
    // Writes the animal straight into the save data, which is enough for the module to accept it
    // as a worker.
    static void MoveIn(const string& unitId) {
        auto animal = New<AnimData>();
        animal->npcUnit = unitId;
        DataFactory::Instance()->animalDiskData->UnlockAnimal(unitId, animal);
    }
};
}

TEST_F(TownHall, WhoeverMovesLeavesHisPlaceAndIsSaved) {
    MoveIn("Fox");
    TownHallModule->SetSlotUnitList("2021", {"Owl", "Fox"});
    // With the lookups empty, the next assignment has to find Owl's old place without their help.
    TownHallModule->ClearSelectCache();
    string told;
    TownHallModule->TownHallEvent->AddListener(
        TownHallEventName::SetSlotUnitList, {nullptr, [&told](string building) { told += building + " "; }});
    // Collecting the save data clears the dirty marks, so the mark seen further down must come
    // from the move.
    DataFactory::GetSaveJsonDataMap();
    EXPECT_FALSE(DataFactory::HasDirty());
    TownHallModule->SetSlotUnitList("2031", {"Owl"});
    EXPECT_TRUE(DataFactory::HasDirty());
    // Fox moves up from the second slot to the first once Owl has gone.
    EXPECT_EQ(TownHallModule->GetSlotListByBuildingId("2021")[0]->unitId, "Fox");
    // The building he leaves is announced before the one he joins.
    EXPECT_EQ(told, "2021 2031 ");
}

/// Another player has turned the season: what was earned in the old one does not come along.
TEST_F(TownHall, PointsStayInTheirSeason) {
    // A reference into the cache: assigning to it below is what turns the season.
    auto& season = PeriodicRefreshModule->seasonDateCache[PeriodicID::ProductionLeaderboard];
    season = {*DateTime::Parse("2026-05-01 04:00"), *DateTime::Parse("2026-05-08 04:00")};
    SLGModule->AddScorecard(10);
    SLGModule->AddScorecard(5);
    EXPECT_EQ(SLGModule->ProductionPointsCache(), 15);
    SLGModule->AddScorecard(390);    // enough for two gifts, of which he takes one
    SLGModule->CollectReward("P1");
    // Counted after P1 has been claimed, so later differences come from the change of season
    // alone.
    const int coins = ItemModule->GetCoin(), beams = ItemModule->GetItemCount("5105");
    season = {*DateTime::Parse("2026-05-08 04:00"), *DateTime::Parse("2026-05-15 04:00")};
    // The first points after the turn start from zero: 4, not 405 + 4.
    SLGModule->AddScorecard(4);
    EXPECT_EQ(SLGModule->ProductionPointsCache(), 4);
    EXPECT_FALSE(SLGModule->IsCollectReward("P1"));
    // A second score in the new season must not hand out the old gift again.
    SLGModule->AddScorecard(1);
    EXPECT_EQ(ItemModule->GetCoin(), coins);
    EXPECT_EQ(ItemModule->GetItemCount("5105"), beams + 2) << "the other one came by itself, once";
}
