/*
 * Builds the town from its saved map and keeps the player's records, links and obstacle caches in
 * step as things come and go. OnAwake hooks the layouts' events and has BuildMap start the InitMap
 * routine at the end of the frame. AddCellObject settles where a thing stands and gives it to its
 * layer, and OnAddCellObject handles the event for added things. isInitingCellObject ties the
 * parts together: while it is set, links are queued and OnDisable doesn't save. Moves by hand are
 * passed on to the DecorateMap for the object's type.
 */
#include "town/grid/GridSystem.h"
#include "animals/AnimalModule.h"
#include "config/settings/GameLoadingSettings.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"
#include "items/BuffModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/LoadingMapModule.h"
#include "progress/TimeModule.h"
#include "social/SocialModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/SceneObstacleTool.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/Tweeners.h"
#include "ui/TopMiddleMessage.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(GridSystem, BaseObject, decorateMaps, dynamicObjectParent, SeneEffectParent, isDisplayProgressBar, mapOutPoint2Ds);

/// So many things are placed between two pictures of the loading screen; more in a large town, so that it doesn't take
/// longer than a second.
constexpr int buildStep = 10, mostBuildSteps = 60;

static PerGame<Ref<GridSystem>> currentGrid;
Ref<GridSystem> GridSystem::Instance() {
    // The scene is searched before OnAwake has run or after OnDestroy has cleared the reference. A
    // search that finds nothing leaves it empty, so the next call looks again.
    if (!currentGrid) currentGrid = FindInScene<GridSystem>();
    return currentGrid;
}

::BuildingType GridSystem::GetBuildingTypeByUId(const string& uid) const {
    for (auto& map : decorateMaps)
        if (auto object = map->cellLayout->GetCellObjectByUId(uid)) return object->GetBuildingType();
    // An unknown uid gives the same answer as a thing of the scene layer, so this can't be used to
    // test whether a uid is there.
    return ::BuildingType::SceneObject;
}

// ---- its life

void GridSystem::OnAwake() {
    BaseObject::OnAwake();
    if (!Visitor::IsReady()) return;
    currentGrid = this;
    for (auto& map : decorateMaps) {
        // Init empties the layout before the handlers are attached, so things recycled there don't
        // reach OnRemoveCellObject through them.
        map->Init();
        map->cellLayout->OnAdd += {this, &GridSystem::OnAddCellObject};
        map->cellLayout->OnRemove += {this, &GridSystem::OnRemoveCellObject};
    }
    SceneBuildModule->SceneBuildEvent->AddListener(SceneBuildEventName::ChangeBlueprint, {this, &GridSystem::OnChangeBlueprint});
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), &GridSystem::BuildMap});
}

void GridSystem::BuildMap() {
    // When no map is to be loaded, the map is reported as ready and the progress bar is cleared
    // here, as no build is started that would do it.
    if (!TumbroFrameWork::loadMap()) {
        SceneActionModule->MapInited();
        LoadingMapModule->ClearProgressBar();
        return;
    }
    InitCellsColorPoint();
    OnInitEnd();
}

void GridSystem::OnEnable() {
    BaseObject::OnEnable();
    // The build starts from the beginning and not where it stopped. InitMap clears both layouts
    // first, so what already stood isn't doubled.
    if (isInitingCellObject) LoadingTheDefaultMAP();    // he was away before all stood
}

void GridSystem::OnDisable() {
    BaseObject::OnDisable();
    // What stands only half must never take the place of the saved map
    if (Visitor::IsReady() && !isInitingCellObject && !SceneBuildModule->IsLoadingMap() && !SceneBuildModule->IsFriendMode()) {
        SceneBuildModule->CheckSave();
        SceneBuildModule->SaveSceneBuildData();
    }
}

void GridSystem::OnDestroy() {
    BaseObject::OnDestroy();
    if (!Visitor::IsReady()) return;
    SceneBuildModule->SceneBuildEvent->RemoveListener(
        SceneBuildEventName::ChangeBlueprint, {this, &GridSystem::OnChangeBlueprint});
    SceneBuildLinkModule->Clear();
    // Walks over a copy, because removing a thing may change the list it came from. This happens
    // while the handlers are still attached to the layouts.
    for (auto& object : List(SceneBuildModule->GetStaticCellObjects())) SceneBuildModule->RemoveSceneCellObject(object);
    for (auto& map : decorateMaps)
        if (map) {
            map->cellLayout->OnAdd -= {this, &GridSystem::OnAddCellObject};
            map->cellLayout->OnRemove -= {this, &GridSystem::OnRemoveCellObject};
        }
    currentGrid = nullptr;
}

void GridSystem::InitCellsColorPoint() {
    const int columns = CellLayout::xMax(), rows = CellLayout::yMax();
    Log("初始化地图大小：{0},{1}", columns, rows);
    // One flag for each cell in both lists, all false: a map of 40 by 30 gets 1200 in each.
    buildingPoint2Ds = obstaclePoint2Ds = List<bool>(size_t(columns * rows), false);
}

void GridSystem::OnInitEnd() {
    SceneObstacleTool::ShowBuildToParent();
    LoadingTheDefaultMAP();
}

void GridSystem::LoadingTheDefaultMAP() {
    mapBuild.Stop();    // never two builds in one grid
    if (auto ground = GroundObjectMap::Instance()) ground->StopBuilding();
    // Links queued by a build that was just stopped belong to things that InitMap is about to
    // clear away.
    cellObjectLinkCache.Clear();
    mapBuild = StartRoutine(InitMap());
}

void GridSystem::OnChangeBlueprint() {
    Log("切换蓝图方案");
    LoadingMapModule->ChangeIsland();
    isInitingCellObject = true;    // what stands is another island from now on: never to be saved
    // While the grid is inactive the flag alone is enough: OnEnable sees it and starts the build
    // then.
    if (IsActiveAndEnabled()) LoadingTheDefaultMAP();
    if (LevelSceneView::Instance()->IsBuildingMode()) LevelSceneView::Instance()->ExitBuildingMode();
}

// ---- the town from its saved map

Routine GridSystem::InitMap() {
    // Stays set across all the waits below. A build that is stopped midway therefore leaves it
    // set, which keeps OnDisable from saving and makes OnEnable start over.
    isInitingCellObject = true;
    SceneBuildModule->CheckMapData();
    GetCellLayout(::BuildingType::SceneObject)->ClearCellObjects();
    GetCellLayout(::BuildingType::ObstacleObject)->ClearCellObjects();
    co_await BuildDynamicCellObject_E();
    BuildAdditionalCellObjects();
    // Links are made after the saved and additional things have been built, so they don't depend
    // on the order of the records. The list is taken out of the member first, so that something
    // queued during the loop can't disturb it.
    for (auto& object : std::exchange(cellObjectLinkCache, {})) SceneBuildLinkModule->AddSceneCellObject(object);
    AnimalModule->CheckInSceneUnit();
    LoadingMapModule->DisplayProgressBar("ObstacleLoading", "开始清理废墟", 0);
    // The routine goes on once IsInitedObstacleData reads false. Until then it waits frame by
    // frame, with the town still marked as being built.
    SceneObstacleTool::InitObstacleLoad();
    while (LoadingMapModule->IsInitedObstacleData) co_await NextFrame();
    isInitingCellObject = false;
    SceneBuildLinkModule->InitingCellObjectEnd();
    // The ground is told after the flag has dropped and the links are finished, when the things
    // that lie on it are in place.
    if (auto ground = GroundObjectMap::Instance()) ground->OnChangeBlueprint();
    SocialModule->CheckNeedJumpToFriendHelp();
    Log("加载建筑完成，建筑数量：{0}", GetCellLayout(::BuildingType::SceneObject)->GetCellObjects().Count());
}

Routine GridSystem::BuildDynamicCellObject_E() {
    const auto saved = SceneBuildModule->GetDynamicCellObjectSaveDatas();
    Log("========== 【加载动态建筑物开始】 ==========");
    Log("存档中共有 {0} 个动态建筑物", saved.Count());
    // Uids of things outside the map are gathered here and given back after the loop, not while
    // the records are being walked.
    List<string> outside;
    int done = 0;
    // With 200 records the step is max(10, 3) = 10, which makes 20 pauses; with 3000 it is 50,
    // which makes 60.
    const int step = std::max(buildStep, saved.Count() / mostBuildSteps);
    auto show = [&](const char* text) {
        // An empty save counts as fully done, which also avoids dividing by 0.
        LoadingMapModule->DisplayProgressBar("Construction", Format(Localized(text), done, saved.Count()),
            saved.IsEmpty() ? 1 : float(done) / float(saved.Count()));
    };
    for (auto& [uid, record] : saved) {
        if (isDisplayProgressBar) show("Gadrin正在施工: {0}/{1}");
        // The count before the increase is tested, so the first pause comes at 0, before anything
        // is built. With a step of 10 the next ones come at 10 and 20.
        if (done++ % step == 0) co_await NextFrame();
        if (record && !record->buildingObjectId.empty())
            Guard([&] {
                if (!BuildSaved(uid, *record)) outside.Add(uid);
            });
    }
    show("Gadrin施工完成: {0}/{1}");
    co_await NextFrame();
    for (auto& uid : outside) SceneBuildModule->SetCellRecycleCellObject(uid);    // back into the player's stock
}

// False means just one thing: the place lies outside the map, and the caller should return the
// thing to the stock. A missing config or a failed creation is logged and answers true, so such a
// record is left alone.
bool GridSystem::BuildSaved(const string& uid, const DynamicCellObjectSaveData& record) {
    if (!BuildingObjectSceneInfoCfg::Instance()->HasData(record.buildingObjectId))
        return LogError("找不到建筑物配置：{0}", record.buildingObjectId), true;
    auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(record.buildingObjectId);
    // Things marked NotMoveByRuntime are exempt from the test against the map's edge.
    if (!row->NotMoveByRuntime &&
        SceneLayout()->IsMapOut(record.point.x, record.point.y, record.offset, row->FloorSpace->ToV2D())) {
        LogError("建筑物不可放置：{0} {1}  位置：{2},{3}", row->BuildingName, row->BuildingId, record.point.x, record.point.y);
        return false;
    }
    if (auto object =
            SceneBuildModule->CreateDynamicCellObject(record.buildingObjectId, uid, record.point, record.buildingSkinId))
        SceneBuildModule->AddSceneCellObject(object);
    else
        LogError("动态物体创建失败: {0} ==> {1}(建筑物Id：{2}) skinId: {3}", uid, row->BuildingName, record.buildingObjectId,
            record.buildingSkinId);
    return true;
}

void GridSystem::BuildAdditionalCellObjects() {
    // A friend's town is shown as it was saved, without the default things that are added at home.
    if (SceneBuildModule->IsFriendMode()) return;
    for (auto& row : BuildingObject_AdditionalDefaultCfg::Instance()->ConfigList()) {
        // Each row lists ids that make it unnecessary. If one of them stands in the scene, that is
        // enough. Merely owning one counts for other ids only, because an owned thing of the row's
        // own kind that isn't standing can be put out below under the uid it already has.
        const bool isThere =
            row->CheckNotBuilding.Any([](auto& id) { return !ModuleControl::SceneBuildModule->GetCellObjects(id).IsEmpty(); }) ||
            row->CheckNotBuilding.Any([&](auto& id) {
            return id != row->BuildingObjectId && ModuleControl::PlayerModule->GetBuildingObjectCount(id) > 0;
        });
        if (isThere) continue;
        const auto owned = PlayerModule->GetBuildingObjectUIdList(row->BuildingObjectId);
        auto object = SceneBuildModule->CreateDynamicCellObject(
            row->BuildingObjectId, owned.IsEmpty() ? string() : owned[0], row->GetVector2Int(), "");
        if (!object) {
            LogError("动态物体创建失败: {0}", row->AdditionalDefault_Id);
            // One row that can't be created doesn't keep the following ones from being tried.
            continue;
        }
        Log("创建附加物件：{0} 位置：{1}，{2}", row->BuildingObjectId, row->PutPoint->x, row->PutPoint->y);
        object->entity->localPosition = SceneLayout()->GetAutoMoveToPosition(*object);
        SceneBuildModule->AddSceneCellObject(object);
    }
}

// ---- coming and going

void GridSystem::BuildStaticCellObject(const Ref<CellObject>& object) {
    auto record = SceneBuildModule->GetStaticCellObjectSaveData(object->GetUId());
    // Without a record nothing has happened to the thing, so it is shown. One that is gone is just
    // switched off, and the return below keeps it from being added to the scene.
    const bool isGone = record && record->isRecovery;
    object->entity->SetActive(!isGone);
    if (isGone) return;
    SceneBuildModule->AddSceneCellObject(object);
    // The ground under a static thing is updated here only when obstacles are not loaded
    // asynchronously.
    if (object->IsStaticCellObject() && !GameLoadingSettings::allowAsyncObstacleLoading())
        SceneBuildModule->UpdateGroundByCellObject(object, false);
}

void GridSystem::AddCellObject(const Ref<CellObject>& object) {
    auto map = GetCellLayerMap(object->buildingType);
    // The place must be settled before the layer adds the thing, since DecorateMap positions it
    // from its point and offset. A static thing with a record, or an obstacle, keeps the point it
    // has. A dynamic one takes point, offset and flip from its record. The remaining ones get
    // their point from AutoUpdatePoint.
    if (object->isStaticCellObject) {
        if (!SceneBuildModule->GetStaticCellObjectSaveData(object->staticCellObjectId) &&
            object->buildingType != ::BuildingType::ObstacleObject)
            map->cellLayout->AutoUpdatePoint(*object);
    } else if (auto record = SceneBuildModule->GetDynamicCellObjectSaveData(object->GetUId())) {
        object->Point(record->point);
        object->Offset(record->offset);
        object->SetFlip(record->flip);
    } else map->cellLayout->AutoUpdatePoint(*object);
    map->AddCellObject(object);
}

void GridSystem::OnAddCellObject(Ref<ICellObject> added) {
    const bool isObstacle = added->GetBuildingType() == ::BuildingType::ObstacleObject;
    if (isObstacle && !SceneBuildModule->IsLoadingMap()) SLGModule->ClearCanRemoveCellObjectCache();
    if (auto object = As<CellObject>(added)) {
        const string uid = object->GetUId();
        const bool isOwn = !SceneBuildModule->IsFriendMode();    // a friend's uids mean other things at home
        if (isOwn && !isObstacle) PlayerModule->CheckCellObject(object);
        if (isOwn) {
            PlayerModule->SetIsPlaced(uid, true);
            PlayerModule->SetIsFirstClip(uid, true);
        }
        if (auto views = InputControlModule->GetCellViewSystem()) views->ClearViewTypeCache(uid);
        if (object->HasNavSurface()) Log("{0} 带有导航地面，点击它不算点击建筑", object->Name());
        // An own static thing that is being cleared becomes a clearing site. Otherwise an
        // unfinished thing either becomes a construction site, if it is dynamic and needs time, or
        // is marked complete on the spot.
        if (isOwn && object->isStaticCellObject && PlayerModule->IsCleanningObstacle(uid))
            object->SetToObstacleConstructionSite();
        else if (!PlayerModule->IsBuildingComplete(uid)) {
            // Put off to the next frame, so the link step and OnAddToScene below have run before
            // the site is set up.
            if (!object->isStaticCellObject && PlayerModule->IsNeedTime(uid))
                ::BehaviorActionModule::Instance()->NextFrame({this, [this, object] { SetConstruction(object); }});
            else PlayerModule->CompleteBuilding(uid);
        }
    }
    if (isInitingCellObject) cellObjectLinkCache.Add(added);
    else SceneBuildLinkModule->AddSceneCellObject(added);
    // Runs at once even during a build, when the link of the same thing is still waiting in the
    // queue.
    added->OnAddToScene();
}

void GridSystem::SetConstruction(Ref<CellObject> object) {
    // A frame has passed since this was asked for, and the object may be gone by now.
    if (!object) return;
    const string uid = object->GetUId();
    // A negative time means that building hasn't begun. A thing loaded again halfway through has
    // its time already, so the clock isn't restarted and the message about the speed-up isn't
    // repeated.
    if (PlayerModule->GetStartBuildingTime(uid) < 0) {
        PlayerModule->InitStartBuildingTime(uid, TimeModule->GetOrderTime());
        if (BuffModule->GetBuffPercentageByType(BuffType::Accelerate_Build, {}) > 0)
            TopMiddleMessage::Show(
                Format(Localized("加速{0}!"), BuffModule->GetBuffPercentageDescByType(BuffType::Accelerate_Build)));
    }
    object->SetToBuildingConstructionSite();
    if (SceneBuildLinkModule->IsBuildingNeedConstructionPlane(object->buildingObjectId)) object->SetToBuildingConstructionPlane();
}

void GridSystem::OnRemoveCellObject(Ref<ICellObject> removed) {
    if (auto object = As<CellObject>(removed)) {
        // In a friend's town the player's own records are left untouched, just as when things are
        // added.
        if (!SceneBuildModule->IsFriendMode()) PlayerModule->SetIsPlaced(object->GetUId(), false);
        if (auto views = InputControlModule->GetCellViewSystem()) views->ClearViewTypeCache(object->GetUId());
    }
    if (removed->GetBuildingType() == ::BuildingType::ObstacleObject) {
        if (!SceneBuildModule->IsLoadingMap()) SLGModule->InvalidateObstacleCache(As<CellObject>(removed));
        // An obstacle is also entered in the scene layout, so its footprint has to be taken out
        // there, or the cells would stay blocked for buildings.
        const Point2D size = removed->dmapData->decorateData->size.GetPoint2D();
        SceneLayout()->RemoveObstacle(removed->X(), removed->Y(), size.x, size.y);
    }
    // Removal is passed on directly even during a build; the queue is for added things alone.
    SceneBuildLinkModule->RemoveSceneCellObject(removed);
    removed->OnRemoveFromScene();
}

// ---- by hand

void GridSystem::OnPickUpBuilding(const Ref<CellObject>& object) {
    GetCellLayerMap(object->buildingType)->OnPickUpBuilding(object);
    if (NeedPlayPickUpEffect) object->PlayPickUpEffect();
}
void GridSystem::CheckPickDownBuilding(const Ref<CellObject>& object) {
    // This comes first because it may send the thing back to where it was; the effect and the
    // input module then deal with its final place.
    GetCellLayerMap(object->buildingType)->CheckPickDownBuilding(object);
    object->PlayDownEffect();
    InputControlModule->OnPickDownBuilding(object);
}
void GridSystem::CancelPickUpBuilding(const Ref<CellObject>& object) {
    // Unlike putting down, a cancelled move isn't reported to the input module from here.
    GetCellLayerMap(object->buildingType)->CancelPickUpBuilding(object);
    object->PlayDownEffect();
}
void GridSystem::AutoMoveToPosition(const Ref<CellObject>& object) {
    const Vector3 place = GetCellLayout(object->buildingType)->GetAutoMoveToPosition(*object);
    // The entity glides there in 0.2 seconds and keeps its own z. Point and offset aren't changed
    // here.
    TweenPosition::Begin(object->entity, 0.2f, {place.x, place.y, object->entity->localPosition.z});
}
