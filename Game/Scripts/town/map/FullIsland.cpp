/*
 * Turns a layout into a finished island, and the player's records with it. Fill writes into the
 * layout it is given: first the cleared ruins, then houses on a regular raster, then plants on
 * what is left. Own then enters the new uids among the player's buildings. The script wish runs
 * both on the saved island, in that order, and afterwards ends the tasks and raises level and
 * coins.
 */
#include "town/map/FullIsland.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "script/Script.h"
#include "tasks/TaskDiskData.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/ground/IslandLand.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"

void FullIsland::Fill(BuildingSaveData& island, List<string> houses, int apart, int most) {
    const auto land = IslandLand::Instance();
    const auto sizeOf = [](const string& kind) {
        const auto space = BuildingObjectSceneInfoCfg::Instance()->GetData(kind)->FloorSpace;
        return space ? space->ToV2D() : Vector2(1);
    };
    // A fresh record replaces whatever the layout held under the ruin's uid. isRecovery is what
    // marks it as cleared.
    for (auto& ruin : SceneObstacleConfig::Instance()->obstacleInfoList) {
        auto cleared = New<StaticCellObjectSaveData>();
        cleared->point = ruin->position;
        cleared->isRecovery = true;
        island.SetStaticCellObjectSaveData(ruin->uId, cleared);
    }
    // Cells under earlier buildings and under the new houses. Plants are not entered, since their
    // loop visits each cell just once.
    std::set<std::pair<int, int>> taken;
    const auto take = [&](int left, int low, Vector2 size) {
        for (int y = 0; float(y) < size.y; ++y)
            for (int x = 0; float(x) < size.x; ++x) taken.insert({left + x, low + y});
    };
    // The offset widens the area, because a shifted thing reaches into the next cell: 1x1 with
    // offset (0.5, 0) gives a width of 1.5, and the loop in take marks x and x + 1.
    for (auto& [uid, record] : island.dynamicCellObjectSaveDatas)
        take(record->point.x, record->point.y, sizeOf(record->buildingObjectId) + Vector2(record->offset));
    int count = 0;
    // Does nothing once `most` things stand there, and what stood there before counts too. The
    // count rises only for things really placed: it gives the uids full1, full2 and so on, and
    // every third one is flipped.
    const auto put = [&](const string& kind, int x, int y, Vector2 offset = Vector2(0)) {
        if (island.dynamicCellObjectSaveDatas.Count() >= most) return;
        auto record = New<DynamicCellObjectSaveData>();
        record->buildingObjectId = kind;
        record->point = {x, y};
        record->offset = {offset.x, offset.y};
        record->flip = ++count % 3 == 0;
        island.SetDynamicCellObjectSaveData(Format("full{0}", count), record);
    };
    // Ruins count as free land because their records were set to cleared at the start.
    const auto isFree = [&](int x, int y) {
        return (land->At(x, y) == '1' || land->At(x, y) == IslandLand::Ruins) && !taken.contains({x, y});
    };
    const auto hasRoom = [&](int left, int low, Vector2 size) {
        for (int y = 0; float(y) < size.y; ++y)
            for (int x = 0; float(x) < size.x; ++x)
                if (!isFree(left + x, low + y)) return false;
        return true;
    };
    // With apart = 3 the corners lie at 0, 3, 6 and so on. Each corner takes the first house of
    // the list that fits, so one too large for this spot waits for a later corner.
    for (int y = 0; y < land->mapSize.y; y += apart)
        for (int x = 0; x < land->mapSize.x; x += apart) {
            const int next = houses.FindIndex([&](auto& kind) { return hasRoom(x, y, sizeOf(kind)); });
            // No house fits, so the cells here are left to the plants.
            if (next < 0) continue;
            // Taking it out of the list means that each entry is used once; a kind that should
            // stand twelve times must be listed twelve times.
            const string kind = houses.TakeAt(next);
            put(kind, x, y);
            take(x, y, sizeOf(kind));
        }
    static const List<string> plants{"4301", "4302", "4303", "4101", "4102", "4103", "4201", "4002"};
    for (int y = 0; y < land->mapSize.y; ++y)
        for (int x = 0; x < land->mapSize.x; ++x) {
            if (!isFree(x, y)) continue;
            // On every fifth diagonal four small things share a cell, at offsets (0, 0), (0.5, 0),
            // (0, 0.5) and (0.5, 0.5). Other cells get one plant, chosen by the running count.
            if ((x + y) % 5 == 0)
                for (int i = 0; i < 4; ++i) put("4401", x, y, {i % 2 ? 0.5f : 0, i / 2 ? 0.5f : 0});
            else put(plants[count % plants.Count()], x, y);
        }
}
void FullIsland::Own(const BuildingSaveData& island) {
    const auto& owned = DataFactory::Instance()->PlayerBuildingDiskData;
    // Uids the player has already must be skipped, since AddBuildingObject throws on them.
    for (auto& [uid, record] : island.dynamicCellObjectSaveDatas)
        if (!owned->HasBuildingObject(uid)) {
            owned->AddBuildingObject(record->buildingObjectId, uid);
            owned->CompleteBuilding(uid);
        }
}

/// let island finished: from the next start on he has nothing left to do or to build, and can pay for everything
static const ScriptWish finish("island", [](const string& what) {
    if (what != "finished") throw Error("an island can be finished, not \"{0}\"", what);
    const auto records = DataFactory::Instance();
    const auto island = records->buildingDiskData->GetBuildingSaveData();
    const auto stands = [&](const string& kind) {
        return island->dynamicCellObjectSaveDatas.Values().Any([&](auto& record) { return record->buildingObjectId == kind; });
    };
    // Twelve farms come first and so get the first corners they fit. After them comes one house of
    // each kind in the useful groups, but only lowest levels that are already available and don't
    // stand on the island yet.
    List<string> houses(12, BuildingObjectId::Farm);
    for (auto& row : BuildingObjectSceneInfoCfg::Instance()->ConfigList()) {
        const bool isUseful = List<string>{"YuanLiao", "XiaoFei", "JiaGong", "MinJu", "GongNeng"}.Contains(row->BuildingTag);
        if (isUseful && row->LastLevelBuilding.empty() && !row->IsComing() && !stands(row->BuildingId))
            houses.Add(row->BuildingId);
    }
    FullIsland::Fill(*island, houses, 3);
    FullIsland::Own(*island);
    // Fill wrote straight into the saved layout, which doesn't mark it as changed.
    records->buildingDiskData->SetDirty();
    for (auto& task : TaskEventCfg::Instance()->ConfigList()) {
        records->TaskDiskData->AddCollectEndTaskEvent(task->TaskEventId);
        ModuleControl::ObjectStateModule->Mark("TaskComplete_" + task->TaskEventId);    // and all has been told
    }
    records->TaskDiskData->runingTaskList.Clear();
    ModuleControl::PlayerModule->SetLevel(GlobalSettingCfg::Instance()->GetGlobalSettingData()->LevelMax);
    ModuleControl::ItemModule->AddItem(ItemId::Coin, 100000);
});
