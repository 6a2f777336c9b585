#pragma once
#include "tasks/TaskDiskData.h"

struct GuildTaskDiskData : BaseTaskDiskData {};
