#pragma once
#include "ui/ComingWindows.h"

ENUM(FishingStorageTagType, Sell, Put);

struct FishingStorageUIParam : Object, IUIParam {
    FishingStorageTagType tagType = FishingStorageTagType::Sell;
};

struct FishingStorageWindow : ComingWindowOf<FishingStorageWindow> {};
