/*
 * Declares the calendar's two halves: tasks that start by login day, and rewards that are bound to
 * ActivityPoints. Completing a task raises the points, and enough points move a reward from None
 * to CanGet. AwardRewardState is shared with the daily tasks, which is why their header is
 * included.
 */
#pragma once
#include "tasks/DailyActivityModule.h"

struct DailyLoginTaskEventVO;

struct DailyLoginActivityEventName {
    static constexpr Event<string> CollectAwardReward = "CollectAwardReward";    // which reward
};

/// The calendar of visits: each day that the player comes opens another leaf with a few tasks. No leaf ever closes.
struct DailyLoginActivityModule : BaseTaskEventModule {
    void OnInit() override;
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;

    int GetActivityPoint() const;
    void AddDailyAward(int points);
    void CompleteDailyLoginTaskEvent(const string& taskEventId);
    List<Ref<DailyLoginTaskEventVO>> GetAllTasksInDay(int day) const;
    bool GetDayTaskIsStarted(int day);
    bool GetIsCompletedAllTasksInDay(int day);
    bool HasCanGetRewardInDay(int day);
    bool IsCollect(const string& taskEventId) { return GetTaskEventState(taskEventId) == TaskEventState::CollectEnd; }
    // A finished or collected task also counts as started; only None doesn't.
    bool GetTaskIsStarted(const string& taskEventId) { return GetTaskEventState(taskEventId) != TaskEventState::None; }

    // Rewards for points
    AwardRewardState GetAwardRewardState(const string& rewardId) const;
    bool IsCollectAwardReward(const string& rewardId) const;
    void CollectActivityReward(const string& rewardId) {
        // CollectAwardReward expects this check from its caller, as it looks at neither the points
        // nor the mark itself.
        if (GetAwardRewardState(rewardId) == AwardRewardState::CanGet) CollectAwardReward(rewardId);
    }
    void CollectAwardReward(string rewardId);
    int GetNextRewardNeedPoint() const;    // 0: all are reached
    int GetPreRewardNeedPoint() const;     // 0: none is
    int GetCompleteRewardsCount() const;
    int GetCollectedRewardsCount() const;
    int GetMaxRewardsCount() const;
    float GetRewardsFillAmount() const;
};
