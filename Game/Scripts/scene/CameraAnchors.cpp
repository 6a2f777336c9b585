/*
 * Introduces the cameras of a scene to CameraModule as each anchor wakes, so the module needn't
 * search for them. Later only LiveCameraCheck is asked again, for the entity of the camera its
 * brain has active.
 */
#include "scene/CameraAnchors.h"
#include "scene/CameraModule.h"

DESCRIBE(MainCamera, BaseObject, mainCamera, (cameraBrain));
DESCRIBE(LiveCameraCheck, BaseObject, (cameraBrain));
DESCRIBE(SceneCameraParent, BaseObject, sceneCameraParent);
DESCRIBE(PlayCamera, BaseObject);

void MainCamera::OnAwake() {
    BaseObject::OnAwake();
    cameraBrain = mainCamera->GetComponent<::CameraBrain>();
    if (!cameraBrain) LogError("主摄像机 {0} 上没有 CameraBrain", mainCamera->entity->Path());
    CameraModule->SetMainCamera(mainCamera, cameraBrain);
}
void LiveCameraCheck::OnAwake() {
    BaseObject::OnAwake();
    CameraModule->InitLiveCameraCheck(this);
    cameraBrain = GetComponent<::CameraBrain>();
}
Ref<Entity> LiveCameraCheck::GetIsLiveCamera() const {
    // No brain or no active camera gives null, which is also the answer before OnAwake has found
    // the brain.
    auto live = cameraBrain ? cameraBrain->Active() : nullptr;
    return live ? Ref<Entity>(live->entity) : nullptr;
}
void SceneCameraParent::OnAwake() {
    BaseObject::OnAwake();
    CameraModule->SetSceneCameraParentPoint(sceneCameraParent);
}
void PlayCamera::OnAwake() {
    BaseObject::OnAwake();
    CameraModule->InitPlayCamera(GetComponent<CMObject>());
}
