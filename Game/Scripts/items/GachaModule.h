#pragma once
#include "modules/BaseModule.h"

/// The lucky draws. So far there is none.
struct GachaModule : BaseModule {
    bool IsGachaShowing() const { return false; }
    void ResetDailyRollTimes() {}
};
