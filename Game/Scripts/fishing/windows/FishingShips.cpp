#include "fishing/windows/FishingShips.h"
