#include "tasks/AchievementModule.h"

static const Supply<AchievementModule> module(&NewAs<AchievementModule>);
