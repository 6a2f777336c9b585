/*
 * Plays the steps of a script by feeding pointer, key and text events to the input, in coroutines
 * that go on from frame to frame. Play chooses one by the verb; those that aim at a target first
 * let Reach wait until Eyes finds it at rest. The waits of Play set no limit of their own, so a
 * caller must end a step that takes too long. Fingers that are down, the chosen pointer and the
 * disturbance flag outlast a single call, so steps have to follow one another. FollowHabits alone
 * runs beside them, and Reach gives way to it.
 */
#include "script/Fingers.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "script/Eyes.h"
#include "script/Hands.h"
#include "ui/BasicControls.h"

namespace {

constexpr float SecondsOfMove = 0.4f;    // a finger takes its time, or nothing notices that it drags
constexpr double TimeToTrust = 1.02;     // what never stands still is pressed where it is
constexpr float SecondsToShow = 0.5f;    // in which a wrong change would show

// The default pointer is read anew at each call, so a change of Hands::pointer takes effect with
// the next event. A press that must end with the same finger needs it unchanged until then.
void Point(InputKind kind, Vector2 position, int pointer = Hands::pointer) {
    Input::Feed({.kind = kind, .pointer = pointer, .position = position});
}
Vector2 last{-1};    // where the pointer was left

List<ScriptTarget> habits;    // what the player presses whenever he can
optional<Vector2> WantedByHabit() {
    // The order of the list is the order of preference. The camera stays where it is, since this
    // is asked in the middle of other steps.
    for (auto& habit : habits)
        if (auto point = Eyes::Find(habit, false)) return point;
    return {};
}

/// Waits until the target can be pressed and does not move any more, as a window that is just opening.
Task<Vector2> Reach(ScriptTarget target, bool mayMoveCamera = true) {
    optional<Vector2> place;    // where it stands
    // `lost` is the last time without a point, `moved` the last time when it changed its place.
    // While a habit can be pressed the target counts as lost, so both clocks start again
    // afterwards.
    for (double lost = Frame::RealTime(), moved = lost;;) {
        auto point =
            WantedByHabit() ? std::nullopt : Eyes::Find(target, mayMoveCamera);    // that comes first: it may lie over all else
        // A fixed point can't move, so it needs no rest, but it too waits until the habits are
        // done.
        if (point && target.kind == ScriptTargetKind::Point) co_return *point;
        const double now = Frame::RealTime();
        if (!point) lost = now;
        const bool isStill = point && place && glm::distance(*point, *place) < 1;
        if (!isStill) {
            place = point;
            moved = now;
        }
        const double rested = now - moved + Frame::unscaledDeltaTime;    // when the press comes, a frame later
        // A target that keeps moving is taken 1.02 s after it came into view, because moving
        // renews `moved` but not `lost`. Without a point neither condition can hold, as `lost` has
        // just been set to now, so an empty one is never read.
        if ((isStill && rested >= 2 * Hands::Moment) || now - lost >= TimeToTrust) co_return *point;
        co_await EndOfFrame();
    }
}

Task<> Hold(Vector2 point, float seconds) {
    last = point;
    Point(InputKind::PointerMove, point);
    Point(InputKind::PointerDown, point);
    co_await Hands::Rest();
    if (Hands::areDisturbed) co_await Hands::Disturb(point);
    // Half a step is taken off so that rounding does not cost one more frame. With 0 seconds the
    // end has already passed, and the finger goes up right after the rest.
    for (const double end = Frame::unscaledTime + seconds - Frame::TestStep / 2; Frame::unscaledTime < end;)
        co_await EndOfFrame();
    Point(InputKind::PointerUp, point);
    co_await EndOfFrame();
}

/// In each frame of a move it is told how far that has come, from 0 to 1, and tells where the pointer is.
Task<> Move(Func<Vector2, float> follow, int pointer) {
    // Starts as done when no disturbance is wanted. Otherwise the exchange below lets it through
    // once, in the first frame past the middle.
    bool isDisturbed = !Hands::areDisturbed;
    for (float way = 0; way < 1;) {
        way += Frame::unscaledDeltaTime / SecondsOfMove;
        // The last call gets exactly 1, so the pointer arrives at its end, and a sum just below 1
        // does not add a frame. Frames of 0.1 s give 0.25, 0.5, 0.75 and 1.
        if (way > 0.99f) way = 1;
        const Vector2 point = follow(way);
        co_await EndOfFrame();
        if (way > 0.49f && !std::exchange(isDisturbed, true)) co_await Hands::Disturb(point, pointer);
    }
}

/// Moves on to a place. It may travel meanwhile: the view follows the finger.
Task<Vector2> Travel(Vector2 from, Func<optional<Vector2>> place, int pointer = Hands::pointer) {
    // If the place can't be found at first, the finger stays where it is; if it is lost on the
    // way, the last known one remains the goal.
    Vector2 to = place().value_or(from);
    const Func<Vector2, float> follow{nullptr, [&](float way) {
        to = place().value_or(to);
        const Vector2 point = Lerp(from, to, way);
        Point(InputKind::PointerMove, point, pointer);
        return point;
    }};
    // The function holds references to the locals of this coroutine, so the move has to be awaited
    // before they go.
    co_await Move(follow, pointer);
    co_return to;
}
Task<Vector2> TravelAndRest(Vector2 from, Func<optional<Vector2>> place, int pointer = Hands::pointer) {
    const Vector2 to = co_await Travel(from, place, pointer);
    // The end is told three more times with rests between, so the finger stands still there before
    // it turns or lets go.
    for (int rest = 0; rest < 3; ++rest) {
        Point(InputKind::PointerMove, to, pointer);
        co_await Hands::Rest();
    }
    co_return to;
}

/// Presses there, moves over all corners and lets go.
Task<> Draw(Vector2 from, int corners, Func<optional<Vector2>, int> cornerAt) {
    Point(InputKind::PointerMove, from);
    Point(InputKind::PointerDown, from);
    co_await Hands::Rest();
    // The start is not among the corners. Each leg begins where the last one really ended, which
    // may differ from the first aim if the target moved meanwhile.
    for (int i = 0; i < corners; ++i) from = co_await TravelAndRest(from, {nullptr, [cornerAt, i] { return cornerAt(i); }});
    last = from;
    Point(InputKind::PointerUp, from);
    co_await EndOfFrame();
}

// Goes through the targets from the last to the first, so the start is reached last and its point
// is fresh when the finger goes down. From then on the other targets are looked up without moving
// the camera.
Task<> Drag(List<ScriptTarget> targets) {
    // The ends first: the camera must not travel while something is held.
    for (int i = targets.Count() - 1; i > 0; --i) co_await Reach(targets[i]);
    const Vector2 from = co_await Reach(targets[0]);
    co_await Draw(from, targets.Count() - 1, {nullptr, [targets](int i) { return Eyes::Find(targets[i + 1], false); }});
}

/// One finger by itself: it stays down while others move, or keys are pressed.
Task<> MoveFinger(ScriptStep step) {
    // Kept between steps, since a finger goes down in one step and moves or rises in a later one.
    // It holds where each finger was left.
    static std::map<int, Vector2> down;
    // Scripts count fingers from 1 and pointers start at 0; an amount of 0 gives pointer -1, which
    // gets a move before its press.
    const int pointer = int(step.amount) - 1;
    const string& what = step.words[0];
    auto known = down.find(pointer);
    // True in both wrong cases: a finger that is not down is to move or rise, or one that is down
    // is to go down again.
    if ((known == down.end()) != (what == "down"))
        throw Error("this finger is {0}", known == down.end() ? "not down" : "down already");
    if (what == "down") {
        // The camera may move only while no finger of these steps is down, or it would slide away
        // under the one that holds.
        const Vector2 point = co_await Reach(step.targets[0], down.empty());
        if (pointer < 0) Point(InputKind::PointerMove, point);
        Point(InputKind::PointerDown, point, pointer);
        down[pointer] = point;
    } else if (what == "to") {
        // Waits until the target is in view and at rest; its point is not used, as the travel asks
        // for it again in each frame.
        co_await Reach(step.targets[0], false);
        known->second = co_await TravelAndRest(
            known->second, {nullptr, [target = step.targets[0]] { return Eyes::Find(target, false); }}, pointer);
    } else {
        Point(InputKind::PointerUp, known->second, pointer);
        down.erase(known);
    }
    co_await EndOfFrame();
}

Task<> TypeInto(ScriptStep step) {
    Ref<Entity> field;
    if (step.targets.IsEmpty()) field = EventSystem::Selected();
    else {
        while (!(field = Eyes::FindField(step.targets[0]))) co_await EndOfFrame();
        // The script may have named a text beside or inside the field. From here on the target is
        // the field's own name, so that the press goes to the field and not to that text.
        ScriptTarget place = step.targets[0];
        place.kind = ScriptTargetKind::Name;
        place.text = field->name;
        co_await Hold(co_await Reach(place), 0);
    }
    auto input = field ? field->GetComponent<InputField>() : nullptr;
    if (!input) throw Error("no field takes what is typed");
    while (!input->IsFocused()) co_await EndOfFrame();
    // Counted in characters, as one Backspace removes a whole letter even if it takes several
    // bytes.
    const int old = int(ToCharacters(input->Text()).size());
    // Without a target the typing goes on in the selected field, and what stands there is kept.
    // With one, the cursor first goes to the end, so that the Backspaces reach everything.
    if (!step.targets.IsEmpty() && old > 0) {    // what stood there goes, as a player would do it
        Input::Feed({.kind = InputKind::KeyDown, .key = Key::End});
        Input::Feed({.kind = InputKind::KeyUp, .key = Key::End});
        for (int i = 0; i < old; ++i) {
            Input::Feed({.kind = InputKind::KeyDown, .key = Key::Backspace});
            Input::Feed({.kind = InputKind::KeyUp, .key = Key::Backspace});
        }
        co_await EndOfFrame();
    }
    // One event for each character, as a keyboard would send them.
    for (auto character : ToCharacters(step.text))
        Input::Feed({.kind = InputKind::Text, .text = FromCharacters(std::u32string(1, character))});
    co_await EndOfFrame();
}

Task<Vector2> Somewhere(ScriptStep step) {
    if (!step.targets.IsEmpty()) co_return co_await Reach(step.targets[0]);
    co_return Screen::Size() * 0.5f;
}

Task<> Wheel(ScriptStep step) {
    const Vector2 point = co_await Somewhere(step);
    Point(InputKind::PointerMove, point);
    // Turned in notches of at most 1, each with the sign of the amount: -2.5 becomes -1, -1 and
    // -0.5.
    for (float rest = std::abs(step.amount); rest > 0; rest -= 1) {
        Input::Feed({.kind = InputKind::Wheel, .position = point, .amount = std::copysign(std::min(rest, 1.0f), step.amount)});
        co_await Hands::Rest();
    }
}

Task<> Pinch(ScriptStep step) {
    const Vector2 middle = co_await Somewhere(step);
    const float wide = Screen::Size().y * 0.2f;    // half the distance when they are apart
    // The wider of both distances is fixed and the other one follows, so the fingers stay within
    // the same reach. At a height of 1000, an amount of 2 goes from 100 to 200, and 0.5 from 200
    // to 100.
    const float start = step.amount < 1 ? wide : wide / step.amount, end = start * step.amount;
    // Moves both fingers in mirror image and returns the place of the left one, because Move needs
    // a point for pointer 0 if it disturbs.
    const auto both = [&](InputKind kind, float distance) {
        Point(kind, middle - Vector2(distance, 0), 0);
        Point(kind, middle + Vector2(distance, 0), 1);
        return middle - Vector2(distance, 0);
    };
    both(InputKind::PointerDown, start);
    co_await Hands::Rest();
    co_await Move({nullptr, [&](float way) { return both(InputKind::PointerMove, Lerp(start, end, way)); }}, 0);
    both(InputKind::PointerUp, end);
    co_await EndOfFrame();
}

Task<> Press(string names) {
    // All names are looked up before the first key goes down, so a wrong one can't leave a key
    // held. Keys rise in reverse order: of A+B, B is let go first.
    List<Key> keys;
    for (auto& name : Split(names, "+")) {
        auto key = ValueOf<Key>(name);
        if (!key) throw Error("there is no key \"{0}\"", name);
        keys.Add(*key);
    }
    for (auto key : keys) Input::Feed({.kind = InputKind::KeyDown, .key = key});
    co_await Hands::Rest();
    keys.Reverse();
    for (auto key : keys) Input::Feed({.kind = InputKind::KeyUp, .key = key});
    co_await EndOfFrame();
}

/// As somebody plays who reads nothing: he goes where something calls. What does not help after a few presses calls no
/// more for a while.
Task<> GoWhereItCalls(ScriptStep step) {
    constexpr float TimeToSee = 0.8f, LongestSilence = 60, Forgets = 20;
    constexpr int TriesOfOne = 3;
    struct Try {
        Vector2 point;
        double time;
    };
    List<Try> tries;
    double heard = Frame::unscaledTime;
    for (const double end = heard + step.amount;;) {
        const double now = Frame::unscaledTime;
        // Without words the step just plays until its time is over. With words it ends as soon as
        // the expectation fits, and running out of time is an error.
        if (step.words.IsEmpty() ? now >= end : step.Fits(Eyes::Ask(step.words))) co_return;
        if (now >= end) throw Error("in {0} s it has not come to that", step.amount);
        tries.RemoveWhere([&](auto& one) { return now - one.time > Forgets; });
        // A call is turned down when 3 tries within the last 20 s began less than 20 away from its
        // start. Call then goes on to the next caller, so a button that does nothing can't hold
        // the player forever.
        const auto way = Eyes::Call([&](auto& known) {
            return tries.Where([&](auto& one) { return glm::distance(one.point, known[0]) < 20; }).Count() < TriesOfOne;
        });
        if (way.IsEmpty()) {
            // A call that was turned down counts as silence too, as `heard` moves only when one is
            // followed.
            if (now - heard > LongestSilence) throw Error("for {0} s nothing has called the player", LongestSilence);
            co_await Hands::Rest(10);
            continue;
        }
        heard = now;
        tries.Add({way[0], now});
        // A way of several points is drawn as a stroke, a single point is tapped.
        if (way.Count() > 1) co_await Draw(way[0], way.Count() - 1, {nullptr, [way](int i) { return optional(way[i + 1]); }});
        else co_await Hold(way[0], 0);
        // Gives the game time to react before the next question, or the same call might be
        // answered twice.
        for (const double rested = Frame::unscaledTime + TimeToSee; Frame::unscaledTime < rested;) co_await EndOfFrame();
    }
}

/// As a child plays with a phone that it has found: taps, strokes, the back key. What the story names it does not press.
/// `monkey 15m hands` has a sister who wants it, too.
Task<> Monkey(ScriptStep step) {
    constexpr float LongestWait = 60;    // without anything to press
    const auto anywhere = [except = step.words] { return Hands::Anywhere(except); };
    double lastPress = Frame::unscaledTime;
    const double end = lastPress + step.amount;
    const bool areTwo = step.words.Remove("hands");
    // Kept and awaited only at the end, so that it can run beside the loop up to the same end.
    Task<> sister = areTwo ? Hands::Meddle(end, step.words) : Task<>();
    while (Frame::unscaledTime < end) {
        // Chooses -1 or 0 before each act, and the act keeps that pointer from press to release.
        // The upper end is left out, as the index into the points below relies on, too.
        if (areTwo) Hands::pointer = Random(-1, 1);
        const auto points = Eyes::Pressable(step.words);
        if (!points.IsEmpty()) lastPress = Frame::unscaledTime;
        if (Frame::unscaledTime - lastPress > LongestWait) throw Error("for {0} s there is nothing to press", LongestWait);
        // Of the 20 numbers, 12 press a control, 3 tap anywhere, 1 holds for a second, 1 is the
        // back key and 3 draw a stroke. With nothing to press, the first 12 fall through to the
        // tap anywhere.
        const int kind = Random(0, 20);
        if (kind < 12 && !points.IsEmpty()) co_await Hold(points[Random(0, points.Count())], 0);
        else if (kind < 15) co_await Hold(anywhere(), 0);
        else if (kind < 16) co_await Hold(anywhere(), 1);
        else if (kind < 17) co_await Press("Escape");
        else {
            const Vector2 from = anywhere(), to = anywhere();
            Point(InputKind::PointerMove, from);
            Point(InputKind::PointerDown, from);
            co_await Hands::Rest();
            co_await Travel(from, {nullptr, [to] { return optional(to); }});
            Point(InputKind::PointerUp, to);
        }
        // Between two acts it rests 1 to 19 times and asks the watches each time, so a problem is
        // reported close to the act that caused it.
        for (int rest = Random(1, 20); rest > 0; --rest) {
            co_await Hands::Rest();
            if (const string problem = Eyes::Problem(); !problem.empty()) throw Error("{0}", problem);
        }
    }
    if (!areTwo) co_return;
    // The pointer goes back to -1 for the steps that follow.
    Hands::pointer = -1;
    co_await sister;
}

// Runs without end once started. An empty list just leaves it idle, and a new list is used from
// its next round on.
Task<> FollowHabits() {
    constexpr int Finger = 9;    // one of its own: the others may be busy
    while (true) {
        co_await Hands::Rest(5);
        const auto point = WantedByHabit();
        if (!point) continue;
        Point(InputKind::PointerDown, *point, Finger);
        co_await Hands::Rest();
        Point(InputKind::PointerUp, *point, Finger);
    }
}

}    // namespace

void Fingers::Follow(const List<ScriptTarget>& wanted) {
    static bool isFollowing = false;
    habits = wanted;
    // The loop is started once, with the first list that is not empty; later calls only exchange
    // the list. An empty one does not touch the flag, so a later list can still start it.
    if (!habits.IsEmpty() && !std::exchange(isFollowing, true)) FollowHabits();
}

Task<> Fingers::Play(ScriptStep step) {
    const string verb = step.verb;
    // Set anew for each step, so that a disturbance does not carry over into the next one.
    Hands::areDisturbed = step.isDisturbed;
    const bool isWatching = verb == "see" || verb == "gone" || verb == "wait" || verb == "expect" || verb == "saved";
    if (!isWatching) Eyes::ForgetNews();    // `wait event` means one that follows from what was done last
    if (verb == "tap") co_await Hold(co_await Reach(step.targets[0]), 0);
    else if (verb == "hold") co_await Hold(co_await Reach(step.targets[0]), step.amount);
    else if (verb == "drag") co_await Drag(step.targets);
    else if (verb == "type") co_await TypeInto(step);
    else if (verb == "wheel") co_await Wheel(step);
    else if (verb == "pinch") co_await Pinch(step);
    else if (verb == "finger") co_await MoveFinger(step);
    else if (verb == "key") co_await Press(step.text);
    else if (verb == "monkey") co_await Monkey(step);
    else if (verb == "follow") co_await GoWhereItCalls(step);
    else if (verb == "let") Eyes::Grant(step.words[0], step.words[1]);
    else if (verb == "see")
        while (!Eyes::Sees(step.targets[0])) co_await EndOfFrame();
    else if (verb == "gone")
        while (Eyes::Sees(step.targets[0])) co_await EndOfFrame();
    else if (verb == "wait")
        while (!Eyes::HasHeard(step.text)) co_await EndOfFrame();
    else if (verb == "saved")
        while (!Eyes::IsAllSaved()) co_await EndOfFrame();
    else if (verb == "expect") {
        // Waits half a second before the first look, as a value that is still right might just be
        // about to change. After that it goes on asking until the answer fits.
        for (const double end = Frame::unscaledTime + SecondsToShow; Frame::unscaledTime < end;) co_await EndOfFrame();
        while (!step.Fits(Eyes::Ask(step.words))) co_await EndOfFrame();
    } else throw Error("a game can't play \"{0}\"", verb);
}
