#include "social/mail/EmailModule.h"
#include "social/mail/EmailDiskData.h"

DESCRIBE(EmailDiskData, BaseDiskData);

static const Supply<EmailModule> module(&NewAs<EmailModule>);
