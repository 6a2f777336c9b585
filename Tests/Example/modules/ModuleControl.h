#pragma once
#include "modules/ModuleSlot.h"

struct WellModule;

/// The modules of this small game.
struct ModuleControl {
    static ModuleSlot<::WellModule, ModuleControl> WellModule;
};
