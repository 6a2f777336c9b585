#pragma once
#include "ui/BaseObject.h"
#include "ui/VokLogic.h"

struct Camera;
struct Canvas;
struct CanvasScaler;
struct RectTransform;

/// Fits the interface's camera to the screen.
struct CameraAdaption : VokComponent {
    void OnInitialize() override;
    void SetUseLandscape(bool isLandscape) { isLandscape ? AdaptByLandscape() : AdaptByPortrait(); }
    void AdaptByLandscape();
    void AdaptByPortrait();
    Ref<::Camera> Camera() const { return _camera; }
private:
    Ref<::Camera> _camera;
};

/// Fits the root canvas to the screen.
struct CanvasAdaption : VokComponent {
    void OnInitialize() override { UpdateScale(); }
    void UpdateScale();
    void SetIsLandscape(bool isLandscape);
    Ref<::Canvas> Canvas() const;
private:
    Ref<CanvasScaler> canvasScaler;
};

/// The interface is drawn for 1920 x 1080, on whatever screen.
struct AdaptionModule : Object {
    static Ref<AdaptionModule> Create(Ref<Camera> rootCamera, Ref<Canvas> rootCanvas);
    void Init(Ref<Camera> rootCamera, Ref<Canvas> rootCanvas);
    Ref<Camera> RootCamera() const { return cameraAdaption->Camera(); }
    Ref<Canvas> RootCanvas() const { return canvasAdaption->Canvas(); }
    void SetIsLandscape(bool isLandscape);
    Ref<CameraAdaption> cameraAdaption;
    Ref<CanvasAdaption> canvasAdaption;
};

/// Keeps a panel away from notches and round corners, or pushes it out below them.
struct AdaptionSafeArea : BaseObject {
    void OnAwake() override;
    void OnEnable() override;
    Ref<RectTransform> rectTransform;
    bool neutralizeSafeArea_I = false;
};
