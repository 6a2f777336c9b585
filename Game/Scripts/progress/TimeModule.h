#pragma once
#include "modules/BaseModule.h"

/// The game's clock.
struct TimeModule : BaseModule {
    bool IsInit = false;
    Task<> UpdateOATime() { co_return; }
    void CheckTimeCountdown() {}
    void ChcekOrderTimeCountdown() {}
    void CheckVitalityTimeCountdown() {}
    void CheckTempBuffTimeCountdown() {}
    void CheckItemRemainTimeCountdown() {}
    void CheckAquariumLureTimeCountdown() {}
    void AddPlayGameTime(float seconds) {}
};
