/*
 * Checks that league rewards and gifts are paid once and only when earned, that goals stay with
 * their season, and what the sports ground and its shop say about leagues. The tests write rank
 * and points straight into the disk record instead of racing for them. Entries opens the window
 * and returns its rows, which are then clicked as a player would.
 */
#include "races/HallofHonorWindow.h"
#include <gtest/gtest.h>
#include "config/animals/AnimalSportShopCfg.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/AnimalSportsWindow.h"
#include "tasks/SportSeasonStageModule.h"
#include "ui/LocalizationLabel.h"

struct Honours : testing::Test, ModuleControl {
    static Ref<AnimalSportsMeetingDiskData> Record() { return BaseModule::AnimalSportsMeetingDiskData(); }
    // Lets half a second of frames pass so the lists can fill, then leaves out entries that were
    // given no data.
    template <class T> static List<Ref<T>> Entries() {
        HallofHonorWindow::Instance()->Show();
        Frame::Run(0.5f);
        return HallofHonorWindow::Instance()->Asset()->FindComponents<T>(true).Where(
            [](auto& entry) { return bool(entry->Idata); });
    }
};

TEST_F(Honours, EachLeagueGivesOnceAndOnlyToThoseWhoReachedIt) {
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();    // a new season begins in the lowest
    Record()->UpdateRankType(RankType::Silver);
    const auto leagues = Entries<HallofHonorRankRewardSelectItemUI>();
    ASSERT_EQ(leagues.Count(), 5);
    // The first round collects for the two leagues reached and the second must add nothing. The
    // three higher ones fail the rank test in OnClick both times.
    for (int i = 0; i < 2; ++i)
        for (auto& league : leagues) league->OnClick();
    EXPECT_EQ(ItemModule->GetItemCount("5301"), 3);
    EXPECT_EQ(ItemModule->GetItemCount("5217"), 2);
    EXPECT_EQ(ItemModule->GetItemCount("5202"), 0) << "that is for the third league";
    EXPECT_EQ(leagues[0]->targetScoreLabel->CurrentText(), "");
    EXPECT_EQ(leagues[1]->targetScoreLabel->CurrentText(), "100分");
}
TEST_F(Honours, GoalsOpenGiftsOnce) {
    SportSeasonStageModule->CheckInit();
    const auto view = [] { HallofHonorWindow::Instance()->Asset()->Find("goals")->SetActive(true); };
    // Called for opening the window alone; its rows are fetched again below, once the goals view
    // is active.
    Entries<SeasonStageRewardsSelectItemUI>();
    view();
    const auto gifts = Entries<SeasonStageRewardsSelectItemUI>();
    ASSERT_EQ(gifts.Count(), 3);
    gifts[0]->OnClick();
    EXPECT_EQ(ItemModule->GetItemCount("5302"), 0) << "no goal is done yet";
    Record()->UpdateRankType(RankType::Gold);
    for (auto league : {RankType::Silver, RankType::Gold})
        SportSeasonStageModule->TriggerTaskEvent(TaskEventType::RankType, {int(league)});
    SportSeasonStageModule->CollectTaskEventRewards();
    // Counted after the goals have paid, so their own rewards stay out of the difference and only
    // the gift's 2 remain.
    const int before = ItemModule->GetItemCount("5302");
    for (int i = 0; i < 2; ++i) gifts[0]->OnClick();
    EXPECT_EQ(ItemModule->GetItemCount("5302"), before + 2);
}
/// The book of activities leads here past the sports ground: what is done for the goals it shows counts.
TEST_F(Honours, GoalsAreThoseOfThisSeason) {
    ObjectStateModule->SetUnlock(UnlockId::AnimalSportsMeeting, true);
    PeriodicRefreshModule->Init();
    // Opening the hall runs CheckIsRefreshAddSchedule, so the season is settled before its index
    // is read.
    Entries<SeasonTaskItemUI>();
    const int season = AnimalSportsMeetingModule->CurrentSportSeasonIndex();
    HallofHonorWindow::Instance()->Asset()->Find("goals")->SetActive(true);
    SportSeasonStageModule->TriggerTaskEvent(TaskEventType::ParticipateSport, {});
    // Coming to the sports ground afterwards must neither move the season on nor lose the one race
    // counted for SP1.
    AnimalSportsWindow::Instance()->Show();
    EXPECT_EQ(AnimalSportsMeetingModule->CurrentSportSeasonIndex(), season);
    EXPECT_EQ(SportSeasonStageModule->GetTaskValue("SP1")->GetCheckValue(), 1);
}
TEST_F(Honours, TheSportsGroundAlwaysSaysHowToRise) {
    // Opens the control anew for each reading, so that changes made to the record since then are
    // taken in.
    const auto Text = [] {
        AnimalSportsWindow::Instance()->Control()->Open();
        return AnimalSportsWindow::Instance()->Control()->nextRankNeedIntegral->CurrentText();
    };
    ObjectStateModule->SetUnlock(UnlockId::AnimalSportsMeeting, true);
    AnimalSportsWindow::Instance()->Show();
    // The second league begins at 100, so 30 points leave 70 to go.
    Record()->UpdateIntegral(30);
    EXPECT_TRUE(Contains(Text(), ">70</color>分"));
    // Far past the 100 of the next league, where a plain difference would be -250; the text asks
    // for one more win instead.
    Record()->UpdateIntegral(350);    // of the last season
    EXPECT_EQ(Text(), "再赢一场就升组");
    Record()->UpdateRankType(RankType::Diamond);
    Text();
    EXPECT_FALSE(AnimalSportsWindow::Instance()->Control()->nextRank->IsActive()) << "there is nothing above";
}
TEST_F(Honours, SomeGoodsWantALeague) {
    const auto badge = AnimalSportShopCfg::Instance()->GetData("Sport_11");
    Record()->UpdateRankType(RankType::Silver);
    // WhyClosed gives its reason as text, and an empty one once the league is high enough.
    EXPECT_EQ(badge->WhyClosed(), "需要灯塔组段位");
    Record()->UpdateRankType(RankType::Gold);
    EXPECT_EQ(badge->WhyClosed(), "");
}
