#pragma once
#include "modules/BaseModule.h"

/// What all small games share: vitality, exchange, scores. So far there is no game.
struct BuiltInGameModule : BaseModule {
    int GetCurrentVitality(const string& vitId) const { return 0; }
    int GetMaxVIT(const string& vitId) const { return 0; }
    void CheckVitalityTimeCountdown() {}
    void ResetExchangeCount() {}
    void ResetWeeklyScore() {}
};
