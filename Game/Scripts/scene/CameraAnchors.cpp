#include "scene/CameraAnchors.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "player/PlayerModule.h"
#include "scene/CameraModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObject.h"

DESCRIBE(MainCamera, BaseObject, mainCamera, (cameraBrain));
DESCRIBE(LiveCameraCheck, BaseObject, (cameraBrain));
DESCRIBE(SceneCameraParent, BaseObject, sceneCameraParent);
DESCRIBE(PlayCamera, BaseObject);
DESCRIBE(CameraRemoteDisplaySettingsItem, BaseObject, (child), isActive, (cellObject));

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

void CameraRemoteDisplaySettingsItem::UpdateRemoteDisplay() {
    if (!child) return;
    const bool show = CameraModule->IsRemoteDisplay() == isActive && (!cellObject || cellObject->IsCanShowGroup());
    if (show) {
        const bool isBeingBuilt = cellObject && !PlayerModule->IsBuildingComplete(cellObject->GetUId()) && !PlayerModule->IsBuildingTimeEnd(cellObject->GetUId());
        if (!isBeingBuilt) child->SetActive(true);
    } else if (!BuildingNow::GetPickUpCellObjects().Any([this](auto& object) { return object->entity == entity; }))
        BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] { if (child) child->SetActive(false); }});
}
