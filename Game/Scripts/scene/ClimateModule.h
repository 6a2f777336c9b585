#pragma once
#include "modules/BaseModule.h"

/// The weather. So far the sun shines.
struct ClimateModule : BaseModule {
    void ClearClimate() {}
    void OnPlayerLeft() override { ClearClimate(); }
    void CheckClimateTrigger() {}                            // an hour has begun
};
