#pragma once
#include "modules/ModuleControl.h"
#include "town/grid/Point2D.h"

struct BuildingSaveData;
struct CellObject;
struct GroundObjectSaveData;
struct PickUpBuildingData;
struct Texture;

/// A rectangle on the island, in cells: its corner lies at point + offset.
struct LandscapingArea {
    Vector2 Corner() const { return Vector2(float(point.x), float(point.y)) + offset; }
    static LandscapingArea Of(const PickUpBuildingData& shape);
    void WriteInto(PickUpBuildingData& shape) const;
    static LandscapingArea AtScreenCenter(Vector2 size, float (*snap)(float));    // snap: to halves of a cell
    bool operator==(const LandscapingArea&) const = default;
    Point2D point;
    Vector2 size{1}, offset{0};
};

/// How the rectangle of a design is moved, and what lies in it.
struct LandscapingTool : ModuleControl {
    static Vector2 ScreenDeltaToGridDelta(Vector2 screenStart, Vector2 screenDelta);
    static Vector2 GridToScreenPosition(Vector2 cell, Vector2 offset);
    /// Corners: 0 lower left, 1 upper left, 2 lower right, 3 upper right; -1 moves the whole.
    static LandscapingArea CalculateSelectionByControlPoint(const LandscapingArea& initial, int corner, Vector2 gridDelta);

    struct Contents {
        List<Ref<CellObject>> inside, partial;
        List<Ref<GroundObjectSaveData>> grounds;
    };
    static Contents CheckCellObjectsInSelection(const LandscapingArea& area);

    /// The point that a design counts its cells from: a quarter of the way into the rectangle.
    static Vector2 Reference(const LandscapingArea& area) { return area.Corner() + area.size * 0.25f; }
    static void NormalizeBuildingDataToLocalCoordinates(const LandscapingArea& area, BuildingSaveData& layout);
    /// What stands in the rectangle, and nothing else, from above and before. None while it can't be drawn.
    static Ref<Texture> PictureOf(const LandscapingArea& area, const List<Ref<CellObject>>& inside);
};
