#pragma once
#include "tasks/TaskDiskData.h"

/// The day's points, and which of its chests have been opened.
struct DailyActivityDiskData : BaseTaskDiskData {
    void AddDailyAward(int points) {
        dailyAward += points;
        SetDirty();
    }
    void MarkCollectAwardReward(const string& rewardId) {
        isCollectAwardReward[rewardId] = true;
        SetDirty();
    }
    void ResetDailyAward();
    int dailyAward = 0;
    Dictionary<string, bool> isCollectAwardReward;
};
