/*
 * Switches between the virtual cameras of the fishing scene by leaving active the one whose state
 * is wanted. The fishing events drive it: a struggle brings the close view, its end the view of
 * the hook, and the end of fishing the ship or the shore. Other code can call ChangeCamera or
 * adjust the active camera directly. Distance tweens run in Update and last until the next change
 * of camera.
 */
#include "fishing/sea/FishingCamController.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/sea/FishingShip.h"
#include "graphics/VirtualCamera.h"

DESCRIBE(FishingCamList, void, camState, cam);
DESCRIBE(FishingCamController, BaseObject, camList);

static PerGame<Ref<FishingCamController>> liveCams;
Ref<FishingCamController> FishingCamController::Instance() { return liveCams ? liveCams.Get() : nullptr; }

void FishingCamController::OnAwake() {
    BaseObject::OnAwake();
    liveCams = this;
}
void FishingCamController::OnDestroy() {
    BaseObject::OnDestroy();
    // Cleared only by the controller that is registered. If a newer one has woken before this one
    // goes, its entry stays.
    if (liveCams.Get().Get() == this) liveCams = nullptr;
}
void FishingCamController::OnEnable() {
    BaseObject::OnEnable();
    const auto& events = FishingModule->FishingEvent;
    Listen(events, FishingEventName::OnStartStruggle, {this, [this](Ref<FishUnit>) { OnStruggle(true); }});
    Listen(events, FishingEventName::OnStopStruggle, {this, [this](Ref<FishUnit>) { OnStruggle(false); }});
    Listen(events, FishingEventName::OnEndFishing, {this, &FishingCamController::OnEndFishing});
}

FishingCamList FishingCamController::Active() const {
    return camList.Find([](auto& view) { return view.cam->entity->IsActive(); });
}
Ref<VirtualCamera> FishingCamController::GetActiveCamera() const { return Active().cam; }
FishingCamState FishingCamController::GetCamState() const { return Active().camState; }

// A null follow or a distance of 0 leaves the wanted camera's own value as it was.
void FishingCamController::ChangeCamera(FishingCamState state, const Ref<Entity>& follow, float distance) {
    // Otherwise a running tween would go on and pull the newly chosen camera to the old target.
    isLerpingDistance = false;
    if (state == FishingCamState::Stay) {
        if (auto camera = GetActiveCamera()) {
            // The camera is fixed at its final place and rotation before it loses its target, so
            // the picture stands still where it was.
            camera->ForcePosition(camera->FinalPosition(), camera->FinalRotation());    // it has no place of its own
            camera->follow = nullptr;
        }
    } else
        for (auto& view : camList) {
            const bool isWanted = view.camState == state;
            if (isWanted && follow) view.cam->follow = follow;
            if (isWanted && distance > 0) view.cam->distance = distance;
            view.cam->entity->SetActive(isWanted);
        }
    // The state is stored before the module hears of it, so code called from there already reads
    // the new one.
    currentCamState = state;
    FishingModule->OnChangeCamera(state);
}
void FishingCamController::SetFollow(const Ref<Entity>& follow, float distance) {
    if (auto camera = GetActiveCamera()) camera->follow = follow;
    SetDistance(distance);
}
void FishingCamController::SetDistance(float distance) {
    if (auto camera = GetActiveCamera()) camera->distance = distance;
}
// Sets the target and leaves the moving to Update, which works on whichever camera is active in
// that frame.
void FishingCamController::TweenDistance(float distance, float speed) {
    isLerpingDistance = true;
    lerpDistanceTo = distance;
    lerpDistanceSpeed = speed;
}
void FishingCamController::Update() {
    const auto camera = isLerpingDistance ? GetActiveCamera() : nullptr;
    // Covers a share of the remaining way: from 10 to 20 at speed 2, a frame of 0.1 seconds gives
    // 12. The clamp keeps a long frame from going past the target.
    if (camera) camera->distance += (lerpDistanceTo - camera->distance) * Clamp01(Frame::deltaTime * lerpDistanceSpeed);
}

void FishingCamController::OnStruggle(bool isStruggling) {
    // Without this return, the end of the struggle would send the resting camera after the hook
    // again.
    if (currentCamState == FishingCamState::Stay) return;    // the line is broken
    if (auto sea = FishingSceneController::Instance())
        ChangeCamera(isStruggling ? FishingCamState::HookedFish : FishingCamState::FollowHook, sea->fishingRod->rodHook);
}
void FishingCamController::OnEndFishing() {
    // With a ship the view follows it, and without one the shore camera takes over with the target
    // it already has.
    if (auto ship = FishingModule->CurrentShip()) ChangeCamera(FishingCamState::FollowShip, ship->entity);
    else ChangeCamera(FishingCamState::Shore);
}
