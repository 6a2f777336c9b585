#include "animals/AnimalSportsMeetingModule.h"

static const Supply<AnimalSportsMeetingModule> module(&NewAs<AnimalSportsMeetingModule>);
