/*
 * Turns pointer events into the state of buttons, toggles, sliders and scroll bars, and shows that
 * state. Sliders and scroll bars store a value at once and place their handle in LateUpdate, so a
 * value from code, a template or a drag reaches the screen the same way; a toggle swaps its
 * picture at once. Each control adds its own kinds to Hears and leaves hover and press to
 * Selectable, so its overrides of OnPointerDown and LateUpdate call the base first. Setters tell
 * onChange after the new value is stored, and SetWithoutNotice tells nobody.
 */
#include "ui/BasicControls.h"
#include "ui/ClickListener.h"
#include "text/Label.h"

DESCRIBE(Selectable, Component, interactable, transition, (target), (disabledSprite));
DESCRIBE(Button, Selectable, (onClick), Click);
DESCRIBE(Toggle, Selectable, isOn, (mark), (onChange));
DESCRIBE(Slider, Selectable, minimum, maximum, value, wholeNumbers, (fill), (handle), (onChange));
DESCRIBE(ScrollBar, Selectable, value, size, isHorizontal, (handle), (onChange));

constexpr float PressedScale = 0.95f, HoveredScale = 1.03f, SwellTime = 0.1f;
constexpr float WidestSwelling = 600;    // rows of a list keep their size

bool Selectable::Hears(PointerKind kind) const {
    return kind == PointerKind::Enter || kind == PointerKind::Exit || kind == PointerKind::Down || kind == PointerKind::Up;
}
void Selectable::OnPointerEnter(Ref<PointerEvent> event) { isOver = event->pointerId < 0; }    // a finger does not hover
void Selectable::OnPointerExit(Ref<PointerEvent>) { isOver = false; }
void Selectable::OnPointerDown(Ref<PointerEvent> event) { isPressed = event->button == 0; }
void Selectable::OnPointerUp(Ref<PointerEvent>) { isPressed = false; }
void Selectable::OnDisable() {
    isOver = isPressed = false;
    // No LateUpdate would bring the scale back while this is disabled, so it jumps to rest here.
    if (entity && entity->rect.pointer) entity->rect->press = 1;
}

// Walks from the object to the top. One enabled group that is switched off is enough to refuse,
// but a group that ignores its parents ends the walk, after its own switch has been asked.
bool Selectable::IsInteractable() const {
    if (!interactable || !IsActiveAndEnabled()) return false;
    for (auto place = Ref<Entity>(entity); place; place = place->Parent()) {
        auto* group = place->rect.pointer ? place->rect->Parts().group : nullptr;
        if (!group || !group->Enabled()) continue;
        if (!group->interactable) return false;
        if (group->ignoreParentGroups) break;
    }
    return true;
}

Ref<Image> Selectable::TargetImage() const { return target ? target : GetComponent<Image>(); }

void Selectable::ShowRest(bool isResting) {
    // Pictures and paleness are touched only when the state turns, so whatever else sets them in
    // between is left alone.
    if (isResting == showsRest) return;
    showsRest = isResting;
    auto image = TargetImage();
    auto picture = disabledSprite;
    if (!picture && image && image->sprite && StartsWith(image->sprite->path, "skin/button_"))
        picture = Load<Sprite>("skin/button_disabled");
    // The sprite itself stays in the image and the resting picture goes into a field beside it, so
    // waking up needs no memory of the old one. Without such a picture the whole object pales to
    // half instead.
    if (image) image->instead = isResting ? picture : nullptr;
    entity->rect->isSpent = isResting && picture;
    entity->rect->pale = isResting && !picture ? 0.5f : 1;
}

void Selectable::LateUpdate() {
    if (!transition || !entity->rect.pointer) return;
    ShowRest(!interactable);
    float& shown = entity->rect->press;
    const float wanted = isPressed && interactable ? PressedScale : isOver && interactable ? HoveredScale : 1;
    if (shown == wanted || entity->rect->Size().x > WidestSwelling) return;
    // The full way from 1 to 0.95 takes 0.1 seconds, which is 0.5 a second, or 0.01 in a frame of
    // 0.02. The min and max below stop it exactly at the wanted scale, so the test for equality
    // above can end the movement.
    const float step = Frame::unscaledDeltaTime * (1 - PressedScale) / SwellTime;
    shown = shown < wanted ? std::min(wanted, shown + step) : std::max(wanted, shown - step);
}

// ---- button, toggle

bool Button::Hears(PointerKind kind) const {
    return kind == PointerKind::Click || kind == PointerKind::Submit || Selectable::Hears(kind);
}
void Button::OnPointerClick(Ref<PointerEvent> event) {
    if (event->button == 0) Click();
}
static std::vector<void (*)()>& ClickListeners() {
    // Listeners add themselves from their constructor. A static inside the function exists by the
    // first call, even when a listener in another file is constructed before the statics of this
    // one.
    static std::vector<void (*)()> all;
    return all;
}
ClickListener::ClickListener(void (*heard)()) { ClickListeners().push_back(heard); }
// Mouse, submit key and calls from code all meet here, so the check for being interactable holds
// for each of them. The button's own handlers come before the listeners that hear every click.
void Button::Click() {
    if (!IsInteractable()) return;
    const Ref<Button> kept(this);    // a handler may end it
    onClick();
    for (auto heard : ClickListeners()) Guard(heard);
}

bool Toggle::Hears(PointerKind kind) const {
    return kind == PointerKind::Click || kind == PointerKind::Submit || Selectable::Hears(kind);
}
void Toggle::Awake() {
    // A picture ending in "_on" switches the toggle on; any other leaves isOn as the template set
    // it. onChange is not told of this.
    if (auto image = TargetImage(); image && image->sprite && EndsWith(image->sprite->path, "_on")) isOn = true;
    Show();
}
void Toggle::OnPointerClick(Ref<PointerEvent> event) {
    if (event->button == 0 && IsInteractable()) IsOn(!isOn);
}
void Toggle::OnSubmit(Ref<PointerEvent>) {
    if (IsInteractable()) IsOn(!isOn);
}
void Toggle::SetWithoutNotice(bool next) {
    isOn = next;
    Show();
}
void Toggle::IsOn(bool next) {
    // Setting the same state again ends here, so handlers that set each other's toggles do not go
    // round forever.
    if (next == isOn) return;
    SetWithoutNotice(next);
    onChange(next);
}
void Toggle::Show() {
    if (mark) mark->SetActive(isOn);
    auto image = TargetImage();
    if (!image || !image->sprite) return;
    const string path = image->sprite->path;
    for (string_view ending : {"_on", "_off"})
        if (EndsWith(path, ending))
            if (auto other = Load<Sprite>(path.substr(0, path.size() - ending.size()) + (isOn ? "_on" : "_off"))) {
                // "box_off" is cut to "box" and becomes "box_on". If there is no such sprite, the
                // old picture stays.
                image->sprite = other;
                break;
            }
}

// ---- slider

/// The handle runs in the rectangle around it: a slider may be wider, so that its ends are easy to take.
static RectTransform& WayOf(const Slider& slider) {
    const auto around = slider.handle ? slider.handle->ParentRect() : nullptr;
    return around ? *around : *slider.entity->rect;
}

bool Slider::Hears(PointerKind kind) const { return kind == PointerKind::Drag || Selectable::Hears(kind); }
float Slider::Clamped(float next) const {
    // std::clamp needs its lower bound first, so the two are sorted for a slider whose minimum is
    // the larger one.
    next = std::clamp(next, std::min(minimum, maximum), std::max(minimum, maximum));
    return wholeNumbers ? std::nearbyint(next) : next;
}
void Slider::SetWithoutNotice(float next) { value = Clamped(next); }
void Slider::Value(float next) {
    // Clamping and rounding come before the comparison: with whole numbers a drag from 3 to 3.2 is
    // no change and tells nobody.
    next = Clamped(next);
    if (next == value) return;
    value = next;
    onChange(value);
}

void Slider::OnPointerDown(Ref<PointerEvent> event) {
    Selectable::OnPointerDown(event);
    grip = 0;
    if (handle && RectTool::Contains(handle, event->position)) {    // it stays where the finger has taken it
        auto& way = WayOf(*this);
        const auto point = RectTool::ToLocal(&way, event->position);
        const Rect rect = way.Rect();
        // The distance from the handle's place to the finger. On a way of 200 for 0 to 10, value 5
        // lies at 100; taken at 108 the grip is 8, and a drag to 128 gives (128 - 8) / 200, which
        // is 6.
        if (point) grip = point->x - rect.x - rect.width * (value - minimum) / std::max(1e-6f, maximum - minimum);
    }
    // A press beside the handle has a grip of 0, so the value jumps to the finger at once.
    DragTo(*event);
}
void Slider::OnDrag(Ref<PointerEvent> event) { DragTo(*event); }
void Slider::DragTo(const PointerEvent& event) {
    if (event.button != 0 || !IsInteractable()) return;
    auto& way = WayOf(*this);
    const auto point = RectTool::ToLocal(&way, event.position);
    const Rect rect = way.Rect();
    if (point && rect.width > 0) Value(minimum + (maximum - minimum) * Clamp01((point->x - grip - rect.x) / rect.width));
}

void Slider::LateUpdate() {
    Selectable::LateUpdate();
    // Equal ends would divide by zero, so they show as empty. shownValue starts far outside 0..1,
    // which makes the first frame place the handle in any case.
    const float share = maximum == minimum ? 0 : (Clamped(value) - minimum) / (maximum - minimum);
    if (share == shownValue) return;
    shownValue = share;
    if (fill) fill->fill = share;
    if (handle) {
        auto place = handle->Place();
        // Both anchors on the share keep the handle right when the way around it changes its
        // width, without a new call.
        place.anchorMin.x = place.anchorMax.x = share;
        place.anchoredPosition.x = 0;
        handle->Place(place);
    }
}

// ---- scroll bar

bool ScrollBar::Hears(PointerKind kind) const { return kind == PointerKind::Drag || Selectable::Hears(kind); }
void ScrollBar::Value(float next) {
    if (next == value) return;
    // Stored before anyone is told, so a call that comes back with the same number ends at the
    // test above. The value is not clamped here, since an over-pulled list goes beyond the ends.
    value = next;
    if (auto moved = view.Lock()) moved->TakeBar(*this, next);
    onChange(value);
}

void ScrollBar::OnPointerDown(Ref<PointerEvent> event) {
    Selectable::OnPointerDown(event);
    grip = 0;
    const auto point = handle ? RectTool::ToLocal(handle, event->position) : std::nullopt;
    if (point && handle->Rect().Contains(*point))
        grip = isHorizontal ? point->x - handle->Rect().Center().x : point->y - handle->Rect().Center().y;
    DragTo(*event);
}
void ScrollBar::OnDrag(Ref<PointerEvent> event) { DragTo(*event); }
void ScrollBar::DragTo(const PointerEvent& event) {
    if (event.button != 0 || !IsInteractable() || size >= 1) return;
    const auto point = RectTool::ToLocal(entity->rect, event.position);
    if (!point) return;
    const Rect track = entity->rect->Rect();
    const float length = isHorizontal ? track.width : track.height, start = isHorizontal ? track.x : track.y,
                at = isHorizontal ? point->x : point->y;
    const float part = handle ? (isHorizontal ? handle->Rect().width : handle->Rect().height) : size * length;
    // The handle's middle can travel the track less one handle. On a track of 400 with a handle of
    // 100, a pointer at 200 gives (200 - 50) / 300, which is 0.5. A handle as long as the track
    // has no way to go and would divide by zero.
    if (length > part) Value(Clamp01((at - grip - start - part / 2) / (length - part)));
}

void ScrollBar::LateUpdate() {
    Selectable::LateUpdate();
    if (!handle) return;
    const int axis = isHorizontal ? 0 : 1;
    const float length = entity->rect->Size()[axis];
    if (length <= 0) return;
    // The handle keeps at least 56 units to be taken by: on a track of 560 a size of 0.02 becomes
    // 0.1, and a value of 0.5 puts it from 0.45 to 0.55. On tracks shorter than 56 the inner min
    // holds the lower bound at 1, so the clamp stays valid.
    const float part = std::clamp(size, std::min(1.0f, 56 / length), 1.0f), low = Clamp01(value) * (1 - part);
    auto place = handle->Place();
    const auto before = place;
    place.anchorMin[axis] = low;
    place.anchorMax[axis] = low + part;
    place.sizeDelta[axis] = place.anchoredPosition[axis] = 0;
    // Placing happens only on a real difference, so a bar at rest does not touch its handle every
    // frame.
    if (!(place == before)) handle->Place(place);
    entity->rect->pale = size >= 1 ? 0 : 1;    // nothing to scroll: it is there, but not seen
}
