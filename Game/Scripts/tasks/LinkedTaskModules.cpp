/*
 * Supplies the fishing activity module and gives it the disk data that its tasks use.
 */
#include "tasks/LinkedTaskModules.h"
#include "fishing/FishingActivityDiskData.h"

DESCRIBE(FishingActivityDiskData, BaseTaskDiskData);

static const Supply<FishingActivityModule> fishingActivity(&NewAs<FishingActivityModule>);

Ref<BaseTaskDiskData> FishingActivityModule::C_TaskDiskData() const { return FishingActivityDiskData(); }
