/*
 * Runs the day's tasks from start to reset. Finished tasks add points to the stored record, the
 * points decide which chests can be opened, and a refresh first gives what is still due, then
 * wipes the record and starts the next tasks. Chests are judged by the stored points and marks, so
 * points have to be added before chests are taken.
 */
#include "tasks/DailyActivityModule.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "items/ItemModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/DailyActivityDiskData.h"
#include "util/CheckActionList.h"

DESCRIBE(DailyActivityDiskData, BaseTaskDiskData, dailyAward, isCollectAwardReward);

SUPPLY(DailyActivityModule);

void DailyActivityDiskData::ResetDailyAward() {
    dailyAward = 0;
    isCollectAwardReward.Clear();
    // Tasks and chests share this record, so the progress and both task lists go with the points;
    // what is still uncollected can't be taken afterwards.
    taskSaveData_Int.Clear();
    runingTaskList.Clear();
    collectEndTaskEventList.Clear();
    SetDirty();
}

Ref<BaseTaskDiskData> DailyActivityModule::C_TaskDiskData() const { return DailyActivityDiskData(); }
Ref<ITaskEventCfg> DailyActivityModule::C_TaskEventCfg() const { return DailyTaskEventCfg::Instance(); }

void DailyActivityModule::OnInit() {
    BaseTaskEventModule::OnInit();
    StartDay();
}
void DailyActivityModule::OnDailyRefresh() {
    Log("DailyActivityModule 执行每日刷新");
    // Must come first: the reset below clears the points and tasks that it reads.
    TakeWhatIsLeft();
    DailyActivityDiskData()->ResetDailyAward();
    BaseTaskEventModule::OnDailyRefresh();
    StartDay();
}
/// Yesterday's chests that nobody has come to open, also those that only wait for tasks to be collected.
void DailyActivityModule::TakeWhatIsLeft() {
    const auto done = DailyTaskEventCfg::Instance()->ConfigList().Where(
        [this](auto& row) { return GetTaskEventState(row->TaskEventId) == TaskEventState::Complete; });
    // Finished tasks count as if collected: with 40 points and two finished tasks of 10, a chest
    // at 60 is due. If no unopened chest is reached, nothing is taken, and the finished tasks end
    // with the reset.
    const int points = GetDailyAward() + done.Sum([](auto& row) { return row->DailyActivity; });
    if (!DailyTaskEventRewardCfg::Instance()->ConfigList().Any(
            [&](auto& chest) { return chest->DailyActivity <= points && !IsCollectAwardReward(chest->RewardId); }))
        return;
    List<Ref<ItemCount>> left;
    for (auto& row : done) {
        AddDailyAward(row->DailyActivity);
        CollectTaskEventReward(row->TaskEventId);
        left.AddRange(row->RewardItemList);
    }
    left.AddRange(TakeOpenChests());
    TreasureRewardWindow::ShowLeft(left);
}
void DailyActivityModule::RefreshDailyTaskEvent() { OnDailyRefresh(); }
void DailyActivityModule::StartDay() {
    StartNewTaskEvents();
    // Sent after the tasks have started, so that those waiting for a login can count it.
    TriggerTaskEvent(TaskEventType::Login, {});
}
void DailyActivityModule::SaveTaskData_Int(const string& taskEventId, int value) {
    // At 100 points progress is no longer stored. At 95 it still is, and a task of 10 then brings
    // 105, as the points themselves aren't capped.
    if (GetDailyAward() < MaxDailyAward) BaseTaskEventModule::SaveTaskData_Int(taskEventId, value);
}

int DailyActivityModule::GetDailyAward() const { return DailyActivityDiskData()->dailyAward; }
void DailyActivityModule::AddDailyAward(int points) { DailyActivityDiskData()->AddDailyAward(points); }
void DailyActivityModule::CompleteDailyTaskEvent(const string& taskEventId) {
    if (GetTaskEventState(taskEventId) != TaskEventState::Complete) return;
    const auto row = DailyTaskEventCfg::Instance()->GetData(taskEventId);
    // Without room for the whole reward the task stays finished and can be taken later that day.
    if (!ItemModule->HasRoomFor(row->RewardItemList)) return;
    AddDailyAward(row->DailyActivity);
    CollectTaskEventReward(taskEventId);
}

bool DailyActivityModule::IsCollectAwardReward(const string& rewardId) const {
    return DailyActivityDiskData()->isCollectAwardReward.Get(rewardId);
}
AwardRewardState DailyActivityModule::GetAwardRewardState(const string& rewardId) const {
    if (GetDailyAward() < DailyTaskEventRewardCfg::Instance()->GetData(rewardId)->DailyActivity) return AwardRewardState::None;
    return IsCollectAwardReward(rewardId) ? AwardRewardState::CollectEnd : AwardRewardState::CanGet;
}
List<Ref<ItemCount>> DailyActivityModule::TakeOpenChests() {
    const auto open = DailyTaskEventRewardCfg::Instance()->ConfigList().Where(
        [this](auto& row) { return GetAwardRewardState(row->RewardId) == AwardRewardState::CanGet; });
    List<Ref<ItemCount>> rewards;
    for (auto& row : open) rewards.AddRange(row->Reward);
    // All or nothing: the rewards of the open chests must fit together, or none is opened.
    if (open.IsEmpty() || !ItemModule->HasRoomFor(rewards)) return {};
    ItemModule->AddItem(rewards, CurrencySourceType::ActivityReward);
    for (auto& row : open) {
        DailyActivityDiskData()->MarkCollectAwardReward(row->RewardId);
        TaskEvent->PostEvent(DailyActivityEventName::CollectAwardReward, row->RewardId);
    }
    return rewards;
}
void DailyActivityModule::CollectAwardReward(const string&) {
    const auto rewards = TakeOpenChests();
    if (!rewards.IsEmpty())
        CheckActionList::AddAction(
            CheckActionKey::TaskList, {this, [rewards](CheckActionEnd end) { TreasureRewardWindow::ShowRewards(rewards, end); }});
}
