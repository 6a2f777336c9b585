#include "modules/ModuleControl.h"
#include "well/WellModule.h"

SUPPLY(WellModule);

ModuleSlot<WellModule, ModuleControl> ModuleControl::WellModule;
