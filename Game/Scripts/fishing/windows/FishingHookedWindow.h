#pragma once
#include "ui/ComingWindows.h"

struct FishingHookedWindow : ComingWindowOf<FishingHookedWindow> {};
