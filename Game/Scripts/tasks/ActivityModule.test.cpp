/*
 * Checks on which days an activity is open, how its dates are shown and what is paid. The date
 * tests build an ActivityVO by hand, while the others fill a table or use the game's modules.
 * Those modules keep their state between calls, so the order of steps within a test matters.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "tasks/ActivityModule.h"
#include "tasks/DailyLoginActivityModule.h"

// The last day counts in full: 3 July at 23:00 is still on, 4 July at 0:00 is not. A start written
// with dashes cannot be read, and the activity is then off.
TEST(Activities, LastToTheEndOfTheirLastDay) {
    HeardLog log{"活动暂未开启", "活动已经结束", "解析开始时间失败", "日期解析失败"};
    auto activity = New<ActivityVO>();
    activity->StartDate = "2025/7/1";
    activity->EndDate = "2025/7/3";
    struct {
        int day, hour;
        bool isOn;
    } cases[] = {{1, 0, true}, {3, 23, true}, {4, 0, false}};
    for (auto& c : cases) EXPECT_EQ(activity->CheckActivityDateStatus(DateTime(2025, 7, c.day, c.hour)), c.isOn) << c.day;
    EXPECT_FALSE(activity->CheckActivityDateStatus(DateTime(2025, 6, 30, 23)));
    activity->StartDate = "2025-07-01";
    EXPECT_FALSE(activity->CheckActivityDateStatus(DateTime(2025, 7, 2)));
}

// The years are left out even across New Year, from 12/20 to 01/06, but a range of ten years shows
// them.
TEST(Activities, SayWhenTheyAre) {
    struct {
        const char *start, *end, *shown;
    } cases[] = {{"2026/5/1", "2026/5/14", "05/01-05/14"}, {"2026/12/20", "2027/1/6", "12/20-01/06"},
        {"2026/1/1", "2036/1/1", "2026/1/1-2036/1/1"}, {"2026/1/1", "", "一直都在"}};
    for (auto& c : cases) {
        auto activity = New<ActivityVO>();
        activity->StartDate = c.start;
        activity->EndDate = c.end;
        EXPECT_EQ(activity->GetDates(), c.shown);
        EXPECT_TRUE(activity->CheckActivityDateStatus(activity->GetStartDateTime().AddDays(3)));
    }
}

TEST(Activities, PayOnlyWhileTheyLast) {
    HeardLog log{"活动暂未开启", "活动已经结束"};
    FillTable<ActivityCfg>("ActivityId,ActivityName,Description,RewardsPreview,Resource,StartDate,EndDate,LinkUnlockId\n"
                           "Over,a,,,,2020/1/1,2020/1/9,\nOn,b,,,,2020/1/1,,\nLater,c,,,,2999/1/1,,\n");
    string paid;
    // id is captured by value, so each callback still names its own activity if it runs after the
    // loop.
    for (string id : {"Over", "On", "Later"})
        ModuleControl::ActivityModule->WhileItLasts(id, {nullptr, [&paid, id] { paid += id; }});
    Frame::Run(1);
    EXPECT_EQ(paid, "On");
}

TEST(Calendar, AFullShelfKeepsNobodyFromTheRestOfAPrize) {
    FillTable<DailyLoginTaskEventRewardCfg>("RewardId,Activity,Reward\nLR1,0,5105#1;5106#3\nLR2,0,5105#1\n");
    using M = ModuleControl;
    const auto beam = M::ItemModule->GetItemVO("5105");
    // With a limit of one and one owned, LR1 can still hand over its 5106 and counts as collected.
    // LR2 has nothing but 5105 and stays open.
    const int usual = std::exchange(beam->UpperLimit, 1);
    M::ItemModule->AddItem("5105", 1);    // nobody has two of them
    for (auto id : {"LR1", "LR2"}) M::DailyLoginActivityModule->CollectActivityReward(id);
    EXPECT_EQ(M::ItemModule->GetItemCount("5106"), 3);
    EXPECT_TRUE(M::DailyLoginActivityModule->IsCollectAwardReward("LR1"));
    EXPECT_FALSE(M::DailyLoginActivityModule->IsCollectAwardReward("LR2")) << "it waits until there is room";
    beam->UpperLimit = usual;
}

TEST(Calendar, OpensALeafForEachVisit) {
    using M = ModuleControl;
    M::GameStatisticsModule->SetNumber(GameStatisticsKey::Login_Days, 2);
    M::DailyLoginActivityModule->Init();
    EXPECT_TRUE(M::DailyLoginActivityModule->GetDayTaskIsStarted(2));
    EXPECT_FALSE(M::DailyLoginActivityModule->GetDayTaskIsStarted(3));
    struct {
        int more, next, before, reached;
    } cases[] = {{39, 40, 0, 0}, {1, 90, 40, 1}, {380, 0, 380, 7}};
    for (auto& c : cases) {
        // The awards add up over the cases: 39, then 40, then 420. Past the last step, 380, the
        // next one reads 0.
        M::DailyLoginActivityModule->AddDailyAward(c.more);
        EXPECT_EQ(M::DailyLoginActivityModule->GetNextRewardNeedPoint(), c.next);
        EXPECT_EQ(M::DailyLoginActivityModule->GetPreRewardNeedPoint(), c.before);
        EXPECT_EQ(M::DailyLoginActivityModule->GetCompleteRewardsCount(), c.reached);
    }
    for (int i = 0; i < 2; ++i) M::DailyLoginActivityModule->CollectActivityReward("LR1");
    EXPECT_EQ(M::ItemModule->GetItemCount("5105"), 3);
}
