#pragma once
#include "modules/BaseModule.h"

/// Match-three, the mine and the museum. So far none of them is open.
struct MiniGameModule : BaseModule {
    void Init() {}
    List<string> GetUnlockPuzzleManual() const { return {}; }            // puzzles of the museum that are complete
    int GetLivability() const { return 0; }              // of the museum
    int GetDemandValue() const { return 0; }             // what an expedition asks of a team: the one of the day
    int GetLevelDemanValue() const { return 0; }         // the chosen one
    string DailyRewardIdCache;                           // of the day's, while it is the chosen one
};
