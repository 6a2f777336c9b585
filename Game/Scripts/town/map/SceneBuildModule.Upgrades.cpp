/*
 * Brings a saved island up to CurrentMapVer, one version at a time. CheckUpdateMapVer looks up a
 * step for each missing version and passes the record through them in order, so each step can rely
 * on the form the one before it left. The steps change the record in place: they refine the grid,
 * push overlapping buildings apart and put obstacles where the config has them. The overload
 * without arguments does this for the player's own island and stores it if the version changed.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/ground/GroundObjectSaveData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/SceneBuildModule.h"

Ref<BuildingSaveData> SceneBuildModule::CheckUpdateMapVer(Ref<BuildingSaveData> record) const {
    using Step = Ref<BuildingSaveData> (*)(Ref<BuildingSaveData>);
    // The key is the version a step leads to, not the one it starts from: a record at 0 needs step
    // 1 first.
    static const std::map<int, Step> steps{{1, &UpdateMapVer1}, {2, &UpdateMapVer2}, {3, &UpdateMapVer3}, {4, &UpdateMapVer4}};
    Log("加载地图：{0}，最新版本：{1}", record->mapVerNumber, CurrentMapVer);
    record->mapVerNumber = std::max(record->mapVerNumber, 0);    // it may come from another player
    // A record at version 2 with CurrentMapVer at 4 runs steps 3 and 4. A version without a step
    // is still counted, after a warning, and a record that is already current or newer passes
    // through unchanged.
    for (int version = record->mapVerNumber; version < CurrentMapVer; ++version) {
        if (auto step = steps.find(version + 1); step != steps.end()) {
            Log("地图升级：{0} => {1}", version, version + 1);
            record = step->second(record);
        } else LogWarning("没有找到地图升级脚本：{0}", version);
        ++record->mapVerNumber;
    }
    return record;
}
void SceneBuildModule::CheckUpdateMapVer() {
    auto store = BuildingDiskData();
    auto island = store->GetBuildingSaveData();
    if (!island) return LogError("没有找到地图数据，无法更新版本");
    // The upgrade works on the same object, so the old number has to be kept aside to see whether
    // anything changed.
    const int before = island->mapVerNumber;
    island = CheckUpdateMapVer(island);
    if (island->mapVerNumber != before) store->SetBuildingSaveData(0, island);    // an unchanged one need not be saved
}

static V2D FootprintOf(const string& buildingId) {
    auto table = BuildingObjectSceneInfoCfg::Instance();
    auto row = table->HasData(buildingId) ? table->GetData(buildingId) : nullptr;
    // A building without a row or without a FloorSpace counts as one cell by one.
    return row && row->FloorSpace ? row->FloorSpace->ToV2D() : V2D::One;
}

Ref<BuildingSaveData> SceneBuildModule::UpdateMapVer1(Ref<BuildingSaveData> record) {
    // Neighbouring points end up two apart, so an old cell becomes two by two new ones: 50 becomes
    // 1 and 51 becomes 3.
    auto finer = [](Point2D point) { return Point2D{2 * point.x - 99, 2 * point.y - 99}; };
    auto table = BuildingObjectSceneInfoCfg::Instance();
    for (auto& [uid, placed] : record->dynamicCellObjectSaveDatas) {
        placed->point = finer(placed->point);
        // Buildings also move up by half their depth, cut to a whole number: a depth of 3 adds 1,
        // a depth of 4 adds 2.
        if (table->HasData(placed->buildingObjectId)) placed->point.y += ToInt(FootprintOf(placed->buildingObjectId).y * 0.5f);
    }
    for (auto& [uid, fixed] : record->staticCellObjectSaveDatas) fixed->point = finer(fixed->point);
    List<Ref<GroundObjectSaveData>> cells;
    for (auto& ground : record->groundObjectSaveDatas) {
        // Cells with no blend data are dropped here instead of being multiplied by four.
        if (ground->blendDatas.IsEmpty()) continue;
        ground->point = finer(ground->point);
        cells.Add(ground);
        // Three copies fill the rest of the finer block. Old cell (50, 50) becomes (1, 1), with
        // copies at (1, 0), (0, 1) and (0, 0); old cell (51, 50) then covers x 2 and 3, so no gap
        // or double cell arises.
        for (Point2D step : {Point2D{0, -1}, {-1, 0}, {-1, -1}}) cells.Add(ground->Copy())->point = ground->point + step;
    }
    record->groundObjectSaveDatas = cells;
    return record;
}

Ref<BuildingSaveData> SceneBuildModule::UpdateMapVer2(Ref<BuildingSaveData> record) {
    struct Thing {
        string uid;
        Ref<DynamicCellObjectSaveData> placed;
        Vector2 size, at;
    };
    List<Thing> things;
    for (auto& [uid, placed] : record->dynamicCellObjectSaveDatas)
        things.Add({uid, placed, FootprintOf(placed->buildingObjectId),
            Vector2(float(placed->point.x), float(placed->point.y)) + Vector2(placed->offset)});
    // Sorting by y and then x fixes who gives way: a thing is compared with those before it, and
    // the later one moves.
    things.SortBy([](auto& thing) { return std::pair(thing.placed->point.y, thing.placed->point.x); });

    auto isNear = [](float a, float b) {
        // A relative tolerance stands in for an exact comparison of floats. When several sides are
        // equally near, the order of the tests below decides, x before y.
        return std::abs(a - b) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::min());
    };
    for (int i = 0; i < things.Count(); ++i)
        for (int j = 0; j < i; ++j) {
            auto& thing = things[i];
            auto& other = things[j];
            // A thing at (4, 4) and another at (3, 4), both of size (2, 2), give back (3, 2) and
            // forth (1, 2). The least is 1, so the thing moves to x = 5 and just touches the
            // other.
            const Vector2 back = thing.at + thing.size - other.at,
                          forth = other.at + other.size - thing.at;    // how far to each side it is free
            // Zero or less on one side means that the two are apart or merely touch.
            if (back.x <= 0 || forth.x <= 0 || back.y <= 0 || forth.y <= 0) continue;
            const float least = std::min({back.x, forth.x, back.y, forth.y});
            if (isNear(back.x, least)) thing.at.x -= back.x;
            else if (isNear(forth.x, least)) thing.at.x += forth.x;
            else if (isNear(back.y, least)) thing.at.y -= back.y;
            else thing.at.y += forth.y;
            thing.placed->point = {RoundToInt(thing.at.x), RoundToInt(thing.at.y)};
            thing.placed->offset = {CheckCellStepRound(thing.at.x - float(thing.placed->point.x)),
                CheckCellStepRound(thing.at.y - float(thing.placed->point.y))};
            // The place is read back from the rounded point and offset, so later things are
            // compared with what is really stored.
            thing.at = Vector2(float(thing.placed->point.x), float(thing.placed->point.y)) + Vector2(thing.placed->offset);
            break;
        }
    record->dynamicCellObjectSaveDatas.Clear();
    for (auto& thing : things) record->dynamicCellObjectSaveDatas[thing.uid] = thing.placed;
    return record;
}

Ref<BuildingSaveData> SceneBuildModule::UpdateMapVer3(Ref<BuildingSaveData> record) {
    // The step has to stay in the table although it changes nothing, or the upgrade would warn
    // that it is missing.
    return record;    // pictures of its ground were kept with it; now the cells are enough
}

Ref<BuildingSaveData> SceneBuildModule::UpdateMapVer4(Ref<BuildingSaveData> record) {
    if (auto config = SceneObstacleConfig::Instance())
        for (auto& info : config->obstacleInfoList)
            if (auto fixed = record->GetStaticCellObjectSaveData(info->uId)) fixed->point = info->position;
    return record;
}
