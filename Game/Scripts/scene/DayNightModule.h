#pragma once
#include "modules/BaseModule.h"

/// The town's hours.
struct DayNightModule : BaseModule {
    void CheckDayNightTime() {}
    bool startCountingDown = false;
};
