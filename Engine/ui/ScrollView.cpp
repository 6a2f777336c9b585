/*
 * Moves a content rectangle within a viewport by finger, wheel, scroll bar or code. A place is the
 * distance scrolled to the right and down, 0 at the start and Range() at the end. Scrolled()
 * measures it from where the content stands, so outside moves count too. A drag sets the place
 * from a stored grip, the wheel leaves a distance to go, and LateUpdate works off that distance,
 * the spring back and the glide. ScrollTo writes the position, then Tell compares it with lastTold
 * and lastRange and informs bars and listeners. The margin found in Awake enters both measures, so
 * it has to be known first.
 */
#include "ui/BasicControls.h"

DESCRIBE(ScrollView, Component, (viewport), content, (bar), (horizontalBar), vertical, horizontal, sensitivity, inertia, elastic,
    (onChange));

constexpr float SlowDown = 0.13f;      // what is left of the speed after a second
constexpr float SpringTime = 0.07f;    // of the way back after a pull too far
constexpr float Stiffness = 0.55f;     // how much of a pull too far is followed
constexpr float WheelTime = 0.06f;

// Presses and clicks are not claimed, so an entry inside the list can still take them while drags
// and the wheel come here.
bool ScrollView::Hears(PointerKind kind) const {
    return kind == PointerKind::PotentialDrag || kind == PointerKind::BeginDrag || kind == PointerKind::Drag ||
           kind == PointerKind::EndDrag || kind == PointerKind::Scroll;
}

Ref<RectTransform> ScrollView::Viewport() const { return viewport ? viewport : RectTransform::Of(entity); }

void ScrollView::Awake() {
    if (!content) return;
    // The template says how far the first entry stands from the edge. The last one keeps the same distance
    auto& place = content->place;
    // Content hung by its upper edge (pivot 1) at anchoredPosition.y -20 gives 20 - 0 = 20. With
    // other anchors the position says nothing about a distance from the top, and margin.y stays as
    // it was.
    if (vertical && place.anchorMin.y == 1 && place.anchorMax.y == 1)
        margin.y = std::clamp(-place.anchoredPosition.y - place.sizeDelta.y * (1 - place.pivot.y), 0.0f, 64.0f);
    if (horizontal && place.anchorMin.x == 0 && place.anchorMax.x == 0)
        margin.x = std::clamp(place.anchoredPosition.x - place.sizeDelta.x * place.pivot.x, 0.0f, 64.0f);
}

void ScrollView::OnDisable() {
    holder = nullptr;
    velocity = wheelLeft = Vector2(0);
}

/// To the right and down, as one reads.
Vector2 ScrollView::Scrolled() const {
    if (!content) return Vector2(0);
    // The content's localPosition is compared with the viewport's own rectangle, which holds only
    // while the content is a direct child of the viewport and not rotated.
    const Rect view = Viewport()->Rect(), page = content->Rect();
    content->Settle();
    const Vector2 at(content->entity->localPosition), scale(content->entity->localScale);
    return {view.x + margin.x - (at.x + page.x * scale.x),
        at.y + (page.y + page.height) * scale.y - (view.y + view.height - margin.y)};
}

Vector2 ScrollView::Range() const {
    if (!content) return Vector2(0);
    // 2000 of content with a margin of 20 in a view of 400 gives 2000 + 40 - 400 = 1640. Content
    // that is shorter than the view gives 0, never a negative range.
    const Vector2 room = content->Size() * Vector2(content->entity->localScale) + margin * 2.0f - ViewSize();
    return {horizontal ? std::max(0.0f, room.x) : 0, vertical ? std::max(0.0f, room.y) : 0};
}

/// What goes beyond the ends, with its sign.
static Vector2 Beyond(Vector2 place, Vector2 range) { return place - glm::clamp(place, Vector2(0), range); }

void ScrollView::ScrollTo(Vector2 place) {
    if (!content) return;
    // The signs differ by axis: scrolling right moves the content left, scrolling down moves it
    // up.
    const Vector2 moved = place - Scrolled();
    if (std::abs(moved.x) > 1e-4f || std::abs(moved.y) > 1e-4f)
        content->AnchoredPosition(content->AnchoredPosition() + Vector2(horizontal ? -moved.x : 0, vertical ? moved.y : 0));
    Tell();
}

Vector2 ScrollView::NormalizedPosition() const {
    const Vector2 place = Scrolled(), range = Range(), view = ViewSize();
    // A pull beyond a short list counts by the window's size
    const float x = range.x > 0 ? place.x / range.x : place.x / std::max(1.0f, view.x),
                y = range.y > 0 ? place.y / range.y : place.y / std::max(1.0f, view.y);
    return {horizontal ? x : 0, vertical ? 1 - y : 1};
}
void ScrollView::NormalizedPosition(Vector2 value) {
    // The range depends on the margin, so that is read from the template before the content is
    // moved for the first time.
    if (lastTold.x < -1e29f) Awake();    // a list may fill itself before its view wakes
    velocity = wheelLeft = Vector2(0);
    const Vector2 range = Range();
    ScrollTo({value.x * range.x, (1 - value.y) * range.y});
}
void ScrollView::VerticalPosition(float value) { NormalizedPosition({NormalizedPosition().x, value}); }
void ScrollView::HorizontalPosition(float value) { NormalizedPosition({value, NormalizedPosition().y}); }

/// Bars and listeners hear of every move of the content, whoever moved it.
void ScrollView::Tell() {
    const Vector2 place = Scrolled(), range = Range();
    if (place == lastTold && range == lastRange) return;
    // The first report only sets the state to compare with: bars get their values, but onChange of
    // the view stays silent.
    const bool hasMoved = lastTold.x > -1e29f && place != lastTold;
    lastTold = place;
    lastRange = range;
    const Vector2 now = NormalizedPosition(), view = ViewSize();
    const Vector2 beyond = glm::abs(Beyond(place, range));
    auto tellBar = [&](const Ref<ScrollBar>& one, int axis) {
        if (!one) return;
        one->view = this;
        one->isHorizontal = axis == 0;
        // A view of 400 over a range of 1640 gives 400 / 2040, about 0.2. Pulled 100 beyond an end
        // it shrinks to 300 / 2040, about 0.15.
        one->size = range[axis] <= 0 ? 1 : std::max(0.02f, (view[axis] - beyond[axis]) / (view[axis] + range[axis]));
        const bool isNew = one->value != now[axis];
        one->value = now[axis];
        if (isNew || hasMoved) one->onChange(now[axis]);
    };
    tellBar(VerticalBar(), 1);
    tellBar(HorizontalBar(), 0);
    if (hasMoved) onChange(now);
}

void ScrollView::TakeBar(const ScrollBar& from, float value) {
    velocity = wheelLeft = Vector2(0);
    Vector2 place = Scrolled();
    const Vector2 range = Range();
    if (from.isHorizontal) place.x = value * range.x;
    else place.y = (1 - value) * range.y;
    const Vector2 moved = place - Scrolled();
    if (content && moved != Vector2(0))
        content->AnchoredPosition(content->AnchoredPosition() + Vector2(horizontal ? -moved.x : 0, vertical ? moved.y : 0));
    lastTold = Scrolled();    // the bar itself tells its listeners
    onChange(NormalizedPosition());
}

// ---- finger and wheel

void ScrollView::OnInitializePotentialDrag(Ref<PointerEvent>) { velocity = wheelLeft = Vector2(0); }

void ScrollView::OnBeginDrag(Ref<PointerEvent> event) {
    if (event->button != 0 || !IsActiveAndEnabled()) return;
    const auto point = RectTool::ToLocal(Viewport(), event->position);
    if (!point) return;
    holder = event;
    velocity = Vector2(0);
    // Where the finger holds the content, as if nothing gave way
    const Vector2 place = Scrolled(), range = Range(), view = glm::max(ViewSize(), Vector2(1));
    const Vector2 beyond = Beyond(place, range);
    Vector2 pull(0);
    for (int axis = 0; axis < 2; ++axis)
        if (beyond[axis] != 0) {
            // This undoes the formula in OnDrag, so content caught while it is still beyond an end
            // does not jump under the finger. The share stays below 1, or the next line would
            // divide by zero.
            const float share = std::min(0.95f, std::abs(beyond[axis]) / view[axis]);
            pull[axis] = std::copysign(share / (1 - share) * view[axis] / Stiffness, beyond[axis]);
        }
    grip = Vector2(point->x, -point->y) + (place - beyond + pull);
}

void ScrollView::OnDrag(Ref<PointerEvent> event) {
    if (!holder || event != holder) return;
    const auto point = RectTool::ToLocal(Viewport(), event->position);
    if (!point) return;
    const Vector2 range = Range(), view = glm::max(ViewSize(), Vector2(1));
    Vector2 place = grip - Vector2(point->x, -point->y);
    const Vector2 pull = Beyond(place, range);
    for (int axis = 0; axis < 2; ++axis)
        if (pull[axis] != 0) {    // the further, the harder
            // In a view of 400 a pull of 200 too far gives 1 - 1 / 1.275 = 0.216 of the view, so
            // 86 are followed. However long the pull, it stays below one view. Without elastic the
            // content stops at the end.
            const float given = elastic ? (1 - 1 / (std::abs(pull[axis]) * Stiffness / view[axis] + 1)) * view[axis] : 0;
            place[axis] += std::copysign(given, pull[axis]) - pull[axis];
        }
    if (!horizontal) place.x = Scrolled().x;
    if (!vertical) place.y = Scrolled().y;
    ScrollTo(place);
}

void ScrollView::OnEndDrag(Ref<PointerEvent> event) {
    if (event == holder) holder = nullptr;
}

void ScrollView::OnScroll(Ref<PointerEvent> event) {
    if (!IsActiveAndEnabled()) return;
    velocity = Vector2(0);
    const float way = -event->scrollDelta.y * sensitivity * 2;
    if (vertical) wheelLeft.y += way;
    else if (horizontal) wheelLeft.x += way;
}

void ScrollView::LateUpdate() {
    if (!content) return;
    if (holder) {    // the entry that passed it on may have gone
        if (holder->isDragging) OnDrag(holder);
        else holder = nullptr;
    }
    const float time = Frame::unscaledDeltaTime;
    const Vector2 range = Range();
    Vector2 place = Scrolled();
    // Lists that build themselves put their content to the very edge: that is the start, too
    if (range != lastRange && !holder && place.y > 0 && place.y <= margin.y) place.y = 0;
    if (range != lastRange && !holder && place.x > 0 && place.x <= margin.x) place.x = 0;
    if (holder) {
        // Each frame counts by a tenth of a second: at 60 frames a second the newest speed weighs
        // one sixth, so a single uneven frame hardly changes the throw.
        if (time > 0 && lastTold.x > -1e29f) velocity = Lerp(velocity, (place - dragged) / time, std::min(1.0f, time * 10));
        dragged = place;
        return Tell();
    }
    dragged = place;
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis == 0 ? horizontal : vertical)) continue;
        const float beyond = Beyond(place, range)[axis];
        if (wheelLeft[axis] != 0) {
            const float step =
                std::abs(wheelLeft[axis]) < 0.5f ? wheelLeft[axis] : wheelLeft[axis] * (1 - std::exp(-time / WheelTime));
            wheelLeft[axis] -= step;
            // The bounds widen to the present place: the wheel can bring back content that is
            // beyond an end, but not push it further.
            place[axis] = std::clamp(place[axis] + step, std::min(0.0f, place[axis]), std::max(range[axis], place[axis]));
        } else if (beyond != 0) {
            velocity[axis] = 0;
            // After 0.07 seconds 37 of 100 are left. The last half unit is taken at once, since
            // the curve alone would never reach the end.
            const float left = elastic ? beyond * std::exp(-time / SpringTime) : 0;
            place[axis] -= std::abs(left) < 0.5f ? beyond : beyond - left;
        } else if (velocity[axis] != 0) {
            if (!inertia || std::abs(velocity[axis]) < 10) {
                velocity[axis] = 0;
                continue;
            }
            place[axis] += velocity[axis] * time;
            // The power of the time makes the glide the same at any frame rate: 1000 a second has
            // become 130 after one second.
            velocity[axis] *= std::pow(SlowDown, time);
            if (const float over = Beyond(place, range)[axis]; over != 0) {    // it swings out a little
                place[axis] -= over * (elastic ? 0.5f : 1.0f);
                velocity[axis] = 0;
            }
        }
    }
    ScrollTo(place);
}
