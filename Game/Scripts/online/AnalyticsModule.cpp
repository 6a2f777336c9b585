#include "online/AnalyticsModule.h"

static const Supply<AnalyticsModule> module(&NewAs<AnalyticsModule>);
