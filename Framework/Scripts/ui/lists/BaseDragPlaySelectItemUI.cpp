/*
 * Sends a list entry's pointer events to overridable handlers and, built on them, lets the player
 * pull the entry's picture out of the list. A press notes where the picture rests, drags move it
 * to the pointer, and the first drag farther than DrawnOut calls OnTriggerOut, once for that
 * press. Release or disabling puts the picture back.
 */
#include "ui/lists/BaseViewDrawSelectItemUI.h"
#include "frame/Visitor.h"
#include "ui/UIServices.h"

DESCRIBE(BaseDragPlaySelectItemUI, PlaySelectItemUI);
DESCRIBE(BaseViewDrawSelectItemUI, BaseDragPlaySelectItemUI);

static constexpr float DrawnOut = 50;    // so far from its place it is out of the list

void BaseDragPlaySelectItemUI::OnStart() {
    PlaySelectItemUI::OnStart();
    // These point to virtual methods, so a subclass that overrides one is called without
    // registering anything itself.
    AddEventTrigger(PointerKind::Down, {Weak(this), &BaseDragPlaySelectItemUI::OnPointerDown});
    AddEventTrigger(PointerKind::Up, {Weak(this), &BaseDragPlaySelectItemUI::OnPointerUp});
    AddEventTrigger(PointerKind::Drag, {Weak(this), &BaseDragPlaySelectItemUI::OnDrag});
    AddEventTrigger(PointerKind::BeginDrag, {Weak(this), &BaseDragPlaySelectItemUI::OnBeginDrag});
    AddEventTrigger(PointerKind::EndDrag, {Weak(this), &BaseDragPlaySelectItemUI::OnEndDrag});
}
void BaseDragPlaySelectItemUI::OnEnable() {
    PlaySelectItemUI::OnEnable();
    // A drag cut short by disabling could otherwise leave the flag up, and CheckOnClick would
    // swallow later clicks.
    isDragging = false;
}

void BaseViewDrawSelectItemUI::OnUpdateTargetPoint(Ref<PointerEvent> event, Ref<Entity> trigger) {
    if (auto place = RectTool::ToWorld(RectTransform(), event->position)) trigger->Position(*place);
}
void BaseViewDrawSelectItemUI::OnDrag(Ref<PointerEvent> event) {
    if (!Trigger() || (isOuted && !IsOutCanDrag())) return;
    const Ref<Entity> picture = Trigger()->entity;
    OnUpdateTargetPoint(event, picture);
    if (isOuted || glm::distance(picture->localPosition, startPoint) <= DrawnOut) return;
    isOuted = true;
    if (!IsOutCanDrag()) EventSystem::HandOn(event->pointerId);
    OnTriggerOut();
}
void BaseViewDrawSelectItemUI::OnPointerDown(Ref<PointerEvent> event) {
    BaseDragPlaySelectItemUI::OnPointerDown(event);
    if (Trigger()) startPoint = Trigger()->entity->localPosition;
    isOuted = false;
    isTaken = true;
    Visitor::UI()->PlayEffect("Effect_Select_Props");
}
void BaseViewDrawSelectItemUI::OnPointerUp(Ref<PointerEvent> event) {
    BaseDragPlaySelectItemUI::OnPointerUp(event);
    ResetToStartPoint();
}
void BaseViewDrawSelectItemUI::OnDisable() {
    BaseDragPlaySelectItemUI::OnDisable();
    ResetToStartPoint();
}
void BaseViewDrawSelectItemUI::ResetToStartPoint() {
    // Only a press fills startPoint: without isTaken, disabling an entry that was never pressed
    // would move its picture to 0.
    if (std::exchange(isTaken, false)) Trigger()->entity->localPosition = startPoint;
    isOuted = false;
}
