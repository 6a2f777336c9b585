/*
 * Plays the sea screen from the outside: keys, taps and module calls go in, and what the HUD shows
 * and the fishing module remembers is compared. The fixture shows the window anew for a test, and
 * from then on time moves only as the test steps frames, so a check has to wait until the scene
 * has caught up. A cast goes from holding Space through the release and the flight to
 * IsStartFishing; Bite then puts a fish on the hook, and holding Space again winds it in. The
 * later tests leave the rod alone and drive errands, chests, guests and the catalogue through the
 * module.
 */
#include "fishing/windows/FishingWindow.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "config/KeyRecords.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/sea/FishingShip.h"
#include "fishing/windows/FishingHookedWindow.h"
#include "fishing/windows/FishingHudLists.h"
#include "fishing/windows/FishingStorageWindow.h"
#include "input/Input.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/TutorialModule.h"
#include "ui/Controls.h"

namespace {
struct SeaHud : testing::Test, SeaGround {
    SeaHud() {
        // Set before Show, so that the window meets a player whose opening counts as played.
        // TeachesWhoLeftDuringTheOpening rests on this line.
        FishingModule->FishingDiskData()->SetIsFirstPlayed();
        FishingWindow::Instance()->Show();
        Frame::Run(0.5f);
    }
    static Ref<Entity> Part(const string& name) { return FishingWindow::Instance()->Asset()->Find(name); }
    static bool IsSeen(const string& name) { return Part(name)->IsActiveInScene(); }
    static string Says(const string& name) { return Part(name)->FindComponent<LocalizationLabel>(true)->CurrentText(); }
    // Reads the first entry of the list, so it needs an errand that has already been taken and
    // shown.
    static string Errand() {
        return Part("fishingQuestSelectUI")->FindComponent<FishingQuestSelectUI>()->GetListAT()[0]->countLabel->CurrentText();
    }
    static void Press(Key key, bool isDown) {
        // The event goes in before the step, so that this very frame handles it. Two calls in a
        // row are therefore two frames, never a press and a release in one.
        Input::Feed({.kind = isDown ? InputKind::KeyDown : InputKind::KeyUp, .key = key});
        Frame::Step();
    }
    /// Nobody bites by himself.
    void CastWithKeys(float held) {
        Press(Key::Space, true);
        Frame::Run(held);
        Press(Key::Space, false);
        // The wait ends after 200 frames at the latest, so a hook that never arrives fails a later
        // check instead of hanging the run.
        for (int i = 0; i < 200 && !FishingModule->IsStartFishing(); ++i) Frame::Step();
        Frame::Run(0.4f);
    }
};
// What should be seen at one moment. The name of the moment also labels a failure and the picture
// kept of it, such as hud_ready.
struct Looks {
    const char* moment;
    bool buttons, clickArea, depth, tension;
};
}    // namespace

// Follows one catch from start to end. The buttons stay away from the flight until the fish is
// stored, while the click area comes back as soon as there is something to wind in.
TEST_F(SeaHud, GivesWayWhileTheHookIsOut) {
    const auto look = [](const Looks& expected) {
        SCOPED_TRACE(expected.moment);
        EXPECT_EQ(IsSeen("buttons"), expected.buttons);
        EXPECT_EQ(IsSeen("clickArea"), expected.clickArea);
        EXPECT_EQ(IsSeen("depthGo"), expected.depth);
        EXPECT_EQ(IsSeen("tensionPanel"), expected.tension);
        Shots::Keep(string("hud_") + expected.moment);
    };
    look({"ready", true, true, false, false});
    EXPECT_EQ(Says("castLabel"), "按住抛竿");
    Press(Key::Space, true);
    Frame::Run(0.9f);
    look({"charge", true, true, false, false});
    EXPECT_TRUE(IsSeen("progressBar"));
    Press(Key::Space, false);
    // Press has run a single frame since the release, so the bar must vanish at once and may not
    // wait for the hook to land.
    EXPECT_FALSE(IsSeen("progressBar"));
    Frame::Run(0.5f);
    look({"flight", false, false, false, false});
    for (int i = 0; i < 200 && !FishingModule->IsStartFishing(); ++i) Frame::Step();
    Frame::Run(0.4f);
    Bite("Fish_1101");
    Frame::Run(0.3f);
    look({"hooked", false, true, true, true});
    EXPECT_EQ(Says("castLabel"), "按住收线");
    Press(Key::Space, true);
    // Space stays down the whole time; the catch window opening is the sign that the fish is in.
    for (int i = 0; i < 400 && !FishingHookedWindow::Instance()->IsOpen(); ++i) Frame::Step();
    Press(Key::Space, false);
    FishingHookedWindow::Instance()->Control()->OnClickPutInStorage();
    Frame::Run(1.5f);
    look({"home", true, true, false, false});
    // One fish in a basket of twenty. NobodyCastsBehindAWindow fills the same basket with twenty
    // fish.
    EXPECT_EQ(Says("constantProgressLabel"), "1/20");
}

/// The hook leaves the water and is home within the same frame.
TEST_F(SeaHud, IsReadyAgainOnASlowDevice) {
    // Five frames a second, so the hook covers in one step what usually takes many, and states
    // that normally last some frames may be passed within one.
    constexpr float Long = 0.2f;
    // Several casts in a row, because something left over from one cast shows when the next should
    // begin. The assertion stops at the first that fails and prints its number.
    for (int cast = 0; cast < 4; ++cast) {
        Press(Key::Space, true);
        Frame::Step(Long);
        Press(Key::Space, false);
        for (int i = 0; i < 60 && !FishingModule->IsStartFishing(); ++i) Frame::Step(Long);
        for (int i = 0; i < 3; ++i) Frame::Step(Long);
        Press(Key::Space, true);
        for (int i = 0; i < 100 && !Rod()->IsAtRest(); ++i) Frame::Step(Long);
        Press(Key::Space, false);
        for (int i = 0; i < 5; ++i) Frame::Step(Long);
        ASSERT_TRUE(IsSeen("clickArea")) << cast;
    }
}

/// The opening plays once, and he may leave before its end.
TEST_F(SeaHud, TeachesWhoLeftDuringTheOpening) {
    // The fixture has marked the opening as played without letting it run to its end, and the
    // lesson must be on all the same.
    EXPECT_TRUE(TutorialModule->CheckIsInTutorial(TutorialId::Tutorial_Fishing_FirstPlay));
}

TEST_F(SeaHud, SaysWhenTheLineIsAboutToBreak) {
    CastWithKeys(0.9f);
    Bite("Fish_1101");
    // At 0.7 the words change but the hint still says to hold; at 0.95 the hint, too, changes to
    // letting go. The last row drops back to 0.1 to show that the warning is taken back.
    for (auto& [tension, words, hint] :
        std::initializer_list<std::tuple<float, const char*, const char*>>{{0.3f, "线很稳，收吧", "按住收线"},
            {0.7f, "线绷紧了", "按住收线"}, {0.95f, "快断了，松一松手！", "松一松手"}, {0.1f, "线很稳，收吧", "按住收线"}}) {
        // The tension is set by hand and the frame lasts a millisecond, which leaves the game
        // little time to move the value before the labels are read.
        FishingModule->tension.percent = tension;
        Frame::Step(0.001f);
        EXPECT_EQ(Says("tensionLabel"), words);
        EXPECT_EQ(Says("castLabel"), hint);
        Shots::Keep(Format("line_{0}", tension));
    }
}

/// Whoever still holds when the line has broken has let go of nothing.
TEST_F(SeaHud, ALateReleaseThrowsNothing) {
    CastWithKeys(0.9f);
    Bite("Fish_1101");
    Press(Key::Space, true);
    // The line breaks while Space is down, and the rod is home before the key goes up. That
    // release belongs to the old cast and must not throw a new one.
    FishingModule->DisconnectFishingLine();
    Frame::Run(2.5f);
    EXPECT_TRUE(Rod()->IsAtRest());
    Press(Key::Space, false);
    Frame::Run(1);
    EXPECT_TRUE(Rod()->IsAtRest());
    CastWithKeys(0.9f);
    EXPECT_TRUE(FishingModule->IntoOrOutOfWater()) << "the next cast works";
}

/// The bar shows how far the first finger throws.
TEST_F(SeaHud, ASecondFingerDoesNotBeginAnew) {
    const auto hud = FishingWindow::Instance()->Asset()->FindComponent<FishingUI>();
    hud->OnClickFishingDown();
    Frame::Run(0.9f);
    hud->OnClickFishingDown();
    Frame::Run(0.15f);
    hud->OnClickFishingUp();
    // Frames for 1.05 seconds have run since the first press and 0.15 since the second. The
    // reading must be near 0.7, which a charge begun anew by the second finger would not give.
    EXPECT_NEAR(Rod()->holdingTime, 0.7f, 0.03f);
    // The second finger leaves after the throw, and its release must not disturb the hook on its
    // way.
    hud->OnClickFishingUp();
    for (int i = 0; i < 200 && !FishingModule->IsStartFishing(); ++i) Frame::Step();
    EXPECT_TRUE(FishingModule->IsStartFishing());
}

TEST_F(SeaHud, NobodyCastsBehindAWindow) {
    // Three cases follow: a window that is open before the press, one that opens during the
    // charge, and a full basket, where the press itself opens the storage. The rod stays at rest
    // in each.
    FishingStorageWindow::ShowForSale();
    Frame::Run(0.5f);
    Press(Key::Space, true);
    Frame::Run(0.5f);
    Press(Key::Space, false);
    Frame::Run(1);
    EXPECT_TRUE(Rod()->IsAtRest());
    FishingStorageWindow::Instance()->Close();
    Frame::Run(0.5f);

    Press(Key::Space, true);    // a second finger opens one meanwhile
    Frame::Run(0.3f);
    FishingStorageWindow::ShowForSale();
    // The key goes up while the window is open, so the charge must already have been dropped;
    // otherwise closing the window would leave a bar or a throw behind.
    Frame::Run(0.5f);
    Press(Key::Space, false);
    FishingStorageWindow::Instance()->Close();
    Frame::Run(1);
    EXPECT_TRUE(Rod()->IsAtRest());
    EXPECT_FALSE(IsSeen("progressBar"));

    FishingModule->AddStorageFish("Fish_1101", 20, false);
    Press(Key::Space, true);
    EXPECT_TRUE(FishingStorageWindow::Instance()->IsOpen()) << "the basket is full";
    Press(Key::Space, false);
    Frame::Run(1);
    EXPECT_TRUE(Rod()->IsAtRest());
}

TEST_F(SeaHud, KeysSteerOnlyABoat) {
    // Ashore there is no boat to move; the key must simply pass without harm.
    Press(Key::D, true);
    Press(Key::D, false);
    FishingModule->TakeShip("8501");
    Frame::Run(0.5f);
    EXPECT_TRUE(IsSeen("backToGroundBtn"));
    EXPECT_TRUE(IsSeen("moveRight"));
    Press(Key::D, true);
    Frame::Run(2);
    // The way ashore is offered near the shore: it is gone after two seconds out and back once A
    // has brought the boat home.
    EXPECT_FALSE(IsSeen("backToGroundBtn"));
    // A reference, so that it follows the boat through the later checks, while drifted below is a
    // copy of one moment.
    const float& place = FishingModule->CurrentShip()->entity->localPosition.x;
    EXPECT_GT(place, 10);
    FishingStorageWindow::ShowForSale();    // nobody hears the key go up
    // Six seconds let the boat run out its way; in the second after that it may move by a tenth at
    // most, though D was never released.
    Frame::Run(6);
    const float drifted = place;
    Frame::Run(1);
    EXPECT_NEAR(place, drifted, 0.1f);
    FishingStorageWindow::Instance()->Close();
    Press(Key::D, false);
    Press(Key::A, true);
    Frame::Run(8);
    Press(Key::A, false);
    EXPECT_TRUE(IsSeen("backToGroundBtn"));
    FishingModule->BackToGround();
    Frame::Run(0.5f);
    for (auto part : {"backToGroundBtn", "moveLeft", "moveRight"}) EXPECT_FALSE(IsSeen(part)) << part;
}

// ---- errands and chests

TEST_F(SeaHud, OneErrandFollowsTheOther) {
    ItemModule->AddItem("8501", 1);    // the third one asks for it
    FishingModule->UnlockQuest(true);
    Frame::Run(2);
    EXPECT_EQ(Errand(), "捕获（0/1）");
    // A fish that the errand does not ask for leaves it open.
    FishingModule->AddQuestFish("Fish_1103", 1);
    EXPECT_FALSE(FishingModule->CheckIsCompleteRunningQuest());
    FishingModule->AddQuestFish("Fish_1101", 1);
    // The first check completes the errand and the second finds nothing more to complete, so the
    // 20 medals come once.
    for (const bool isDone : {true, false}) EXPECT_EQ(FishingModule->CheckIsCompleteRunningQuest(), isDone);
    EXPECT_EQ(Errand(), "捕获（1/1）");
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 20) << "it pays once";
    Frame::Run(5);
    EXPECT_EQ(Errand(), "捕获（0/3）");
    FishingModule->AddQuestFish("Fish_1102", 3);
    FishingModule->CheckIsCompleteRunningQuest();
    Frame::Run(9);
    EXPECT_EQ(FishingModule->GetNextQuestId(), "FQ4") << "he had the boat already";
    EXPECT_EQ(FishingModule->GetCurrentMedal(), 70);
    Shots::Keep("errand");

    FishingWindow::Instance()->Close();    // the next visit
    Frame::Run(0.5f);
    FishingWindow::Instance()->Show();
    Frame::Run(0.6f);
    EXPECT_EQ(Errand(), "捕获（0/1）");
}

TEST_F(SeaHud, AChestIsOpenedOnce) {
    for (auto chest : {"Chest_1", "Chest_3"}) FishingModule->OnGetChest(chest);
    Frame::Run(0.5f);
    const auto list = Part("chests")->FindComponent<FishingChestSelectUI>();
    ASSERT_EQ(list->Count(), 2);
    EXPECT_TRUE(list->GetListAT()[1]->GetIData()->isNewGet);
    Shots::Keep("chests");
    list->GetListAT()[0]->OnClick();
    FishingModule->OnOpenChest("Chest_1");    // a second tap
    Frame::Run(0.5f);
    EXPECT_EQ(FishingModule->GetChests(), List<string>{"Chest_3"});
    const int medals = FishingModule->GetCurrentMedal();
    // The amount may vary, and two payments of 2 would still fit between 2 and 5. The exact count
    // of item 8401 is what shows a second payment.
    EXPECT_TRUE(medals >= 2 && medals <= 5) << medals;
    EXPECT_EQ(ItemModule->GetItemCount("8401"), 1);
    EXPECT_EQ(list->Count(), 1);
}

TEST_F(SeaHud, AVisitOfARareGuestIsSpent) {
    const string guest = "Fish_1303";
    Frame::Run(2);    // the clock of the services has come
    // With fifty catches of this fish the guest may be called twice, and the call below uses up
    // one of the two.
    FishingModule->SetHookedFishCount("Fish_1108", 50);
    EXPECT_EQ(FishingModule->GetRemainSummonCount(guest), 2);
    FishingModule->OnSommonFish(guest);
    Frame::Run(6);
    EXPECT_TRUE(IsSeen("summonFishPanel"));
    Shots::Keep("guest");
    EXPECT_EQ(FishingModule->GetSceneFishAreas(guest).Count(), 1);
    EXPECT_EQ(FishingModule->GetRemainSummonCount(guest), 1);
    FishingModule->RemoveSummonFish("Fish_1101");    // that was somebody else
    EXPECT_TRUE(FishingModule->HasSummonFish());
    // Cuts the rest of the visit to a second instead of waiting it out.
    FishingModule->summonFishDuration = 1;    // its time is over
    Frame::Run(3);
    EXPECT_FALSE(FishingModule->HasSummonFish());
    EXPECT_FALSE(IsSeen("summonFishPanel"));
    EXPECT_EQ(FishingModule->GetRemainSummonCount(guest), 1) << "it doesn't come back";
}

TEST_F(SeaHud, TheCataloguePaysForEachKindOnce) {
    FishingModule->SetHookedFishCount("Fish_1101", 3);
    EXPECT_EQ(FishingModule->GetNotCollectedRewardFishCount(), 1);
    EXPECT_EQ(FishingModule->GetFishCatalogProgress("Shore"), 1.0f / float(FishingModule->GetFishCatalogSumCount("Shore")));
    // The same claim is made twice: the reward window is open after both, but the medals stay at
    // 4.
    for (int i = 0; i < 2; ++i) {
        FishingModule->GetCatalogRewards({"Fish_1101", "Fish_1102"});
        EXPECT_EQ(FishingModule->GetCurrentMedal(), 4);
        EXPECT_TRUE(TreasureRewardWindow::Instance()->IsOpen());
    }
    EXPECT_EQ(FishingModule->GetNotCollectedRewardFishCount(), 0);
}
