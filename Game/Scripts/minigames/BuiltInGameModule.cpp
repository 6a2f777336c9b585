/*
 * Describes two save records without fields and supplies the module that small games share.
 */
#include "minigames/BuiltInGameModule.h"
#include "minigames/BuiltInGameDiskData.h"
#include "minigames/BuiltInGamePointsDiskData.h"

DESCRIBE(BuiltInGamePointsDiskData, BaseDiskData);
DESCRIBE(BuiltInGameDiskData, BaseDiskData);

static const Supply<BuiltInGameModule> module(&NewAs<BuiltInGameModule>);
