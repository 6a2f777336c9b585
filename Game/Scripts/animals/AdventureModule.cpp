#include "animals/AdventureModule.h"

static const Supply<AdventureModule> module(&NewAs<AdventureModule>);
