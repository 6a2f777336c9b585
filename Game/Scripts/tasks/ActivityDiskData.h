/*
 * Keeps the ids of taken rewards under their activity, and marks itself dirty only if an entry was
 * really added or removed.
 */
#pragma once
#include "save/BaseDiskData.h"

/// Which rewards of which activity have been taken.
struct ActivityDiskData : BaseDiskData {
    void AddReward(const string& activityId, const string& rewardId) {
        if (completedActivitiesMap[activityId].AddOnce(rewardId)) SetDirty();
    }
    void ClearRewards(const string& activityId) {
        if (completedActivitiesMap.Remove(activityId)) SetDirty();
    }
    Dictionary<string, List<string>> completedActivitiesMap;
};
