/*
 * Stages the dragon's entrance when the player rolls at the fountain. A click restarts the
 * behaviour tree, and the tree's events drive the rest: the shadow plays while the dragon is
 * hidden, the dragon fades in on a layer of his own, and the result window opens. A skip ends the
 * tree and goes straight to the window. Leaving the fountain view hides him at any point.
 */
#include "town/links/FeiLongWorkAnimation.h"
#include "behaviour/BehaviorTree.h"
#include "figures/SkeletonAnimation.h"
#include "items/GachaModule.h"
#include "items/fountain/BannerRollWindow.h"
#include "scene/CameraModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/links/BaseSceneBuildLinkObject.h"
#include "town/links/SceneBuildLinkModule.h"

DESCRIBE(FeiLongWorkAnimation, WorkAnimation, (cmObject), (cmObjectFar), (behaviorTree), shadowAnim);

NAMES(DragonEvent, PlayShadow, ChangeCam, ShowWindow, OnSkip);

void FeiLongWorkAnimation::OnAwake() {
    WorkAnimation::OnAwake();
    if (auto camera = cmObject ? CameraModule->MainCameraTransform() : nullptr) {
        // Below the main camera it moves along with it.
        cmObject->SetParent(camera, true);
        cmObject->localRotation = {45, 0, 0};
    }
    if (skAnimation) skAnimation->Initialize(false);
    SetShown(false);
}
void FeiLongWorkAnimation::OnEnable() {
    WorkAnimation::OnEnable();
    Listen(GachaModule->GachaEvent, GachaEventName::OnClickRoll, {this, &FeiLongWorkAnimation::OnClickRoll});
    Listen(GachaModule->GachaEvent, GachaEventName::OnSkip, {this, &FeiLongWorkAnimation::OnSkip});
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &FeiLongWorkAnimation::OnCellViewChanged});
    if (!behaviorTree) return;
    // The tree's listeners are added by hand and must be removed in OnDisable with the same
    // targets, or enabling again could run a handler twice.
    behaviorTree->AddEventListener(DragonEvent::PlayShadow, {Weak(this), &FeiLongWorkAnimation::OnPlayShadow});
    behaviorTree->AddEventListener(DragonEvent::ChangeCam, {Weak(this), &FeiLongWorkAnimation::OnChangeCamera});
    behaviorTree->AddEventListener(DragonEvent::ShowWindow, {Weak(this), &FeiLongWorkAnimation::OnShowWindow});
}
void FeiLongWorkAnimation::OnDisable() {
    WorkAnimation::OnDisable();
    if (!behaviorTree) return;
    behaviorTree->RemoveEventListener(DragonEvent::PlayShadow, {Weak(this), &FeiLongWorkAnimation::OnPlayShadow});
    behaviorTree->RemoveEventListener(DragonEvent::ChangeCam, {Weak(this), &FeiLongWorkAnimation::OnChangeCamera});
    behaviorTree->RemoveEventListener(DragonEvent::ShowWindow, {Weak(this), &FeiLongWorkAnimation::OnShowWindow});
}
void FeiLongWorkAnimation::SetShown(bool isShown) {
    if (skAnimation) skAnimation->entity->SetActive(isShown);
}

void FeiLongWorkAnimation::OnClickRoll() {
    if (!behaviorTree) return LogError("肥龙行为树为空");
    // Off before on, so that a run left over from an earlier click is ended and the tree begins
    // anew.
    behaviorTree->DisableBehavior();
    behaviorTree->EnableBehavior();
}
void FeiLongWorkAnimation::OnSkip() {
    if (behaviorTree) {
        // The event goes out while the tree is still enabled and can react to it.
        behaviorTree->SendEvent(DragonEvent::OnSkip);
        behaviorTree->DisableBehavior();    // else the cards would come once more
    }
    ShowWindow(true);
}
void FeiLongWorkAnimation::OnCellViewChanged() {
    auto views = BuildingNow::GetCellViewSystem();
    // Without a view system the fountain counts as closed, and he is hidden too.
    if (!views || views->GetCellViewType() != BuildingViewType::Fountain) SetShown(false);
}

void FeiLongWorkAnimation::OnPlayShadow() {
    SetShown(false);
    // What an earlier roll left on the shadow is cleared before the new animation starts.
    SpineAnimControl::ReloadAnimation(shadowAnim);
    SpineAnimControl::ClearTracks(shadowAnim);
    SpineAnimControl::PlayAnimation(shadowAnim, "act_Debut", false);
}
void FeiLongWorkAnimation::OnChangeCamera() {
    Log("OnChangeCamera");
    if (!skAnimation) return;
    // The layer is set before he is shown, so he does not appear on the default one first;
    // ShowWindow sets it back.
    skAnimation->entity->layer = Scene::LayerOf(GachaProperties::FeiLongLayerName);
    GachaModule->GachaEvent->PostEvent(GachaEventName::OnShadowAnimEnd);
    SetShown(true);
    // He fades from 0 to 1 in half a second.
    SceneBuildLinkModule->SetLinkObjectFade(skAnimation->entity, FadeDuration::Normal, 0, 1, skAnimation);
}
void FeiLongWorkAnimation::ShowWindow(bool isSkip) {
    BannerRollWindow::Instance()->ShowWindowAfterShadowAnim(isSkip);
    // Both ways end here, so the layer is restored after a skip as well.
    if (skAnimation) skAnimation->entity->layer = Scene::LayerOf(GachaProperties::DefaultLayerName);
}
