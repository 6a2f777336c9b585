/*
 * Plays the shoals in a real sea, frame by frame: how they swim, when caught, rare and larger fish
 * appear, and how a fight runs. The fixture brings the scene and FishingModule, and the tests act
 * through module calls and posted events as the game does. Short runs of frames between the steps
 * let new areas start and destroyed fish disappear before anything is counted. The tests of return
 * times set the unscaled clock by hand instead of waiting.
 */
#include "fishing/fish/FishGroupArea.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "behaviour/BehaviorTree.h"
#include "config/fishing/FishCfg.h"
#include "figures/SkeletonAnimation.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/sea/FishingCamController.h"
#include "graphics/Particles.h"
#include "physics/Physics2D.h"
#include "progress/ObjectStateModule.h"
#include "units/ai/AIDirectorTree.h"

namespace {
struct Shoals : testing::Test, SeaGround {
    // The first area of the kind. A test that adds a second one for the same kind has to take
    // Last().
    Ref<FishGroupArea> Area(const string& fishId) const { return FishingModule->GetSceneFishAreas(fishId)[0]; }
    // Takes an absolute time, not a span, and sets it before the event, because the listeners read
    // the clock when they are called.
    void EndCast(double at) {
        Frame::unscaledTime = at;
        FishingModule->FishingEvent->PostEvent(FishingEventName::OnEndFishing);
    }
};
}    // namespace

TEST_F(Shoals, AllKindsSwim) {
    Frame::Step();
    FishingModule->SetLargerFishGroupIsShow(true);
    // Each kind gets its own depth, 1.1 below the last, starting at 3.1.
    float depth = 2;
    for (auto& kind : FishUnitCfg::Instance()->ConfigList())
        FishingModule->AddFishUnitArea(kind->FishUnitId, 1, depth += 1.1f, FishState::Scene);
    Frame::Run(0.5f);
    FishingCamController::Instance()->ChangeCamera(
        FishingCamState::FollowFish, FishingModule->GetSceneFishAreas("Fish_1108").Last()->entity, 45);
    for (auto& kind : FishUnitCfg::Instance()->ConfigList()) {
        SCOPED_TRACE(kind->FishUnitId);
        const auto areas = FishingModule->GetSceneFishAreas(kind->FishUnitId);
        const auto fish = areas.Last()->fishUnits[0];
        const auto box = areas.Last()->BoxCollider2D()->size;
        // The tree is stopped while the fish is put back on its own path, then started again.
        // Otherwise one that is away on a visit would fail the test of the box.
        fish->behaviorTree->DisableBehavior();    // some visit others after a while
        fish->unitTransform->localPosition = fish->PathController()->originPathPosition;
        fish->behaviorTree->EnableBehavior();
        const Vector3 before = fish->unitTransform->Position();
        Vector3 last = before;
        float way = 0;
        // Sixty steps of 0.05 make three seconds. The way is summed step by step, since a fish
        // that turns round may end near its start.
        for (int i = 0; i < 60; ++i) {
            Frame::Run(0.05f);
            const Vector3 place = fish->unitTransform->Position();
            way += glm::distance(place, last);
            last = place;
            EXPECT_LE(std::abs(fish->unitTransform->localPosition.x), box.x / 2 + 0.01f);
            EXPECT_LE(std::abs(fish->unitTransform->localPosition.y), box.y / 2 + 0.01f);
        }
        // Three seconds have to bring more than the number in Speed, which leaves room for turns
        // and slow stretches.
        EXPECT_GT(way, float(kind->Speed));
        EXPECT_TRUE(fish->FindComponent<SkeletonAnimation>()->IsVisible());
        // Angles run from 0 to 360, so 350 is read as -10. Beyond 90 to either side the fish would
        // lie upside down.
        EXPECT_LE(std::abs(fish->avatar->Rotation().z > 180 ? fish->avatar->Rotation().z - 360 : fish->avatar->Rotation().z), 90)
            << "on its back";
    }
    Shots::Keep("all_kinds");
}

TEST_F(Shoals, CaughtOnesComeBackAfterFiveMinutes) {
    const auto area = Area("Fish_1101");
    const double start = Frame::unscaledTime;
    // Three of the five are caught, at 0, 10 and 12 seconds. Each catch is recorded first and then
    // taken off the list by the event.
    for (float time : {0.0f, 10.0f, 12.0f}) {
        Frame::unscaledTime = start + time;
        FishingModule->RecordHookTime(area);
        FishingModule->FishingEvent->PostEvent(FishingEventName::OnAddStorageFish, area->fishUnits[0]);
    }
    EXPECT_EQ(area->fishUnits.Count(), 2);
    struct {
        float at;
        int fish;
    } ends[] = {{300, 2}, {301, 3}, {310, 3}, {313, 5}, {900, 5}};
    // A fish returns only when more than 300 seconds have passed. At 300 nobody is due, at 301 the
    // first is; at 310 the second has waited exactly 300 and stays away, and at 313 the last two
    // come together. At 900 the shoal is full and stays at 5.
    for (auto& [at, fish] : ends) {
        EndCast(start + at);
        EXPECT_EQ(area->fishUnits.Count(), fish) << at;
    }
    FishingModule->RecordHookTime(area);    // this one breaks the line and stays
    // Recorded at 900, so it is long due by 1300, but none is missing and no sixth fish may
    // appear.
    EndCast(start + 1300);
    EXPECT_EQ(area->fishUnits.Count(), 5);
}

TEST_F(Shoals, ARareGuestComesOnlyWhenItIsCalled) {
    FishingModule->RefreshRareFish("Fish_1303", 1.2f, FishState::Scene);
    Frame::Run(0.1f);
    Area("Fish_1303")->fishUnits[0]->entity->Destroy();
    Area("Fish_1101")->fishUnits[0]->entity->Destroy();
    Frame::Run(0.1f);
    // Both shoals have lost one fish. The common one is filled up to 5 again, the rare one stays
    // empty.
    FishingModule->RefreshFishAreas();    // somebody has scattered bait
    EXPECT_EQ(Area("Fish_1303")->fishUnits.Count(), 0);
    EXPECT_EQ(Area("Fish_1101")->fishUnits.Count(), 5);
}

TEST_F(Shoals, OneThatLeavesTakesNobodyWithIt) {
    FishingModule->AddFishUnitArea("Fish_1302", 1, 16, FishState::Scene);
    Frame::Run(0.1f);
    const int before = FishingModule->GetSceneFishAreas().Count();
    FishingModule->RemoveFishUnitAreas("Fish_1302", true);
    Frame::Run(0.1f);
    EXPECT_EQ(FishingModule->GetSceneFishAreas().Count(), before - 1);
    // The search has to come back empty and must not return a fish of the removed area. The next
    // line makes sure that other kinds are still found.
    EXPECT_FALSE(FishingModule->GetClosestFollowFish("Fish_1302", Sea()->entity));
    EXPECT_EQ(FishingModule->GetClosestFollowFish("Fish_1101", Sea()->role), Area("Fish_1101")->fishUnits[0]);
}

TEST_F(Shoals, LargerOnesComeWithTheFirstBaitAndStay) {
    Frame::Run(0.1f);
    const auto mackerels = Area("Fish_1104"), needles = Area("Fish_1101");
    auto tellOfErrand = [&] { FishingModule->FishingEvent->PostEvent(FishingEventName::OnQuestChanged, string("FQ1")); };
    // The first event comes before larger fish are allowed and must not wake them. After the
    // permission, the same event must not hide them again.
    tellOfErrand();
    EXPECT_FALSE(mackerels->entity->IsActive());
    EXPECT_TRUE(needles->entity->IsActive());
    FishingModule->SetLargerFishGroupIsShow(true);
    tellOfErrand();
    EXPECT_TRUE(mackerels->entity->IsActive());
}

TEST_F(Shoals, AFightEndsAtTheGround) {
    Frame::Run(0.1f);
    const auto fish = Area("Fish_1104")->fishUnits[0];
    const auto path = fish->PathController();
    for (auto place : {Vector3(5, -3, 0), Vector3(20, -22, 0)}) {    // beside the jetty, and on the ground
        fish->unitTransform->Position(place);
        // The path is drawn at random, so one good path proves little: 200 tries with 5 points
        // each are checked at both places.
        for (int i = 0; i < 200; ++i) {
            path->GenerateStrugglePath();
            ASSERT_EQ(path->strugglePathPoints.Count(), 5);
            for (auto& point : path->strugglePathPoints) {
                // The points are relative to the fish's entity and have to be added to its
                // position before the physics can be asked.
                const Vector2 goal(fish->entity->Position() + point);
                EXPECT_LE(goal.y, place.y + 0.01f) << "or it would land by itself";
                EXPECT_TRUE(Physics2D::OverlapPoint(goal).IsEmpty()) << goal.x << ", " << goal.y;
            }
        }
    }
}

TEST_F(Shoals, AFightGoesThroughItsPhases) {
    Frame::Run(0.1f);
    FishingModule->SetLargerFishGroupIsShow(true);
    const auto fish = Area("Fish_1104")->fishUnits[0];
    const auto path = fish->PathController();
    EXPECT_EQ(path->pathPoints.Count(), 50);
    // IsInSight lets a hooked fish count wherever the camera is, so it cannot fall asleep during
    // the test.
    fish->isHooked = true;    // its area stays awake
    List<FishStatus> seen;
    // With the AI stopped, the phases have to come from the fish's own status and path, without
    // the tree's help.
    fish->aiDirectorTree->SetStopAI(true);
    fish->ChangeStatus(FishStatus::Struggling);
    // The limit of 600 frames lets a fight that never ends fail below instead of hanging the test.
    for (int i = 0; i < 600 && fish->FishStatus() != FishStatus::StopStruggle; ++i) {
        // Each status is noted once, in the order of its first appearance, however many frames it
        // lasts.
        seen.AddOnce(fish->FishStatus());
        Frame::Step();
    }
    EXPECT_EQ(seen, (List<FishStatus>{FishStatus::Struggling, FishStatus::BeforeStopStruggle}));
    EXPECT_EQ(fish->FishStatus(), FishStatus::StopStruggle);
    EXPECT_TRUE(Sea()->starAroundParticle->IsPlaying());
    // The stars belong to the scene and not to the fish, so they have to stop when it is gone.
    fish->entity->Destroy();
    Frame::Run(0.1f);
    EXPECT_FALSE(Sea()->starAroundParticle->IsPlaying());
}
