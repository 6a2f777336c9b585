/*
 * Advances frames by hand and compares the values that tweens leave behind. The first test follows
 * two tweeners on one entity. The second calls Evaluate directly, without any frame, and looks at
 * the points that Punch and Shake prepare. The third drives components through the shortcut
 * functions. Where an end value is checked, the run is longer than the duration, because a run
 * ends on the step that carries its factor past 1.
 */
#include <gtest/gtest.h>
#include "audio/AudioSource.h"
#include "ui/BasicControls.h"
#include "graphics/Light.h"
#include "graphics/Renderer.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/Tweeners.h"
#include "util/VokRendererGroup.h"

TEST(CodeTween, TakesThePlaceOfOneOfItsKind) {
    auto object = New<Entity>("box");
    float first = 0, second = 0;
    auto one = VokTweenPro::To(object, 1, 0.0f, 10.0f, {nullptr, [&](float value) { first = value; }}, TweenClassType::volume);
    auto other = VokTweenPro::To(object, 1, 0.0f, 1.0f, {nullptr, [&](float value) { second = value; }}, TweenClassType::pitch);
    // The class type tells tweens on one object apart: volume and pitch run side by side.
    EXPECT_FALSE(one == other);
    Frame::Run(0.5f);
    EXPECT_NEAR(first, 5, 0.8f);
    EXPECT_NEAR(second, 0.5f, 0.08f);
    // The same object and class type give back the same tweener with new ends, so first now goes
    // from 3 to 4.
    EXPECT_TRUE(
        VokTweenPro::To(object, 1, 3.0f, 4.0f, {nullptr, [&](float value) { first = value; }}, TweenClassType::volume) == one);
    Frame::Run(1.2f);
    EXPECT_FLOAT_EQ(first, 4);
    VokTweenPro::Kill(object);
    Frame::Step();
    EXPECT_TRUE(VokTweenPro::GetTweeners(object).IsEmpty());
}

TEST(CodeTween, LeadsEachKindOfValue) {
    // Y alone is led: 2 + (8 - 2) * 0.5 = 5, while x and z keep their start values.
    EXPECT_EQ(Vecotr3Plugin::Evaluate({1, 2, 3}, {9, 8, 7}, {AxisConstraint::Y}, 0.5f), Vector3(1, 5, 3));
    EXPECT_EQ(Vector2Plugin::Evaluate({0, 0}, {5, 7}, {AxisConstraint::None, true}, 0.5f),
        Vector2(2, 4));    // halves to the even number
    // 0 + 3 * 0.9 = 2.7, and the fraction is dropped.
    EXPECT_EQ(IntPlugin::Evaluate(0, 3, {}, 0.9f), 2);
    // With the flag set only alpha moves, and red, green and blue stay those of the start.
    EXPECT_EQ(ColorPlugin::Evaluate({1, 0, 0, 0}, {0, 1, 0, 1}, {true}, 0.5f), Color(1, 0, 0, 0.5f));
    // The points are offsets from the start and share the time equally. At 0.5 the second of three
    // stretches is half done, at offset (2, 2, 0), which from (1, 0, 0) gives (3, 2, 0).
    const List<Vector3> way{{2, 0, 0}, {2, 4, 0}, {0, 0, 0}};
    EXPECT_LT(glm::distance(Vecotr3ArrayPlugin::Evaluate({1, 0, 0}, way, {}, 0.5f), Vector3(3, 2, 0)), 0.001f);
    EXPECT_EQ(Vecotr3ArrayPlugin::Evaluate({1, 0, 0}, way, {}, 1), Vector3(1, 0, 0));
    auto punch = VokTweenPro::Punch(New<Entity>(), 1, Vector3(0), {}, TweenClassType::position, {3, 0, 0}, 1, 1);
    // The last offset is zero, so a punch ends where it began.
    EXPECT_EQ(punch->endValue, (List<Vector3>{{3, 0, 0}, {0, 0, 0}}));
    auto shake = VokTweenPro::Shake(New<Entity>(), 1, Vector3(0), {}, TweenClassType::position, {1, 1, 0}, {.vibrato = 8});
    EXPECT_EQ(shake->endValue.Count(), 8);
    for (auto point : shake->endValue) EXPECT_LE(std::max(std::abs(point.x), std::abs(point.y)), 1.001f);
}

TEST(ShortcutTween, ReadsWritesAndLeavesTheRestAlone) {
    auto object = New<Entity>("box");
    object->localPosition = {1, 2, 3};
    TweenToShortCutExtensions::TweenLocalMoveXTo(object, 1, 5);
    Frame::Run(0.5f);
    // Written in the middle of the run: a tween of x must not bring back the old y.
    object->localPosition.y = 9;
    Frame::Run(0.7f);
    EXPECT_EQ(object->localPosition, Vector3(5, 9, 3));

    auto goal = New<Entity>("goal");
    auto run = TweenToShortCutExtensions::TweenMoveTo(object, 1, goal);
    run->SetEasyType(EaseMethod::easeOutBack);
    Frame::Run(0.5f);
    // The goal moves during the run, and the tween has to end at its new place, not at the one it
    // had at the start.
    goal->Position({20, 0, 0});
    Frame::Run(0.7f);
    EXPECT_EQ(object->Position(), Vector3(20, 0, 0));

    ShortcutExtensions::TweenLookAt(object, 0.4f, {0, 90, 0});
    Frame::Run(0.6f);
    EXPECT_NEAR(object->Rotation().y, 90, 0.1f);
    object->Rotation(Vector3(0));
    auto turn = ShortcutExtensions::TweenRotateX(object, 1, 0, 170);
    float last = 0;
    for (int i = 0; i < 30; ++i) {
        Frame::Step();
        const float x = object->Rotation().x;
        EXPECT_TRUE(x >= last && x < last + 40) << x << " after " << last;    // also past 90 degrees
        last = x;
    }
    EXPECT_NEAR(last, 170, 0.1f);
    auto lamp = New<Entity>("lamp")->AddComponent<Light>();
    ShortcutExtensions::TweenShadowStrength(lamp, 0.2f, 1, 0.25f);
    Frame::Run(0.4f);
    EXPECT_EQ(Load<Material>("Materials/Shadow")->GetFloat("_Alpha"), 0.25f);
    // A negative duration is replaced by 0.1.
    EXPECT_EQ(ShortcutExtensions::TweenPunchPosition(object, -1, Vector3(0), {1, 0, 0})->duration, 0.1f);

    auto sound = object->AddComponent<AudioSource>();
    sound->volume = 0.8f;
    ShortcutExtensions::TweenVolume(sound, 1, 0);
    Frame::Run(0.5f);
    // Without a start value the tween begins at the current volume: halfway from 0.8 to 0 is 0.4.
    EXPECT_NEAR(sound->volume, 0.4f, 0.08f);

    auto pictures = New<Entity>("pictures");
    auto picture = New<Entity>("picture", pictures)->AddComponent<SpriteRenderer>();
    auto all = pictures->AddComponent<VokRendererGroup>();
    ShortcutExtensions::TweenFade(all, 0.2f, 1, 0.25f);
    Frame::Run(0.4f);
    EXPECT_FLOAT_EQ(picture->color.a, 0.25f);
    TweenAlpha::Begin(pictures, 0.2f, 0.5f);
    Frame::Run(0.4f);
    // 0.25 * 0.5: the alpha left by the fade is scaled, not replaced by 0.5.
    EXPECT_FLOAT_EQ(picture->color.a, 0.125f);

    auto image = New<Entity>("image")->AddComponent<Image>();
    VokTweenModuleUI::TweenFillAmount(image, 1, 0.2f, 1.5f);
    VokTweenModuleUI::TweenFade(Ref<Graphic>(image), 1, 1, 0);
    Frame::Run(0.5f);
    // Changes the colour but keeps the alpha of the moment; the fade must leave the red alone.
    image->color = {1, 0, 0, image->color.a};
    Frame::Run(0.7f);
    // The end value was 1.5, but the fill stops at 1.
    EXPECT_EQ(image->fill, 1);
    EXPECT_EQ(image->color, Color(1, 0, 0, 0));
    auto rect = image->Rectangle();
    rect->Pivot({0.5f, 0.5f});
    VokTweenModuleUI::TweenPivotX(rect, 0.2f, 0);
    Frame::Run(0.4f);
    EXPECT_EQ(rect->Pivot(), Vector2(0, 0.5f));

    auto group = New<Entity>("group")->AddComponent<Group>();
    group->alpha = 0.3f;
    // A From tween takes the current value as its end: alpha jumps to 0 and climbs back to 0.3.
    TweenFromShortCutExtensions::TweenFadeFrom(group, 1, 0);
    Frame::Step();
    EXPECT_LT(group->alpha, 0.1f);
    Frame::Run(1.1f);
    EXPECT_FLOAT_EQ(group->alpha, 0.3f);
}
