#pragma once
#include "modules/BaseModule.h"

/// The season's pass. So far there is none.
struct BattlePassModule : BaseModule {
    void ResetMaxExpOnMonday() {}
};
