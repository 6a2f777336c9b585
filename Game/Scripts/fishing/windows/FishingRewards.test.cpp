/*
 * Plays through the fishing rewards, the catalog, rare guests, baits, shop and help on the running
 * modules. A test usually sets up score or catches, opens a window, keeps a picture, then calls
 * the same handlers a tap would and compares item counts or states. Many taps are made twice in a
 * loop, to prove that a reward is paid or a fish is used only once. SeaRewards works with modules
 * and windows alone, while SeaGuests stands on SeaGround and its rod.
 */
#include <gtest/gtest.h>
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingActivityModule.h"
#include "fishing/FishingDiskData.h"
#include "fishing/windows/FishingBaitWindow.h"
#include "fishing/windows/FishingCatalogWindow.h"
#include "fishing/windows/FishingRewardWindow.h"
#include "fishing/windows/FishingShopWindow.h"
#include "fishing/windows/FishingSummonWindow.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"
#include "tasks/AchievementModule.h"
#include "tasks/AchievementTaskModule.h"
#include "tasks/TaskModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/redpoints/RedPointGameEventListen.h"

namespace {
// Inheriting ModuleControl lets the helpers and test bodies name the modules directly. Item counts
// are compared with a count read earlier in the same test, so whatever the player already owns
// doesn't matter.
struct SeaRewards : testing::Test, ModuleControl {
    void SetUp() override { Visitor::Window.Get(); }
    static int Has(const string& itemId) { return ItemModule->GetItemCount(itemId); }
    static void Catch(const string& fishId, int count) { FishingModule->SetHookedFishCount(fishId, count); }
    static bool IsMarked(const string& path) {
        // A frame passes before the question, to give marks changed by the last call time to
        // settle.
        Frame::Step();
        return RedPointModule::Instance()->HasRedPoint(path);
    }
    template <class W> static void Look(const string& picture) {
        W::Instance()->Show();
        // The window gets 0.8 seconds of frames before the picture, and the tests search it for
        // components only after that.
        Frame::Run(0.8f);
        Shots::Keep(picture);
    }
};
}    // namespace

TEST_F(SeaRewards, OfALevelComeOnceADay) {
    FishingActivityModule->InitWithRefreshFlag(true);
    const int before = Has("5208");
    // No score has been added yet, so the claim must be refused. The same reward is taken below
    // once 500 points are there.
    EXPECT_FALSE(FishingActivityModule->CollectAwardReward("FR1")) << "a beginner";
    BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 500);
    Look<FishingRewardWindow>("rewards");
    const auto gift =
        FishingRewardWindow::Instance()->Asset()->FindComponent<FishingTaskEventTotalRewardSelectUI>(true)->GetListAT()[0];
    // Two taps must bring 5 items, not 10.
    for (int i = 0; i < 2; ++i) gift->OnClick();
    EXPECT_EQ(Has("5208"), before + 5);
    // The flag tells whether a new day has begun: after false FR1 stays taken, after true it can
    // be taken again.
    FishingActivityModule->InitWithRefreshFlag(false);
    EXPECT_FALSE(FishingActivityModule->IsCanCollectSeasonScoreReward("FR1"));
    FishingActivityModule->InitWithRefreshFlag(true);
    EXPECT_TRUE(FishingActivityModule->IsCanCollectSeasonScoreReward("FR1")) << "a new day";
}

TEST_F(SeaRewards, OfAllTasksComeWithOneTap) {
    FishingActivityModule->InitWithRefreshFlag(true);
    TaskModule->Init();
    // One kind of event feeds several tasks: three catches complete FT2 and bring the counter of
    // FT1 to 3.
    for (int i = 0; i < 3; ++i) TaskModule->TriggerTaskEvent(TaskEventType::HookFish, {"Fish_1101"});
    EXPECT_EQ(FishingActivityModule->GetTaskEventState("FT2"), TaskEventState::Complete);
    EXPECT_EQ(FishingActivityModule->GetTaskData_Int("FT1"), 3);
    // The new day takes the counter of FT1 from 3 back to 0, but must not touch the finished FT2,
    // or its reward would be lost.
    FishingActivityModule->InitWithRefreshFlag(true);
    EXPECT_EQ(FishingActivityModule->GetTaskEventState("FT2"), TaskEventState::Complete) << "what is done waits for its reward";
    EXPECT_EQ(FishingActivityModule->GetTaskData_Int("FT1"), 0);

    Look<FishingRewardTaskWindow>("tasks");
    const int before = Has("5208");
    const auto list = FishingRewardTaskWindow::Instance()->Asset()->FindComponent<FishingTaskRewardSelectUI>(true);
    // The list is read anew on each pass, because collecting can move the rows: FT2 ends up last.
    // Both passes together may pay 10 only once.
    for (int i = 0; i < 2; ++i) list->GetListAT()[0]->ClickComplete();
    EXPECT_EQ(Has("5208"), before + 10);
    EXPECT_EQ(FishingActivityModule->GetTaskEventState("FT2"), TaskEventState::CollectEnd);
    EXPECT_EQ(list->GetListAT().Last()->GetIData()->fishTaskEventId, "FT2");
}

TEST_F(SeaRewards, OfTheWeekComeTogether) {
    // 800 points are enough for two weekly rewards, which together bring 40 items.
    BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 800);
    Look<FishingRewardWeeklyWindow>("week");
    const int before = Has("5208");
    const auto page = FishingRewardWeeklyWindow::Instance()->Asset()->FindComponent<FishingWeeklyScoreUIControl>(true);
    EXPECT_TRUE(page->collectBtn->IsActive());
    for (int i = 0; i < 2; ++i) page->OnCollectAllRewards();
    EXPECT_EQ(Has("5208"), before + 40);
    EXPECT_EQ(FishingModule->GetCollectedWeeklyRewards().Count(), 2);
    EXPECT_FALSE(page->collectBtn->IsActive());
}

TEST_F(SeaRewards, ABookOfAllFish) {
    const int comfort = PlayerModule->GetLivability();
    // Two fish of one kind raise the comfort by 1, not by 2.
    Catch("Fish_1102", 2);
    EXPECT_EQ(PlayerModule->GetLivability(), comfort + 1);
    Look<FishingCatalogWindow>("book");
    const auto book = FishingCatalogWindow::Instance()->Asset()->FindComponent<FishingCatalogUIControl>(true);
    EXPECT_EQ(book->fishingCatalogSelectUI->GetListAT()[0]->GetIData()->fishId, "Fish_1102") << "its present waits";
    // This tap opens the detail window, whose control is used below to collect the present.
    book->fishingCatalogSelectUI->GetListAT()[0]->OnClick();
    Frame::Run(0.8f);
    Shots::Keep("fish");
    const int before = Has("5208");
    for (int i = 0; i < 2; ++i) FishingCatalogDetailWindow::Instance()->Control()->OnClickCollectReward();
    EXPECT_EQ(Has("5208"), before + 6);
    Frame::Run(1);
    Visitor::Window->CloseAll(false);
    Catch("Fish_1101", 1);
    // Closes whatever the new catch may have opened, so that it doesn't cover the next window.
    Visitor::Window->CloseAll(false);
    Look<FishingCatalogRewardWindow>("presents");
    const auto present =
        FishingCatalogRewardWindow::Instance()->Asset()->FindComponent<FishingCatalogRewardItemSelectUI>(true)->GetListAT()[0];
    // Clicking the Button itself also tests that it is wired to its handler. The later direct
    // OnClick must open no reward window, since this present is gone by then.
    present->collectBtn->GetComponent<Button>()->Click();
    EXPECT_TRUE(TreasureRewardWindow::Instance()->IsOpen());
    TreasureRewardWindow::Instance()->Close();
    present->OnClick();
    EXPECT_FALSE(TreasureRewardWindow::Instance()->IsOpen()) << "nothing waits";
}

TEST_F(SeaRewards, AStampComesWithTheFishThatLacked) {
    TaskModule->Init();
    AchievementTaskModule->Init();
    // The check stands before the catch, so the stamp must still be missing with none, one and two
    // of the three kinds, and may come only with the third.
    for (auto* fishId : {"Fish_1101", "Fish_1102", "Fish_1103"}) {
        EXPECT_EQ(AchievementModule->GetAchievementTime("ATShoal1"), "");
        Catch(fishId, 1);
    }
    EXPECT_NE(AchievementModule->GetAchievementTime("ATShoal1"), "");
}

TEST_F(SeaRewards, RedMarksComeAndGo) {
    ObjectStateModule->SetUnlock("FishingButton", true);
    // The listener sits on a bare entity, so the marks can be tested with no window open.
    const auto marks = New<Entity>("marks")->AddComponent<RedPointGameEventListen>();
    FishingActivityModule->InitWithRefreshFlag(true);
    marks->CheckInitRedPoint();
    EXPECT_FALSE(IsMarked(RedPath::TodoList_Season_Fishing));
    // The same 500 points light two marks, one for the season and one for the week, and each has
    // to be cleared by its own claim.
    BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 500);
    EXPECT_TRUE(IsMarked(RedPath::Fishing_Reward_SeasonScore));
    EXPECT_TRUE(IsMarked(RedPath::Fishing_Reward_Week));
    FishingActivityModule->CollectAwardReward("FR1");
    FishingModule->CollectWeeklyReward("FW1");
    Catch("Fish_1101", 1);
    FishingModule->OnEndFishingUI();    // the window that asked what becomes of it has closed
    // Both rewards are taken, so their common mark is off, while the new fish keeps the catalog
    // mark lit. The two must not clear each other.
    EXPECT_FALSE(IsMarked(RedPath::Fishing_Reward));
    EXPECT_TRUE(IsMarked(RedPath::Fishing_Catalog));
    // This takes the last thing that waits, so the mark in the to-do list must go out as well.
    FishingModule->GetCatalogRewards({"Fish_1101"});
    EXPECT_FALSE(IsMarked(RedPath::TodoList_Season_Fishing));
}

// These tests need a rod in the water as well as the modules: Rod() tells from where the closest
// guest is looked for.
struct SeaGuests : testing::Test, SeaGround {};
TEST_F(SeaGuests, AreCalledWhenTheirFriendsWereCaught) {
    // 31 catches are one full set of 24 and 7 towards the next, hence the label 7/24 and exactly
    // one guest that can be called.
    FishingModule->SetHookedFishCount("Fish_1108", 31);
    FishingSummonWindow::Instance()->Show();
    Frame::Run(0.8f);
    Shots::Keep("guests");
    const auto list = FishingSummonWindow::Instance()->Asset()->FindComponent<FishingSummonUIControl>(true)->selectUI;
    EXPECT_EQ(list->GetListAT()[0]->progressLabel->CurrentText(), "7/24");
    list->GetListAT()[1]->OnClickSummon();
    EXPECT_FALSE(FishingModule->HasSummonFish()) << "nobody has earned it";
    // The second tap must not call another guest: the count stays at 1.
    for (int i = 0; i < 2; ++i) list->GetListAT()[0]->OnClickSummon();
    EXPECT_EQ(FishingModule->GetCurrentRareFishId(), "Fish_1303");
    EXPECT_EQ(FishingModule->GetSummonCount("Fish_1303"), 1);
}
TEST_F(SeaGuests, AreShownEachTime) {
    // Each pass calls, hooks, resets and removes the same guest. The second pass shows that
    // nothing left over from the first keeps it from appearing again.
    for (int visit = 0; visit < 2; ++visit) {
        FishingModule->OnSommonFish("Fish_1303");
        Frame::Step();
        const auto guest = FishingModule->GetClosestFollowFish("Fish_1303", Rod()->entity);
        ASSERT_TRUE(guest) << visit;
        FishingModule->FishHooked(guest);
        FishingModule->ResetStateOnHookFishReset();
        FishingModule->RemoveSummonFish("Fish_1303");
        Frame::Step();
    }
}
TEST_F(SeaGuests, ComeForALiveBait) {
    // Fish_1203 is stored first, yet Fish_1101 is expected in the first row, so the rows don't
    // follow the order of storing.
    FishingModule->AddStorageFish("Fish_1203", 3, false);
    FishingModule->AddStorageFish("Fish_1101", 2, false);
    FishingBaitWindow::Instance()->Show();
    Frame::Run(0.8f);
    Shots::Keep("baits");
    const auto small = FishingBaitWindow::Instance()->Control()->selectUI->GetListAT()[0];
    EXPECT_EQ(small->GetIData()->fishId, "Fish_1101");
    // Two taps may use up one fish only, from 2 down to 1.
    for (int i = 0; i < 2; ++i) small->OnClickUseAsLure();
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), 1);
    EXPECT_TRUE(FishingModule->IsHookedBait());
    // Nobody closes the window here; it has to close by itself within half a second of using the
    // bait.
    Frame::Run(0.5f);
    EXPECT_FALSE(FishingBaitWindow::Instance()->IsOpen());
}
TEST_F(SeaGuests, FindAShopAndAHelp) {
    FishingShopWindow::ShowBuy("SlotItem");
    Frame::Run(0.8f);
    Shots::Keep("shop");
    EXPECT_EQ(FishingShopWindow::Instance()->Control()->shopTagSelectUI->SelectIndex(), 2);
    // The window is still open, so this call goes the other way through ShowBuy and only changes
    // the tab, from index 2 to 1.
    FishingShopWindow::ShowBuy("RodLine");
    EXPECT_EQ(FishingShopWindow::Instance()->Control()->shopTagSelectUI->SelectIndex(), 1);
    EXPECT_GT(FishingShopWindow::Instance()->Control()->shopItemSelectUI->Count(), 0);
    FishingShopWindow::Instance()->Close();
    FishingTutorialWindow::Instance()->Show();
    const auto help = FishingTutorialWindow::Instance()->Asset()->FindComponent<FishingTutorialUIControl>(true);
    // Five taps on four pages: the last ones must not run past the end, where the exit button
    // takes the place of the next button.
    for (int i = 0; i < 5; ++i) help->OnClickNext();
    EXPECT_EQ(help->pageLabel->CurrentText(), "4/4");
    EXPECT_TRUE(help->exitBtn->IsActive());
    EXPECT_FALSE(help->nextBtn->IsActive());
    Frame::Run(0.8f);
    Shots::Keep("help");
}
