/*
 * Fits an interface drawn for 1920 x 1080 to the screen. AdaptionModule binds one component to the
 * root camera's entity and one to the root canvas's, and passes changes of orientation on to both.
 * AdaptionSafeArea works by itself and reads the screen whenever its panel is enabled.
 */
#include "frame/AdaptionModule.h"
#include "frame/Visitor.h"
#include "frame/VokSetting.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "resources/Device.h"
#include "ui/Canvas.h"
#include "ui/LogicManager.h"

DESCRIBE(AdaptionSafeArea, BaseObject, (rectTransform), neutralizeSafeArea_I);

// The max keeps a height of 0 from dividing by zero.
static float Aspect() { return float(Screen::Width()) / float(std::max(1, Screen::Height())); }
static bool StartsLandscape() {
    auto settings = Visitor::Settings();
    return !settings || settings->isLandscape;
}

void CameraAdaption::OnInitialize() {
    _camera = GetComponent<::Camera>();
    SetUseLandscape(StartsLandscape());
}
// Half the visible height in units of 100 pixels, chosen so that 1920 pixels fill the width: 2400
// x 1080 gives 1920 / 4.444 = 432, so 4.32.
void CameraAdaption::AdaptByLandscape() { _camera->orthographicSize = 1920 / (2 * Aspect()) * 0.01f; }
void CameraAdaption::AdaptByPortrait() { _camera->orthographicSize = 1080 * 0.5f * 0.01f; }

void CanvasAdaption::UpdateScale() {
    canvasScaler = GetComponent<CanvasScaler>();
    SetIsLandscape(StartsLandscape());
}
void CanvasAdaption::SetIsLandscape(bool) {
    canvasScaler->reference = {1920, 1080};
    canvasScaler->match = -1;    // 0.2 below 16:9, else 1, also after the window was resized
}
Ref<Canvas> CanvasAdaption::Canvas() const { return GetComponent<::Canvas>(); }

Ref<AdaptionModule> AdaptionModule::Create(Ref<Camera> rootCamera, Ref<Canvas> rootCanvas) {
    auto module = New<AdaptionModule>();
    module->Init(rootCamera, rootCanvas);
    return module;
}
void AdaptionModule::Init(Ref<Camera> rootCamera, Ref<Canvas> rootCanvas) {
    cameraAdaption = New<CameraAdaption>();
    Visitor::Logic->BindAsset(cameraAdaption, rootCamera->entity);
    canvasAdaption = New<CanvasAdaption>();
    Visitor::Logic->BindAsset(canvasAdaption, rootCanvas->entity);
}
void AdaptionModule::SetIsLandscape(bool isLandscape) {
    cameraAdaption->SetUseLandscape(isLandscape);
    canvasAdaption->SetIsLandscape(isLandscape);
}

void AdaptionSafeArea::OnAwake() {
    BaseObject::OnAwake();
    if (!rectTransform) rectTransform = GetComponent<RectTransform>();
}
void AdaptionSafeArea::OnEnable() {
    BaseObject::OnEnable();
    const float width = float(Screen::Width()), height = float(Screen::Height());
    const Rect area = Screen::SafeArea();
    // Half of each margin is used: a safe area 2200 wide from x = 100 on a width of 2400 gives
    // left 50 and right 0.
    float left = area.x * 0.5f, right = (width - area.width - area.x) * 0.5f, top = 0, bottom = 0;
    if (Device::Orientation() == DeviceOrientation::LandscapeLeft) right *= 0.5f;    // the notch lies on the other side
    else if (Device::Orientation() == DeviceOrientation::LandscapeRight) left *= 0.5f;
    // Upright and square screens keep clear at top and bottom only.
    if (width <= height) {
        top = (height - area.height - area.y) * 0.5f;
        bottom = area.y * 0.5f;
        left = right = 0;
    }
    // Inward means negative for OffsetMax and positive for OffsetMin; a side of -1 turns both
    // outward by the same amounts.
    const float side = neutralizeSafeArea_I ? -1.0f : 1.0f;
    rectTransform->OffsetMax(Vector2(-right, -top) * side);
    rectTransform->OffsetMin(Vector2(left, bottom) * side);
}
