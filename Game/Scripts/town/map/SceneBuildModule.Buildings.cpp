/*
 * Makes buildings, puts them into the hand or the grid, replaces and stores them, and finds those
 * that stand. CreateBuildingObject is the base of the other ways to make one: it picks the
 * template, sets the identity and attaches the entity. The grid and its layouts hold the objects
 * by type, while BuildingDiskData holds the records and PlayerBuildingDiskData what is owned.
 * Removing a building therefore touches both sides, the object first and the record after it. The
 * list of buildings under construction is a cache that can be rebuilt from the player's start
 * times.
 */
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/EveningPartyModule.h"
#include "scene/TumbroSceneInput.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "town/build/ui/BuildingLevelUpTipsWindow.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

// ---- a new one

/// The template of a building: that of its skin, or its own.
static Ref<Entity> TemplateOf(const BuildingObjectSceneInfoVO& row, const string& skinId, string& path) {
    auto skins = BuildingObjectSkinCfg::Instance();
    // Tried in this order: the skin's resource, the row's BuildingRes, the building's id. A skin
    // counts only if it names exactly one resource; otherwise the building looks as usual.
    List<string> names{row.BuildingRes, row.BuildingId};
    if (!skinId.empty() && skins->HasData(skinId) && skins->GetData(skinId)->SkinRes.Count() == 1)
        names.Insert(0, skins->GetData(skinId)->SkinRes[0]);
    for (auto& name : names) {
        // The caller gets the path through the reference too, and after a failure it holds the
        // last one tried.
        path = "Scene/SceneObject/" + name;
        if (auto found = name.empty() ? nullptr : LoadTemplate(path)) return found;
    }
    LogError("没有找到建筑物资源: {0}", path);
    return nullptr;
}

Ref<CellObject> SceneBuildModule::CreateBuildingObject(
    const string& buildingId, const string& uid, const Ref<Entity>& parent, const string& skinId) {
    // A static thing already recovered has its object in staticCellObjects, so that one is handed
    // out and nothing is instantiated. If it's missing there, the result is null, not a new
    // building.
    if (auto record = uid.empty() ? nullptr : GetStaticCellObjectSaveData(uid); record && record->isRecovery) {
        auto stored = staticCellObjects.Find([&](auto& object) { return object && object->GetUId() == uid; });
        if (!stored) LogError("没有找到静态建筑物资源: {0}", uid);
        return stored;
    }
    if (buildingId.empty()) return LogError("buildingObjectId miss"), nullptr;
    if (!BuildingObjectSceneInfoCfg::Instance()->HasData(buildingId))
        return LogError("Building未配置建筑物: {0}", buildingId), nullptr;
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
    string path;
    const auto pattern = TemplateOf(*row, skinId, path);
    if (!pattern) return nullptr;
    if (!pattern->GetComponent<CellObject>()) return LogError("没有找到建筑物CellObject组件： {0}", path), nullptr;

    Ref<Entity> made;
    {
        const Entity::Aside aside;    // it wakes up knowing what it is
        made = Instantiate(pattern);
    }
    auto object = made->GetComponent<CellObject>();
    // Identity and size are set before the entity gets its parent, and InitOnPutComplete comes
    // last, so it finds all of them in place.
    object->buildingObjectId = buildingId;
    object->buildingSkinId = skinId;
    // An empty uid asks for a new building; a given one brings back a building that already has
    // its identity.
    object->buildingUId = uid.empty() ? CreateBuildUId() : uid;
    if (row->FloorSpace) object->dmapData->decorateData->size = row->FloorSpace->ToV2D();
    made->localPosition = made->localRotation = Vector3(0);
    made->localScale = Vector3(1);
    made->SetParent(parent ? parent : GridSystem()->dynamicObjectParent, false);
    object->InitOnPutComplete();
    return object;
}

Ref<CellObject> SceneBuildModule::CreateDynamicCellObject(
    const string& buildingId, const string& uid, Point2D cell, const string& skinId, optional<Vector2> offset) {
    auto object = CreateBuildingObject(buildingId, uid, nullptr, skinId);
    if (!object) return nullptr;
    object->Point(cell);
    // Without an offset the object keeps the one it was made with.
    if (offset) object->Offset(*offset);
    return object;
}

string SceneBuildModule::CreateBuildUId() {
    string uid;
    // The layout alone can't tell whether a uid is free, since a building in storage has no record
    // there but is still owned. So it draws again until the player owns nothing under it.
    do uid = BuildingDiskData()->CreateBuildUId();
    while (PlayerBuildingDiskData()->HasBuildingObject(uid));
    return uid;
}

// ---- into the hand

Ref<CellObject> SceneBuildModule::CreateBuildingObjectAndPickUp(const string& buildingId, const string& uid) {
    return CreateBuildingObjectAndPickUp(buildingId, uid, Vector3(0));
}
Ref<CellObject> SceneBuildModule::CreateBuildingObjectAndPickUp(
    const string& buildingId, const string& uid, Vector3 mapPosition) {
    auto object = CreateBuildingObject(buildingId, uid);
    if (!object) return nullptr;
    // The position is local to the parent, and it must be set before the pick-up starts.
    object->entity->localPosition = mapPosition;
    TriggerPickUpCellObject(object);
    return object;
}
Ref<CellObject> SceneBuildModule::CreateBuildingObjectAndPickUpMove(
    const string& buildingId, const string& uid, bool isAutoMoveToInputPoint) {
    auto object = CreateBuildingObject(buildingId, uid);
    if (!object) return nullptr;
    if (isAutoMoveToInputPoint) {
        const Vector3 finger = TumbroSceneInput::Instance()->GetScenePlaceInputPosition();
        // Only x and z follow the finger; the height stays.
        object->entity->Position({finger.x, object->entity->Position().y, finger.z});
    }
    TriggerPickUpCellObjectAndStartMove(object);
    return object;
}

/// While it lives, what is taken up makes no fuss about it.
struct QuietPickUp {
    // The members are initialised before this body runs, so `before` holds the old value when the
    // flag is cleared. `grid` must stay declared ahead of `before`, which reads it.
    QuietPickUp() { grid->NeedPlayPickUpEffect = false; }
    ~QuietPickUp() { grid->NeedPlayPickUpEffect = before; }
    Ref<GridSystem> grid = GridSystem::Instance();
    bool before = grid->NeedPlayPickUpEffect;
};
void SceneBuildModule::TriggerPickUpCellObject(const Ref<CellObject>& object) {
    // The flag comes back when the method is left, even through an exception, so a pick-up by the
    // player later keeps its effect.
    const QuietPickUp quiet;
    TumbroSceneInput::Instance()->SetTriggerPickUp(object);
}
void SceneBuildModule::TriggerPickUpCellObjectAndStartMove(const Ref<CellObject>& object) {
    const QuietPickUp quiet;
    TumbroSceneInput::Instance()->SetTriggerPickUpAndStartMove(object);
}

// ---- in the grid

void SceneBuildModule::AddSceneCellObject(const Ref<CellObject>& object) { GridSystem()->AddCellObject(object); }
void SceneBuildModule::RemoveSceneCellObject(const Ref<CellObject>& object) { GridSystem()->RemoveCellObject(object); }
void SceneBuildModule::UpdatePickUpBuilding(const Ref<CellObject>& object) { GridSystem()->UpdatePickUpBuilding(object); }
void SceneBuildModule::UpdatePickUpBuilding(const Ref<CellObject>& object, Vector3 position, bool isObsLock, bool isUpdateTips) {
    GridSystem()->UpdatePickUpBuilding(object, position, isObsLock, isUpdateTips);
}
void SceneBuildModule::AutoMoveToPosition(const Ref<CellObject>& object) { GridSystem()->AutoMoveToPosition(object); }
void SceneBuildModule::PickUpBuilding(const Ref<CellObject>& object) {
    GridSystem()->OnPickUpBuilding(object);
    // The ground is updated after the grid has handled the pick-up, so it is worked out for the
    // new state.
    UpdateGroundByCellObject(object, false);
}

List<Point2D> SceneBuildModule::GetCellObjectPointsAndOutlineArea(const Ref<CellObject>& object, int width) const {
    return GetCellLayout(object->buildingType)->GetCellObjectPointsAndOutlineArea(*object, width);
}
void SceneBuildModule::UpdateGroundByCellObject(const Ref<CellObject>& object, bool forceUpdate) {
    if (auto ground = GroundMap()) {
        // The object's cells and a rim one cell wide around them.
        const auto cells = GetCellObjectPointsAndOutlineArea(object, 1);
        // All cached cells are cleared before the first one is updated, so none is updated while
        // another in the area still has its old data. During loading the cache is kept unless the
        // caller forces it.
        if (!IsLoadingMap() || forceUpdate)
            for (auto& cell : cells) ground->ClearBlendGroundDataCache(cell);
        for (auto& cell : cells) ground->UpdateGroundByPoint(cell);
    }
    // Posted even when there is no ground map.
    SceneBuildEvent->PostEvent(SceneBuildEventName::UpdateGroundCellObject);
}

// ---- another one in its place, or none

Ref<CellObject> SceneBuildModule::ReplaceBuildingObject(
    const Ref<CellObject>& old, const string& newBuildingId, const string& newSkinId, bool triggerEvent, bool saveAndAdd) {
    // All that is needed of the old building is read now, because recycling destroys its entity.
    const string oldUid = old->GetUId(), oldName = old->Name();
    const Point2D cell = old->Point();
    const Vector2 offset = old->Offset();
    RecycleCellObject(old, false);
    // The empty uid gives the new building one of its own. Cell and offset are those of the old
    // one.
    auto object = CreateDynamicCellObject(newBuildingId, "", cell, newSkinId, offset);
    if (!object) return nullptr;
    // Without saveAndAdd the new building still goes into the grid below; only the saving here is
    // left out.
    if (saveAndAdd) {
        CheckSave(object);
        SaveSceneBuildData();
    }
    AddSceneCellObject(object);
    Log("替换建筑物：{0}({1}) => {2}({3})", oldName, oldUid, object->Name(), object->GetUId());
    if (triggerEvent) TaskModule->TriggerTaskEvent(TaskEventType::Build, {newBuildingId, int(EventActionType::Start)});
    // The old uid stays among the owned ones. TakeBuildings passes over uids marked as levelled
    // up, so the replaced house is not set up again from storage beside its successor.
    PlayerModule->AddLevelUpBuilding(oldUid);
    return object;
}

void SceneBuildModule::RecycleCellObject(const Ref<CellObject>& object, bool isPlayClip) {
    // Read first, as the entity may be gone by the time the record is recycled.
    const string uid = object->GetUId();
    GetCellLayout(object->buildingType)->Remove(object);
    // A static object belongs to the scene and is not destroyed. It is hidden at once only if no
    // clip is to play and the settings are not in runtime mode.
    if (object->IsStaticCellObject()) {
        CheckStaticCellObjectSaveData(object);
        if (!isPlayClip && !GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode) object->entity->SetActive(false);
    } else object->entity->Destroy();
    SetCellRecycleCellObject(uid);
    AudioModule->PlayEffect("Effect_Storage");
}
void SceneBuildModule::SetCellRecycleCellObject(const string& uid) {
    if (isFriendMode) return;    // the friend's uids mean other things at home
    // The kind is known from the layout's record, so ownership is settled before BuildingDiskData
    // recycles the uid.
    auto record = BuildingDiskData()->GetBuildingSaveData()->GetDynamicCellObjectSaveData(uid);
    if (record && !record->buildingObjectId.empty() && !PlayerBuildingDiskData()->HasBuildingObject(uid))
        PlayerBuildingDiskData()->AddBuildingObject(
            record->buildingObjectId, uid);    // nobody has counted it yet: it would be lost
    BuildingDiskData()->SetCellRecycleCellObject(uid);
}

// ---- who is there

BuildingType SceneBuildModule::GetBuildingTypeByUId(const string& uid) const { return GridSystem()->GetBuildingTypeByUId(uid); }
Ref<CellObject> SceneBuildModule::GetCellObjectByUId(const string& uid) const {
    // The grid is checked first because GetBuildingTypeByUId uses it without asking.
    return GridSystem() ? GetCellObjectByUId(uid, GetBuildingTypeByUId(uid)) : nullptr;
}
Ref<CellObject> SceneBuildModule::GetCellObjectByUId(const string& uid, BuildingType type) const {
    auto layout = GetCellLayout(type);
    // Null for an unknown layout, and also when what is found is not a CellObject.
    return layout ? As<CellObject>(layout->GetCellObjectByUId(uid)) : nullptr;
}
List<Ref<CellObject>> SceneBuildModule::GetCellObjects(const string& buildingId) const {
    // Looks among the scene objects only; things in other layouts are not found by building id.
    auto layout = GetCellLayout(BuildingType::SceneObject);
    return layout ? layout->GetCellObjects(buildingId) : List<Ref<CellObject>>();
}
Ref<CellObject> SceneBuildModule::GetCellObject(const string& buildingId) const {
    // If several stand there, it is the first in the order of the layout.
    const auto all = GetCellObjects(buildingId);
    return all.IsEmpty() ? nullptr : all[0];
}
List<Ref<CellObject>> SceneBuildModule::GetCellObjects(BuildingType type) const {
    List<Ref<CellObject>> found;
    if (auto layout = GetCellLayout(type))
        for (auto& object : layout->GetCellObjects())
            if (auto building = As<CellObject>(object)) found.Add(building);
    return found;
}
List<Ref<CellObject>> SceneBuildModule::FindCellObjects(
    const std::function<bool(const Ref<CellObject>&)>& test, BuildingType type) const {
    auto layout = GetCellLayout(type);
    return layout ? layout->FindCellObjects(test) : List<Ref<CellObject>>();
}

// ---- those under construction

void SceneBuildModule::AddConstructingBuilding(const string& uid) {
    // A uid with no object in the grid is passed over silently, and one that's already listed is
    // not added again.
    if (auto building = GetCellObjectByUId(uid)) constructingBuildings.AddOnce(building);
}
void SceneBuildModule::RemoveConstructingBuilding(const string& uid) {
    // Empty references are dropped along the way. The test for them must come first, or GetUId
    // would be called on null.
    constructingBuildings.RemoveWhere([&](auto& building) { return !building || building->GetUId() == uid; });
}
void SceneBuildModule::RebuildConstructingBuildingsCache() {
    constructingBuildings.Clear();
    // Needs the objects to be in the grid already, because AddConstructingBuilding looks them up
    // there.
    for (auto& uid : PlayerModule->GetStartBuildingTimeList())
        if (!PlayerModule->IsBuildingTimeEnd(uid)) AddConstructingBuilding(uid);
}

// ---- other services

void SceneBuildModule::SetNavBuildingObsIsActive(bool isActive) {
    for (auto& building : GetCellObjects()) building->SetNavBuildingObsIsActive(isActive);
}
bool SceneBuildModule::HasWorking(const string& uid, const string& buildingId) const {
    // Buildings with a combine configuration are working when SLGModule says so for this uid, but
    // not while a CG plays. For all others the uid doesn't matter: they work whenever the evening
    // party is not in its rest state.
    if (BuildingObject_CombineCfg::Instance()->HasConfigCombine(buildingId))
        return SLGModule->HasWorking(uid) && !PlayModule->IsPlayCGMode();
    return !EveningPartyModule->GetIsInRestState();
}
void SceneBuildModule::BuildingLevelUp(const string& buildingId, int lastLevel, int currentLevel, const Action<>& callback) {
    // Runs before the window is filled: the new capacity is read from the current state, so what
    // the callback changes is already in it. The old capacity is asked for by its level.
    callback();
    auto param = New<BuildingLevelUpTipsParam>();
    param->buildingId = buildingId;
    param->lastLevel = lastLevel;
    param->currentLevel = currentLevel;
    param->lastAdditionalDesc = Format(Localized("容量{0}"), SLGModule->GetStoreMaxCountWithBuff(lastLevel));
    param->currentAdditionalDesc = Format(Localized("容量{0}"), SLGModule->GetStoreMaxCount());
    ShowBuildingLevelUpWindow(param);
}
void SceneBuildModule::ShowBuildingLevelUpWindow(const Ref<BuildingLevelUpTipsParam>& param) {
    BuildingLevelUpTipsWindow::Instance()->Show(param);
}
