/*
 * Keeps a value between 0 and 1 in step with the place of a thumb along the background's box, in
 * both directions. Pointer handlers turn a screen point into a value through ScreenToValue and
 * LocalToValue. Set clamps and stores it, and when the shown, step-rounded value changes,
 * ForceUpdate moves the thumb and Tell runs the listeners. The bar does the measuring, the slider
 * adds presses and drags. Until OnStart has run, Set only stores.
 */
#include "ui/widgets/VokUISlider.h"
#include "physics/Physics.h"
#include "physics/Physics2D.h"
#include "util/VokTool.h"

DESCRIBE(VokUIProgressBar, BaseObject, numberOfSteps, (thumb), (background), fillDirection, currentValue, (onChange));
DESCRIBE(VokUISlider, VokUIProgressBar, controlEnable, (onPress), (onRelease), (onDragStart), (onDragEnd));

static PerGame<Ref<VokUIProgressBar>> changing;
Ref<VokUIProgressBar> VokUIProgressBar::current() { return changing; }

void VokUIProgressBar::OnStart() {
    VokUIInput::OnStart();
    Upgrade();
    // A bar that starts inside another bar's onChange stays silent here, as Tell would overwrite
    // whose change is being told.
    if (!current()) Tell();
    ForceUpdate();
}
void VokUIProgressBar::Tell() {
    changing = Ref<VokUIProgressBar>(this);
    Guard([this] { onChange(value()); });
    changing = Ref<VokUIProgressBar>();
}

// currentValue stays unrounded, only this result snaps. With 5 steps 0.6 * 4 = 2.4 goes to 2,
// which shows as 0.5.
float VokUIProgressBar::value() const {
    return numberOfSteps < 2 ? currentValue : std::nearbyint(currentValue * float(numberOfSteps - 1)) / float(numberOfSteps - 1);
}
void VokUIProgressBar::Set(float next, bool notify) {
    const float shown = value();
    currentValue = Clamp01(next);
    // Compares what is shown, not what is stored: with 5 steps a change from 0.6 to 0.55 moves and
    // tells nothing.
    if (!IsStarted() || value() == shown) return;
    ForceUpdate();
    if (notify && IsActiveAndEnabled()) Tell();
}
void VokUIProgressBar::CurrentStep(int step) {
    if (numberOfSteps < 2) LogError("numberOfSteps为0，无法通过step设置value");
    else Set(float(step) * StepPercent(), true);
}

// ---- where things are

Ref<BoxCollider2D> VokUIProgressBar::CurrentCollider() {
    if (!mCollider && background) {
        mCollider = background->GetComponent<BoxCollider2D>();
        if (mCollider) mCollider->Enabled(false);
    }
    return mCollider;
}
// Callers make sure of CurrentCollider first, as neither box nor background is checked here. A box
// 4 wide around x = 1 begins at -1.
Rect VokUIProgressBar::GetLocalBound() {
    const auto box = CurrentCollider();
    const Vector2 middle = box->offset + (background == entity ? Vector2(0) : Vector2(background->localPosition)),
                  low = middle - box->size * 0.5f;
    return {low.x, low.y, box->size.x, box->size.y};
}
float VokUIProgressBar::ScreenToValue(Vector2 point) {
    if (!background) return value();
    const Vector3 world = background->rect ? RectTool::ToWorld(background->rect, point).value_or(Vector3(0))
                                           : VokTool::ScreenToWorldPos(point, VokTool::FindCameraForLayer(entity->layer));
    return LocalToValue(Vector2(Space()->ToLocal(world)));
}
float VokUIProgressBar::LocalToValue(Vector2 point) {
    if (!CurrentCollider()) return value();
    const Rect bound = GetLocalBound();
    const float share = isHorizontal() ? (point.x - bound.x) / bound.width : (point.y - bound.y) / bound.height;
    return isInverted() ? 1 - share : share;
}
void VokUIProgressBar::ForceUpdate() {
    if (!CurrentCollider() || !thumb) return;
    const Rect bound = GetLocalBound();
    const float share = isInverted() ? 1 - value() : value();
    if (isHorizontal()) thumb->localPosition.x = bound.x + bound.width * share;
    else thumb->localPosition.y = bound.y + bound.height * share;
}

void VokUIProgressBar::OnPan(Vector2 delta) {
    float way = isHorizontal() ? delta.x : delta.y;
    if (numberOfSteps > 1) {
        if (Frame::time < nextPanTime) return;
        nextPanTime = Frame::time + 0.3f;
        // Only the direction of the delta counts now, its size gives way to a whole step. Zero is
        // left out because copysign would make a step of it, too.
        if (way != 0) way = std::copysign(StepPercent(), way);
    }
    if (Enabled()) Set(currentValue + (isInverted() ? -way : way), true);
}

// ---- fingers

bool VokUISlider::isColliderEnabled() const {
    if (auto solid = GetComponent<Collider>()) return solid->Enabled();
    auto flat = GetComponent<Collider2D>();
    return flat && flat->Enabled();
}
void VokUISlider::OnStart() {
    VokUIProgressBar::OnStart();
    Hear(entity, false);
    if (thumb && (thumb->GetComponent<Collider>() || thumb->GetComponent<Collider2D>())) Hear(thumb, true);
}
/// The thumb keeps to the place where the finger has it; elsewhere it comes to the finger.
void VokUISlider::Hear(const Ref<Entity>& object, bool isThumb) {
    auto ear = UIEventListener::Get(object);
    ear->onPressDown = {Weak(this), [this, isThumb](Ref<Entity>, Event event) {
        if (!controlEnable) return;
        mOffset = 0;
        // Pressed at 0.52 while showing 0.5, the thumb keeps -0.02, so a drag to 0.72 sets 0.7 and
        // it doesn't jump under the finger.
        if (isThumb) mOffset = value() - ScreenToValue(event->position);
        else Set(ScreenToValue(event->position), true);
        onPress();
    }};
    ear->onPressUp = {Weak(this), [this, isThumb](Ref<Entity>, Event event) {
        if (!controlEnable) return;
        // A released thumb already stands right; setting it here without mOffset would make it
        // jump.
        if (!isThumb) Set(ScreenToValue(event->position), true);
        onDragFinished();
        onRelease();
    }};
    ear->onDrag = {Weak(this), [this](Ref<Entity>, Event event) {
        if (!controlEnable) return;
        Set(mOffset + ScreenToValue(event->position), true);
        onDragStart();
    }};
    ear->onDragEnd = {Weak(this), [this](Ref<Entity>, Event) {
        if (controlEnable) onDragEnd();
    }};
}
