/*
 * Judges the dates of activities by network time and hands out their rewards. The date questions
 * wait for that time first, and the text for the remaining time is made from the seconds of
 * GetActivityRemainTime. CollectReward leaves it to its caller to ask whether the activity still
 * lasts and whether the reward was taken before.
 */
#include "tasks/ActivityModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/ActivityDiskData.h"
#include "util/FloatEx.h"

SUPPLY(ActivityModule);

int ActivityModule::GetLoginDays() const { return GameStatisticsModule->GetDefaultNumber(GameStatisticsKey::Login_Days); }

// ---- dates

Task<bool> ActivityModule::CheckActivityDateStatusAsync(Ref<ActivityVO> activity) {
    // The local clock stands in if the request fails.
    DateTime now = DateTime::Now();
    try {
        now = co_await NetModule->GetNetWorkTime();
    } catch (const std::exception& error) { LogError("获取网络时间失败: {0}", error.what()); }
    co_return activity->CheckActivityDateStatus(now);
}
Task<> ActivityModule::WhileItLasts(string activityId, Action<> act) {
    const auto record = ActivityDiskData();
    if (co_await CheckActivityDateStatusAsync(activityId) && record == ActivityDiskData())
        act();    // another player may have signed in
}
Task<int> ActivityModule::GetActivityDaysSinceStart(string activityId) {
    const auto now = co_await NetModule->GetNetWorkTime();
    // Whole days only: 2.9 days after the start gives 2.
    co_return int(now.DaysSince(GetActivityVO(activityId)->GetStartDateTime()));
}
Task<double> ActivityModule::GetActivityRemainTime(string activityId) {
    const auto now = co_await NetModule->GetNetWorkTime();
    const auto activity = GetActivityVO(activityId);
    if (now < activity->GetStartDateTime()) co_return -1;
    // Half a day left gives 43200. After the end it stays at 0, so it cannot be mistaken for the
    // -1 of an activity yet to begin.
    co_return std::max(activity->GetOverDateTime().DaysSince(now) * 86400, 0.0);
}
Task<string> ActivityModule::GetActivityRemainTimeDisplay(string activityId) {
    const double seconds = co_await GetActivityRemainTime(activityId);
    if (seconds < 0) co_return Localized("活动未开始");
    if (seconds == 0) co_return Localized("活动已结束");
    if (!GetActivityVO(activityId)->HasEnd()) co_return Localized("一直都在");
    co_return Localized("剩余时间：") + FloatEx::ShortTime(float(seconds), true);
}

// ---- rewards

void ActivityModule::CollectReward(string activityId, string rewardId, List<Ref<ItemCount>> rewards) {
    // Without room nothing is given or noted, so the reward can still be taken later.
    if (!ItemModule->HasRoomFor(rewards)) return;
    ItemModule->AddItem(rewards, CurrencySourceType::ActivityReward, activityId);
    TreasureRewardWindow::ShowRewards(rewards);
    ActivityDiskData()->AddReward(activityId, rewardId);
    // Comes last, so a listener that asks IsRewardCollected already hears yes.
    ActivityEvent->PostEvent(ActivityEventName::OnRewardCollected, {activityId, rewardId});
}
bool ActivityModule::IsRewardCollected(const string& activityId, const string& rewardId) const {
    return ActivityDiskData()->completedActivitiesMap.Get(activityId).Contains(rewardId);
}
void ActivityModule::ClearCompletedActivities(const string& activityId) { ActivityDiskData()->ClearRewards(activityId); }
