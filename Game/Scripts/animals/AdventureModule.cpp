/*
 * Holds the DESCRIBE and SUPPLY entries for the adventure record and module.
 */
#include "animals/AdventureModule.h"
#include "animals/AdventureDiskData.h"

DESCRIBE(AdventureDiskData, BaseDiskData);

SUPPLY(AdventureModule);
