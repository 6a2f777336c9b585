#pragma once
#include "graphics/VirtualCamera.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct CellObject;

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

/// Shows its child only from afar, or only from near.
struct CameraRemoteDisplaySettingsItem : BaseObject, ModuleControl {
    void Init(const Ref<CellObject>& owner, const Ref<Entity>& shown) { cellObject = owner; child = shown; }
    void OnRemoteDisplayChange() { UpdateRemoteDisplay(); }
    void UpdateRemoteDisplay();
    Ref<Entity> child;
    bool isActive = false;                                   // from afar
    Ref<CellObject> cellObject;
};
