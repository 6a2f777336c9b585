#include "items/GachaModule.h"
#include "items/GachaDiskData.h"

DESCRIBE(GachaDiskData, BaseDiskData);

static const Supply<GachaModule> module(&NewAs<GachaModule>);
