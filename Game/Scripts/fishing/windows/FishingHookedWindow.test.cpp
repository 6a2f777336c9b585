/*
 * Lands fish in a test sea and checks what the window offers, pays and remembers. Land is the
 * shared way in: it finds or places the fish, lets it bite, marks it dead or alive and ends the
 * fishing, which opens the window. The tests then call the click handlers directly and read
 * labels, buttons and FishingModule. Frames are run between two catches so that closing and
 * routines can finish.
 */
#include "fishing/windows/FishingHookedWindow.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "fishing/FishingDiskData.h"
#include "fishing/fish/FishUnit.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"

namespace {
struct TheCatch : testing::Test, SeaGround {
    // Larger fish are shown from the start. The test about the first bait turns this off again, to
    // see the bait bring them.
    TheCatch() { FishingModule->SetLargerFishGroupIsShow(true); }
    /// It is on the hook, and the hook is home.
    void Land(const string& fishId, bool isDied = false) {
        if (FishingModule->GetSceneFishAreas(fishId).IsEmpty()) FishingModule->RefreshRareFish(fishId, 1, FishState::Scene);
        Frame::Step();
        FishingModule->GetSceneFishAreas(fishId)[0]->fishCreatedTrans->SetActive(true);    // also those of the far reef
        // Set between the bite and the end of fishing, because the window picks its buttons by it
        // when it opens.
        Bite(fishId)->isDied = isDied;
        FishingModule->EndFishing();
        // Long enough for the window to open, yet shorter than the 1.2 seconds before the first
        // star.
        Frame::Run(0.5f);
    }
    static Ref<FishingHookedUIControl> Control() { return FishingHookedWindow::Instance()->Control(); }
    static string Says(const string& label) {
        return FishingHookedWindow::Instance()->Asset()->Find(label)->FindComponent<LocalizationLabel>(true)->CurrentText();
    }
    static int Stars() {
        return Control()->starEffects.Where([](auto& star) { return star->entity->IsActive(); }).Count();
    }
};
// One row of the table: the fish and its state, then the three buttons, the stars and the text for
// medals.
struct Landed {
    const char* fishId;
    bool isDied;
    bool keep, bait, sell;
    int stars;
    const char* medals;
};
}    // namespace

TEST_F(TheCatch, OffersWhatCanBeDoneWithTheFish) {
    // The rows cover all four star counts, living and dead. A dead fish can't be kept but may
    // still be bait, as Fish_1104 shows, and a living one may be too big for it, as Fish_1203
    // shows.
    for (auto& fish : {Landed{"Fish_1101", false, true, true, false, 1, "2"},
             {"Fish_1104", true, false, true, true, 2, "4<color=#00FF00>-50%</color>"},
             {"Fish_1203", false, true, false, false, 3, "30"},
             {"Fish_1301", true, false, false, true, 4, "75<color=#00FF00>-50%</color>"}}) {
        SCOPED_TRACE(fish.fishId);
        Land(fish.fishId, fish.isDied);
        EXPECT_EQ(Stars(), 0);
        EXPECT_EQ(Control()->keepBtn->IsActive(), fish.keep);
        EXPECT_EQ(Control()->useAsBaitBtn->IsActive(), fish.bait);
        EXPECT_EQ(Control()->sellDiedFish->IsActive(), fish.sell);
        EXPECT_EQ(Says("medalLabel"), fish.medals);
        EXPECT_TRUE(Control()->newTip->IsActive());
        // Four stars need about 2.1 seconds from opening, so three more are plenty.
        Frame::Run(3);
        EXPECT_EQ(Stars(), fish.stars);
        Shots::Keep(string("catch_") + fish.fishId);
        // No button is tapped in this test, so the hook has to be cleared by hand before the next
        // fish.
        FishingModule->ResetStateOnHookFishReset();
        FishingHookedWindow::Instance()->Close(false);
        Frame::Step();
    }
}

TEST_F(TheCatch, TwoTapsDecideOnce) {
    Land("Fish_1102");
    // The second call finds no fish in TakeFish, so one fish is stored and not two.
    for (int i = 0; i < 2; ++i) Control()->OnClickPutInStorage();
    EXPECT_EQ(FishingModule->GetStorageFishCounts(), 1);
    Frame::Run(1);

    Land("Fish_1102");
    // The same kind was landed just before, so it is no longer new.
    EXPECT_FALSE(Control()->newTip->IsActive());
    for (int i = 0; i < 2; ++i) Control()->OnClickUsedAsBait();
    EXPECT_EQ(FishingModule->GetHookState(), HookState::SmallBait);
    EXPECT_EQ(FishingModule->GetHookedFishSumCount("Fish_1102"), 2) << "bait counts as caught";
    Frame::Run(1);

    Land("Fish_1104", true);
    for (int i = 0; i < 2; ++i) Control()->OnClickSellDiedFish();
    // A single sale brings 4; a second tap that counted would make it 8.
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 4);
    EXPECT_EQ(FishingModule->GetStorageFishCounts(), 1);
    FishingModule->SettleLandedFish();
    EXPECT_EQ(FishingModule->GetStorageFishCounts(), 1) << "each has found its place";
}

TEST_F(TheCatch, TheFirstBaitCallsBiggerFishOnce) {
    FishingModule->SetLargerFishGroupIsShow(false);
    for (auto unlock : {"Fishing_Bait", "FishingQuest"}) ObjectStateModule->SetUnlock(unlock, false);
    Land("Fish_1101");
    Control()->OnClickUsedAsBait();
    Frame::Run(1);
    EXPECT_TRUE(FishingModule->IsQuestUnlocked());
    EXPECT_TRUE(FishingModule->GetSceneFishAreas("Fish_1104")[0]->entity->IsActive());
    // A mark to watch: if the second bait ran the first-time action again and reset the errands,
    // this id would be lost.
    FishingModule->SetNextQuestId("FQ5");
    Land("Fish_1101");
    Control()->OnClickUsedAsBait();
    EXPECT_EQ(FishingModule->GetNextQuestId(), "FQ5") << "the errands go on";
}

TEST_F(TheCatch, AHandShowsWhatWouldHaveBeenTheRightBait) {
    // Lands a fish, notes whether the hand shows, then stores the fish. Storing it clears the hook
    // for the next one without using it as bait.
    const auto isShown = [this](const char* fishId) {
        Land(fishId);
        const bool isShown = Control()->baitHand->IsActiveInScene();
        Shots::Keep(isShown ? "catch_is_bait" : "catch");
        Control()->OnClickPutInStorage();
        Frame::Run(1);
        return isShown;
    };
    EXPECT_FALSE(isShown("Fish_1101")) << "nothing was lost yet";
    // From here on a bait is missing, so the hand has a type to compare with.
    FishingModule->EatBait(Fish("Fish_1104"));
    Frame::Run(2);
    EXPECT_FALSE(isShown("Fish_1104")) << "a middle fish is for large ones";
    EXPECT_TRUE(isShown("Fish_1101"));
    // Using the fish as bait ends the hint, where storing the same kind just above did not.
    Land("Fish_1101");
    Control()->OnClickUsedAsBait();
    Frame::Run(1);
    EXPECT_FALSE(isShown("Fish_1101")) << "he knows it now";
}

/// The lesson about bait opens the way to all errands. It comes a moment later, and he may be gone by then.
TEST_F(TheCatch, WhoDecidesAtOnceIsTaughtWithTheNextOne) {
    const string lesson = TutorialId::Tutorial_Fishing_GetFirst;
    // The first pass decides after half a second, before the lesson begins, and must not be caught
    // by it later. The second pass waits and gets the lesson, which shows that the first one did
    // not use it up.
    for (const bool isHeard : {false, true}) {
        Land("Fish_1101");
        if (!isHeard) Control()->OnClickPutInStorage();
        Frame::Run(2);
        EXPECT_EQ(TutorialModule->CheckIsInTutorial(lesson), isHeard);
    }
}

TEST_F(TheCatch, ShowsWhatTheWeekHasAdded) {
    FishingModule->RefreshWeeklyDoubleReward();
    // Each catch takes up to 10 from what is left: 15 gives 10, then the remaining 5, then
    // nothing.
    FishingModule->FishingDiskData()->ResetWeeklyDoubleScore(15);    // for one and a half
    for (auto extra : {"+10", "+5", "+0"}) {
        Land("Fish_1101");
        EXPECT_EQ(Says("doubleScoreLabel"), extra);
        Control()->OnClickPutInStorage();
        Frame::Run(1);
    }
}
