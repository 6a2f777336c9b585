#pragma once
#include "config/tasks/TaskEventCfg.h"

struct SportSeasonTaskEventVO : BaseTaskEventVO {};
/// What the friends' races ask for in a season.
struct SportSeasonTaskEventCfg : BaseTaskEventCfg<SportSeasonTaskEventVO, SportSeasonTaskEventCfg> {
    SportSeasonTaskEventCfg();
};
