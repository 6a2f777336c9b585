/*
 * Keeps the ground of the island, from the saved records to what is shown and painted.
 * InitGroundMap starts BuildGround, which indexes copies of the records, paves the cells on screen
 * and leaves the rest to BuildSecondaryPoints. Painting changes a record, renews the lists with
 * Exchange, clears the cached blend data and only then updates the cells, since an update sends
 * whatever the cache holds. BackUp keeps the first state of each cell painted, for undoing and for
 * counting changes.
 */
#include "town/ground/BaseGroundObjectMap.h"
#include "config/settings/GameLoadingSettings.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "progress/LoadingMapModule.h"
#include "scene/CameraModule.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/ground/GroundChunkManager.h"
#include "town/ground/GroundWalkableMeshGenerator.h"
#include "town/ground/MaterialCacheTool.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneActionModule.h"

DESCRIBE(BaseGroundObjectMap, BaseObject, (defaultGroundPointsList), (obstacleGroundPointsList), groundChunkRoot,
    (walkableMeshGenerator));

Vector3 BaseGroundObjectMap::GetPointByScreen(Vector2 screenPoint) const {
    return SceneBuildModule->WorldPositionToPoint(BuildingType::GroundObject, CameraModule->ScreenToWorldPoint(screenPoint));
}
string BaseGroundObjectMap::GetShowGroundId(Point2D point) const {
    auto record = GetGroundObjectSaveDataByPoint(point);
    return record ? record->GetShowGroundId() : GroundId::Default;
}

// ---- from the saved map

void BaseGroundObjectMap::OnEnable() {
    BaseObject::OnEnable();
    // exchange also resets the flag, so one interruption is made up for once. A first enabling
    // does nothing here.
    if (!std::exchange(wasCutOff, false) || LoadingMapModule->IsInitingCellObject()) return;    // the grid will call
    // When the visible part is done, only the secondary cells are taken up again; otherwise the
    // whole build starts over.
    if (isPaved) StartRoutine(BuildSecondaryPoints());
    else InitGroundMap();
}
void BaseGroundObjectMap::OnDisable() {
    BaseObject::OnDisable();
    // isBuilding stays true until the last secondary cell is done, so a break in either routine is
    // noticed.
    wasCutOff = isBuilding;
}

void BaseGroundObjectMap::InitGroundMap() {
    // Has to come before the records are fetched in the next line.
    SceneBuildModule->CheckMapData();
    InitGroundMap(SceneBuildModule->GetGroundSaveData());
}
void BaseGroundObjectMap::InitGroundMap(const List<Ref<GroundObjectSaveData>>& records) {
    // Two builds at once would share secondaryPoints and the index. This stops every routine of
    // this object, the secondary one included.
    if (isBuilding) StopAllRoutines();
    StartRoutine(BuildGround(records));
}

void BaseGroundObjectMap::IndexGround(const List<Ref<GroundObjectSaveData>>& records) {
    groundObjectSaveDatas.Clear();    // also when there are none: the last island's must not stay
    groundObjectDataMap.Clear();
    groundDataBackupMap.Clear();
    groundLinkDataCache.Clear();
    roadMapList.Clear();
    for (auto& saved : records) {
        if (!saved) continue;
        auto record = saved->Copy();    // painting must not reach the saved map before it is saved
        // Of two records for one point the later wins. The earlier one must leave the list too, or
        // list and map would disagree.
        if (auto earlier = GetGroundObjectSaveDataByPoint(record->point)) groundObjectSaveDatas.Remove(earlier);
        groundObjectSaveDatas.Add(record);
        groundObjectDataMap[record->point] = record;
    }
    // Roads are gathered only now, when duplicates are settled, so a replaced record leaves no
    // road behind.
    for (auto& record : groundObjectSaveDatas)
        if (record->IsRoad()) roadMapList.Add(record->point);
    // Default points without a record get one in the map but not in groundObjectSaveDatas.
    // Exchange adds it to that list once the cell is filled, so untouched meadow stays out of it.
    for (auto& [point, area] : defaultGroundPointsList)
        if (!groundObjectDataMap.Contains(point))
            groundObjectDataMap[point] = GroundObjectSaveData::Make(GroundId::Default, point);
    isIndexed = true;
}

// True for 0 and each multiple of the step: 0, 32, 64 for 32, and 0, 5, 10 for 2.5.
static bool IsPause(int index, float step) { return std::fmod(float(index), step) == 0; }    // never with a step of 0

// records is taken by value because the routine goes on over many frames, when a caller's list may
// be gone.
Routine BaseGroundObjectMap::BuildGround(List<Ref<GroundObjectSaveData>> records) {
    isBuilding = true;
    // Cleared until the visible part is finished, so that OnEnable can tell which stage was cut
    // off.
    isPaved = false;
    // Old blend data, waiting cells, chunks and materials go before the new index is built, or
    // cells of the last map could be drawn with this one.
    ClearAllBlendGroundDataCache();
    secondaryPoints.Clear();
    GroundChunkManager::Instance()->ClearAllChunks();
    MaterialCacheTool::ClearAll();
    IndexGround(records);

    const string title = Visitor::Localization()->CheckLocalization("道路正在施工中……", "UI_InitGroundMap_E_OnLoadingBefore");
    const string info = Visitor::Localization()->CheckLocalization("铺装地面", "UI_InitGroundMap_E_OnLoadingAfter");
    LoadingMapModule->DisplayProgressBar(MapLoadingKey::BuildingLoading, title, info, 0);
    // Lets a frame pass, so the bar can appear before the work begins.
    co_await NextFrame();

    // What the player sees comes first
    const Point2D map = SceneBuildModule->GetMapSize();
    const Vector3 low = GetPointByScreen({0, 0}), high = GetPointByScreen(Screen::Size());
    const int minX = std::max(ToInt(low.x), 0), minY = std::max(ToInt(low.y), 0);
    // The upper bounds are exclusive, hence the + 1. Corners at x 10 and 20 give 10 to 21, which
    // is 11 columns; the map's size cuts off what lies beyond it.
    const int maxX = std::min(ToInt(high.x) + 1, map.x), maxY = std::min(ToInt(high.y) + 1, map.y);
    // 0 when the island is out of view. No cell passes the test below then, so the division by
    // total is not reached.
    const int total = std::max(maxX - minX, 0) * std::max(maxY - minY, 0);
    const float step = GameLoadingSettings::Instance()->groundBuildStep;
    for (int y = 0; y < map.y; ++y)
        for (int x = 0; x < map.x; ++x) {
            if (!HasDefaultGroundPoint({x, y})) continue;
            if (x < minX || x >= maxX || y < minY || y >= maxY) {
                secondaryPoints.Add({x, y});
                continue;
            }
            // Row by row within the visible rectangle: with minX 10, maxX 21 and minY 5, cell
            // (12,7) is 2 + 11 * 2 = 24. Cells without default ground use up a number too, so the
            // progress may jump, and a pause due on such a cell is left out.
            const int index = (x - minX) + (maxX - minX) * (y - minY);
            if (IsPause(index, step)) {
                LoadingMapModule->DisplayProgressBar(MapLoadingKey::BuildingLoading, "道路正在施工中……",
                    Format(Localized("铺装地面：{0}/{1}"), index, total), float(index) / float(total));
                co_await NextFrame();
            }
            UpdateGroundByPoint({x, y});
        }

    const Vector3 center = GetPointByScreen({float(Screen::Width() / 2), float(Screen::Height() / 2)});
    // Nearest to the middle of the screen first, so the ground grows outwards from where the
    // player looks.
    secondaryPoints.SortBy([=](auto& cell) { return glm::distance(Vector2(float(cell.x), float(cell.y)), Vector2(center)); });
    // Set before the secondary cells begin, as from here on an interruption need not repeat the
    // visible part.
    isPaved = true;
    Guard([] { ModuleControl::SceneActionModule->MapInited(); });
    // Not awaited: the progress bar goes away and OnGroundMapInited is called while distant cells
    // may still be waiting.
    StartRoutine(BuildSecondaryPoints());
    co_await NextFrame();
    UnloadUnused();
    LoadingMapModule->ClearProgressBar();
    SceneBuildModule->OnGroundMapInited();
}

Routine BaseGroundObjectMap::BuildSecondaryPoints() {
    auto settings = GameLoadingSettings::Instance();
    // Cells for each frame: a groundBuildStep of 16 and a speed of 64 give 16 * 64 / 32 = 32.
    const float step = settings->groundBuildStep * settings->secondaryInitSpeed / 32;
    for (int i = 0; i < secondaryPoints.Count(); ++i) {
        // After an interruption the loop starts from 0 again, and this passes over what is already
        // there. It stands before the pause so that skipped cells cost no frames.
        if (GroundChunkManager::Instance()->IsChunkPointsInitialized(secondaryPoints[i])) continue;
        if (IsPause(i, step)) co_await NextFrame();
        UpdateGroundByPoint(secondaryPoints[i]);
    }
    isBuilding = false;
}

// ---- what is shown

/// What lies next to a cell is part of its link.
static void ForgetLinks(Dictionary<Point2D, Ref<GroundLinkData>>& links, Point2D cell) {
    if (links.IsEmpty()) return;
    links.Remove(cell);
    for (auto& [direction, step] : AllDirections) links.Remove(cell + step);
}
void BaseGroundObjectMap::UpdateGroundByPoint(Point2D cell) {
    // Only links are dropped here. The caller clears the blend data of a changed cell beforehand,
    // otherwise the chunk is sent the old layers.
    ForgetLinks(groundLinkDataCache, cell);
    GroundChunkManager::Instance()->NotifyGroundObjectUpdate(cell, GetBlendGroundDatas(cell));
    if (walkableMeshGenerator) walkableMeshGenerator->UpdateObstacleAtPosition(cell);
}
void BaseGroundObjectMap::UpdateWithNeighbours(const List<Point2D>& cells) {
    // A set, because painted cells side by side share neighbours, and each should be updated once.
    std::unordered_set<Point2D> changed;
    for (auto& cell : cells) {
        changed.insert(cell);
        for (auto& [direction, step] : AllDirections) changed.insert(cell + step);
    }
    // All are cleared before the batch reads any of them back into the cache.
    for (auto& cell : changed) ClearBlendGroundDataCache(cell);
    UpdateGroundByPointBatch(changed);
}
// Like UpdateGroundByPoint, but the chunks and the walkable mesh hear of all cells in one call
// each. Blend data has to be cleared before this as well.
void BaseGroundObjectMap::UpdateGroundByPointBatch(const std::unordered_set<Point2D>& cells) {
    List<GroundUpdate> updates;
    for (auto& cell : cells) {
        ForgetLinks(groundLinkDataCache, cell);
        updates.Add({cell, GetBlendGroundDatas(cell)});
    }
    GroundChunkManager::Instance()->NotifyGroundObjectUpdateBatch(updates);
    if (walkableMeshGenerator) walkableMeshGenerator->UpdateObstaclesAtPositions({cells.begin(), cells.end()});
}

// ---- painting

string BaseGroundObjectMap::UseingGroundId() const { return InputControlModule->GetUseingGroundId(); }
void BaseGroundObjectMap::UseingGroundId(const string& groundId) { InputControlModule->SetUseingGroundId(groundId); }

static string LayerOf(const string& groundId) {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(groundId)->BlendGroundLayer();
}

/// No house ends up in a pond, and no water lily on a lawn.
bool BaseGroundObjectMap::FitsWhatStands(Point2D cell, const string& groundId) const {
    const auto standing = SceneBuildModule->GetCellObjectByPoint(cell);
    // An empty cell takes any ground. Otherwise both sides must agree: a house on water is false
    // == true and refused, a water building on water is true == true.
    return !standing || standing->IsWaterBuilding() == StartsWith(groundId, GroundId::Water);
}
/// The layers of a cell as they will be; false when nothing may or need be painted there.
bool BaseGroundObjectMap::Paint(Point2D cell, const string& groundId, const string& layer) {
    auto record = GetGroundObjectSaveDataByPoint(cell);
    if (!record || SceneBuildModule->IsMapOutOrObstacle(cell) || record->GetShowGroundId() == UseingGroundId() ||
        !FitsWhatStands(cell, groundId))
        return false;
    // Must precede the changes below, which are made in the record itself; later the old layers
    // could no longer be copied.
    BackUp(record);
    if (layer.empty()) record->ClearBlendData();
    else record->SetBlendData(layer, groundId);
    if (!layer.empty() && record->GetShowGroundId() != groundId)
        record->SetBlendData(layer, groundId);    // it lay under a pond, and went with it
    return true;
}

void BaseGroundObjectMap::CheckFillGroundObject(Point2D cell, const string& groundId) {
    // Paint has already altered the stored record, so the same one is handed on; the fill then
    // renews the road list and redraws.
    if (Paint(cell, groundId, LayerOf(groundId))) FillGroundObject(cell, GetGroundObjectSaveDataByPoint(cell), true);
}

void BaseGroundObjectMap::CheckFillGroundObjectBatch(const List<Point2D>& cells, const string& groundId) {
    if (cells.IsEmpty()) return;
    const string layer = LayerOf(groundId);
    // Paints while filtering, so cells that were refused cause no update. If none is left, nothing
    // is redrawn and no sound is played.
    const auto painted = cells.Where([&](auto& cell) { return Paint(cell, groundId, layer); });
    if (painted.IsEmpty()) return;
    // No new record: the painted one stays, and this only renews its place in the lists.
    for (auto& cell : painted) FillGroundObjectDataOnly(cell, nullptr);
    UpdateWithNeighbours(painted);
    PlayFillSound(painted[0]);
}

void BaseGroundObjectMap::FillGroundObject(Point2D cell, const Ref<GroundObjectSaveData>& record, bool isAutoUpdateGround) {
    // A cell without a record is left alone. Without isAutoUpdateGround just this cell is redrawn,
    // its neighbours keep their look, and there is no sound.
    if (!FillGroundObjectDataOnly(cell, record)) return;
    ClearBlendGroundDataCache(cell);
    if (isAutoUpdateGround)
        for (auto& [direction, step] : AllDirections) ClearBlendGroundDataCache(cell + step);
    UpdateGroundByPoint(cell);
    if (!isAutoUpdateGround) return;
    for (auto& [direction, step] : AllDirections) UpdateGroundByPoint(cell + step);
    PlayFillSound(cell);
}

bool BaseGroundObjectMap::FillGroundObjectDataOnly(Point2D cell, const Ref<GroundObjectSaveData>& record) {
    const auto old = GetGroundObjectSaveDataByPoint(cell);
    if (!old) return false;
    BackUp(old);
    // Passing old for both is intended to be harmless: Exchange takes the record out, puts it back
    // and checks anew whether it is a road.
    Exchange(old, record ? record : old);
    return true;
}
// Keeps the list, the map and the roads in step. Everything is keyed by old's point, so now must
// belong to the same cell.
void BaseGroundObjectMap::Exchange(const Ref<GroundObjectSaveData>& old, const Ref<GroundObjectSaveData>& now) {
    groundObjectSaveDatas.Remove(old);
    groundObjectSaveDatas.Add(now);
    roadMapList.Remove(old->point);
    if (now->IsRoad()) roadMapList.Add(old->point);
    groundObjectDataMap[old->point] = now;
}
void BaseGroundObjectMap::PlayFillSound(Point2D cell) {
    // Asks for the ground shown now, so it has to be called after the change.
    AudioModule->PlayEffect(GetShowGroundId(cell) == GroundId::Water ? "Effect_Fill_Water" : "Effect_Fill_Parcels");
}

void BaseGroundObjectMap::ReplaceGroundObject(Point2D cell, const string& toGroundId, bool triggerFill) {
    auto record = GetGroundObjectSaveDataByPoint(cell);
    if (!record) return LogError("无法替换地面：目标地块不存在。Point: {0}", cell);
    BackUp(record);
    // Clearing first leaves the new ground as the only layer. Obstacles and standing buildings are
    // not checked here, unlike in Paint.
    record->ClearBlendData();
    record->SetBlendData(LayerOf(toGroundId), toGroundId);
    if (triggerFill) FillGroundObject(cell, record, true);
    else FillGroundObjectDataOnly(cell, record);
}
void BaseGroundObjectMap::SetBlendGroundDatasToObstacleDefault(Point2D cell) {
    auto record = GetGroundObjectSaveDataByPoint(cell);
    if (!record) return LogWarning("SetBlendGroundDatasToObstacleDefault: 点位 {0} 不存在地块数据", cell);
    BackUp(record);
    record->ClearBlendData();
    record->id = GroundId::Default_Obstacle;
    // Clears this cell's cache but draws nothing; an update has to follow before the change is
    // seen.
    ClearBlendGroundDataCache(cell);
}

// ---- while the player paints, all can still be undone

void BaseGroundObjectMap::BackUp(const Ref<GroundObjectSaveData>& record) {
    // The first copy stays. A cell painted with sand and then stone goes back to what it was
    // before the sand. Outside painting nothing is kept.
    if (InputControlModule->HasUseingGroundObject() && !groundDataBackupMap.Contains(record->point))
        groundDataBackupMap[record->point] = record->Copy();
}
void BaseGroundObjectMap::RestoreAllGroundDataBackups() {
    if (groundDataBackupMap.IsEmpty()) return;
    Log("BaseGroundObjectMap: 开始还原 {0} 个地块数据备份", groundDataBackupMap.Count());
    for (auto& [point, backup] : groundDataBackupMap) {
        const auto record = GetGroundObjectSaveDataByPoint(point);
        // A cell that has lost its record is skipped, though it is still among the keys updated
        // below.
        if (!record) continue;
        Exchange(record, backup->Copy());    // it may be needed once more
        Log("BaseGroundObjectMap: 已还原地块数据 {0}，地块ID: {1}", point, backup->id);
    }
    // One batch after all records are back, so that borders between restored cells are worked out
    // from their final grounds. The backups remain until ClearGroundDataBackups is called.
    UpdateWithNeighbours(groundDataBackupMap.Keys());
}
// Compares ground ids instead of counting strokes: a cell painted and then painted back to the
// same ids adds 0.
int BaseGroundObjectMap::GroundChangeCount() const {
    int count = 0;
    for (auto& [cell, backup] : groundDataBackupMap)
        count += backup->BlendGroundIds() != GetGroundObjectSaveDataByPoint(cell)->BlendGroundIds();
    return count;
}
// Ends the chance to undo: what is painted now becomes the state that the next backups start from.
void BaseGroundObjectMap::ClearGroundDataBackups() {
    if (!groundDataBackupMap.IsEmpty()) Log("BaseGroundObjectMap: 清除 {0} 个地块数据备份", groundDataBackupMap.Count());
    groundDataBackupMap.Clear();
}
