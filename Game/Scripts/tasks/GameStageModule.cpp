/*
 * Leads the player through numbered stages, whose targets run as task events and whose gift is
 * paid once all targets are complete. The disk data holds the stage number, and the config tables
 * give the rest; gameStageTargetState is a copy of the targets' flags that has to be refreshed.
 * Taking the last gift moves the number one past the table, which is how IsAllComplete knows.
 */
#include "tasks/GameStageModule.h"
#include "config/tasks/GameStageCfg.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/TaskDiskData.h"

SUPPLY(GameStageModule);

Ref<BaseTaskDiskData> GameStageModule::C_TaskDiskData() const { return GameStageDiskData(); }
Ref<ITaskEventCfg> GameStageModule::C_TaskEventCfg() const { return GameStageEventCfg::Instance(); }

void GameStageModule::OnInit() {
    BaseTaskEventModule::OnInit();
    UpdateGameStageTargetState();
    StartTargets();
}
void GameStageModule::StartTargets() {
    // Only targets without a state are started, so those already running keep their progress after
    // a restart.
    for (auto& target : GetGameStageEventVOs())
        if (GetTaskEventState(target->TaskEventId) == TaskEventState::None) StartTaskEvent(target->TaskEventId, true, true);
}

static int LastStage() {
    GameStageCfg::Instance()->ConfigList();    // reads the table
    return GameStageCfg::Instance()->GetMaxStageId();
}
// With two stages, a stored 3 reads as 2 here, while IsAllComplete compares the 3 itself.
int GameStageModule::GetGameStage() const { return std::min(GameStageDiskData()->GetGameStage(), LastStage()); }
bool GameStageModule::IsAllComplete() const { return GameStageDiskData()->GetGameStage() > LastStage(); }
Ref<GameStageVO> GameStageModule::GetGameStageVO() const {
    const string id = Text(GetGameStage());
    return GameStageCfg::Instance()->HasData(id) ? GameStageCfg::Instance()->GetData(id) : nullptr;
}
List<Ref<GameStageEventVO>> GameStageModule::GetGameStageEventVOs() const {
    const auto stage = GetGameStageVO();
    if (!stage) {
        LogError("GetGameStageEventVOs: 无法获取GameStageVO，GameStage索引={0}", GetGameStage());
        return {};
    }
    if (stage->TargetList.IsEmpty()) LogError("GetGameStageEventVOs: GameStage {0} 的TargetList为空或未配置", stage->GameStageID);
    return stage->TargetList.Select([](auto& id) { return GameStageEventCfg::Instance()->GetData(id); });
}

void GameStageModule::UpdateGameStageTargetState() {
    const auto targets = GetGameStageEventVOs();
    gameStageTargetState.resize(size_t(targets.Count()));
    for (int i = 0; i < targets.Count(); ++i)
        if (targets[i]->HasCondition()) gameStageTargetState[i] = targets[i]->IsComplete();
}
int GameStageModule::GetGameStageFinishTargetCount() const {
    return GetGameStageEventVOs().Where([](auto& target) { return target->IsComplete(); }).Count();
}
bool GameStageModule::IsCanCompleteStage() {
    UpdateGameStageTargetState();
    // After the last gift GetGameStage still names the last stage, so without IsAllComplete its
    // targets would count again.
    return !IsAllComplete() && GetGameStageFinishTargetCount() >= stageTargetCount();
}

bool GameStageModule::CompleteGameStage() {
    // Fetched before the number moves on: gift and event belong to the finished stage.
    const auto stage = GetGameStageVO();
    if (!stage || !IsCanCompleteStage() || !ItemModule->HasRoomFor(stage->RewardItemList)) return false;
    GameStageDiskData()->NextGameStage();    // first: what the gift sets off finds it taken
    ItemModule->AddItem(stage->RewardItemList, CurrencySourceType::AchievementReward);
    // Flags go by index, and targets without a condition keep theirs, so old flags would pass to
    // the next stage.
    gameStageTargetState.Clear();
    UpdateGameStageTargetState();
    if (!IsAllComplete()) StartTargets();
    TaskEvent->PostEvent(GameStageEventName::CompleteGameStage, stage->GameStageID);
    return true;
}
int GameStageModule::GetCleanObstacleCount() const { return GameStatisticsModule->GetNumber(GameStatisticsKey::CleanObstacle); }
