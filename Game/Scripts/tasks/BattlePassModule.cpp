#include "tasks/BattlePassModule.h"
#include "tasks/BattlePassDiskData.h"

DESCRIBE(BattlePassDiskData, BaseDiskData);

static const Supply<BattlePassModule> module(&NewAs<BattlePassModule>);
