#pragma once
#include "config/tasks/ActivityCfg.h"
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct ActivityReward {
    string activityId, rewardId;
};
struct ActivityEventName {
    static constexpr Event<ActivityReward> OnRewardCollected = "OnRewardCollected";
};

/// What happens on the island for some time. It knows the dates and hands out rewards; nothing runs by itself.
struct ActivityModule : BaseModule {
    Ref<ActivityVO> GetActivityVO(const string& activityId) const { return ActivityCfg::Instance()->GetData(activityId); }
    const List<Ref<ActivityVO>>& GetActivityVOs() const { return ActivityCfg::Instance()->ConfigList(); }
    int GetLoginDays() const;
    Task<bool> CheckActivityDateStatusAsync(string activityId) { return CheckActivityDateStatusAsync(GetActivityVO(activityId)); }
    Task<bool> CheckActivityDateStatusAsync(Ref<ActivityVO> activity);
    /// Does it as long as the activity lasts; else the player hears why not.
    Task<> WhileItLasts(string activityId, Action<> act);
    Task<int> GetActivityDaysSinceStart(string activityId);
    Task<double> GetActivityRemainTime(string activityId);    // seconds; -1 before it begins
    Task<string> GetActivityRemainTimeDisplay(string activityId);

    void CollectReward(string activityId, string rewardId, List<Ref<ItemCount>> rewards);
    bool IsRewardCollected(const string& activityId, const string& rewardId) const;
    void ClearCompletedActivities(const string& activityId);

    Ref<EventCenter> ActivityEvent = New<EventCenter>();
};
