/*
 * Loads a small table and checks what is derived from it: ranks at their borders, numbered orders,
 * the reward draw, parsed enums, flags and points, sensitivity steps and the random delay.
 */
#include <gtest/gtest.h>
#include "config/settings/GlobalSettingCfg.h"

TEST(GlobalSetting, TiersOrdersAndRanges) {
    auto settings = GlobalSettingCfg::Instance();
    settings->LoadCSV(*New<CSV>("GlobalSetting",
        "key,value\nBronzeUpgradeNeedIntegral,100\nSilverUpgradeNeedIntegral,300\nGoldUpgradeNeedIntegral,600\n"
        "PlatinumUpgradeNeedIntegral,1000\nNoviceOrder1,1101#4\nNoviceOrder2,1101#1;1102#2\nNoviceOrder4,1101#"
        "9\nRenovateRewardItems,5001#5\nCameraMode,2\n"
        "MoveSensitivity,1#5#3#0.5#0.75#1#1.25#1.5\nOrderRefreshCD,3#6\nIsTestMode,true\nMapSize,96#48\n"));
    // 99 and 100 lie on both sides of the border between Bronze and Silver, 999 and 1000 on both
    // sides of the last one; -5 is below every minimum.
    const struct {
        int points;
        RankType rank;
    } cases[] = {{-5, RankType::Bronze}, {99, RankType::Bronze}, {100, RankType::Silver}, {999, RankType::Platinum},
        {1000, RankType::Diamond}};
    for (auto& [points, rank] : cases) EXPECT_EQ(settings->GetRankTypeByIntegral(points), rank) << points;
    EXPECT_EQ(settings->GetNextRankNeedScore(RankType::Diamond), 0);
    EXPECT_EQ(settings->GetRankMinScore(RankType::Gold), 300);

    auto data = settings->GetGlobalSettingData();
    EXPECT_EQ(data->NoviceOrders.Count(), 2);    // the third is missing, so the fourth does not count
    // Two are asked for, but the pool holds one entry.
    EXPECT_EQ(data->GetRenovateRewards().Count(), 1);
    EXPECT_EQ(data->CameraMode, LensMode::Perspective);
    EXPECT_TRUE(data->IsTestMode);
    EXPECT_EQ(data->MapSize->GetPoint2D(), (Point2D{96, 48}));
    // 0 and 9 lie outside 1 to 5 and must give the values at the ends.
    const struct {
        int setting;
        float value;
    } ranges[] = {{0, 0.5f}, {1, 0.5f}, {3, 1}, {5, 1.5f}, {9, 1.5f}};
    for (auto& [setting, value] : ranges) EXPECT_EQ(data->MoveSensitivity->GetRangeValue(setting), value) << setting;
    // One draw could pass by chance, so twenty are checked against the bounds.
    for (int i = 0; i < 20; ++i) {
        const int seconds = data->OrderRefreshCD->GetRandomCD();
        EXPECT_TRUE(seconds >= 3 && seconds < 6) << seconds;
    }
    // Equal bounds give that bound, though the upper one is otherwise left out.
    EXPECT_EQ(ConfigUtil::ParserToKeyData<OrderRefreshCD>("5#5")->GetRandomCD(), 5);
}
