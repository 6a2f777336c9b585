#include "social/mail/EmailModule.h"

static const Supply<EmailModule> module(&NewAs<EmailModule>);
