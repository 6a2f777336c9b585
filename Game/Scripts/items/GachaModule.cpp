#include "items/GachaModule.h"

static const Supply<GachaModule> module(&NewAs<GachaModule>);
