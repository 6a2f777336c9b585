#include "tasks/NextStep.h"
#include "Tests/Town.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "town/grid/CellObject.h"

TEST(NextStep, LeadsToNothingThatMayNotStand) {
    constexpr const char *Prize = "4604", *Plan = "9501";
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->RemoveItem(ItemId::Coin, ModuleControl::ItemModule->GetItemCount(ItemId::Coin));
    for (int i = 0; i < 2; ++i) ModuleControl::PlayerModule->AddBuildingObjectToStorage(Prize);
    EXPECT_EQ(NextStep::Beautify().building, Prize);

    ModuleControl::ItemModule->AddItem(Plan, 1);             // it allows one
    const auto prize = town->CreateDynamicCellObject(Prize, ModuleControl::PlayerModule->GetStorageBuildingObjectUId(Prize), {54, 33}, "");
    town->AddSceneCellObject(prize);
    EXPECT_NE(NextStep::Beautify().building, Prize);
}
