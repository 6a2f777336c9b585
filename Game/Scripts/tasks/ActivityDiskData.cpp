/*
 * Describes the map of taken rewards as this type's one field.
 */
#include "tasks/ActivityDiskData.h"

DESCRIBE(ActivityDiskData, BaseDiskData, completedActivitiesMap);
