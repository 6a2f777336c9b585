/*
 * Runs tweeners on simulated time and compares where they stand afterwards. Frame::Run moves the
 * clock on by the given seconds, so an expectation depends on the runs before it in the same test.
 * The sequence tests also count how often the finished callback came; the later ones check the
 * values that arrive in components, curve points and corners.
 */
#include "tweens/TweenSequence.h"
#include <gtest/gtest.h>
#include "tweens/ShortcutExtensions.h"
#include "tweens/Tweeners.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"
#include "ui/widgets/CurveEffect.h"

// Switched off, since it must not run before the sequence plays it.
static Ref<VokTweener> Led(float seconds) {
    auto tweener = New<Entity>("led")->AddComponent<TweenValue>();
    tweener->Enabled(false);
    tweener->duration = seconds;
    return tweener;
}

TEST(TweenSequence, PlaysOneAfterTheOther) {
    auto sequence = New<TweenSequence>();
    const List<Ref<VokTweener>> led{Led(1), Led(0.5f), Led(0.5f)};
    int ended = 0;
    sequence->SetOnFinished({nullptr, [&ended] { ++ended; }});
    for (auto& one : led) sequence->Append(one);
    // The same one again: the delays stay 0, 1 and 1.5, so it is not moved to 2.
    sequence->Append(led[0]);
    EXPECT_EQ(led.Select([](auto& one) { return one->delay; }), (List<float>{0, 1, 1.5f}));
    Frame::Run(1);
    EXPECT_EQ(led[0]->tweenFactor(), 0) << "they wait for Play";

    sequence->Play();
    // The first ended at 1, the second is half way from 1 to 1.5, the third begins at 1.5.
    Frame::Run(1.25f);
    EXPECT_EQ(led[0]->tweenFactor(), 1);
    EXPECT_TRUE(led[1]->tweenFactor() > 0 && led[1]->tweenFactor() < 1);
    EXPECT_EQ(led[2]->tweenFactor(), 0);
    EXPECT_EQ(ended, 0);
    Frame::Run(1);
    EXPECT_EQ(ended, 1);
    sequence->PlayReverse();
    Frame::Run(2.5f);
    EXPECT_EQ(led.Sum([](auto& one) { return one->tweenFactor(); }), 0);
}

TEST(TweenSequence, EndsOnceEvenWhenItsFirstHasNoDuration) {
    auto sequence = New<TweenSequence>();
    int ended = 0;
    sequence->SetOnFinished({nullptr, [&ended] { ++ended; }});
    sequence->Play();
    EXPECT_EQ(ended, 1) << "an empty one";
    sequence->Append(Led(0));
    sequence->Append(Led(0.2f));
    // The one without a duration ends first. mActive must count both by then, or it would reach 0
    // twice and the callback would come twice.
    sequence->Play();
    Frame::Run(0.1f);
    EXPECT_EQ(ended, 1);
    Frame::Run(0.2f);
    EXPECT_EQ(ended, 2);
}

TEST(Tweeners, ValuesOfTheirOwnKinds) {
    auto object = New<Entity>("object");
    List<float> heard;
    auto value = TweenValue::Begin(object, 1, 2, 4);
    value->OnValueHandle += {nullptr, [&heard](float now) { heard.Add(now); }};
    // The component is used again and keeps its listener, which hears the end value within this
    // call.
    TweenValue::Begin(object, 0, 2, 4);
    EXPECT_EQ(heard, (List<float>{4}));
    EXPECT_FALSE(value->Enabled());

    auto bar = object->AddComponent<ScrollBar>();
    auto size = object->AddComponent<TweenScrollbarSize>();
    size->fromSize = 0.2f;
    size->toSize = 0.6f;
    size->Sample(0.5f, false);
    EXPECT_FLOAT_EQ(bar->size, 0.4f);
    auto curve = object->AddComponent<TweenBezier>();
    curve->end = {1, 0, 0};
    curve->middle1 = {0, 1, 0};
    curve->middle2 = {1, 1, 0};
    curve->Sample(0.5f, false);
    EXPECT_EQ(object->localPosition, Vector3(0.5f, 0.75f, 0));
    // Here the third point counts from the last: (1,0,0) + (0,1,0) is the (1,1,0) of the curve
    // above. Taken as a place of its own it would give x = 0.125.
    Bezier same{{0, 0, 0}, {0, 1, 0}, {0, 1, 0}, {1, 0, 0}};
    EXPECT_EQ(same.GetPointAtTime(0.5f), Vector3(0.5f, 0.75f, 0));
    same.p3.x = 3;
    EXPECT_EQ(same.GetPointAtTime(1), Vector3(3, 0, 0));
}

TEST(CurveEffect, LiftsTheMiddle) {
    CurveEffect& effect = *New<Entity>("text")->AddComponent<CurveEffect>();
    effect.strength(10);
    std::vector<Quad> quads(2);
    for (int i = 0; i < 8; ++i)
        quads[size_t(i / 4)].corners[i % 4].position.x = float(i / 2 * 50 - (i >= 4 ? 50 : 0));    // 0 0 50 50, 50 50 100 100
    effect.Change(quads);
    for (auto& quad : quads)
        for (auto& corner : quad.corners) EXPECT_EQ(corner.position.y, corner.position.x == 50 ? 5 : 0);
}

TEST(TweenParam, ARecordSetsItAll) {
    auto group = New<Entity>("group")->AddComponent<Group>();
    FloatTweenParam param;
    param.toValue = 0.5f;
    param.delay = 0.5f;
    param.style = VokTweenerStyle::PingPong;
    TweenParamShortCutExtensions::TweenFade(group, param);
    // The numbers fit a fade from 0 to 0.5 in one second after the delay: 0.95 s of it give 0.475,
    // and 1.5 s are half way back, 0.25. Until the delay is over alpha keeps its old 1.
    Frame::Run(0.45f);
    EXPECT_EQ(group->alpha, 1);
    Frame::Run(1);
    EXPECT_NEAR(group->alpha, 0.475f, 0.05f);
    Frame::Run(0.55f);
    EXPECT_NEAR(group->alpha, 0.25f, 0.05f) << "on its way back";
}
