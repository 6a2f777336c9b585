#include "fishing/windows/FishingMarks.h"
