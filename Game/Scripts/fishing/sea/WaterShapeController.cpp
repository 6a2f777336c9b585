#include "fishing/sea/WaterShapeController.h"
