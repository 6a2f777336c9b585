#include "tasks/SportSeasonStageModule.h"
#include "config/tasks/SportSeasonTaskEventCfg.h"
#include "items/ItemModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/SportSeasonStageDiskData.h"

DESCRIBE(SportSeasonStageDiskData, BaseTaskDiskData, seasonRewardReceivedMark);
DESCRIBE(SportSeasonTaskEventVO, BaseTaskEventVO);
DESCRIBE(SportSeasonTaskEventCfg, BaseConfig);

SUPPLY(SportSeasonStageModule);

SportSeasonTaskEventCfg::SportSeasonTaskEventCfg()
    : BaseTaskEventCfg("Config/Animal/SportSeasonTaskEvent", [] { return Ref<BaseTaskEventModule>(ModuleControl::SportSeasonStageModule.Get()); }) {}

Ref<BaseTaskDiskData> SportSeasonStageModule::C_TaskDiskData() const { return SportSeasonStageDiskData(); }
Ref<ITaskEventCfg> SportSeasonStageModule::C_TaskEventCfg() const { return SportSeasonTaskEventCfg::Instance(); }

void SportSeasonStageModule::ResetSeasonInfo() {
    SportSeasonStageDiskData()->ResetSeasonInfo();
    for (auto& row : SportSeasonTaskEventCfg::Instance()->ConfigList()) StartTaskEvent(row->TaskEventId, true, true);
}
void SportSeasonStageModule::CollectTaskEventRewards() {
    List<Ref<ItemCount>> rewards;
    for (auto& row : SportSeasonTaskEventCfg::Instance()->ConfigList()) {
        if (GetTaskEventState(row->TaskEventId) != TaskEventState::Complete || !ItemModule->HasRoomFor(row->RewardItemList)) continue;
        CollectTaskEventReward(row->TaskEventId);
        rewards.AddRange(row->RewardItemList);
    }
    TreasureRewardWindow::ShowRewards(rewards);
}
void SportSeasonStageModule::AddSeasonRewardReceivedMark(const string& rewardsId) { SportSeasonStageDiskData()->AddSeasonRewardReceivedMark(rewardsId); }
bool SportSeasonStageModule::GetSeasonRewardReceivedMark(const string& rewardsId) const { return SportSeasonStageDiskData()->GetSeasonRewardReceivedMark(rewardsId); }
int SportSeasonStageModule::GetSeasonTaskRewardReceivedCount() const { return SportSeasonStageDiskData()->GetSeasonTaskRewardReceivedCount(); }
