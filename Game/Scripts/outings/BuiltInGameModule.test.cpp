/*
 * Checks the rules of strength, exchange and points with a small table of two games, Fishing and
 * Sport, whose numbers all the expected values are worked out from. Most tests set a strength and
 * an age with Had, call the module and read the result back. One test drives the exchange through
 * VitalityWindow and its question, and another covers the museum puzzle table. Chess stands for a
 * game without a row.
 */
#include <gtest/gtest.h>
#include "config/minigames/MuseumPuzzleCfg.h"
#include "config/minigames/VitalityCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameDiskData.h"
#include "outings/BuiltInGameModule.h"
#include "outings/VitalityWindow.h"
#include "progress/TimeModule.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"

namespace {
struct SmallGames : testing::Test, ModuleControl {
    SmallGames() {
        // Fishing holds 10, costs 3 a play, regains a point in 300 s and sells 4 points for 10
        // shells. Sport has the edge cases: a RecoverTime of 0, no recovery item and an
        // IncreaseCount of 0.
        FillTable<VitalityCfg>("GameId,MaxVitality,ReduceVitality,RecoverTime,RecoverItem,AddValue,InitialDiamond,IncreaseCount,"
                               "IncreaseDiamond,Limit\n"
                               "Fishing,10,3,300,5211#5,4,10,2,5,5\nSport,5,1,0,,1,10,0,5,3\n");
        // The tests count food and shells from zero, so neither may be left in the bag.
        ItemModule->ClearItem("5211");
        ItemModule->ClearItem(ItemId::Shell);
    }
    Ref<VITDateData> Entry() { return BaseModule::BuiltInGameDiskData()->GetLastSaveVITTime("Fishing"); }
    // Writes straight into the record: no event goes out, and strength may even lie above the
    // maximum.
    void Had(int vitality, double secondsAgo) {
        Entry()->vitality = vitality;
        Entry()->realTime = TimeModule->GetOrderTime() - secondsAgo;
    }
    // The leading colons pick the type, since inside the fixture the plain name means the member
    // of ModuleControl.
    Ref<::BuiltInGameModule> games = BuiltInGameModule.Get();
};
}    // namespace

TEST_F(SmallGames, StrengthComesBackWithTime) {
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 10);    // nobody has played yet
    // In turn: a second too early; 2 + 2.5 cut to 4; far more than fits; a clock set back, which
    // changes nothing; and 12, brought down to the maximum of 10.
    const struct {
        int had;
        double secondsAgo;
        int has;
    } cases[]{{2, 299, 2}, {2, 750, 4}, {9, 10000, 10}, {2, -50, 2}, {12, 400, 10}};
    for (auto& [had, secondsAgo, has] : cases) {
        Had(had, secondsAgo);
        games->CheckVitalityTimeCountdown();
        EXPECT_EQ(games->GetCurrentVitality("Fishing"), has) << had << " after " << secondsAgo;
    }
    Had(2, 750);
    games->RecoverVITByAuto("Fishing");
    EXPECT_NEAR(games->GetNextRecoverRemainTime("Fishing"), 300, 1);    // the rest of a period is lost
    // Strength is 4 now, so 6 points are missing: 300 s for the next and 5 * 300 for the others.
    EXPECT_NEAR(games->GetNextRecoverAllRemainTime("Fishing"), 300 * 6, 1);
    // Sport starts full with 5, so this empties it.
    games->ReduceVITByConst("Sport", 5);
    games->RecoverVITByAuto("Sport");    // takes no time at all
    EXPECT_EQ(games->GetCurrentVitality("Sport"), 5);
    // Without a row both calls return early, the second with 0.
    games->RecoverVITByAuto("Chess");
    EXPECT_EQ(games->GetNextRecoverRemainTime("Chess"), 0);
}

TEST_F(SmallGames, APlayIsPaidOnceOrNotAtAll) {
    string heard;
    // Collects the ids, so a second event would show as a repeated name.
    games->BuiltInGameEvent->AddListener(BuiltInGameEventName::VITChanged, {nullptr, [&](string id) { heard += id; }});
    // Exactly the cost of one play, the least that is enough.
    Had(3, 0);
    EXPECT_TRUE(games->CheckIsCanStartGame("Fishing"));
    EXPECT_TRUE(games->ReduceVITPerRound("Fishing"));
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 0);
    EXPECT_FALSE(games->ReduceVITPerRound("Fishing"));
    // Compared before RecoverVITByConst, which posts the event once more.
    EXPECT_EQ(heard, "Fishing");
    games->RecoverVITByConst("Fishing", 99);
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 10);
}

TEST_F(SmallGames, FoodAndShellsBringItBack) {
    Had(3, 0);
    // Two would be of use, but he has none.
    EXPECT_EQ(games->GetVITMaxUseCount("Fishing"), 0);
    ItemModule->AddItem("5211", 1);
    EXPECT_EQ(games->GetVITMaxUseCount("Fishing"), 1);
    ItemModule->AddItem("5211", 9);
    // 7 are missing at 5 each, so 2 of his 10 are enough.
    EXPECT_EQ(games->GetVITMaxUseCount("Fishing"), 2);
    // One more than he has: the whole call is refused, and no part of it is used.
    EXPECT_FALSE(games->UseRecoveryItem("Fishing", "5211", 11));
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 3);
    EXPECT_TRUE(games->UseRecoveryItem("Fishing", "5211", 1));
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 8);

    Had(0, 0);
    EXPECT_FALSE(games->ExchangeVITByDiamond("Fishing"));
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 0);
    ItemModule->AddItem(ItemId::Shell, 100);
    string prices;
    // The loop's step does the counting that ExchangeVITByDiamond leaves to its caller; without it
    // the limit would never be reached.
    for (; !games->IsReachedToDailyExchangeLimit("Fishing"); games->SetDailyExchangeVITCount("Fishing", 1)) {
        // Emptied each round, so that the whole portion of 4 fits and the full price is asked.
        Had(0, 0);
        prices += Text(games->GetDailyVITNeedShell("Fishing")) + " ";
        EXPECT_TRUE(games->ExchangeVITByDiamond("Fishing"));
    }
    // 10 + 5 * (count / 2) for counts 0 to 4, together 70 of the 100 shells.
    EXPECT_EQ(prices, "10 10 15 15 20 ");
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 30);
    // With five exchanges still counted the base price would be 20, and the next price 5 instead
    // of 3.
    games->ResetExchangeCount();
    EXPECT_EQ(games->GetDailyVITRemainCount("Fishing"), 5);
    Had(9, 0);
    EXPECT_EQ(games->GetDailyVITNeedShell("Fishing"), 3) << "one of four points";
    EXPECT_EQ(games->GetDailyVITNeedShell("Sport"), 10);    // never dearer

    auto saved = FromJson<Ref<::BuiltInGameDiskData>>(ToJson(BaseModule::BuiltInGameDiskData()));
    EXPECT_EQ(saved->VITDateDataMap["Fishing"]->vitality, 9);
}

/// What the question says is what is taken, once, however often the button is pressed.
TEST_F(SmallGames, TheWindowExchangesShells) {
    // Enough for one whole portion at 10 and later three points at 8, which leaves 9.
    ItemModule->AddItem(ItemId::Shell, 27);
    auto param = New<VITParam>();
    param->gameId = "Fishing";
    VitalityWindow::Instance()->Show(param);
    Frame::Run(2);    // the game has learnt what time it is
    auto control = VitalityWindow::Instance()->Control();
    Had(3, 0);
    // Had posts nothing, so the window is told by hand.
    control->OnVITChanged("Fishing");
    // Taps twice and confirms once, so a second question or a double payment would show in the
    // counts. False means that no question was open.
    const auto use = [&] {
        for (int tap = 0; tap < 2; ++tap) control->OnClickUse();
        Frame::Run(0.5f);
        if (!AlertWindow::Instance()->IsOpen()) return false;
        AlertWindow::Instance()->OnConfirm();
        Frame::Run(0.5f);
        return true;
    };
    EXPECT_FALSE(use());    // there is nothing to eat
    const auto food = control->vitalityItemSelectUI->GetListAT()[0];
    ItemModule->AddItem(food->itemId, 1);
    EXPECT_TRUE(food->canUse) << "he has bought some in the shop that lies over the window";
    ItemModule->RemoveItem(food->itemId, 1);
    // The second choice is the exchange for shells, the first is food.
    control->vitalityItemSelectUI->SelectIndex(1);
    EXPECT_TRUE(Contains(control->useItemTipLaber->CurrentText(), "还可购买"));
    EXPECT_TRUE(use());
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 7);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 17);
    EXPECT_EQ(control->itemIndex, 1);
    control->OnClickUse();    // it comes back by itself while he thinks about it
    Frame::Run(0.5f);
    // Strength fills up while the question is open; confirming it then must cost nothing.
    Had(10, 0);
    AlertWindow::Instance()->OnConfirm();
    Frame::Run(0.5f);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 17);
    // Room for 3 of 4 at a price of 10: (30 + 3) / 4 = 8 shells. One exchange so far does not
    // raise the price yet.
    Had(7, 0);
    control->OnVITChanged("Fishing");
    EXPECT_TRUE(use());
    EXPECT_EQ(games->GetCurrentVitality("Fishing"), 10);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 9) << "three points cost less than four";
    EXPECT_FALSE(use());    // nothing is missing
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 9);
    VitalityWindow::Instance()->Close();
}

TEST_F(SmallGames, MuseumPiecesComeFromTheirStone) {
    auto puzzles = MuseumPuzzleCfg::Instance();
    puzzles->LoadCSV(*New<CSV>("T", "PuzzleId,PuzzleParentItem,PuzzleItems\nP1,S1,5601;5602\nP2,S2,5602;5603\n"));
    // 5602 belongs to both puzzles and is listed twice.
    EXPECT_EQ(Join(puzzles->stoneItems, " "), "5601 5602 5602 5603");
    // The piece is drawn at random, so one draw would prove little.
    for (int i = 0; i < 20; ++i)
        EXPECT_TRUE(puzzles->GetData("P2")->PuzzleItems.Contains(puzzles->GetParentLinkRandomItem("S2")));
    EXPECT_FALSE(puzzles->GetParentLinkRandomItem("nothing").empty());
    EXPECT_FALSE(puzzles->GetData("P2")->HasPuzzleItem());
    // One of the two pieces is enough.
    ItemModule->AddItem("5603", 1);
    EXPECT_TRUE(puzzles->GetData("P2")->HasPuzzleItem());
}

TEST_F(SmallGames, PointsMakeLevels) {
    GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingLevelUpNeedScore = 500;
    // The points add up to 0, 1999 and 2000. At 1000 a level for Sport and 500 for Fishing, 1999
    // gives 1 and 3, and 2000 gives 2 and 4.
    const struct {
        int more, sport, fishing;
    } cases[]{{0, 1, 1}, {1999, 1, 3}, {1, 2, 4}};
    for (auto& [more, sport, fishing] : cases) {
        for (auto* id : {"Sport", "Fishing"}) games->AddScore(id, more);
        EXPECT_EQ(games->GetCurrentLevel("Sport"), sport);
        EXPECT_EQ(games->GetCurrentLevel("Fishing"), fishing);
    }
    EXPECT_TRUE(games->CheckIsScoreEnough("Sport", 2000));
    // Chess has no entry, which is not the same as a score of 0.
    EXPECT_FALSE(games->CheckIsScoreEnough("Chess", 0));
    // The weekly entries are gone before RemoveScore runs, so it finds none to lower and the
    // weekly score stays 0.
    games->ResetWeeklyScore();
    games->RemoveScore("Sport", 5000);
    EXPECT_EQ(games->GetCurrentScore("Sport"), 0);
    EXPECT_EQ(games->GetWeeklyScore("Sport"), 0);
    EXPECT_EQ(games->GetCurrentScore("Fishing"), 2000);
}
