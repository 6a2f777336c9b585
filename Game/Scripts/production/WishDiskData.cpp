/*
 * Lists the base and the three list fields for DESCRIBE.
 */
#include "production/WishDiskData.h"

DESCRIBE(WishDiskData, BaseDiskData, wishWaitBuildingList, (wishWaitTaskEventIdList), wishBuildingList);
