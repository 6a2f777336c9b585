/*
 * Keeps a completion date under each task id and marks itself dirty at each write; a task counts
 * as completed by its mere presence, whatever the date.
 */
#pragma once
#include "tasks/TaskDiskData.h"

/// When the player achieved what.
struct AchievementDiskData : BaseTaskDiskData {
    void SetAchivementTime(const string& taskId, double date) {
        achivementCompleteTimeMap[taskId] = date;
        SetDirty();
    }
    double GetAchivementTime(const string& taskId) const { return achivementCompleteTimeMap.Get(taskId); }
    bool IsAchievementCompleted(const string& taskId) const { return achivementCompleteTimeMap.Contains(taskId); }
    Dictionary<string, double> achivementCompleteTimeMap;    // days since 1899-12-30
};
