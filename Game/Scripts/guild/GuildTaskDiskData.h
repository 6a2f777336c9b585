#pragma once
#include "tasks/TaskDiskData.h"

/// The guild tasks of the week: what the player could do, and what he does.
struct GuildTaskDiskData : BaseTaskDiskData {
    int NowSaveDataVer() const override { return 2; }
    void AcceptGuildTask(const string& taskId);
    void EndReceiveGuildTask(const string& taskId);    // it can be taken again, after all others
    void ResetTask(const List<string>& taskIds);       // a new week
    void SetTaskReward(const string& taskId);
    bool IsCompletRewardGuildTask(const string& taskId) const { return ongoingGuildTasks.Get(taskId); }
    List<string> canAcceptGuildTasks;
    Dictionary<string, bool> ongoingGuildTasks;    // true: paid
};
