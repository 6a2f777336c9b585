#pragma once
#include "ui/ComingWindows.h"

struct FishingproduceWindow : ComingWindowOf<FishingproduceWindow> {};
