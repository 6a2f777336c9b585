#include "tasks/BattlePassModule.h"

static const Supply<BattlePassModule> module(&NewAs<BattlePassModule>);
