#include "fishing/windows/FishingStorageWindow.h"
