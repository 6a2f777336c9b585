#pragma once
#include "tasks/TaskDiskData.h"

struct DailyLoginActivityDiskData : BaseTaskDiskData {};
