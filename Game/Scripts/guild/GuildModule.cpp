#include "guild/GuildModule.h"
#include "guild/GuildData.h"
#include "guild/GuildTaskDiskData.h"

DESCRIBE(GuildData, BaseDiskData);
DESCRIBE(GuildTaskDiskData, BaseTaskDiskData);

static const Supply<GuildModule> module(&NewAs<GuildModule>);

Ref<BaseTaskDiskData> GuildModule::C_TaskDiskData() const { return GuildTaskDiskData(); }
