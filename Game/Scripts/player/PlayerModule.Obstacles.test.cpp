/*
 * Tests the clearing of ruins in a loaded town. The first case follows one ruin from the start of
 * the work, through a skipped wait and a doubled removal call, to the traces it leaves in the
 * stock, the save, the grid and the statistics. The second case edits the save until only ruins
 * tied to a building are left, then completes that building and sees one of them come up. A
 * removal goes on over several frames, so its results are read only after frames have run.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "tasks/NextStep.h"
#include "town/build/ObstacleConstructionSite.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/SceneBuildModule.h"

TEST(Ruins, AreClearedAndPaidForOnce) {
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    auto& player = ModuleControl::PlayerModule;

    const auto ruins = town->GetCellObjects(BuildingType::ObstacleObject);
    // The ruin must carry a reward, as the first one in its row is what the stock is measured by
    // below.
    const auto ruin = ruins.Find(
        [](auto& one) { return !BuildingObject_CleanObstacleCfg::Instance()->GetData(one->GetUId())->Rewards.IsEmpty(); });
    ASSERT_TRUE(ruin);
    const string uid = ruin->GetUId();
    const auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(uid);
    const auto reward = row->Rewards[0];
    const int before = ModuleControl::ItemModule->GetItemCount(reward->ItemId), index = player->GetRemoveObstacleIndex();
    const Point2D corner = ruin->Point();

    player->StartRemoveObstacle(uid);
    EXPECT_TRUE(player->IsCleanningObstacle(uid));
    EXPECT_NEAR(player->GetCleanObstacleTimeRemain(uid), row->CleanTime, 1);
    EXPECT_EQ(player->GetStartCleanObstacleTimeList(), List<string>{uid});
    player->JumpAllCleanObstacleRemainTime();
    ASSERT_TRUE(player->IsCleanObstacleTimeEnd(uid));

    HeardLog log;
    int told = 0;
    player->PlayerEvent->AddListener(PlayerEventName::RemoveObstacle, {nullptr, [&told](string) { ++told; }});
    // The second call comes while the first removal is still under way. It may only log its
    // message: another event, reward or step of the index would show in the checks below.
    for (int i = 0; i < 2; ++i) player->RemoveObstacle(uid);
    EXPECT_EQ(log.Count("正在清除中"), 1);
    // Whoever looks after the site may have gone: the player gets his reward all the same
    if (ruin->obstacleConstructionSite) ruin->obstacleConstructionSite->Destroy();
    Frame::Run(5);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount(reward->ItemId), before + reward->Count);
    EXPECT_EQ(player->GetRemoveObstacleIndex(), index + 1);
    EXPECT_FALSE(player->IsCleanningObstacle(uid));
    EXPECT_TRUE(town->GetStaticCellObjectSaveData(uid)->isRecovery);
    EXPECT_FALSE(town->IsObstacle(corner));
    EXPECT_EQ(ModuleControl::GameStatisticsModule->GetNumber(GameStatisticsKey::CleanObstacle), 1);

    // Where somebody works already, nobody is sent
    ModuleControl::ObjectStateModule->SetUnlock(UnlockId::CleanObstacle, true);
    const string next = town->GetNextCleanObstacleUId();
    ASSERT_FALSE(next.empty());
    player->StartRemoveObstacle(next);
    Frame::Step();
    EXPECT_NE(town->GetNextCleanObstacleUId(), next);
}

TEST(Ruins, TheLastOnesWaitBehindTheBridge) {
    Town::Load();
    auto& town = ModuleControl::SceneBuildModule;
    auto& player = ModuleControl::PlayerModule;
    // Each ruin that depends on no building is entered in the save as cleared, without any work
    // being started.
    for (auto& ruin : BuildingObject_CleanObstacleCfg::Instance()->ConfigList())
        if (ruin->UnlockBuildId.empty())
            (BaseModule::BuildingDiskData()->GetBuildingSaveData()->staticCellObjectSaveDatas[ruin->CleanId] =
                    New<StaticCellObjectSaveData>())
                ->isRecovery = true;
    // The save was written directly, so what this module remembers of removable objects is out of
    // date and must go before the next ruin is asked for.
    ModuleControl::SLGModule->ClearCanRemoveCellObjectCache();
    for (auto* open : {UnlockId::CleanObstacle, UnlockId::BuildButton}) ModuleControl::ObjectStateModule->SetUnlock(open, true);
    player->SetLevel(8);
    for (auto* cost : {"5001", "5104", "5105"}) ModuleControl::ItemModule->AddItem(cost, 300);
    EXPECT_EQ(town->GetNextCleanObstacleUId(), "");
    const auto broken = town->GetCellObject("3040");
    ASSERT_TRUE(broken);
    // With no ruin on offer, the next step leads to the broken object itself.
    EXPECT_EQ(NextStep::Clear().place, broken);

    player->AddBuildingObjectToStorage("3041");
    // Owning a copy of 3041 is one step and completing it another; Z401 is expected after both.
    player->CompleteBuilding(player->GetBuildingObjectUIdList("3041")[0]);
    Frame::Step();
    EXPECT_EQ(town->GetNextCleanObstacleUId(), "Z401");
}
