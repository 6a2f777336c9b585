#pragma once
#include "tasks/TaskDiskData.h"

struct BattlePassTaskDiskData : BaseTaskDiskData {
    int activityPoint = 0;    // never counted; stored records have it
};
