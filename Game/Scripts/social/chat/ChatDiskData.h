#pragma once
#include "tasks/TaskDiskData.h"

struct ChatDiskData : BaseTaskDiskData {};
