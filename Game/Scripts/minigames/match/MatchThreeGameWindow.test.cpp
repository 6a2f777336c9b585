/*
 * Plays the board with simulated fingers and compares what is seen with what the round holds.
 * MatchGround opens a walk, and its taps and draws go through the same input as a player's. Since
 * the round runs ahead of the screen, a test first waits until the board is calm and then calls
 * ExpectWhatTheRoundSays. Supplies and scores can be asked at once. Tests that play several walks
 * begin a fresh game after each, so nothing is carried over.
 */
#include "minigames/match/MatchThreeGameWindow.h"
#include "Tests/MatchGround.h"
#include "Tests/Shots.h"
#include "items/ItemModule.h"
#include "minigames/match/ArcText.h"
#include "minigames/match/MatchThreeEffectPool.h"
#include "minigames/match/MatchThreeGameEndWindow.h"
#include "minigames/match/MatchThreeGameInfo.h"
#include "minigames/match/MatchThreeGameSettingWindows.h"
#include "minigames/match/MatchThreeToolItemUI.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"

namespace {

// Call it only on a calm board: positions are compared exactly, and a piece stands exactly on its
// place only once it has landed.
void ExpectWhatTheRoundSays(const MatchGround& ground) {
    int pieces = 0;
    for (auto& piece : ground.round->GetDataToList()) {
        if (!piece.id) continue;
        pieces++;
        const auto item = ground.Control()->itemCreator->itemDic.Get(piece.id);
        // A failed assertion leaves this helper only; the test that called it goes on.
        ASSERT_TRUE(item && item->entity->IsActiveInScene());
        EXPECT_EQ(item->index, piece.index);
        EXPECT_EQ(item->gridType, piece.gridType);
        EXPECT_EQ(Vector2(item->entity->localPosition), MatchThreeItem::PlaceOf(piece.index));
    }
    // The loop finds pieces that are missing on the screen. The count finds those that stayed
    // there after the round had dropped them.
    EXPECT_EQ(ground.Control()->itemCreator->itemDic.Count(), pieces);
}

}    // namespace

TEST(MatchBoard, AFingerPlaysWholeWalks) {
    for (auto* walk : {"1", "12", "24"}) {
        MatchGround ground(walk);
        MatchPlayer player{.isSensible = true};
        bool isFast = false;
        while (!ground.round->GameEnd()) {
            ground.Do(player.Next(*ground.round));
            if (ground.round->GameEnd())
                EXPECT_EQ(ModuleControl::MiniGameModule->GetHighestScore(walk),
                    ground.round->CurrentScore());    // kept before it is seen
            // Only a walk that is won offers to speed up. After a lost one the tip never shows,
            // and the loop ends when the end window opens.
            while (ground.round->GameEnd() && !isFast && MatchThreeGameWindow::Instance()->IsOpen() &&
                   !Visitor::Window->IsOpened<MatchThreeGameEndWindow>()) {
                Frame::Step();
                if (!ground.Control()->SpeedUpTip->IsActiveInScene()) continue;
                ground.Tap(Vector2(ground.Control()->SpeedUpTip->Position()));
                // The tap counts only if time really runs three times as fast; otherwise the loop
                // taps again.
                isFast = Frame::timeScale == 3;
            }
            ground.WaitUntilCalm();
            if (!ground.round->GameEnd()) ExpectWhatTheRoundSays(ground);
        }
        EXPECT_TRUE(Visitor::Window->IsOpened<MatchThreeGameEndWindow>()) << walk;
        // The time scale is shared by the whole game, so it must be 1 again once the end window is
        // there.
        EXPECT_EQ(Frame::timeScale, 1);
        EXPECT_EQ(isFast, ground.round->GameSuccess());
        ExpectWhatTheRoundSays(ground);
        // The labels get a second to arrive at their last numbers.
        Frame::Run(1);
        EXPECT_EQ(ground.Control()->gameInfo->remainingStepLabel->CurrentText(), Text(ground.round->RemainingStep()));
        // The signs around the number belong to the label's markup. They keep a score of 50 from
        // being found within 150.
        EXPECT_TRUE(Contains(
            ground.Control()->gameInfo->currentScoreLabel->CurrentText(), ">" + Text(ground.round->CurrentScore()) + "<"));
        Core::BeginFreshGame();
    }
}

TEST(MatchBoard, AChainOfFourIsASmallFeast) {
    // Counts the beats in which something was removed for points. Beats in which pieces only fall
    // or appear are no links.
    const auto links = [](const MatchThreeRound& round) {
        return round.steps.Where([](auto& step) {
            return step.removed.Any([](auto& piece) { return piece.score > 0; });
        }).Count();
    };
    MatchGround ground("4", {}, 100, 1000000);
    // An empty name asks for any effect that is still active.
    const auto flying = [&](const string& name) {
        return ground.Control()->effectPool->effectParent->Children().Any(
            [&](auto& effect) { return effect->IsActive() && (name.empty() || effect->name == name); });
    };
    // Goes on until both kinds have been seen twice, so one of them may well come more often.
    for (int feasts = 0, others = 0; feasts < 2 || others < 2;) {
        List<MatchPlayer::Move> swaps, tools;
        MatchPlayer::FindMoves(*ground.round, swaps, tools);
        // The swap is played on a copy first. That tells how long the chain will be before the
        // board shows any of it.
        const auto ahead = New<MatchThreeRound>(*ground.round);
        MatchPlayer::Do(*ahead, swaps[0]);
        const bool isFeast = links(*ahead) >= 4;
        ground.Do(swaps[0]);
        bool isSeen = false;
        while (ground.Control()->IsRuning()) {
            Frame::Step();
            // The picture is taken 0.2 seconds into the feast. The next line asks again, so the
            // effect has to last longer than that.
            if (!isSeen && flying("feastEffect")) Frame::Run(0.2f), Shots::Keep("feast");
            isSeen |= flying("feastEffect");
        }
        // It holds both ways: four links must show the feast, and three must not.
        EXPECT_EQ(isSeen, isFeast) << links(*ahead);
        ExpectWhatTheRoundSays(ground);
        Frame::Run(0.6f);
        EXPECT_FALSE(flying({}));    // the board is calm
        Shots::Keep("calm");
        ++(isFeast ? feasts : others);
    }
}

TEST(MatchBoard, WhatFingersDo) {
    // Row 4 lacks one, who stands above his place; there is ice at 0,0 and a bomb at 8,8
    string signs(CalmBoard);
    // A place is ten times the row plus the column, so 32 is row 3, column 2. That 1 stands above
    // the 3 at 42, between the 1s at 41 and 43: swapping 32 with 42 makes a line of three.
    for (auto [place, sign] : {std::pair(41, '1'), {42, '3'}, {43, '1'}, {44, '2'}, {32, '1'}, {0, '5'}, {88, 'V'}})
        signs[size_t(place)] = sign;
    MatchGround ground("1", BoardOf(signs), 20, 1000000);
    const auto control = ground.Control();
    const auto isChosen = [&](MatchIndex index) { return ground.Item(index)->Select->IsActive(); };
    const auto supplies = [&] { return ground.round->RemainingStep(); };

    // Pressing alone chooses the piece, even if the draw is too short to move it.
    ground.Draw(ground.At({3, 2}), ground.At({3, 2}) + Vector2(0, -19));    // not far enough
    EXPECT_TRUE(isChosen({3, 2}));
    ground.Tap(ground.At({6, 6}));    // no neighbour: it is chosen in its place
    EXPECT_TRUE(!isChosen({3, 2}) && isChosen({6, 6}));
    ground.Tap(ground.At({0, 0}));    // ice
    EXPECT_FALSE(isChosen({6, 6}) || isChosen({0, 0}));
    ground.Do({{0, 1}, {0, 0}});    // nobody moves it
    EXPECT_FALSE(control->IsRuning());

    // The board is busy though nothing is won: the pieces swing over and return, and the supplies
    // stay at 20.
    ground.Do({{6, 6}, {6, 7}});    // no line: there and back, for nothing
    EXPECT_TRUE(control->IsRuning());
    ground.WaitUntilCalm();
    EXPECT_EQ(supplies(), 20);
    ExpectWhatTheRoundSays(ground);

    // The second finger takes the press over from the first. When the first one then moves, it
    // must not drag the piece under the second.
    for (auto [finger, index] : {std::pair(0, MatchIndex{2, 2}), {1, MatchIndex{6, 6}}})
        Input::Feed({.kind = InputKind::PointerDown, .pointer = finger, .position = ground.At(index)});
    ground.Point(InputKind::PointerMove, ground.At({3, 2}));    // a finger that rests there moves nobody else's piece
    EXPECT_FALSE(control->IsRuning());
    ground.Point(InputKind::PointerUp, ground.At({3, 2}));
    Input::Feed({.kind = InputKind::PointerUp, .pointer = 1, .position = ground.At({6, 6})});
    Frame::Step();
    // A tap on the ice clears the choice that the two fingers left behind.
    ground.Tap(ground.At({0, 0}));

    ground.Tap(ground.At({3, 2}));
    ground.Tap(ground.At({4, 2}));    // two taps are a swap
    // The supply is gone at once, before the pieces have moved.
    EXPECT_EQ(supplies(), 19);
    ground.Do({{6, 6}, {6, 7}});    // too early
    ground.Tap({88, 992});          // the pause, too
    EXPECT_TRUE(Visitor::Window->IsTopWindow<MatchThreeGameWindow>());
    ground.WaitUntilCalm();
    EXPECT_EQ(supplies(), 19);
    ExpectWhatTheRoundSays(ground);

    // It is looked up by its type, since pieces may have fallen meanwhile. One tap sets it off and
    // costs a supply like a swap.
    const auto bomb =
        ground.round->GetDataToList().Find([](auto& piece) { return piece.gridType == MatchGrid::ToolVerticalBomb; });
    ground.Tap(ground.At(bomb.index));
    EXPECT_EQ(supplies(), 18);
    ground.WaitUntilCalm();
    ExpectWhatTheRoundSays(ground);
}

TEST(MatchBoard, ToolsAreTakenInHand) {
    for (auto* id : {"1", "2", "3"}) ModuleControl::MiniGameModule->MiniGameDiskData()->UnlockMatchThreeLevel(id);
    string signs(CalmBoard);
    signs[88] = '7';
    MatchGround ground("1", BoardOf(signs), 20, 1000000);
    // This leaves two hammers, no cross bomb and one pair of gloves.
    for (auto& [id, used] : Dictionary<string, int>{{ItemId::Hammer, 8}, {ItemId::CrossBomb, 10}, {ItemId::Gloves, 9}})
        ModuleControl::ItemModule->RemoveItem(id, used);    // of the ten that lie ready
    const auto control = ground.Control();
    const auto tools = control->toolItemSelectUI->GetListAT();
    const auto take = [&](int which) { ground.Tap(Vector2(tools[which]->entity->Position())); };
    const auto count = [](const string& id) { return ModuleControl::ItemModule->GetItemCount(id); };

    take(0);
    EXPECT_TRUE(control->usingToolMask->IsActive());
    ground.Tap(ground.At({8, 8}));    // a rock: the hammer stays in the hand
    EXPECT_TRUE(control->usingToolMask->IsActive());
    ground.Tap(ground.At({4, 4}));
    EXPECT_FALSE(control->usingToolMask->IsActive());
    ground.WaitUntilCalm();
    // The rock cost nothing; only the hit at 4, 4 took one of the two hammers.
    EXPECT_EQ(count(ItemId::Hammer), 1);
    take(0);
    // Drawing while the hammer is in hand puts it away and swaps nothing, so the count stays.
    ground.Do({{4, 4}, {4, 5}});    // who draws has changed his mind
    EXPECT_FALSE(control->usingToolMask->IsActive() || control->IsRuning());
    EXPECT_EQ(count(ItemId::Hammer), 1);

    take(1);    // there is none
    EXPECT_FALSE(control->usingToolMask->IsActive());
    EXPECT_TRUE(tools[1]->unUseable->IsActive());

    take(2);
    ground.Do({{8, 0}, {8, 1}});    // no line: gloves need none
    ground.WaitUntilCalm();
    EXPECT_EQ(count(ItemId::Gloves), 0);
    EXPECT_TRUE(tools[2]->unUseable->IsActive());
    EXPECT_EQ(ground.round->RemainingStep(), 20);    // none of it costs supplies
    ExpectWhatTheRoundSays(ground);
}

TEST(MatchBoard, HoweverItCloses) {
    struct Case {
        string what;
        std::function<void()> close;
    };
    for (auto& [what, close] : std::vector<Case>{{"the window closes", [] { MatchThreeGameWindow::Instance()->Close(); }},
             {"he is thrown out", [] { Visitor::Window->CloseAll(false); }}}) {
        MatchGround ground("1", CalmBoardWith({{{4, 4}, 'L'}}), 12, 100);
        EXPECT_EQ(ModuleControl::AudioModule->audioId_Bgm, BGMId::BGM_MatchThreeGame);
        ground.Tap(ground.At({4, 4}));
        // The limit of 500 frames keeps the test from hanging if the tip never comes.
        for (int i = 0; i < 500 && !ground.Control()->SpeedUpTip->IsActiveInScene(); i++) Frame::Step();
        ground.Control()->OnSpeedUp();
        EXPECT_EQ(Frame::timeScale, 3) << what;
        close();
        Frame::Run(0.2f);
        // Speed and music outlive the window unless it puts them back, so both ways of closing are
        // tried while time runs at 3.
        EXPECT_EQ(Frame::timeScale, 1) << what;
        EXPECT_NE(ModuleControl::AudioModule->audioId_Bgm, BGMId::BGM_MatchThreeGame) << what;
        Core::BeginFreshGame();
    }
}

TEST(MatchBoard, LettersStandOnAnArc) {
    auto text = New<Entity>("text")->AddComponent<SdfText>();
    text->text = "一二 三";
    text->Rectangle()->Size({400, 100});
    text->AddComponent<ArcText>();
    // The second frame shows that letters already bent are not bent once more.
    for (int frame = 0; frame < 2; frame++) {
        Frame::Step();
        // Each letter has four corners; the middle lies halfway between two opposite ones. The
        // space has no corners here, so letter 2 is the last sign.
        const auto middle = [&](int letter) {
            return (text->Vertices()[size_t(letter * 4)].position + text->Vertices()[size_t(letter * 4 + 2)].position) / 2.0f;
        };
        // Half the width of 400 is the radius, 200. The three letters stand at 0, 90 and 180
        // degrees, the first on the right.
        EXPECT_LT(glm::distance(middle(0), Vector2(200, 0)), 0.1f);
        EXPECT_LT(glm::distance(middle(1), Vector2(0, 200)), 0.1f);
        EXPECT_LT(glm::distance(middle(2), Vector2(-200, 0)), 0.1f);
    }
}

TEST(MatchBoard, EscapeIsThePause) {
    MatchGround ground("1");
    const auto escape = [] { Visitor::Window->TopWindow()->Internal_Back(); };
    // The first two cells of a hint are the piece that moves and where it goes.
    ground.Do({ground.round->Hint()[0], ground.round->Hint()[1]});
    escape();    // while pieces fall nothing does
    EXPECT_TRUE(Visitor::Window->IsTopWindow<MatchThreeGameWindow>());
    ground.WaitUntilCalm();
    escape();
    EXPECT_TRUE(Visitor::Window->IsTopWindow<MatchThreeGameSettingWindows>());
    EXPECT_TRUE(MatchThreeGameWindow::Instance()->IsOpen());
}
