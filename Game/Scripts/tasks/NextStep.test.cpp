#include "tasks/NextStep.h"
#include "Tests/Town.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"

TEST(NextStep, LeadsToNothingThatMayNotStand) {
    constexpr const char *Prize = "4604", *Plan = "9501";
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->RemoveItem(ItemId::Coin, ModuleControl::ItemModule->GetItemCount(ItemId::Coin));
    for (int i = 0; i < 2; ++i) ModuleControl::PlayerModule->AddBuildingObjectToStorage(Prize);
    EXPECT_EQ(NextStep::Beautify().building, Prize);

    ModuleControl::ItemModule->AddItem(Plan, 1);    // it allows one
    const auto prize =
        town->CreateDynamicCellObject(Prize, ModuleControl::PlayerModule->GetStorageBuildingObjectUId(Prize), {54, 33}, "");
    town->AddSceneCellObject(prize);
    EXPECT_NE(NextStep::Beautify().building, Prize);
}

TEST(NextStep, LeadsNobodyToTheMenuOfAFullIsland) {
    Town::Load();
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->AddItem(ItemId::Coin, 100000);
    EXPECT_TRUE(NextStep::Beautify());
    for (auto& isRuin : GridSystem::Instance()->obstaclePoint2Ds) isRuin = true;
    Frame::Run(21);    // he looks around now and then
    EXPECT_FALSE(NextStep::Beautify());
}
