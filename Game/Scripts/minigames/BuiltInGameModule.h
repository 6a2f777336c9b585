#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct BuiltInGameEventName {
    static constexpr Event<string> VITChanged = "VITChanged";            // of which game
};

/// What all small games share: vitality, exchange, scores. So far there is no game.
struct BuiltInGameModule : BaseModule {
    int GetCurrentLevel(const string& gameId) const { return 0; }
    int GetCurrentVitality(const string& vitId) const { return 0; }
    int GetMaxVIT(const string& vitId) const { return 0; }
    void CheckVitalityTimeCountdown() {}
    void ResetExchangeCount() {}
    void ResetWeeklyScore() {}
    Ref<EventCenter> BuiltInGameEvent = New<EventCenter>();
};
