#include "scene/EveningPartyModule.h"

static const Supply<EveningPartyModule> module(&NewAs<EveningPartyModule>);
