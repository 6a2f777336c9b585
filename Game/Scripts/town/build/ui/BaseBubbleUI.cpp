/*
 * Keeps a bubble over the town open just while nothing else claims the player's attention, and
 * keeps it in place as the camera moves. Events from building, production, camera and outings lead
 * to UpdateIsActive, which is narrowed by OnUpdateIsActive, or, for a bubble that is already open,
 * to a refresh of its content. LateUpdate follows the camera.
 */
#include "town/build/ui/BaseBubbleUI.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "outings/Outing.h"
#include "production/SLGModule.h"
#include "scene/CameraModule.h"
#include "town/build/BuildEvents.h"
#include "tweens/VokPlayTween.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(BaseBubbleUI, BaseActiveEffectUI);

// Besides listening, it plans a check for the next frame. The bubble may be disabled or gone by
// then, hence the weak reference and the question whether it is still active.
void BaseBubbleUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    const Action<> check{this, &BaseBubbleUI::UpdateIsActive}, showOrCheck{this, &BaseBubbleUI::UpdateShowInfoOrActive};
    const auto news = BuildingNow::Events();
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged, {this, &BaseBubbleUI::OnProduceStateDatasChanged});
    Listen(news, InputControlEventName::IsHarvestSequenceChanged, showOrCheck);
    Listen(news, InputControlEventName::PickUpBuildingMoveEnd, showOrCheck);
    Listen(news, InputControlEventName::OnCellViewChanged, check);
    Listen(news, InputControlEventName::PickUpBuildingChanged, check);
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, check);
    Listen(CameraModule->CameraEvent, CameraEventName::RemoteDisplayChange, check);
    Listen(PlayModule->PlayEventCenter, PlayEventName::OutingChanged, check);
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, check);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        if (IsActiveAndEnabled()) UpdateIsActive();
    }});
}

// Can turn a yes into a no, never the reverse. One obstacle is enough to hide the bubble: a story
// scene, a house in the hand, building mode, an outing, an open panel or a window on top.
bool BaseBubbleUI::OnUpdateIsActive(bool isActive) {
    return isActive && !CameraModule->IsRemoteDisplay() && !PlayModule->IsPlayCGMode() && !BuildingNow::HasPickUpCellObject() &&
           !BuildingNow::IsBuildingMode() && !Outing::IsAway() && !BuildingNow::GetSelectingCellObject_UI() &&
           !Visitor::Window->TopWindow();
}
void BaseBubbleUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    // Refresh events skip the content while the bubble is closed, so it is brought up to date on
    // opening.
    UpdateShowInfo();
}
void BaseBubbleUI::UpdateShowInfoOrActive() { IsOpen() ? UpdateShowInfo() : UpdateIsActive(); }

void BaseBubbleUI::OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed) {
    buildingUid = changed->buildingUId;
    UpdateIsActive();
}
// The content changes when the tween has finished, not when it starts. The tween is held weakly in
// its own callback, since a strong reference would let it keep itself alive.
void BaseBubbleUI::OnIsHarvestSequenceChanged(Ref<VokPlayTween> tween) {
    tween->SetOnFinished({this, [this, tween = Weak(tween)] {
        tween->RemoveAllOnFinished();
        UpdateShowInfo();
    }});
    tween->PlayForward();
}

/// After the camera's own step, so that nothing trails behind.
void BaseBubbleUI::LateUpdate() {
    const auto camera = IsOpen() ? CameraModule->MainCameraTransform() : nullptr;
    if (!camera) return;
    const Vector3 position = camera->Position(), rotation = camera->Rotation();
    // Compared with the place last followed, not with the last frame, so slow drift adds up: at
    // 0.000004 a frame the third frame reaches 0.000012 and the bubble follows.
    if (glm::distance(position, lastCameraPosition) < 1e-5f && glm::distance(rotation, lastCameraRotation) < 0.05f) return;
    lastCameraPosition = position;
    lastCameraRotation = rotation;
    UpdateIsFollow();
}
