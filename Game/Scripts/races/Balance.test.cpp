/*
 * Plays relay races in a plain loop and checks how often a team wins against equal, weaker and
 * slightly better rivals. ManyRaces takes the running times from a started race, then lets a
 * Cheerleader tap the real bar while the bar's rate drives the own team forward. The rivals are
 * reduced to one total time that has to be beaten. The dice start from a fixed seed, which each
 * race of a series draws on in turn.
 */
#include <gtest/gtest.h>
#include "Tests/RaceGround.h"
#include "races/QTEUI.h"

namespace {

/// Somebody who watches the pointer fall and taps a little too late. How late, is his nature.
struct Cheerleader {
    // Both traits are rolled once per player and stay for the whole race, delay first and habit
    // second; another order would change the seeded results.
    explicit Cheerleader(Dice& dice) : dice(dice), delay(dice.Roll(0.3f, 1.0f)), habit(dice.Roll(40.0f, 160.0f)) {}
    bool Taps(float pointer, bool isRising, float now) {
        // A negative tapTime means no tap is planned. One is planned only while the pointer falls
        // below the habit, and it comes 0.5 to 1.5 delays later, so between 0.15 and 1.5 seconds.
        if (tapTime < 0 && !isRising && pointer < habit) tapTime = now + delay * dice.Roll(0.5f, 1.5f);
        if (tapTime < 0 || now < tapTime) return false;
        tapTime = -1;
        return true;
    }
    Dice& dice;
    float delay, habit, tapTime = -1;
};

/// Many races between the same two teams, with the real bar and the real times of the runners, and without their figures.
struct ManyRaces : ModuleControl {
    ManyRaces(int ownLevel, int rivalLevel) : ground("Skiing", ownLevel, rivalLevel) {
        ground.Start();
        auto times = [](const List<Ref<ParticipateAnimalDisplay>>& team) {
            return team.Select([](auto& one) { return Cast<ParticipateAnimalDisplay_RelayRace>(one)->runningNeedTime; });
        };
        own = times(ground.Track()->selfAthletes);
        // The rivals run one after another without any cheering, so the sum of their times is all
        // that is needed of them.
        for (float time : times(ground.Track()->opponentAthletes)) rivalTime += time;
        // The times have been read by now, and IsWon does the running instead of the track.
        ground.Track()->entity->SetActive(false);
        bar = CompetitionWindow::Instance()->Asset()->FindComponent<QTEUI_RelayRace>(true);
    }
    bool IsWon(Dice& dice) {
        constexpr float Step = 1 / 20.0f, Ease = 0.5f;    // the first rival needs a moment to get going
        // The frame time equals the Step used for way and now, so bar and runners share one clock.
        Frame::deltaTime = Step;
        bar->OnInit();
        Cheerleader player(dice);
        float way = 0, now = 0;
        for (int leg = 0; leg < own.Count();) {
            // Checked before each step, so a team that finishes its last leg within the step still
            // wins. Time always grows, so the loop ends even at a rate of zero.
            if (now > rivalTime + Ease) return false;
            if (player.Taps(bar->barPointer->localPosition.x, bar->clickedBar, now)) bar->OnClickScreen({});
            bar->Update();
            // A leg of 10 seconds at rate 1 gains 0.05 / 10 = 0.005 a step and takes about 200
            // steps; at rate 2 it takes half as many. What exceeds 1 is not carried into the next
            // leg.
            way += AnimalSportsMeetingModule->currentRate * Step / own[leg];
            if (way >= 1) {
                way = 0;
                ++leg;
            }
            now += Step;
        }
        return true;
    }
    float Won(int races) {
        // One set of dice serves the whole series: the races differ, yet the series starts from
        // the same seed each time.
        Dice dice{7};
        int won = 0;
        for (int i = 0; i < races; ++i) won += IsWon(dice);
        return 100 * float(won) / float(races);
    }
    RaceGround ground;
    List<float> own;
    float rivalTime = 0;
    Ref<QTEUI_RelayRace> bar;
};
}    // namespace

// At a true 50 of 100, a thousand races scatter by about 1.6 points and three hundred by about
// 2.9, which the margins below have to allow for.
TEST(RaceBalance, EqualTeamsWinEverySecondRaceBetterOnesMoreAndWeakerOnesSome) {
    const float equal = ManyRaces(3, 3).Won(1000);
    EXPECT_GE(equal, 45);
    EXPECT_LE(equal, 55);
    // The ManyRaces object above is gone at the end of its statement, so the next one is built in
    // a fresh game.
    Core::BeginFreshGame();
    const float raised = ManyRaces(10, 3).Won(300);
    EXPECT_GE(raised, equal + 12);
    EXPECT_LT(raised, 100);
    Core::BeginFreshGame();
    const float weaker = ManyRaces(3, 4).Won(300);
    EXPECT_GE(weaker, 12) << "who cheers well can beat a better team";
    EXPECT_LT(weaker, equal);
    Log("won: {0} of 100 between equals, {1} with a well raised team, {2} against one that is a little better", equal, raised,
        weaker);
}
