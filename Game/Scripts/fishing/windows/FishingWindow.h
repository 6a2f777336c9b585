#pragma once
#include "ui/ComingWindows.h"

struct FishingWindow : ComingWindowOf<FishingWindow> {};
