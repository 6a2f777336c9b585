#include "input/Input.h"
#include "graphics/Screen.h"

namespace {

struct InputState {
    List<InputEvent> waiting, events;
    List<Touch> touches;
    Vector2 mouse{0}, lastMouse{0};
    bool isDown[3] = {}, wentDown[3] = {}, wentUp[3] = {};
    bool isMouseLost = false;
    float wheel = 0;
    std::set<Key> keys, pressed, released;
    optional<Rect> textArea;
    bool hasLeftComposing = false;
};
PerGame<InputState> state;

bool HasEnded(const Touch& touch) { return touch.phase >= TouchPhase::Ended; }

void TakeFinger(InputState& now, const InputEvent& event) {
    auto place = std::find_if(
        now.touches.begin(), now.touches.end(), [&](auto& touch) { return touch.fingerId == event.pointer && !HasEnded(touch); });
    if (event.kind == InputKind::PointerDown) {
        if (place == now.touches.end())
            now.touches.Add({event.pointer, event.position, TouchPhase::Began, {}, event.position, Frame::unscaledTime});
        return;
    }
    if (place == now.touches.end()) return;
    place->delta += event.position - place->position;
    place->position = event.position;
    if (event.kind == InputKind::PointerUp) place->phase = event.isLost ? TouchPhase::Canceled : TouchPhase::Ended;
    else if (place->phase != TouchPhase::Began) place->phase = TouchPhase::Moved;
}

void Take(InputState& now, const InputEvent& event) {
    switch (event.kind) {
    case InputKind::PointerDown:
    case InputKind::PointerMove:
    case InputKind::PointerUp: {
        if (event.pointer >= 0) return TakeFinger(now, event);
        now.mouse = event.position;
        if (event.kind == InputKind::PointerMove) return;
        const int button = std::min(-event.pointer - 1, 2);
        if (event.kind == InputKind::PointerUp && !now.isDown[button]) return;    // let go before, when the window lost the focus
        now.isDown[button] = event.kind == InputKind::PointerDown;
        (now.isDown[button] ? now.wentDown : now.wentUp)[button] = true;
        now.isMouseLost = event.isLost;
        return;
    }
    case InputKind::Wheel: now.wheel += event.amount; return;
    case InputKind::KeyDown:
        if (now.keys.insert(event.key).second) now.pressed.insert(event.key);
        return;
    case InputKind::KeyUp:
        if (now.keys.erase(event.key)) now.released.insert(event.key);
        return;
    case InputKind::Text:
    case InputKind::TextEditing: return;
    }
}

bool IsDown(const InputState& now, int pointer) {
    if (pointer < 0) return now.isDown[std::min(-pointer - 1, 2)];
    return now.touches.Any([&](auto& touch) { return touch.fingerId == pointer && !HasEnded(touch); });
}

/// Of a finger that lifts while another comes down, a screen may tell in any order.
void LiftFirst(InputState& now) {
    if (now.waiting.Count() < 2) return;
    auto &first = now.waiting[0], &second = now.waiting[1];
    const bool isLate = first.kind == InputKind::PointerDown && second.kind == InputKind::PointerUp;
    if (isLate && first.pointer != second.pointer && IsDown(now, second.pointer)) std::swap(first, second);
}

float ShorterSide() { return float(std::min(Screen::Width(), Screen::Height())); }

/// A hand that holds the screen rests on its rim. It goes when a finger comes, or that one would be the second of two.
/// Until it lifts, nothing hears of it any more.
optional<Touch> HoldingHand(const InputState& now) {
    constexpr float Wobble = 0.02f, Rest = 1;    // of the shorter side; seconds
    for (auto& touch : now.touches)
        if (!HasEnded(touch) && Input::IsAtRim(touch.start) && Frame::unscaledTime - touch.startTime > Rest &&
            glm::distance(touch.position, touch.start) < Wobble * ShorterSide())
            return touch;
    return {};
}

/// A mouse may tell its place a thousand times a second. Who is under it is looked up once a frame: only the last place counts.
bool GoesOn(const InputState& now, const InputEvent& event) {
    if (event.kind != InputKind::PointerMove || now.events.IsEmpty()) return false;
    auto& last = now.events.Last();
    return last.kind == InputKind::PointerMove && last.pointer == event.pointer;
}

/// What came since the last frame becomes this frame's state. A press that comes and goes within one frame is seen to
/// begin, then to end.
void Begin() {
    auto& now = state.Get();
    now.touches.RemoveWhere(HasEnded);
    now.lastMouse = now.mouse;
    for (auto& touch : now.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = Vector2(0);
    }
    for (int button = 0; button < 3; ++button) now.wentDown[button] = now.wentUp[button] = false;
    now.pressed.clear();
    now.released.clear();
    now.wheel = 0;
    now.events.clear();
    std::set<int> changed;     // pointers that have gone down or up in this frame
    bool hasLifted = false;    // then the next one comes down in the next frame: two quick taps are no pinch
    while (!now.waiting.IsEmpty()) {
        LiftFirst(now);
        auto event = now.waiting.First();
        const bool isPress = event.kind == InputKind::PointerDown || event.kind == InputKind::PointerUp;
        if (event.kind == InputKind::PointerDown && hasLifted) break;
        if (isPress && !changed.insert(event.pointer).second) break;    // and all that follows keeps its order
        const auto hand = event.kind == InputKind::PointerDown && event.pointer >= 0 ? HoldingHand(now) : std::nullopt;
        if (event.kind == InputKind::PointerDown && IsDown(now, event.pointer)) {
            event.kind = InputKind::PointerUp;    // nobody has heard the last one end
            event.isLost = true;
        } else if (hand)
            event = {.kind = InputKind::PointerUp, .pointer = hand->fingerId, .position = hand->position, .isLost = true};
        else now.waiting.RemoveAt(0);
        hasLifted |= event.kind == InputKind::PointerUp;
        Take(now, event);
        if (GoesOn(now, event)) now.events.RemoveAt(now.events.Count() - 1);
        auto& taken = now.events.Add(event);
        taken.isShift = now.keys.contains(Key::LeftShift) || now.keys.contains(Key::RightShift);
        taken.isControl = now.keys.contains(Key::LeftControl) || now.keys.contains(Key::RightControl);
    }
}
const Core::InFrame beginning(Phase::Input, &Begin, -100);

}    // namespace

void Input::Feed(InputEvent event) {
    auto& waiting = state.Get().waiting;
    // GNOME forgets what is being composed once a press comes, and tells that first: it stays, as on other desktops
    if (event.kind == InputKind::PointerDown && !waiting.IsEmpty() && waiting.Last().kind == InputKind::TextEditing)
        waiting.Last().isLost |= waiting.Last().text.empty();
    waiting.Add(std::move(event));
}
void Input::LetGo() {
    const auto& now = state.Get();
    const auto end = [](int pointer, Vector2 place) {
        Feed({.kind = InputKind::PointerUp, .pointer = pointer, .position = place, .isLost = true});
    };
    for (auto& event : List(now.waiting))
        if (event.kind == InputKind::PointerDown) end(event.pointer, event.position);
    for (auto& touch : now.touches) end(touch.fingerId, touch.position);
    for (int button = 0; button < 3; ++button)
        if (now.isDown[button]) end(-1 - button, now.mouse);
    for (auto key : now.keys) Feed({.kind = InputKind::KeyUp, .key = key});
    Feed({.kind = InputKind::TextEditing, .isLost = true});
}

const List<Touch>& Input::Touches() { return state.Get().touches; }
List<Touch> Input::Presses() {
    auto& now = state.Get();
    auto presses = now.touches;
    if (!now.isDown[0] && !now.wentUp[0]) return presses;
    const Vector2 way = now.mouse - now.lastMouse;
    const auto phase = now.wentUp[0]       ? (now.isMouseLost ? TouchPhase::Canceled : TouchPhase::Ended)
                       : now.wentDown[0]   ? TouchPhase::Began
                       : way != Vector2(0) ? TouchPhase::Moved
                                           : TouchPhase::Stationary;
    presses.Insert(0, {-1, now.mouse, phase, way});
    return presses;
}
bool Input::IsAtRim(Vector2 place) {
    constexpr float Rim = 0.03f;    // of the shorter side
    const Vector2 inside = glm::min(place, Screen::Size() - place);
    return std::min(inside.x, inside.y) < Rim * ShorterSide();
}
Vector2 Input::MousePosition() { return state.Get().mouse; }
bool Input::MouseWentDown(int button) { return button >= 0 && button < 3 && state.Get().wentDown[button]; }
bool Input::MouseIsDown(int button) { return button >= 0 && button < 3 && state.Get().isDown[button]; }
bool Input::MouseWentUp(int button) { return button >= 0 && button < 3 && state.Get().wentUp[button]; }
float Input::Wheel() { return state.Get().wheel; }
bool Input::WentDown(Key key) { return state.Get().pressed.contains(key); }
bool Input::IsDown(Key key) { return state.Get().keys.contains(key); }
bool Input::WentUp(Key key) { return state.Get().released.contains(key); }
const List<InputEvent>& Input::Events() { return state.Get().events; }
optional<Rect> Input::TextArea() { return state.Get().textArea; }
void Input::TextArea(optional<Rect> area) { state.Get().textArea = area; }
void Input::LeaveComposing() { state.Get().hasLeftComposing = true; }
bool Input::HasLeftComposing() { return std::exchange(state.Get().hasLeftComposing, false); }
