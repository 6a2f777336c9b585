#include "fishing/FishingModule.h"
#include "fishing/FishingDiskData.h"

DESCRIBE(FishingDiskData, BaseDiskData);

static const Supply<FishingModule> module(&NewAs<FishingModule>);
