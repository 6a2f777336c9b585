#include "guild/GuildModule.h"
#include "save/Records.h"

static const Supply<GuildModule> module(&NewAs<GuildModule>);

Ref<BaseTaskDiskData> GuildModule::C_TaskDiskData() const { return GuildTaskDiskData(); }
