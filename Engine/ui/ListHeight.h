#pragma once
#include "ui/Layout.h"

/// On a scrolling list of a window that is as high as its content: it wants room for all its entries, up to `most`.
struct ListHeight : Component, LayoutSource {
    LayoutWish Wish(int axis) override;
    size_t LayoutKey() const override { return size_t(most); }    // the entries have keys of their own
    float most = 464;
};
