#pragma once
#include "ui/BaseObject.h"

/// One rectangle gets the size of another.
struct LayoutSizeFollows : BaseObject {
    void Update() override;
    Ref<RectTransform> owner, follow;
    bool followWidth = true, followHeight = true;
};
