#pragma once
#include "modules/BaseModule.h"

/// The weather.
struct ClimateModule : BaseModule {
    void ClearClimate() {}
};
