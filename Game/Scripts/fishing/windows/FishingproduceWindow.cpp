#include "fishing/windows/FishingproduceWindow.h"
