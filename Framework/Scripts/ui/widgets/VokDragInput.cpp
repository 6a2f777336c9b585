/*
 * Turns pointer drags into moves, drops and angles. The base input takes hold of a finger in
 * OnBeginDrag and lets go in End, which both a normal end and OnDisable reach. Subclasses override
 * its handlers: one moves an entity or a copy and looks up what lies below, one measures an angle
 * and counts turns. The inputs share the entity in dragging, which holds back a second single
 * drag. The last two types pass pointer events on, to a scroll view or to callbacks.
 */
#include "ui/widgets/VokDragInput.h"
#include "graphics/Camera.h"
#include "physics/Physics.h"
#include "physics/Physics2D.h"
#include "ui/Controls.h"
#include "util/VokTool.h"

DESCRIBE(VokDragInput, BaseObject, autoFindCanvas, (renderCanvas), allowMultiDrag, controlEnable);
DESCRIBE(VokDragAndDrop, VokDragInput, cloneOnDrag, useOffset, dropLayerMask, (checkAnchor), (dragTarget), (dragColl),
    (onDragBegin), (onDrag), (onDragEnd));
DESCRIBE(VokDragArea, VokDragInput, offset, size);
DESCRIBE(VokDragAround, VokDragInput, offsetAngleZ, (aroundAnchor), fixAngle);
DESCRIBE(VokDragScrollRect, BaseObject, (scrollView));
DESCRIBE(UIEventListener, EventTrigger);

static PerGame<Ref<Entity>> dragging;
Ref<Entity> VokDragInput::currentDrag() { return dragging; }

void VokDragInput::OnAwake() {
    VokUIInput::OnAwake();
    if (autoFindCanvas && entity->rect)
        if (auto canvas = Canvas::Of(entity)) renderCanvas = canvas->Root();
    if (renderCanvas) canvasRect = renderCanvas->entity->rect;
}
void VokDragInput::ControlEnable(bool value) {
    if (std::exchange(controlEnable, value) != value) ControlStateChanged();
}
void VokDragInput::OnBeginDrag(Ref<PointerEvent> event) {
    // With allowMultiDrag only this input's own finger blocks a new drag; without it, whatever
    // dragging holds does.
    if (!controlEnable || (allowMultiDrag ? dragFingerId != NoDrag : bool(currentDrag()))) return;
    dragFingerId = event->pointerId;
    dragging = Ref<Entity>(entity);
    OnDragBeginHandle(event->position, event->position);
}
void VokDragInput::End(Vector2 finger) {
    // Both marks are cleared before the handler runs, but dragging only if it is still this
    // entity: with allowMultiDrag another input may have taken it over since.
    dragFingerId = NoDrag;
    if (currentDrag() == Ref<Entity>(entity)) dragging = Ref<Entity>();
    OnDragEndHandle(finger);
}
void VokDragInput::OnDisable() {
    VokUIInput::OnDisable();
    // A drag cut off by disabling still ends, with (0, 0) as the finger's point; otherwise
    // dragging would keep the entity and block single drags elsewhere.
    if (dragFingerId != NoDrag) End(Vector2(0));
}
Vector3 VokDragInput::GetWorldPos(Vector2 screenPoint, const Ref<Camera>& camera) const {
    return canvasRect ? RectTool::ToWorld(canvasRect, screenPoint, camera).value_or(Vector3(0))
                      : VokTool::ScreenToWorldPos(screenPoint, camera);
}
Vector3 VokDragInput::ExchangeToScreenPosition(Vector3 worldPoint) const {
    // Here x and y already count as screen units: (120, 40, 5) becomes (120, 40, 0).
    if (!renderCanvas || renderCanvas->mode == CanvasMode::Overlay) return {worldPoint.x, worldPoint.y, 0};
    return Vector3(
        RectTool::ToScreen(worldPoint, renderCanvas->mode == CanvasMode::Camera ? renderCanvas->EventCamera() : Camera::Main()),
        0);
}

// ---- drag and drop

void VokDragAndDrop::OnAwake() {
    VokDragInput::OnAwake();
    originalPos = DragTransform()->localPosition;
}
void VokDragAndDrop::SetColliderEnable(bool enable) {
    // A copy made for a drag has had no drag of its own, so its entity stands in here.
    if (!mTransform) mTransform = Ref<Entity>(entity);
    if (dragColl) return dragColl->Enabled(enable);
    if (auto solid = mTransform->GetComponent<Collider>()) solid->Enabled(enable);
    if (auto flat = mTransform->GetComponent<Collider2D>()) flat->Enabled(enable);
}
Ref<Entity> VokDragAndDrop::GetObjectByScreenPos(Vector2 screenPoint, int mask) {
    return VokTool::PickObject2D(screenPoint, nullptr, mask);
}

void VokDragAndDrop::OnDragBeginHandle(Vector2 finger, Vector2) {
    mTransform = DragTransform();
    if (cloneOnDrag) {
        mTransform = VokTool::Instance(mTransform, mTransform->Parent());
        // If dragColl is set, the call further down switches that collider alone, so the copy is
        // asked through its own component too.
        if (auto copy = mTransform->GetComponent<VokDragAndDrop>()) copy->SetColliderEnable(false);
    }
    const Vector3 place = GetWorldPos(finger);
    // The grip keeps the object from jumping: at x = 10 with the finger at 12 it is -2, and a
    // finger at 20 then puts the object at 18.
    grip = useOffset ? mTransform->Position() - place : Vector3(0);
    mTransform->Position(place + grip);
    SetColliderEnable(false);    // it must not lie under its own finger
    DragBegin(mTransform);
    onDragBegin();
}
void VokDragAndDrop::OnDragMoveHandle(Vector2 finger, Vector2) {
    if (!mTransform) return;
    mTransform->Position(GetWorldPos(finger) + grip);
    DragMove(mTransform, GetObjectByScreenPos(finger));
    onDrag();
}
void VokDragAndDrop::OnDragEndHandle(Vector2 finger) {
    if (!mTransform) return;
    // mTransform is weak; this Ref lets DragEnd still name the copy after Destroy was called on
    // it.
    const Ref<Entity> moved = mTransform;
    if (cloneOnDrag) moved->Destroy();
    SetColliderEnable(true);
    DragEnd(moved, GetObjectByScreenPos(checkAnchor ? Vector2(ExchangeToScreenPosition(checkAnchor->Position())) : finger));
    onDragEnd();
}

VokDragArea::Bound VokDragArea::GetBound() const {
    // Size 100 by 40 at scale 2 around (50, 0) gives left -50, right 150, up 40, down -40.
    const Vector2 scale(entity->WorldScale()), middle = Vector2(entity->Position()) + offset * scale,
                                               half = size * scale * 0.5f;    // canvases are scaled
    return {middle.x - half.x, middle.x + half.x, middle.y + half.y, middle.y - half.y};
}
void VokDragArea::RestricInRect(Vector3& position) const {
    const Bound bound = GetBound();
    // std::clamp needs a lower limit that is not above the upper one, so size times scale must not
    // be negative; z stays as it is.
    position.x = std::clamp(position.x, bound.left, bound.right);
    position.y = std::clamp(position.y, bound.down, bound.up);
}

// ---- round an anchor

void VokDragAround::OnAwake() {
    VokDragInput::OnAwake();
    if (!aroundAnchor) aroundAnchor = entity;
}
float VokDragAround::GetAngle(Vector2 finger, float offsetAngle) const {
    return VokTool::RotationBetween360(
        VokTool::PointToAnger(Vector2(GetWorldPos(finger)), Vector2(aroundAnchor->Position())) + offsetAngleZ - offsetAngle);
}
void VokDragAround::OnDragBeginHandle(Vector2 finger, Vector2) {
    const float angle = GetAngle(finger, 0);
    // Grabbing at 130 while the dial stands at 90 gives 40, so a finger moved to 150 reports 110.
    // oldAngle is read afterwards because GetAngle(finger) subtracts this value.
    cacheAngle = fixAngle ? angle - CurrentAngle() : 0;
    oldAngle = GetAngle(finger);
    aroundCount = 0;
    OnDragAngleBeginHandle(angle, 0);
}
void VokDragAround::OnDragMoveHandle(Vector2 finger, Vector2) {
    const float angle = GetAngle(finger);
    // Passing the 0 mark shows as a jump: 10 to 350 adds one, 350 to 10 takes one away. A single
    // move from 100 to 350 counts nothing.
    if (oldAngle > 0 && angle >= 300 && oldAngle <= 90) ++aroundCount;
    else if (oldAngle > 0 && angle <= 90 && oldAngle >= 300) --aroundCount;
    oldAngle = angle;
    OnDragAngleMoveHandle(angle, aroundCount);
}
void VokDragAround::OnDragEndHandle(Vector2 finger) {
    cacheAngle = 0;
    OnDragAngleEndHandle(GetAngle(finger, 0), aroundCount);
}

// ---- others that hear drags

void VokDragScrollRect::FindScrollView() {
    auto near = FindComponentAbove<ScrollView>(true);
    // A view set by hand that is not the nearest stays; one that was the nearest gives way to a
    // new nearest after the entry moves.
    if (!scrollView || (mAutoFind && near)) scrollView = near;
    mAutoFind = scrollView == near;
}
void VokDragScrollRect::OnStart() {
    BaseObject::OnStart();
    FindScrollView();
}
void VokDragScrollRect::OnEnable() {
    BaseObject::OnEnable();
    if (IsStarted()) FindScrollView();    // it may hang elsewhere by now
}
void VokDragScrollRect::OnInitializePotentialDrag(Ref<PointerEvent> event) {
    if (scrollView) scrollView->OnInitializePotentialDrag(event);
}
void VokDragScrollRect::OnBeginDrag(Ref<PointerEvent> event) {
    if (scrollView) scrollView->OnBeginDrag(event);
}
void VokDragScrollRect::OnDrag(Ref<PointerEvent> event) {
    if (scrollView) scrollView->OnDrag(event);
}
void VokDragScrollRect::OnEndDrag(Ref<PointerEvent> event) {
    if (scrollView) scrollView->OnEndDrag(event);
}

bool UIEventListener::Hears(PointerKind kind) const {
    switch (kind) {
    case PointerKind::Click: return onClick || EventTrigger::Hears(kind);
    case PointerKind::Enter: return onHoverIn || EventTrigger::Hears(kind);
    case PointerKind::Exit: return onHoverOut || EventTrigger::Hears(kind);
    case PointerKind::Down: return onPressDown || EventTrigger::Hears(kind);
    case PointerKind::Up: return onPressUp || EventTrigger::Hears(kind);
    // The begin is also heard when only onDrag or onDragEnd is set, not just for onDragStart.
    case PointerKind::BeginDrag: return onDragStart || onDrag || onDragEnd || EventTrigger::Hears(kind);
    case PointerKind::Drag: return onDrag || EventTrigger::Hears(kind);
    case PointerKind::EndDrag: return onDragEnd || EventTrigger::Hears(kind);
    default: return EventTrigger::Hears(kind);
    }
}
