#pragma once
#include "town/grid/Point2D.h"

/// Grounds that the code knows by name. All that can be painted are rows of the building table.
NAMES(GroundId, (Earth, "Ground_Earth"), (Grass, "Ground_Grass"), (Water, "Ground_Water"), (Road, "Ground_Road"),
    (Auto, "Ground_Auto"), (None, "Ground_None"), (Default, "Ground_Default"), (Default_Obstacle, "Ground_Default_Obstacle"));
NAMES(BlendGroundLayerName, Water);

ENUM(Direction, None, Up, Down, Left, Right, UpLeft, UpRight, DownLeft, DownRight);
/// The eight cells around one, in the order of Direction from Up on.
inline constexpr std::pair<Direction, Point2D> AllDirections[] = {{Direction::Up, {0, 1}}, {Direction::Down, {0, -1}},
    {Direction::Left, {-1, 0}}, {Direction::Right, {1, 0}}, {Direction::UpLeft, {-1, 1}}, {Direction::UpRight, {1, 1}},
    {Direction::DownLeft, {-1, -1}}, {Direction::DownRight, {1, -1}}};

/// One ground on a cell.
struct GroundObjectBlendSaveData : Object {
    string layerName, groundId;
};

/// What was painted on a cell: at most two grounds on its own one, the oldest first.
struct GroundObjectSaveData : Object {
    static Ref<GroundObjectSaveData> Make(const string& id, Point2D point);
    string GetShowGroundId() const { return blendDatas.IsEmpty() ? id : blendDatas.Last()->groundId; }
    bool IsRoad() const;
    List<string> BlendGroundIds() const;
    void SetBlendData(const string& blendGroundLayer, const string& groundId);    // the same again takes it away
    void ClearBlendData() { blendDatas.Clear(); }
    Ref<GroundObjectSaveData> Copy() const;    // with grounds of its own

    string id;
    Point2D point;
    List<Ref<GroundObjectBlendSaveData>> blendDatas;
};

/// How a cell's grounds go on beyond its borders.
struct GroundLinkData : Object {
    float GetRotateMaskValue() const { return RotateMaskValue; }
    string maskGroundId, linkGroundId;    // the highest of its grounds; the last one
    bool isObstacle = false, HasWater = false;
    float RotateMaskValue = 0;    // quarter turns, in degrees
    Dictionary<string, List<Direction>> hasGroundDirections;
    List<Direction> hasLinkDirections, hasMaskDirections;
};

/// A cell of the island as its authors laid it out.
struct PointConfigData {
    Point2D point;
    int areaIndex = 0;
};
