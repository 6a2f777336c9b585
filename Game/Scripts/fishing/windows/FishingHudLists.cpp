#include "fishing/windows/FishingHudLists.h"
