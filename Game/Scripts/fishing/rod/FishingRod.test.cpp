/*
 * Plays whole casts in a running scene, from the swing to the hook's return, and checks the rod
 * together with the modules around it. SeaGround gives the tests their sea and steps such as Cast,
 * Bite, Pull and Calm, while time passes through Frame::Step and Frame::Run. A test brings the
 * hook into the water, lets a fish bite or the line break, and then reads the hook state, the
 * score and the rest position. Run times matter, because what is expected has to happen within
 * them.
 */
#include "fishing/rod/FishingRod.h"
#include "Tests/SeaGround.h"
#include "animation/SimpleState.h"
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "figures/SkeletonAnimation.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/rod/FishingLines.h"
#include "fishing/windows/FishingHookedWindow.h"
#include "graphics/Lines.h"
#include "items/ItemModule.h"
#include "physics/Physics2D.h"
#include "outings/BuiltInGameModule.h"

namespace {
// SeaGround is a base, so its scene stands before the constructor body adds a listener to the
// fishing event.
struct OnTheJetty : testing::Test, SeaGround {
    OnTheJetty() {
        FishingModule->FishingEvent->AddListener(FishingEventName::OnEndFishing, {nullptr, [this] { ++ends; }});
    }
    // How often OnEndFishing was posted. Tests compare it with an exact number, so an end that is
    // reported twice fails as well as one that is missing.
    int ends = 0;
};
}    // namespace

// A short press still gives strength 0.2 and a long one stops at 1. The distance is 20 times the
// strength: 0.6 lands at 12.
TEST(Fishing, ACastFliesAsFarAsItIsCharged) {
    struct Throw {
        float held, strength, lands;
    };
    for (auto& [held, strength, lands] : {Throw{0.1f, 0.2f, 4}, Throw{0.9f, 0.6f, 12}, Throw{3, 1, 20}}) {
        List<float> places;
        for (float frames : {30, 60, 144}) {
            // A fresh game for each frame rate, begun before its sea is built, so that no state of
            // the last cast changes the next one.
            Core::BeginFreshGame();
            const SeaGround sea;
            sea.FishingModule->FishingEvent->AddListener(FishingEventName::OnHookTouchedWater, {nullptr, [&] {
                const Vector2 speed = sea.Rod()->hookRb->velocity;
                // The event comes in a frame when the hook may already be below y = 0, so the
                // place is traced back along its velocity. At y = -0.1 with speed (5, -10), x
                // moves back by 0.05. Without this the result would depend on the frame rate.
                places.Add(sea.Hook().x - sea.Hook().y / speed.y * speed.x);    // where it passes the surface
            }});
            sea.Rod()->EndClickFishing(held);
            EXPECT_FLOAT_EQ(sea.Rod()->holdingTime, strength);
            for (float time = 0; time < 3; time += 1 / frames) Frame::Step(1 / frames);
        }
        // One landing for each of the three frame rates. A hook that misses the water or touches
        // it twice stops the test here, before places[0] is read.
        ASSERT_EQ(places.Count(), 3);
        for (float place : places) {
            EXPECT_NEAR(place, lands, 0.1f);
            // Tighter than the check against the table: the frame rates must agree with each other
            // even more closely than with the expected distance.
            EXPECT_NEAR(place, places[0], 0.05f);
        }
    }
}

TEST_F(OnTheJetty, AFishIsPulledOutAndBringsPoints) {
    // The pool that doubles the score: the fish's own 10 points and 10 from here make the 20
    // below.
    BaseModule::FishingDiskData()->ResetWeeklyDoubleScore(300);
    Cast();
    const auto fish = Bite("Fish_1101");
    Frame::Run(0.5f);
    EXPECT_EQ(FishingModule->GetHookState(), HookState::Small);
    Pull(3);
    EXPECT_TRUE(Rod()->IsAtRest());
    EXPECT_TRUE(fish->isOutOfWater);
    EXPECT_TRUE(FishingHookedWindow::Instance()->IsOpen());
    EXPECT_EQ(BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing), 20) << "10, and as many from the week's pool";
    EXPECT_EQ(BaseModule::FishingDiskData()->landedFish->fishId, "Fish_1101");
    EXPECT_EQ(ends, 1);
}

TEST_F(OnTheJetty, AFishIsPulledWithoutTrembling) {
    Calm();
    Cast(1.5f);
    Frame::Run(1);
    const auto fish = Bite("Fish_1101");
    // The status is set by hand, so that a steady pull is measured and not a fight.
    fish->ChangeStatus(FishStatus::OnHook);
    FishingModule->StartClickTakingBack();
    // Half a second passes before the first sample, which keeps the start of the pull out of the
    // measurement.
    Frame::Run(0.5f);
    List<Vector2> hooks, mouths;    // on the screen
    for (int frame = 0; frame < 60; ++frame) {
        Frame::Step(1 / 144.0f);
        // Screen positions take in the camera's motion too: a hook that moves evenly in the world
        // still trembles if the camera following it does not.
        hooks.Add(Vector2(Camera::Main()->WorldToScreen(Rod()->rodHook->Position())));
        mouths.Add(Vector2(Camera::Main()->WorldToScreen(fish->unitTransform->Position())));
    }
    // A point on a smooth way lies near the middle of its neighbours. For 100, 103, 104 the middle
    // is 102, and the distance of 1 already fails. The first and last points have just one
    // neighbour and are left out.
    for (auto& way : {hooks, mouths})
        for (int i = 1; i + 1 < way.Count(); ++i)
            EXPECT_LT(glm::distance(way[i], (way[i - 1] + way[i + 1]) / 2.0f), 1) << "in frame " << i;
}

TEST_F(OnTheJetty, AFishThatBitesTwiceStaysOnTheHook) {
    Cast();
    const auto fish = Bite("Fish_1101");
    // The same fish is reported a second time. It must be neither destroyed nor taken off the
    // hook, and a frame passes so that later effects show as well.
    FishingModule->FishHooked(fish);
    Frame::Step();
    EXPECT_TRUE(fish);
    EXPECT_TRUE(FishingModule->HasHookFish());
}

TEST_F(OnTheJetty, WhoDoesNotPullLandsNothing) {
    FishingModule->SetLargerFishGroupIsShow(true);
    Frame::Step();
    Cast(0.1f);
    const auto fish = Bite("Fish_1104");
    Frame::Run(8);    // it fights beside the jetty
    EXPECT_EQ(FishingModule->GetHookedFish(), fish);
    EXPECT_FALSE(fish->isOutOfWater);
    EXPECT_EQ(ends, 0);
}

TEST_F(OnTheJetty, OneFishIsOneBait) {
    BaseModule::FishingDiskData()->AddStorageFish("Fish_1101", 1);
    FishingModule->ChangeHookStateInBaitWindow("Fish_1101");
    EXPECT_EQ(FishingModule->GetHookState(), HookState::SmallBait);
    // Emptied by hand, so that a second bait would be noticed. The store held one fish and the
    // first tap used it, so the state must stay Empty.
    FishingModule->SetHookState(HookState::Empty);
    FishingModule->ChangeHookStateInBaitWindow("Fish_1101");    // a second tap
    EXPECT_EQ(FishingModule->GetHookState(), HookState::Empty);
}

TEST_F(OnTheJetty, ALineThatIsPulledTooLongBreaksAndTheNextCastWorks) {
    FishingModule->SetLargerFishGroupIsShow(true);
    FishingModule->AddTempItem(ItemCount::Of(FishingFuncItemId::Bulb, 1));
    Frame::Step();
    Calm();
    Cast(1.5f);
    Frame::Run(1);    // down to where it lives
    EXPECT_TRUE(Sea()->bulb->IsActive());
    const auto fish = Bite("Fish_1108");
    fish->ChangeStatus(FishStatus::Struggling);
    FishingModule->StartClickTakingBack();
    // The status is written again before each step, or the fish could tire and the strain would
    // end. The loop stops as soon as the fish is off the hook, so its path is not touched after
    // the break.
    auto fight = [&](float seconds) {    // it never gets tired
        for (float time = 0; time < seconds && FishingModule->HasHookFish(); time += Frame::TestStep) {
            fish->PathController()->fishStatus = FishStatus::Struggling;
            Frame::Step();
        }
    };
    // The line has to hold through 2.6 seconds of fighting and be broken by 2.8.
    fight(2.6f);
    EXPECT_EQ(FishingModule->GetHookedFish(), fish);
    fight(0.2f);
    EXPECT_FALSE(FishingModule->HasHookFish());
    // None and not Empty: the hook itself went with the fish. It hangs at the rod again within the
    // next 2.1 seconds.
    EXPECT_EQ(FishingModule->GetHookState(), HookState::None);
    EXPECT_FALSE(Rod()->IsAtRest());
    Frame::Run(2.1f);
    EXPECT_TRUE(Rod()->IsAtRest());
    EXPECT_FALSE(Sea()->bulb->IsActive()) << "it lights up under water";
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing), 0);

    FishingModule->EndClickFishing();    // he has held on all the time: that is no cast
    Frame::Run(1);
    EXPECT_TRUE(Rod()->IsAtRest());
    Cast();
    EXPECT_TRUE(FishingModule->IsStartFishing()) << "and fish may bite";
}

TEST_F(OnTheJetty, AFishThatTouchesTheDeckIsLandedToo) {
    Calm();
    Cast();
    Bite("Fish_1101");
    // No pull is made here. The touch alone must land the fish and end the fishing once.
    FishingModule->TouchDeck();
    Frame::Run(1.1f);
    EXPECT_TRUE(Rod()->IsAtRest());
    EXPECT_EQ(BaseModule::FishingDiskData()->landedFish->fishId, "Fish_1101");
    EXPECT_EQ(ends, 1);
}

TEST_F(OnTheJetty, ALargeHookMakesTheBaitLargerForOneCast) {
    ItemModule->AddItem(FishingFuncItemId::LargeHook, 1);
    FishingModule->FishingDiskData()->AddTempItem(ItemCount::Of(FishingFuncItemId::LargeHook, 1));
    Calm();
    // By the hook rules an empty hook is cast as BasicBait, and one size larger is SmallBait.
    // After the cast the larger size and the skill must both be gone.
    FishingModule->SetHookState(HookState::Empty);
    Cast();
    EXPECT_EQ(FishingModule->GetHookState(), HookState::SmallBait);
    Frame::Run(0.3f);
    Pull(3);
    EXPECT_TRUE(Rod()->IsAtRest());
    EXPECT_EQ(FishingModule->GetHookState(), HookState::BasicBait);
    EXPECT_FALSE(FishingModule->GetSkillStatus(FishingFuncItemId::LargeHook));
}

TEST_F(OnTheJetty, AMinuteOfPullingLeavesEveryNumberFinite) {
    FishingModule->lineBreak = true;    // it never does
    FishingModule->GetFishingEquipmentStatus()->takeupSpeed = 0;
    Cast();
    const auto fish = Bite("Fish_1101");
    // Hook and rod tip share one place, so the direction between them is a zero vector.
    // Normalising that would give NaN, which would spread into the line and the positions.
    Rod()->rodHook->Position(Rod()->rodBoneFollower->entity->Position());    // the line has no length at all
    Pull(60);
    EXPECT_TRUE(FishingModule->HasHookFish());
    EXPECT_GT(FishingModule->StrengthPercent(), 0);
    // One sum tests three coordinates, since a NaN or an infinity in one of them leaves the sum
    // not finite.
    for (auto& point : Sea()->fishingRodLineReal->GetComponent<LineRenderer>()->points)
        EXPECT_TRUE(std::isfinite(point.x + point.y + point.z));
    // This catches NaN too, because a comparison with NaN is false.
    for (auto& place : {Rod()->rodHook->Position(), fish->unitTransform->Position(), fish->entity->Position()})
        EXPECT_LT(glm::length(place), 100);
}
