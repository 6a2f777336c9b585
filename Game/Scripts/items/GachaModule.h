#pragma once
#include "config/KeyRecords.h"
#include "modules/BaseModule.h"

/// The lucky draws. So far there is none.
struct GachaModule : BaseModule {
    bool IsGachaShowing() const { return false; }
    void ResetDailyRollTimes() {}
    string GetCurrentPerformanceUnit() const { return {}; }                          // who is just being introduced
    Rarity GetRarity(const string& targetId) const { return Rarity::White; }         // of what no draw offers
};
