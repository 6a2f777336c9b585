#include "scene/EveningPartyModule.h"
#include "scene/EveningPartyDiskData.h"

DESCRIBE(EveningPartyDiskData, BaseDiskData);

static const Supply<EveningPartyModule> module(&NewAs<EveningPartyModule>);
