/*
 * Turns fingers and mouse into the town's gestures. Each frame Update takes the presses that the
 * UI doesn't own and leads a single finger through StartPress, Move and EndPress, while two
 * fingers go to the camera; after that it looks at the mouse and at the clocks of a waiting stroke
 * and a long press. While isDowning is set the press may act on the town, and after LetGo the
 * finger leads just the view. The wobble is how far a press may stray before it counts as a drag,
 * and it drops to 0 once it does.
 */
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
#include "progress/tutorial/UIGuideMask.h"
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

DESCRIBE(TumbroSceneInput, BaseObject, (cameraMoveControl), (groundObjectMap), (tumbroRole), (mainScene), clickAnimationCurve,
    TriggerPickUpAndStartMove);

constexpr float LongPressDelay = 0.2f, PickUpTime = 0.3f, ClickTime = 0.5f, TwoFingerWindow = 0.1f;    // seconds
constexpr float Stillness = 1, ClickDistance = 5, EdgeBand = 100;                                      // pixels
constexpr float EdgeSpeed = 30;                                                                        // world units a second

static PerGame<Ref<TumbroSceneInput>> instance;
// Empty before the town awakes and after it is destroyed, so callers have to expect null.
Ref<TumbroSceneInput> TumbroSceneInput::Instance() { return instance ? instance.Get() : nullptr; }

// ---- its life

void TumbroSceneInput::OnAwake() {
    BaseObject::OnAwake();
    instance = this;
    cellViewSystem = New<CellViewSystem>();
    if (!cameraMoveControl) cameraMoveControl = FindInScene<::CameraMoveControl>(true);
    if (!groundObjectMap) groundObjectMap = FindInScene<::GroundObjectMap>(true);
    // Needs the ground map, and so has to follow the search for it.
    if (!mainScene && groundObjectMap) mainScene = groundObjectMap->entity->Root();
    SetPickUp(nullptr);
}
void TumbroSceneInput::OnEnable() {
    BaseObject::OnEnable();
    // Too early, nothing is listened to at all, not even in part. The next OnEnable tries again.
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
    // A newer town may have awoken before this one goes, and it must keep its place.
    if (instance.Get().Get() == this) instance = nullptr;
}

// The action isn't run here but waits for OnStartPlaying. A second call before then replaces it.
void TumbroSceneInput::SetMainSceneActive(bool isActive, Action<> onEnd) {
    onSceneLoadingEnd = onEnd;
    mainScene->SetActive(isActive);
    isSceneInputEnabled = isActive;
    Log("场景输入状态设置为: {0}", isActive ? "启用" : "禁用");
}
// The action is taken out before it runs, so it runs once and may itself set the next one.
void TumbroSceneInput::OnStartPlaying() { std::exchange(onSceneLoadingEnd, {})(); }

void TumbroSceneInput::OnApplicationFocus(bool hasFocus) {
    // Focus counts again from the end of the frame that brings it back. Until then HandleMouse
    // ignores the wheel.
    if (hasFocus) ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this] { _hasFocus = true; }});
    else _hasFocus = false;
}

// Works the answer out afresh from all three conditions instead of switching back and forth, so
// the events that lead here may come in any order or twice.
void TumbroSceneInput::HideTumbroRole() {
    if (tumbroRole)
        tumbroRole->entity->SetActive(
            !PlayModule->IsPlayCGMode() && !InputControlModule->IsBuildingMode() && !InputControlModule->HasPickUpCellObject());
}

// ---- places

Vector2 TumbroSceneInput::GetScreenInputPosition() const {
    // The town's own presses come first, then those the UI owns, such as a finger that drags
    // something out of a menu. The mouse counts when there is no press at all.
    for (auto& presses : {Presses(), Input::Presses()})
        if (!presses.IsEmpty()) return presses[0].position;
    return Input::MousePosition();
}
Vector3 TumbroSceneInput::GetScenePlaceInputPosition() const {
    return CameraModule->ScreenToWorldPoint(GetScreenInputPosition());
}
Vector3 TumbroSceneInput::GetWorldPointByPlane(Vector2 screenPoint) const {
    // The grip belongs to a building being dragged. Painting and plain taps go by the finger
    // itself.
    return CameraModule->ScreenToWorldPoint(HasMoveingCellObject() ? screenPoint + moveInputOffset : screenPoint);
}
Point2D TumbroSceneInput::GroundCell(Vector2 point) const {
    const Vector3 place = SceneBuildModule->WorldPositionToPoint(BuildingType::GroundObject, GetWorldPointByPlane(point));
    return {ToInt(place.x), ToInt(place.y)};
}
/// The second half of a double click: the first has sent the view away, and what lies there now isn't meant.
bool TumbroSceneInput::IsSecondClick(Vector2 point) const {
    constexpr float Longest = 0.4f;
    // With a drag threshold of 10 pixels, the second click may land up to 50 pixels from the
    // first.
    const float fingertip = 5 * EventSystem::DragThreshold();
    return Frame::unscaledTime < flightTime + Longest && glm::distance(point, flightClickPos) < fingertip;
}
void TumbroSceneInput::FocusToObject(const Ref<CellObject>& object, Action<> onComplete, bool useScreenEffect) {
    // Place and time are noted for IsSecondClick, so that a second click during the flight isn't
    // taken for a tap on whatever has come under the finger.
    flightClickPos = GetScreenInputPosition();
    flightTime = Frame::unscaledTime;
    Vector3 place = object->entity->Position();
    if (BuildingObjectSceneInfoCfg::Instance()->IsFarm(object->buildingObjectId))
        place.z -= 1.5f * SceneBuildModule->cellSize.y;    // its neighbours stay above the seeds
    cameraMoveControl->Focus(place, true, onComplete, useScreenEffect);
}
void TumbroSceneInput::FocusToPoint(Vector3 point, bool useTween, Action<> onComplete, bool useScreenEffect) {
    cameraMoveControl->Focus(point, useTween, onComplete, useScreenEffect);
}
bool TumbroSceneInput::JumpToBuildingObject(
    const Ref<CellObject>& object, bool isJumpTo, Action<> onJumpComplete, bool useScreenEffect) {
    return cellViewSystem->JumpToBuildingObject(
        object, isJumpTo ? JumpingType::CloseAndJumpTo : JumpingType::CheckCloseJump, isJumpTo, onJumpComplete, useScreenEffect);
}
void TumbroSceneInput::CloseSelectView() {
    if (cellViewSystem->HasCellView()) cellViewSystem->Close();
    UnitModule->ClearSelectedSceneUnit();
}
bool TumbroSceneInput::IsInLandscapingArea(Vector2 screenPoint) const {
    return InputControlModule->IsInLandscapingArea(screenPoint);
}
// The value is of no use: the variable exists so that the hook is set at program start. The town
// is looked up when the hook is called, and without one it gives null.
static const bool isParentOfTrees = (BehaviorTreeUtils::defaultParent = []() -> Ref<Entity> {
    auto town = TumbroSceneInput::Instance();
    return town ? town->DefaultScenUnitBehaviorTreeParent() : nullptr;
}, true);
// Made on first use, beside this entity under the same parent, and kept for later calls.
Ref<Entity> TumbroSceneInput::DefaultScenUnitBehaviorTreeParent() {
    if (!_defaultScenUnitBehaviorTreeParent)
        _defaultScenUnitBehaviorTreeParent = New<Entity>("DefaultScenUnitBTs", entity->Parent());
    return _defaultScenUnitBehaviorTreeParent;
}

// ---- each frame

static bool HasModalWindow() {
    auto top = As<VokWindow>(Visitor::Window->TopWindow());
    return top && top->IsModal();
}

// Leaves out what the UI owns, so a finger that just works a button gives an empty list and the
// town treats it as no press.
List<Touch> TumbroSceneInput::Presses() {
    auto presses = Input::Presses().Where([](auto& press) { return !EventSystem::OwnsPress(press.fingerId); });
    for (auto& press : presses)    // a held mouse may leave the window, but what it carries stays in sight
        press.position = glm::clamp(press.position, Vector2(0), Screen::Size());
    return presses;
}

/// Seeds, sickle or can: drawn out of their panel, and swept over the fields.
static bool HoldsTool() {
    auto& hand = *ModuleControl::InputControlModule;
    return hand.IsHarvest() || hand.IsWatering() || hand.HasUseingFarmItem();
}

/// The end of a press may have come while the town did not listen: behind a window, or in a story.
void TumbroSceneInput::ForgetPress() {
    // This runs in each frame without a press. A press that ended properly has already cleared the
    // mark, so the pointer's end isn't announced twice.
    if (onPointMoving) PressUp();
    LetGo();
    if (std::exchange(lastPointCount, 0) > 0) EndCameraActions();
}

void TumbroSceneInput::Update() {
    // Asks for all presses, also those on the UI: the sequence ends when no finger is left
    // anywhere.
    if (InputControlModule->IsHarvestSequence() && Input::Presses().IsEmpty()) InputControlModule->SetIsHarvestSequence(false);
    const auto presses = Presses();
    // Stands before the check for blocked input, so a press is forgotten even while the town isn't
    // listening.
    if (presses.IsEmpty()) ForgetPress();
    if (!isSceneInputEnabled || PlayModule->NotCanControl()) return;
    const bool isPainting = InputControlModule->HasUseingGroundObject() && isDowning && !isDragGround;
    // A tool moves the view at the edge from the start, but a building or a brush does so only
    // once the press has become a drag. Otherwise holding still near the edge would already shift
    // the town.
    const bool carries = HoldsTool() || (wobble == 0 && (HasMoveingCellObject() || isPainting));
    // Relies on Ended and Canceled standing after the other phases in the enumeration.
    if (carries && !presses.IsEmpty() && presses[0].phase < TouchPhase::Ended) MoveAtEdge();
    if (HasModalWindow()) return InputControlModule->CheckCancelUseing();
    HandlePresses(presses);
    // A mouse press has a negative finger number. The condition also holds without any press, so
    // the wheel works while the mouse merely hovers.
    if (presses.All([](auto& press) { return press.fingerId < 0; })) HandleMouse();
    // A finger held still starts its stroke here after 0.1 seconds. Until then a second finger can
    // still turn the press into a camera gesture.
    if (isStrokeWaiting && Frame::unscaledTime - startClickTime > TwoFingerWindow) Stroke(startClickPos);
    if (isDowning && Frame::unscaledTime - startClickTime > LongPressDelay) CheckLongPress(GetScreenInputPosition());
}

void TumbroSceneInput::EndCameraActions() {
    cameraMoveControl->EndZoom();
    cameraMoveControl->EndRotate();
}

void TumbroSceneInput::HandlePresses(const List<Touch>& presses) {
    if (presses.IsEmpty()) return;
    if (presses.Count() > 1) {
        // Also ends a waiting stroke, so nothing is placed when two fingers come down one after
        // the other.
        if (isDowning || HoldsTool()) LetGo();    // one finger alone holds, sweeps, paints and taps
        HandleTwoFingers(presses);
        lastPointCount = presses.Count();
        return;
    }
    const Touch& press = presses[0];
    // A press whose beginning was missed, or one finger left of two, is announced here at most.
    // StartPress needs a real beginning, so such a finger can lead the view but not tap or carry.
    if (press.phase == TouchPhase::Began || lastPointCount == 0) PressDown(press.position);
    if (std::exchange(lastPointCount, 1) > 1)
        cameraMoveControl->OnPointDown(press.position);    // it may be another finger, elsewhere
    switch (press.phase) {
    case TouchPhase::Began:
        isSecondClick = IsSecondClick(press.position);
        // A mouse is steady and drags from the first pixel. A finger, or a second click, has to
        // travel the threshold first.
        wobble = press.fingerId < 0 && !isSecondClick ? 0 : EventSystem::DragThreshold();
        return StartPress(press.position);
    case TouchPhase::Moved: return Move(press.position);
    case TouchPhase::Stationary: return;
    // The end is announced before the tap or stroke is worked out. A cancelled press skips that
    // and just lets go.
    case TouchPhase::Ended: PressUp(); return EndPress(press.position);
    case TouchPhase::Canceled: PressUp(); return LetGo();
    }
}

void TumbroSceneInput::HandleTwoFingers(const List<Touch>& presses) {
    const Touch &a = presses[0], &b = presses[1];
    const Vector2 middle = (a.position + b.position) / 2.0f;
    const float distance = glm::distance(a.position, b.position);
    // A reference and not a copy, so the choice at the end sees a mode that was started a few
    // lines above it.
    const auto& action = cameraMoveControl->cameraActionType;
    // Measuring begins anew from the new fingers. A zoom or turn already going on is started again
    // from here, so the view doesn't jump.
    if (lastPointCount != presses.Count()) {    // one of the two is new
        lastTouchPoint0 = a.position;
        lastTouchPoint1 = b.position;
        zoomTouchDistance = rotateTouchDistance = 0;
        if (action == CameraActionType::Zoom) cameraMoveControl->StartZoomByTouch(middle, distance);
        else if (action == CameraActionType::Rotate) cameraMoveControl->OnRotatePointDown(middle);
        return;
    }
    if (a.phase != TouchPhase::Moved && b.phase != TouchPhase::Moved) return;
    if (action == CameraActionType::None || action == CameraActionType::Move) {
        // Both sums at 0 mean that the fingers have only now begun to move, and the deciding time
        // runs from here.
        if (zoomTouchDistance == 0 && rotateTouchDistance == 0) startCheckTouchViewTime = Frame::unscaledTime;
        if (Frame::unscaledTime < startCheckTouchViewTime + TwoFingerWindow) {    // do they part, or travel together?
            // The change in distance keeps its sign, so trembling cancels out, while the way of
            // the middle adds up. Fingers going from 200 to 230 pixels apart while their middle
            // moves 5 give 30 against 5: a zoom. A tie turns the view.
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
    constexpr int Right = -2;
    // The right button has its own press number, so a button held down on a UI control doesn't
    // tilt the town.
    const bool isTilting = Input::MouseIsDown(1) && !EventSystem::OwnsPress(Right);
    const auto& action = cameraMoveControl->cameraActionType;
    const bool isIdle =
        action == CameraActionType::None || action == CameraActionType::Move;    // the press may have begun behind a window
    if (isTilting && (Input::MouseWentDown(1) || isIdle)) cameraMoveControl->OnRotatePointDown(mouse);
    if (isTilting) cameraMoveControl->OnRotatePointMove(mouse);
    else cameraMoveControl->EndRotate();

    const float wheel = Input::Wheel();
    const Vector2 screen = Screen::Size();
    if (wheel == 0 || !_hasFocus) cameraMoveControl->EndZoom();
    else if (mouse.x > 0 && mouse.y > 0 && mouse.x < screen.x && mouse.y < screen.y && !UIRaycast::IsOver(mouse)) {
        // With a view open the wheel just closes it and doesn't zoom in the same frame.
        if (cellViewSystem->HasCellView()) cellViewSystem->Close();
        else cameraMoveControl->StartZoom(mouse, 3 * std::clamp(wheel, -1.0f, 1.0f));
    }
}

// ---- a press and its end

void TumbroSceneInput::PressDown(Vector2 point) {
    // Tells the camera and the listeners that a finger is down. PressUp is its counterpart, and
    // ForgetPress makes up for one that was missed.
    cameraMoveControl->OnPointDown(point);
    onPointMoving = true;
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::OnPointerDown);
}

void TumbroSceneInput::StartPress(Vector2 point) {
    startClickPos = point;
    startClickTime = Frame::unscaledTime;
    // Painting starts from this cell, though nothing is painted yet: the press may still turn into
    // a drag of the view or a gesture of two fingers.
    lastMovePoint = GroundCell(point);
    isDowning = true;
    // The stroke waits, because a second finger may follow within the next moment.
    if (InputControlModule->IsQuickPlace() || InputControlModule->IsQuickRecycleMode()) isStrokeWaiting = true;
    else if (InputControlModule->IsLandscaping()) isInLandscapingArea = IsInLandscapingArea(point);
    else if (InputControlModule->IsCanPickUp()) {
        if (HasPickUpBuilding()) {
            // What is in the hand can be taken hold of wherever it shows, also among other houses
            if (CheckCellObjectInput(point).Any([](auto& unit) {
                return ModuleControl::InputControlModule->pickUpCellObjects.Contains(unit->CellObjectSelf());
            }))
                MoveBuildStart();
        } else if (InputControlModule->HasUseingGroundObject()) {
            const Point2D cell = GroundCell(point);
            // Painting that begins off the map, on an obstacle or on ground that IsTargetGround
            // recognises drags the view instead. This is settled once for the whole press, so a
            // drag can't change its meaning halfway.
            isDragGround = SceneBuildModule->IsMapOutOrObstacle(cell) ||
                           InputControlModule->IsTargetGround(
                               groundObjectMap->GetGroundObjectId(), groundObjectMap->GetGroundObjectSaveDataByPoint(cell));
        }
    }
    InputControlModule->OnPointDown(point);
}

/// A stroke places or takes away from its first point on, once it is clear that no second finger comes.
void TumbroSceneInput::Stroke(Vector2 point) {
    const auto reach = [this](Vector2 place) {
        const Vector3 ground = GetWorldPointByPlane(place);
        InputControlModule->IsQuickPlace() ? InputControlModule->TryQuickPlace(ground)
                                           : InputControlModule->TryQuickRecycle(ground);
    };
    // The waiting mark is taken away on first use, so the starting point is handled once and later
    // calls add just the new point.
    if (std::exchange(isStrokeWaiting, false)) reach(startClickPos);
    if (point != startClickPos) reach(point);
}

void TumbroSceneInput::PressUp() {
    onPointMoving = false;
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::OnPointerUp);
}

/// What the press was about is over, though the finger may still be down: from now on it only leads the view.
void TumbroSceneInput::LetGo() {
    // Ends the movement but not the hold: the building stays picked up. Nothing here minds being
    // repeated, which matters because ForgetPress calls this in each idle frame.
    if (HasMoveingCellObject()) SetMoveing(nullptr);
    InputControlModule->CheckCancelUseing();
    isDowning = isStrokeWaiting = false;
    if (std::exchange(isLongDowning, false)) OnLongDowningEnd();
}

void TumbroSceneInput::EndPress(Vector2 point) {
    // A touch shorter than the waiting time has placed nothing so far, so its stroke is made up
    // for here.
    if (isStrokeWaiting) Stroke(point);
    // Both answers need isDowning and must be found before LetGo clears it. A tap lasts under 0.5
    // seconds and ends near its start: with a wobble of 12 within 12 pixels, with a mouse within
    // 5.
    const bool isTap = isDowning && Frame::unscaledTime - startClickTime < ClickTime &&
                       glm::distance(point, startClickPos) < std::max(ClickDistance, wobble);
    const bool isStroke = isDowning && !isDragGround;    // also one that never left its first cell
    LetGo();
    if (InputControlModule->HasUseingGroundObject()) {
        // A tap tries to paint even where a drag would have led the view.
        if (!isTap && !isStroke) return;
        const string ground = groundObjectMap->GetGroundObjectId();
        const Point2D cell = GroundCell(point);
        InputControlModule->CheckFillGroundObject(cell, ground);
        // Only a tap gets an answer when the cell doesn't show the chosen ground afterwards. A
        // stroke passes over such cells in silence.
        if (isTap && groundObjectMap->GetShowGroundId(cell) != ground) TopMiddleMessage::Show("这里画不了。");
    } else if (isTap && !isSecondClick) OnClick(point);
}

/// False when there is nothing to do but to lead the view.
bool TumbroSceneInput::UseMove(Vector2 point) {
    // After LetGo a finger that is still down ends here, and Move hands it to the camera.
    if (!isDowning) return false;
    if (InputControlModule->HasUseingGroundObject() && !isDragGround) PaintTo(point);
    else if (InputControlModule->IsQuickPlace() || InputControlModule->IsQuickRecycleMode()) Stroke(point);
    else if (InputControlModule->IsLandscaping() && isInLandscapingArea)
        InputControlModule->CheckLandscapingSelectionMove(Vector3(point, 0));
    else if (HasMoveingCellObject()) MoveBuilding(point);
    else return false;
    return true;
}
void TumbroSceneInput::Move(Vector2 point) {
    // With a tool in the hand the finger sweeps over the fields, so it must not drag the view
    // along. MoveAtEdge alone shifts it then.
    if (HoldsTool()) return;
    // Within the wobble, and while the press is used for something else, the camera learns the
    // position through OnPointPass instead of OnPointMove.
    if (isDowning && glm::distance(point, startClickPos) < wobble) return cameraMoveControl->OnPointPass(point);
    wobble = 0;    // now it draws
    if (UseMove(point)) cameraMoveControl->OnPointPass(point);
    else cameraMoveControl->OnPointMove(point);
    auto& ring = InputControlModule->buildPickUpTips;
    // Leaving the spot stops the ring and the timer behind it, so a drag of the view can't end
    // with a building in the hand.
    if (ring && ring->TipsTarget() && glm::distance(point, startClickPos) > Stillness) OnLongDowningEnd();
    CloseSelectView();
}

void TumbroSceneInput::MoveAtEdge() {
    const Vector2 point = GetScreenInputPosition(), screen = Screen::Size();
    // How deep the point lies in the band of 100 pixels, negative at the low side and 0 between
    // the bands. On a screen 1000 wide, 950 gives 50, which is half of full speed: 15 units a
    // second.
    auto along = [](float at, float length) {
        return at < EdgeBand ? -(EdgeBand - at) : at > length - EdgeBand ? at - (length - EdgeBand) : 0.0f;
    };
    const Vector3 way =
        Vector3(along(point.x, screen.x), 0, along(point.y, screen.y)) * (EdgeSpeed * Frame::deltaTime / EdgeBand);
    if (way == Vector3(0)) return;
    cameraMoveControl->AddMoveOffset(way);
    // The ground slides away under a finger that may be resting, and no Move comes for that, so
    // what it carries has to follow from here.
    if (HasMoveingCellObject()) MoveBuilding(point);
    else if (InputControlModule->HasUseingGroundObject()) PaintTo(point);
}

void TumbroSceneInput::PaintTo(Vector2 point) {
    const Point2D end = GroundCell(point);
    // Still in the same cell, so there is nothing to add.
    if (end == lastMovePoint) return;
    // Goes back to the last cell and fills the line to the new one, since a quick finger skips
    // cells. The steps run diagonally first, then straight: from 0,0 to 3,1 it fills 0,0, 1,1, 2,1
    // and 3,1. The first cell is included because StartPress merely notes it.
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
    if (cellViewSystem->HasCellView() || isLongDowning) return;
    // A finger may tremble as far as its wobble and still count as held, a mouse less than one
    // pixel.
    if (glm::distance(point, startClickPos) >= std::max(Stillness, wobble)) return;
    if (wobble > 0 && Input::IsAtRim(startClickPos)) return;    // it may be a hand that holds the screen
    // Set before it is known whether anything can be picked up, so a press is tried once and the
    // unlock hint doesn't come back in each frame.
    isLongDowning = true;
    StartLongPress(point);
}

void TumbroSceneInput::StartLongPress(Vector2 point) {
    if (!ObjectUnlockCfg::Instance()->GetData(UnlockId::BuildButton)->IsUnlocked()) {    // by the same rule as the button
        ObjectStateModule->ShowUnlockTips(UnlockId::BuildButton, "", "移动建筑物");
        return;
    }
    if (!InputControlModule->IsCanPickUp() || InputControlModule->HasUseingGroundObject() || InputControlModule->IsLandscaping())
        return;
    const auto unit = CheckCellObject(point);
    const auto object = unit ? unit->CellObjectSelf() : nullptr;
    if (!object || object->buildingType == BuildingType::ObstacleObject) return;
    if (PlayerModule->IsNeedRenovate(object->GetUId())) return object->Renovate();
    // Here a tap picks buildings up, so the hold has no work of its own.
    if (HasPickUpBuilding() || InputControlModule->IsBuildingMode()) return;
    if (auto& ring = InputControlModule->buildPickUpTips) ring->StartLoading(object, PickUpTime, false);
    // Counted from the press this is 0.2 + 0.3 = 0.5 seconds. A finger that lifts earlier reaches
    // LetGo, which cancels the call. The method is found by its name as text, so renaming it means
    // changing the cancelling and the description above, too.
    Invoke("TriggerPickUpAndStartMove", PickUpTime);
}

/// Meanwhile a window may have opened, or a story or a lesson begun.
void TumbroSceneInput::TriggerPickUpAndStartMove() {
    if (!isSceneInputEnabled || PlayModule->NotCanControl() || HasModalWindow() || UIGuideMask::Covers(startClickPos))
        OnLongDowningEnd();
    else SetTriggerPickUpAndStartMove(nullptr);
}

// Safe to call when no ring or timer is running. The mark of the long press isn't touched here but
// in LetGo, so the same press can't start the ring a second time.
void TumbroSceneInput::OnLongDowningEnd() {
    if (auto& ring = InputControlModule->buildPickUpTips) ring->StopLoading();
    CancelInvoke("TriggerPickUpAndStartMove");
}
