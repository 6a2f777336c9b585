/*
 * Holds the layout that is shown, either the player's own island or a friend's, and carries it
 * between the store and the scene. GetBuildingSaveData picks the one in use by isFriendMode, and
 * most of the reading and writing of records goes through it. CheckMapData prepares the own island
 * before it is built, and CheckSave copies the built scene back into the records. Changing islands
 * posts ChangeBlueprint after the flag and the data are set. Before a visit, PutTownAway has to
 * run while isFriendMode is still false, or the player's island is not saved.
 */
#include "town/map/SceneBuildModule.h"
#include "account/service/UserModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/views/FarmViewUI.h"
#include "progress/LoadingMapModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "social/FriendModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/Footprints.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "views/LevelSceneView.h"

SUPPLY(SceneBuildModule);

// ---- the map

Ref<::GridSystem> SceneBuildModule::GridSystem() const { return ::GridSystem::Instance(); }
Ref<GroundObjectMap> SceneBuildModule::GroundMap() const { return GroundObjectMap::Instance(); }
// The leading colons are needed because the method GridSystem hides the class of that name inside
// this one.
Ref<CellLayout> SceneBuildModule::GetCellLayout(BuildingType type) const { return ::GridSystem::Layout(type); }
bool SceneBuildModule::IsLoadingMap() const {
    // Without a ground map this answers false, even while obstacles are being loaded.
    auto ground = GroundMap();
    return ground && (ground->IsBuilding() || LoadingMapModule->IsLoadingObstacle);
}

// The pointer to member lets one helper read either setting. Missing settings or an unset field
// give a default Point2D.
static Point2D SettingOf(Ref<ConfigPoint2D> GlobalSettingData::* field) {
    auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    return settings && ((*settings).*field) ? ((*settings).*field)->GetPoint2D() : Point2D();
}
Point2D SceneBuildModule::GetMapSize() const { return SettingOf(&GlobalSettingData::MapSize); }
Point2D SceneBuildModule::GetMapCellOffset() const { return SettingOf(&GlobalSettingData::MapCellOffset); }
Vector3 SceneBuildModule::WorldPositionToPoint(BuildingType type, Vector3 position) const {
    return GetCellLayout(type)->WorldPositionToPoint(position);
}

// ---- the layout that is shown

Ref<BuildingSaveData> SceneBuildModule::GetBuildingSaveData() const {
    // The accessors built on this read and write the friend's record during a visit, so their
    // changes do not reach the player's store.
    return isFriendMode ? friendBuildingSaveData : BuildingDiskData()->GetBuildingSaveData();
}
const List<Ref<GroundObjectSaveData>>& SceneBuildModule::GetGroundSaveData() const {
    // This is a reference into the shown layout, not a copy: SetGroundSaveData replaces the
    // contents of this same list.
    return GetBuildingSaveData()->groundObjectSaveDatas;
}
const Dictionary<string, Ref<DynamicCellObjectSaveData>>& SceneBuildModule::GetDynamicCellObjectSaveDatas() const {
    return GetBuildingSaveData()->dynamicCellObjectSaveDatas;
}
Ref<StaticCellObjectSaveData> SceneBuildModule::GetStaticCellObjectSaveData(const string& uid) const {
    return GetBuildingSaveData()->GetStaticCellObjectSaveData(uid);
}
void SceneBuildModule::SetStaticCellObjectSaveData(const string& uid, const Ref<StaticCellObjectSaveData>& record) {
    GetBuildingSaveData()->SetStaticCellObjectSaveData(uid, record);
}
Ref<DynamicCellObjectSaveData> SceneBuildModule::GetDynamicCellObjectSaveData(const string& uid) const {
    return GetBuildingSaveData()->GetDynamicCellObjectSaveData(uid);
}
void SceneBuildModule::SetDynamicCellObjectSaveData(const string& uid, const Ref<DynamicCellObjectSaveData>& record) {
    GetBuildingSaveData()->SetDynamicCellObjectSaveData(uid, record);
}
void SceneBuildModule::SetDynamicCellObjectSaveDatas(const Dictionary<string, Ref<DynamicCellObjectSaveData>>& records) {
    // The whole set is replaced, so a uid that is not in the new one is gone.
    GetBuildingSaveData()->dynamicCellObjectSaveDatas = records;
}
void SceneBuildModule::SetStaticCellObjectSaveDatas(const Dictionary<string, Ref<StaticCellObjectSaveData>>& records) {
    // These records are merged: a uid that is not passed in keeps its record. The loop runs over a
    // copy, since the argument may be the very dictionary that is written to.
    for (auto& [uid, record] : Dictionary(records)) SetStaticCellObjectSaveData(uid, record);
}
void SceneBuildModule::SetGroundSaveData(const List<Ref<GroundObjectSaveData>>& records) {
    // The new list is finished before the old one is replaced, because the argument may be that
    // old list. Empty entries and cells outside the map are left out, and the rest are copied so
    // that later painting does not change what was saved.
    List<Ref<GroundObjectSaveData>> inside;
    for (auto& record : records)
        if (record && !IsMapOut(record->point.x, record->point.y)) inside.Add(record->Copy());
    GetBuildingSaveData()->groundObjectSaveDatas = inside;
}
Ref<BuildingSaveData> SceneBuildModule::GetBuildingBlueprintData(int index) const {
    // Reads the player's store even during a visit, unlike GetBuildingSaveData. Index 0 is where
    // the island itself is kept.
    return BuildingDiskData()->GetBuildingSaveData(index);
}
Ref<BuildingSaveData> SceneBuildModule::CopyBuildingSaveData(int index) const { return GetBuildingBlueprintData(index)->Copy(); }
int SceneBuildModule::GetGroundCornerRotate(Point2D point) const { return GetBuildingSaveData()->GetGroundCornerRotate(point); }
void SceneBuildModule::SetGroundCornerRotate(Point2D point, int rotation) {
    BuildingDiskData()->SetGroundCornerRotate(point, rotation);
}
void SceneBuildModule::SaveSceneBuildData() {
    // On a visit nothing is marked for saving, since the shown layout is not the player's.
    if (!isFriendMode) BuildingDiskData()->SetDirty();
}

// ---- the scene goes into it

void SceneBuildModule::CheckSave() {
    auto ground = GroundMap();
    if (!ground) return LogError("GroundObjectMap.Instance==null");
    auto grid = GridSystem();
    // A scene still being built holds part of its ground, and saving it would replace the full
    // ground list with that part.
    if (!ground->IsIndexed() || !grid || grid->IsInitingCellObject()) return LogWarning("小岛还没有建好，不保存布局");
    if (!BuildingNow::HasUseingGroundObject())    // what is being painted may still be taken back
        SetGroundSaveData(ground->groundObjectSaveDatas.Where([](auto& record) { return !record->blendDatas.IsEmpty(); }));
    for (auto type : {BuildingType::SceneObject, BuildingType::ObstacleObject})
        for (auto& object : List(GetCellLayout(type)->GetCellObjects())) CheckSave(object);
}

void SceneBuildModule::CheckSave(const Ref<BaseCellObject>& object) {
    // Fixed objects have records of their own kind, in which just the point is updated.
    if (object->IsStaticCellObject()) return CheckStaticCellObjectSaveData(object);
    const string uid = object->GetUId();
    // The uid is the key of the record, so an object without one cannot be saved.
    if (uid.empty()) return LogError("{0}.GetId()为空", object);
    auto record = GetDynamicCellObjectSaveData(uid);
    // An existing record is reused, so fields that are not set below keep their values.
    if (!record) record = New<DynamicCellObjectSaveData>();
    record->point = object->Point();
    record->offset = {object->Offset().x, object->Offset().y};
    // Id, skin and flip exist on CellObject alone; other objects save just their point and offset.
    if (auto building = As<CellObject>(object)) {
        record->buildingObjectId = building->buildingObjectId;
        record->buildingSkinId = building->buildingSkinId;
        record->flip = building->isFlip;
    }
    SetDynamicCellObjectSaveData(uid, record);
}
void SceneBuildModule::CheckStaticCellObjectSaveData(const Ref<BaseCellObject>& object) {
    auto record = GetStaticCellObjectSaveData(object->GetUId());
    // Reusing the record keeps its other fields, among them isRecovery, by which a ruin is ruled
    // out for clearing. A new record each time would lose that mark.
    if (!record) record = New<StaticCellObjectSaveData>();
    record->point = object->Point();
    SetStaticCellObjectSaveData(object->GetUId(), record);
}

// ---- whose island

void SceneBuildModule::LoadMapByFriendMode(const Ref<BuildingSaveData>& record, bool friendly) {
    auto island = record ? record : New<BuildingSaveData>();
    // Broken records have to go before the upgrade, whose steps use each record without testing
    // it. A missing island is shown as an empty one.
    island->RemoveBrokenRecords();
    friendBuildingSaveData = CheckUpdateMapVer(island);
    isFriendMode = true;
    isFriend = friendly;
    // Posted last, so that a listener that asks for the layout already gets the friend's.
    SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
}
void SceneBuildModule::PutTownAway() {
    if (auto sickle = FindInScene<FarmHarvestUseingUI>()) sickle->HarvestAll();
    SLGModule->CheckHarvestFarmItemsAsync();
    // The hand is emptied and building mode is left before the scene is saved, so that CheckSave
    // does not run in the middle of an edit.
    InputControlModule->EmptyHand();
    if (auto views = InputControlModule->GetCellViewSystem(); views && views->HasCellView()) views->Close();
    if (InputControlModule->IsBuildingMode()) LevelSceneView::Instance()->ExitBuildingMode();
    // The steps above also run on a friend's island; the saving below is for the player's own and
    // needs a grid to read from.
    if (isFriendMode || !GridSystem()) return;
    // The order matters: the scene goes into the records, the store is marked as changed, and then
    // the upload can carry the new state.
    CheckSave();
    SaveSceneBuildData();
    NetModule->UploadPlayerSaveData(true);
}
void SceneBuildModule::ReLoadMapByPlayer() {
    // The flag has to change before the event, or listeners would still be given the friend's
    // layout.
    isFriendMode = false;
    SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
}

/// The island in a record that could not be read as a whole. Its text stays as it is in the store.
static Ref<BuildingSaveData> ReadDamagedIsland() {
    const string key = DataFactory::GetSaveKey(typeid(BuildingDiskData));
    // A store that was read normally is not looked at again here; null sends CheckMapData on to
    // the default map.
    if (!DataFactory::UnreadableKeys().Contains(key)) return nullptr;
    using Parts = Dictionary<string, UnreadJson>;
    Ref<BuildingSaveData> island;
    Guard([&] {
        // The text is opened level by level, with the inner parts kept as unread text, so values
        // outside the island need not make sense. If a step fails before the assignment, island
        // stays null.
        const auto layouts =
            FromJson<Parts>(FromJson<Parts>(DataFactory::GetSaveJsonDataMap().Get(key)).At("buildingSaveDatas").text);
        island = BuildingSaveData::ReadWhatFits(layouts.At("0").text);
    });
    return island;
}

bool SceneBuildModule::CheckMapData() {
    auto store = BuildingDiskData();
    // The mark alone is not enough: an island that reads as empty is looked for again, first in
    // the damaged text and then in the default map.
    if (ObjectStateModule->HasMark(StateMarkId::LoadDefaultMap) && !store->GetBuildingSaveData()->IsEmpty()) CheckUpdateMapVer();
    else {
        auto island = ReadDamagedIsland();
        if (!island || island->IsEmpty()) island = LoadDefaultMapData();
        if (!island || island->IsEmpty()) return LogError("没有找到默认地图数据，无法加载"), false;
        // Both sources may be of an older version, so the island is upgraded before it is stored.
        store->SetBuildingSaveData(0, CheckUpdateMapVer(island));
        // Set after the island is stored, so that a failed load leaves no mark and the next call
        // tries again.
        ObjectStateModule->Mark(StateMarkId::LoadDefaultMap);
    }
    if (!isFriendMode) StoreWhatOverlaps();
    return true;
}

Ref<BuildingSaveData> SceneBuildModule::LoadDefaultMapData() const {
    auto text = LoadText("Config/DefaultMap");
    if (!text) return nullptr;
    // A blank file gives an empty island without a complaint about its format. For CheckMapData it
    // ends like a missing file, because an empty island is refused.
    if (Trim(*text).empty()) return New<BuildingSaveData>();
    try {
        return FromJson<Ref<BuildingSaveData>>(*text);
    } catch (const std::exception& error) { LogError("Config/DefaultMap.json读不出来，请重新下载游戏：{0}", error.what()); }
    return nullptr;
}

/// Two things in one place: the later one goes back into the player's stock. Those that nobody may move stay.
void SceneBuildModule::StoreWhatOverlaps() {
    auto kinds = BuildingObjectSceneInfoCfg::Instance();
    Footprints standing;
    // Those that may not be moved go first, so that a movable building is tested against all of
    // them, whatever the order in the dictionary.
    for (const bool isFixed : {true, false})
        for (auto& [uid, record] : Dictionary(BuildingDiskData()->GetBuildingSaveData()->dynamicCellObjectSaveDatas)) {
            if (!record || !kinds->HasData(record->buildingObjectId) ||
                kinds->GetData(record->buildingObjectId)->NotMoveByRuntime != isFixed)
                continue;
            // Fixed ones are added without a test. A building that is sent back is not added: if B
            // stands on fixed A, and C overlaps just B, then B goes and C stays. Records of an
            // unknown kind were skipped above and take up no room.
            if (isFixed || !standing.IsTaken(*record)) standing.Add(*record);
            else {
                LogWarning("建筑物重叠，已收回仓库: {0}", uid);
                SetCellRecycleCellObject(uid);
            }
        }
}

void SceneBuildModule::OnGroundMapInited() {
    SceneBuildEvent->PostEvent(SceneBuildEventName::GroundMapInited);
    RebuildConstructingBuildingsCache();
    // Ruins are looked up in the obstacle layout, so they must be there by now, or they would be
    // missing from the list.
    RebuildRemovingObstaclesCache();
}

string SceneBuildModule::GetWendleGameUserId() const {
    // In friend mode visitFriendData has to be set, since the id is taken from it directly; the
    // name below depends on it too.
    return isFriendMode ? FriendModule->visitFriendData->WendleGameSystemId() : Visitor::user->UserId();
}
string SceneBuildModule::GetPlayerName() const {
    return isFriendMode ? FriendModule->visitFriendData->PlayerName() : PlayerModule->GetPlayerName();
}

void SceneBuildModule::OnPlayerLeft() {
    isFriendMode = isFriend = false;
    friendBuildingSaveData = nullptr;
    // These lists hold objects of the island that is being left, and the next player must not find
    // them.
    for (auto* buildings : {&constructingBuildings, &removingObstacles, &staticCellObjects}) buildings->Clear();
    unlockBuildingDic.Clear();
    // The cached uids depend on the progress of the player who left, so the next search has to
    // start afresh.
    ClearCleanObstacleCache();
}

// ---- the ground, as the grid and the ground map know it

void SceneBuildModule::CheckFillGroundObject(Vector3 cellPosition, const string& groundId) {
    // The fractions of the position are cut off to get the cell, and z is not used. Without a
    // ground map nothing is filled.
    if (auto ground = GroundMap()) ground->CheckFillGroundObject({ToInt(cellPosition.x), ToInt(cellPosition.y)}, groundId);
}
string SceneBuildModule::GetOverrideGround(const string& groundId, Point2D point) const {
    return GridSystem()->GetOverrideGround(groundId, point);
}
List<string> SceneBuildModule::GetBlendGroundIds(int x, int y) const { return GridSystem()->GetBlendGroundIds(x, y); }
List<Ref<GroundObjectBlendSaveData>> SceneBuildModule::GetBlendGroundDatas(Point2D point) const {
    return GridSystem()->GetBlendGroundDatas(point);
}
bool SceneBuildModule::HasNeedGroundObstacle(Point2D point) const { return GridSystem()->HasNeedGroundObstacle(point); }
