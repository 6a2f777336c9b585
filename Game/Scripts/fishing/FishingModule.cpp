#include "fishing/FishingModule.h"
#include "fishing/FishingDiskData.h"

DESCRIBE(FishingDiskData, BaseDiskData);

SUPPLY(FishingModule);
