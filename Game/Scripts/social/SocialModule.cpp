#include "social/SocialModule.h"

static const Supply<SocialModule> module(&NewAs<SocialModule>);
