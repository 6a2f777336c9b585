#pragma once
#include "ui/ComingWindows.h"

/// Their names are the tabs of the shop.
ENUM(FishingWindowTypeEnum, Rod, TempItem, RodLine, SlotItem);

struct FishingParam : Object, IUIParam {
    int selectIndex = 0;                                     // the slot to fit into
    FishingWindowTypeEnum type = FishingWindowTypeEnum::Rod;
};

struct FishingItemWindow : ComingWindowOf<FishingItemWindow> {};
