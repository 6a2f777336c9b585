#pragma once
#include "tasks/TaskDiskData.h"

struct AchievementDiskData : BaseTaskDiskData {};
