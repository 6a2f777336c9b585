/*
 * Keeps the tasks that open with each counted login day and the rewards for the points they give.
 * OnInit starts the tasks of the days reached; completing one adds ActivityPoints to the player's
 * items, and their number decides which rewards can be collected. This module's own record marks
 * which rewards were taken. GetNextRewardNeedPoint and GetPreRewardNeedPoint need the reward table
 * in rising order of Activity.
 */
#include "tasks/DailyLoginActivityModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/DailyLoginActivityDiskData.h"
#include "ui/UIExtensionModule.h"
#include "ui/messages/TaskCompleteTips.h"
#include "units/MessageModule.h"

DESCRIBE(DailyLoginActivityDiskData, BaseTaskDiskData, isCollectAwardReward);

SUPPLY(DailyLoginActivityModule);

static const List<Ref<DailyLoginTaskEventRewardVO>>& Rewards() { return DailyLoginTaskEventRewardCfg::Instance()->ConfigList(); }

Ref<BaseTaskDiskData> DailyLoginActivityModule::C_TaskDiskData() const { return DailyLoginActivityDiskData(); }
Ref<ITaskEventCfg> DailyLoginActivityModule::C_TaskEventCfg() const { return DailyLoginTaskEventCfg::Instance(); }

void DailyLoginActivityModule::OnInit() {
    BaseTaskEventModule::OnInit();
    const int days = GameStatisticsModule->GetDefaultNumber(GameStatisticsKey::Login_Days);
    Log("刷新累计登录任务 已累计登录 {0} 天", days);
    // Goes through each day reached so far, not just the newest: with 3 login days the tasks of
    // days 1 to 3 are checked, so one added to an old day starts too. DailyLoginActivityDays is
    // the upper limit. Tasks already started or collected are passed over, so their progress
    // stays.
    for (int day = 1; day <= std::min(days, GlobalSettingCfg::Instance()->GetGlobalSettingData()->DailyLoginActivityDays); ++day)
        for (auto& row : GetAllTasksInDay(day))
            if (!GetTaskIsStarted(row->TaskEventId)) StartTaskEvent(row->TaskEventId, true, true);
}

int DailyLoginActivityModule::GetActivityPoint() const { return ItemModule->GetItemCount(ItemId::ActivityPoints); }
void DailyLoginActivityModule::AddDailyAward(int points) {
    ItemModule->AddItem(ItemId::ActivityPoints, points, CurrencySourceType::DailyActivityReward, {});
}
void DailyLoginActivityModule::CompleteDailyLoginTaskEvent(const string& taskEventId) {
    if (GetTaskEventState(taskEventId) != TaskEventState::Complete) return;
    const auto row = DailyLoginTaskEventCfg::Instance()->GetData(taskEventId);
    // A reward without items passes; one with items waits only if nothing of it fits.
    if (!row->RewardItemList.IsEmpty() && ItemModule->WhatFits(row->RewardItemList).IsEmpty()) return;
    AddDailyAward(row->Activity);
    CollectTaskEventReward(taskEventId);
}

List<Ref<DailyLoginTaskEventVO>> DailyLoginActivityModule::GetAllTasksInDay(int day) const {
    return DailyLoginTaskEventCfg::Instance()->ConfigList().Where([day](auto& row) { return row->Day == day; });
}
bool DailyLoginActivityModule::GetDayTaskIsStarted(int day) {
    return GetAllTasksInDay(day).Any([this](auto& row) { return GetTaskIsStarted(row->TaskEventId); });
}
bool DailyLoginActivityModule::GetIsCompletedAllTasksInDay(int day) {
    // A day without tasks counts as completed.
    return !GetAllTasksInDay(day).Any([this](auto& row) { return !IsCollect(row->TaskEventId); });
}
bool DailyLoginActivityModule::HasCanGetRewardInDay(int day) {
    return GetAllTasksInDay(day).Any(
        [this](auto& row) { return GetTaskEventState(row->TaskEventId) == TaskEventState::Complete; });
}

// ---- rewards for points

bool DailyLoginActivityModule::IsCollectAwardReward(const string& rewardId) const {
    return DailyLoginActivityDiskData()->isCollectAwardReward.Get(rewardId);
}
AwardRewardState DailyLoginActivityModule::GetAwardRewardState(const string& rewardId) const {
    // Points are compared first, so even a collected reward shows as None if the points fall below
    // its mark.
    if (GetActivityPoint() < DailyLoginTaskEventRewardCfg::Instance()->GetData(rewardId)->Activity) return AwardRewardState::None;
    return IsCollectAwardReward(rewardId) ? AwardRewardState::CollectEnd : AwardRewardState::CanGet;
}
void DailyLoginActivityModule::CollectAwardReward(string rewardId) {
    const auto rewards = ItemModule->WhatFits(DailyLoginTaskEventRewardCfg::Instance()->GetData(rewardId)->Reward);
    // Leaving before the mark is set keeps the reward open for a later try. The state isn't
    // checked here; CollectActivityReward does that.
    if (rewards.IsEmpty()) return;    // it waits
    ItemModule->AddItem(rewards, CurrencySourceType::DailyActivityReward, rewardId);
    auto tip = New<TaskCompleteTipsData>();
    tip->taskName = Localized("累计登录奖励");
    tip->itemCounts = rewards;
    MessageModule->ShowTopGetItemMessage(tip);
    DailyLoginActivityDiskData()->MarkCollectAwardReward(rewardId);
    // Sent last, so a listener that asks for the state finds the reward already marked.
    TaskEvent->PostEvent(DailyLoginActivityEventName::CollectAwardReward, rewardId);
}
int DailyLoginActivityModule::GetNextRewardNeedPoint() const {
    // With rewards at 10, 30 and 60 and 30 points this gives 60, since a mark just reached is
    // behind the player; GetPreRewardNeedPoint gives 30 and GetCompleteRewardsCount 2.
    const auto next = Rewards().Find([this](auto& row) { return row->Activity > GetActivityPoint(); });
    return next ? next->Activity : 0;
}
int DailyLoginActivityModule::GetPreRewardNeedPoint() const {
    int reached = 0;
    for (auto& row : Rewards()) {
        if (row->Activity > GetActivityPoint()) break;
        reached = row->Activity;
    }
    return reached;
}
int DailyLoginActivityModule::GetCompleteRewardsCount() const {
    return Rewards().Where([this](auto& row) { return row->Activity <= GetActivityPoint(); }).Count();
}
int DailyLoginActivityModule::GetCollectedRewardsCount() const {
    // Counts what was taken, so it stays behind GetCompleteRewardsCount while reached rewards
    // wait.
    return Rewards().Where([this](auto& row) { return IsCollectAwardReward(row->RewardId); }).Count();
}
int DailyLoginActivityModule::GetMaxRewardsCount() const { return Rewards().Count(); }
float DailyLoginActivityModule::GetRewardsFillAmount() const {
    return UIExtensionModule::CalculateFillAmountByValue(
        Rewards().Select([](auto& row) { return row->Activity; }), GetActivityPoint(), 1);
}
