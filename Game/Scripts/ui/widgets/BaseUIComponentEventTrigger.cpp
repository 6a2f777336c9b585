/*
 * Passes pointer events from an image or button on to the class and to outside listeners. ButtonUI
 * finds or makes the button, Trigger puts an event trigger on that button's image, and OnStart
 * ties each kind of event to a virtual method and an action through Forward.
 */
#include "ui/widgets/BaseUIComponentEventTrigger.h"
#include "flow/BehaviorActionModule.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/lists/PlaySelectItemUI.h"

DESCRIBE(BaseUIComponentEventTrigger, BaseObject, (selectUI), (imageUI), (buttonUI), unclickable);

Ref<Image> BaseUIComponentEventTrigger::ImageUI() const { return selectUI && selectUI->imageUI ? selectUI->imageUI : imageUI; }
// With selectUI set only its button counts, not buttonUI. If there is none, one is added to the
// image of the same source.
Ref<Button> BaseUIComponentEventTrigger::ButtonUI() {
    if (auto known = selectUI ? selectUI->buttonUI : buttonUI) return known;
    const auto image = selectUI ? selectUI->imageUI : imageUI;
    return image ? image->GetOrAdd<Button>() : nullptr;
}
Ref<SelectItemUITrigger> BaseUIComponentEventTrigger::Trigger() {
    if (eventTrigger) return eventTrigger;
    const auto button = ButtonUI();
    const auto image = button ? button->TargetImage() : nullptr;
    if (!image) return nullptr;
    eventTrigger = image->GetOrAdd<SelectItemUITrigger>();
    if (!image->GetComponent<SelectItemUI>())
        eventTrigger->DragControl_Open();    // the list around it scrolls; an entry decides for itself
    return eventTrigger;
}
// Events in the rest of this frame still meet the old state.
void BaseUIComponentEventTrigger::SetClickale(bool isClickable) {
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this, isClickable] { unclickable = !isClickable; }});
}
void BaseUIComponentEventTrigger::AddEventTrigger(PointerKind kind, const Action<Ref<PointerEvent>>& action) {
    // Without a button and its image the listener is dropped silently.
    if (auto trigger = Trigger()) trigger->AddTriggers(kind, action);
}

void BaseUIComponentEventTrigger::OnEnable() {
    BaseObject::OnEnable();
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this] { OnInit(); }});
}
void BaseUIComponentEventTrigger::OnStart() {
    // Tied here and not in OnEnable, so that switching on again does not tie them twice.
    BaseObject::OnStart();
    Forward(PointerKind::Enter, &Self::OnPointerEnter, &Self::OnPointerEnterAction);
    Forward(PointerKind::Exit, &Self::OnPointerExit, &Self::OnPointerExitAction);
    Forward(PointerKind::BeginDrag, &Self::OnBeginDrag, &Self::OnBeginDragAction);
    Forward(PointerKind::Drag, &Self::OnDrag, &Self::OnDragAction);
    Forward(PointerKind::EndDrag, &Self::OnEndDrag, &Self::OnEndDragAction);
    Forward(PointerKind::Click, &Self::OnPointerClick, &Self::OnPointerClickAction);
    Forward(PointerKind::Down, &Self::OnPointerDown, &Self::OnPointerDownAction);
    Forward(PointerKind::Up, &Self::OnPointerUp, &Self::OnPointerUpAction);
    Forward(PointerKind::Scroll, &Self::OnScroll, &Self::OnScrollAction);
    Forward(PointerKind::PotentialDrag, &Self::OnInitializePotentialDrag, &Self::OnInitializePotentialDragAction);
}
void BaseUIComponentEventTrigger::Forward(
    PointerKind kind, void (Self::*hook)(Ref<PointerEvent>), Action<Ref<PointerEvent>> Self::* told) {
    AddEventTrigger(kind, {Weak(this), [this, hook, told](Ref<PointerEvent> event) {
        // Asked at each event, so it can change at any time. The class hears first, then the
        // action; listeners given straight to AddEventTrigger are not held back.
        if (unclickable) return;
        (this->*hook)(event);
        (this->*told)(event);
    }});
}
