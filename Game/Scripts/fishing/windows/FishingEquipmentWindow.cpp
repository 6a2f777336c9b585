#include "fishing/windows/FishingEquipmentWindow.h"
