#include "fishing/windows/FishingItemWindow.h"
