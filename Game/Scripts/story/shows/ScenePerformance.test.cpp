/*
 * Plays shows through SceneActionModule in a loaded town, lets frames pass and checks what is left
 * behind: which callbacks were told, which house is hidden, who stands in the queue and whether
 * story mode is on. Where an end matters, the test hands in callbacks that append a word to a
 * local string, so the string shows the order of the ends and that none came twice. The seconds
 * given to Frame::Run decide at which moment a show is looked at or skipped.
 */
#include "story/shows/ScenePerformance.h"
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "behaviour/BehaviorTree.h"
#include "config/story/ScenePerformanceCfg.h"
#include "production/WishModule.h"
#include "story/dialogue/DialogueUI.h"
#include "story/dialogue/DialogueWindow.h"
#include "town/grid/CellObject.h"
#include "town/links/InteractiveUnits.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/PlayModule.h"
#include "units/SceneActionModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

namespace {
struct Shows : testing::Test, ModuleControl {
    Shows() { Town::Load(); }
    /// The one that runs now is skipped.
    static void Skip() {
        // ASSERT_TRUE leaves only this helper, not the test that called it: the test goes on,
        // marked as failed.
        ASSERT_TRUE(SceneActionModule->runningScenePerformance);
        SceneActionModule->runningScenePerformance->Skip();
    }
    // told is held by reference and has to outlive the show, while word is copied into the
    // callback. Since it appends, an end told twice would read "endend".
    static Action<> Note(string& told, const string& word) {
        return {nullptr, [&told, word] { told += word; }};
    }
};
}    // namespace

/// The second one ends at once, and with it story mode: the first still has something to say.
TEST_F(Shows, GoOnWhenAnotherOneEnds) {
    const HeardLog log{"场景中不存在建筑"};    // where he would play
    string told;
    auto param = New<ScenePerformanceParam>();
    param->sceneUnitId = "XiaoHu";
    SceneActionModule->PlayScenePerformance(ScenePerformanceId::WishlistEnds, param, Note(told, "first "));
    SceneActionModule->PlayScenePerformance(
        ScenePerformanceId::WishlistEnds, New<ScenePerformanceParam>(), Note(told, "second "));
    // Forty rounds of half a second make 20 seconds. No player is there to read on, so each round
    // sets a dialogue that is being read to its end.
    for (int i = 0; i < 40; ++i) {
        Frame::Run(0.5f);
        if (auto talk = DialogueWindow::Instance(); talk->IsReading()) talk->dialogueUI->SetDialogueToEnd();
    }
    EXPECT_EQ(told, "second first ");
}

TEST_F(Shows, AHouseMakesWayForWhoPlaysBehindIt) {
    const auto house = SceneBuildModule->GetCellObject("1001");
    ASSERT_TRUE(house);
    auto param = New<ScenePerformanceParam>();
    param->sceneUnitId = "XiaoHu";
    param->isResetPoint = true;
    // Seven units further along z than the house, so that the house stands before the actor.
    param->resetPoint = house->entity->Position() + Vector3(0, 0, 7);
    string told;
    SceneActionModule->PlayScenePerformance(ScenePerformanceId::WishlistEnds, param, Note(told, "end"));
    Frame::Run(0.3f);
    EXPECT_TRUE(house->IsHidden());
    // Only what is in the way may go: these are in the same town and have to stay visible.
    for (auto& flowers : SceneBuildModule->GetCellObjects("4101")) EXPECT_FALSE(flowers->IsHidden());
    // No frame runs between the skip and the checks, so the skip itself has to bring the house
    // back and tell the end.
    Skip();
    EXPECT_FALSE(house->IsHidden());
    EXPECT_EQ(told, "end");
}

TEST_F(Shows, WhoGotHisWishTriesItAtOnce) {
    const auto swing = SceneBuildModule->CreateDynamicCellObject("4501", "", {54, 33}, "", {});
    SceneBuildModule->CheckSave(swing);
    SceneBuildModule->AddSceneCellObject(swing);
    const auto friends = SceneBuildLinkModule->GetSceneBuildLinkObject<InteractiveUnits>(swing);
    ASSERT_TRUE(friends);
    // Twice, so that anything the first skip leaves undone would spoil the second round.
    for (int i = 0; i < 2; ++i) {
        auto param = New<ScenePerformanceParam>();
        param->sceneUnitId = "XiaoHu";
        param->notHideBuilding = {"4501"};
        string told;
        SceneActionModule->PlayScenePerformance(ScenePerformanceId::WishlistEnds, param, Note(told, "end"));
        Frame::Run(12);    // longer than one round on it
        EXPECT_TRUE(friends->CheckIsPlaying());
        Skip();    // in the middle
        EXPECT_FALSE(friends->CheckIsPlaying());
        EXPECT_FALSE(WishModule->IsInInteractMode);
        EXPECT_EQ(told, "end");
        Frame::Run(2);
    }
}

TEST_F(Shows, AGroupPlaysOneAfterTheOther) {
    const auto group = ScenePerformanceCfg::Instance()->GetData("AdventureTent");
    // He has no part in the group. His tree has to stand still while the shows play and run again
    // afterwards.
    const auto stroller = UnitModule
                              ->CreateSceneUnit("MuXu", GridSystem::Instance()->dynamicObjectParent,
                                  SceneBuildModule->GetCellObject("1001")->entity->Position(), true)
                              ->GetComponent<BehaviorTree>();
    for (const bool isDark : {true, false}) {
        group->PlayNeedBlackScreen = isDark;
        string told;
        // Both callbacks write to the same string, so a failure would show in it, too.
        SceneActionModule->PlayScenePerformance(group->Id, nullptr, Note(told, "end"), Note(told, "failed"));
        for (auto& member : group->PerformanceGroup) {
            Frame::Run(1.2f);
            EXPECT_TRUE(SceneActionModule->GetRunningPerformanceFromQueue(member)) << member;
            EXPECT_EQ(SceneActionModule->runningPerformanceQueue.Count(), 1);
            EXPECT_TRUE(PlayModule->IsPlayCGMode());
            EXPECT_FALSE(stroller->IsRunning());
            // The end belongs to the group as a whole: nothing is told while a member is still to
            // come.
            EXPECT_EQ(told, "");
            Skip();
        }
        Frame::Run(2);
        EXPECT_EQ(told, "end");
        EXPECT_FALSE(PlayModule->IsPlayCGMode());
        EXPECT_TRUE(stroller->IsRunning());
    }
    // The row comes from the config singleton, so the false of the last round would otherwise
    // reach the tests after this one.
    group->PlayNeedBlackScreen = true;
}

TEST_F(Shows, TheOneThatStillPlaysCanBeSkipped) {
    const auto begin = [] {
        auto param = New<ScenePerformanceParam>();
        param->sceneUnitId = "XiaoHu";
        SceneActionModule->PlayScenePerformance(ScenePerformanceId::WishlistEnds, param);
        Frame::Run(0.3f);
        return SceneActionModule->runningScenePerformance;
    };
    // Declarators are initialised from left to right, so the first show has had its 0.3 seconds
    // when the second begins.
    const auto first = begin(), second = begin();
    ASSERT_NE(first, second);
    Skip();
    // The skip met the second show, which was the running one; the first stays in the queue alone.
    EXPECT_EQ(SceneActionModule->runningPerformanceQueue, List{first});
}

TEST_F(Shows, NoneBeginsInTheMenu) {
    SceneActionModule->PlayScenePerformance("AdventureTent", nullptr);
    Frame::Run(0.2f);    // it grows dark
    SceneActionModule->OnPlayerLeft();
    // Together 2.2 seconds have passed since the show was asked for. The group test finds the
    // first member of the same row running after 1.2.
    Frame::Run(2);
    EXPECT_FALSE(SceneActionModule->runningScenePerformance);
}
