/*
 * Checks how daily walks are grouped and how weighted rewards are drawn. The first test begins
 * with the tables as they stand, so changing the unlock levels or walk order there means changing
 * the expected groups too. After that both tests put in small tables with FillTable to reach the
 * edges.
 */
#include "config/minigames/ExpeditionCfg.h"
#include "Tests/HeardLog.h"

TEST(ExpeditionTables, WalksOfTheDayLendTheNewestBoards) {
    const auto days = ExpeditionDailyLevelCfg::Instance();
    using Walks = List<string>;
    // Each unlock level with the boards it lends: every group goes on where the one before it
    // ended.
    const std::pair<int, Walks> groups[]{{4, {"3", "4"}}, {7, {"5", "6", "7"}}, {12, {"8", "9", "10", "11", "12"}},
        {15, {"13", "14", "15"}}, {20, {"16", "17", "18", "19", "20"}}, {23, {"21", "22", "23"}}};
    EXPECT_EQ(days->dailyGroupSortKeyList, (List{4, 7, 12, 15, 20, 23}));
    for (auto& [unlockLevel, boards] : groups) {
        EXPECT_EQ(days->dailyLevelMapGroup.Get(unlockLevel), boards);
        // The draw is random, so only membership can be checked.
        EXPECT_TRUE(boards.Contains(days->GetMapLevelId(unlockLevel)));
        EXPECT_EQ(days->GetData(days->GetRewardLevelId(unlockLevel))->UnlockLevel, unlockLevel);
    }
    // The rows are out of order to show that the keys get sorted, and two share level 22 to show
    // that they form one group.
    FillTable<ExpeditionDailyLevelCfg>("LevelId,UnlockLevel\nC,30\nA,1\nB,22\nD,22\n");
    EXPECT_EQ(days->dailyGroupSortKeyList, (List{1, 22, 30}));
    EXPECT_EQ(days->dailyLevelMapGroup.Get(1), Walks()) << "there are no two before it";
    EXPECT_EQ(days->dailyLevelMapGroup.Get(30), (Walks{"23", "24"})) << "and no more behind";
    EXPECT_EQ(days->dailyLevelRewardGroup.Get(22), (Walks{"B", "D"}));
    EXPECT_EQ(days->GetRewardLevelId(5), "");
}

TEST(ExpeditionTables, RewardsComeByTheirWeight) {
    // Row a has a weight of 0 in the middle, b fewer weights than rewards, c nothing but a weight
    // of 0, and d no rewards.
    FillTable<ExpeditionLevelCfg>(
        "LevelId,LevelRewards,LevelRewardsItemWeight\na,5001#1;5002#1;5006#1,1;0;3\nb,5001#1;5002#1,5\nc,5006#2,0\nd,,\n");
    const auto walks = ExpeditionLevelCfg::Instance();
    Dictionary<string, int> drawn;
    for (int i = 0; i < 4000; i++) ++drawn[walks->GetData("a")->GetRewardByWeight()->ItemId];
    // Weight 1 of 4 makes 1000 of 4000 draws; the margin is over five standard deviations of about
    // 27, so chance hardly ever fails it.
    EXPECT_NEAR(drawn.Get("5001"), 1000, 150);
    EXPECT_EQ(drawn.Get("5001") + drawn.Get("5006"), 4000);
    EXPECT_EQ(walks->GetData("c")->GetRewardByWeight()->ItemId, "5006");
    EXPECT_FALSE(walks->GetData("d")->GetRewardByWeight());
    HeardLog log{"权重数量不匹配"};
    EXPECT_EQ(walks->GetData("b")->GetRewardByWeight()->ItemId, "5001");
    // Rewards that several walks share are listed once, in the order they first appear.
    EXPECT_EQ(walks->rewardItems, (List<string>{"5001", "5002", "5006"}));
    const std::pair<const char*, const char*> next[]{{"a", "b"}, {"d", ""}, {"nowhere", "a"}, {"", "a"}};
    for (auto& [from, to] : next) EXPECT_EQ(walks->GetNextLevelId(from), to) << from;
}
