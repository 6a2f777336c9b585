/*
 * Plays match-three walks and lamp boards from start to finish and checks what they leave behind:
 * stars, items, strength, unlocked places and daily passes. The Walks fixture prepares a team of
 * four and a chosen place. Its helpers start a walk, wait for the board, let a MatchPlayer play
 * the round and hand that round to FinishMatchThreeGame, whose result the tests compare with the
 * modules. Which walk is meant depends on the caches in MiniGameModule, so these are set before a
 * start. The first and the last test do without the fixture.
 */
#include "minigames/MiniGameModule.h"
#include "Tests/HeardLog.h"
#include "Tests/MatchPlayers.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/minigames/ExpeditionCfg.h"
#include "config/minigames/LampWalkCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/lamps/LampWalkWindow.h"
#include "minigames/match/MatchThreeGameEndWindow.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"
#include "minigames/walks/DailyLevelStageSelectUI.h"
#include "minigames/walks/ExpeditionStarRewardWindow.h"
#include "outings/BuiltInGameModule.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"
#include "progress/GameStatisticsModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "util/CheckActionList.h"

namespace {
struct Walks : testing::Test, ModuleControl {
    // Leaves four friends of level 30 as the team and place "1" as the chosen one. Tests that need
    // another place or team change these afterwards.
    void SetUp() override {
        Visitor::Window.Get();
        AnimalModule->Init();
        MiniGameModule->Init();
        const List<string> team{"XiaoHu", "TanTan", "MuXu", "YuXue"};
        for (auto& id : team) {
            AnimalModule->UnlockAnimal(id);
            AnimalModule->GetAnimalData(id)->level = 30;
        }
        MiniGameModule->CheckGroupAnimal(team);
        MiniGameModule->LevelIdCache = "1";
    }
    static Ref<::MiniGameDiskData> Record() { return BaseModule::MiniGameDiskData(); }
    static int Strength() { return BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Expedition); }
    static int Diamonds() { return ItemModule->GetItemCount(ItemId::Diamond); }
    /// The round of the board that has opened.
    static Ref<MatchThreeRound> Round() {
        // Waits for at most 100 runs of 0.1, 10 in all, and stops as soon as the board is open.
        // The round belongs to the open board, so this has to follow a start that succeeded.
        for (int i = 0; i < 100 && !MatchThreeGameWindow::Instance()->IsOpen(); i++) Frame::Run(0.1f);
        return MatchThreeGameWindow::Instance()->Control()->round;
    }
    // Plays to the end and settles the round, but leaves the board open. AreNotSpoiledByNews needs
    // it that way.
    static Ref<MatchThreeGameEndParamData> Win(const Ref<MatchThreeRound>& round) {
        MatchPlayer player{.isSensible = true};
        // The loop also ends when Play returns false, so a player who is stuck cannot keep the
        // test running. The expectation below then tells whether the round was won.
        while (!round->GameEnd() && player.Play(*round)) {}
        EXPECT_TRUE(round->GameSuccess());
        return MiniGameModule->FinishMatchThreeGame(*round);
    }
    // Closes the board after settling the round. If it stayed open, the wait in Round() would end
    // at once on the next call, before a new board had come.
    static Ref<MatchThreeGameEndParamData> WalkAndWin(bool isRestart = false) {
        EXPECT_TRUE(MiniGameModule->StartMatchThreeGame(isRestart));
        const auto result = Win(Round());
        MatchThreeGameWindow::Instance()->Close(false);
        return result;
    }
    // A walk of the day is known by two ids together, that of its map and that of its reward. The
    // stage goes back to 0, so that no harder grade from earlier is carried along.
    void ChooseWalkOfTheDay(int place) {
        const auto& walk = MiniGameModule->GetDailyLevelDatas()[place];
        MiniGameModule->LevelIdCache = walk->levelMapId;
        MiniGameModule->DailyRewardIdCache = walk->dailyLevelRewardId;
        MiniGameModule->DailyLevelStage = 0;
    }
};
}    // namespace

TEST(WalkRecord, KeepsTheBest) {
    const auto record = BaseModule::MiniGameDiskData();
    // The first star decides: {false, true, true} counts as 0 although two are set. Then 2 and 3
    // stars are better, and the single star of the last row is not, so the best stays 3.
    const struct {
        List<bool> states;
        bool isBetter;
        int best;
    } finishes[]{{{false, true, true}, false, 0}, {{true, true, false}, true, 2}, {{true, true, true}, true, 3},
        {{true, false, false}, false, 3}};
    for (auto& [states, isBetter, best] : finishes) {
        EXPECT_EQ(record->SetMatchThreeLevelStarState("1", states), isBetter);
        EXPECT_EQ(record->GetLevelStar("1"), best);
        EXPECT_EQ(record->GetMatchThreeLevelStarState("1"), states) << "of the last finish";
    }
    // The record keeps the states of the last finish, here one star, while the module answers from
    // the best one with all three.
    EXPECT_EQ(ModuleControl::MiniGameModule->GetMatchThreeLevelStarState("1"), (List{true, true, true}))
        << "which nobody is shown";
    // A list with one state instead of three is refused with an error.
    EXPECT_THROW(record->SetMatchThreeLevelStarState("1", {true}), Error);
    // Reaching the same score again is no new record: 20 counts the first time and not the second.
    EXPECT_TRUE(record->CheckHighestScore("1", 20));
    EXPECT_FALSE(record->CheckHighestScore("1", 20));
    EXPECT_EQ(record->GetMiningGridData().Count(), 70);
    EXPECT_EQ(record->GetMiningGridData()[28]->hp, 1);
    // Together with the 70 from above these would be 210, but the getter hands out no more than
    // 200.
    for (int i = 0; i < 140; i++) record->miningGridData.Add(New<MiningGridSaveData>());
    EXPECT_EQ(record->GetMiningGridData().Count(), 200);
    // The best star count has to survive the way through JSON, not just the states of the last
    // finish.
    const auto saved = FromJson<Ref<MiniGameDiskData>>(ToJson(record));
    EXPECT_EQ(saved->GetLevelStar("1"), 3);
    EXPECT_EQ(saved->LineCount, 6);
}

/// Power, speed and skill of (10, 20, 31) and (5, 5, 5).
TEST_F(Walks, FriendsArePaidByWhatTheyCan) {
    // Gives the whole sum in spite of its name; the division by 3 comes later. In whole numbers
    // (10, 20, 31) makes 61, and 61 / 3 is 20.
    const auto third = [](const string& id) {
        auto animal = AnimalModule->GetAnimalData(id);
        return animal->GetPower() + animal->GetSpeed() + animal->GetSkill();
    };
    const auto& team = MiniGameModule->GetMatchThreeAnimalList();
    EXPECT_EQ(MiniGameModule->GetAnimalValues(), team.Select([&](auto& id) { return third(id) / 3; }));
    // Here the sum over the team is divided, not each friend's share. Two friends with 62 each
    // have values of 20, but together 124 / 3 = 41 and not 40.
    EXPECT_EQ(MiniGameModule->GetExpeditionValue(), team.Sum(third) / 3);
}

TEST_F(Walks, StartOnceAndOnlyWhenTheyCan) {
    const int strength = Strength(), cost = BuiltInGameModule->GetReduceVitality(BuiltInGameId::Expedition);
    // A list of its own, because the next line changes the team and the four are needed again
    // after it.
    const auto team = List(MiniGameModule->GetMatchThreeAnimalList());
    MiniGameModule->CheckGroupAnimal(team.Range(0, 3));
    EXPECT_FALSE(MiniGameModule->StartMatchThreeGame());
    MiniGameModule->CheckGroupAnimal(team);
    // The start at place "24" is not refused for good: it returns false, asks in an alert and
    // takes no strength until the answer.
    MiniGameModule->LevelIdCache = "24";
    EXPECT_FALSE(MiniGameModule->StartMatchThreeGame()) << "they are weak for it";
    EXPECT_TRUE(AlertWindow::Instance()->IsOpen());
    EXPECT_EQ(Strength(), strength);
    // Confirming starts the walk and pays for it. The start after it returns true without paying
    // again, so strength falls by one cost and not by two.
    AlertWindow::Instance()->OnConfirm();
    EXPECT_TRUE(MiniGameModule->StartMatchThreeGame()) << "a second tap";
    EXPECT_EQ(Strength(), strength - cost);
    EXPECT_TRUE(Round());
    MatchThreeGameWindow::Instance()->Close(false);

    // Uses up all strength, round by round, until the next one can't be paid. Even a restart is
    // then refused.
    while (BuiltInGameModule->ReduceVITPerRound(BuiltInGameId::Expedition)) {}
    EXPECT_FALSE(MiniGameModule->StartMatchThreeGame(true));
    // Gives a board that was started by mistake the time to open, since Round() shows that opening
    // may take several frames.
    Frame::Run(3);
    EXPECT_FALSE(MatchThreeGameWindow::Instance()->IsOpen());
}

TEST_F(Walks, BringEverythingAtOnceAndTheFirstStarsOnce) {
    const int diamonds = Diamonds();
    // Diamonds and liking are read before the walk, so that the checks hold whatever the player
    // starts with.
    const float liking = AnimalModule->GetAnimalData("MuXu")->favorabilityExp;
    const auto result = WalkAndWin();
    EXPECT_EQ(result->starLevel, 3);
    EXPECT_TRUE(result->newHighestScore);
    EXPECT_EQ(result->rewardedItems.Count(), 2);
    EXPECT_EQ(Diamonds(), diamonds + 2);
    EXPECT_EQ(MiniGameModule->GetMaxUnlockLevelId(), "2");
    EXPECT_EQ(AnimalModule->GetAnimalData("MuXu")->favorabilityExp,
        liking + AnimData::GetAnimalGlobalData()->IncreaseFavorability_Adventure);
    EXPECT_EQ(MiniGameModule->GetCurrentStarCount(), 3);

    // The second win brings one item instead of two: what the first full stars gave is not given
    // again.
    EXPECT_EQ(WalkAndWin(true)->rewardedItems.Count(), 1);
    EXPECT_EQ(MiniGameModule->UnlockLevelCount(), 2);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Adventure), 2);
    // Walks are counted by finish, stars by the best result. Two wins at the same place make 2
    // walks but still 3 stars.
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::AdventureStar), 3);
}

/// From place to place as a player goes: once he runs out of supplies, then he gets there.
TEST_F(Walks, LeadFromEachPlaceToTheNextOnlyForWhoGetsThere) {
    for (int place = 1; place <= 8; place++) {
        SCOPED_TRACE(place);
        const string here = Text(place), next = Text(place + 1);
        MiniGameModule->LevelIdCache = here;
        // Holds from the second place on because the pass before has won there. If a place can't
        // be won, this stops the test at the next one.
        ASSERT_TRUE(MiniGameModule->IsUnlockedMatchThreeLevel(here));
        const int diamonds = Diamonds(), stars = MiniGameModule->GetCurrentStarCount();
        const auto walk = ExpeditionLevelCfg::Instance()->GetData(here);

        MatchThreeRound round;
        // Plays a round without a window. Both calls begin with the same grid, steps and demands,
        // so the values of the friends alone decide between losing and winning.
        const auto play = [&](const List<int>& values) {
            round.Start(walk->GetDataPrefab()->GetStartGridDatas(), values, walk->StepCount, walk->DemandIntegral, place,
                walk->TwoStarIntegral, walk->ThreeStarIntegral);
            MatchPlayer player{.isSensible = true};
            while (!round.GameEnd() && player.Play(round)) {}
            return MiniGameModule->FinishMatchThreeGame(round);
        };
        // The loss has to come first. After a win the next place would be open and the stars
        // counted, and the checks that a loss changes nothing would mean little.
        const auto lost = play({1, 1, 1, 1});
        EXPECT_FALSE(lost->isSuccess);
        EXPECT_EQ(lost->starLevel, 0);
        EXPECT_TRUE(lost->rewardedItems.IsEmpty());
        EXPECT_EQ(Diamonds(), diamonds);
        EXPECT_EQ(MiniGameModule->GetCurrentStarCount(), stars);
        EXPECT_FALSE(MiniGameModule->IsUnlockedMatchThreeLevel(next));

        const auto won = play(MiniGameModule->GetAnimalValues());
        EXPECT_TRUE(won->isSuccess);
        EXPECT_GE(won->starLevel, 1);
        EXPECT_FALSE(won->rewardedItems.IsEmpty());
        // The loss brought nothing and the place had not been won before, so the total grows by
        // exactly the stars of this win.
        EXPECT_EQ(MiniGameModule->GetCurrentStarCount(), stars + won->starLevel);
        // The gift for full stars is marked as given just when all three were reached; a win with
        // one or two leaves it open for later.
        EXPECT_EQ(MiniGameModule->IsRewardedFirstFullStar(here), won->starLevel == 3);
        EXPECT_EQ(MiniGameModule->GetMaxUnlockLevelId(), next);
    }
}

TEST_F(Walks, OfTheDayComeAgainUntilTheyAreUsedUp) {
    for (int i = 1; i <= 9; i++) Record()->UnlockMatchThreeLevel(Text(i));
    // One tool lies above ten and one below. The reset fills up to 10 and takes nothing away, so
    // 25 hammers stay 25 and 3 pairs of gloves become 10.
    ItemModule->AddItem(ItemId::Hammer, 25);
    ItemModule->AddItem(ItemId::Gloves, 3);
    MiniGameModule->CheckDailyLevelReset();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Hammer), 25) << "nobody takes any away";
    for (auto* tool : {ItemId::CrossBomb, ItemId::Gloves}) EXPECT_EQ(ItemModule->GetItemCount(tool), 10);
    EXPECT_EQ(MiniGameModule->GetDailyLevelDatas().Count(), 6);
    EXPECT_EQ(MiniGameModule->GeTDailyRandomActiveList(), (List{0, 1}));

    ChooseWalkOfTheDay(1);
    const string chosen = MiniGameModule->DailyRewardIdCache;
    // There are two passes: the first win leaves 1, the second 0. The second walk is a restart,
    // which uses up a pass just the same.
    for (int left : {1, 0}) {
        const auto result = WalkAndWin(left == 0);
        EXPECT_TRUE(result->isDailyLevel);
        EXPECT_EQ(result->demandScore, MiniGameModule->GetDailyLevelScore());
        EXPECT_EQ(MiniGameModule->DailyRewardIdCache, chosen);
        EXPECT_EQ(MiniGameModule->GetDailyLevelDatas()[1]->dailyPassTimes, left);
    }
    // Walks of the day add neither stars nor to the count of adventures; those belong to the
    // places of the expedition.
    EXPECT_EQ(MiniGameModule->GetCurrentStarCount(), 0);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Adventure), 0);
    const int strength = Strength();
    EXPECT_FALSE(MiniGameModule->StartMatchThreeGame(true)) << "no pass is left";
    // After the reset the reward id is one that none of today's walks has, so the start is refused
    // for that reason. Neither refusal may cost strength.
    MiniGameModule->ResetDailyLevel();
    MiniGameModule->DailyRewardIdCache = "yesterday's";
    EXPECT_FALSE(MiniGameModule->StartMatchThreeGame(true));
    EXPECT_EQ(Strength(), strength);
}

TEST_F(Walks, StarsBringTheirGiftsOnce) {
    // Three places with 3 stars and the fourth with 2 make 11, which is past 3, 6 and 10, so three
    // gifts wait.
    for (auto* id : {"1", "2", "3", "4"}) Record()->SetMatchThreeLevelStarState(id, {true, true, *id != '4'});
    EXPECT_EQ(MiniGameModule->GetNewUnclaimedStarRewardCount(), 3) << "at 3, 6 and 10";
    const int diamonds = Diamonds();
    ExpeditionStarRewardWindow::Instance()->Show();
    const auto window = ExpeditionStarRewardWindow::Instance()->Control();
    const auto row = window->rewardSelectUI->GetListAT()[1];
    // One gift is taken by its own button and the rest with the button for all. The 5 diamonds are
    // the sum of the three, so a gift paid twice would show.
    row->rewardBtn->GetComponent<Button>()->Click();
    window->ClickOneKeyClaim();
    EXPECT_EQ(Diamonds(), diamonds + 5);
    EXPECT_EQ(MiniGameModule->GetClaimedStarRewardCount(), 3);
    EXPECT_FALSE(window->oneKeyClaimBtn->IsActive());
    EXPECT_TRUE(row->claimedTip->IsActive());
}

/// The board still shows how he has won: what tasks have to say comes when it has closed.
TEST_F(Walks, AreNotSpoiledByNews) {
    MiniGameModule->StartMatchThreeGame();
    // Win() and not WalkAndWin(), because the latter would close the board before the news could
    // be held back.
    Win(Round());
    bool isTold = false;
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [&](CheckActionEnd end) {
        isTold = true;
        // Reports that this action is done, as the list hands it an end to call.
        end();
    }});
    Frame::Run(1);
    EXPECT_FALSE(isTold);
    MatchThreeGameWindow::Instance()->Close(false);
    Frame::Run(0.1f);
    EXPECT_TRUE(isTold);
}

TEST_F(Walks, OfTheDayAreAsHardAsHeLikes) {
    PlayerModule->SetLevel(7);
    MiniGameModule->ResetDailyLevel();
    ChooseWalkOfTheDay(0);
    const auto grades = ShowControls("<walk-grade name=\"grade\" width=\"300\"/>")->FindComponent<DailyLevelStageSelectUI>();
    // The choice reaches the module through this callback, which writes the index of the grade
    // over the 0 that ChooseWalkOfTheDay left.
    grades->OnChangedIndex = {
        nullptr, [](Ref<DailyLevelStageSelectItemUI> grade) { MiniGameModule->DailyLevelStage = grade->index; }};
    grades->UpdataShow();
    EXPECT_EQ(grades->level->CurrentText(), "1级");
    // At level 7 the grades for 1 and 7 are open and the one for 9 is locked.
    EXPECT_EQ(grades->GetListAT().Select([](auto& grade) { return grade->lockMask->IsActive(); }), (List{false, false, true}))
        << "for levels 1, 7 and 9";
    // Opens the list and takes the second grade. The run of 0.3 lets the list fold up again before
    // it is checked.
    grades->ClickSelect();
    grades->GetItem(1)->OnClick();
    Frame::Run(0.3f);
    EXPECT_EQ(grades->level->CurrentText(), "7级");
    EXPECT_FALSE(grades->tween->entity->IsActive());
    EXPECT_EQ(MiniGameModule->GetDemandScore(), 4500);
    EXPECT_EQ(MiniGameModule->GetDemandValue(), 100);
}

TEST(LampWalk, BringsANewBoardOnceTheLastOneIsLit) {
    auto& module = ModuleControl::MiniGameModule;
    auto& clock = ModuleControl::TimeModule;
    // A board that stays dark keeps the next one away: on 2 May there is still one. Once it is
    // lit, the second is there at 21:00. The next day begins at 04:00, so lighting the second at
    // 03:59 brings the third at 04:01. Six days later there is one more, not six.
    const struct {
        const char* now;
        bool lights;
        int come;
    } evenings[] = {{"2026-05-01 20:00:00", false, 1}, {"2026-05-02 20:00:00", true, 1}, {"2026-05-02 21:00:00", false, 2},
        {"2026-05-03 03:59:00", true, 2}, {"2026-05-03 04:01:00", true, 3}, {"2026-05-09 22:00:00", true, 4}};
    for (auto& evening : evenings) {
        clock->SetOverwriteTime(*DateTime::Parse(evening.now));
        EXPECT_EQ(module->LampWalkCount(), evening.come) << evening.now;
        // Board ids have two digits, so 2 becomes "LW02".
        const string walk = Format("LW{0:00}", evening.come);
        if (!evening.lights) continue;
        EXPECT_FALSE(module->LightLampWalk(walk).IsEmpty());
        // Lighting a board again brings nothing.
        EXPECT_TRUE(module->LightLampWalk(walk).IsEmpty());
    }
    EXPECT_FALSE(module->HasDarkLampWalk());
    EXPECT_EQ(ModuleControl::ItemModule->GetItemCount("5002"), 12);

    const auto goodbye = [] {
        LampWalkWindow::Instance()->Show();
        // The runs let the window open and close completely, so that the second call begins with a
        // closed window and shows a fresh text.
        Frame::Run(0.5f);
        const string text = LampWalkWindow::Instance()->Control()->wonShow->FindComponent<LocalizationLabel>()->CurrentText();
        LampWalkWindow::Instance()->Close();
        Frame::Run(0.5f);
        return text;
    };
    EXPECT_EQ(goodbye(), "明晚见");
    // Lights all boards of the table, also those that have not come yet. The farewell then no
    // longer promises another evening.
    for (auto& walk : LampWalkCfg::Instance()->ConfigList()) module->LightLampWalk(walk->WalkId);
    EXPECT_EQ(goodbye(), "全都亮了") << "there is none tomorrow";
}
