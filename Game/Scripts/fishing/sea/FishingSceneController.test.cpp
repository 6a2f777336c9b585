/*
 * Plays through the sea scene with real frames: sailing, changing boats, chests, the camera, the
 * house and the water surface. The fixture listens to the port events and offers a way to board a
 * boat with a known speed; the tests then steer, cast or move things and let time run before they
 * look. Many expected values follow from that speed and from the smoothing in FishingShip, so a
 * change there can shift them.
 */
#include "fishing/sea/FishingSceneController.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "animals/AnimalModule.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/sea/FishingCamController.h"
#include "fishing/sea/FishingShip.h"
#include "fishing/sea/SceneTriggers.h"
#include "fishing/sea/WaterShapeController.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "graphics/Particles.h"
#include "ui/Canvas.h"

namespace {
// The two listeners mirror the port events in isInPort. It starts false, so a test that finds it
// true has really seen the boat reported in port.
struct AtSea : testing::Test, SeaGround {
    AtSea() {
        FishingModule->FishingEvent->AddListener(FishingEventName::OnShipEnterPort, {nullptr, [this] { isInPort = true; }});
        FishingModule->FishingEvent->AddListener(FishingEventName::OnShipLeavePort, {nullptr, [this] { isInPort = false; }});
    }
    Ref<FishingShip> Board(const string& shipId = "8501") {
        FishingModule->TakeShip(shipId);
        Frame::Run(0.1f);
        auto ship = FishingModule->CurrentShip();
        // Overrides the speed that boarding took from the tables, so that distances and times in
        // the tests can be worked out. It holds until the boat calculates its speed again.
        ship->speed = 20;
        return ship;
    }
    Ref<FishingChest> Chest() const { return Sea()->chestPos->FindComponent<FishingChest>(); }
    bool isInPort = false;
};
}    // namespace

TEST_F(AtSea, ABoatSailsToItsBuoyAndHome) {
    const auto ship = Board();
    // A reference, so it follows the boat through the whole test.
    const float& place = ship->entity->localPosition.x;
    EXPECT_TRUE(FishingModule->IsOnShip());
    EXPECT_TRUE(Sea()->role->IsBelow(ship->entity.Get()));
    EXPECT_TRUE(isInPort);
    // In port isCanMove is false, and a moveDir below 0 is set back to 0 at each step. That is why
    // the place stays exactly 0.
    Sea()->MoveLeft(true);
    Frame::Run(1);
    EXPECT_EQ(place, 0) << "the shore is there";

    Sea()->MoveRight(true);
    Frame::Run(0.3f);
    EXPECT_FALSE(isInPort);
    Sea()->MoveLeft(true);    // he thinks better of it
    Frame::Run(2);
    EXPECT_LT(place, 0.2f);
    EXPECT_TRUE(isInPort);

    Sea()->MoveRight(true);
    Frame::Run(4);
    Sea()->MoveRight(false);
    // A copy, unlike place, to compare with after the helm is released.
    const float before = place;
    Frame::Run(1);
    EXPECT_GT(place, before) << "it coasts";
    // Without the helm moveDir shrinks by about e^(-1.5t) and is cut to 0 below 0.001. From nearly
    // 1 that takes some 4.6 seconds, so 10 are plenty.
    Frame::Run(10);
    EXPECT_EQ(ship->moveDir, 0);
    Sea()->MoveRight(true);
    // At full speed 20 seconds would cover 400 units, so the boat is sure to be held by its limit
    // of 250.
    Frame::Run(20);
    EXPECT_NEAR(place, 250, 0.5f);
    Shots::Keep("buoy");
    const auto buoy = FishingModule->GetSceneMoveAnchor()->anchorTip;
    EXPECT_GT(buoy->Position().x, ship->entity->Position().x);

    Sea()->MoveLeft(true);
    // 250 units at 20 a second take 12.5 seconds, and turning round costs a little more than one.
    Frame::Run(20);
    EXPECT_LT(place, 0.2f);
    EXPECT_TRUE(isInPort);
    FishingModule->BackToGround();
    // One frame for the buoy's removal to take effect, after which the reference reads as empty.
    Frame::Step();
    EXPECT_FALSE(FishingModule->IsOnShip());
    EXPECT_FALSE(ship->entity->IsActive());
    EXPECT_FALSE(buoy);
    EXPECT_EQ(Sea()->role->Position(), Sea()->originPlayerPos->Position());
    EXPECT_EQ(FishingModule->CamaState(), FishingCamState::Shore);
}

TEST_F(AtSea, ABoatUnderWayStandsStillOnTheScreen) {
    const auto ship = Board();
    Sea()->MoveRight(true);
    float least = 1e9f, most = 0;
    for (int frame = 0; frame < 300; ++frame) {    // no fixed step lasts as long as one
        Frame::Step(1 / 60.0f);
        // The first 240 frames are 4 seconds of getting under way. By then moveDir is about 0.998,
        // so the last second shows a steady speed, in which any jitter between boat and camera
        // would widen the range of x.
        if (frame < 240) continue;
        EXPECT_LT(glm::distance(Hook(), Vector2(Rod()->originHookPos->Position())), 0.05f) << "it hangs at the rod";
        const float x = Camera::Main()->WorldToScreen(ship->entity->Position()).x;
        least = std::min(least, x);
        most = std::max(most, x);
    }
    EXPECT_GT(ship->entity->localPosition.x, 50);
    EXPECT_LT(most - least, 3);    // pixels
}

TEST_F(AtSea, WhoChangesTheBoatBeginsInPort) {
    const auto first = Board();
    // Put far out by hand, to show that boarding again resets the place.
    first->entity->localPosition.x = 100;
    const auto second = Board("8502");
    EXPECT_FALSE(first->entity->IsActive());
    EXPECT_EQ(second->entity->localPosition.x, 0);
    // The same object as before: the scene keeps each boat it has created.
    EXPECT_EQ(Board(), first);
    EXPECT_EQ(first->entity->localPosition.x, 0);
    // The catch is put straight into the record. With it the way back to the shore is refused and
    // the player stays aboard.
    FishingModule->FishingDiskData()->AddStorageFish("Fish_1101", 21);
    FishingModule->BackToGround();
    EXPECT_TRUE(FishingModule->IsOnShip()) << "more fish than one can carry";
}

TEST_F(AtSea, AFriendOnBoardMakesItFaster) {
    AnimalModule->Init();
    AnimalModule->UnlockAnimal("XiaoHu");
    FishingModule->UnlockAnimalSlot("1");
    const auto ship = Board();    // 20 by itself
    // The boat gets its new speed without being boarded again, because it recalculates when the
    // helping animals change. That also replaces the 20 set by Board.
    FishingModule->SetHelpingAnimal("1", "XiaoHu");
    EXPECT_GT(ship->speed, 20);
}

TEST_F(AtSea, TheShortestCastClearsTheBow) {
    Calm();
    for (auto* shipId : {"8501", "8502"}) {
        Board(shipId);
        // The weakest throw must still pass the deck on both boats; a hook that lands on board
        // would not count as fishing.
        Cast(0.1f);
        EXPECT_TRUE(FishingModule->IsStartFishing()) << shipId;
        Rod()->ResetRodHook();
    }
}

TEST_F(AtSea, AChestWaitsUntilThereIsRoom) {
    EXPECT_EQ(Sea()->hasChestList.Count(), 3);
    const auto chest = Chest();
    const Ref<Entity> place = chest->entity->Parent();
    auto& record = *FishingModule->FishingDiskData();
    // Fills the record up to the number of chests the player may keep, so that the touch below is
    // refused.
    for (int i = 0; i < 3; ++i) record.AddChest("Chest_1");
    const auto ship = Board();
    // The boat is set down right on the chest. The refusal must leave both the chest and its entry
    // in the list.
    ship->entity->Position(place->Position());
    Frame::Run(1);
    EXPECT_TRUE(Sea()->hasChestList.Contains(place));
    EXPECT_TRUE(chest);

    record.RemoveChest("Chest_1");    // he opens one, and has not moved
    // The event clears the chest's memory of the refusal, so the boat still lying on it can take
    // it without leaving and coming back.
    FishingModule->FishingEvent->PostEvent(FishingEventName::OnChestChanged, false);
    Frame::Run(1);
    EXPECT_FALSE(Sea()->hasChestList.Contains(place));
    EXPECT_FALSE(chest);

    // More calls than there are free places: the surplus ones must do nothing, and no place may be
    // used twice.
    for (int i = 0; i < 30; ++i) Sea()->GenerateChest();
    EXPECT_EQ(Sea()->hasChestList.Count(), Sea()->chestPos->ChildCount());
}

TEST_F(AtSea, TheViewFollowsWhatMatters) {
    const auto camera = FishingCamController::Instance();
    auto distance = [&] { return camera->GetActiveCamera()->distance; };
    camera->ChangeCamera(FishingCamState::FollowHook, Rod()->rodHook, 12);
    EXPECT_EQ(distance(), 12);
    camera->TweenDistance(36, 5);
    Frame::Step(1 / 60.0f);
    // The gap shrinks by speed times frame time: (36 - 12) * 5 / 60 = 2, so 12 becomes 14.
    EXPECT_NEAR(distance(), 14, 0.01f);    // a twelfth of the way
    Frame::Run(3);
    EXPECT_NEAR(distance(), 36, 0.1f);
    const Vector3 before = camera->GetActiveCamera()->FinalPosition();
    // Stay is not reported as a state of its own. The view keeps its old state but stops
    // following, so moving the hook 100 units away must not shift it.
    camera->ChangeCamera(FishingCamState::Stay);
    Rod()->rodHook->Position({100, 0, 0});
    Frame::Run(1);
    EXPECT_EQ(camera->GetCamState(), FishingCamState::FollowHook);
    EXPECT_LT(glm::distance(camera->GetActiveCamera()->FinalPosition(), before), 0.1f);
    FishingModule->OnStartStruggle(FishingModule->GetClosestFollowFish("Fish_1101", Sea()->role));    // it has got away
    EXPECT_EQ(camera->GetCamState(), FishingCamState::FollowHook);
    FishingModule->FishingEvent->PostEvent(FishingEventName::OnEndFishing);
    EXPECT_EQ(camera->GetCamState(), FishingCamState::Shore);
}

TEST_F(AtSea, AFingerFindsTheHouse) {
    const auto house = Sea()->FindComponent<FishingHouse>()->entity;
    // Aims at a point on the house 2.5 units right of its origin and 1.5 above it. The house must
    // be the first hit, or something else would swallow the touch.
    const auto hits = UIRaycast::InScene(Vector2(Camera::Main()->WorldToScreen(house->Position() + Vector3(2.5f, 1.5f, 0))));
    ASSERT_FALSE(hits.IsEmpty());
    EXPECT_EQ(hits[0].object, house);

    Calm();
    Cast(0.1f);    // the house is in sight all the time
    house->GetComponent<FishingHouse>()->OnMouseDownHandler();
    EXPECT_FALSE(FishingEquipmentWindow::Instance()->IsOpen()) << "nobody changes rod or boat while the hook is out";
    Frame::Run(0.3f);
    Pull(3);
    house->GetComponent<FishingHouse>()->OnMouseDownHandler();
    EXPECT_TRUE(FishingEquipmentWindow::Instance()->IsOpen());
}

TEST_F(AtSea, TheSurfaceIsAChainOfSprings) {
    const auto surface = Sea()->FindComponent<WaterShapeController>();
    const auto& springs = surface->springs;
    ASSERT_EQ(springs.Count(), surface->WavesCount + 2);
    // Brings each spring to rest at its own height, so that the single push below is the only
    // motion.
    for (auto& spring : springs) {
        spring->entity->localPosition.y = spring->target_height;
        spring->velocity = 0;
    }
    auto& middle = *springs[20];
    middle.entity->localPosition.y += 1;
    // Stiffness 0.1 and damping 0.03: one unit too high and at rest, the spring gets a velocity of
    // -0.1 * 1 - 0.03 * 0 = -0.1, and moves by it at once to 0.9 above its height.
    middle.WaveSpringUpdate(0.1f, 0.03f);
    EXPECT_NEAR(middle.velocity, -0.1f, 1e-5f);
    EXPECT_NEAR(middle.entity->localPosition.y, middle.target_height + 0.9f, 1e-5f);
    // One update passes motion on to the neighbours only; a spring ten places away must still be
    // at rest.
    surface->UpdateSprings();
    EXPECT_NEAR(springs[19]->velocity, 0.006f, 1e-4f);
    EXPECT_EQ(springs[10]->velocity, 0);
    // Both indices lie just outside the list and must be ignored.
    for (int index : {-1, springs.Count()}) surface->Splash(index, 1);

    float least = 0;
    // Notes the strongest downward velocity at the moment of the touch, since the springs calm
    // down again afterwards.
    FishingModule->FishingEvent->AddListener(FishingEventName::OnHookTouchedWater, {nullptr, [&] {
        for (auto& spring : springs) least = std::min(least, spring->velocity);
    }});
    Calm();
    Cast();
    EXPECT_LT(least, -0.1f) << "the hook falls into it";
    Frame::Run(20);
    for (auto& spring : springs) EXPECT_LT(std::abs(spring->entity->localPosition.y - spring->target_height), 0.1f);
}

TEST_F(AtSea, TheWreckSighsWhenItComesIntoView) {
    const auto wreck = FishingModule->fishingScene->Find("wreck");
    const auto sigh = wreck->Find("sigh")->FindComponent<ParticleSystem>();
    Frame::Run(1);
    EXPECT_EQ(sigh->LiveCount(), 0);
    // Only the camera is moved: the particles have to start because the wreck is now in view.
    FishingCamController::Instance()->ChangeCamera(FishingCamState::FollowFish, wreck, 45);
    Frame::Run(2);
    EXPECT_GT(sigh->LiveCount(), 5);
}
