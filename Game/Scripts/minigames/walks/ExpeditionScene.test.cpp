/*
 * Plays the map of the walks through its public calls and lets time pass with Frame::Run, whose
 * argument is in seconds. The fixture opens six walks in the saved record and enters by the same
 * call as the game, so window, panel and scene are real. Mind the two ways of counting: Enter and
 * RolePlace take places, where 0 is the start, while OnClickLevel takes rows, so row 1 is place 2
 * and the walk with id "2". The last test needs no map and checks the passing land alone.
 */
#include "minigames/walks/ExpeditionScene.h"
#include <gtest/gtest.h>
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "frame/Visitor.h"
#include "graphics/Renderer.h"
#include "graphics/Screen.h"
#include "graphics/VirtualCamera.h"
#include "items/ItemDiskData.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/walks/ExpeditionLevelObject.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "minigames/walks/LevelInfo.h"
#include "outings/BuiltInGameModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/CameraModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "units/SceneUnit.h"

namespace {
/// Six walks are open, and the first one of the day, which hangs on the fourth place.
struct WalkMap : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        Screen::SetSize(1920, 1080);
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
        AnimalModule->Init();
        for (int i = 1; i <= 6; i++) record->UnlockMatchThreeLevel(Text(i));
        record->SetMatchThreeLevelStarState("2", {true, true, false});
        record->SetMatchThreeLevelStarState("3", {true, true, true});
        // The mask over the collect button asks for a passed walk, so walk 3 is noted as passed
        // besides having its stars.
        record->AddPassedMatchThreeLevel("3");
    }
    void Enter(int place) {
        auto where = New<ExpeditionLevelWindowData>();
        where->levelIndex = place;
        MiniGameModule->EnterExpeditionScene(where);
        // The scene is created at once, but the outing begins in the callback of the ring effect.
        // Three seconds let that happen before a test looks.
        Frame::Run(3);
    }
    static Ref<ExpeditionScene> Map() { return ExpeditionScene::Instance(); }
    static Ref<LevelInfo> Info() { return ExpeditionLevelWindow::Instance()->Control()->levelInfo; }
    // Writes the path as text, each place followed by a blank and those of the day marked: 5, 4
    // and the first of the day give "5 4 day0 ".
    static string PathTo(RolePlace place) {
        string path;
        for (auto& [isLevel, index] : Map()->CheckPath(place)) path += (isLevel ? "" : "day") + Text(index) + " ";
        return path;
    }
    Ref<::MiniGameDiskData> record = BaseModule::MiniGameDiskData();
};
}    // namespace

TEST_F(WalkMap, TheWalkerFollowsThePath) {
    Enter(5);
    EXPECT_EQ(Map()->Place(), (RolePlace{true, 5}));
    EXPECT_FALSE(Map()->IsMoving()) << "he stands there already";
    EXPECT_TRUE(Info()->IsOpen());
    EXPECT_EQ(PathTo({true, 2}), "5 4 3 2 ");
    EXPECT_EQ(PathTo({false, 0}), "5 4 day0 ");

    Map()->OnClickLevel(1);
    EXPECT_TRUE(Map()->IsMoving());
    Frame::Run(0.1f);
    Map()->OnClickDailyLevel(0);    // he has set out for 4 already, and goes on from there
    EXPECT_EQ(MiniGameModule->DailyRewardIdCache, record->dailyLevelDatas[0]->dailyLevelRewardId);
    Frame::Run(3);
    EXPECT_EQ(Map()->Place(), (RolePlace{false, 0}));
    EXPECT_NEAR(glm::distance(Vector2(Map()->player->Position()), Vector2(Map()->PosOf({false, 0}))), 0, 0.01f);
    // From a place of the day he first has to come back to node 4, where it branches off.
    EXPECT_EQ(PathTo({true, 6}), "day0 4 5 6 ");

    Map()->OnClickLevel(1);    // he leaves for 4 and 2, but shall stay at 4
    while (Map()->Place() != RolePlace{true, 4}) Frame::Step();
    // Row 3 is place 4, which Place() names already though he is still gliding there. The walk to
    // 2 has to end without leaving him halfway, which the distance below checks.
    Map()->OnClickLevel(3);
    Frame::Run(3);
    EXPECT_EQ(Map()->Place(), (RolePlace{true, 4}));
    EXPECT_NEAR(glm::distance(Vector2(Map()->player->Position()), Vector2(Map()->PosOf({true, 4}))), 0, 0.01f);

    // Row 8 is place 9 and just six are open, so the click is refused before MoveTo is reached.
    Map()->OnClickLevel(8);    // not open yet
    EXPECT_FALSE(Map()->IsMoving());
    Map()->OnClickLevel(0, true);
    EXPECT_FALSE(Info()->IsOpen()) << "at the start there is nothing to play";
    // Legs shorter than 10 are walked at 5 a second, so the four from place 4 to the start take
    // less than 8 seconds.
    Frame::Run(8);
    EXPECT_EQ(Map()->Place(), (RolePlace{true, 0}));
}

TEST_F(WalkMap, GoesOnToTheNextWalk) {
    Enter(5);
    // The walk with id "5" lies in row 4, so the next is row 5 at place 6. The panel closes on
    // leaving and opens again when he arrives.
    MiniGameModule->ContinueNextLevel();
    EXPECT_FALSE(Info()->IsOpen());
    Frame::Run(3);
    EXPECT_EQ(Map()->Place(), (RolePlace{true, 6}));
    EXPECT_EQ(MiniGameModule->LevelIdCache, "6");
    EXPECT_TRUE(Info()->IsOpen());
    MiniGameModule->ContinueNextLevel();    // 7 is not open
    Frame::Run(3);
    EXPECT_EQ(Map()->Place(), (RolePlace{true, 6}));

    for (int i = 7; i <= 24; i++) record->UnlockMatchThreeLevel(Text(i));
    Map()->OnClickLevel(8);    // on another map: under clouds
    Frame::Run(4);
    EXPECT_EQ(Map()->Place(), (RolePlace{true, 9}));
    // Row 23 is place 24. The next row would be 24, which ContinueNextGame finds not open, so he
    // stays.
    Map()->OnClickLevel(23);
    Frame::Run(4);
    MiniGameModule->ContinueNextLevel();    // that was the last one
    EXPECT_FALSE(Map()->IsMoving());
}

/// Clouds close before the board: until then a second finger could choose another walk, or go home.
TEST_F(WalkMap, WhatBeginsIsWhatWasChosen) {
    // With a full team of grown animals the start isn't diverted to the window where animals are
    // chosen.
    for (auto* id : {"XiaoHu", "TanTan", "MuXu", "YuXue"}) {
        AnimalModule->UnlockAnimal(id);
        AnimalModule->GetAnimalData(id)->level = 30;
        record->AddMatchThreeAnimal(id);
    }
    Enter(1);
    Info()->ClickStartGame();
    // The panel goes at once, while the board is still to come. Going back twice in this gap must
    // neither leave the map nor forget the chosen walk.
    EXPECT_FALSE(Info()->entity->IsActiveInScene());
    for (int i = 0; i < 2; i++) ExpeditionLevelWindow::Instance()->OnBack();
    Frame::Run(3);
    EXPECT_TRUE(MatchThreeGameWindow::Instance()->IsOpen());
    EXPECT_EQ(MiniGameModule->LevelIdCache, "1");
    MatchThreeGameWindow::Instance()->Close(false);
    EXPECT_TRUE(Info()->entity->IsActiveInScene());

    for (int i = 7; i <= 9; i++) record->UnlockMatchThreeLevel(Text(i));
    Map()->OnClickLevel(7);
    Frame::Run(10);
    MiniGameModule->ContinueNextLevel();    // to another map. Before the clouds close he changes his mind
    // From row 7 he was to go on to row 8, with clouds on the way. Row 6 changes the goal, so
    // their callback finds another place and does nothing; the board must belong to "7".
    Map()->OnClickLevel(6);
    Info()->ClickStartGame();
    Frame::Run(5);
    EXPECT_TRUE(MatchThreeGameWindow::Instance()->IsOpen());
    EXPECT_EQ(MiniGameModule->LevelIdCache, "7");
    MatchThreeGameWindow::Instance()->Close(false);
}

TEST_F(WalkMap, NobodyWalksBehindTheBoard) {
    for (auto* id : {"XiaoHu", "TanTan", "MuXu", "YuXue"}) {
        AnimalModule->UnlockAnimal(id);
        record->AddMatchThreeAnimal(id);
        AnimalModule->GetAnimalData(id)->level = 30;
    }
    // A usual, a narrow and a wide screen, since the board and the strip may share the width
    // differently on each.
    for (auto size : {Vector2(1920, 1080), Vector2(1024, 768), Vector2(2560, 1080)}) {
        Screen::SetSize(int(size.x), int(size.y));
        Enter(1);
        Info()->ClickStartGame();
        Frame::Run(6);
        const auto board = MatchThreeGameWindow::Instance()->Asset()->Find("boardPlace")->rect->WorldRect();
        const float last = CameraModule->WorldToScreenPoint(Map()->units.Last()->Position()).x;
        // On a screen 1920 wide the last friend has to stand right of 480 and at least 57.6 pixels
        // left of the board.
        EXPECT_GT(last, size.x * 0.25f) << size.x;
        EXPECT_LT(last, board.x - size.x * 0.03f) << size.x;
        MatchThreeGameWindow::Instance()->Close(false);
        // Entering does nothing while a scene is kept, so all is closed before the next size is
        // tried.
        Visitor::Window->CloseAll(false);
        Frame::Run(1);
    }
}

/// At four in the morning somebody is on yesterday's walk.
TEST_F(WalkMap, ANewDayWaitsForTheBoard) {
    Enter(5);
    const auto passes = [&] { return record->dailyLevelDatas[0]->dailyPassTimes; };
    record->dailyLevelDatas[0]->dailyPassTimes = 0;
    // Turning on the light of the strip is enough to count as being at the board; no game has to
    // be played.
    Map()->SetIngameLightActive(true);
    PeriodicRefreshModule->PreRefreshMark(PeriodicID::RefreshDailyExpeditionLevel, {});
    Frame::Run(1);
    // The refresh is marked, yet the passes stay at 0 until the strip is out of view; then they
    // become 2.
    EXPECT_EQ(passes(), 0);
    record->CheckHighestScore("5", 77);    // he has lost, but never came so far
    Map()->SetIngameLightActive(false);
    // Read before another frame runs: the panel has to show the new record as soon as it comes
    // back.
    EXPECT_EQ(Info()->highestScore->CurrentText(), "77");
    Frame::Run(0.1f);
    EXPECT_EQ(passes(), 2);
}

TEST_F(WalkMap, ShowsWhatIsOpenAndWon) {
    ObjectStateModule->Mark("DailyLevel_0");
    Enter(3);
    struct {
        int place;
        string state, flag;
    } looks[] = {
        {0, "open", ""},
        {1, "open", ""},
        {2, "done", "flag"},
        {3, "stars", "flag_stars"},
        {6, "open", ""},
        {7, "locked", ""},
        {24, "locked", ""},
    };
    for (auto& [place, state, flag] : looks) {
        const auto& level = *Map()->levels[place];
        EXPECT_EQ(level.state->sprite->path, "scene/expedition_node_" + state) << place;
        // A hidden flag is compared as an empty text, so an empty entry in the table means that no
        // flag is shown.
        EXPECT_EQ(level.flag->entity->IsActive() ? level.flag->sprite->path : "", flag.empty() ? "" : "scene/expedition_" + flag)
            << place;
    }
    // The walker stands at 3. Its flag is made transparent but stays active, which is why the
    // table still expects one there.
    EXPECT_EQ(Map()->levels[3]->flag->color.a, 0) << "it makes way for the walker";
    EXPECT_EQ(Map()->levels[2]->flag->color.a, 1);
    EXPECT_TRUE(Map()->dailyLevels[0]->entity->IsActive());
    EXPECT_FALSE(Map()->dailyLevels[1]->entity->IsActive());
}

/// However far one draws or looks closer: there is always something to see.
TEST_F(WalkMap, HasNoEdge) {
    for (auto size : {Vector2(1920, 1080), Vector2(1024, 768), Vector2(2560, 1080)}) {
        Screen::SetSize(int(size.x), int(size.y));
        Enter(1);
        const auto map = Map();
        // An open panel widens the limit on the right, and the reach would then go beyond half the
        // map.
        map->CloseInfo();
        // Zoom takes its value off the depth, so -2000 asks for far more closeness than maxZ
        // allows and ends at the closest view.
        for (float zoom : {0.0f, -2000.0f})
            for (float way : {1.0f, -1.0f}) {
                map->Zoom(zoom);
                for (int i = 0; i < 40; i++) map->Drag(Vector2(600 * way, 200 * way));
                // Dragging to the right moves the focus to the left, hence the -way. Its distance
                // from the middle plus half the view is the farthest point in sight, which
                // sideways must be exactly the edge of the map.
                const Vector2 reach = Vector2(map->focus->localPosition - map->maps->localPosition) * -way +
                                      map->mapView->HalfView(map->maps->localPosition.z);
                EXPECT_NEAR(reach.x, map->mapSize.x / 2, 0.01f) << size.x << " " << zoom;
                EXPECT_LE(reach.y, map->mapSize.y / 2 + 0.01f) << size.x << " " << zoom;
            }
        EXPECT_NEAR(map->mapView->distance, 7.8f, 0.01f);
        Visitor::Window->CloseAll(false);
        Frame::Run(1);
    }
}

/// Who knows a walk by heart brings something home without a board. It is paid each time.
TEST_F(WalkMap, CollectsWithoutABoard) {
    Enter(3);
    EXPECT_FALSE(Info()->moppingUpBtnMask->IsActive());
    // The gift is drawn by weight, so the test counts all items together instead of looking for a
    // certain one.
    const auto owned = [&] {
        int all = 0;
        for (auto& [id, count] : BaseModule::ItemDiskData()->itemSaveData) all += count;
        return all;
    };
    // Whole plays, rounded down: 50 of vitality at 20 each would make 2 and leave 10, too little
    // for a third.
    const int before = owned(), plays = BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Expedition) /
                                        BuiltInGameModule->GetReduceVitality(BuiltInGameId::Expedition);
    for (int i = 0; i < plays; i++) Info()->ClickMoppingUp();
    const int after = owned();
    EXPECT_GE(after, before + plays);
    // One try more than can be paid for must bring nothing.
    Info()->ClickMoppingUp();    // nothing is left to eat
    EXPECT_EQ(owned(), after);
    EXPECT_LT(BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Expedition),
        BuiltInGameModule->GetReduceVitality(BuiltInGameId::Expedition));
    // Row 1 is the walk with two stars, which isn't noted as passed, so the mask is back.
    Map()->OnClickLevel(1);
    EXPECT_TRUE(Info()->moppingUpBtnMask->IsActive());
}

TEST(SceneMoveControl, BringsBackWhatHasPassed) {
    auto strip = New<Entity>("strip")->AddComponent<SceneMoveControl>();
    strip->edgL = New<Entity>("left");
    strip->edgR = New<Entity>("right");
    strip->edgL->localPosition.x = -10;
    strip->edgR->localPosition.x = 10;
    strip->childs = {New<Entity>("tree")};
    strip->speed = 4;
    // A whole second passes while isMoving is off, and the tree must not stir.
    Frame::Step(1);
    EXPECT_EQ(strip->childs[0]->localPosition.x, 0);
    strip->isMoving = true;
    // 4 a second for 2.4 seconds is 9.6, just short of the left edge at -10. Another quarter of a
    // second carries it across, and it has to turn up near the right edge.
    Frame::Run(2.4f);
    EXPECT_NEAR(strip->childs[0]->localPosition.x, -9.6f, 0.1f);
    Frame::Run(0.25f);
    EXPECT_GT(strip->childs[0]->localPosition.x, 9);
}
