/*
 * Turns touches on two buttons into steps. A short tap steps once through the click handlers; a
 * held button steps from LateUpdate, and longDown then keeps the click at its release from adding
 * one more.
 */
#include "items/BaseAddRemoveSlideCount.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/Events.h"

DESCRIBE(BaseAddRemoveSlideCount, BaseObject, less, more, PointerAddClick, PointerRemoveClick);

void BaseAddRemoveSlideCount::OnAwake() {
    BaseObject::OnAwake();
    const auto hear = [this](const Ref<Entity>& button, auto down, auto up) {
        auto touches = button->GetOrAdd<EventTrigger>();
        touches->Add(PointerKind::Down, {Weak(this), [this, down](Ref<PointerEvent>) {
            // Cleared with each new touch, so an earlier hold cannot swallow this tap.
            longDown = false;
            (this->*down)();
        }});
        touches->Add(PointerKind::Up, {Weak(this), [this, up](Ref<PointerEvent>) { (this->*up)(); }});
    };
    hear(more, &BaseAddRemoveSlideCount::PointerAddDown, &BaseAddRemoveSlideCount::PointerAddUp);
    hear(less, &BaseAddRemoveSlideCount::PointerRemoveDown, &BaseAddRemoveSlideCount::PointerRemoveUp);
}
void BaseAddRemoveSlideCount::OnDisable() {
    // The release may not be heard while this is off, and the count would run on when it is
    // enabled again.
    addDown = removkDown = longDown = false;
    downTime = interviewTime = 0;
    BaseObject::OnDisable();
}
void BaseAddRemoveSlideCount::LateUpdate() {
    if (!addDown && !removkDown) {
        downTime = interviewTime = 0;
        return;
    }
    if (downTime == 0) downTime = Frame::time;
    // With the default WtTime the first repeat comes after about 0.7 seconds, 0.5 of rest and 0.2
    // of interval, then one about every 0.2.
    if (Frame::time - downTime <= 0.5f) return;
    interviewTime += Frame::deltaTime;
    if (interviewTime <= WtTime()) return;
    interviewTime = 0;
    longDown = true;
    if (addDown) OnAdd();
    else OnRemove();
}
void BaseAddRemoveSlideCount::Move(const Ref<Slider>& slider, int step) {
    AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    const float value = slider->Value() + float(step);
    // A step beyond an end is dropped, not cut short: at 8 of 10, a step of 5 leaves 8.
    if (value >= slider->minimum && value <= slider->maximum) slider->Value(value);
}
