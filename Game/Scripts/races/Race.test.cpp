/*
 * Plays relay races in simulated frames and checks what the module, the runners and the windows
 * make of them. RaceGround sets up the teams and the scene, taps the bar and gives access to the
 * track. Several tests repeat a race with very long or very short frames, since movement must not
 * depend on the frame rate. Others place the pointer or fill in the result by hand, to check one
 * rule without a whole race.
 */
#include "races/QTEUI.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/RaceGround.h"
#include "races/AnimalSportSettings.h"
#include "races/AnimalSportsMeetingDiskData.h"
#include "races/QTEGauges.h"
#include "races/ScoreboardResultWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "units/SceneUnit.h"

namespace {
// Bar and Shown search the asset of the CompetitionWindow, so they need a race that has been
// started.
struct Race : testing::Test, ModuleControl {
    Ref<QTEUI_RelayRace> Bar() const { return CompetitionWindow::Instance()->Asset()->FindComponent<QTEUI_RelayRace>(true); }
    string Shown(const char* name) const {
        return CompetitionWindow::Instance()->Asset()->Find(name)->GetComponent<LocalizationLabel>()->CurrentText();
    }
    int Points() const { return AnimalSportsMeetingModule->IntegralValue(); }
};
}

TEST_F(Race, IsRunByTapsAndCountsOnce) {
    HeardLog log;
    RaceGround ground;
    ground.Start();
    ASSERT_TRUE(AnimalSportsMeetingModule->isOnPlaying);
    auto own = ground.Track()->selfAthletes;
    ASSERT_EQ(own.Count(), 5);
    const float start = own[0]->entity->Position().x;
    Frame::Run(1);
    // Exact equality is right here: without taps the rate is 0, so the speed is 0 and the place is
    // written back unchanged.
    EXPECT_EQ(own[0]->entity->Position().x, start);    // nobody cheers yet
    ground.Cheer(90);
    EXPECT_EQ(AnimalSportsMeetingModule->finalMatchResult, MatchResults::Win);
    EXPECT_EQ(Shown("matchResultLabel"), "胜利");
    const auto shown = CompetitionWindow::Instance()->competitionUI();
    EXPECT_GT(shown->selfWay[0]->fill, 0.99f);    // who was first can be seen without reading
    // The race is decided as soon as the first team arrives, so the rivals' way must still be
    // short of full.
    EXPECT_LT(shown->opponentWay[0]->fill, 0.99f);
    EXPECT_EQ(AnimalSportsMeetingModule->selfScore, 1);
    EXPECT_EQ(shown->selfPoints[0]->color, shown->winScoreColor);
    const int points = Points(), races = AnimalSportsMeetingModule->GetCompleteMatchCount();
    EXPECT_GT(points, 0);
    EXPECT_EQ(races, 1);
    for (auto& runner : own) EXPECT_GT(runner->finalScore, 0);

    // Rivals keep running after isOnPlaying has gone false, because isOpponentRunning carries them
    // on. Their arrival must neither add points nor count a second race, hence the comparison with
    // the values taken before.
    Frame::Run(30);    // the others arrive, and change nothing
    for (auto& runner : ground.Track()->opponentAthletes)
        EXPECT_FALSE(Cast<ParticipateAnimalDisplay_RelayRace>(runner)->IsRunning());
    EXPECT_EQ(Points(), points);
    EXPECT_EQ(AnimalSportsMeetingModule->GetCompleteMatchCount(), races);
}

TEST_F(Race, EachWayToRunHasItsScene) {
    AnimalModule->Init();
    AnimalSportsMeetingModule->Init();
    for (auto& [race, way] : {std::pair{"Skiing", CompetitionRunningType::Normal},
             {"TyreRolling", CompetitionRunningType::Weighted}, {"MudRunning", CompetitionRunningType::Mud}}) {
        RaceGround::Meet(3, 3);
        ASSERT_TRUE(AnimalSportsMeetingModule->ShowAnimalSportScene(race));
        EXPECT_EQ(CompetitionScene::Instance()->RunningType(), way) << race;
        // Taking the pointer out of the module before destroying the scene leaves no dead scene
        // behind for the next round of the loop.
        std::exchange(AnimalSportsMeetingModule->animalSportScene, nullptr)->DestroyNow();
    }
}

/// On a slow device nobody runs past the line unseen.
TEST_F(Race, IsWonInLongFramesToo) {
    RaceGround ground;
    ground.Start();
    // At most 400 frames of 0.2 seconds, so 80 seconds of play; a race that never ends fails the
    // check below instead of hanging.
    for (int i = 0; i < 400 && AnimalSportsMeetingModule->isOnPlaying; ++i) {
        if (ground.Pointer()->localPosition.x < 110) ground.Tap();
        // In a frame this long a tap carries the pointer all the way to its target, and a runner
        // may cross the place of the next one in a single step.
        Frame::Step(0.2f);
    }
    EXPECT_EQ(AnimalSportsMeetingModule->finalMatchResult, MatchResults::Win);
}

TEST_F(Race, BarsGrowOnFastDevicesToo) {
    RaceGround ground;
    ground.Start();
    const auto runner = ground.Track()->opponentAthletes[0];
    // Twelve seconds in 1728 short frames, after which the bar must have reached its score to
    // within a hundredth.
    for (int i = 0; i < 12 * 144; ++i) Frame::Step(1 / 144.0f);
    EXPECT_NEAR(runner->baseBar->Fill(), float(runner->currentScore) / runner->maxBarValue, 0.01f);
}

TEST_F(Race, IsLostWithoutCheering) {
    RaceGround ground;
    ground.Start();
    // The player's rate stays 0, while rivals run at a fixed rate of 1 and arrive alone.
    Frame::Run(100);
    EXPECT_EQ(AnimalSportsMeetingModule->finalMatchResult, MatchResults::Fail);
    EXPECT_EQ(Shown("matchResultLabel"), "失败");
    const auto shown = CompetitionWindow::Instance()->competitionUI();
    EXPECT_EQ(shown->mvpNameLabel->entity->GetComponent<Graphic>()->color, shown->opponentMVPColor) << "nobody else has run";
    EXPECT_EQ(Points(), 0);
}

TEST_F(Race, TheWeakerTeamNeedsLonger) {
    RaceGround ground("Skiing", 5, 1);
    ground.Start();
    auto runner = [](const Ref<ParticipateAnimalDisplay>& athlete) { return Cast<ParticipateAnimalDisplay_RelayRace>(athlete); };
    const auto own = runner(ground.Track()->selfAthletes[0]), rival = runner(ground.Track()->opponentAthletes[0]);
    const float a = float(AnimalSportsMeetingModule->GetSelfSumScore()),
                b = float(AnimalSportsMeetingModule->GetOpponentSumScore());
    EXPECT_GT(a, b);
    EXPECT_FLOAT_EQ(own->timeProportion, 1);
    // The weaker team's time grows with the ratio of the sums: if a is twice b, 2 / 10 * 60 + 60
    // is 72, and 72 / 60 makes it 1.2 times as long.
    EXPECT_FLOAT_EQ(rival->timeProportion, (a / b / 10 * 60 + 60) / 60);
}

/// However many pictures a second the device shows.
TEST_F(Race, ThePointerFallsAtOneSpeed) {
    RaceGround ground;
    ground.Start();
    auto pointer = ground.Pointer();
    auto fall = [&](int frames) {
        pointer->localPosition.x = 0;
        // However many frames there are, together they last one second, so both falls must cover
        // the same 120 units.
        for (int i = 0; i < frames; ++i) Frame::Step(1.0f / float(frames));
        return pointer->localPosition.x;
    };
    EXPECT_NEAR(fall(30), -120, 1);
    EXPECT_NEAR(fall(144), -120, 1);
}

TEST_F(Race, TheBarDecidesTheSpeed) {
    RaceGround ground;
    ground.Start();
    auto stand = [&](float x) {
        ground.Pointer()->localPosition.x = x;
        // Update reads the rate before it moves the pointer, so one tiny frame gives the rate for
        // exactly x and hardly lets the pointer fall.
        Frame::Step(0.0001f);
        return AnimalSportsMeetingModule->currentRate;
    };
    const auto rates = CompetitionScene::Instance();
    // 200 and 120 lie where two parts of the bar meet, so the rates expected are the plain
    // settings.
    EXPECT_NEAR(stand(200), rates->mediumRate, 0.01f);
    EXPECT_NEAR(stand(120), rates->lowRate, 0.01f);
    EXPECT_NEAR(stand(475), rates->failRate, 0.01f);    // too much
    EXPECT_EQ(stand(-415), 0);                          // 3 %: nobody runs for that
    EXPECT_EQ(Shown("rateLabel"), "3%");
    stand(200);
    const auto scale = CompetitionWindow::Instance()->Asset()->FindComponent<SpeedLineUI>(true);
    EXPECT_TRUE(scale->activeChild->IsActive());
    ground.Tap();    // a fifth of the bar further, and never beyond its end
    // A fifth of 960 is 192, so the target is 392; from 470 it would be 662 and is cut to 480.
    EXPECT_NEAR(Bar()->addedPos, 200 + 0.2f * 960, 1);
    stand(470);
    ground.Tap();
    EXPECT_EQ(Bar()->addedPos, 480);
}

TEST_F(Race, TheResultSaysWhatItHasBrought) {
    RaceGround ground;
    struct Case {
        MatchResults result;
        int points, medals;
        RankUpdateResults league;
        const char *title, *shownPoints, *shownMedals;
        float height;
    };
    // The height tells whether the league row is there: 575 without it, 687 with it. A plus is
    // expected on the win's figures, but the 3 medals of the draw stand without one.
    for (auto& [result, points, medals, league, title, shownPoints, shownMedals, height] :
        std::initializer_list<Case>{{MatchResults::Win, 20, 20, RankUpdateResults::Constant, "胜利", "+20", "+20", 575},
            {MatchResults::Win, 20, 20, RankUpdateResults::Up, "胜利", "+20", "+20", 687},
            {MatchResults::Fail, -10, 0, RankUpdateResults::Down, "失败", "-10", "0", 687},
            {MatchResults::Draw, 0, 3, RankUpdateResults::Constant, "平局", "0", "3", 575}}) {
        // The result is written straight into the module, so the window is checked without running
        // a race.
        auto& race = *AnimalSportsMeetingModule;
        race.finalMatchResult = result;
        race.IntegralOffset = points;
        race.MedalValueOffset = medals;
        race.RankUpdateResults = league;
        ScoreboardResultWindow::Instance()->Show();
        Frame::Run(0.5f);
        const auto shown = ScoreboardResultWindow::Instance()->Asset()->FindComponent<ScoreboardResultUI>(true);
        EXPECT_EQ(shown->Title->CurrentText(), title);
        EXPECT_EQ(shown->integralUpdateInfo->CurrentText(), shownPoints);
        EXPECT_EQ(shown->medalUpdateInfo->CurrentText(), shownMedals);
        EXPECT_EQ(shown->bg->Size().y, height);
        EXPECT_EQ(shown->rankInfo->entity->IsActive(), league != RankUpdateResults::Constant);
        ScoreboardResultWindow::Instance()->Close();
        Frame::Run(0.5f);
    }
    // With no higher league to reach there is no progress to show, so that part must be hidden.
    AnimalSportsMeetingModule->AnimalSportsMeetingDiskData()->rankType = RankType::Diamond;    // nothing is above it
    ScoreboardResultWindow::Instance()->Show();
    EXPECT_FALSE(ScoreboardResultWindow::Instance()->Asset()->Find("rankProgress")->IsActive());
}
