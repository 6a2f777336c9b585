/*
 * Tells a drag from a click: the flag goes up at BeginDrag and down at EndDrag, and CheckOnClick
 * reaches the base only while it is down.
 */
#pragma once
#include "ui/lists/PlaySelectItemUI.h"

/// An entry that can be dragged. The click that ends a drag is none.
struct BaseDragPlaySelectItemUI : PlaySelectItemUI {
    // Overrides of this and OnBeginDrag must call the base, or the flag goes stale.
    virtual void OnEndDrag(Ref<PointerEvent> event) { isDragging = false; }
    virtual void OnBeginDrag(Ref<PointerEvent> event) { isDragging = true; }
    virtual void OnDrag(Ref<PointerEvent> event) {}
    virtual void OnPointerDown(Ref<PointerEvent> event) {}
    virtual void OnPointerUp(Ref<PointerEvent> event) {}
    void OnStart() override;
    void OnEnable() override;
    void CheckOnClick() override {
        if (!isDragging) PlaySelectItemUI::CheckOnClick();
    }
protected:
    bool isDragging = false;
};
template <class T> using BaseDragPlaySelectItemUIAT = PlaySelectItemUIAT<T, BaseDragPlaySelectItemUI>;
