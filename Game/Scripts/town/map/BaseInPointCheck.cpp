/*
 * Tells whether a point lies inside an area of the map given as a polygon.
 */
#include "town/map/BaseInPointCheck.h"
#include "town/map/SceneBuildModule.h"
#include "util/VokTool.h"

DESCRIBE(BaseInPointCheck, BaseObject, polygonCollider2D);

bool BaseInPointCheck::IsInPoint(Vector2 point) const { return IsInPoint(point, Vector2(ModuleControl::SceneBuildModule->cellSize) / 2.0f); }
bool BaseInPointCheck::IsInPoint(Vector2 point, Vector2 cellSizeHalf) const {
    if (polygonCollider2D.IsEmpty()) return LogError("polygonCollider2D is null"), false;
    // Corners are relative to the object: at (10, 4) with half a cell of (1, 0.5), corner (2, 2)
    // is tested as (11, 5.5).
    const Vector2 shift = Vector2(entity->localPosition) - cellSizeHalf;
    return VokTool::IsPositionInPoly(polygonCollider2D.Select([=](auto& corner) { return corner + shift; }), point);
}
