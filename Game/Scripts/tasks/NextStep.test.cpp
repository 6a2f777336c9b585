#include "tasks/NextStep.h"
#include "Tests/Town.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"

/// Its plan allows one.
TEST(NextStep, LeadsToEachPrizeThatIsInStore) {
    constexpr const char *Prize = "4604", *Plan = "9501";
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    auto& player = ModuleControl::PlayerModule;
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::BuildButton, true);
    ModuleControl::ItemModule->RemoveItem(ItemId::Coin, ModuleControl::ItemModule->GetItemCount(ItemId::Coin));
    ModuleControl::ItemModule->AddItem(Plan, 1);
    player->AddBuildingObjectToStorage(Prize);
    for (const int x : {54, 60}) {
        EXPECT_EQ(NextStep::Beautify().building, Prize);
        town->AddSceneCellObject(town->CreateDynamicCellObject(Prize, player->GetStorageBuildingObjectUId(Prize), {x, 33}, ""));
    }
    EXPECT_NE(NextStep::Beautify().building, Prize) << "none is left";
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
