#pragma once
#include "ui/lists/BaseDragPlaySelectItemUI.h"

/// An entry whose picture the player draws out of the list, into the town: OnTriggerOut begins what it is for.
struct BaseViewDrawSelectItemUI : BaseDragPlaySelectItemUI {
    virtual void OnUpdateTargetPoint(Ref<PointerEvent> event, Ref<Entity> trigger);
    virtual bool IsOutCanDrag() const { return false; }    // it follows the finger also outside
    virtual void OnTriggerOut() {}
    void OnDisable() override;
    void OnClick() override {}
    void OnDrag(Ref<PointerEvent> event) override;
    void OnPointerDown(Ref<PointerEvent> event) override;
    void OnPointerUp(Ref<PointerEvent> event) override;
    void ResetToStartPoint();
    Vector3 startPoint{0};    // where its picture rests: it learns that when it is pressed
protected:
    bool isOuted = false;
private:
    bool isTaken = false;
};
