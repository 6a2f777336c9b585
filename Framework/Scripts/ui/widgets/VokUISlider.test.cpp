/*
 * Takes one bar with five steps through rounding, clamping, listener calls, key steps, fill
 * direction and a tween. The track is 4 wide around x = 1, so the knob runs from -1 to 3.
 */
#include "ui/widgets/VokUISlider.h"
#include <gtest/gtest.h>
#include "physics/Physics2D.h"
#include "tweens/ShortcutExtensions.h"

TEST(VokUIProgressBar, KeepsToItsSteps) {
    auto place = New<Entity>("bar"), track = New<Entity>("track", place), knob = New<Entity>("knob", place);
    track->localPosition.x = 1;
    track->AddComponent<BoxCollider2D>()->size = {4, 1};
    auto bar = place->AddComponent<VokUIProgressBar>();
    bar->background = track;
    bar->thumb = knob;
    bar->numberOfSteps = 5;
    Frame::Step();
    int told = 0;
    bar->onChange.listeners += {nullptr, [&](float) { ++told; }};
    EXPECT_FLOAT_EQ(knob->localPosition.x, 3);    // full
    // `told` is a running total. 0.625 * 4 = 2.5 and 0.375 * 4 = 1.5 both round to the even 2, so
    // they still show 0.5 and tell nothing new.
    const struct {
        float set, shown;
        int told;
    } cases[] = {{0.6f, 0.5f, 1}, {0.625f, 0.5f, 1}, {0.375f, 0.5f, 1}, {0.55f, 0.5f, 1}, {9, 1, 2}, {-9, 0, 3}};
    for (auto& one : cases) {
        bar->value(one.set);
        EXPECT_FLOAT_EQ(bar->value(), one.shown) << one.set;
        EXPECT_FLOAT_EQ(knob->localPosition.x, one.shown * 4 - 1);
        EXPECT_EQ(told, one.told);
    }
    // From 0 the first tiny delta makes a whole step.
    for (int i = 0; i < 2; ++i) bar->OnPan({0.01f, 0});    // the second one comes too early
    EXPECT_EQ(bar->CurrentStep(), 1);
    EXPECT_FLOAT_EQ(bar->LocalToValue({2, 0}), 0.75f);
    bar->fillDirection = FillDirection::RightToLeft;
    EXPECT_FLOAT_EQ(bar->LocalToValue({2, 0}), 0.25f);
    EXPECT_EQ(VokUIProgressBar::GetStepByValue(1, 1), -1);
    bar->numberOfSteps = 0;
    VokTweenModuleUI::TweenValue(bar, 1, 0.0f, 1.0f);
    Frame::Run(0.5f);
    EXPECT_NEAR(bar->value(), 0.5f, 0.05f);
}
