/*
 * Rebuilds layouts that come from elsewhere, so that they hold known buildings, plausible
 * positions and bounded amounts. CopyWhatFits starts from an empty layout and takes over what
 * passes; what fails is left out without an error, and the source stays as it is. CopyIsland adds
 * the static objects to that. IsSound and IsSmallPicture are separate tests for coordinates and
 * pictures.
 */
#include "town/designs/SharedLayout.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/BuildingSaveData.h"

bool SharedLayout::IsSound(Vector2 value) {
    const float most = float(std::max(CellLayout::xMax(), CellLayout::yMax()));
    return std::isfinite(value.x) && std::isfinite(value.y) && std::abs(value.x) <= most && std::abs(value.y) <= most;
}

/// Its size stands at the beginning of the file.
bool SharedLayout::IsSmallPicture(string_view png) {
    // A PNG begins with eight signature bytes, then the length and type of its first chunk, then
    // width at 16 and height at 20. Hence 24 bytes must be there before the sizes are read.
    constexpr size_t Header = 24, LargestFile = 1'500'000;
    constexpr unsigned LargestSide = 2048;
    if (png.size() < Header || png.size() > LargestFile || png.substr(1, 3) != "PNG") return false;
    // Four bytes, highest first: 0, 0, 4, 0 make 1024. The cast matters where char is signed, as a
    // byte from 128 up would otherwise turn negative and spoil the value.
    auto number = [&](size_t at) {
        unsigned value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | (unsigned char)(png[at + i]);
        return value;
    };
    return number(16) <= LargestSide && number(20) <= LargestSide;
}

static bool IsSkin(const string& skinId, const string& buildingId) {
    auto skins = BuildingObjectSkinCfg::Instance();
    return skinId.empty() || skins->HasData(skinId) || skins->IsOwnLook(buildingId, skinId);
}
static bool IsThere(Point2D cell) { return SharedLayout::IsSound(Vector2(float(cell.x), float(cell.y))); }

/// Of some there is one on an island, and thousands would take minutes: each harbour brings its ships. A few too many do no harm.
/// Of prizes he may have any number.
static int MostOf(const string& buildingId) {
    // Unlock counts of 1 and 2 allow 13 objects of that kind. A kind without unlocks, with a count
    // of -1 or with an unlock item is held just by the general limit.
    const auto unlocks = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId);
    if (unlocks.IsEmpty() || unlocks.Any([](auto& unlock) { return unlock->UnlockCount == -1 || !unlock->UnlockItemId.empty(); }))
        return SharedLayout::MostObjects;
    int most = 10;
    for (auto& unlock : unlocks) most += unlock->UnlockCount;
    return most;
}

Ref<BuildingSaveData> SharedLayout::CopyWhatFits(const BuildingSaveData& layout) {
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    auto copy = New<BuildingSaveData>();
    copy->mapVerNumber = layout.mapVerNumber;
    if (IsSound(layout.Offset)) copy->Offset = layout.Offset;
    constexpr int MostInACell = 10;    // fences look at all around them: thousands in one place would take half a minute
    std::unordered_map<Point2D, int> standing;
    std::unordered_map<string, int> roomFor;    // by kind
    const int cells = CellLayout::xMax() * CellLayout::yMax();
    // Floor space left, in cells. On 100 cells, 25 objects of two by two fit exactly; the next one
    // ends the loop, and later records are not looked at, however small.
    float room = float(cells);
    for (auto& [uid, record] : layout.dynamicCellObjectSaveDatas) {
        // HasData has to come before GetData further down, so unknown kinds leave the loop here.
        if (!record || uid.empty() || uid.size() > LongestUId || !kinds->HasData(record->buildingObjectId) ||
            !IsThere(record->point))
            continue;
        const Vector2 offset =
            record->offset;    // any part of a cell: designs lie on tenths, and a finger leaves half a one on either side
        // The counter stands last in the condition, so records with a bad offset don't use up
        // places. The eleventh in a cell is skipped.
        if (!IsSound(offset) || std::abs(offset.x) > 1 || std::abs(offset.y) > 1 || ++standing[record->point] > MostInACell)
            continue;
        // The limit is entered when a kind first appears and counted down from then on. From 13,
        // the thirteenth object reaches 0 and stays; the fourteenth reaches -1 and is skipped.
        if (--roomFor.try_emplace(record->buildingObjectId, MostOf(record->buildingObjectId)).first->second < 0) continue;
        const Vector2 size = kinds->GetData(record->buildingObjectId)->FloorSpace->ToV2D();
        if ((room -= size.x * size.y) < 0) break;    // they stand in each other
        // A record of its own, so that clearing an unknown skin doesn't alter the source.
        auto own = New<DynamicCellObjectSaveData>(*record);
        if (!IsSkin(own->buildingSkinId, own->buildingObjectId)) own->buildingSkinId.clear();
        copy->SetDynamicCellObjectSaveData(uid, own);
        if (copy->dynamicCellObjectSaveDatas.Count() >= MostObjects) break;
    }
    std::unordered_set<Point2D> known;
    for (auto& ground : layout.groundObjectSaveDatas) {
        // insert stands last, so only a cell that passed the other tests is noted. Of two grounds
        // in one cell the first counts.
        if (!ground || !IsThere(ground->point) || int(known.size()) >= cells || !known.insert(ground->point).second) continue;
        auto own = GroundObjectSaveData::Make(GroundId::Default, ground->point);
        // The layer is taken from the configuration, not from the record. A ground whose blends
        // are all unknown ends up empty and is left out.
        for (auto& blend : ground->blendDatas)
            if (blend && kinds->HasData(blend->groundId))
                if (const string layer = kinds->GetData(blend->groundId)->BlendGroundLayer(); !layer.empty())
                    own->SetBlendData(layer, blend->groundId);
        if (!own->blendDatas.IsEmpty()) copy->groundObjectSaveDatas.Add(own);
    }
    // Turns are quarter turns modulo four: 5 becomes 1, and -1 becomes 3.
    for (auto& [text, turns] : layout.groundCornerRotate)
        if (Point2D cell; copy->groundCornerRotate.Count() < cells && Point2D::TryParse(text, cell) && IsThere(cell))
            copy->SetGroundCornerRotate(cell, turns & 3);
    return copy;
}

Ref<BuildingSaveData> SharedLayout::CopyIsland(const BuildingSaveData& layout) {
    auto copy = CopyWhatFits(layout);
    // CopyWhatFits leaves static objects out, so they are added here, with checks on id length and
    // cell but not on kind.
    for (auto& [uid, record] : layout.staticCellObjectSaveDatas) {
        if (!record || uid.size() > LongestUId || !IsThere(record->point)) continue;
        copy->SetStaticCellObjectSaveData(uid, New<StaticCellObjectSaveData>(*record));
        if (copy->staticCellObjectSaveDatas.Count() >= MostObjects) break;
    }
    return copy;
}
