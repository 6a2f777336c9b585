/*
 * Checks the weather in a loaded town, with trigger tables written by the tests themselves. Plan
 * loads a table, At moves the clock and sums up what is shown, and the tests compare that short
 * text. Moving the clock is what starts the hourly check, so the hours in a test must be read in
 * order.
 */
#include "scene/ClimateModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/town/ClimateCfg.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/grid/GridSystem.h"

namespace {
/// A town with a weather of its own.
struct Weather : testing::Test, ModuleControl {
    Weather() {
        // Steps up to 4000 frames until both the input and the grid exist.
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        for (int i = 0; i < 4000 && !(TumbroSceneInput::Instance() && GridSystem::Instance()); ++i) Frame::Step();
        Frame::Step();
    }
    // Two heading rows, names and types, come before the test's own rows. In those, # parts the
    // ends of a period and ; the climates of a list.
    static void Plan(const string& rows) {
        ClimateTriggerControlCfg::Instance()->LoadCSV(*New<CSV>("Config/Climate/ClimateTriggerControl",
            "ClimateTriggerId,Rate,Period,ClimateIdList,Overlayable\n!text,int,pair,list,flag\n" + rows));
    }
    static string At(int hour) {
        DayNightModule->SetDayNightTimeH(float(hour));
        string shown = ClimateModule->TriggerClimateCache() + ":";
        for (auto& [id, effect] : EffectModule->cameraEffectObjects) shown += effect->Name()[0];
        for (auto& [id, effect] : EffectModule->sceneEffectObjects) shown += effect->Name()[0];
        return shown;    // RainScreen, Rain, Petals
    }
};
}    // namespace

TEST_F(Weather, EachEndsAtItsOwnHour) {
    Plan("Never,0,0#24,Breeze,\nBreeze,100,8#12,Breeze,1\nRain,100,10#14,Drizzle,\n");
    EXPECT_EQ(At(7), ":");
    EXPECT_EQ(At(8), "Breeze:P");
    EXPECT_EQ(At(9), "Breeze:P");
    // Breeze is Overlayable, so a draw takes place while it runs.
    EXPECT_EQ(At(10), "Rain:RR");    // both want to come: the new one takes over
    EXPECT_EQ(At(13), "Rain:RR");
    EXPECT_EQ(At(14), ":");

    // Rain and Storm have Rate 0 here and come just by the direct calls below.
    Plan("Breeze,100,8#12,Breeze,1\nRain,0,9#14,Drizzle,\nStorm,0,0#24,Drizzle;Breeze,1\n");
    EXPECT_EQ(At(8), "Breeze:P");
    ClimateModule->StartClimateTrigger("Rain");    // beside the first
    EXPECT_EQ(At(9), "Rain:RPR");
    EXPECT_EQ(At(12), "Rain:RR");
    ClimateModule->StartClimateTrigger("Storm");
    // Rain's period 9#14 is over at 14, but Storm lists Drizzle as well, so its effects stay.
    EXPECT_EQ(At(14), "Storm:RRP");    // it rains on: the storm has rain, too
    ClimateModule->ClearClimate();
    EXPECT_EQ(At(14), ":");
}

TEST_F(Weather, IsOnlyRolledWhereItIsSeen) {
    Plan("Rain,100,0#24,Drizzle,\n");
    TumbroSceneInput::Instance()->SetMainSceneActive(false);
    EXPECT_EQ(At(9), ":");
    TumbroSceneInput::Instance()->SetMainSceneActive(true);
    EXPECT_EQ(At(10), "Rain:RR");
    Visitor::Level()->BackToMenu();
    EXPECT_EQ(At(11), ":");
    HeardLog log;
    ClimateModule->StartClimateTrigger("Frogs");
    EXPECT_EQ(log.Count("there is no weather Frogs"), 1);
}
