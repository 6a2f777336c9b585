/*
 * Loads special views by path, keeps one of each for reuse, and answers which camera is seen. A
 * request goes to a finished view, joins a load under way or starts one; OnLoadedCMObject then
 * stores the view and serves those who waited. The maps cmObjectDic and loadingCMObjects carry
 * this state between calls.
 */
#include "scene/CameraAnchors.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "views/VokAssetModule.h"

// ---- special views, by the paths of their templates

void CameraModule::CheckCMObject(const string& path, Action<Ref<CMObject>> onBeforeActivate, Action<Ref<CMObject>> onComplete) {
    // For a finished view both callbacks run before this method returns, so callers can't count on
    // a delay.
    if (auto known = cmObjectDic.Get(path)) {
        onBeforeActivate(known);
        return onComplete(known);
    }
    if (auto* loading = loadingCMObjects.Find(path)) {
        Log("CheckCMObject: {0} 正在加载中，回调已加入等待队列", path);
        loading->pendingCallbacks.Add({onBeforeActivate, onComplete});
        return;
    }
    // Marked before the load starts, so that later requests for the path join it instead of making
    // a second view.
    loadingCMObjects[path] = {};
    AssetModule->InstantiateAssetAsync<CMObject>(path,
        {this, [this, path, onComplete](Ref<CMObject> cmObject) { OnLoadedCMObject(path, cmObject, onComplete); }},
        onBeforeActivate);
}

void CameraModule::OnLoadedCMObject(const string& path, const Ref<CMObject>& cmObject, const Action<Ref<CMObject>>& onComplete) {
    if (cmObject) {
        cmObject->entity->SetParent(sceneCameraParent);
        cmObjectDic[path] = cmObject;
    } else LogError("CheckCMObject: 加载 CMObject 失败 {0}", path);
    // Taken out as a value, because the entry is removed before its callbacks run.
    const auto loading = loadingCMObjects.Get(path);
    loadingCMObjects.Remove(path);    // first: who fails below must not block the path for good
    // Runs after the view is stored, so the close can find it, and before the callbacks, so one
    // that waited may open the view again.
    loading.pendingClose();
    if (!loading.pendingCallbacks.IsEmpty())
        Log("CheckCMObject: {0} 加载完成，执行 {1} 个等待的回调", path, loading.pendingCallbacks.Count());
    // On a failed load these get null. The request that started the load isn't in this list; its
    // onComplete comes last.
    for (auto& [onBeforeActivate, onLoaded] : loading.pendingCallbacks) {
        onBeforeActivate(cmObject);
        onLoaded(cmObject);
    }
    onComplete(cmObject);
}

void CameraModule::CloseCMObject(const string& path) {
    auto close = [this, path] {
        if (auto known = cmObjectDic.Get(path)) known->Close();
    };
    auto* loading = loadingCMObjects.Find(path);
    if (!loading) return close();
    Log("CloseCMObject: {0} 正在加载中，关闭操作已注册", path);
    // One close is kept per load, and it looks the view up only when it runs, as there is none
    // yet.
    loading->pendingClose = {this, close};
}

Ref<CMObject> CameraModule::GetCMObject(const string& path) {
    // A reference into the map, so the assignment below stores the new view. After a failed load
    // null stays there, and the next call tries again.
    auto& known = cmObjectDic[path];
    if (known) return known;
    auto pattern = Load<Entity>(path);
    return known = pattern ? Instantiate(pattern, sceneCameraParent)->GetComponent<CMObject>() : nullptr;
}

// ---- who is seen

bool CameraModule::IsActivePlayCamera() const {
    return playCamera && liveCameraCheck && liveCameraCheck->GetIsLiveCamera() == Ref<Entity>(playCamera->entity);
}
Ref<VirtualCamera> CameraModule::GetActiveVirtualCamera() {
    auto brain = CameraBrain();
    return brain ? brain->Active() : nullptr;
}
Ref<VirtualCamera> CameraModule::GetMainVirtualCamera() const {
    return cameraMoveControl ? cameraMoveControl->virtualCamera : nullptr;
}
float CameraModule::GetFOVDifferenceBetweenMainAndActive() {
    // A ratio, not a difference: 60 for the main camera and 30 for the active one give 2. Both
    // cameras must exist.
    return GetMainVirtualCamera()->lens.fieldOfView / GetActiveVirtualCamera()->lens.fieldOfView;
}

void CameraModule::CutToPoint() {
    auto camera = GetMainVirtualCamera();
    if (!camera) return;
    if (camera->follow) Log("相机{0} Follow到: {1}", camera->Name(), camera->follow->name);
    else Log("相机{0} 直接Cut到点: {1}", camera->Name(), camera->FinalPosition());
    camera->ForgetLastFrame();
}

void CameraModule::ShakeScreen(float duration, float magnitude, float frequency) {
    // Source and listener are put on the main camera's object at the first shake; later shakes
    // reuse the source and only overwrite its settings.
    if (!impulseSource) {
        auto object = MainCameraTransform();
        object->GetOrAdd<ImpulseListener>();
        impulseSource = object->GetOrAdd<ImpulseSource>();
    }
    impulseSource->duration = duration, impulseSource->amplitude = magnitude, impulseSource->frequency = frequency;
    impulseSource->GenerateImpulse();
}
