#include "fishing/windows/FishingMainWindow.h"
