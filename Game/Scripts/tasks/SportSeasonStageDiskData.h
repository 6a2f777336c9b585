/*
 * Saves the tasks of a season and marks the gifts already taken, so that none is given twice.
 */
#pragma once
#include "tasks/TaskDiskData.h"

struct SportSeasonStageDiskData : BaseTaskDiskData {
    void AddSeasonRewardReceivedMark(const string& rewardsId) {
        if (seasonRewardReceivedMark.AddOnce(rewardsId)) SetDirty();
    }
    bool GetSeasonRewardReceivedMark(const string& rewardsId) const { return seasonRewardReceivedMark.Contains(rewardsId); }
    int GetSeasonTaskRewardReceivedCount() const { return collectEndTaskEventList.Count(); }
    void ResetSeasonInfo() {
        seasonRewardReceivedMark.Clear();
        /* This also marks the save as dirty, which covers the marks cleared above. */
        ClearTaskData();
    }
    List<string> seasonRewardReceivedMark;
};
