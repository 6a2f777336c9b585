#include "fishing/windows/FishingGadgets.h"
