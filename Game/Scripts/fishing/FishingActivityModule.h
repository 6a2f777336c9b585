#pragma once
#include "tasks/BaseTaskEventModule.h"

/// The season's tasks at sea, and what each day gives to a fishing master of his level.
struct FishingActivityModule : BaseTaskEventModule {
    void OnDailyRefresh() override;
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;

    bool IsCollectAwardReward(const string& rewardId) const;
    bool IsCanCollectSeasonScoreReward(const string& rewardId) const;
    bool CollectAwardReward(string rewardId);    // false: he has it, or his level is too low
    void CompleteSeasonTaskEvents();             // all that are done
};
