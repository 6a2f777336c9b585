#pragma once
#include "tasks/TaskDiskData.h"

struct SportSeasonStageDiskData : BaseTaskDiskData {};
