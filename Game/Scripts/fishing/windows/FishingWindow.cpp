#include "fishing/windows/FishingWindow.h"
