#include "minigames/MiniGameModule.h"

static const Supply<MiniGameModule> module(&NewAs<MiniGameModule>);
