// Modules that have a name but no work yet.
#include "scene/ClimateModule.h"

static const Supply<ClimateModule> climate(&NewAs<ClimateModule>);
