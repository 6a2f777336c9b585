#include "fishing/FishingModule.h"

static const Supply<FishingModule> module(&NewAs<FishingModule>);
