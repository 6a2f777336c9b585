#pragma once
#include "ui/BaseObject.h"

/// An area of the map, as an outline in the plane of its object.
struct BaseInPointCheck : BaseObject {
    bool IsInPoint(Vector2 point) const;                     // with half a cell
    bool IsInPoint(Vector2 point, Vector2 cellSizeHalf) const;
    List<Vector2> polygonCollider2D;
};
