/*
 * Answers which ground a thing on the grid wants in a given cell. The public queries go through
 * AskAt, which turns a map point into one within the footprint, and CheckLocalPoint then looks it
 * up in a list of single cells or tests it against a rectangle. Grounds with a blend layer are
 * held back by GetOverrideGround and are to be had from the two blend queries.
 */
#include "town/grid/DecorateData.h"
#include "config/town/BuildingObjectCfg.h"
#include "town/grid/CellObject.h"
#include "town/ground/GroundObjectSaveData.h"

DESCRIBE(OverrideGroundCustomData, void, localPoint, groundId);
DESCRIBE(DecorateData, Object, name, size, overrideGround, overrideGroundSize, overrideGroundOffset, overrideGroundType,
    overrideGroundCustomDatas);

void DecorateData::UpdateOverrideGround() {
    if (overrideGround == "0") overrideGround = GroundId::Auto;
    else if (overrideGround == "1") overrideGround = GroundId::Water;
}

string DecorateData::CheckLocalPoint(Point2D local, Vector2 objectOffset) {
    UpdateOverrideGround();
    // None becomes an empty string here, so the code below has one sign for "no ground".
    const string ground = overrideGround == GroundId::None ? string() : overrideGround;
    const float x = float(local.x) + objectOffset.x, y = float(local.y) + objectOffset.y;
    if (overrideGroundType == OverrideGroundType::Custom) {
        // A listed cell is matched after rounding: local x 1 with offset 0.4 is 1.4 and matches
        // cell 1. Cells that aren't listed get the general ground.
        const Point2D cell{RoundToInt(x), RoundToInt(y)};
        for (auto& custom : overrideGroundCustomDatas)
            if (custom.localPoint == cell) return custom.groundId;
        return ground;
    }
    if (ground.empty()) return ground;
    // The far end is excluded: start 1 with length 2 takes in 1 and 2.5 but not 3. Length 0
    // accepts any value on that axis.
    auto isInside = [](float at, int start, int length) {
        return length == 0 || (at >= float(start) && at < float(start + length));
    };
    return isInside(x, overrideGroundOffset.x, overrideGroundSize.x) && isInside(y, overrideGroundOffset.y, overrideGroundSize.y)
               ? ground
               : GroundId::Auto;
}

string DecorateData::AskAt(const BaseCellObject& object, Point2D point) {
    return CheckLocalPoint(point - object.Point(), object.Offset());
}

string DecorateData::GetOverrideGround(const BaseCellObject& object, Point2D point) {
    const string ground = AskAt(object, point);
    return BuildingObjectSceneInfoCfg::Instance()->GetData(ground)->BlendGroundLayer().empty() ? ground : string();
}

string DecorateData::GetBlendGroundId(const BaseCellObject& object, Point2D point) { return AskAt(object, point); }

Ref<GroundObjectBlendSaveData> DecorateData::GetBlendGroundData(const BaseCellObject& object, Point2D point) {
    auto blend = New<GroundObjectBlendSaveData>();
    blend->groundId = AskAt(object, point);
    blend->layerName = BuildingObjectSceneInfoCfg::Instance()->GetData(blend->groundId)->BlendGroundLayer();
    // A new record is made on each call and replaces the one kept for this point.
    return blendGroundMap[point] = blend;
}
