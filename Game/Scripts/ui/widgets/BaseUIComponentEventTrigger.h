#pragma once
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct Button;
struct Image;
struct PlaySelectItemUI;
struct SelectItemUITrigger;

/// Lets an image or a button answer to all that a finger does, without being an entry of a list itself.
struct BaseUIComponentEventTrigger : BaseObject {
    virtual void OnInit() {}    // at the end of the frame in which it was enabled
    virtual void OnPointerEnter(Ref<PointerEvent> event) {}
    virtual void OnPointerExit(Ref<PointerEvent> event) {}
    virtual void OnBeginDrag(Ref<PointerEvent> event) {}
    virtual void OnDrag(Ref<PointerEvent> event) {}
    virtual void OnEndDrag(Ref<PointerEvent> event) {}
    virtual void OnPointerClick(Ref<PointerEvent> event) {}
    virtual void OnPointerDown(Ref<PointerEvent> event) {}
    virtual void OnPointerUp(Ref<PointerEvent> event) {}
    virtual void OnScroll(Ref<PointerEvent> event) {}
    virtual void OnInitializePotentialDrag(Ref<PointerEvent> event) {}

    Ref<Button> ButtonUI();
    Ref<Image> ImageUI() const;
    Ref<SelectItemUITrigger> Trigger();
    void SetClickale(bool isClickable);    // from the next frame on
    void AddEventTrigger(PointerKind kind, const Action<Ref<PointerEvent>>& action);
    void OnStart() override;
    void OnEnable() override;

    Ref<PlaySelectItemUI> selectUI;    // its image and button, if set
    Ref<Image> imageUI;
    Ref<Button> buttonUI;
    bool unclickable = false;
    Ref<SelectItemUITrigger> eventTrigger;
    Action<Ref<PointerEvent>> OnPointerEnterAction, OnPointerExitAction, OnBeginDragAction, OnDragAction, OnEndDragAction,
        OnPointerClickAction, OnPointerDownAction, OnPointerUpAction, OnScrollAction, OnInitializePotentialDragAction;
private:
    using Self = BaseUIComponentEventTrigger;
    void Forward(PointerKind kind, void (Self::*hook)(Ref<PointerEvent>), Action<Ref<PointerEvent>> Self::* told);
};
