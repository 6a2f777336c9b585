#pragma once
#include "tasks/TaskDiskData.h"

struct DailyActivityDiskData : BaseTaskDiskData {};
