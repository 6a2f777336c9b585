#pragma once
#include "town/grid/Point2D.h"

/// Places for buildings of many sizes, side by side with a cell between them.
struct BuildingRows {
    static constexpr int Width = 50;    // cells
    Point2D Add(Point2D size);          // its lower left cell
    int Height() const { return next.y + rowHeight + 5; }
private:
    Point2D next{1, 1};
    int rowHeight = 0;
};
