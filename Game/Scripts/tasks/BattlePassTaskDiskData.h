#pragma once
#include "tasks/TaskDiskData.h"

struct BattlePassTaskDiskData : BaseTaskDiskData {};
