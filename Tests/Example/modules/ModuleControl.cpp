#include "modules/ModuleControl.h"
#include "well/WellModule.h"

static const Supply<WellModule> well(&NewAs<WellModule>);

ModuleSlot<WellModule, ModuleControl> ModuleControl::WellModule;
