/*
 * Plays full-screen colour fades through EffectModule and checks what the player would see and
 * hear of them. A test starts fades with Play, lets time pass with Frame::Run, then reads the
 * picture from Shown and the outcomes from heard, where a letter stands for a success and a dash
 * for a failure, in the order in which they came.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "scene/ScreenEffect.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/UIExtensionModule.h"

namespace {
struct ScreenEffects : testing::Test, ModuleControl {
    ScreenEffects() { UIExtensionModule->SetMessageLayer(Visitor::Window->GetContainer()); }
    void Play(ScreenEffectPlayType color, LightCurveFadeType fade, char letter) {
        auto data = New<PlayEffectData>();
        data->screenEffectPlayType = color;
        data->lightCurveFadeType = fade;
        data->duration = 0.5f;
        data->ActionSuccess = {nullptr, [this, letter] { heard += letter; }};
        data->ActionFail = {nullptr, [this] { heard += '-'; }};
        EffectModule->PlayScreenEffect(data);
    }
    // A hidden light counts as fully transparent, whatever colour its image still holds.
    Color Shown() const {
        auto light = EffectModule->screenEffect->light;
        return light->entity->IsActiveInScene() ? light->GetComponent<Image>()->color : Color(0, 0, 0, 0);
    }
    string heard;
};
}    // namespace

TEST_F(ScreenEffects, StayDarkBetweenInAndOut) {
    // The second round starts from what the first left behind, so a fade Out has to leave
    // everything ready for the next In.
    for (int round = 0; round < 2; ++round) {
        heard.clear();
        Play(ScreenEffectPlayType::Black, LightCurveFadeType::In, 'i');
        EXPECT_LT(Shown().a, 0.1f);
        Frame::Run(0.7f);
        EXPECT_EQ(heard, "i");
        Frame::Run(2);
        EXPECT_EQ(Shown(), Color(0, 0, 0));
        EXPECT_TRUE(EffectModule->IsPlayingScreenEffect);
        Play(ScreenEffectPlayType::Black, LightCurveFadeType::Out, 'o');
        EXPECT_GT(Shown().a, 0.9f);    // no flash of the town in between
        Frame::Run(0.7f);
        EXPECT_EQ(heard, "io");
        EXPECT_EQ(Shown().a, 0);
        EXPECT_FALSE(EffectModule->IsPlayingScreenEffect);
    }
}

TEST_F(ScreenEffects, ASecondOneCompletesTheFirst) {
    HeardLog log;
    Play(ScreenEffectPlayType::Black, LightCurveFadeType::None, 'a');
    Frame::Run(0.2f);
    Play(ScreenEffectPlayType::White, LightCurveFadeType::None, 'b');
    // Just 0.2 of the 0.5 seconds have passed, so this success can come from nothing but the
    // second effect cutting in.
    EXPECT_EQ(heard, "a");
    EXPECT_EQ(log.Count("之前的动效被打断！Black.None => White.None"), 1);
    Frame::Run(0.25f);
    EXPECT_EQ(Shown().WithAlpha(1), Color(1, 1, 1));
    // The refused effect must fail at once and leave the white one running: that one still reports
    // its b afterwards.
    Play(ScreenEffectPlayType(7), LightCurveFadeType::None, 'c');    // there is no such colour
    EXPECT_EQ(heard, "a-");
    Frame::Run(0.5f);
    EXPECT_EQ(heard, "a-b");
    EXPECT_FALSE(EffectModule->IsPlayingScreenEffect);
}

TEST_F(ScreenEffects, WhoLeavesInTheDarkSeesAgain) {
    Play(ScreenEffectPlayType::Black, LightCurveFadeType::In, 'i');
    Frame::Run(1);
    auto old = EffectModule->screenEffect;
    EffectModule->OnPlayerLeft();
    Frame::Step();
    EXPECT_FALSE(old);
    EXPECT_FALSE(EffectModule->IsPlayingScreenEffect);
    Play(ScreenEffectPlayType::Black, LightCurveFadeType::In, 'j');
    Frame::Run(1);
    EXPECT_EQ(heard, "ij");
}
