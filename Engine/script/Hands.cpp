/*
 * Feeds made-up pointers, keys, focus and window sizes into Input and Screen. The wishes carry out
 * a script's `let` lines; two of them leave a choice behind, `trouble` for Disturb and
 * Hands::pointer for later presses. Disturb starts the chosen trouble around a held pointer, while
 * Meddle strings random gestures together until its time is up. What lasts waits in Rest, which
 * counts time and not frames.
 */
#include "script/Hands.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "script/Eyes.h"
#include "script/Script.h"
#include "ui/Canvas.h"

namespace {

constexpr int Second = 5, Third = 6;    // fingers that no step uses

void Point(InputKind kind, Vector2 place, int pointer) { Input::Feed({.kind = kind, .pointer = pointer, .position = place}); }
void Hit(Key key) {
    for (auto kind : {InputKind::KeyDown, InputKind::KeyUp}) Input::Feed({.kind = kind, .key = key});
}

/// Fingers that go down in the same moment, move the same way and lift together.
Task<> Draw(List<std::pair<int, Vector2>> fingers, Vector2 way, int moments) {
    for (auto& [finger, place] : fingers) Point(InputKind::PointerDown, place, finger);
    co_await Hands::Rest();
    // `way` is the whole distance. Each place is reckoned from the start, so rounding doesn't add
    // up: {150, 40} in 5 moments gives {30, 8}, {60, 16} and so on. With 0 moments the fingers
    // lift at `place + way` without a move.
    for (int moment = 1; moment <= moments; ++moment) {
        for (auto& [finger, place] : fingers)
            Point(InputKind::PointerMove, place + way * (float(moment) / float(moments)), finger);
        co_await Hands::Rest();
    }
    for (auto& [finger, place] : fingers) Point(InputKind::PointerUp, place + way, finger);
    co_await EndOfFrame();
}
/// Down and up before the game has looked once.
void Click(Vector2 place, int pointer) {
    for (auto kind : {InputKind::PointerMove, InputKind::PointerDown, InputKind::PointerUp}) Point(kind, place, pointer);
}
Task<> LookAway(int moments) {
    Screen::HasFocus(false);
    co_await Hands::Rest(moments);
    Screen::HasFocus(true);
}
Task<> Resize(int moments) {
    const Vector2 before = Screen::Size();
    Screen::SetSize(1024, 768);
    co_await Hands::Rest(moments);
    Screen::SetSize(int(before.x), int(before.y));
}

struct Trouble {
    const char* name;
    Task<> (*make)(Vector2 held, int pointer);
};
const Trouble troubles[] = {{"finger", [](Vector2 held, int) { return Draw({{Second, held + Vector2(200, 60)}}, {150, 40}, 5); }},
    {"focus", [](Vector2, int) { return LookAway(5); }},
    {"back",
        [](Vector2, int) -> Task<> {
    // This is no coroutine: the key is fed as soon as `make` is called, and only the rest is left
    // to await.
    Hit(Key::Escape);
    return Hands::Rest(2);
}},
    {"lost",
        [](Vector2 held, int pointer) -> Task<> {
    Input::Feed({.kind = InputKind::PointerUp, .pointer = pointer, .position = held, .isLost = true});
    return Hands::Rest(2);
}},
    {"size", [](Vector2, int) { return Resize(5); }}, {"click", [](Vector2 held, int pointer) -> Task<> {
    Point(InputKind::PointerUp, held, pointer);
    Click(held, pointer);
    return Hands::Rest(2);
}}};
const Trouble* trouble = troubles;

Vector2 PointOf(const string& text) { return *Eyes::Find({.kind = ScriptTargetKind::Point, .detail = text}); }

/// let trouble focus: so is each `disturbed` step disturbed from here on
const ScriptWish wantsTrouble("trouble", [](const string& name) {
    trouble = std::find_if(std::begin(troubles), std::end(troubles), [&](auto& one) { return one.name == name; });
    if (trouble == std::end(troubles)) throw Error("no hand is disturbed by \"{0}\"", name);
});
const ScriptWish hand("hand", [](const string& what) { Hands::pointer = what == "finger" ? 0 : -1; });
const ScriptWish focus("focus", [](const string& what) { Screen::HasFocus(what != "lost"); });
const ScriptWish size("size", [](const string& what) {
    // "1280x720" gives 1280 by 720. A lone "800" is both first and last part and gives a square; a
    // part that is no number falls back to 1920 or 1080.
    const auto sides = Split(what, "x");
    Screen::SetSize(ParseNumber<int>(sides[0]).value_or(1920), ParseNumber<int>(sides.back()).value_or(1080));
});
const ScriptWish press("press", [](const string& what) {
    for (auto kind : {ScriptTargetKind::Name, ScriptTargetKind::Text})
        if (auto place = Eyes::Find({.kind = kind, .text = what}, false)) return Click(*place, Hands::pointer);
    throw Error("\"{0}\" can't be pressed", what);
});
const ScriptWish raw("raw", [](const string& what) {
    for (auto& part : Split(what, ";")) {
        const auto words = Split(string(Trim(part)), " ");
        const auto pointer = ParseNumber<int>(words[0]);
        const bool isWhole = pointer && words.size() == 3 && List<string>{"down", "to", "up"}.Contains(words[1]);
        if (!isWhole) throw Error("write: let raw \"1 down 160,965; 2 down 590,965\"");
        // Scripts count fingers from 1 and Input from 0: 1 becomes 0, and 0 becomes -1, the mouse.
        Point(words[1] == "down" ? InputKind::PointerDown
              : words[1] == "to" ? InputKind::PointerMove
                                 : InputKind::PointerUp,
            PointOf(words[2]), *pointer - 1);
    }
});

}    // namespace

Task<> Hands::Disturb(Vector2 held, int pointer) { return trouble->make(held, pointer); }

Task<> Hands::Rest(int moments) {
    // If TestStep is 40 ms, a moment is 39 ms: one such frame is enough even with a rounding
    // error, and frames of 7 ms need six. With 0 moments no frame passes.
    for (; moments > 0; --moments)
        for (const double end = Frame::RealTime() + Moment; Frame::RealTime() < end;) co_await EndOfFrame();
}

Vector2 Hands::Anywhere(const List<string>& except) {
    const Vector2 point(Random(0.0f, Screen::Size().x), Random(0.0f, Screen::Size().y));
    // What lies on top may be a mere label, so its parents are asked too. An excepted name among
    // them draws a new point, so part of the screen must lie outside these names.
    for (auto part = UIRaycast::First(point).object; part; part = part->Parent())
        if (except.Contains(part->name)) return Anywhere(except);
    return point;
}

// `except` is a copy, as the coroutine may outlive the caller's list. `end` is looked at between
// gestures only, so the last one may run past it.
Task<> Hands::Meddle(double end, List<string> except) {
    while (Frame::unscaledTime < end) {
        const auto controls = Eyes::Pressable(except);
        const auto some = [&] {
            return controls.IsEmpty() || Random(0, 3) == 0 ? Anywhere(except) : controls[Random(0, controls.Count())];
        };
        // 0 to 2 hold still, 3 and 4 drag by up to half the screen each way, 5 to 7 move two
        // fingers; 8 to 11 have one gesture each.
        const int kind = Random(0, 12);
        if (kind < 3) co_await Draw({{Second, some()}}, {0, 0}, Random(0, 30));
        else if (kind < 5) co_await Draw({{Second, some()}}, Anywhere({}) - Screen::Size() * 0.5f, 10);
        else if (kind < 8)
            co_await Draw({{Second, some()}, {Third, some()}}, {Random(-100.0f, 100.0f), Random(-100.0f, 500.0f)}, 10);
        else if (kind < 9) co_await LookAway(Random(1, 30));
        else if (kind < 10) co_await Resize(Random(1, 30));
        else if (kind < 11) co_await Draw({{-2, some()}}, {0, 200}, 10);
        else Click(some(), -1);
        // A click lets no frame pass by itself. Without at least one moment here, time might not
        // go on between two rounds.
        co_await Rest(Random(1, 40));
    }
}
