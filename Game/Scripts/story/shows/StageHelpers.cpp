/*
 * Fits objects to what goes on around them. One component shows or hides its child, asking anew
 * after each change of story mode or cell view. The others give a scene unit, and a second
 * skeleton if there is one, the look of the id they hold; the fountain's takes that id from
 * GachaModule whenever it is enabled and hands the unit to the tree above it.
 */
#include "story/shows/StageHelpers.h"
#include "behaviour/BehaviorTree.h"
#include "config/town/BuildingTypes.h"
#include "figures/SkeletonAnimation.h"
#include "items/GachaModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"

DESCRIBE(StoryModeNotActive, BaseObject, child);
DESCRIBE(InitUnitAndSk, BaseObject, sceneUnitId, sceneUnit, (skAnimData));
DESCRIBE(GachaInitUnitAndSk, InitUnitAndSk);

void StoryModeNotActive::OnEnable() {
    BaseObject::OnEnable();
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &StoryModeNotActive::UpdateState});
}
void StoryModeNotActive::OnStart() {
    BaseObject::OnStart();
    PlayModule->PlayEventCenter->AddListener(PlayEventName::OnSetStoryMode, {Weak(this), &StoryModeNotActive::UpdateState});
    UpdateState();
}
void StoryModeNotActive::OnDestroy() {
    PlayModule->PlayEventCenter->RemoveListener(PlayEventName::OnSetStoryMode, {Weak(this), &StoryModeNotActive::UpdateState});
    BaseObject::OnDestroy();
}
// Works everything out anew instead of trusting the event, so the order of events doesn't matter.
// Without a cell view system neither view counts as open.
void StoryModeNotActive::UpdateState() {
    const auto views = BuildingNow::GetCellViewSystem();
    const auto isLookingAt = [&](BuildingViewType type) { return views && views->IsCellViewType(type); };
    child->SetActive(
        !PlayModule->IsPlayCGMode() && !isLookingAt(BuildingViewType::Fountain) && !isLookingAt(BuildingViewType::Ships));
}

void InitUnitAndSk::OnAwake() {
    BaseObject::OnAwake();
    InitUnit();
}
void InitUnitAndSk::InitUnit() {
    if (sceneUnitId.empty()) return LogError("登岛动物id为空");
    sceneUnit->sceneUnitId = sceneUnitId;
    sceneUnit->ReloadAnimation();
    // Read after ReloadAnimation, so that skAnimData gets the skeleton of the new id and not the
    // one before.
    auto figure = sceneUnit->animCtl->skAnim;
    if (!skAnimData || !figure) return;
    skAnimData->skeletonData = figure->skeletonData;
    skAnimData->Initialize(true);
}
void GachaInitUnitAndSk::OnEnable() {
    InitUnitAndSk::OnEnable();
    // OnAwake runs once only, but each time the object is enabled somebody else may have come, so
    // the look is made again here.
    sceneUnitId = GachaModule->GetCurrentPerformanceUnit();
    InitUnit();
    if (auto show = FindComponentAbove<BehaviorTree>(true)) show->SetVariable("Friend", sceneUnit);
}
