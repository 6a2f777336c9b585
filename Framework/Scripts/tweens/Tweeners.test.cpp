/*
 * Follows tweeners from the easing formulas up to groups led by a VokPlayTween and the lists
 * called at their end. Motion is driven by Frame::Run for a span of time or by Frame::Step where
 * the single step matters, and the results are read from the objects and from counters in the
 * callbacks. The last two tests need no clock: they execute an EventDelegates list directly.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"

TEST(Tweener, EasesGoTheirWay) {
    // Row i belongs to the EaseMethod with number i, so the rows must keep the order of the enum.
    // The first is the square: 0.2 gives 0.04 and 0.7 gives 0.49.
    static constexpr std::pair<float, float> ways[32] = {// where each is after 0.2 and 0.7 of its time
        {0.04f, 0.49f}, {0.36f, 0.91f}, {0.08f, 0.82f}, {0.008f, 0.343f}, {0.488f, 0.973f}, {0.032f, 0.892f}, {0.0016f, 0.2401f},
        {0.5904f, 0.9919f}, {0.0128f, 0.9352f}, {0.0003f, 0.1681f}, {0.6723f, 0.9976f}, {0.0051f, 0.9611f}, {0.0489f, 0.546f},
        {0.309f, 0.891f}, {0.0955f, 0.7939f}, {0.0039f, 0.125f}, {0.75f, 0.9922f}, {0.0078f, 0.9688f}, {0.0202f, 0.2859f},
        {0.6f, 0.9539f}, {0.0417f, 0.9f}, {0.2f, 0.7f}, {0.5573f, 1.0221f}, {0.06f, 0.3194f}, {0.3025f, 0.9306f},
        {0.1138f, 0.955f}, {-0.0465f, 0.0929f}, {0.7058f, 1.0802f}, {-0.0926f, 1.0788f}, {-0.002f, 0.125f}, {1.125f, 1.0039f},
        {0.0078f, 1.0156f}};
    for (int i = 0; i < 32; ++i) {
        auto ease = VokTweenMath::GetEasingFunction(EaseMethod(i));
        EXPECT_NEAR(ease(0, 1, 0.2f), ways[i].first, 0.0001f) << NameOf(EaseMethod(i));
        EXPECT_NEAR(ease(0, 1, 0.7f), ways[i].second, 0.0001f) << NameOf(EaseMethod(i));
        // Wider than above, because an exponential ease need not meet its ends exactly: 2^(10(t -
        // 1)) is about 0.00098 at 0.
        EXPECT_NEAR(ease(0, 1, 0), 0, 0.001f) << i;
        EXPECT_NEAR(ease(0, 1, 1), 1, 0.001f) << i;
    }
    // The arguments are start and end, not start and change: the ease is at -0.0877 of the way,
    // and 1 - 0.0877 * 2 gives 0.8246.
    EXPECT_FLOAT_EQ(VokTweenMath::GetEasingFunction(EaseMethod::easeInBack)(1, 3, 0.5f), 0.824605f);
    // On a circle of 360 degrees the short way from 350 to 10 is 20 long; half of it ends at 360,
    // which is not turned into 0.
    EXPECT_FLOAT_EQ(VokTweenMath::clerp(350, 10, 0.5f), 360);
    // Whole numbers are cut, not rounded: 2.7 becomes 2.
    EXPECT_EQ(VokTweenMath::GetValueFromFactor(0, 3, 0.9f), 2);
}

TEST(Tweener, RunsWaitsAndTurnsBack) {
    auto object = New<Entity>("box");
    auto tween = TweenPosition::Begin(object, 1, {10, 0, 0});
    int ends = 0;
    tween->SetDelay(0.2f)->AddOnFinished({nullptr, [&] { ++ends; }});
    Frame::Run(0.2f);
    EXPECT_EQ(object->localPosition.x, 0);
    Frame::Run(0.5f);
    EXPECT_NEAR(object->localPosition.x, 5, 0.5f);
    // Turned round half way. Being back at the start is its first end, so the callback has come
    // once.
    tween->PlayReverse();
    Frame::Run(1);
    EXPECT_EQ(object->localPosition.x, 0);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(tween->Enabled());
    EXPECT_TRUE(TweenPosition::Begin(object, 0, {3, 0, 0}) == tween);    // it is used again; no duration: there at once
    EXPECT_EQ(object->localPosition.x, 3);

    auto around = TweenScale::Begin(object, 1, {2, 2, 2});
    around->SetLoopType(VokTweener::Style::PingPong);
    around->tweenFactor(0.9f);
    // Eight steps of 0.05 make the 0.4 below: this direct call and the seven frames. 0.9 + 0.4 is
    // 1.3, which folds back to 0.7.
    around->Update();
    for (int i = 0; i < 7; ++i) Frame::Step(0.05f);
    EXPECT_FALSE(around->IsForward());
    EXPECT_NEAR(around->tweenFactor(), 0.7f, 0.01f);    // 0.4 further: up to 1 and back
}

TEST(Tweener, StartsAnewAlsoAStepBeforeItsEnd) {
    auto object = New<Entity>("card");
    auto tween = TweenPosition::Begin(object, 0.2f, {10, 0, 0});
    int ends = 0;
    tween->AddOnFinished({nullptr, [&] { ++ends; }});
    // Five steps of 0.04 add up to the whole duration, yet the end has not been told. Replay must
    // drop this almost finished run without telling it.
    for (int i = 0; i < 5; ++i) Frame::Step(0.04f);
    EXPECT_EQ(ends, 0);
    tween->Replay(true);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(object->localPosition.x, 0);
    Frame::Run(0.4f);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(object->localPosition.x, 10);
}

TEST(Tweener, PlayTweenLeadsItsGroup) {
    auto window = New<Entity>("window"), inner = New<Entity>("inner", window);
    auto add = [](const Ref<Entity>& object, int group) {
        auto tween = object->AddComponent<TweenScale>();
        tween->Enabled(false);
        tween->tweenGroup = group;
        tween->duration = 0.2f;
        // From 0 to the resting scale of 1.
        tween->from = {0, 0, 0};
        return tween;
    };
    auto own = add(window, 1), below = add(inner, 1), other = add(window, 2);
    auto play = window->AddComponent<VokPlayTween>();
    play->tweenGroup = 1;
    play->includeChildren = true;
    play->disableWhenFinished = VokPlayTween::DisableCondition::DisableAfterReverse;
    int ends = 0;
    play->SetOnFinished({nullptr, [&] { ++ends; }});
    play->PlayForward(true);
    EXPECT_EQ(window->localScale.x, 0);
    EXPECT_FALSE(other->Enabled());
    Frame::Run(0.4f);
    // Two tweeners ended, but the group tells it once.
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(inner->localScale.x, 1);
    EXPECT_TRUE(window->IsActive());
    play->PlayReverse();
    Frame::Run(0.4f);
    EXPECT_EQ(ends, 2);
    // DisableAfterReverse hides the window after this way and left it alone after the forward one.
    EXPECT_FALSE(window->IsActive());
    play->PlayForward();    // a hidden target plays nothing
    EXPECT_FALSE(play->IsPlayingByActive());
}

namespace {
struct Bell : Component {
    void Ring() { ++rings; }
    int rings = 0;
};
}
DESCRIBE(Bell, Component, Ring);

TEST(Tweener, ATemplatesHandlerIsTheSameAsTheMethodInCode) {
    auto bell = New<Entity>("bell")->AddComponent<Bell>();
    EventDelegates list;
    // Bound by name, as a template does it. The list has to see that Add brings the same object
    // and method, or the bell would ring twice; Remove then leaves the list empty.
    list.Bind({bell, Class::Of<Bell>().Method("Ring"), nullptr});
    const Action<> ring(bell, &Bell::Ring);
    list.Add(ring);
    list.Execute();
    EXPECT_EQ(bell->rings, 1);
    EXPECT_TRUE(list.Remove(ring));
    EXPECT_FALSE(list.IsValid());
}

TEST(Tweener, FinishedListBearsChanges) {
    const HeardLog log{"it may fail"};
    EventDelegates list;
    string told;
    Action<> second{nullptr, [&] { told += "b"; }};
    Action<> first{nullptr, [&] {
        told += "a";
        list.Remove(second);
    }};
    Action<> third{nullptr, [&] {
        told += "c";
        throw Error("it may fail");
    }};
    list.Add(first, true);
    list.Add(second);
    list.Add(third);
    list.Add(third, true);
    list.Add(Action<>{nullptr, [&] { told += "d"; }});
    // The first run gives "acd": a is called once and takes b out before its turn, and the error
    // from c does not keep d from running. The second gives "cd", so adding c again with true
    // neither doubled it nor made it a single call.
    list.Execute();
    list.Execute();
    EXPECT_EQ(told, "acdcd");
}
