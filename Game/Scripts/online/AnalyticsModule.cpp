#include "online/AnalyticsModule.h"
#include "online/AnalyticsDiskData.h"

DESCRIBE(AnalyticsDiskData, BaseDiskData);

static const Supply<AnalyticsModule> module(&NewAs<AnalyticsModule>);
