#include "minigames/BuiltInGameModule.h"

static const Supply<BuiltInGameModule> module(&NewAs<BuiltInGameModule>);
