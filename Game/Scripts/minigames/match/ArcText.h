#pragma once
#include "ui/BaseObject.h"

/// Sets the letters of a text along an arc. Each stays upright.
struct ArcText : BaseObject {
    void LateUpdate() override;
    float radius = 200, startAngle = 0, endAngle = 180;    // degrees, to the first and to the last letter
};
