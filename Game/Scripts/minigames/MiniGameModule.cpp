#include "minigames/MiniGameModule.h"
#include "minigames/MiniGameDiskData.h"

DESCRIBE(MiniGameDiskData, BaseDiskData);

static const Supply<MiniGameModule> module(&NewAs<MiniGameModule>);
