/*
 * Sends the player to the places he can visit and checks that leaving them, at whatever moment,
 * gives back a whole town. The fixture has one short function for each place, and
 * WhatIsWrongInTown names the first thing that is out of order, or gives an empty string. The
 * first test runs through a table of places and moments; the others use Outing::GoTo directly with
 * bare entities as scenes. They cover the order of events and callbacks, windows that open on the
 * way, and shows that have to wait until he is home.
 */
#include "outings/Outing.h"
#include <gtest/gtest.h>
#include "Tests/RaceGround.h"
#include "Tests/Town.h"
#include "audio/AudioSource.h"
#include "config/items/BannerCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/sea/FishingSceneController.h"
#include "frame/LevelManager.h"
#include "frame/PlayerLeft.h"
#include "frame/Visitor.h"
#include "items/GachaModule.h"
#include "items/fountain/GachaCGScene.h"
#include "minigames/MiniGameModule.h"
#include "minigames/adventure/AdventureModule.h"
#include "minigames/adventure/AdventureScene.h"
#include "minigames/walks/ExpeditionScene.h"
#include "player/LevelUpTipsWindow.h"
#include "player/NextLevelRewardWindow.h"
#include "scene/ClimateModule.h"
#include "scene/DayNightModule.h"
#include "scene/TumbroSceneInput.h"
#include "sound/AudioModule.h"
#include "sound/PlayAmbientAudio.h"
#include "ui/ViewManager.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "views/LevelSceneView.h"
#include "views/MainMenuView.h"

namespace {
struct Outings : testing::Test, ModuleControl {
    void SetUp() override {
        AnimalModule->Init();
        AnimalSportsMeetingModule->Init();
    }
    static void EnterTown() {
        Town::Enter();
        // A fixed hour and no weather, so that any climate found later was left behind by an
        // outing.
        DayNightModule->SetDayNightTimeH(11);    // when the sun shines
        ClimateModule->ClearClimate();
    }
    static void Race() {
        RaceGround::Meet(3, 3);
        // A race with its own weather shows whether the rain is taken away again afterwards.
        AnimalSportsMeetingModule->ShowAnimalSportScene("MudRunning");    // in the rain
    }
    static void Fish() { FishingModule->ShowFishingScene(true); }
    static void LookAtTheFish() { FishingModule->ShowFishingPool(true); }
    static void Walk() { MiniGameModule->EnterExpeditionScene(); }
    static void LookAround() { AdventureModule->EnterAdventureScene(); }
    static void LookAtTheStage() { GachaModule->EnterCGView(BannerCfg::Instance()->ConfigList()[0], false); }
    // Counts the sources that are really playing, so waves that are silent or doubled both show.
    static int Waves() {
        return FindAllInScene<PlayAmbientAudio>()
            .Where([](auto& sound) {
            return sound->audioId == "Ambience_Waves" && sound->audioSource && sound->audioSource->IsPlaying();
        }).Count();
    }
    // The order matters: being away is asked first, as the later checks would fail then as well,
    // and the test for a null town comes before its use.
    static string WhatIsWrongInTown() {
        const auto town = TumbroSceneInput::Instance();
        return Outing::IsAway()                                         ? "he is away"
               : !town || !town->GetMainSceneIsActive()                 ? "the town is hidden"
               : !town->isSceneInputEnabled                             ? "the town is deaf"
               : !Visitor::View->IsCurrentView<LevelSceneView>()        ? "another view"
               : !StartsWith(AudioModule->audioId_Bgm, "BGM_GameScene") ? AudioModule->audioId_Bgm
               : Waves() != 1                                           ? "the waves"
               : !ClimateModule->TriggerClimateCache().empty()          ? ClimateModule->TriggerClimateCache()
               : CompetitionScene::Instance() || GachaModule->cgScene || FishingSceneController::Instance() ||
                       FishingModule->GetFishingPoolController() || ExpeditionScene::Instance() || AdventureScene::Instance()
                   ? "the place is still there"
                   : "";
    }
};
}    // namespace

/// Before the curtain has fallen, on arrival, and later: signed out, to the menu, or home.
TEST_F(Outings, EndInEveryMoment) {
    EnterTown();
    // frames is how long to wait before leaving, with 0 for at once. isSignedOut chooses between
    // signing out and going back to the menu.
    struct {
        void (*go)();
        string music;
        int frames;
        bool isSignedOut;
    } moments[] = {
        {Race, BGMId::BGM_Sport, 0, true},
        {Race, BGMId::BGM_Sport, 40, false},
        {Race, BGMId::BGM_Sport, 400, true},
        {LookAtTheStage, BGMId::BGM_Gacha, 0, false},
        {LookAtTheStage, BGMId::BGM_Gacha, 100, true},
        {Fish, BGMId::BGM_Fishing, 0, true},
        {Fish, BGMId::BGM_Fishing, 40, false},
        {Fish, BGMId::BGM_Fishing, 400, true},
        {LookAtTheFish, BGMId::BGM_FishingPool, 0, true},
        {LookAtTheFish, BGMId::BGM_FishingPool, 40, false},
        {LookAtTheFish, BGMId::BGM_FishingPool, 400, true},
        {Walk, BGMId::BGM_MatchThreeScene, 0, true},
        {Walk, BGMId::BGM_MatchThreeScene, 40, false},
        {Walk, BGMId::BGM_MatchThreeScene, 400, true},
        {LookAround, BGMId::BGM_MatchThreeScene, 0, false},
        {LookAround, BGMId::BGM_MatchThreeScene, 100, true},
    };
    // Each row is played twice: first he leaves the game from there, then he goes home by closing
    // the windows.
    for (auto& [go, music, frames, isSignedOut] : moments) {
        SCOPED_TRACE(Format("{0} {1}", music, frames));
        // The first time nothing waits for the arrival, so with 0 frames he leaves while the place
        // is still being entered.
        go();
        for (int i = 0; i < frames; ++i) Frame::Step();
        isSignedOut ? PlayerLeft::Leave() : Visitor::Level()->BackToMenu();
        Frame::Run(2);    // also the curtain has ended
        EXPECT_FALSE(Outing::IsAway());
        EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());
        EXPECT_EQ(AudioModule->audioId_Bgm, BGMId::BGM_MainMenu);
        EXPECT_EQ(ClimateModule->TriggerClimateCache(), "");
        // Entering again shows whether the broken-off outing has left anything behind in the next
        // town.
        EnterTown();
        EXPECT_EQ(WhatIsWrongInTown(), "");
        Visitor::Window->CloseAll(false);    // what the race has brought

        go();
        // This time the frames count from the arrival, which is given at most 100 steps.
        for (int i = 0; i < 100 && !Outing::IsAway(); ++i) Frame::Step();
        for (int i = 0; i < frames; ++i) Frame::Step();
        EXPECT_EQ(WhatIsWrongInTown(), "he is away");
        EXPECT_FALSE(TumbroSceneInput::Instance()->GetMainSceneIsActive());
        EXPECT_EQ(AudioModule->audioId_Bgm, music);
        // The comparison is with a bool: at most one sound of waves at sea, and none at the other
        // places.
        EXPECT_LE(Waves(), music == BGMId::BGM_Fishing);
        // Nobody calls GoHome here: closing the place's window has to do it.
        Visitor::Window->CloseAll(true);
        Frame::Run(1);
        EXPECT_EQ(WhatIsWrongInTown(), "");
        Visitor::Window->CloseAll(false);
    }
}

/// From the sea to the tank, and on to a neighbour: the town in between is not shown.
TEST_F(Outings, FollowEachOther) {
    EnterTown();
    string news;
    // Notes at each change whether the town is in sight, so a glimpse of it between two places
    // would be written down.
    PlayModule->PlayEventCenter->AddListener(PlayEventName::OutingChanged,
        {nullptr, [&] { news += TumbroSceneInput::Instance()->GetMainSceneIsActive() ? "town " : "away "; }});
    const auto sea = New<Entity>("sea"), tank = New<Entity>("tank");
    // onLeft belongs to the place that is left, so this one runs only when the tank is entered.
    Outing::GoTo({.scene = sea, .music = BGMId::BGM_Fishing, .onLeft = {nullptr, [&] { news += "ashore "; }}});
    Outing::GoTo({.scene = tank, .music = BGMId::BGM_FishingPool, .onLeft = {nullptr, [&] { news += "dry "; }}});
    Frame::Step();
    // GoTo has destroyed the scene, and the reference held here tests as empty.
    EXPECT_FALSE(sea);
    EXPECT_TRUE(tank->IsActiveInScene());
    EXPECT_EQ(AudioModule->audioId_Bgm, BGMId::BGM_FishingPool);
    // A place with only a view has no scene of its own, so the town stays active and he does not
    // count as away.
    Outing::GoTo({.view = MainMenuView::Instance(), .onLeft = {nullptr, [&] { news += "back"; }}});
    EXPECT_FALSE(Outing::IsAway());
    EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());
    Outing::GoHome();
    EXPECT_EQ(WhatIsWrongInTown(), "");
    // For each move OutingChanged comes first and then the onLeft of the last place. The first
    // move has no callback to follow it, hence two times away before ashore.
    EXPECT_EQ(news, "away away ashore town dry town back");

    auto param = New<GachaCGUIParam>();
    param->bannerId = BannerCfg::Instance()->ConfigList()[0]->BannerId;
    // This outing has a window and music but no scene; its callback would overwrite news if it
    // ran.
    Outing::GoTo({.music = BGMId::BGM_Fishing, .window = GachaCGWindow::Instance(), .param = param, .onLeft = {nullptr, [&] {
        news = "home";
    }}});
    // Signing out drops the outing without running onLeft, and its music goes with it.
    PlayerLeft::Leave();
    EXPECT_NE(news, "home") << "there is no home any more";
    EXPECT_EQ(Outing::Music(), "");
}

TEST_F(Outings, LastThroughANewLevel) {
    Visitor::Window.Get();
    // The outing has a window of its own, and the level-up window opening over it must not count
    // as that window closing.
    Outing::GoTo({.scene = New<Entity>("sea"), .window = NextLevelRewardWindow::Instance()});
    LevelUpTipsWindow::ShowLevelUP();
    Frame::Run(0.5f);
    EXPECT_TRUE(LevelUpTipsWindow::Instance()->IsOpen());
    EXPECT_TRUE(Outing::IsAway());
}

/// Somebody cuts a ribbon and is at sea before the new friend has introduced himself.
TEST_F(Outings, LetShowsWaitForTheIsland) {
    EnterTown();
    // Gets a word when a show has ended, so its order is the order in which they were finished.
    string told;
    const auto play = [&] {
        SceneActionModule->PlayScenePerformance(
            ScenePerformanceId::WishlistEnds, New<ScenePerformanceParam>(), {nullptr, [&] { told += "show "; }});
    };
    // Once in town first, to prove that 8 s are enough for the show to end.
    play();
    Frame::Run(8);
    EXPECT_EQ(told, "show ");
    Outing::GoTo({.scene = New<Entity>("sea")});
    // Both are asked for at sea and have to wait; neither may run or be lost.
    play();
    AnimalModule->UnlockAnimal(List<string>{"TanTan"}, true, "", {nullptr, [&] { told += "friend "; }});
    Frame::Run(8);
    EXPECT_EQ(told, "show ") << "nobody would see them";
    EXPECT_FALSE(PlayModule->IsPlayCGMode());
    Outing::GoHome();
    Frame::Run(1);
    // At home the waiting friend is introduced without being asked for again.
    EXPECT_EQ(Visitor::Window->TopWindowName(), "UnlockNewNPCWindow");
    Visitor::Window->CloseAll(false);
    Frame::Run(8);
    // With the window closed both have ended, in the order in which they were asked for.
    EXPECT_EQ(told, "show show friend ");
}
