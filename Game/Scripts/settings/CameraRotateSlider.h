#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Button;
struct CameraMoveControl;
struct Slider;

/// Tilts the town's camera; its button puts the camera back as it was at first. Fingers that tilt it move the slider, too.
struct CameraRotateSlider : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void Update() override { UpdateUI(); }
    void UpdateUI() { SyncFromCamera(); }
    void SyncFromCamera();
    void OnSliderValueChanged(float value);
    void OnResetButtonClicked();
    void SetValue(float value);
    float GetValue() const;

    Ref<Slider> rotateSlider;    // none: the first below it
    Ref<Button> resetButton;
    Ref<CameraMoveControl> cameraControl;    // none at the menu
};
