#pragma once
#include "tasks/BaseTaskEventModule.h"

/// Goals about cleared ruins, four at a time.
struct GameStageCleanObstacleEventModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
    List<string> CheckRuningTaskEventList();    // starts those whose turn has come
    bool HasCanCollectReward();
};
