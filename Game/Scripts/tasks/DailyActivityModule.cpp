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
    DailyActivityDiskData()->ResetDailyAward();
    BaseTaskEventModule::OnDailyRefresh();
    StartDay();
}
void DailyActivityModule::RefreshDailyTaskEvent() { OnDailyRefresh(); }
void DailyActivityModule::StartDay() {
    StartNewTaskEvents();
    TriggerTaskEvent(TaskEventType::Login, {});
}
void DailyActivityModule::SaveTaskData_Int(const string& taskEventId, int value) {
    if (GetDailyAward() < MaxDailyAward) BaseTaskEventModule::SaveTaskData_Int(taskEventId, value);
}

int DailyActivityModule::GetDailyAward() const { return DailyActivityDiskData()->dailyAward; }
void DailyActivityModule::AddDailyAward(int points) { DailyActivityDiskData()->AddDailyAward(points); }
void DailyActivityModule::CompleteDailyTaskEvent(const string& taskEventId) {
    if (GetTaskEventState(taskEventId) != TaskEventState::Complete) return;
    const auto row = DailyTaskEventCfg::Instance()->GetData(taskEventId);
    if (!ItemModule->HasRoomFor(row->RewardItemList)) return;
    AddDailyAward(row->DailyActivity);
    CollectTaskEventReward(taskEventId);
}

bool DailyActivityModule::IsCollectAwardReward(const string& rewardId) const { return DailyActivityDiskData()->isCollectAwardReward.Get(rewardId); }
AwardRewardState DailyActivityModule::GetAwardRewardState(const string& rewardId) const {
    if (GetDailyAward() < DailyTaskEventRewardCfg::Instance()->GetData(rewardId)->DailyActivity) return AwardRewardState::None;
    return IsCollectAwardReward(rewardId) ? AwardRewardState::CollectEnd : AwardRewardState::CanGet;
}
void DailyActivityModule::CollectAwardReward(const string&) {
    const auto open = DailyTaskEventRewardCfg::Instance()->ConfigList().Where([this](auto& row) { return GetAwardRewardState(row->RewardId) == AwardRewardState::CanGet; });
    List<Ref<ItemCount>> rewards;
    for (auto& row : open) rewards.AddRange(row->Reward);
    if (open.IsEmpty() || !ItemModule->HasRoomFor(rewards)) return;
    ItemModule->AddItem(rewards, CurrencySourceType::ActivityReward);
    for (auto& row : open) {
        DailyActivityDiskData()->MarkCollectAwardReward(row->RewardId);
        TaskEvent->PostEvent(DailyActivityEventName::CollectAwardReward, row->RewardId);
    }
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [rewards](CheckActionEnd end) { TreasureRewardWindow::ShowRewards(rewards, end); }});
}
