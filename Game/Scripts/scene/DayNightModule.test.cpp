/*
 * Drives the island's clock by hand and checks what it tells others. The fixture listens to the
 * hour and day-night events and notes them, so a test can move the clock and then compare both the
 * time and what was heard. Time passes in two ways here: Frame::Step followed by
 * CheckDayNightTime, as in the running game, or DayNightTimeAdd for a single minute. The later
 * tests cover a change of player, jumps behind the resting picture, and the light that follows the
 * clock.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "graphics/Light.h"
#include "resources/Template.h"
#include "save/DataFactory.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyModule.h"
#include "scene/RestWindow.h"
#include "ui/WindowManager.h"

namespace {
struct IslandClock : testing::Test, ModuleControl {
    IslandClock() {
        // At this speed a second is a game minute, so seconds stepped and minutes expected are the
        // same numbers below.
        clock->SetTimeSpeed(1);
        clock->startCountingDown = true;
        clock->EventCenter->AddListener(DayNightEventName::DayNightHourChange, {nullptr, [this] { ++hours; }});
        clock->EventCenter->AddListener(
            DayNightEventName::DayToNight, {nullptr, [this](bool isNight) { changes += isNight ? 'N' : 'D'; }});
    }
    // Puts the clock just before an hour and lets one minute pass. What the jump itself told is
    // dropped before that minute, so hours and changes hold only what crossing the hour caused.
    void StepFrom(float hour, float minutesBefore) {
        clock->SetDayTimeM(hour * 60 - minutesBefore);
        hours = 0;
        changes.clear();
        clock->DayNightTimeAdd(0);
    }
    Ref<::DayNightModule> clock = DayNightModule.Get();
    int hours = 0;
    string changes;
};
}    // namespace

TEST_F(IslandClock, RunsWithTheGameAndCatchesUpSlowly) {
    const float start = clock->DayTimeM();
    for (float second = 0; second < 10; second += 0.5f) {
        Frame::Step(0.5f);
        clock->CheckDayNightTime();
    }
    EXPECT_NEAR(clock->DayTimeM(), start + 10, 1);
    // A long gap is not made up at once: of these 250 seconds the first check adds 100 minutes,
    // and the next two add the other 150 without a further step.
    Frame::Step(250);
    clock->CheckDayNightTime();
    EXPECT_NEAR(clock->DayTimeM(), start + 110, 1);
    clock->CheckDayNightTime();
    clock->CheckDayNightTime();
    EXPECT_NEAR(clock->DayTimeM(), start + 260, 1);
    clock->SetStop(true);
    Frame::Step(10);
    clock->CheckDayNightTime();
    EXPECT_NEAR(clock->DayTimeM(), start + 260, 1);
}

TEST_F(IslandClock, TurnsTheDayAndKeepsItsHour) {
    StepFrom(18, 1);
    EXPECT_EQ(changes, "N");
    EXPECT_EQ(hours, 1);
    EXPECT_EQ(clock->GetDayNightTimeHSaveData(), 18);
    StepFrom(6, 1);
    EXPECT_EQ(changes, "D");
    // 1439 and one more minute wrap to 0. Hour 0 is also the mark for nothing kept, so midnight
    // leaves no saved time.
    StepFrom(24, 1);
    EXPECT_EQ(clock->DayTimeM(), 0);
    EXPECT_FALSE(clock->HasDayNightTimeSaveData());
    StepFrom(3, 1);
    clock->DayNightTimeAdd(0);
    EXPECT_EQ(clock->DayTimeM(), 181);
    struct Sleepy : ::EveningPartyModule {
        bool CanRest() const override { return true; }
    };
    EveningPartyModule = New<Sleepy>();    // whoever can rest ends the night himself
    StepFrom(3, 1);
    clock->DayNightTimeAdd(0);
    EXPECT_EQ(clock->DayTimeM(), 180);
    clock->SetDayNightTimeHSaveData(21);
    clock->Init();
    EXPECT_EQ(clock->GetDayNightTimeH(), 21);
    // Moves to 1261, past the saved hour of 21. The second Init must keep that minute and not fall
    // back to 1260.
    clock->DayNightTimeAdd(0);
    clock->Init();    // home from a neighbour
    EXPECT_EQ(clock->DayTimeM(), 21 * 60 + 1);

    clock->SetStop(true);    // a story holds the evening; then the night flies by
    clock->SetStop(false);
    // 1000 steps of 0.1 are 100 seconds, but from 21:01 to 3:00 there are 359 minutes. At the set
    // speed of one minute a second the loop would end too early, so reaching 3 proves the hurry.
    for (int i = 0; i < 1000 && clock->DayTimeM() != 180; ++i) {
        Frame::Step(0.1f);
        clock->CheckDayNightTime();
        if (clock->GetDayNightTimeH() == 3) break;
    }
    EXPECT_EQ(clock->GetDayNightTimeH(), 3);
    auto saved = FromJson<Ref<::DayNightTimeDiskData>>(ToJson(DataFactory::Instance()->DayNightTimeDiskData));
    EXPECT_FALSE(saved->isStop);
}

TEST_F(IslandClock, BeginsAnewForTheNextPlayer) {
    clock->SetDayTimeM(22 * 60);
    clock->OnPlayerLeft();
    // These 600 seconds must not count for the next player: the first check after Init still finds
    // noon exactly.
    Frame::Step(600);    // at the menu
    clock->Init();
    clock->startCountingDown = true;
    clock->CheckDayNightTime();
    EXPECT_EQ(clock->DayTimeM(), 12 * 60);
}

TEST_F(IslandClock, JumpsBehindThePicture) {
    string order;
    clock->SetDay(false, -1, {nullptr, [&] { order += 's'; }}, {nullptr, [&] { order += 'c'; }}, false);
    Frame::Run(0.8f);
    EXPECT_TRUE(clock->IsDay());
    Frame::Run(1);
    EXPECT_EQ(order, "cs");
    EXPECT_EQ(clock->GetDayNightTimeH(), 20);

    clock->SetDay(true, 10);
    Frame::Run(1);
    EXPECT_TRUE(RestWindow::Instance()->IsOpen());
    EXPECT_EQ(clock->GetDayNightTimeH(), 20);
    Frame::Run(3);
    EXPECT_FALSE(RestWindow::Instance()->IsOpen());
    EXPECT_EQ(clock->GetDayNightTimeH(), 10);

    // Closing all windows in the middle of the picture must not lose the jump: the hour is 20 at
    // once, without waiting for the rest.
    clock->SetDay(false);
    Frame::Run(1);
    Visitor::Window->CloseAll(true);    // a show begins
    EXPECT_EQ(clock->GetDayNightTimeH(), 20);
    Frame::Run(3);
}

TEST_F(IslandClock, LightsTheIsland) {
    Visitor::IsReady(true);
    Instantiate(TemplateFromText(
        R"(<scene><obj name="sun"><Light/><SceneLightControl/><GlobalLightControl lights="." lightIntensityCurve="0:1:0:0 1:1:0:0"
     dayLightIntensityCurve="0:0:0:0 .25:1:0:0 .75:1:0:0 1:0:0:0" lightColor="0:#000080 .5:#ffffff 1:#000080"/></obj></scene>)"));
    clock->SetDayTimeM(12 * 60);
    EXPECT_EQ(SceneLight::Night(), 0);
    EXPECT_NEAR(SceneLight::Get().r, 1, 0.01f);
    // 21:00 is 0.875 of the day, halfway between the keys at .75 and 1, so daylight and night are
    // both 0.5. The colour is three quarters of the way from white to dark blue, which leaves
    // about 0.25 of red.
    clock->SetDayTimeM(21 * 60);
    EXPECT_NEAR(SceneLight::Night(), 0.5f, 0.01f);
    EXPECT_LT(SceneLight::Get().r, 0.3f);
    clock->SetDayTimeM(0);
    EXPECT_EQ(SceneLight::Night(), 1);
}
