#pragma once
#include "tasks/TaskDiskData.h"

struct FishingActivityDiskData : BaseTaskDiskData {};
