#pragma once
#include "tasks/TaskDiskData.h"

struct FishingActivityDiskData : BaseTaskDiskData {
    Dictionary<string, bool> isCollectAwardReward;    // what today's master has taken
};
