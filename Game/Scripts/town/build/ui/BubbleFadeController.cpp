/*
 * Fades a bubble by moving its group's alpha a share of the way toward 0 or 1 on every step, and
 * tells the camera module of itself from awake to destroy.
 */
#include "town/build/ui/BubbleFadeController.h"
#include "scene/CameraModule.h"
#include "ui/Canvas.h"

DESCRIBE(BubbleFadeController, BaseObject, (canvasGroup), fadeSpeed);

void BubbleFadeController::OnAwake() {
    BaseObject::OnAwake();
    // The step uses canvasGroup unchecked, so it must exist before the camera module knows this
    // object.
    CcanvasGroup();
    CameraModule->AddBubbleFadeController(this);
}
void BubbleFadeController::OnDestroy() {
    BaseObject::OnDestroy();
    CameraModule->RemoveBubbleFadeController(this);
}
Ref<Group> BubbleFadeController::CcanvasGroup() {
    if (!canvasGroup) canvasGroup = GetOrAdd<Group>();
    return canvasGroup;
}
void BubbleFadeController::OnCamScaleChanged() {
    const bool isFading = CameraModule->IsBubbleFade();
    // With fadeSpeed 8 and a frame of 0.05 s the share is 0.4, so alpha goes 1, 0.6, 0.36; the
    // clamp stops a long frame from overshooting.
    canvasGroup->alpha = Lerp(canvasGroup->alpha, isFading ? 0.0f : 1.0f, Clamp01(fadeSpeed * Frame::deltaTime));
    canvasGroup->interactable = canvasGroup->blocksRaycasts = !isFading;
}
