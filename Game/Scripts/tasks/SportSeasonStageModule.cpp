/*
 * Runs the tasks of a season and hands out two kinds of reward: those of the tasks themselves, and
 * gifts that fall due once enough task rewards are collected. BaseTaskEventModule does the general
 * work with the save and the table that the two C_ methods supply. Marks and counts are kept in
 * SportSeasonStageDiskData.
 */
#include "tasks/SportSeasonStageModule.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "config/tasks/SportSeasonTaskEventCfg.h"
#include "items/ItemModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/SportSeasonStageDiskData.h"

DESCRIBE(SportSeasonStageDiskData, BaseTaskDiskData, seasonRewardReceivedMark);
DESCRIBE(SportSeasonTaskEventVO, BaseTaskEventVO);
DESCRIBE(SportSeasonTaskEventCfg, BaseConfig);

SUPPLY(SportSeasonStageModule);

// Hands over a function, so the module is looked up when that is called and not while the table is
// being built.
SportSeasonTaskEventCfg::SportSeasonTaskEventCfg()
    : BaseTaskEventCfg("Config/Animal/SportSeasonTaskEvent",
          [] { return Ref<BaseTaskEventModule>(ModuleControl::SportSeasonStageModule.Get()); }) {}

Ref<BaseTaskDiskData> SportSeasonStageModule::C_TaskDiskData() const { return SportSeasonStageDiskData(); }
Ref<ITaskEventCfg> SportSeasonStageModule::C_TaskEventCfg() const { return SportSeasonTaskEventCfg::Instance(); }

void SportSeasonStageModule::ResetSeasonInfo() {
    SportSeasonStageDiskData()->ResetSeasonInfo();
    // Starts the tasks only after the save is cleared; the other way round, the clearing would
    // wipe the tasks just started.
    for (auto& row : SportSeasonTaskEventCfg::Instance()->ConfigList()) StartTaskEvent(row->TaskEventId, true, true);
}
List<Ref<ItemCount>> SportSeasonStageModule::TakeDone() {
    List<Ref<ItemCount>> rewards;
    for (auto& row : SportSeasonTaskEventCfg::Instance()->ConfigList()) {
        // A task whose rewards do not fit is passed over and stays complete, so a later call can
        // still take it.
        if (GetTaskEventState(row->TaskEventId) != TaskEventState::Complete || !ItemModule->HasRoomFor(row->RewardItemList))
            continue;
        CollectTaskEventReward(row->TaskEventId);
        rewards.AddRange(row->RewardItemList);
    }
    return rewards;
}
void SportSeasonStageModule::CollectTaskEventRewards() { TreasureRewardWindow::ShowRewards(TakeDone()); }
List<Ref<ItemCount>> SportSeasonStageModule::TakeAll() {
    // Tasks come first because collecting them raises the count that the gifts ask for. With 4
    // collected and a gift at 5, one more done task brings that gift within the same call.
    auto rewards = TakeDone();
    for (auto& gift : SeasonStageRewardsCfg::Instance()->ConfigList()) {
        if (GetSeasonTaskRewardReceivedCount() < gift->SeasonTaskRewardReceivedCount ||
            GetSeasonRewardReceivedMark(gift->RewardsID))
            continue;
        AddSeasonRewardReceivedMark(gift->RewardsID);
        ItemModule->AddItem(gift->GetItem, CurrencySourceType::SportsMeetingReward, gift->RewardsID);
        rewards.AddRange(gift->GetItem);
    }
    return rewards;
}
void SportSeasonStageModule::AddSeasonRewardReceivedMark(const string& rewardsId) {
    SportSeasonStageDiskData()->AddSeasonRewardReceivedMark(rewardsId);
}
bool SportSeasonStageModule::GetSeasonRewardReceivedMark(const string& rewardsId) const {
    return SportSeasonStageDiskData()->GetSeasonRewardReceivedMark(rewardsId);
}
int SportSeasonStageModule::GetSeasonTaskRewardReceivedCount() const {
    return SportSeasonStageDiskData()->GetSeasonTaskRewardReceivedCount();
}
