#pragma once
#include "modules/BaseModule.h"

/// The friends' races. So far nobody runs.
struct AnimalSportsMeetingModule : BaseModule {
    void Init() {}
    bool InSportGame() const { return false; }
};
