#include "social/chat/ChatModule.h"
#include "social/chat/ChatDiskData.h"

DESCRIBE(ChatDiskData, BaseTaskDiskData);

static const Supply<ChatModule> module(&NewAs<ChatModule>);
