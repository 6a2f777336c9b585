/*
 * Feeds made-up events to Input and steps frames to see what each frame then shows of them. Fed
 * events wait until the next Frame::Step, so the number of steps between feeding and expecting is
 * part of what is tested. The cases cover the order and spacing of presses, presses that lose
 * their end, hands resting on the rim, and moves that are merged. Some events leave out the
 * pointer: it is then -1, the mouse with its left button.
 */
#include "input/Input.h"
#include "graphics/Screen.h"
#include <gtest/gtest.h>

TEST(Input, AFrameSeesWhatCameBeforeIt) {
    Input::Feed({.kind = InputKind::KeyDown, .key = Key::Space});
    Input::Feed({.kind = InputKind::KeyUp, .key = Key::Space});
    Input::Feed({.kind = InputKind::PointerDown, .pointer = 3, .position = {5, 6}});
    Input::Feed({.kind = InputKind::PointerUp, .pointer = 3, .position = {5, 6}});
    EXPECT_FALSE(Input::WentDown(Key::Space));
    Frame::Step();
    EXPECT_TRUE(Input::WentDown(Key::Space) && Input::WentUp(Key::Space) && !Input::IsDown(Key::Space));    // both in one frame
    ASSERT_EQ(Input::Touches().Count(), 1);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    EXPECT_FALSE(Input::MouseWentDown(0));    // a finger is no mouse
    // The lift was fed together with the press but waited: a pointer goes down or up only once a
    // frame, or nobody would see this touch begin.
    Frame::Step();
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    Input::Feed({.kind = InputKind::PointerDown, .pointer = -2, .position = {1, 2}});
    Frame::Step();
    EXPECT_TRUE(Input::Touches().IsEmpty());
    EXPECT_TRUE(Input::MouseWentDown(1) && Input::MouseIsDown(1) && !Input::MouseIsDown(0));
    EXPECT_EQ(Input::MousePosition(), Vector2(1, 2));
    for (int times = 0; times < 2; ++times) {
        Input::Feed({.kind = InputKind::PointerUp, .pointer = -2, .position = {1, 2}});
        Frame::Step();
        EXPECT_EQ(Input::MouseWentUp(1), times == 0);    // a button that isn't held can't be let go
    }
}

TEST(Input, EveryPressHasItsFrameAndItsEnd) {
    const auto feed = [](InputKind kind, int pointer) { Input::Feed({.kind = kind, .pointer = pointer, .position = {5, 6}}); };
    const auto phases = [] {
        Frame::Step();
        return Input::Presses().Select([](auto& press) { return press.phase; });
    };
    using Phases = List<TouchPhase>;
    for (int pointer : {-1, 0}) {
        // All three wait at once, yet each takes a frame of its own: the lift because its pointer
        // has just changed, the second press because it may not follow a lift within one frame.
        for (auto kind : {InputKind::PointerDown, InputKind::PointerUp, InputKind::PointerDown}) feed(kind, pointer);
        EXPECT_EQ(phases(), Phases{TouchPhase::Began});
        EXPECT_EQ(phases(), Phases{TouchPhase::Ended});
        EXPECT_EQ(phases(), Phases{TouchPhase::Began});
        // Input turns this press into a lost release first and leaves it waiting, so the cancel
        // shows in one frame and the new beginning in the next.
        feed(InputKind::PointerDown, pointer);    // the last one has vanished without a word
        EXPECT_EQ(phases(), Phases{TouchPhase::Canceled});
        EXPECT_EQ(phases(), Phases{TouchPhase::Began});
        Input::LetGo();
        EXPECT_EQ(phases(), Phases{TouchPhase::Canceled});
        feed(InputKind::PointerDown, pointer);
        // LetGo looks through the waiting presses too, so this one gets its end though it isn't
        // held yet.
        Input::LetGo();    // before anybody has seen it
        EXPECT_EQ(phases(), Phases{TouchPhase::Began});
        EXPECT_EQ(phases(), Phases{TouchPhase::Canceled});
        EXPECT_EQ(phases(), Phases{});
    }
}

TEST(Input, QuickTapsOfTwoFingersFollowEachOther) {
    const auto feed = [](InputKind kind, int pointer) { Input::Feed({.kind = kind, .pointer = pointer, .position = {5, 6}}); };
    const auto see = [](int pointer, TouchPhase phase) {
        Frame::Step();
        ASSERT_EQ(Input::Touches().Count(), 1);
        EXPECT_EQ(Input::Touches()[0].fingerId, pointer);
        EXPECT_EQ(Input::Touches()[0].phase, phase);
    };
    // In the late round the press of finger 1 waits ahead of the lift of finger 0. Input swaps the
    // two, so both rounds look the same and no frame shows two touches.
    for (bool isLate : {false, true}) {
        feed(InputKind::PointerDown, 0);
        see(0, TouchPhase::Began);
        if (isLate) feed(InputKind::PointerDown, 1);    // a screen tells of both at once
        feed(InputKind::PointerUp, 0);
        if (!isLate) feed(InputKind::PointerDown, 1);
        see(0, TouchPhase::Ended);
        see(1, TouchPhase::Began);
        feed(InputKind::PointerUp, 1);
        see(1, TouchPhase::Ended);
        Frame::Step();
    }
}

TEST(Input, AHandThatHoldsTheScreenIsNoFinger) {
    const auto feed = [](InputKind kind, int pointer, Vector2 place) {
        Input::Feed({.kind = kind, .pointer = pointer, .position = place});
        Frame::Step();
    };
    const Vector2 screen = Screen::Size(), middle = screen / 2.0f, rim(screen.x - 5, middle.y);
    const struct {
        // Only the first is a hand: it rests at the rim for more than a second and its 4 pixels
        // count as wobble. The others rest too briefly, lie in the middle or move away.
        Vector2 place, to;
        float seconds;
        bool isHand;
    } cases[] = {{rim, rim + Vector2(0, 4), 2, true}, {rim, rim, 0.5f, false}, {middle, middle, 2, false},
        {rim, middle, 2, false}};    // the last one draws something
    for (auto& [place, to, seconds, isHand] : cases) {
        feed(InputKind::PointerDown, 0, place);
        feed(InputKind::PointerMove, 0, to);
        Frame::Run(seconds);
        feed(InputKind::PointerDown, 1, middle);
        // The press of finger 1 has cancelled the hand in the frame before and is itself taken
        // only now.
        Frame::Step();
        EXPECT_EQ(Input::Touches().Select([](auto& touch) { return touch.fingerId; }), isHand ? List{1} : (List{0, 1}));
        feed(InputKind::PointerUp, 0, to);
        feed(InputKind::PointerUp, 1, middle);
        Frame::Step();
        EXPECT_TRUE(Input::Touches().IsEmpty());
    }

    // One hand at the left edge, one at the right. The press of finger 2 cancels one of them a
    // frame and comes down in the third, hence the longer run before looking.
    for (int hand : {0, 1}) feed(InputKind::PointerDown, hand, hand ? rim : screen - rim);
    Frame::Run(2);
    feed(InputKind::PointerDown, 2, middle);
    Frame::Run(0.1f);
    feed(InputKind::PointerUp, 0, screen - rim);
    EXPECT_EQ(Input::Touches().Select([](auto& touch) { return touch.fingerId; }), List{2}) << "both hands hold it";
    feed(InputKind::PointerDown, 0, middle);
    EXPECT_EQ(Input::Touches().Count(), 2) << "one of them comes as a finger";
}

TEST(Input, AQuickMouseIsHeardOnceAFrame) {
    for (float x : {1, 2, 3}) Input::Feed({.kind = InputKind::PointerMove, .position = {x, 0}});
    Input::Feed({.kind = InputKind::PointerDown, .position = {3, 0}});
    for (float x : {4, 5}) Input::Feed({.kind = InputKind::PointerMove, .position = {x, 0}});
    Input::Feed({.kind = InputKind::PointerMove, .pointer = 0, .position = {9, 0}});
    Frame::Step();
    // The moves to 1, 2 and 3 shrink to 3; the press at 3 keeps them apart from 4 and 5, which
    // shrink to 5; the finger's move to 9 isn't merged with those of the mouse.
    EXPECT_EQ(Input::Events().Select([](auto& event) { return event.position.x; }), (List<float>{3, 3, 5, 9}));
    Input::LetGo();
    Frame::Step();
}
