#include "online/AnalyticsModule.h"
#include "online/AnalyticsDiskData.h"

DESCRIBE(AnalyticsDiskData, BaseDiskData);

SUPPLY(AnalyticsModule);
