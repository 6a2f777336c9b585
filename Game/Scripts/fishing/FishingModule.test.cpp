/*
 * Plays visits to the sea through FishingModule and checks what outlives them: the rod, a summoned
 * guest, lured shoals and fish taken from the basket do, the scene and a half-made cast do not.
 * Arrive and Leave frame the visits and let some frames run before they look at the result. The
 * cases also write straight into the saved record, so that a basket or a landed fish is there
 * without playing a catch.
 */
#include "fishing/FishingModule.h"
#include <gtest/gtest.h>
#include "fishing/FishingDiskData.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/rod/FishingRod.h"
#include "fishing/sea/FishingSceneController.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "outings/Outing.h"
#include "progress/TimeModule.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"

namespace {
struct SeaVisits : testing::Test, ModuleControl {
    void SetUp() override { Visitor::Window.Get(); }
    void Arrive() {
        EXPECT_TRUE(FishingModule->ShowFishingScene(false));
        Frame::Run(0.1f);
        EXPECT_TRUE(FishingModule->InFishingScene());
    }
    // Both the module and the controller's Instance must have let go of the scene, and no shoal
    // may still be counted, or the next Arrive would begin with leftovers.
    void Leave() {
        FishingModule->ExitFishingSceneToMainScene();
        Frame::Run(0.1f);
        EXPECT_FALSE(FishingModule->InFishingScene() || FishingSceneController::Instance());
        EXPECT_EQ(FishingModule->GetFishesSumCount(), 0);
    }
    FishingDiskData& Record() const { return *FishingModule->FishingDiskData(); }
};
}    // namespace

TEST_F(SeaVisits, BeginAnewEachTime) {
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(FishingModule->ShowFishingScene(true));    // two quick taps
    const Ref<Entity> first = FishingModule->fishingScene;
    Frame::Run(3);
    EXPECT_TRUE(FishingModule->InFishingScene());
    EXPECT_EQ(FishingModule->fishingScene, first);
    EXPECT_FALSE(FishingModule->GetCurrentFishingRodId().empty());
    EXPECT_EQ(ItemModule->GetItemCount("8001"), 1);
    Leave();
    Arrive();
    EXPECT_NE(FishingModule->fishingScene, first);
    EXPECT_EQ(ItemModule->GetItemCount("8001"), 1);    // one rod is enough
    FishingModule->OnPlayerLeft();
    EXPECT_FALSE(FishingModule->InFishingScene());
}

TEST_F(SeaVisits, WhoLeavesWithAFingerDownThrowsNothingNextTime) {
    Arrive();
    FishingModule->StartClickFishing();
    Leave();
    // The release comes after the scene is gone and through the other button's call, so leaving
    // itself has to drop the charge. Otherwise EndClickFishing on the next visit would find it and
    // throw.
    FishingModule->EndClickTakingBack();    // only now he lets go
    Arrive();
    FishingModule->EndClickFishing();
    Frame::Run(1);
    EXPECT_TRUE(FishingModule->GetController()->fishingRod->IsAtRest());
    Leave();
}

TEST_F(SeaVisits, ARareGuestWaitsWhileHeIsAway) {
    const string guest = "Fish_1303";
    // The count is tested first, so an empty list is never indexed. Two shoals of the guest fail
    // as well as none.
    const auto isThere = [&] {
        const auto areas = FishingModule->GetSceneFishAreas(guest);
        return areas.Count() == 1 && areas[0]->entity->Position().y == -12;
    };
    Frame::Run(2);    // the clock of the services has come
    Arrive();
    FishingModule->OnSommonFish(guest);
    Frame::Run(20);
    for (int visit = 0; visit < 2; ++visit) {    // each longer than its time
        Leave();
        // Time away must not count: 400 seconds pass in two rounds, yet what is left shrinks just
        // by the time at sea, 20 seconds and then about 2 a visit, and stays between 150 and 162.
        Frame::Step(200);
        Arrive();
        Frame::Run(2);
        EXPECT_TRUE(isThere());
        EXPECT_NEAR(FishingModule->GetSummonFishRemainTime(), 156, 6);
    }
    Leave();
    FishingModule->OnPlayerLeft();    // the game closes, and starts again
    Arrive();
    Frame::Run(2);
    EXPECT_TRUE(isThere());
    // More than before he left: the guest is kept over a restart, but its time begins anew.
    EXPECT_NEAR(FishingModule->GetSummonFishRemainTime(), 178, 3);
    FishingModule->summonFishDuration = 1;
    Frame::Run(3);
    EXPECT_FALSE(FishingModule->HasSummonFish());
    Leave();
    Arrive();
    EXPECT_FALSE(isThere());
}

TEST_F(SeaVisits, ScatteredBaitBringsThoseWhoLikeIt) {
    Arrive();
    ItemModule->AddItem("8401", 4);
    FishingModule->AddBaitGroup("8401", 3);
    // Refused as a whole, not filled up with the one that is left: the group stays at 3 and the
    // stock at 4 - 3 = 1.
    FishingModule->AddBaitGroup("8401", 3);    // he has only one more
    EXPECT_EQ(FishingModule->GetBaitProduceCount("8401"), 3);
    EXPECT_EQ(ItemModule->GetItemCount("8401"), 1);
    FishingModule->PushBait();
    Frame::Run(0.1f);
    const auto areas = FishingModule->GetSceneFishAreas("Fish_1106");
    ASSERT_EQ(areas.Count(), 1);
    EXPECT_EQ(areas[0]->entity->Position().y, -10);
    EXPECT_EQ(areas[0]->fishUnits.Count(), 1);
    EXPECT_TRUE(FishingModule->GetBaitGroups().IsEmpty());

    ItemModule->AddItem("8401", 40);
    FishingModule->AddBaitGroup("8401", 40);
    const auto sea = FishingModule->GetController();
    // Moved before the bait is pushed, because the shoal is placed relative to the role: 200
    // further out for him is 200 further out for the fish.
    sea->role->localPosition.x += 200;    // he is far out
    FishingModule->PushBait();
    const Vector3 place = FishingModule->GetSceneFishAreas("Fish_1106").Last()->entity->Position();
    EXPECT_GT(place.y, areas[0]->entity->Position().y) << "nearer, the more there was";
    EXPECT_LT(place.y, sea->waterSurface->Position().y);
    EXPECT_FLOAT_EQ(place.x, areas[0]->entity->Position().x + 200);

    Leave();    // a look into the tank
    Arrive();
    EXPECT_EQ(FishingModule->GetSceneFishAreas("Fish_1106").Count(), 2) << "they were paid for";
    // Takes away one of the two recorded shoals, not both, and the next arrival builds from what
    // remains.
    Record().RemoveLuredFish("Fish_1106");
    Leave();
    Arrive();
    EXPECT_EQ(FishingModule->GetSceneFishAreas("Fish_1106").Count(), 1);
}

TEST_F(SeaVisits, AFishOnTheHookComesBackIntoTheBasket) {
    for (const auto last : {HookState::Small, HookState::Empty}) {    // he leaves with it, or something has eaten it
        Record().storageFishes = {FishValueData::Of("Fish_1101", 1)};
        Arrive();
        FishingModule->ChangeHookStateInBaitWindow("Fish_1101");
        EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), 0);
        FishingModule->SetHookState(last);
        Leave();
        // The comparison serves as the count: 1 if the live bait came home, 0 if it was eaten.
        EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), last == HookState::Small);
    }
    Record().storageFishes = {FishValueData::Of("Fish_1101", 1), FishValueData::Of("Fish_1106", 1)};
    Arrive();
    for (const string& bait : {string("Fish_1101"), string("Fish_1106")}) {    // he thinks better of it
        FishingModule->ChangeHookStateInBaitWindow(bait);
        // Choosing the second bait puts the first one back: 2 - 1 = 1, then 1 + 1 - 1 = 1.
        EXPECT_EQ(FishingModule->GetStorageFishCounts(), 1);
        EXPECT_EQ(FishingModule->GetStorageFishCount(bait), 0);
    }
}

/// Points have counted already. Who doesn't say what becomes of the fish keeps it.
TEST_F(SeaVisits, ALandedFishIsNeverLost) {
    auto land = [this] {
        auto fish = New<FishValueData>();
        fish->fishId = "Fish_1101";
        fish->count = 1;
        Record().SetLandedFish(fish);
    };
    FishingModule->CheckInit();
    Arrive();
    land();
    Leave();
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), 1);
    land();    // and then the game ended
    // No frame runs before the check, so the fish must be in the basket by the time PostEvent
    // returns. The landed entry must be cleared too, or the same fish would be counted again.
    PlayModule->PlayEventCenter->PostEvent(PlayEventName::OnStartPlaying);
    EXPECT_EQ(FishingModule->GetStorageFishCount("Fish_1101"), 2);
    EXPECT_FALSE(Record().landedFish);
}
