/*
 * Checks what the player is paid, and what stays in the basket, the tank and the book, when fish
 * are sold, moved, landed or kept. FishBasket fills the basket directly and drives the real
 * windows; HookedFish first casts and lets a fish bite; the Online tests sign players in. Many
 * steps are done twice on purpose, since the second must pay or add nothing. The expected sums
 * rest on prices of 2, 3, 4 and 7 medals for Fish_1101, Fish_1102, Fish_1103 and Fish_1104.
 */
#include "fishing/FishingModule.h"
#include "Tests/OnlineGame.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "fishing/FishingDiskData.h"
#include "fishing/windows/FishingMainWindow.h"
#include "fishing/windows/FishingStorageWindow.h"
#include "online/RankingData.h"
#include "online/RankingModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"

namespace {
struct FishBasket : testing::Test, ModuleControl {
    void SetUp() override { Visitor::Window.Get(); }
    // Passes false for resetHook, so neither the hook nor the tally of catches is touched, and no
    // limit is checked.
    static void Put(const string& fishId, int count) { FishingModule->AddStorageFish(fishId, count, false); }
    // Only a tenth of a second passes after the click, so two calls in a row act like a quick
    // double tap.
    template <class W> static void Tap(const char* button) {
        W::Instance()->Asset()->Find(button)->template FindComponent<Button>(true)->Click();
        Frame::Run(0.1f);
    }
    template <class W> static string Says(const char* label) {
        return W::Instance()->Asset()->Find(label)->template GetComponent<LocalizationLabel>()->CurrentText();
    }
    // Counts cards, one for each kind, not fish.
    static int Cards() { return FishingStorageWindow::Instance()->Control()->fishUnits->Count(); }
};
// A fish of the same kind lies in the basket before the cast, so the tests can tell whether a sale
// took the one on the hook or the one in store.
struct HookedFish : testing::Test, SeaGround {
    HookedFish() {
        FishingModule->AddStorageFish("Fish_1102", 1, false);
        Cast();
        fish = Bite("Fish_1102");
        // Enters the fish as landed too, so that SettleLandedFish would have something to find if
        // the hook were cleared without it.
        BaseModule::FishingDiskData()->SetLandedFish(FishValueData::Of("Fish_1102", 1));
    }
    Ref<FishUnit> fish;
};
}    // namespace

TEST_F(FishBasket, IsFullWithTwenty) {
    Put("Fish_1101", 19);
    // 19 and 1 make exactly 20, which still fits; 21 does not.
    EXPECT_TRUE(FishingModule->CheckIsCanMoveToStorage(1, false));
    EXPECT_FALSE(FishingModule->CheckIsCanMoveToStorage(2, false));
    EXPECT_FALSE(FishingModule->CheckIsStorageFull());
    Put("Fish_1103", 1);
    EXPECT_TRUE(FishingModule->CheckIsStorageFull());
    EXPECT_EQ(FishingModule->GetStorageFishMedals(), 19 * 2 + 4);
    EXPECT_EQ(FishingModule->SellFish("Fish_1101", 20), 0) << "nobody has so many";
    // 19 fish at 2 and one at 4 make 42; the repeated sale finds an empty basket and leaves the
    // total alone.
    EXPECT_EQ(FishingModule->SellAllFishes(), 42);
    EXPECT_EQ(FishingModule->SellAllFishes(), 0);
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 42);
}

TEST_F(FishBasket, WhatOnlyANewerGameKnowsIsNeitherSoldNorOpened) {
    Put("Fish_1101", 2);
    Put("FishOfTomorrow", 1);
    // Only the two known fish are paid for, at 2 each. The unknown one has to survive this sale
    // and the single one after it.
    EXPECT_EQ(FishingModule->SellAllFishes(), 4);
    FishingModule->SellFish("FishOfTomorrow", 1);
    EXPECT_EQ(FishingModule->GetStorageFishCount("FishOfTomorrow"), 1);
    // Put into the tank through the record, without passing the basket.
    BaseModule::FishingDiskData()->AddFishToPool(FishValueData::Of("FishOfTomorrow", 1));
    FishingModule->SellFishFromPool("FishOfTomorrow", 1);
    EXPECT_EQ(FishingModule->GetPoolFishCount(), 1);
    BaseModule::FishingDiskData()->AddChest("ChestOfTomorrow");
    FishingModule->OnOpenChest("ChestOfTomorrow");
    EXPECT_EQ(FishingModule->GetChestCount(), 1);
}

TEST_F(FishBasket, TwoQuickTapsSellOnce) {
    // The larger fish goes in first, so finding the small one on the first card proves that the
    // window sorts them.
    Put("Fish_1104", 1);
    Put("Fish_1101", 19);
    FishingStorageWindow::Instance()->Show();
    Frame::Run(0.5f);
    EXPECT_EQ(Cards(), 2);
    EXPECT_EQ(Says<FishingStorageWindow>("storageCount"), "鱼篓容量：20/20");
    Shots::Keep("basket");

    const auto small = FishingStorageWindow::Instance()->Control()->fishUnits->GetListAT()[0];
    EXPECT_EQ(small->GetIData()->fishId, "Fish_1101") << "small ones first";
    small->OnClickSell();
    const auto dialog = FishingStorageCountSelectWindow::Instance();
    dialog->Control()->slider->Value(19);
    Frame::Run(0.5f);
    Shots::Keep("howMany");
    EXPECT_EQ(Says<FishingStorageCountSelectWindow>("multiMedalLabel"), "38");
    // 19 fish at 2 bring 38. Were the second tap to sell again, the sum would be 76.
    for (int i = 0; i < 2; ++i) Tap<FishingStorageCountSelectWindow>("sellBtn");
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 38);
    Frame::Run(0.5f);
    EXPECT_FALSE(dialog->IsOpen());
    EXPECT_EQ(Cards(), 1);

    // The button on the card only opens the dialog. Closing it below without selling leaves the
    // fish for the next sale.
    FishingStorageWindow::Instance()->Control()->fishUnits->GetListAT()[0]->OnClickSell();
    EXPECT_EQ(Says<FishingStorageCountSelectWindow>("fishName"), "圆点鲭");
    EXPECT_FALSE(dialog->Control()->multiplePanel->IsActive()) << "there is one, and nothing to choose";
    Frame::Run(0.5f);
    Shots::Keep("one");
    dialog->Close();
    Frame::Run(0.5f);
    for (int i = 0; i < 2; ++i) Tap<FishingStorageWindow>("sellAllBtn");
    // 38 from before and 7 for the last fish; the second tap adds nothing.
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 45);
    EXPECT_TRUE(FishingStorageWindow::Instance()->Asset()->Find("emptyTipLabel")->IsActive());
    Frame::Run(2.5f);
    Shots::Keep("empty");

    FishingStorageWindow::Instance()->Close();
    Frame::Run(0.5f);
    // The window has been shown before, so this checks that opening it again reads the basket
    // anew: two fish, but one card.
    Put("Fish_1108", 2);
    FishingStorageWindow::Instance()->Show();
    EXPECT_EQ(Cards(), 1);
    EXPECT_EQ(Says<FishingStorageWindow>("storageCount"), "鱼篓容量：2/20");
}

TEST_F(FishBasket, TheAquariumTakesWhatFits) {
    Put("Fish_1101", 8);
    Put("Fish_1103", 8);
    // Passes the basket's live list, the case in which MoveFishToPool needs its copy. 16 fish are
    // more than the tank takes, so the answer is false.
    EXPECT_FALSE(FishingModule->MoveFishToPool(FishingModule->GetStorageFishes()));
    const int room = FishingModule->GetFishingPoolMaxStorage();
    EXPECT_EQ(FishingModule->GetPoolFishCount(), room);
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), 0);
    // The first kind moves whole and the second gets what room remains. With a tank for 10, for
    // instance, 2 of the second kind move and 6 stay. The numbers suit a tank of at least 8 and
    // fewer than 16.
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1103"), 16 - room);
}

// ---- the fish on the hook

TEST_F(HookedFish, IsSoldWithoutTheOneInTheBasket) {
    // The price of 3 the first time, then 0 because the hook is empty.
    for (const int medals : {3, 0}) EXPECT_EQ(FishingModule->SellHookFish(), medals);
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1102"), 1);
    EXPECT_FALSE(FishingModule->HasHookFish());
    FishingModule->SettleLandedFish();
    // The sale must also have cleared the landed record, or settling would put a second fish into
    // the basket.
    EXPECT_EQ(FishingModule->GetStorageFishCounts(), 1) << "its place was found";
}
TEST_F(HookedFish, BringsHalfWhenItIsDead) {
    fish->isDied = true;
    // Half of 3, rounded up, is 2; the second call finds no fish on the hook.
    for (const int medals : {2, 0}) EXPECT_EQ(FishingModule->SellDiedFish("Fish_1102", 1), medals);
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 2);
}
TEST_F(HookedFish, GoesIntoTheBasketAndTheBook) {
    FishingModule->AddStorageFish("Fish_1102", 1, true);
    // The fish has already gone into the basket, so settling must not add it again: one from
    // before and one from the hook make 2.
    FishingModule->SettleLandedFish();
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1102"), 2);
    EXPECT_EQ(BaseModule::FishingDiskData()->GetHookedFishSumCount("Fish_1102"), 1)
        << "what lay there before was not caught just now";
    EXPECT_EQ(FishingModule->GetHookState(), HookState::BasicBait);
}
/// The game has ended before the player could say what becomes of it.
TEST_F(FishBasket, ALandedFishOutlivesTheGame) {
    for (const bool isDied : {false, true}) {
        // A reference to the factory's own pointer, so the assignment below replaces the record
        // the module works with and not a local copy.
        auto& record = DataFactory::Instance()->FishingDiskData;
        record->SetLandedFish(FishValueData::Of("Fish_1104", 1, isDied));
        // Writing the record out and reading it back stands for closing the game and starting it
        // again.
        record = FromJson<Ref<::FishingDiskData>>(ToJson(record));
        for (int i = 0; i < 2; ++i) FishingModule->SettleLandedFish();
    }
    // Settled twice in each round, yet the living fish is in the basket once and the dead one is
    // paid once: half of 7, rounded up, is 4.
    EXPECT_EQ(FishingModule->GetStorageFishCounts(), 1);
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 4) << "no dead one goes into the basket";
}

// ---- weeks, and the way in

TEST_F(FishBasket, TheWeeksPoolDoublesPointsUntilItIsEmpty) {
    FishingModule->RefreshWeeklyDoubleReward();
    EXPECT_EQ(FishingModule->GetHasGotWeeklyDoubleScore(), 0);
    // The first 160 are doubled whole, which makes 320 and leaves 140 in the pool. The next bring
    // 160 and 140 more, 620 in all. The last count once and make 780.
    const int gains[][2] = {{160, 320}, {160, 620}, {160, 780}};    // points, and what there is in all: 300 count twice
    for (auto& [points, inAll] : gains) {
        FishingModule->AddScore(points);
        // Called again in the same week, this must not refill the pool.
        FishingModule->RefreshWeeklyDoubleReward();
        EXPECT_EQ(BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing), inAll);
    }
    EXPECT_EQ(FishingModule->GetHasGotWeeklyDoubleScore(), 300);

    BaseModule::PeriodicRefreshDiskData()->ResetRefreshID(
        PeriodicID::RefreshFishingWeeklyDoubleScore);    // Monday comes while he is at sea
    FishingModule->AddScore(160);
    // AddScore itself has to notice the new week: the pool is full again, all 160 count twice, and
    // 780 becomes 1100.
    EXPECT_EQ(BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing), 1100);
    BaseModule::PeriodicRefreshDiskData()->ResetRefreshID(
        PeriodicID::RefreshFishingWeeklyDoubleScore);    // and the next one while he is in the town
    // This time no points are gained; showing the window alone must start the week afresh.
    FishingMainWindow::Instance()->Show();
    EXPECT_EQ(FishingModule->GetHasGotWeeklyDoubleScore(), 0);
}

TEST_F(FishBasket, TheMainWindowShowsHowFarThePlayerIs) {
    FishingModule->RefreshWeeklyDoubleReward();
    FishingMainWindow::Instance()->Show();
    Frame::Run(0.5f);
    EXPECT_EQ(Says<FishingMainWindow>("fishingLevelLabel"), "钓鱼大师1级");
    EXPECT_EQ(Says<FishingMainWindow>("toNextLevelScoreLabel"), "再得 500 分升级");
    Shots::Keep("main");
    FishingMainWindow::Instance()->Close();
    Frame::Run(0.5f);

    // 300 of the 400 count twice, which makes 700. That is past the 500 for the second level and
    // 50 short of the next.
    FishingModule->AddScore(400);
    FishingModule->CollectWeeklyReward("FW1");
    FishingMainWindow::Instance()->Show();
    Frame::Run(0.5f);
    EXPECT_EQ(Says<FishingMainWindow>("fishingLevelLabel"), "钓鱼大师2级");
    EXPECT_EQ(Says<FishingMainWindow>("toNextLevelScoreLabel"), "再得 50 分升级");
    EXPECT_EQ(Says<FishingMainWindow>("weeklyScoreLabel"), "700/6000");
    // Only the beginning is compared, because the time that follows depends on the day the test
    // runs.
    EXPECT_EQ(Says<FishingMainWindow>("weeklyRemainTimeLabel").substr(0, strlen("本期剩余：")), "本期剩余：");
    Shots::Keep("main2");
    FishingMainWindow::Instance()->Control()->ToFishingClick();
    EXPECT_TRUE(FishingMainWindow::Instance()->IsOpen()) << "the hut is still closed";
    // The same click that was refused above works once the player's level is high enough.
    BaseModule::PlayerDiskData()->SetLevel(4);
    FishingMainWindow::Instance()->Control()->ToFishingClick();
    Frame::Run(2);
    EXPECT_FALSE(FishingMainWindow::Instance()->IsOpen());
    EXPECT_TRUE(FishingModule->InFishingScene());
}

TEST_F(Online, AnAnglerHasOneRowInTheRanking) {
    SignUp(Russet);
    SignIn(Russet);
    Task<> last;
    // Only the second upload is kept and waited for. It has to end with both gains of 10 stored,
    // and without a second row for the same player.
    for (int i = 0; i < 2; ++i) {    // the second comes while the first is on its way
        BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 10);
        last = FishingModule->UploadRankInfo();
    }
    ASSERT_TRUE(Wait([&] { return last.IsDone(); }));
    EXPECT_EQ(Stored(Russet, "FishingRankingData", "PlayerScore"), "20");
    auto ranking = RankingModule->GetRankingList(5);
    ASSERT_TRUE(Wait([&] { return ranking.IsDone(); }));
    EXPECT_EQ(ranking.Result().Count(), 1);
}
TEST_F(Online, ASecondPlayerFindsAnEmptyBasket) {
    // Name, whether to sign up first, and how many fish the basket must hold on arrival. The first
    // player comes back in the third round and finds the fish left in the first; the other one in
    // between must not see it.
    for (auto& [name, isNew, held] :
        std::initializer_list<std::tuple<const char*, bool, int>>{{Russet, true, 0}, {Slate, true, 0}, {Russet, false, 1}}) {
        if (isNew) SignUp(name);
        SignIn(name);
        EXPECT_EQ(FishingModule->GetStorageFishCounts(), held) << name;
        FishingModule->AddStorageFish("Fish_1101", 1, false);
        // The save has to be through before logging out, or the returning player's fish would not
        // be there to find.
        EXPECT_TRUE(IsSaved());
        NetModule->LogOut();
    }
}
