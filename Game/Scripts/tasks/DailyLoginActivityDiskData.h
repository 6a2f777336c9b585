#pragma once
#include "tasks/TaskDiskData.h"

/// The calendar of visits: what has been taken of its rewards for points.
struct DailyLoginActivityDiskData : BaseTaskDiskData {
    void MarkCollectAwardReward(const string& rewardId) {
        isCollectAwardReward[rewardId] = true;
        SetDirty();
    }
    Dictionary<string, bool> isCollectAwardReward;
};
