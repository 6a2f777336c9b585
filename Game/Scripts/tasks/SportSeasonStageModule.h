#pragma once
#include "tasks/BaseTaskEventModule.h"

/// The tasks of a season of races, and which of its rewards the player has taken.
struct SportSeasonStageModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
    void CheckInit() { StartNewTaskEvents(); }
    void ResetSeasonInfo();            // a new season
    void CollectTaskEventRewards();    // of all that are done
    List<Ref<ItemCount>> TakeAll();    // these, and the gifts that they lead to
    void AddSeasonRewardReceivedMark(const string& rewardsId);
    bool GetSeasonRewardReceivedMark(const string& rewardsId) const;
    int GetSeasonTaskRewardReceivedCount() const;
private:
    List<Ref<ItemCount>> TakeDone();
};
