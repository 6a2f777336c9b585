/*
 * Turns pointer events on touched objects into button states, listener calls and small movements.
 * A button can hold several states at once as bits in buttonState, and OnSetStateHandle is where
 * subclasses swap pictures or objects to show one. The movement effects are components of their
 * own: they hear the pointer themselves and go through Enabled, Remember and Lead without asking
 * the button. Hears decides which events arrive, so overriding another handler also needs its kind
 * let through there.
 */
#pragma once
#include "ui/BaseObject.h"
#include "ui/Events.h"

struct Sprite;
struct SpriteRenderer;

/// The base of what is touched in the scene as well as in the interface: it hears what its class overrides.
struct VokUIInput : BaseObject, PointerHandler {
    static bool IsLeftMouse(const Ref<PointerEvent>& event) { return event->button == 0; }    // and fingers
    static bool IsRightMouse(const Ref<PointerEvent>& event) { return event->button == 1; }
    static bool IsMiddleMouse(const Ref<PointerEvent>& event) { return event->button == 2; }
};

/// How a button moves while a pointer is over it or presses it.
struct BaseVokButtonEffect : Component, PointerHandler {
    // Compares by the order of PointerKind, so moving a value in that enum changes what arrives
    // here.
    bool Hears(PointerKind kind) const override { return kind <= PointerKind::Up; }
    void OnPointerEnter(Ref<PointerEvent>) override { OnHover(true); }
    void OnPointerExit(Ref<PointerEvent>) override { OnHover(false); }
    void OnPointerDown(Ref<PointerEvent>) override { OnPress(true, true); }
    // The pointer is taken to be still over the object when it lets go, so the way leads to
    // `hover`; OnPointerExit is what sends it back to the start.
    void OnPointerUp(Ref<PointerEvent>) override { OnPress(false, true); }
    void Start() override { Remember(); }
    void OnPress(bool isPressed, bool isHover) {
        if (Enabled()) OnPressHandle(isPressed, isHover);
    }
    void OnHover(bool isOver) {
        if (Enabled()) OnHoverHandle(isOver);
    }
    // Pressed wins over hover; with neither, null asks Lead for the way back.
    virtual void OnPressHandle(bool isPressed, bool isHover) { Go(isPressed ? &pressed : isHover ? &hover : nullptr); }
    virtual void OnHoverHandle(bool isOver) { Go(isOver ? &hover : nullptr); }

    Ref<Entity> tweenTarget;    // none: its own object
    Vector3 hover{0}, pressed{0};
    float duration = 0.2f;
protected:
    virtual Vector3 Read() const = 0;
    virtual void Lead(const Vector3* way) = 0;    // there in `duration`; none: back to the start
    Vector3 start{0};
private:
    void Remember();
    // Remember comes before Lead, so a move asked for before Start has passed through it too.
    void Go(const Vector3* way) {
        Remember();
        Lead(way);
    }
    bool mStarted = false;
};
struct VokButtonOffset : BaseVokButtonEffect {
    VokButtonOffset() { pressed = {0, -0.2f, 0}; }
protected:
    Vector3 Read() const override { return tweenTarget->localPosition; }
    void Lead(const Vector3* way) override;
};
struct VokButtonRotation : BaseVokButtonEffect {
protected:
    Vector3 Read() const override { return tweenTarget->localRotation; }
    void Lead(const Vector3* way) override;
};
/// To these sizes, whatever it had.
struct VokButtonScale : BaseVokButtonEffect {
    VokButtonScale() {
        hover = Vector3(1.05f);
        pressed = Vector3(0.95f);
    }
    // Letting go by this leads to the start, for isHover is false here, while OnPointerUp leads to
    // `hover`.
    void SetPress(bool isPressed) { OnPress(isPressed, false); }
    void SetHover(bool isOver) { OnHover(isOver); }
protected:
    Vector3 Read() const override { return tweenTarget->localScale; }
    void Lead(const Vector3* way) override;
};

ENUM(VokUIButtonState, Normal, Hover, Pressed, Disabled);

/// A button that is hit through its collider. Without one it is off.
struct BaseVokUIButton : VokUIInput {
    using State = VokUIButtonState;
    virtual void OnSetStateHandle(State state, bool immediate) {}

    bool isEnabled() const;
    void isEnabled(bool value);
    void ChangeState(State state, bool immediate);
    void AddState(State state, bool immediate);
    void RemoveState(State state, bool immediate);
    // Asks for the flag, not for what is shown: a new button has buttonState 0 and answers false
    // for each state, though mBtnState is Normal.
    bool HasState(State state) const { return (buttonState & Bit(state)) != 0; }
    void CleanState(bool immediate);
    void OnUpdateState(bool immediate, bool force = false);
    void OnHover(bool isOver, bool executeEvent = true);
    void OnPress(bool isPressed, bool executeEvent = true);
    void FakeDown();    // looks pressed for a moment

    bool Hears(PointerKind kind) const override { return kind <= PointerKind::Click; }
    void OnPointerEnter(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) OnHover(true);
    }
    void OnPointerExit(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) OnHover(false);
    }
    void OnPointerDown(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) OnPress(true);
    }
    void OnPointerUp(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) OnPress(false);
    }
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnEnable() override;

    static Ref<BaseVokUIButton> current();    // whose listeners run now
    EventList<> onClick, onPressDown, onPressUp, onHoverIn, onHoverOut;
private:
    // With Normal at 0, the states Hover, Pressed and Disabled get 1, 2 and 4. Normal gives -1,
    // which the mask turns into 31, so the shift stays in range and takes the top bit. As an int
    // that is negative, which is why HasState compares with != 0 and not with > 0.
    static int Bit(State state) { return int(1u << (unsigned(int(state) - 1) & 31)); }
    void Tell(const EventList<>& listeners);
    Ref<Component> Shape() const;    // its collider
    Routine FakeDownHandle();
    int buttonState = 0;
    State mBtnState = State::Normal;
};
/// Shows its state by a picture.
struct VokUIButton : BaseVokUIButton {
    void OnSetStateHandle(State state, bool immediate) override;
    Ref<SpriteRenderer> spRender;
    Ref<Sprite> normalSprite, hoverSprite, pressedSprite, disabledSprite;
};
/// Shows its state by an object.
struct VokUIAdvanceButton : BaseVokUIButton {
    void OnSetStateHandle(State state, bool immediate) override;
    Ref<Entity> normalObject, hoverObject, pressObject, disableObject;
};

// Passes left presses straight to its lists and keeps no state of its own. Hears begins at Down,
// so hovering does not reach it.
struct ClickArea : VokUIInput {
    bool Hears(PointerKind kind) const override { return kind >= PointerKind::Down && kind <= PointerKind::Click; }
    void OnPointerClick(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) clickHandles();
    }
    void OnPointerDown(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) pressHandles();
    }
    void OnPointerUp(Ref<PointerEvent> event) override {
        if (IsLeftMouse(event)) releaseHandles();
    }
    EventList<> clickHandles, pressHandles, releaseHandles;
};
