/*
 * Puts a loaded town into a chosen state and checks where NextStep then leads the player. Each
 * test starts with Town::Load, sets unlocks, coins, crops, levels or buildings through the
 * modules, and asks one of the static questions. Most then change a single thing and ask again, so
 * the difference between the two answers is what is tested. The order of the steps inside a test
 * therefore matters.
 */
#include "tasks/NextStep.h"
#include "Tests/Town.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/map/PlayerBuildingDiskData.h"

/// Its plan allows one.
TEST(NextStep, LeadsToEachPrizeThatIsInStore) {
    constexpr const char *Prize = "4604", *Plan = "9501";
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    auto& player = ModuleControl::PlayerModule;
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    // Takes all his coins away, so the answer has to rest on what he owns and not on what he could
    // buy.
    ModuleControl::ItemModule->RemoveItem(ItemId::Coin, ModuleControl::ItemModule->GetItemCount(ItemId::Coin));
    ModuleControl::ItemModule->AddItem(Plan, 1);
    player->AddBuildingObjectToStorage(Prize);
    // He starts with one prize in storage and one plan. Round one must name the prize and then
    // sets it at {54, 33}; round two must name it again and sets it at {60, 33}. After these two
    // the last check expects another answer.
    for (const int x : {54, 60}) {
        EXPECT_EQ(NextStep::Beautify().building, Prize);
        town->AddSceneCellObject(town->CreateDynamicCellObject(Prize, player->GetStorageBuildingObjectUId(Prize), {x, 33}, ""));
    }
    EXPECT_NE(NextStep::Beautify().building, Prize) << "none is left";
}

TEST(NextStep, LeadsToComfortThatCountsOnlyOnce) {
    constexpr const char* Prize = "4604";
    Town::Load();
    auto& player = ModuleControl::PlayerModule;
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->RemoveItem(ItemId::Coin, ModuleControl::ItemModule->GetItemCount(ItemId::Coin));
    player->AddBuildingObjectToStorage(Prize);
    EXPECT_EQ(NextStep::Beautify().building, Prize);
    // The piece stays in storage and only its livability is marked as unlocked, so that mark alone
    // turns the answer away from it.
    BaseModule::PlayerBuildingDiskData()->SetUnlockLivabilityBuilding(player->GetStorageBuildingObjectUId(Prize), true);
    EXPECT_NE(NextStep::Beautify().building, Prize);
}

TEST(NextStep, LeadsNobodyToTheMenuOfAFullIsland) {
    Town::Load();
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->AddItem(ItemId::Coin, 100000);
    EXPECT_TRUE(NextStep::Beautify());
    // Takes each point by reference, so the grid itself changes and no free spot remains. The
    // coins stay, so it is not money that stops him.
    for (auto& isRuin : GridSystem::Instance()->obstaclePoint2Ds) isRuin = true;
    Frame::Run(21);    // he looks around now and then
    EXPECT_FALSE(NextStep::Beautify());
}

TEST(NextStep, MakesRoomInAFullStore) {
    constexpr const char *Bakery = "2021", *Wheat = "1101", *Cotton = "1103";
    using Modules = ModuleControl;
    Town::Load();
    auto& town = Modules::SceneBuildModule;
    const auto field = town->GetCellObjects(BuildingObjectId::Farm)[0];
    Modules::SLGModule->AddFarmItem(field->GetUId(), Wheat);
    Modules::SLGModule->GetFarmData(field->GetUId())->IsComplete(true);
    EXPECT_EQ(NextStep::Reap(Wheat).place, field);
    const auto fill = [](const char* crop) {
        // Adds just what is missing: with room for 50 and 30 in store it adds 20. The gap is
        // worked out at each call, so it also closes the one left by the cotton taken out below.
        Modules::ItemModule->AddItem(crop, Modules::SLGModule->GetStoreMaxCount() - Modules::SLGModule->GetStoreCount());
    };
    fill(Cotton);
    // NextStep is false only without a place, a unit and a card; a building or a recipe alone
    // would not make it true.
    EXPECT_FALSE(NextStep::Reap(Wheat)) << "nothing that he has can be used";
    EXPECT_EQ(NextStep::Meanwhile().place->buildingObjectId, BuildingObjectId::Store) << "but sold";

    const auto bakery = town->CreateDynamicCellObject(Bakery, "", {54, 33}, "");
    town->AddSceneCellObject(bakery);
    Modules::PlayerModule->CompleteBuilding(bakery->GetUId());
    Modules::ItemModule->RemoveItem(Cotton, 10);
    fill(Wheat);
    // The store is full again, but a finished bakery now stands and there is wheat to use up, so
    // reaping starts there and not at the ripe field.
    EXPECT_EQ(NextStep::Reap(Wheat).place, bakery);
}

TEST(NextStep, PutsBackWhatTheTownLivesOn) {
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::PlayerModule->SetLevel(7);
    ModuleControl::ItemModule->AddItem(ItemId::BuffPoint, 2);
    EXPECT_EQ(ModuleControl::BuffModule->NextLesson(), "Ins_Farm");
    for (auto& id : {BuildingObjectId::Farm, BuildingObjectId::Order})
        for (auto& building : town->GetCellObjects(id)) town->RecycleCellObject(building, false);
    Frame::Step();
    EXPECT_EQ(ModuleControl::BuffModule->NextLesson(), "") << "the academy has nothing to say about them";
    EXPECT_EQ(NextStep::Sow("1101").building, BuildingObjectId::Farm);
    EXPECT_EQ(NextStep::Meanwhile().building, BuildingObjectId::Order);
}

/// It tells of new wishes then: its button leads to them, not to the shops.
TEST(NextStep, LeavesTheLastCardOfAFinishedIslandToItself) {
    constexpr const char* Card = "SubmitOrder";
    Town::Load();
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->AddItem(ItemId::Coin, 100000);
    EXPECT_TRUE(NextStep::Of(Card));
    // Card and coins are the same as in the check before; only level 10 makes the difference.
    ModuleControl::PlayerModule->SetLevel(10);
    EXPECT_FALSE(NextStep::Of(Card));
}
