#pragma once
#include "ui/BaseObject.h"

struct Image;

/// A row of stars: those that a friend has are lit.
struct StarInfo : BaseObject {
    void UpdateStarInfo(int starLevel);
    Color startLightUpColor, startDefaultColor;
private:
    List<Ref<Image>> startCount;
};
