#include "social/chat/ChatModule.h"

static const Supply<ChatModule> module(&NewAs<ChatModule>);
