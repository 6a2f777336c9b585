/*
 * Sets up one match-three walk with its camera, scene and windows, and plays it through pointer
 * input instead of calls to the round. The constructor starts the round and hands it to the game
 * window; At turns a board index into a world position, and Draw feeds that to the input frame by
 * frame. After a move, WaitUntilCalm lets the game run until the next one can be made. The public
 * round is the same object that the window plays, so a test can compare both.
 */
#pragma once
#include "Tests/MatchPlayers.h"
#include "config/minigames/ExpeditionCfg.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "graphics/VirtualCamera.h"
#include "input/Input.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeGameWindow.h"
#include "minigames/match/MatchThreeItem.h"
#include "minigames/match/MatchThreeStartGameDataPrefab.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "resources/Resources.h"
#include "ui/WindowManager.h"

/// The board of a walk without the town, and a finger on it.
struct MatchGround : ModuleControl {
    explicit MatchGround(const string& walk, List<MatchThreeGridType> board = {}, int stepCount = 0, int goal = 0) {
        Visitor::Window.Get();    // the interface is there
        Screen::SetSize(1920, 1080);
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
        camera->AddComponent<CameraBrain>();
        Instantiate(LoadTemplate("BuiltInGames/ExpeditionScene"));
        ExpeditionLevelWindow::Instance()->Show();
        for (auto* unit : {"XiaoHu", "TanTan", "MuXu", "MuDun"}) MiniGameModule->MiniGameDiskData()->AddMatchThreeAnimal(unit);
        MiniGameModule->LevelIdCache = walk;
        const auto row = ExpeditionLevelCfg::RowOf(walk);
        // The expected strength is shared among the four units in whole numbers: 410 gives 102
        // each, and the rest is dropped.
        const int worth = row->TeamAttExpectation / 4;
        round = New<MatchThreeRound>();
        // An empty board, or 0 for steps or goal, means the value from the walk's own row; a real
        // 0 can therefore not be asked for.
        round->Start(board.IsEmpty() ? row->GetDataPrefab()->GetStartGridDatas() : board, {worth, worth, worth, worth},
            stepCount ? stepCount : row->StepCount, goal ? goal : row->DemandIntegral, 7, row->TwoStarIntegral,
            row->ThreeStarIntegral);
        auto param = New<MatchThreeGameParam>();
        param->round = round;
        MatchThreeGameWindow::Instance()->Show(param);
        Frame::Run(2);
    }
    Ref<MatchThreeGameUIControl> Control() const { return MatchThreeGameWindow::Instance()->Control(); }
    Ref<MatchThreeItem> Item(MatchIndex index) const { return Control()->itemCreator->GetMatchThreeItem(index); }

    Vector2 At(MatchIndex index) const {
        // PlaceOf counts from the parent of the pieces, so the place has to go through that
        // parent's transform.
        return Vector2(Control()->itemCreator->itemParent->ToWorld(Vector3(MatchThreeItem::PlaceOf(index), 0)));
    }
    static void Point(InputKind kind, Vector2 place) {
        Input::Feed({.kind = kind, .pointer = 0, .position = place});
        // Each event gets a frame of its own, so the game sees press, moves and release one after
        // another.
        Frame::Step();
    }
    void Draw(Vector2 from, Vector2 to) const {
        Point(InputKind::PointerDown, from);
        // From x = 0 to x = 8 the finger is seen at 2, 4 and 8. With press and release a draw
        // takes five frames.
        for (float way : {0.25f, 0.5f, 1.0f}) Point(InputKind::PointerMove, Lerp(from, to, way));
        Point(InputKind::PointerUp, to);
    }
    void Tap(Vector2 place) const { Draw(place, place); }
    // A move whose two ends are one becomes a tap, just as MatchPlayer::Do uses the tool there.
    void Do(MatchPlayer::Move move) const { Draw(At(move.from), At(move.to)); }
    /// Until fingers may go on, or the walk is over and told.
    void WaitUntilCalm() const {
        // IsOpen is asked before Control. Reaching the limit of 3000 frames reports nothing, so a
        // test that depends on calm has to check it.
        for (int i = 0; i < 3000 && MatchThreeGameWindow::Instance()->IsOpen() && Control()->IsRuning() &&
                        Visitor::Window->IsTopWindow<MatchThreeGameWindow>();
            i++)
            Frame::Step();
    }
    Ref<MatchThreeRound> round;
};
