#include "online/AntiCheatingModule.h"

static const Supply<AntiCheatingModule> module(&NewAs<AntiCheatingModule>);
