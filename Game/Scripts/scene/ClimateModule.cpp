#include "scene/ClimateModule.h"

static const Supply<ClimateModule> module(&NewAs<ClimateModule>);
