/*
 * Turns the input of a frame into calls on the objects of the scene. HandOut takes the events in
 * their order: pointer events find what lies under them and then pass through Hover, Press, Drag
 * and Release, while the wheel goes to what is under the mouse and keys go to the selected object.
 * ReceiverOf climbs from an object to the nearest one that hears a kind, and Send calls the
 * handlers on that one object. The state of each pointer, the selection and the main switch live
 * in one Pointers per game, which the functions of EventSystem read and change too.
 */
#include "ui/Events.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "ui/CanvasPainter.h"
#include "ui/BasicControls.h"

DESCRIBE(EventTrigger, Component, (onEnter), (onExit), (onDown), (onUp), (onClick), (onPotentialDrag), (onBeginDrag), (onDrag),
    (onEndDrag), (onDrop), (onScroll), (onUpdateSelected), (onSelect), (onDeselect), (onMove), (onSubmit), (onCancel));
DESCRIBE(PointerEvent, Object);

void PointerHandler::Handle(PointerKind kind, const Ref<PointerEvent>& event) {
    switch (kind) {
    case PointerKind::Enter: return OnPointerEnter(event);
    case PointerKind::Exit: return OnPointerExit(event);
    case PointerKind::Down: return OnPointerDown(event);
    case PointerKind::Up: return OnPointerUp(event);
    case PointerKind::Click: return OnPointerClick(event);
    case PointerKind::PotentialDrag: return OnInitializePotentialDrag(event);
    case PointerKind::BeginDrag: return OnBeginDrag(event);
    case PointerKind::Drag: return OnDrag(event);
    case PointerKind::EndDrag: return OnEndDrag(event);
    case PointerKind::Drop: return OnDrop(event);
    case PointerKind::Scroll: return OnScroll(event);
    case PointerKind::UpdateSelected: return OnUpdateSelected(event);
    case PointerKind::Select: return OnSelect(event);
    case PointerKind::Deselect: return OnDeselect(event);
    case PointerKind::Move: return OnMove(event);
    case PointerKind::Submit: return OnSubmit(event);
    case PointerKind::Cancel: return OnCancel(event);
    }
}

// The kind's number is the index, so this row must keep the order of PointerKind; a new kind needs
// its place here and a case in Handle.
EventList<Ref<PointerEvent>>& EventTrigger::Entries(PointerKind kind) {
    EventList<Ref<PointerEvent>>* all[] = {&onEnter, &onExit, &onDown, &onUp, &onClick, &onPotentialDrag, &onBeginDrag, &onDrag,
        &onEndDrag, &onDrop, &onScroll, &onUpdateSelected, &onSelect, &onDeselect, &onMove, &onSubmit, &onCancel};
    return *all[size_t(kind)];
}

// ---- who gets what

static bool Hears(const Entity& object, PointerKind kind) {
    // An inactive object counts as deaf, so ReceiverOf goes on to the objects above it.
    if (!object.IsActiveInScene()) return false;
    for (auto& component : object.Components())
        if (component->IsActiveAndEnabled())
            if (auto* handler = dynamic_cast<PointerHandler*>(component.pointer); handler && handler->Hears(kind)) return true;
    return false;
}

bool EventSystem::Send(const Ref<Entity>& target, PointerKind kind, const Ref<PointerEvent>& event) {
    if (!target || !target->IsActiveInScene()) return false;
    bool isHeard = false;
    // Walks a list of its own, because a handler may add or remove components of the target.
    for (auto& component : List(target->Components())) {
        if (!component->IsActiveAndEnabled()) continue;    // one before it may have switched it off
        auto* handler = dynamic_cast<PointerHandler*>(component.pointer);
        if (!handler || !handler->Hears(kind)) continue;
        isHeard = true;
        Guard([&] { handler->Handle(kind, event); });
    }
    return isHeard;
}

// The target itself comes first, then its parents; null when none of them hears the kind.
Ref<Entity> EventSystem::ReceiverOf(const Ref<Entity>& target, PointerKind kind) {
    for (auto place = target; place; place = place->Parent())
        if (::Hears(*place, kind)) return place;
    return nullptr;
}

// Only the nearest receiver gets the event; it does not climb further after that.
Ref<Entity> EventSystem::SendUp(const Ref<Entity>& target, PointerKind kind, const Ref<PointerEvent>& event) {
    auto receiver = ReceiverOf(target, kind);
    if (receiver) Send(receiver, kind, event);
    return receiver;
}

// ---- pointers

namespace {

struct PointerState {
    Ref<PointerEvent> event;
    List<Ref<Entity>> hovered;    // the hit object and all above it
    Ref<Entity> clickTarget;
    // The first follows the pointer with each Point. The second is set at a press and outlasts the
    // release, until the next press or HandOn.
    bool isOverUI = false, beganOverUI = false;
    bool isDown = false;
};

struct Pointers {
    // Fingers have ids from 0 up, mouse buttons -1, -2 and -3. References into a std::map survive
    // insertions, so a PointerState stays valid while handlers cause others to be made.
    std::map<int, PointerState> all;
    Ref<Entity> selected;
    bool isOn = true;
};
PerGame<Pointers> pointers;

PointerState& StateOf(int id) {
    auto& state = pointers.Get().all[id];
    if (!state.event.pointer) {
        state.event = New<PointerEvent>();
        state.event->pointerId = id;
        // -1 becomes button 0, -2 becomes 1, and -3 and all below become 2; a finger counts as
        // button 0.
        state.event->button = id < 0 ? std::min(-id - 1, 2) : 0;
    }
    return state;
}

void Point(PointerState& state, Vector2 position) {
    auto& event = *state.event;
    event.delta = position - event.position;
    event.position = position;
    auto hit = UIRaycast::First(position);
    state.isOverUI = bool(hit.object);
    // Colliders are asked only when no canvas is hit, and isOverUI is already set by then, so a
    // collider never counts as interface.
    if (!hit.object)
        if (auto hits = UIRaycast::InScene(position); !hits.IsEmpty()) hit = hits.First();
    event.hit = hit.object;
    event.worldPosition = hit.worldPosition;
}

// Only the difference between the two chains is told. Moving from one button to its neighbour in a
// panel sends Exit to the first and Enter to the second, while the panel hears nothing.
void Hover(PointerState& state, const Ref<Entity>& hit) {
    List<Ref<Entity>> next;
    for (auto place = hit; place; place = place->Parent()) next.Add(place);
    const auto before = std::exchange(state.hovered, next);
    for (auto& left : before)
        if (left && !next.Contains(left)) EventSystem::Send(left, PointerKind::Exit, state.event);
    for (auto& entered : next)
        if (entered && !before.Contains(entered)) EventSystem::Send(entered, PointerKind::Enter, state.event);
}

void Press(PointerState& state) {
    auto& event = state.event;
    state.isDown = true;
    state.beganOverUI = state.isOverUI;
    event->pressPosition = event->position;
    event->pressTime = Frame::unscaledTime;
    event->isDragging = false;
    event->mayClick = true;
    event->used = false;
    event->delta = Vector2(0);
    // When nothing under the pointer wants selection this is null, and a press there clears the
    // selection. Deselect and Select go out before Down.
    const auto wantsSelection = EventSystem::ReceiverOf(event->hit, PointerKind::Select);
    if (wantsSelection != EventSystem::Selected()) EventSystem::Select(wantsSelection);
    const auto hit = event->hit;
    state.clickTarget = EventSystem::ReceiverOf(hit, PointerKind::Click);
    event->dragged = EventSystem::ReceiverOf(hit, PointerKind::Drag);
    event->pressed = EventSystem::ReceiverOf(hit, PointerKind::Down);
    // Kept apart from pressed, which falls back to the click target: an object that hears Click
    // but not Down is noted as pressed, yet gets no Down.
    const auto receiver = event->pressed;
    if (!event->pressed) event->pressed = state.clickTarget;
    EventSystem::Send(receiver, PointerKind::Down, event);
    if (event->dragged) EventSystem::SendUp(hit, PointerKind::PotentialDrag, event);
}

void Drag(PointerState& state) {
    auto& event = state.event;
    if (!state.isDown || !event->dragged) return;
    if (!event->isDragging) {
        // Measured from the place of the press and not from the last move, so many small steps add
        // up to a drag.
        if (glm::distance(event->position, event->pressPosition) < EventSystem::DragThreshold()) return;
        event->isDragging = true;
        if (event->pressed && event->pressed != event->dragged) {    // a list takes the press away from its entry
            EventSystem::Send(event->pressed, PointerKind::Up, event);
            // Up has been sent just now; emptied, so that Release does not send it again.
            event->pressed = nullptr;
        }
        // An object that hears both Click and Drag can still be clicked after it was dragged; any
        // other click target loses its click.
        if (state.clickTarget != event->dragged) event->mayClick = false;
        EventSystem::Send(event->dragged, PointerKind::BeginDrag, event);
    }
    EventSystem::Send(event->dragged, PointerKind::Drag, event);
}

// The order is Up, Click, Drop, EndDrag, and only then is the press forgotten, so handlers can
// still read dragged and isDragging from the event.
void Release(PointerState& state) {
    auto& event = state.event;
    if (!state.isDown) return;
    state.isDown = false;
    const auto target = event->hit;
    if (event->pressed) EventSystem::Send(event->pressed, PointerKind::Up, event);
    // The release must lead up to the same click target as the press; it may be over another child
    // of it.
    if (event->mayClick && state.clickTarget && EventSystem::ReceiverOf(target, PointerKind::Click) == state.clickTarget)
        EventSystem::Send(state.clickTarget, PointerKind::Click, event);
    if (event->isDragging) {
        EventSystem::SendUp(target, PointerKind::Drop, event);
        EventSystem::Send(event->dragged, PointerKind::EndDrag, event);
    }
    event->pressed = event->dragged = nullptr;
    event->isDragging = event->mayClick = false;
    state.clickTarget = nullptr;
}

/// Nothing is clicked, and what was dragged falls on nothing.
void LetGo(PointerState& state) {
    state.event->mayClick = false;
    // Without a hit Drop finds no receiver, but Up and EndDrag still reach those who wait for
    // them.
    state.event->hit = nullptr;
    Release(state);
}

void TakePointer(const InputEvent& input) {
    auto& state = StateOf(input.pointer);
    const bool isFinger = input.pointer >= 0;
    // A finger counts only from a press that was taken. One that came down while the system was
    // off stays without effect until it is lifted.
    if (isFinger && input.kind != InputKind::PointerDown && !state.isDown) return;
    // The position is set first, so Point finds a delta of 0 and not the jump from an earlier
    // touch.
    if (isFinger && input.kind == InputKind::PointerDown) state.event->position = input.position;
    Point(state, input.position);
    if (isFinger || input.pointer == -1) Hover(state, state.event->hit);    // all buttons share the mouse's place
    if (input.kind == InputKind::PointerDown) Press(state);
    else if (input.kind == InputKind::PointerMove || state.event->delta != Vector2(0)) Drag(state);
    // Moves of the mouse come under -1, so buttons held under the other ids are moved along here.
    if (input.kind == InputKind::PointerMove && input.pointer == -1)
        for (int button : {-2, -3})
            if (auto other = pointers.Get().all.find(button); other != pointers.Get().all.end() && other->second.isDown) {
                Point(other->second, input.position);
                Drag(other->second);
            }
    if (input.kind != InputKind::PointerUp) return;
    input.isLost ? LetGo(state) : Release(state);
    // A lifted finger is nowhere: what it hovered gets its Exit.
    if (isFinger) Hover(state, nullptr);
}

void TakeWheel(const InputEvent& input) {
    auto& state = StateOf(-1);
    // A position of zero means none was given, and the last hit of the mouse is used.
    if (input.position != Vector2(0)) Point(state, input.position);
    auto& event = state.event;
    event->scrollDelta = {0, input.amount};
    EventSystem::SendUp(event->hit, PointerKind::Scroll, event);
    // The event lives on with the pointer, so the amount must not stay in it for later handlers.
    event->scrollDelta = Vector2(0);
}

/// Keys and texts go to who is selected at their moment, in one row with the clicks.
void Type(const InputEvent& input) {
    const auto selected = EventSystem::Selected();
    if (!selected) return;
    const auto way = input.key == Key::Left    ? Vector2(-1, 0)
                     : input.key == Key::Right ? Vector2(1, 0)
                     : input.key == Key::Up    ? Vector2(0, 1)
                     : input.key == Key::Down  ? Vector2(0, -1)
                                               : Vector2(0);
    if (way != Vector2(0)) {
        auto event = New<PointerEvent>();
        // For Move the delta is a direction and not a distance in pixels; up is +y.
        event->delta = way;
        EventSystem::Send(selected, PointerKind::Move, event);
    } else if (input.key == Key::Return || input.key == Key::PadEnter) EventSystem::Send(selected, PointerKind::Submit);
    else if (input.key == Key::Escape) EventSystem::Send(selected, PointerKind::Cancel);
    // The field gets arrows, Return and Escape too, after the handlers have heard them.
    if (auto field = selected->GetComponent<InputField>()) field->Take(input);
}

/// What moved under a resting mouse is noticed a little later.
constexpr int FramesBetweenLooks = 4;

void HandOut() {
    auto& known = pointers.Get();
    // Old touches are dropped before the new events, so a finger lifted in one round can still be
    // asked about until the next. The mouse entries stay.
    std::erase_if(known.all, [](auto& entry) {
        return entry.first >= 0 && !Input::Touches().Any([&](auto& touch) { return touch.fingerId == entry.first; });
    });
    // This repeats in each frame while the system is off, but Release returns at once for pointers
    // that are not down.
    if (!known.isOn)
        for (auto& [id, state] : known.all) LetGo(state);    // or who holds something would never hear of its end
    const auto events = Input::Events();
    const bool hasPointers = events.Any([](auto& event) { return event.kind <= InputKind::Wheel; });
    if (hasPointers) CanvasPainter::Settle();    // what was made since the last picture stands where it belongs
    for (auto& event : events) {
        Guard([&] {
            // Asked anew for each event, since a handler may switch the system off midway. Even
            // then a press notes whether it began over the interface, for OwnsPress.
            if (!known.isOn) {
                if (event.kind == InputKind::PointerDown)
                    StateOf(event.pointer).beganOverUI = bool(UIRaycast::First(event.position).object);
            } else if (event.kind <= InputKind::PointerUp) TakePointer(event);
            else if (event.kind == InputKind::Wheel) TakeWheel(event);
            else if (event.kind != InputKind::KeyUp) Type(event);
        });
    }
    if (!known.isOn) return;
    // Looks only in frames without pointer events and while the left button is up, so a held press
    // is not disturbed.
    if (!hasPointers && Frame::count % FramesBetweenLooks == 0)
        if (auto mouse = known.all.find(-1); mouse != known.all.end() && !mouse->second.isDown) {
            Point(mouse->second, mouse->second.event->position);
            Hover(mouse->second, mouse->second.event->hit);
        }
    // Send skips inactive objects, so this one hears no Deselect; what must end then has to end in
    // OnDisable, as Dropdown does.
    if (known.selected && !known.selected->IsActiveInScene()) EventSystem::Select(nullptr);
    if (known.selected) EventSystem::Send(known.selected, PointerKind::UpdateSelected);
}
const Core::InFrame handingOut(Phase::Input, &HandOut);

}    // namespace

Ref<Entity> EventSystem::Selected() { return pointers.Get().selected ? pointers.Get().selected : nullptr; }
void EventSystem::Select(const Ref<Entity>& object) {
    // The new selection stands before anyone is told. If a Deselect handler selects something
    // else, the check below keeps Select from an object that is no longer selected.
    const auto before = std::exchange(pointers.Get().selected, object);
    if (before == object) return;
    if (before) Send(before, PointerKind::Deselect);
    if (object && pointers.Get().selected == object) Send(object, PointerKind::Select);
}

bool EventSystem::IsOverUI(int pointerId) {
    auto place = pointers.Get().all.find(pointerId);
    if (place == pointers.Get().all.end()) return false;
    // A press that began on the interface still counts after sliding off it, until the release.
    return place->second.isOverUI || (place->second.isDown && place->second.beganOverUI);
}
bool EventSystem::OwnsPress(int pointerId) {
    auto place = pointers.Get().all.find(pointerId);
    // Does not ask whether the pointer is still down, so the answer holds after the release too.
    return place != pointers.Get().all.end() && place->second.beganOverUI;
}
// Gives a press that began on the interface away: OwnsPress turns false, and IsOverUI goes by the
// present place alone.
void EventSystem::HandOn(int pointerId) { StateOf(pointerId).beganOverUI = false; }
// Null for a pointer that has no state. The event is the living one, which changes with further
// input.
Ref<PointerEvent> EventSystem::Pointer(int pointerId) {
    auto place = pointers.Get().all.find(pointerId);
    return place == pointers.Get().all.end() ? nullptr : place->second.event;
}
bool EventSystem::IsOn() { return pointers.Get().isOn; }
// What is held is let go in the next HandOut and not here; the selection stays.
void EventSystem::IsOn(bool value) { pointers.Get().isOn = value; }
// In pixels, growing with the height of the screen: 10 at 1080, 20 at 2160.
float EventSystem::DragThreshold() { return 10 * float(Screen::Height()) / 1080; }
