#include "fishing/windows/FishingHookedWindow.h"
