/*
 * Drives buttons that are hit through colliders. Hover and press set or clear bits in a state
 * mask, the strongest bit picks the state to show, and subclasses turn that into a sprite or an
 * object. Effect components on the same entity move, turn or scale a target in parallel. Listeners
 * are told last, through Tell, which also marks the running button for current().
 */
#include "ui/widgets/BaseVokUIButton.h"
#include "graphics/Renderer.h"
#include "physics/Physics.h"
#include "physics/Physics2D.h"
#include "tweens/Tweeners.h"

DESCRIBE(BaseVokButtonEffect, Component, (tweenTarget), hover, pressed, duration);
DESCRIBE(VokButtonOffset, BaseVokButtonEffect);
DESCRIBE(VokButtonRotation, BaseVokButtonEffect);
DESCRIBE(VokButtonScale, BaseVokButtonEffect);
DESCRIBE(BaseVokUIButton, BaseObject, (onClick), (onPressDown), (onPressUp), (onHoverIn), (onHoverOut));
DESCRIBE(VokUIButton, BaseVokUIButton, (spRender), (normalSprite), (hoverSprite), (pressedSprite), (disabledSprite));
DESCRIBE(VokUIAdvanceButton, BaseVokUIButton, (normalObject), (hoverObject), (pressObject), (disableObject));
DESCRIBE(ClickArea, BaseObject, (clickHandles), (pressHandles), (releaseHandles));

// ---- effects

void BaseVokButtonEffect::Remember() {
    // The resting pose is read once. Reading it again during a tween would take a half-moved pose
    // for the rest.
    if (std::exchange(mStarted, true)) return;
    if (!tweenTarget) tweenTarget = entity;
    start = Read();
}
void VokButtonOffset::Lead(const Vector3* way) {
    TweenPosition::Begin(tweenTarget, duration, way ? start + *way : start)->SetEasyType(EaseMethod::easeInOutSine);
}
void VokButtonRotation::Lead(const Vector3* way) {
    // The turn is combined with the resting rotation, and a null way leads back to rest.
    auto tweener = TweenRotation::Begin(tweenTarget, duration, way ? DegreesOf(TurnOf(start) * TurnOf(*way)) : start);
    tweener->quaternionLerp = true;
    tweener->SetEasyType(EaseMethod::easeInOutSine);
}
void VokButtonScale::Lead(const Vector3* way) {
    // Unlike the offset, the given scale is the final one and is not combined with the resting
    // scale.
    TweenScale::Begin(tweenTarget, duration, way ? *way : start)->SetEasyType(EaseMethod::easeInOutSine);
}

// ---- states

Ref<Component> BaseVokUIButton::Shape() const {
    if (auto solid = GetComponent<Collider>()) return solid;
    return GetComponent<Collider2D>();
}
// The component itself and at least one of its colliders, solid or flat, must be on.
bool BaseVokUIButton::isEnabled() const {
    const auto isOn = [](const auto& shape) { return shape && shape->Enabled(); };
    return Enabled() && (isOn(GetComponent<Collider>()) || isOn(GetComponent<Collider2D>()));
}
void BaseVokUIButton::isEnabled(bool value) {
    if (value == isEnabled()) return;
    auto shape = Shape();
    if (!shape) return Enabled(value);
    shape->Enabled(value);
    // The collider is shared by all buttons on this entity, so each of them has to change its
    // look.
    for (auto& button : entity->GetComponents<BaseVokUIButton>())
        button->ChangeState(value ? State::Normal : State::Disabled, false);
}
void BaseVokUIButton::ChangeState(State state, bool immediate) {
    // Cleared first, so that the new state replaces hover and press instead of joining them.
    buttonState = 0;
    AddState(state, immediate);
}
void BaseVokUIButton::AddState(State state, bool immediate) {
    if (HasState(state)) return;
    buttonState |= Bit(state);
    OnUpdateState(immediate);
}
void BaseVokUIButton::RemoveState(State state, bool immediate) {
    if (!HasState(state)) return;
    buttonState &= ~Bit(state);
    OnUpdateState(immediate);
}
void BaseVokUIButton::CleanState(bool immediate) {
    buttonState = 0;
    OnUpdateState(immediate);
}
void BaseVokUIButton::OnUpdateState(bool immediate, bool force) {
    // Later states in the list win. Hover and Pressed together show Pressed; once Pressed is
    // removed the Hover bit is still set and shows again.
    State shown = State::Normal;
    for (State state : {State::Hover, State::Pressed, State::Disabled})
        if (HasState(state)) shown = state;
    // Subclasses hear about a change of the shown state, not of each bit, unless force is set.
    if (shown == mBtnState && !force) return;
    mBtnState = shown;
    OnSetStateHandle(shown, immediate);
}

// ---- pointers

static PerGame<Ref<BaseVokUIButton>> running;
Ref<BaseVokUIButton> BaseVokUIButton::current() { return running; }

void BaseVokUIButton::Tell(const EventList<>& listeners) {
    // While listeners run, current() gives them this button, and OnPointerClick refuses further
    // clicks.
    running = Ref<BaseVokUIButton>(this);
    listeners();
    running = Ref<BaseVokUIButton>();
}
void BaseVokUIButton::OnEnable() {
    VokUIInput::OnEnable();
    if (isEnabled()) OnUpdateState(true);
    else AddState(State::Disabled, true);
}
void BaseVokUIButton::OnHover(bool isOver, bool executeEvent) {
    if (!isEnabled()) return;
    for (auto& effect : entity->GetComponents<BaseVokButtonEffect>()) effect->OnHover(isOver);
    isOver ? AddState(State::Hover, false) : RemoveState(State::Hover, false);
    if (executeEvent) Tell(isOver ? onHoverIn : onHoverOut);
}
void BaseVokUIButton::OnPress(bool isPressed, bool executeEvent) {
    if (!isEnabled()) return;
    // The effects run before the state changes and learn whether the pointer is still over the
    // button, so that a release can lead back to hover instead of rest.
    for (auto& effect : entity->GetComponents<BaseVokButtonEffect>()) effect->OnPress(isPressed, HasState(State::Hover));
    isPressed ? AddState(State::Pressed, false) : RemoveState(State::Pressed, false);
    // With executeEvent false the look changes but no listener hears of it.
    if (executeEvent) Tell(isPressed ? onPressDown : onPressUp);
}
void BaseVokUIButton::OnPointerClick(Ref<PointerEvent> event) {
    if (IsLeftMouse(event) && !current() && isEnabled()) Tell(onClick);
}

void BaseVokUIButton::FakeDown() {
    if (!Enabled()) return;
    // A second call during the quarter second restarts the wait. The stopped run leaves Pressed
    // set, and the new one removes it.
    StopRoutine("FakeDownHandle");
    StartRoutine(FakeDownHandle());
}
Routine BaseVokUIButton::FakeDownHandle() {
    AddState(State::Pressed, true);
    co_await Seconds(0.25f);
    RemoveState(State::Pressed, true);
}

void VokUIButton::OnSetStateHandle(State state, bool) {
    if (!spRender) return;
    const Ref<Sprite> own[] = {normalSprite, hoverSprite, pressedSprite, disabledSprite};
    // The array follows the order of State: normal, hover, pressed, disabled. A state without a
    // sprite falls back to the normal one.
    spRender->sprite = own[int(state)] ? own[int(state)] : normalSprite;
}
void VokUIAdvanceButton::OnSetStateHandle(State state, bool) {
    const Ref<Entity> all[] = {normalObject, hoverObject, pressObject, disableObject};
    // Hover and Disabled fall back to the normal object, but Pressed does not: without a
    // pressObject nothing is switched and the object shown before stays.
    const auto chosen = all[int(state)] || state == State::Pressed ? all[int(state)] : normalObject;
    if (chosen)
        for (auto& object : all)
            if (object) object->SetActive(object == chosen);
}
