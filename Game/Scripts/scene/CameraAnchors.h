#pragma once
#include "graphics/VirtualCamera.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

// What scenes hold so that the camera module finds its way

/// Sits anywhere in a level and names its main camera.
struct MainCamera : BaseObject, ModuleControl {
    void OnAwake() override;
    Ref<::CameraBrain> GetCameraBrain() const { return cameraBrain; }
    Ref<Camera> mainCamera;
    Ref<::CameraBrain> cameraBrain;
};
/// Beside the blending controller: says which virtual camera is seen.
struct LiveCameraCheck : BaseObject, ModuleControl {
    void OnAwake() override;
    Ref<Entity> GetIsLiveCamera() const;
    Ref<::CameraBrain> cameraBrain;
};
/// The object below which special views are put.
struct SceneCameraParent : BaseObject, ModuleControl {
    void OnAwake() override;
    Ref<Entity> sceneCameraParent;
};
/// Beside the CMObject through which the town is played.
struct PlayCamera : BaseObject, ModuleControl {
    void OnAwake() override;
};
