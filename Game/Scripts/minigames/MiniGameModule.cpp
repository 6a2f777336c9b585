#include "minigames/MiniGameModule.h"
#include "minigames/MiniGameDiskData.h"

DESCRIBE(MiniGameDiskData, BaseDiskData);

SUPPLY(MiniGameModule);
