/*
 * Checks what follows the island's clock: shadows, colours, the clouds on entering the game, the
 * hands of a clock and the party's fire. Each test puts the clock to a time and looks at the
 * result, some at once and some after frames have run. The fixture supplies a sun whose daylight
 * is full from a quarter to three quarters of its curve.
 */
#include "scene/DayNightColors.h"
#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "graphics/Light.h"
#include "graphics/Renderer.h"
#include "progress/ObjectStateModule.h"
#include "resources/Template.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/GlobalLightControl.h"
#include "ui/Graphic.h"

namespace {
struct Hours : testing::Test, ModuleControl {
    Hours() {
        Visitor::IsReady(true);
        sun = Instantiate(TemplateFromText(
            R"(<scene><obj name="sun"><Light/><GlobalLightControl lights="." shadowLightsRotate="." lightIntensityCurve="0:1:0:0 1:1:0:0"
         dayLightIntensityCurve="0:0:0:0 .25:1:0:0 .75:1:0:0 1:0:0:0" lightColor="0:#ffffff 1:#ffffff"/></obj></scene>)"));
    }
    Ref<Entity> sun;
};
}    // namespace

TEST_F(Hours, TurnTheShadowsTwiceADay) {
    // Each half of the day turns the shadows from -45 to 45 degrees, 7.5 an hour. 18 still ends
    // the day, while 18.02 is already 0.02 * 7.5 past -45; 3 o'clock is nine hours into the night:
    // -45 + 67.5 = 22.5.
    for (auto [hour, degrees] : {std::pair(6.0f, -45.0f), {12, 0}, {18, 45}, {18.02f, -44.85f}, {0, 0}, {3, 22.5f}}) {
        DayNightModule->SetDayNightTimeH(hour);
        EXPECT_NEAR(sun->localRotation.y, degrees, 0.01f) << hour;
    }
}

TEST_F(Hours, ColourWhatFollowsThem) {
    auto picture = New<Entity>("picture");
    auto color = picture->AddComponent<SpriteRenderer>();
    auto paint = picture->AddComponent<SceneDayNightBG>();
    paint->gradient = *Gradient::Parse("0:#000000 1:#ffffff");
    DayNightModule->SetDayNightTimeH(12);
    EXPECT_EQ(color->color.r, 1);
    DayNightModule->SetDayNightTimeH(21);    // half dark, but it follows the day
    // The picture keeps its white, since isDay is true and the night's values are passed over.
    EXPECT_EQ(color->color.r, 1);
    paint->allCheck = true;
    DayNightModule->SetDayNightTimeH(6);
    EXPECT_NEAR(color->color.r, 0.25f, 0.01f);
}

TEST_F(Hours, ColourTheCloudsBeforeTheIsland) {
    DayNightModule->SetDayNightTimeH(23);
    auto clouds = EffectModule->PlayCutToEffect(CutToEffectId::EnterGameCloud, 1);
    Frame::Step();
    const auto painted = clouds->FindComponent<UIDayNightBG>(true);
    ASSERT_TRUE(painted);
    EXPECT_LT(painted->GetComponent<Image>()->color.r, 0.6f);
}

TEST_F(Hours, TurnTheHandsOfTheTownClock) {
    auto clock = New<Entity>("clock");
    DayNightModule->SetDayTimeM(150);
    // Switched off while it is built, so that OnEnable finds both hands set.
    clock->SetActive(false);
    auto hands = clock->AddComponent<SceneClock>();
    hands->minuteHand = New<Entity>("minute", clock), hands->hourHand = New<Entity>("hour", clock);
    clock->SetActive(true);
    EXPECT_EQ(hands->minuteHand->localRotation.z, -180);
    EXPECT_EQ(hands->hourHand->localRotation.z, -75);
    DayNightModule->SetDayTimeM(165);
    // The hands glide for one second; 1.1 lets them arrive.
    Frame::Run(1.1f);
    // 165 minutes leave 45 past the hour: -270 degrees, which is 90 within the circle.
    EXPECT_NEAR(WithinCircle(hands->minuteHand->localRotation).z, 90, 0.1f);
    EXPECT_NEAR(hands->minuteHand->localRotation.x, 30, 0.1f);
}

TEST_F(Hours, PutOutThePartysFireInTheMorning) {
    constexpr const char* fire = "LevelScene_GridSystem_P_P_晚会篝火";
    DayNightModule->SetDayNightTimeH(20);
    ObjectStateModule->ChangeState(fire, 1);
    DayNightModule->SetDayNightTimeH(21);
    EXPECT_EQ(ObjectStateModule->GetState(fire), 1);
    // This call posts the time and hour events but no DayToNight, so the fire goes out without
    // that one.
    DayNightModule->SetDayNightTimeH(7);
    EXPECT_EQ(ObjectStateModule->GetState(fire), 0);
}
