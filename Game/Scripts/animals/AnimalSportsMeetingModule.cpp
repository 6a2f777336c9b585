#include "animals/AnimalSportsMeetingModule.h"
#include "animals/AnimalSportsMeetingDiskData.h"

DESCRIBE(AnimalSportsMeetingDiskData, BaseDiskData);

static const Supply<AnimalSportsMeetingModule> module(&NewAs<AnimalSportsMeetingModule>);
