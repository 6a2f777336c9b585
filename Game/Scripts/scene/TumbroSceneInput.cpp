#include "scene/TumbroSceneInput.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "flow/BehaviorTreeUtils.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "physics/Physics.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "town/build/BuildPickUpTips.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Canvas.h"
#include "ui/TopMiddleMessage.h"
#include "ui/VokWindow.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "units/TumbroRole.h"
#include "units/UnitModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(TumbroSceneInput, BaseObject, (cameraMoveControl), (groundObjectMap), (tumbroRole), (mainScene), clickAnimationCurve, TriggerPickUpAndStartMove);

constexpr float LongPressDelay = 0.2f, PickUpTime = 0.3f, ClickTime = 0.5f, TwoFingerWindow = 0.1f;     // seconds
constexpr float Stillness = 1, ClickDistance = 5, EdgeBand = 100;                                       // pixels
constexpr float EdgeSpeed = 30;                                                                         // world units a second

static PerGame<Ref<TumbroSceneInput>> instance;
Ref<TumbroSceneInput> TumbroSceneInput::Instance() { return instance ? instance.Get() : nullptr; }

// ---- its life

void TumbroSceneInput::OnAwake() {
    BaseObject::OnAwake();
    instance = this;
    cellViewSystem = New<CellViewSystem>();
    if (!cameraMoveControl) cameraMoveControl = FindInScene<::CameraMoveControl>(true);
    if (!groundObjectMap) groundObjectMap = FindInScene<::GroundObjectMap>(true);
    if (!mainScene && groundObjectMap) mainScene = groundObjectMap->entity->Root();
    SetPickUp(nullptr);
}
void TumbroSceneInput::OnEnable() {
    BaseObject::OnEnable();
    if (!Visitor::IsReady()) return;
    auto& events = InputControlModule->InputControlEvent;
    Listen(events, InputControlEventName::PickUpBuildingMoveEnd, {this, &TumbroSceneInput::PutDownPicked});
    Listen(events, InputControlEventName::RecyclePickUpBuilding, {this, &TumbroSceneInput::RecyclePicked});
    Listen(events, InputControlEventName::CancelPickUpBuilding, {this, &TumbroSceneInput::CancelPicked});
    Listen(events, InputControlEventName::PickUpBuildingChanged, {this, &TumbroSceneInput::HideTumbroRole});
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, {this, &TumbroSceneInput::HideTumbroRole});
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnStartPlaying, {this, &TumbroSceneInput::OnStartPlaying});
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, {this, &TumbroSceneInput::HideTumbroRole});
}
void TumbroSceneInput::OnDestroy() {
    BaseObject::OnDestroy();
    if (instance.Get().Get() == this) instance = nullptr;
}

void TumbroSceneInput::SetMainSceneActive(bool isActive, Action<> onEnd) {
    onSceneLoadingEnd = onEnd;
    mainScene->SetActive(isActive);
    isSceneInputEnabled = isActive;
    Log("场景输入状态设置为: {0}", isActive ? "启用" : "禁用");
}
void TumbroSceneInput::OnStartPlaying() { std::exchange(onSceneLoadingEnd, {})(); }

void TumbroSceneInput::OnApplicationFocus(bool hasFocus) {
    if (hasFocus) ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this] { _hasFocus = true; }});
    else _hasFocus = false;
}

void TumbroSceneInput::HideTumbroRole() {
    if (tumbroRole) tumbroRole->entity->SetActive(!PlayModule->IsPlayCGMode() && !InputControlModule->IsBuildingMode() && !InputControlModule->HasPickUpCellObject());
}

// ---- places

Vector2 TumbroSceneInput::GetScreenInputPosition() const { return Input::Touches().IsEmpty() ? Input::MousePosition() : Input::Touches()[0].position; }
Vector3 TumbroSceneInput::GetScenePlaceInputPosition() const { return CameraModule->ScreenToWorldPoint(GetScreenInputPosition()); }
Vector3 TumbroSceneInput::GetWorldPointByPlane(Vector2 screenPoint) const {
    return CameraModule->ScreenToWorldPoint(HasMoveingCellObject() ? screenPoint + moveInputOffset : screenPoint);
}
Point2D TumbroSceneInput::GroundCell(Vector2 point) const {
    const Vector3 place = SceneBuildModule->WorldPositionToPoint(BuildingType::GroundObject, GetWorldPointByPlane(point));
    return {ToInt(place.x), ToInt(place.y)};
}
void TumbroSceneInput::FocusToObject(const Ref<CellObject>& object, Action<> onComplete, bool useScreenEffect) {
    Vector3 place = object->entity->Position();
    if (BuildingObjectSceneInfoCfg::Instance()->IsFarm(object->buildingObjectId)) place.z -= 1.5f * SceneBuildModule->cellSize.y;      // its neighbours stay above the seeds
    cameraMoveControl->Focus(place, true, onComplete, useScreenEffect);
}
void TumbroSceneInput::FocusToPoint(Vector3 point, bool useTween, Action<> onComplete, bool useScreenEffect) {
    cameraMoveControl->Focus(point, useTween, onComplete, useScreenEffect);
}
bool TumbroSceneInput::JumpToBuildingObject(const Ref<CellObject>& object, bool isJumpTo, Action<> onJumpComplete, bool useScreenEffect) {
    return cellViewSystem->JumpToBuildingObject(object, isJumpTo ? JumpingType::CloseAndJumpTo : JumpingType::CheckCloseJump, isJumpTo, onJumpComplete, useScreenEffect);
}
void TumbroSceneInput::CloseSelectView() {
    if (cellViewSystem->HasCellView()) cellViewSystem->Close();
    UnitModule->ClearSelectedSceneUnit();
}
bool TumbroSceneInput::IsInLandscapingArea(Vector2 screenPoint) const { return InputControlModule->IsInLandscapingArea(screenPoint); }
static const bool isParentOfTrees = (BehaviorTreeUtils::defaultParent = []() -> Ref<Entity> {
    auto town = TumbroSceneInput::Instance();
    return town ? town->DefaultScenUnitBehaviorTreeParent() : nullptr;
}, true);
Ref<Entity> TumbroSceneInput::DefaultScenUnitBehaviorTreeParent() {
    if (!_defaultScenUnitBehaviorTreeParent) _defaultScenUnitBehaviorTreeParent = New<Entity>("DefaultScenUnitBTs", entity->Parent());
    return _defaultScenUnitBehaviorTreeParent;
}

// ---- each frame

static bool HasModalWindow() {
    auto top = As<VokWindow>(Visitor::Window->TopWindow());
    return top && top->IsModal();
}

void TumbroSceneInput::CheckUI() {
    const auto& touches = Input::Touches();
    isUIDown = isUIDown || (touches.IsEmpty() ? HasModalWindow() || UIRaycast::IsOver(Input::MousePosition()) : touches.Any([](auto& touch) { return UIRaycast::IsOver(touch.position); }));
    if (!isUIDown) return;
    const auto hits = UIRaycast::All(GetScreenInputPosition());
    if (hits.Count() == 1 && hits[0].object->tag == "NotBlockRaycast") isUIDown = false;       // it lets the press through
}

bool TumbroSceneInput::Swallows() {
    if (!isUIDown && !HasModalWindow()) return false;
    const auto& touches = Input::Touches();
    if ((!touches.IsEmpty() && touches[0].phase == TouchPhase::Ended) || Input::MouseWentUp(0)) isUIDown = false;
    else if (isUIDown) return true;
    InputControlModule->CheckCancelUseing();
    return true;
}

/// The end of a press may have come while the town did not listen: behind a window, or in a story.
void TumbroSceneInput::ForgetPress() {
    isUIDown = false;
    if (onPointMoving) PressUp();
    LetGo();
    if (InputControlModule->IsHarvestSequence()) InputControlModule->SetIsHarvestSequence(false);
    if (std::exchange(lastPointCount, 0) > 0) EndCameraActions();
}
static bool IsPressed() {
    for (int button : {0, 1}) if (Input::MouseWentDown(button) || Input::MouseIsDown(button) || Input::MouseWentUp(button)) return true;
    return !Input::Touches().IsEmpty();
}

void TumbroSceneInput::Update() {
    if (!IsPressed()) ForgetPress();
    if (!isSceneInputEnabled || PlayModule->NotCanControl()) return;
    const auto& touches = Input::Touches();
    if (!isUIDown && (Input::MouseWentDown(0) || Input::MouseWentDown(1) || (!touches.IsEmpty() && touches[0].phase == TouchPhase::Began))) CheckUI();
    const bool carries = HasMoveingCellObject() || (InputControlModule->HasUseingGroundObject() && isDowning && !isDragGround) || InputControlModule->IsHarvest()
        || InputControlModule->IsWatering() || InputControlModule->HasUseingFarmItem();
    if (carries && (Input::MouseIsDown(0) || !touches.IsEmpty())) MoveAtEdge();
    if (Swallows()) return;
    HandleTouches(touches);
    if (touches.IsEmpty()) HandleMouse();
    if (isStrokeWaiting && Frame::unscaledTime - startClickTime > TwoFingerWindow) Stroke(startClickPos);
    if (isDowning && Frame::unscaledTime - startClickTime > LongPressDelay) CheckLongPress(isTouches && !touches.IsEmpty() ? touches[0].position : Input::MousePosition());
}

void TumbroSceneInput::EndCameraActions() {
    cameraMoveControl->EndZoom();
    cameraMoveControl->EndRotate();
}

void TumbroSceneInput::HandleTouches(const List<Touch>& touches) {
    if (touches.IsEmpty()) return;
    const Touch& first = touches[0];
    if (touches.Count() > 1) {
        if (isDowning) LetGo();                              // one finger alone holds, paints and taps
        HandleTwoFingers(first, touches[1]);
        lastPointCount = touches.Count();
        return;
    }
    if ((first.phase == TouchPhase::Began || lastPointCount == 0) && !PressDown(first.position)) return;
    if (std::exchange(lastPointCount, 1) > 1) cameraMoveControl->OnPointDown(first.position);       // it may be another finger, elsewhere
    if (first.phase == TouchPhase::Began) {
        isTouches = true;
        StartPress(first.position);
    } else if (first.phase == TouchPhase::Moved) Move(first.position);
    else if (first.phase == TouchPhase::Ended) {
        PressUp();
        EndPress(first.position);
    }
}

void TumbroSceneInput::HandleTwoFingers(const Touch& a, const Touch& b) {
    const Vector2 middle = (a.position + b.position) / 2.0f;
    const float distance = glm::distance(a.position, b.position);
    const auto& action = cameraMoveControl->cameraActionType;
    if (lastPointCount != Input::Touches().Count()) {                                       // one of the two is new
        lastTouchPoint0 = a.position;
        lastTouchPoint1 = b.position;
        zoomTouchDistance = rotateTouchDistance = 0;
        if (action == CameraActionType::Zoom) cameraMoveControl->StartZoomByTouch(middle, distance);
        else if (action == CameraActionType::Rotate) cameraMoveControl->OnRotatePointDown(middle);
        return;
    }
    if (a.phase != TouchPhase::Moved && b.phase != TouchPhase::Moved) return;
    if (action == CameraActionType::None || action == CameraActionType::Move) {
        if (zoomTouchDistance == 0 && rotateTouchDistance == 0) startCheckTouchViewTime = Frame::unscaledTime;
        if (Frame::unscaledTime < startCheckTouchViewTime + TwoFingerWindow) {              // do they part, or travel together?
            zoomTouchDistance += distance - glm::distance(lastTouchPoint0, lastTouchPoint1);
            rotateTouchDistance += glm::distance(middle, (lastTouchPoint0 + lastTouchPoint1) / 2.0f);
            lastTouchPoint0 = a.position;
            lastTouchPoint1 = b.position;
            return;
        }
        if (std::abs(rotateTouchDistance) < std::abs(zoomTouchDistance)) {
            CloseSelectView();
            cameraMoveControl->StartZoomByTouch(middle, distance);
        } else cameraMoveControl->OnRotatePointDown(middle);
    }
    if (action == CameraActionType::Zoom) cameraMoveControl->ZoomByTouch(a.position, b.position);
    else cameraMoveControl->OnRotatePointMove(middle);
}

void TumbroSceneInput::HandleMouse() {
    const Vector2 mouse = Input::MousePosition();
    if (Input::MouseWentDown(0)) {
        if (!PressDown(mouse)) return;
        isTouches = false;
        lastMousePosition = mouse;
        StartPress(mouse);
    }
    if (Input::MouseIsDown(0) && glm::distance(mouse, lastMousePosition) >= 1e-5f) {
        lastMousePosition = mouse;
        Move(mouse);
    }
    if (Input::MouseWentUp(0)) {
        PressUp();
        EndPress(mouse);
    }
    const auto& action = cameraMoveControl->cameraActionType;
    const bool isIdle = action == CameraActionType::None || action == CameraActionType::Move;               // the press may have begun behind a window
    if (Input::MouseWentDown(1) || (Input::MouseIsDown(1) && isIdle)) cameraMoveControl->OnRotatePointDown(mouse);
    if (Input::MouseIsDown(1)) cameraMoveControl->OnRotatePointMove(mouse);
    else cameraMoveControl->EndRotate();

    const float wheel = Input::Wheel();
    const Vector2 screen = Screen::Size();
    if (wheel == 0 || !_hasFocus) cameraMoveControl->EndZoom();
    else if (mouse.x > 0 && mouse.y > 0 && mouse.x < screen.x && mouse.y < screen.y && !UIRaycast::IsOver(mouse)) {
        if (cellViewSystem->HasCellView()) cellViewSystem->Close();
        else cameraMoveControl->StartZoom(mouse, 3 * std::clamp(wheel, -1.0f, 1.0f));
    }
}

// ---- a press and its end

bool TumbroSceneInput::PressDown(Vector2 point) {
    if (isUIDown) return false;
    cameraMoveControl->OnPointDown(point);
    onPointMoving = true;
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::OnPointerDown);
    return true;
}

void TumbroSceneInput::StartPress(Vector2 point) {
    startClickPos = point;
    startClickTime = Frame::unscaledTime;
    lastMovePoint = GroundCell(point);
    isDowning = true;
    if (InputControlModule->IsQuickPlace() || InputControlModule->IsQuickRecycleMode()) isStrokeWaiting = true;
    else if (InputControlModule->IsLandscaping()) isInLandscapingArea = IsInLandscapingArea(point);
    else if (InputControlModule->IsCanPickUp()) {
        if (HasPickUpBuilding()) {
            // What is in the hand can be taken hold of wherever it shows, also among other houses
            if (CheckCellObjectInput(point).Any([](auto& unit) { return ModuleControl::InputControlModule->pickUpCellObjects.Contains(unit->CellObjectSelf()); })) MoveBuildStart();
        } else if (InputControlModule->HasUseingGroundObject()) {
            const Point2D cell = GroundCell(point);
            isDragGround = SceneBuildModule->IsMapOutOrObstacle(cell) || InputControlModule->IsTargetGround(groundObjectMap->GetGroundObjectId(), groundObjectMap->GetGroundObjectSaveDataByPoint(cell));
        }
    }
    InputControlModule->OnPointDown(point);
}

/// A stroke places or takes away from its first point on, once it is clear that no second finger comes.
void TumbroSceneInput::Stroke(Vector2 point) {
    const auto reach = [this](Vector2 place) {
        const Vector3 ground = GetWorldPointByPlane(place);
        InputControlModule->IsQuickPlace() ? InputControlModule->TryQuickPlace(ground) : InputControlModule->TryQuickRecycle(ground);
    };
    if (std::exchange(isStrokeWaiting, false)) reach(startClickPos);
    if (point != startClickPos) reach(point);
}

void TumbroSceneInput::PressUp() {
    if (isUIDown) return;
    onPointMoving = false;
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::OnPointerUp);
}

/// What the press was about is over, though the finger may still be down: from now on it only leads the view.
void TumbroSceneInput::LetGo() {
    if (HasMoveingCellObject()) SetMoveing(nullptr);
    InputControlModule->CheckCancelUseing();
    isDowning = isStrokeWaiting = false;
    if (std::exchange(isLongDowning, false)) OnLongDowningEnd();
}

void TumbroSceneInput::EndPress(Vector2 point) {
    if (isStrokeWaiting) Stroke(point);
    const bool isTap = isDowning && Frame::unscaledTime - startClickTime < ClickTime && glm::distance(point, startClickPos) < ClickDistance;
    const bool isStroke = isDowning && !isDragGround;        // also one that never left its first cell
    LetGo();
    if (InputControlModule->HasUseingGroundObject()) {
        if (!isTap && !isStroke) return;
        const string ground = groundObjectMap->GetGroundObjectId();
        const Point2D cell = GroundCell(point);
        InputControlModule->CheckFillGroundObject(cell, ground);
        if (isTap && groundObjectMap->GetShowGroundId(cell) != ground) TopMiddleMessage::Show("这里画不了。");
    } else if (isTap) OnClick(point);
}

/// False when there is nothing to do but to lead the view.
bool TumbroSceneInput::UseMove(Vector2 point) {
    if (!isDowning) return false;
    if (InputControlModule->HasUseingGroundObject() && !isDragGround) PaintTo(point);
    else if (InputControlModule->IsQuickPlace() || InputControlModule->IsQuickRecycleMode()) Stroke(point);
    else if (InputControlModule->IsLandscaping() && isInLandscapingArea) InputControlModule->CheckLandscapingSelectionMove(Vector3(point, 0));
    else if (HasMoveingCellObject()) MoveBuilding(point);
    else return false;
    return true;
}
void TumbroSceneInput::Move(Vector2 point) {
    if (UseMove(point)) cameraMoveControl->OnPointPass(point);
    else cameraMoveControl->OnPointMove(point);
    auto& ring = InputControlModule->buildPickUpTips;
    if (ring && ring->TipsTarget() && glm::distance(point, startClickPos) > Stillness) OnLongDowningEnd();
    CloseSelectView();
}

void TumbroSceneInput::MoveAtEdge() {
    const Vector2 point = GetScreenInputPosition(), screen = Screen::Size();
    auto along = [](float at, float length) { return at < EdgeBand ? -(EdgeBand - at) : at > length - EdgeBand ? at - (length - EdgeBand) : 0.0f; };
    const Vector3 way = Vector3(along(point.x, screen.x), 0, along(point.y, screen.y)) * (EdgeSpeed * Frame::deltaTime / EdgeBand);
    if (way == Vector3(0)) return;
    cameraMoveControl->AddMoveOffset(way);
    if (HasMoveingCellObject()) MoveBuilding(point);
    else if (InputControlModule->HasUseingGroundObject()) PaintTo(point);
}

void TumbroSceneInput::PaintTo(Vector2 point) {
    const Point2D end = GroundCell(point);
    if (end == lastMovePoint) return;
    Point2D cell = lastMovePoint;
    lastMovePoint = end;
    auto step = [](int& from, int to) { from += (to > from) - (to < from); };
    for (;; step(cell.x, end.x), step(cell.y, end.y)) {
        InputControlModule->CheckFillGroundObject(cell, groundObjectMap->GetGroundObjectId());
        if (cell == end) break;
    }
}

// ---- held still

void TumbroSceneInput::CheckLongPress(Vector2 point) {
    if (cellViewSystem->HasCellView() || isLongDowning || glm::distance(point, startClickPos) >= Stillness) return;
    isLongDowning = true;
    StartLongPress(point);
}

void TumbroSceneInput::StartLongPress(Vector2 point) {
    if (!ObjectUnlockCfg::Instance()->GetData(UnlockId::BuildButton)->IsUnlocked()) {          // by the same rule as the button
        ObjectStateModule->ShowUnlockTips(UnlockId::BuildButton, "", "移动建筑物");
        return;
    }
    if (!InputControlModule->IsCanPickUp() || InputControlModule->HasUseingGroundObject() || InputControlModule->IsLandscaping()) return;
    const auto unit = CheckCellObject(point);
    const auto object = unit ? unit->CellObjectSelf() : nullptr;
    if (!object || object->buildingType == BuildingType::ObstacleObject) return;
    if (PlayerModule->IsNeedRenovate(object->GetUId())) return object->Renovate();
    if (HasPickUpBuilding() || InputControlModule->IsBuildingMode()) return;
    if (auto& ring = InputControlModule->buildPickUpTips) ring->StartLoading(object, PickUpTime, false);
    Invoke("TriggerPickUpAndStartMove", PickUpTime);
}

/// Meanwhile a window may have opened, or a story begun.
void TumbroSceneInput::TriggerPickUpAndStartMove() {
    if (!isSceneInputEnabled || PlayModule->NotCanControl() || HasModalWindow()) OnLongDowningEnd();
    else SetTriggerPickUpAndStartMove(nullptr);
}

void TumbroSceneInput::OnLongDowningEnd() {
    if (auto& ring = InputControlModule->buildPickUpTips) ring->StopLoading();
    CancelInvoke("TriggerPickUpAndStartMove");
}
