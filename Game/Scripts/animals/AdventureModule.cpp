#include "animals/AdventureModule.h"
#include "animals/AdventureDiskData.h"

DESCRIBE(AdventureDiskData, BaseDiskData);

static const Supply<AdventureModule> module(&NewAs<AdventureModule>);
