#pragma once
#include "events/EventCenter.h"
#include "graphics/VirtualCamera.h"
#include "modules/BaseModule.h"
#include "scene/CMObject.h"
#include "town/grid/Point2D.h"

struct BubbleFadeController;
struct CameraMoveControl;
struct Canvas;
struct CellObject;
struct LiveCameraCheck;
struct RectTransform;
struct RenderTarget;

struct CameraEventName {
    static constexpr Event<> RemoteDisplayChange = "RemoteDisplayChange";
};
/// Who paints into a picture of his own.
ENUM(RTTag, Fishing, FishingPool, CGVideo, GachaInfo);

/// The scene's cameras, and where points of the screen, of the ground and of the interface meet.
struct CameraModule : BaseModule {
    // The main camera
    void SetMainCamera(const Ref<Camera>& camera, const Ref<::CameraBrain>& brain);
    Ref<Camera> MainCamera() const { return _MainCamera ? _MainCamera : Camera::Main(); }
    Ref<Entity> MainCameraTransform() const;
    Ref<Camera> UICamera();
    void SetUICamera(const Ref<Camera>& camera) { _UICamera = camera; }
    Ref<Camera> BlureCamer();
    Ref<::CameraBrain> CameraBrain();
    Ref<Canvas> GetCanvas() const;
    LensMode GetCameraMode() const;

    // The town's camera
    void SetCameraControl(const Ref<CameraMoveControl>& control);
    Ref<CameraMoveControl> MoveControl() const { return cameraMoveControl; }
    bool IsFocusing() const;
    void SetEXCamerRotate();
    void SetEXCamerDistance();
    void ResetCameraParam(bool resetDistance);
    float GetCameraDistance() const;
    void FocusToPoint(Vector3 point, bool useTween);
    void SetMainCameraToThePoint();
    Vector3 GetAutoMoveToPosition(const Entity& target, int pointX, int pointY, int xSize, int ySize) const;
    float CameraDistanceLerp() const { return _CameraDistanceLerp; }    // 0 near, 1 far
    void CameraDistanceLerp(float value) { _CameraDistanceLerp = value; }

    /// From the far away island only names are left. Nothing switches to it yet.
    bool IsRemoteDisplay() const { return false; }

    // Points. Of the screen: pixels, with z = 0
    Vector3 ScreenToWorldPoint(Vector2 screen);    // on the ground; without a hit the last one
    Vector3 ScreenToWorldPoint(Vector3 screen) { return ScreenToWorldPoint(Vector2(screen)); }
    Vector3 WorldToScreenPoint(Vector3 world);
    Vector3 ScreenToUIPoint(Vector2 screen);    // on the plane of the root canvas
    Vector3 GetUILocalPoint(const Ref<Entity>& trigger, Vector2 pointer);
    Vector3 WorldToCanvasPoint(Vector3 world);
    Vector3 WorldToCanvasPoint(const Ref<RectTransform>& rect, Vector3 world);
    Vector3 GetCellObjectScreenFarmPoint(const CellObject& cellObject) const;

    Ref<RenderTarget> ResizeRenderTexture(RTTag tag, int widthSize = -1, int heightSize = -1);
    Ref<Entity> CreateScreenButtonPoint(Vector3 point, const Ref<Entity>& parent);

    // Bubbles over the town fade while the camera is near
    void AddBubbleFadeController(const Ref<BubbleFadeController>& controller);
    void RemoveBubbleFadeController(const Ref<BubbleFadeController>& controller);
    bool IsBubbleFade() const { return _CameraDistanceLerp <= bubbleFadeParam; }
    void OnZoomEndAction();

    // Special views: CameraModule.Views.cpp
    void CheckCMObject(const string& path, Action<Ref<CMObject>> onBeforeActivate, Action<Ref<CMObject>> onComplete = {});
    void CloseCMObject(const string& path);
    Ref<CMObject> GetCMObject(const string& path);
    void AddCMObject(const Ref<CMObject>& cmObject) { CMObjects.AddOnce(cmObject); }
    void RemoveCMObject(const Ref<CMObject>& cmObject) { CMObjects.Remove(cmObject); }
    void SetSceneCameraParentPoint(const Ref<Entity>& parent) { sceneCameraParent = parent; }
    void InitLiveCameraCheck(const Ref<LiveCameraCheck>& check) { liveCameraCheck = check; }
    void InitPlayCamera(const Ref<CMObject>& cmObject) { playCamera = cmObject; }
    bool IsActivePlayCamera() const;
    Ref<VirtualCamera> GetActiveVirtualCamera();
    bool IsActiveCamera(const Ref<VirtualCamera>& camera) { return camera && GetActiveVirtualCamera() == camera; }
    Ref<VirtualCamera> GetMainVirtualCamera() const;
    float GetFOVDifferenceBetweenMainAndActive();
    float UpdateIconScaleFromIconTips() { return 0.75f * GetFOVDifferenceBetweenMainAndActive(); }
    void CutToPoint();    // the next frame is there, without blending
    void ShakeScreen(float duration, float magnitude, float frequency);

    Ref<EventCenter> CameraEvent = New<EventCenter>();
    List<Ref<CMObject>> CMObjects;
    Ref<LiveCameraCheck> liveCameraCheck;
    Ref<CMObject> playCamera;
    Ref<Entity> sceneCameraParent, screenButtonPointGo;

private:
    struct LoadingInfo {
        Action<> pendingClose;
        List<std::pair<Action<Ref<CMObject>>, Action<Ref<CMObject>>>>
            pendingCallbacks;    // before it is active; when it is there
    };
    void OnLoadedCMObject(const string& path, const Ref<CMObject>& cmObject, const Action<Ref<CMObject>>& onComplete);

    Ref<Camera> _MainCamera, _UICamera, blureCamer;
    Ref<::CameraBrain> cameraBrain;
    Ref<CameraMoveControl> cameraMoveControl;
    Dictionary<RTTag, Ref<RenderTarget>> renderTextureDic;
    Point2D tempScreenSize;    // of the last picture made, whose ever it was
    Vector3 _lastHitPoint{0};
    float _CameraDistanceLerp = 0.7f;
    float bubbleFadeParam = 0.3f, bubbleFadeDuration = 0.3f;
    List<Ref<BubbleFadeController>> bubbleFadeControllers;
    Dictionary<string, Ref<CMObject>> cmObjectDic;
    Dictionary<string, LoadingInfo> loadingCMObjects;
    Ref<ImpulseSource> impulseSource;
};
