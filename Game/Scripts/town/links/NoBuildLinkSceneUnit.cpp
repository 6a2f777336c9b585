/*
 * Keeps the friends who belong to no building, one for each id, and decides where they stand and
 * when they are seen. Init must run before the first AddSceneUnit_P, as it makes the parent below
 * which units are placed. Adding a unit creates, places and shows or hides it, then announces it
 * to InteractiveUnits. Later events go through UpdateState, which sets all units anew; once the
 * cells of an island are in place, LeaveRuins also moves those who are in the way.
 */
#include "town/links/NoBuildLinkSceneUnit.h"
#include "frame/Visitor.h"
#include "progress/LoadingMapModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellLayout.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/TransformEx.h"
#include "views/LevelSceneView.h"

DESCRIBE(NoBuildLinkSceneUnit, BaseObject);

void NoBuildLinkSceneUnit::OnEnable() {
    BaseObject::OnEnable();
    // If the visitor is not ready, this enabling subscribes to nothing.
    if (!Visitor::IsReady()) return;
    const Action<> update{this, &NoBuildLinkSceneUnit::UpdateState};
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, update);
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, update);
    Listen(BuildingNow::Events(), InputControlEventName::PickUpBuildingChanged, update);
    Listen(SceneBuildModule->SceneBuildEvent, SceneBuildEventName::ChangeBlueprint, update);
    Listen(SceneBuildLinkModule->SceneBuildLinkEvent, SceneBuildLinkEventName::InitingCellObjectEnd,
        {this, &NoBuildLinkSceneUnit::LeaveRuins});
}
void NoBuildLinkSceneUnit::Init() {
    TransformEx::ResetAll(entity);
    sceneUnitParent = New<Entity>("SceneUnitsParent", entity);
}

Ref<SceneUnit> NoBuildLinkSceneUnit::GetSceneUnit(const string& unitId) const {
    return sceneUnit.Find([&](auto& unit) { return unit && unit->sceneUnitId == unitId; });
}
Ref<SceneUnit> NoBuildLinkSceneUnit::AddSceneUnit_P(const string& unitId, bool) {
    // Asking again for the same id returns the unit that is there, without placing or announcing
    // it a second time.
    if (auto held = GetSceneUnit(unitId)) return held;
    auto unit = UnitModule->CreateSceneUnit(unitId, nullptr, Vector3(0), true, true);
    if (!unit) return LogError("无法创建SceneUnit，预制体加载失败: {0}", unitId), nullptr;
    sceneUnit.Add(unit);
    unit->entity->SetParent(sceneUnitParent, true);
    TransformEx::ResetAll(unit->entity);
    InitPos(unit);
    UpdateState();
    // The announcement comes after UpdateState: InteractiveUnits may hide the unit in answer, and
    // UpdateState could switch it on again.
    SceneBuildLinkModule->SceneBuildLinkEvent->PostEvent(SceneBuildLinkEventName::NotBuildLinkSceneUnitChanged, unit);
    return unit;
}
void NoBuildLinkSceneUnit::DesUnit(const Ref<SceneUnit>& unit) {
    if (!unit) return;
    sceneUnit.Remove(unit);
    Ref<Entity>(unit->entity)->Destroy();
}
void NoBuildLinkSceneUnit::InitPos(const Ref<SceneUnit>& unit) {
    static constexpr float Radius = 20;
    // The search starts from where the unit stands now. Units with a fixed place are not moved,
    // not even out of a ruin.
    if (unit->CanAutoSetPosition()) unit->SetPosition(SceneBuildModule->FindRandomWalkablePoint(Radius, unit->Position()), false);
}

/// An island gets its ruins after its friends: whoever stands inside one goes where there is room.
void NoBuildLinkSceneUnit::LeaveRuins() {
    UpdateState();
    const auto layout = SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    for (auto& unit : List(sceneUnit)) {
        if (!unit) continue;
        const Vector3 place = layout->WorldPositionToPoint(unit->Position());
        // Rounding down matters for negative places: -0.4 lies in cell -1, but a plain cast would
        // give 0. Units on free cells keep their place.
        if (layout->IsBlock(int(std::floor(place.x)), int(std::floor(place.y)))) InitPos(unit);
    }
}

/// They make way for stories, while the island comes, and while the player builds. A task keeps its friends on the
/// scene as long as that can be.
void NoBuildLinkSceneUnit::UpdateState() {
    const bool isElsewhere =
        PlayModule->IsPlayCGMode() || SceneBuildModule->IsFriendMode() || LoadingMapModule->IsInitingCellObject();
    const bool isBuilding = BuildingNow::IsBuildingMode();
    auto view = BuildingNow::GetCellViewSystem();
    const bool isShown = !isElsewhere && !isBuilding && !BuildingNow::HasPickUpCellObject() &&
                         !(view && view->IsCellViewType(BuildingViewType::Fountain));
    for (auto& unit : List(sceneUnit))
        if (unit) unit->entity->SetActive(isShown || (!isElsewhere && !isBuilding && unit->IsNotAutoHide()));
}
