/*
 * Keeps one rectangle per added record and tells whether a further record's rectangle overlaps one
 * of them.
 */
#include "town/map/Footprints.h"
#include "config/town/BuildingObjectCfg.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/map/SceneBuildModule.h"

Footprints::Place Footprints::Of(const DynamicCellObjectSaveData& record) {
    constexpr float Tolerance = 0.05f;
    const auto size = BuildingObjectSceneInfoCfg::Instance()->GetData(record.buildingObjectId)->FloorSpace;
    // A 2x2 thing at cell (3, 4) without offset takes (3, 4) to (4.95, 5.95), so one that begins
    // at x = 5 is no overlap. Without a FloorSpace it counts as 1x1.
    const Vector2 min = Vector2(float(record.point.x), float(record.point.y)) + Vector2(record.offset);
    return {min, min + (size ? Vector2(size->ToV2D()) : Vector2(1)) - Tolerance};
}
void Footprints::Add(const DynamicCellObjectSaveData& record) { places.Add(Of(record)); }
bool Footprints::IsTaken(const DynamicCellObjectSaveData& record) const {
    const Place place = Of(record);
    return places.Any(
        [&](auto& other) { return SceneBuildModule::IsPointAreaOverlapping(place.min, place.max, other.min, other.max); });
}
