#include "tasks/AchievementModule.h"
#include "tasks/AchievementDiskData.h"

DESCRIBE(AchievementDiskData, BaseTaskDiskData);

static const Supply<AchievementModule> module(&NewAs<AchievementModule>);
