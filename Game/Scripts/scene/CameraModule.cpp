/*
 * Keeps the scene's cameras and converts points between screen pixels, the ground at height 0 and
 * the interface canvas. Cameras are looked up on first need and then kept. The town's control
 * registers itself through SetCameraControl, and requests about tilt, distance and focus go on to
 * it or to TumbroSceneInput. The fraction between near and far lives in this module and is shared
 * with that control; the bubbles react to it only when OnZoomEndAction runs, so that has to follow
 * a change of the fraction.
 */
#include "scene/CameraModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/AdaptionModule.h"
#include "graphics/Screen.h"
#include "scene/CameraMoveControl.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/JumpTo.h"
#include "town/build/ui/BubbleFadeController.h"
#include "town/grid/CellLayout.h"
#include "town/grid/GridSystem.h"
#include "tweens/VokTweenPro.h"
#include "ui/UIExtensionModule.h"

SUPPLY(CameraModule);
static const Supply<Camera> uiCamera([] { return ModuleControl::CameraModule->UICamera(); });

// ---- cameras

void CameraModule::SetMainCamera(const Ref<Camera>& camera, const Ref<::CameraBrain>& brain) {
    // A null camera makes MainCamera() fall back to Camera::Main(), while a null brain keeps the
    // one found before.
    _MainCamera = camera;
    if (brain) cameraBrain = brain;
}
Ref<Entity> CameraModule::MainCameraTransform() const {
    if (auto camera = MainCamera()) return camera->entity;
    LogError("MainCamera is null, please check the camera setup.");
    return nullptr;
}
Ref<Camera> CameraModule::UICamera() {
    // Without a camera of its own the interface borrows the main one. The borrowed reference is
    // kept, so a later SetMainCamera doesn't change it; SetUICamera does.
    if (!_UICamera) _UICamera = MainCamera();
    return _UICamera;
}
Ref<Camera> CameraModule::BlureCamer() {
    // The search by name runs only while nothing is kept yet; until the object exists the answer
    // stays null.
    if (auto object = blureCamer ? nullptr : Scene::Find("TopUICamera")) blureCamer = object->GetComponent<Camera>();
    return blureCamer;
}
Ref<::CameraBrain> CameraModule::CameraBrain() {
    if (auto camera = cameraBrain ? nullptr : MainCamera()) cameraBrain = camera->GetComponent<::CameraBrain>();
    return cameraBrain;
}
Ref<Canvas> CameraModule::GetCanvas() const { return Visitor::Adaption->RootCanvas(); }
LensMode CameraModule::GetCameraMode() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->CameraMode; }

// ---- the town's camera

void CameraModule::SetCameraControl(const Ref<CameraMoveControl>& control) {
    // Null is how a destroyed control signs off: the reference goes and there is nothing to listen
    // to.
    cameraMoveControl = control;
    if (control) control->AddOnZoomEndAction({this, &CameraModule::OnZoomEndAction});    // each town has its own
}
bool CameraModule::IsFocusing() const { return cameraMoveControl && cameraMoveControl->IsFocusing(); }
void CameraModule::SetEXCamerRotate() { cameraMoveControl->InItRotate(); }
void CameraModule::SetEXCamerDistance() { cameraMoveControl->CheckDistance(); }
void CameraModule::ResetCameraParam(bool resetDistance) {
    if (cameraMoveControl) cameraMoveControl->ResetCameraParam(resetDistance);
}
// Reads the control held by TumbroSceneInput, not the one registered here, so that instance must
// exist.
float CameraModule::GetCameraDistance() const { return TumbroSceneInput::Instance()->cameraMoveControl->GetCameraDistance(); }
void CameraModule::FocusToPoint(Vector3 point, bool useTween) {
    TumbroSceneInput::Instance()->FocusToPoint(point, useTween, {}, true);
}
void CameraModule::SetMainCameraToThePoint() {
    if (!TumbroSceneInput::Instance()) return;
    // The middle of the picture, (960, 540) on 1920 by 1080, is cast onto the ground, and that
    // place becomes the target.
    JumpTo::Point(ScreenToWorldPoint(Vector2(float(Screen::Width() / 2), float(Screen::Height() / 2))), false);
}
Vector3 CameraModule::GetAutoMoveToPosition(const Entity& target, int pointX, int pointY, int xSize, int ySize) const {
    return GridSystem::Layout(BuildingType::SceneObject)
        ->GetAutoMoveToPosition(target, float(pointX), float(pointY), Vector2(float(xSize), float(ySize)));
}

// ---- points

Vector3 CameraModule::ScreenToWorldPoint(Vector2 screen) {
    const auto toGround = [](const Ray& ray) { return ray.Meets(Vector3(0), Vector3(0, 1, 0)); };
    const Ray ray = MainCamera()->ScreenRay(screen);
    const auto distance = toGround(ray);
    // What lies far beyond the picture's middle is next to the horizon: there a pixel would be half the sea
    const float reach =
        cameraMoveControl
            ? 3 * toGround(MainCamera()->ScreenRay(Screen::Size() / 2.0f)).value_or(cameraMoveControl->CameraDistance())
            : std::numeric_limits<float>::max();
    // A ray that misses, meets the ground behind the camera or meets it beyond reach leaves the
    // last hit untouched, so a drag across the sky stands still instead of leaping. If the middle
    // ray meets the ground at 100, reach is 300, and a pixel whose ray needs 350 returns the
    // previous point. Before the first hit that is the origin.
    if (distance && *distance > 0 && *distance < reach) _lastHitPoint = ray.At(*distance);
    return _lastHitPoint;
}
Vector3 CameraModule::WorldToScreenPoint(Vector3 world) {
    // In Camera mode the world point comes back as it is, z included; only the other modes give
    // pixels with z = 0.
    if (UIExtensionModule->GetRenderMode() == CanvasMode::Camera) return world;
    return Vector3(Vector2(MainCamera()->WorldToScreen(world)), 0);
}
Vector3 CameraModule::ScreenToUIPoint(Vector2 screen) {
    if (UIExtensionModule->GetRenderMode() != CanvasMode::Camera) return Vector3(screen, 0);
    const auto corners = GetCanvas()->entity->rect->WorldCorners();
    // Two directions from one corner span the canvas, and their cross product is its normal. A
    // canvas without width or height gives a zero vector, which can't be normalized, hence the
    // early return.
    const Vector3 across = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    if (glm::length(across) == 0) return Vector3(0);
    const auto camera = WindowManager::TestBlur && UIExtensionModule->IsUseTopUICamer() ? BlureCamer() : UICamera();
    const Ray ray = camera->ScreenRay(screen);
    const auto distance = ray.Meets(corners[0], glm::normalize(across));
    return distance && *distance > 0 ? ray.At(*distance) : Vector3(0);
}
Vector3 CameraModule::GetUILocalPoint(const Ref<Entity>& trigger, Vector2 pointer) {
    const auto mode = UIExtensionModule->GetRenderMode();
    if (mode == CanvasMode::World) return Vector3(pointer, 0);
    // Measured in the rectangle of the trigger's parent, so the trigger needs one. A pointer that
    // doesn't meet it gives zero.
    const auto point = RectTool::ToLocal(trigger->Parent()->rect, pointer, mode == CanvasMode::Camera ? UICamera() : nullptr);
    return Vector3(point.value_or(Vector2(0)), 0);
}
Vector3 CameraModule::WorldToCanvasPoint(Vector3 world) {
    const Vector2 screen(UICamera()->WorldToScreen(world));
    if (UIExtensionModule->GetRenderMode() != CanvasMode::Camera) return Vector3(screen, 0);
    // The world point goes to pixels first and from there onto the canvas, with the same camera
    // both ways, or the two steps wouldn't match.
    return RectTool::ToWorld(UIExtensionModule->GetRootCanvasRectTrans(), screen, UICamera()).value_or(Vector3(0));
}
Vector3 CameraModule::WorldToCanvasPoint(const Ref<RectTransform>& rect, Vector3 world) {
    return RectTool::ToWorld(rect, Vector2(UICamera()->WorldToScreen(world)), UICamera()).value_or(Vector3(0));
}
Vector3 CameraModule::GetCellObjectScreenFarmPoint(const CellObject& cellObject) const {
    // Still a point of the world, 1.5 units above the object, and not pixels.
    return cellObject.entity->Position() + Vector3(0, 1.5f, 0);
}

Ref<RenderTarget> CameraModule::ResizeRenderTexture(RTTag tag, int widthSize, int heightSize) {
    // A width of -1 alone selects the whole screen; the height is then ignored.
    const Point2D size = widthSize == -1 ? Point2D{Screen::Width(), Screen::Height()} : Point2D{widthSize, heightSize};
    auto& picture = renderTextureDic[tag];
    if (!picture || size != tempScreenSize) {
        tempScreenSize = size;
        picture = New<RenderTarget>(size.x, size.y);
    }
    return picture;
}
Ref<Entity> CameraModule::CreateScreenButtonPoint(Vector3 point, const Ref<Entity>& parent) {
    screenButtonPointGo = New<Entity>(Format("buttonPoint({0})", point), parent);
    screenButtonPointGo->Position(point);
    return screenButtonPointGo;
}

// ---- bubbles

void CameraModule::AddBubbleFadeController(const Ref<BubbleFadeController>& controller) { bubbleFadeControllers.Add(controller); }
void CameraModule::RemoveBubbleFadeController(const Ref<BubbleFadeController>& controller) {
    bubbleFadeControllers.Remove(controller);
}
void CameraModule::OnZoomEndAction() {
    const bool isFading = IsBubbleFade();
    // Walks a copy, so a controller that is added or removed meanwhile doesn't disturb the loop.
    for (auto& controller : List(bubbleFadeControllers)) {
        auto group = controller->CcanvasGroup();
        // Clicks change at once, while the alpha takes bubbleFadeDuration. With a bubbleFadeParam
        // of 0.3, a fraction of 0.1 hides the bubbles and 0.7 shows them.
        group->interactable = group->blocksRaycasts = !isFading;
        // Starts from the present alpha, so a fade turned round halfway doesn't jump.
        VokTweenPro::To(controller->entity, bubbleFadeDuration, group->alpha, isFading ? 0.0f : 1.0f,
            {group, [group = group.Get()](float alpha) { group->alpha = alpha; }}, TweenClassType::floatTween);
    }
}
