/*
 * Checks the progress tables with small tables written inline and read through FillTable. The
 * level test follows tasks, unlocks and friends from level to level, the period test moves the
 * clock around the refresh moments, and the trade test draws rewards by level and weight.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/progress/LevelCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "config/progress/PointsRewardsCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/TradeCfg.h"
#include "modules/ModuleControl.h"
#include "progress/TimeModule.h"

TEST(Levels, FollowTheStory) {
    // This table and the next two come before LevelCfg, which follows the story through them.
    FillTable<GlobalSettingCfg>("key,value\nStartGameBehavior,StartTaskEvent#T0\nInitialAnimals,Fox\n");
    FillTable<BuildingObjectSceneInfoCfg>("BuildingId,LinkSceneUnit,ClipPerformance\n2021,Bear,Opening\n");
    // A starts B, and B builds 2021, the building linked to Bear; X and Y start each other.
    FillTable<TaskEventCfg>("TaskEventId,EventCompletionType,EventCompletionParameter,CompletionBehavior,RewardItemList\n"
                            "T0,Plant,1101#1,,\nA,Plant,1101#1,StartTaskEvent#B,5003#6;5001#9\nB,Build,2021#1,SetUnlock#"
                            "BuildButton#1,5003#4\nX,,,StartTaskEvent#Y,\nY,,,StartTaskEvent#X,\n");
    // Has to listen before the levels are read, since the message about X and Y comes from that
    // pass.
    HeardLog log;
    FillTable<LevelCfg>(
        "Level,LevelUpExp,LevelUpBehavior\n1,10,\n3,20,StartTaskEvent#A\n4,30,StartTaskEvent#T0\n5,40,UnlockAnimal#"
        "Owl;UnlockAnimal#Fox\n6,50,StartTaskEvent#X\n");
    auto levels = LevelCfg::Instance();
    auto tasks = TaskEventCfg::Instance();
    // Bear comes by way of A and B at level 3. Fox is there from the start, so level 5 doesn't
    // move him; no level brings Duck.
    const struct {
        const char* unit;
        int level;
    } units[] = {{"Bear", 3}, {"Owl", 5}, {"Fox", 1}, {"Duck", 0}};
    for (auto& [unit, level] : units) EXPECT_EQ(levels->GetSceneUnitUnlockLevel(unit), level) << unit;
    EXPECT_EQ(levels->GetScenePerformanceLevel("Opening"), "3");
    EXPECT_EQ(tasks->GetData("B")->Level, 3);
    EXPECT_EQ(tasks->GetData("T0")->Level, 1);    // the start of the game counts last
    // B isn't listed, as it starts from A's completion and not from the level.
    EXPECT_EQ(levels->GetData(3)->GetLevelStartTaskList(), List<string>{"A"});
    // 6 of item 5003 from A and 4 from B; the 9 of 5001 don't count.
    EXPECT_EQ(levels->GetData(3)->TaskEventExp(), 10);
    // Level 1 has no behaviour of its own, so the one is StartGameBehavior's.
    EXPECT_EQ(levels->GetData(1)->GetAllBehaviorContentDatas().Count(), 1);
    EXPECT_GT(log.Count("taskEventIds.Count>50"), 0);    // two tasks that start each other

    EXPECT_EQ(tasks->GetUnlockBtnLinkTaskId("BuildButton"), "B");
    // The level is that of B, which unlocks the button, not the row's UnlockLevel.
    EXPECT_EQ(ObjectUnlockCfg::Instance()->GetData("BuildButton")->GetUnlockLevel(), 3);
}

TEST(PeriodicRefresh, PeriodsAroundNow) {
    const struct {
        const char* rule;
        const char* now;
        const char* last;
        const char* next;
    } cases[] = {
        {"2#1", "2026-05-04 03:00", "2026-04-27 04:00", "2026-05-04 04:00"},    // a Monday
        {"2#1", "2026-05-04 04:00", "2026-05-04 04:00", "2026-05-11 04:00"},
        {"2#7", "2026-05-06 12:00", "2026-05-03 04:00", "2026-05-10 04:00"},    // 7 is Sunday, too
        {"1#15", "2026-05-20 00:00", "2026-05-15 04:00", "2026-06-15 04:00"},
        {"1#15", "2026-05-10 00:00", "2026-04-15 04:00", "2026-05-15 04:00"},
        {"1#31", "2026-04-30 05:00", "2026-04-30 04:00", "2026-05-31 04:00"},
        {"", "2026-03-01 23:00", "2026-03-01 04:00", "2026-03-08 04:00"},
    };
    for (auto& [rule, now, last, next] : cases) {
        ModuleControl::TimeModule->SetOverwriteTime(*DateTime::Parse(now));
        // Days is 7 but counts only in the case without a rule: 1 March 04:00 plus 7 days is 8
        // March.
        FillTable<PeriodicRefreshInfoCfg>(
            Format("PeriodicID,RefreshType,Days,RefreshTime,RefreshTypeStart,Desc\nP,FixedDays,7,4,{0},再过#Time#\n", rule));
        auto row = PeriodicRefreshInfoCfg::Instance()->GetData("P");
        EXPECT_EQ(row->GetInitStartDate().ToText("yyyy-MM-dd HH:mm"), last) << rule << " " << now;
        EXPECT_EQ(row->GetInitNextRefreshDate().ToText("yyyy-MM-dd HH:mm"), next) << rule << " " << now;
        EXPECT_EQ(row->GetDescription("3天"), "再过3天");
    }
    // Without Days there is one season, so its dates don't depend on the clock that the last case
    // left.
    FillTable<PeriodicRefreshInfoCfg>("PeriodicID,RefreshType,StartDate,OverDate,RefreshTime\nS,RangeDays,2026#5#1,2026#6#1,4\n");
    auto season = PeriodicRefreshInfoCfg::Instance()->GetData("S");
    EXPECT_EQ(season->GetInitStartDate(), *DateTime::Parse("2026-05-01 04:00"));
    EXPECT_EQ(season->GetInitNextRefreshDate(), *DateTime::Parse("2026-06-01 04:00"));
}

TEST(NoviceTrades, RewardsByLevelAndWeight) {
    FillTable<NoviceTradeWithMiningToolCfg>(
        "RewardIndex,RewardList,Weight,Level\na,1#1,1,1\nb,2#1,3,1\nc,3#1,0,10\nd,4#1,0,10\n");
    auto rewards = NoviceTradeWithMiningToolCfg::Instance();
    EXPECT_TRUE(rewards->GteRewardListByLevel(0).IsEmpty());
    Dictionary<string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[rewards->GteRewardListByLevel(9)[0]->ItemId];
    // Level 9 draws from the rows of level 1, weighted 1 to 3: a quarter of 4000 is 1000, and 150
    // is more than five standard deviations of about 27.
    EXPECT_NEAR(drawn["1"], 1000, 150);
    EXPECT_EQ(drawn.Count(), 2);
    // Level 25 uses the rows of level 10; as their weights are all 0, the first is expected.
    EXPECT_EQ(rewards->GteRewardListByLevel(25)[0]->ItemId, "3");
}
