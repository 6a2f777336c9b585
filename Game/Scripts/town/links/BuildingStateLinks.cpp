/*
 * Decides when friends, an idle glitter and a selection frame are seen at a building. Each listens
 * for events and then works out its state afresh in OnUpdateState instead of trusting what the
 * event carries, so a repeated event changes nothing. Friends and glitter share the test IsOnShow,
 * while the frame compares its owner with the selected building. InitUnit puts the friends below
 * an entity that OnInit makes, so Init has to come first.
 */
#include "town/links/BuildingStateLinks.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/TransformEx.h"

DESCRIBE(SceneBuildLinkSceneUnits, BaseSceneBuildLinkObject);
DESCRIBE(SceneBuildLinkIdleEffect, BaseSceneBuildLinkObject, particle);
DESCRIBE(SceneObjectSelectedFrame, BaseSceneBuildLinkObject, lineRenderer, xMultiple, xOffset);
DESCRIBE(SceneBuildLinkLandHouse, BaseSceneBuildLinkObject, landingPos);

using Modules = ModuleControl;

/// The player looks at his town, and the building is there to be looked at.
static bool IsOnShow(const CellObject& owner) {
    // There may be no view system; then the fountain counts as closed.
    const auto views = BuildingNow::GetCellViewSystem();
    return Modules::PlayerModule->IsBuildingComplete(owner.GetUId()) && !Modules::PlayModule->IsPlayCGMode() &&
           !BuildingNow::IsBuildingMode() && !BuildingNow::HasPickUpCellObject() &&
           !(views && views->IsCellViewType(BuildingViewType::Fountain));
}

// ---- friends

void SceneBuildLinkSceneUnits::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    ListenToScene({this, &SceneBuildLinkSceneUnits::UpdateState});
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &SceneBuildLinkSceneUnits::OnCellViewChanged});
}
void SceneBuildLinkSceneUnits::OnDestroy() {
    BaseSceneBuildLinkObject::OnDestroy();
    for (auto& unit : sceneUnit)
        if (unit) unit->ownerCellObject = nullptr;    // each holds the other
    sceneUnit.Clear();
}
void SceneBuildLinkSceneUnits::OnInit() { sceneUnits = New<Entity>("SceneUnits", entity); }

void SceneBuildLinkSceneUnits::InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>&) {
    for (auto& id : unitIds)
        if (auto unit = UnitModule->CreateSceneUnit(id, nullptr, Vector3(0), true, true)) {
            unit->ownerCellObject = ownerCellObject;
            sceneUnit.Add(unit);
        }
    for (auto& unit : sceneUnit)
        Guard([&] {
            static constexpr float Radius = 20;
            unit->entity->SetParent(sceneUnits, true);
            // After the reset a unit stands at the origin of its parent. One that may not be
            // placed automatically stays there; the others get a walkable point looked for within
            // 20 of the building.
            TransformEx::ResetAll(unit->entity);
            if (unit->CanAutoSetPosition())
                unit->SetPosition(SceneBuildModule->FindRandomWalkablePoint(Radius, ownerCellObject->entity->Position()), false);
        });
    OnUpdateState();
}
void SceneBuildLinkSceneUnits::OnUpdateState() {
    if (ownerCellObject && sceneUnits) sceneUnits->SetActive(IsOnShow(*ownerCellObject));
}

// ---- nothing to do

void SceneBuildLinkIdleEffect::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    const Action<> update{this, &SceneBuildLinkIdleEffect::UpdateState};
    ListenToScene(update);
    Listen(BuildingNow::Events(), InputControlEventName::IsHarvestSequenceChanged, update);
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged,
        {this, [this](Ref<ProduceSequenceDataChangedData>) { OnUpdateState(); }});
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // The owner can still be missing a frame later, and OnUpdateState would log that as an
        // error.
        if (ownerCellObject) OnUpdateState();
    }});    // by then it knows its building
}
void SceneBuildLinkIdleEffect::OnUpdateState() {
    if (!ownerCellObject) return LogError("ownerCellObject is null");
    // A slot counts as busy when it is filled and not yet complete. With one slot empty and one
    // complete the glitter plays; a single unfinished slot stops it.
    const bool isProducing = SLGModule->GetProduceSequenceDatas(ownerCellObject->GetUId()).Any([](auto& slot) {
        return !slot->IsEmpty() && !slot->isComplete;
    });
    if (isProducing || !IsOnShow(*ownerCellObject)) particle->Stop();
    else if (!particle->IsEmitting()) particle->Play();
}

// ---- the chosen one

void SceneObjectSelectedFrame::OnEnable() {
    BaseSceneBuildLinkObject::OnEnable();
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &SceneObjectSelectedFrame::UpdateState});
}
void SceneObjectSelectedFrame::OnInit() {
    const auto size = ownerCellObject->Size();
    // This changes the field itself, and must happen before SetSize reads it. A second Init would
    // apply the factor again.
    if (ownerCellObject->ConfigData()->HasLinkSceneUnit()) xOffset *= xMultiple;
    SetSize(float(size.x), float(size.y));
    OnUpdateState();
}
void SceneObjectSelectedFrame::SetSize(float x, float y) {
    static constexpr float Cell = 5.12f, Margin = 0.25f;    // below a building
    // The margin is added on both sides. With xOffset 1, a building of 2 by 3 cells gets 2 * 5.12
    // + 0.5 = 10.74 by 3 * 5.12 + 0.5 = 15.86.
    lineRenderer->size = Vector2(x * Cell * xOffset, y * Cell) + 2 * Margin;
}
void SceneObjectSelectedFrame::OnUpdateState() {
    // The owner is tested first because a missing owner would equal an empty selection, and the
    // frame would show around nothing.
    lineRenderer->entity->SetActive(ownerCellObject && BuildingNow::GetSelectingCellObject_UI() == ownerCellObject);
}
