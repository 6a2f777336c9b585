#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Slider;

/// Plus and minus beside a slider: a tap is one step, a finger that rests counts on.
struct BaseAddRemoveSlideCount : BaseObject, ModuleControl {
    virtual float WtTime() const { return 0.2f; }    // between two steps
    virtual void OnRemove() {}
    virtual void OnAdd() {}

    void PointerAddDown() { addDown = true; }
    void PointerAddUp() { addDown = false; }
    void PointerRemoveDown() { removkDown = true; }
    void PointerRemoveUp() { removkDown = false; }
    void PointerAddClick() {
        if (!std::exchange(longDown, false)) OnAdd();
    }
    void PointerRemoveClick() {
        if (!std::exchange(longDown, false)) OnRemove();
    }
    void OnAwake() override;
    void OnDisable() override;
    void LateUpdate() override;

    Ref<Entity> less, more;    // the buttons
    double downTime = 0;
    float interviewTime = 0;
    bool longDown = false, addDown = false, removkDown = false;
protected:
    static void Move(const Ref<Slider>& slider, int step);
};
