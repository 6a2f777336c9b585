#pragma once
#include "tasks/BaseTaskEventModule.h"

/// A reward for so many points.
ENUM(AwardRewardState, None, CanGet, CollectEnd);

struct DailyActivityEventName {
    static constexpr Event<string> CollectAwardReward = "CollectAwardReward";    // which chest
};

/// The small tasks of a day. Each gives points, and points open chests. The next day begins with none.
struct DailyActivityModule : BaseTaskEventModule {
    static constexpr int MaxDailyAward = 100;    // from there on the day's tasks count no further
    void OnDailyRefresh() override;
    void RefreshDailyTaskEvent();    // for developers: the next day's tasks, now
    void OnInit() override;
    bool AutoCompleteTaskEvent() const override { return false; }
    void SaveTaskData_Int(const string& taskEventId, int value) override;
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;

    int GetDailyAward() const;
    void AddDailyAward(int points);
    void CompleteDailyTaskEvent(const string& taskEventId);    // takes its reward and its points
    AwardRewardState GetAwardRewardState(const string& rewardId) const;
    bool IsCollectAwardReward(const string& rewardId) const;
    void CollectAwardReward(const string& rewardId);    // of all chests that can be opened
private:
    void StartDay();
    void TakeWhatIsLeft();
    List<Ref<ItemCount>> TakeOpenChests();
};
