/*
 * Keeps a slider and the tilt of the town's camera in step, both ways. The player's drag goes to
 * the camera at once, while a look at the camera in each update brings its own changes back to the
 * slider. Without a camera the pane is dimmed and its handlers do nothing.
 */
#include "settings/CameraRotateSlider.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"

DESCRIBE(CameraRotateSlider, BaseObject, (rotateSlider), (resetButton));

constexpr float Step = 0.01f;    // smaller ones nobody sees

void CameraRotateSlider::OnAwake() {
    BaseObject::OnAwake();
    if (!rotateSlider) rotateSlider = FindComponent<Slider>(true);
    if (!resetButton) resetButton = FindComponent<Button>(true);
}
void CameraRotateSlider::OnEnable() {
    BaseObject::OnEnable();
    cameraControl = CameraModule->MoveControl();
    const auto group = GetOrAdd<Group>();    // at the menu there is nothing to tilt
    group->interactable = bool(cameraControl);
    group->alpha = cameraControl ? 1 : 0.4f;
    if (!cameraControl) return;
    rotateSlider->minimum = 0, rotateSlider->maximum = 1;
    // Shows the present tilt without sending it back to the camera as an order.
    rotateSlider->SetWithoutNotice(cameraControl->CameraRotateLerp());
    Listen(rotateSlider->onChange, {this, &CameraRotateSlider::OnSliderValueChanged});
    Listen(resetButton->onClick, {this, &CameraRotateSlider::OnResetButtonClicked});
}
void CameraRotateSlider::SyncFromCamera() {
    if (!cameraControl) return;
    // A gap of 0.005 is left alone, one of 0.2 moves the slider. This keeps the two from chasing
    // each other over tiny differences.
    if (const float now = cameraControl->CameraRotateLerp(); std::abs(rotateSlider->Value() - now) > Step)
        rotateSlider->Value(now);
}
void CameraRotateSlider::OnSliderValueChanged(float value) {
    if (cameraControl) cameraControl->CameraRotateLerp(value);
}
void CameraRotateSlider::OnResetButtonClicked() {
    if (!cameraControl) return;
    cameraControl->ResetCameraParam(true);
    SyncFromCamera();
}
void CameraRotateSlider::SetValue(float value) {
    // Goes through the slider's notice, so the camera follows; 2 becomes 1.
    if (rotateSlider) rotateSlider->Value(Clamp01(value));
}
float CameraRotateSlider::GetValue() const { return rotateSlider ? rotateSlider->Value() : 0; }
