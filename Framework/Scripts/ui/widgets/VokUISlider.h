#pragma once
#include "ui/EventList.h"
#include "ui/widgets/VokDragInput.h"

struct BoxCollider2D;

ENUM(FillDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

/// A value from 0 to 1, shown by a thumb on its way along the box of `background`. That box only measures: it is switched off.
struct VokUIProgressBar : VokUIInput {
    bool Hears(PointerKind) const override { return false; }
    virtual void Upgrade() {}
    virtual void ForceUpdate();
    virtual void OnPan(Vector2 delta);            // from keys: a step at a time, if it has steps
    virtual float LocalToValue(Vector2 point);    // of the background's parent; beyond 0 and 1 outside

    float value() const;
    void value(float next) { Set(next, true); }
    void Set(float next, bool notify);
    int CurrentStep() const { return GetStepByValue(numberOfSteps, value()); }
    void CurrentStep(int step);
    float StepPercent() const { return GetStepPercent(numberOfSteps); }
    static float GetStepPercent(int steps) { return steps < 2 ? 0 : 1 / float(steps - 1); }
    float GetValueByStep(int step, int steps) const { return steps < 2 ? value() : float(step) * GetStepPercent(steps); }
    static int GetStepByValue(int steps, float value) { return steps < 2 ? -1 : RoundToInt(value / GetStepPercent(steps)); }
    float ScreenToValue(Vector2 point);

    bool isHorizontal() const {
        return fillDirection == FillDirection::LeftToRight || fillDirection == FillDirection::RightToLeft;
    }
    bool isInverted() const { return fillDirection == FillDirection::RightToLeft || fillDirection == FillDirection::TopToBottom; }
    Ref<BoxCollider2D> CurrentCollider();
    Rect GetLocalBound();
    void OnStart() override;

    static Ref<VokUIProgressBar> current();    // whose onChange runs
    Action<> onDragFinished;
    int numberOfSteps = 0;    // less than 2: any value
    Ref<Entity> thumb, background;
    FillDirection fillDirection = FillDirection::LeftToRight;
    float currentValue = 1;
    EventList<float> onChange;
private:
    void Tell();
    Ref<Entity> Space() const { return background == entity ? background : background->Parent(); }
    Ref<BoxCollider2D> mCollider;
    double nextPanTime = 0;
};

/// The same for fingers: a press on it leads the thumb there, the thumb itself can be dragged.
struct VokUISlider : VokUIProgressBar {
    void OnPan(Vector2 delta) override {
        if (Enabled() && isColliderEnabled() && controlEnable) VokUIProgressBar::OnPan(delta);
    }
    bool isColliderEnabled() const;
    bool ControlEnable() const { return controlEnable; }
    void ControlEnable(bool isOn) { controlEnable = isOn; }
    void ExcutePressEvent() { onPress(); }
    void ExcuteReleaseEvent() { onRelease(); }
    void ExcuteDragStartEvent() { onDragStart(); }
    void ExcuteDragEndEvent() { onDragEnd(); }
    void OnStart() override;

    EventList<> onPress, onRelease, onDragStart, onDragEnd;
    bool controlEnable = true;
private:
    using Event = Ref<PointerEvent>;
    void Hear(const Ref<Entity>& object, bool isThumb);
    float mOffset = 0;    // from the finger to the thumb
};
