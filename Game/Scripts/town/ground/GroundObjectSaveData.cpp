/*
 * Makes, changes and copies the record of one cell: its own ground and the layers painted over it.
 */
#include "town/ground/GroundObjectSaveData.h"

DESCRIBE(GroundObjectBlendSaveData, Object, layerName, groundId);
DESCRIBE(GroundObjectSaveData, Object, id, point, blendDatas);
DESCRIBE(PointConfigData, void, point, areaIndex);

Ref<GroundObjectSaveData> GroundObjectSaveData::Make(const string& id, Point2D point) {
    auto record = New<GroundObjectSaveData>();
    record->id = id;
    record->point = point;
    return record;
}
// Asks the painted layers alone, covered ones too, and not the cell's own id.
bool GroundObjectSaveData::IsRoad() const {
    return blendDatas.Any([](auto& layer) { return layer->groundId == GroundId::Road; });
}
List<string> GroundObjectSaveData::BlendGroundIds() const {
    return blendDatas.Select([](auto& layer) { return layer->groundId; });
}

void GroundObjectSaveData::SetBlendData(const string& blendGroundLayer, const string& groundId) {
    // Water is kept while water is being painted, so that a second stroke can find it below and
    // take it away.
    if (blendGroundLayer != BlendGroundLayerName::Water)
        blendDatas.RemoveWhere([](auto& layer) { return layer->layerName == BlendGroundLayerName::Water; });
    // Room is made before the new layer comes: [Grass, Earth] painted with Road becomes [Earth,
    // Road].
    if (blendDatas.Count() >= 2) blendDatas.RemoveAt(0);
    if (const int same = blendDatas.FindIndex([&](auto& layer) { return layer->groundId == groundId; }); same >= 0) {
        // The range ends before the match, so [Road] painted with Road again becomes empty.
        blendDatas = blendDatas.Range(0, same);
        return;
    }
    auto layer = New<GroundObjectBlendSaveData>();
    layer->layerName = blendGroundLayer;
    layer->groundId = groundId;
    blendDatas.Add(layer);
}

Ref<GroundObjectSaveData> GroundObjectSaveData::Copy() const {
    auto copy = Make(id, point);
    for (auto& layer : blendDatas) copy->blendDatas.Add(New<GroundObjectBlendSaveData>(*layer));
    return copy;
}
