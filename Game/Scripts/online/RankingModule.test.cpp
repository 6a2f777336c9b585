/*
 * Checks the leagues on bare numbers, and the rankings through RankingModule against the services
 * that Online provides. Score saves rows directly instead of going through Upload, and the tests
 * then ask for the lists. Both helpers use Wait, so a Task is done before its outcome is looked
 * at.
 */
#include "online/RankingModule.h"
#include <gtest/gtest.h>
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "online/LCRankingData.h"
#include "online/RankingData.h"

namespace {
struct Rankings : Online {
    /// Points of whoever is signed in.
    template <class T> static void Score(float points) {
        // Makes a new row without looking for an older one, so a second call for the same player
        // and table would add a duplicate.
        auto row = New<T>();
        row->SystemUserName(NetModule->SystemId());
        row->PlayerScore(points);
        auto saving = row->Save();
        ASSERT_TRUE(Wait([&] { return saving.IsDone(); }));
    }
    // ASSERT can't be used here: it returns without a value, and this method has to return one.
    template <class T> static T Answer(Task<T> question) {
        EXPECT_TRUE(Wait([&] { return question.IsDone(); }));
        return question.Result();
    }
};
}    // namespace

TEST(Ranking, PointsInAllTellTheLeague) {    // 100, 300, 600 and 1000 points lead on
    // 1999 less 100, 300 and 600 leaves 999, one short of the last 1000, so it is still Platinum.
    const std::pair<int, RankType> cases[] = {{0, RankType::Bronze}, {99, RankType::Bronze}, {100, RankType::Silver},
        {399, RankType::Silver}, {400, RankType::Gold}, {1000, RankType::Platinum}, {1999, RankType::Platinum},
        {2000, RankType::Diamond}};
    for (auto& [points, league] : cases) EXPECT_EQ(RankingModule::GetRankType(points), league) << points;
}

TEST_F(Rankings, TheBestStandsFirstAndEachRankingHasItsOwnPlaces) {
    SignUp(Slate);
    SignIn(Slate);
    Score<LCRankingData_Sport>(120);
    Score<LCRankingData>(5);
    NetModule->LogOut();
    SignUp(Russet);
    SignIn(Russet);
    Score<LCRankingData_Sport>(99.7f);
    Score<LCRankingData>(80);

    const auto runners = Answer(RankingModule->GetAnimalSportRankingList());
    ASSERT_EQ(runners.Count(), 2);
    EXPECT_EQ(runners[0]->playerScore, 120);
    EXPECT_EQ(runners[0]->rankType, RankType::Silver);
    EXPECT_EQ(runners[1]->playerScore, 99) << "whole points only";
    EXPECT_TRUE(runners[1]->isCurrentPlayerData);

    // For one place two rows are read, and Russet's 80 has to come before Slate's 5 when the list
    // is cut.
    const auto anglers = Answer(RankingModule->GetRankingList(1));
    ASSERT_EQ(anglers.Count(), 1) << "only so many, and the best of all";
    EXPECT_EQ(anglers[0]->playerScore, 80);
    EXPECT_EQ(RankingModule->GetRankCache()[1]->playerRank, 2) << "the runners keep their places";
    EXPECT_EQ(Answer(RankingModule->GetUserRankingSport())->playerScore, 99);
}

TEST_F(Rankings, SilenceIsNoEmptyRanking) {
    const HeardLog log{"未找到数据", "数据加载失败"};
    SignUp(Russet);
    SignIn(Russet);
    // Signing in starts a reading of its own. It has to end first, or the calls below could run
    // into it.
    ASSERT_TRUE(Wait([] { return RankingModule->InitingEnd(); }));
    EXPECT_EQ(Answer(RankingModule->GetUserRankingSport())->rankType, RankType::Bronze) << "who has not raced yet begins there";
    Score<LCRankingData_Sport>(30);
    // Forgets the flags and the cache while he stays signed in, so the next InitRankDatas begins
    // from nothing.
    RankingModule->OnPlayerLeft();

    int ends = 0;
    RankingModule->RankingEventCenter->AddListener(RankingEventName::RankInitingEnd, {nullptr, [&ends] { ++ends; }});
    Fault("refuse", "query", 100);
    auto first = RankingModule->InitRankDatas();
    ASSERT_TRUE(Wait([&] { return first.IsDone(); }));
    EXPECT_FALSE(RankingModule->InitingEnd());
    EXPECT_EQ(ends, 1) << "who waits for it goes on";

    Fault("refuse", "query", 0);
    auto again = RankingModule->InitRankDatas();
    ASSERT_TRUE(Wait([&] { return again.IsDone(); }));
    EXPECT_TRUE(RankingModule->InitingEnd());
    EXPECT_EQ(RankingModule->GetRankCache().Count(), 1);
}
