/*
 * Plays staged scenes with a behaviour tree and hides the buildings that would cover their
 * figures. Init stores what Run needs, so it comes first; Run then listens for the end of the tree
 * and starts it, at once or after a wait. For a show, OnTreeEnd leads to End, which tells whoever
 * waits, and Skip takes the same way early. Its buildings follow the story mode, while the scene
 * for new friends hides them in Run and shows them when its tree ends.
 */
#include "story/shows/ScenePerformance.h"
#include "behaviour/BehaviorTree.h"
#include "config/story/ScenePerformanceCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "production/WishModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "units/ai/TreeNames.h"

DESCRIBE(ScenePerformance, BaseObject, behaviorTree, (pointId), RunThis);
DESCRIBE(UnlockNewNPCPerformance, BaseObject, behaviorTree);

/// The player may be at sea by now: then it begins when he sees his island again.
static void StartInSight(BehaviorTree& tree) {
    tree.startWhenEnabled = true;
    tree.EnableBehavior();
}

// ---- a show

void ScenePerformance::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, {this, &ScenePerformance::OnSetStoryMode});
}
/// Whatever ended it: no house stays hidden.
void ScenePerformance::OnDisable() {
    BaseObject::OnDisable();
    ShowBuildings();
}
void ScenePerformance::OnDestroy() {
    if (behaviorTree) behaviorTree->onBehaviorEnd -= {this, &ScenePerformance::OnTreeEnd};
    onPlayEnd = {};    // who waits for it holds it, too
    BaseObject::OnDestroy();
}

void ScenePerformance::Init(const Ref<ScenePerformanceParam>& param) {
    scenePerformanceParam = param;
    if (!param) return;
    behaviorTree->SetVariable(BehaviorTreeKey::SceneUnitId, param->sceneUnitId);
    // The tree gets only the first of the spared buildings; HideBuildings goes by the whole list.
    if (!param->notHideBuilding.IsEmpty()) behaviorTree->SetVariable(BehaviorTreeKey::BuildingId, param->notHideBuilding[0]);
}

void ScenePerformance::Run(const Action<>& playEnd) {
    onPlayEnd = playEnd;
    checkSceneUnits = entity->FindComponents<SceneUnit>(true);
    // Kept for End: a show that began within story mode leaves it on, and one whose tree switched
    // it on has it switched off.
    wasInStoryMode = PlayModule->InStoryMode();
    behaviorTree->onBehaviorEnd += {this, &ScenePerformance::OnTreeEnd};
    behaviorTree->SetVariable(BehaviorTreeKey::ScenePerformance, Ref<ScenePerformance>(this));
    behaviorTree->behaviorName = entity->name;
    const float wait = scenePerformanceParam ? scenePerformanceParam->startWaitTime : 0;
    if (wait <= 0) return StartTree();
    // Keeps the tree from beginning by itself during the wait; StartTree enables it again.
    behaviorTree->DisableBehavior();
    ::BehaviorActionModule::Instance()->WaitDelay(wait, {Weak(this), &ScenePerformance::StartTree});
}
void ScenePerformance::StartTree() { StartInSight(*behaviorTree); }

void ScenePerformance::Skip() {
    // Both ways to begin are closed: a running tree is stopped, and a start that is still waiting
    // is called off. Otherwise the show could begin after it was skipped.
    behaviorTree->DisableBehavior();
    ::BehaviorActionModule::Instance()->StopWaitDelay({Weak(this), &ScenePerformance::StartTree});
    if (!isOver) OnTreeEnd(behaviorTree);    // it had not begun
    // Told here as well, since End may still be waiting for exitWaitTime.
    SceneActionModule->OnScenePerformanceEnd(this);
}
void ScenePerformance::OnTreeEnd(Ref<::BehaviorTree>) {
    isOver = true;
    // Otherwise the finished show would begin again the next time its entity is enabled.
    behaviorTree->startWhenEnabled = false;
    if (WishModule->IsInInteractMode) WishModule->BD_QuitInteract({});    // it broke off while friends played at a building
    behaviorTree->onBehaviorEnd -= {this, &ScenePerformance::OnTreeEnd};
    const float wait = scenePerformanceParam ? scenePerformanceParam->exitWaitTime : 0;
    if (wait > 0) ::BehaviorActionModule::Instance()->WaitDelay(wait, {Weak(this), &ScenePerformance::End});
    else End();
}
void ScenePerformance::End() {
    if (PlayModule->InStoryMode() && !wasInStoryMode)
        PlayModule->SetStoryMode(false, false, false);    // its tree broke off in the middle
    SceneActionModule->OnScenePerformanceEnd(this);
    TriggerSuccess();
    if (SceneActionModule->runningScenePerformance == this)
        SceneActionModule->runningScenePerformance = nullptr;    // the next one may have begun
}
// Tells of the end once. The action is taken out before it is called, so a second call stops at
// the first line, and the action may itself start a new run. Without anybody waiting, the camera
// does not move to the building either.
void ScenePerformance::TriggerSuccess() {
    if (!onPlayEnd) return;
    auto shows = ScenePerformanceCfg::Instance();
    if (shows->HasData(scenePerformanceId))
        if (const string& building = shows->GetData(scenePerformanceId)->EndFocusToBuildingId; !building.empty())
            InputControlModule->FocusToObject(building);
    std::exchange(onPlayEnd, {})();
}
void ScenePerformance::RunThis() { SceneActionModule->PlayScenePerformance(RowOfTemplate()->Id, nullptr); }

// The name of the entity leads back to its row: "Camp(Clone)" is looked up as "Camp", and a name
// without the suffix is used whole. A stage that is renamed no longer finds its row.
Ref<ScenePerformanceVO> ScenePerformance::RowOfTemplate() const {
    return ScenePerformanceCfg::Instance()->GetDataByPrefabRes(entity->name.substr(0, entity->name.find("(Clone)")));
}

// ---- what the town does meanwhile

void ScenePerformance::OnSetStoryMode() {
    // Two modes are asked here. When the CG mode ends but the story mode goes on, the residents
    // are placed while the buildings stay hidden.
    if (!PlayModule->IsPlayCGMode()) PlaceResidents();
    if (PlayModule->InStoryMode()) HideBuildings();
    else ShowBuildings();
}
/// Who has played stands where the play has left him.
void ScenePerformance::PlaceResidents() {
    const bool isScattered = RowOfTemplate()->PlayEndSetRandomPoint;
    for (auto& actor : checkSceneUnits) {
        if (!actor) continue;
        // An actor is a second figure with the same id as the resident of the town. The cast noted
        // in Run tells them apart; an actor without such a resident is passed over.
        auto resident = UnitModule->GetSceneUnits(actor->sceneUnitId).Find([&](auto& unit) {
            return unit != actor && !checkSceneUnits.Contains(unit);
        });
        if (!resident) continue;
        if (isScattered) resident->SetAutoMovePoint();
        else resident->SetPosition(actor->Position(), false);
    }
}

/// Three cells wide and four deep: what stands there covers a figure.
static void AddCovering(List<Ref<CellObject>>& covering, Vector3 position, int firstRow) {
    const Vector3 cell = ModuleControl::SceneBuildModule->WorldPositionToPoint(BuildingType::SceneObject, position);
    // Rows count towards smaller y. For a position in cell (10, 20) and firstRow 0 this looks at x
    // 9 to 11 and y 20 down to 17; with firstRow 1, at y 19 down to 16. A building that fills
    // several of these cells is added once.
    for (int row = firstRow; row < firstRow + 4; ++row)
        for (int column = -1; column <= 1; ++column)
            for (auto& building :
                ModuleControl::SceneBuildModule->GetCellObjectsByPoint({ToInt(cell.x) + column, ToInt(cell.y - float(row))}))
                covering.AddOnce(building);
}
void ScenePerformance::CheckHideList(Vector3 position) { AddCovering(hideBuildingList, position, 0); }

void ScenePerformance::HideBuildings() {
    // This list is made anew on each call, as the figures may have moved. hideingBuildingList
    // keeps what earlier calls have hidden, so that ShowBuildings can bring all of it back.
    hideBuildingList.Clear();
    CheckHideList(entity->Position());
    for (auto& actor : entity->FindComponents<SceneUnit>(true)) CheckHideList(actor->Position());
    const auto row = RowOfTemplate();
    // A building is spared by the row, for all or by its id, by its own configuration, or by the
    // parameter of this one show.
    hideBuildingList.RemoveWhere([&](auto& building) {
        return row->NotHideAllBuilding || row->NotHideCheck.Contains(building->buildingObjectId) ||
               building->ConfigData()->NotUseSceneMask ||
               (scenePerformanceParam && scenePerformanceParam->notHideBuilding.Contains(building->buildingObjectId));
    });
    Log("hideBuildingList: {0}", Join(hideBuildingList.Select([](auto& building) { return building->Name(); }), ","));
    // Hides what is new to the list, and what something else has shown again since the last call.
    for (auto& building : hideBuildingList)
        if (hideingBuildingList.AddOnce(building) || !building->IsHidden()) building->SetHide(true);
}
void ScenePerformance::ShowBuildings() {
    for (auto& building : hideingBuildingList)
        if (building) building->SetHide(false);
}

// ---- new friends

void UnlockNewNPCPerformance::Init(const List<string>& unitIds, const List<Ref<SceneUnit>>& units, const string& building) {
    npcIds = unitIds;
    sceneUnits = units;
    buildingId = building;
    const auto house = SceneBuildModule->GetCellObject(building);
    if (!house) return;
    auto& anchors = house->npcAnchors;
    // Anchors and units are paired by index. An anchor without a point still uses up its index: if
    // the second of three has none, the first and third units are placed. Without the house, the
    // units stay where they are.
    for (int i = 0; i < anchors.Count(); ++i) {
        if (!anchors[i] || !anchors[i]->point) continue;
        if (i < units.Count() && units[i]) units[i]->SetPosition(anchors[i]->point->Position(), true);
        else
            LogError("sceneUnits.Count is less than npcIds.Count, missing scene unit for npcIds:{0}",
                i < unitIds.Count() ? unitIds[i] : string());
    }
}

void UnlockNewNPCPerformance::Run(const Action<>& end) {
    onEnd = end;
    behaviorTree->onBehaviorEnd += {this, &UnlockNewNPCPerformance::OnTreeEnd};
    // The tree's variables are all set before it starts, since it may read them in its first step.
    behaviorTree->SetVariable("NpcIds", npcIds);
    behaviorTree->SetVariable(BehaviorTreeKey::BuildingId, buildingId);
    behaviorTree->SetVariable(BehaviorTreeKey::SceneUnits, sceneUnits);
    StartInSight(*behaviorTree);
    HideBuildings();
}

Ref<SceneUnit> UnlockNewNPCPerformance::FirstUnit() const {
    if (!sceneUnits.IsEmpty()) return sceneUnits[0];
    if (npcIds.IsEmpty()) {
        LogError("无法定位到npcIds");
        return nullptr;
    }
    // The first id speaks for all: if it is still noted as waiting for its building, the notes of
    // all ids are removed before the lookup. Asking for the first unit can therefore change the
    // link module.
    if (SceneBuildLinkModule->CheckAlreadyHasNotBuiltSceneUnit(npcIds[0]))
        for (auto& id : npcIds) SceneBuildLinkModule->RemoveNotBuildLinkSceneUnit(id);
    return UnitModule->GetSceneUnit(npcIds[0]);
}
void UnlockNewNPCPerformance::HideBuildings() {
    hideBuildingList.Clear();
    const auto unit = FirstUnit();
    if (!unit) return;
    const auto house = unit->ownerCellObject;
    if (!house) return;    // it is in the store
    // Starts one row further than a show does, as the house itself is to be seen. It may still
    // reach into these rows, so it is taken out by name below.
    AddCovering(hideBuildingList, house->entity->Position(), 1);
    hideBuildingList.Remove(house);
    for (auto& building : hideBuildingList) building->SetHide(true);
}
void UnlockNewNPCPerformance::ShowBuildings() {
    for (auto& building : hideBuildingList)
        if (building) building->SetHide(false);
    hideBuildingList.Clear();
}
void UnlockNewNPCPerformance::OnTreeEnd(Ref<::BehaviorTree>) {
    if (!entity->IsActiveInScene()) return;    // he has gone to sea in the middle of it: it begins anew when he comes back
    // Done before the stage is switched off, which can itself end the tree and would call this
    // again.
    behaviorTree->onBehaviorEnd -= {this, &UnlockNewNPCPerformance::OnTreeEnd};
    const Ref<Entity> stage = entity;
    stage->SetActive(false);
    ::BehaviorActionModule::Instance()->WaitDelay(1, {Weak(this), [this] { Ref<Entity>(entity)->Destroy(); }});
    ShowBuildings();
    // Comes last: the stage is off and the buildings are back before whoever waits goes on.
    std::exchange(onEnd, {})();
}
void UnlockNewNPCPerformance::OnDestroy() {
    if (behaviorTree) behaviorTree->onBehaviorEnd -= {this, &UnlockNewNPCPerformance::OnTreeEnd};
    // Dropped without a call: a scene destroyed before its end tells nobody.
    onEnd = {};
    BaseObject::OnDestroy();
}
