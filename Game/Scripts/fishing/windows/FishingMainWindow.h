#pragma once
#include "ui/ComingWindows.h"

struct FishingMainUIParam : Object, IUIParam {
    bool inFishing = false;                                  // the player is at sea already
};

struct FishingMainWindow : ComingWindowOf<FishingMainWindow> {};
