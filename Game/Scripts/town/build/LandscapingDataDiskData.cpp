/*
 * Describes the landscaping record, naming BaseDiskData and no fields.
 */
#include "town/build/LandscapingDataDiskData.h"

DESCRIBE(LandscapingDataDiskData, BaseDiskData);
