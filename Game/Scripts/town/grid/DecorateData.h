#pragma once
#include "town/grid/Point2D.h"

struct BaseCellObject;
struct GroundObjectBlendSaveData;

ENUM(OverrideGroundType, Grid, Custom);

/// One cell that gets a ground of its own.
struct OverrideGroundCustomData {
    Point2D localPoint;    // from the footprint's lower left corner
    string groundId;
};

/// The footprint of a thing on the grid: its size, and the ground that it lays under itself.
struct DecorateData : Object {
    void SetData(const DecorateData& other) {
        name = other.name;
        size = other.size;
    }
    void UpdateOverrideGround();    // templates may say "0" for earth, "1" for water
    /// The ground that the object wants there; empty: none. The rest of a footprint goes back to what lies around.
    string CheckLocalPoint(Point2D local, Vector2 objectOffset);
    string GetOverrideGround(const BaseCellObject& object, Point2D point);    // empty for a ground that is painted over another
    string GetBlendGroundId(const BaseCellObject& object, Point2D point);
    Ref<GroundObjectBlendSaveData> GetBlendGroundData(const BaseCellObject& object, Point2D point);

    string name;
    V2D size{1, 1};    // cells
    string overrideGround;
    Point2D overrideGroundSize;    // 0: the whole side
    Point2D overrideGroundOffset;
    ::OverrideGroundType overrideGroundType = ::OverrideGroundType::Grid;
    List<OverrideGroundCustomData> overrideGroundCustomDatas;

private:
    string AskAt(const BaseCellObject& object, Point2D point);
    Dictionary<Point2D, Ref<GroundObjectBlendSaveData>> blendGroundMap;
};
