#include "input/Input.h"

namespace {

struct InputState {
    List<InputEvent> waiting, events;
    List<Touch> touches;
    Vector2 mouse{0};
    bool isDown[3] = {}, wentDown[3] = {}, wentUp[3] = {};
    float wheel = 0;
    std::set<Key> keys, pressed, released;
    optional<Rect> textArea;
};
PerGame<InputState> state;

void TakeFinger(InputState& now, const InputEvent& event) {
    auto place = std::find_if(now.touches.begin(), now.touches.end(), [&](auto& touch) { return touch.fingerId == event.pointer && touch.phase != TouchPhase::Ended; });
    if (event.kind == InputKind::PointerDown) {
        if (place == now.touches.end()) now.touches.Add({event.pointer, event.position, TouchPhase::Began});
        return;
    }
    if (place == now.touches.end()) return;
    place->delta += event.position - place->position;
    place->position = event.position;
    if (event.kind == InputKind::PointerUp) place->phase = TouchPhase::Ended;
    else if (place->phase != TouchPhase::Began) place->phase = TouchPhase::Moved;
}

void Take(InputState& now, const InputEvent& event) {
    switch (event.kind) {
    case InputKind::PointerDown: case InputKind::PointerMove: case InputKind::PointerUp: {
        if (event.pointer >= 0) return TakeFinger(now, event);
        now.mouse = event.position;
        if (event.kind == InputKind::PointerMove) return;
        const int button = std::min(-event.pointer - 1, 2);
        if (event.kind == InputKind::PointerUp && !now.isDown[button]) return;       // let go before, when the window lost the focus
        now.isDown[button] = event.kind == InputKind::PointerDown;
        (now.isDown[button] ? now.wentDown : now.wentUp)[button] = true;
        return;
    }
    case InputKind::Wheel: now.wheel += event.amount; return;
    case InputKind::KeyDown: if (now.keys.insert(event.key).second) now.pressed.insert(event.key); return;
    case InputKind::KeyUp: if (now.keys.erase(event.key)) now.released.insert(event.key); return;
    case InputKind::Text: case InputKind::TextEditing: return;
    }
}

/// What came since the last frame becomes this frame's state. A finger that comes and goes within one frame is seen to begin, then to end.
void Begin() {
    auto& now = state.Get();
    now.touches.RemoveWhere([](auto& touch) { return touch.phase == TouchPhase::Ended; });
    for (auto& touch : now.touches) { touch.phase = TouchPhase::Stationary; touch.delta = Vector2(0); }
    for (int button = 0; button < 3; ++button) now.wentDown[button] = now.wentUp[button] = false;
    now.pressed.clear();
    now.released.clear();
    now.wheel = 0;
    now.events.clear();
    List<InputEvent> later;
    for (auto& event : std::exchange(now.waiting, {})) {
        const bool endsEarly = event.kind == InputKind::PointerUp && event.pointer >= 0
            && now.touches.Any([&](auto& touch) { return touch.fingerId == event.pointer && touch.phase == TouchPhase::Began; });
        if (endsEarly || later.Any([&](auto& waits) { return event.pointer >= 0 && waits.pointer == event.pointer; })) { later.Add(event); continue; }
        Take(now, event);
        auto& taken = now.events.Add(event);
        taken.isShift = now.keys.contains(Key::LeftShift) || now.keys.contains(Key::RightShift);
        taken.isControl = now.keys.contains(Key::LeftControl) || now.keys.contains(Key::RightControl);
    }
    later.AddRange(now.waiting);
    now.waiting = std::move(later);
}
const Core::InFrame beginning(Phase::Input, &Begin, -100);

}  // namespace

void Input::Feed(InputEvent event) { state.Get().waiting.Add(std::move(event)); }

const List<Touch>& Input::Touches() { return state.Get().touches; }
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
