#include "fishing/FishingActivityModule.h"
#include "fishing/FishingActivityDiskData.h"

DESCRIBE(FishingActivityDiskData, BaseTaskDiskData);

SUPPLY(FishingActivityModule);

Ref<BaseTaskDiskData> FishingActivityModule::C_TaskDiskData() const { return FishingActivityDiskData(); }
