/*
 * Puts one figure under a director with a real BehaviorTree and tells by name which tree is
 * running. The fixture gives it a tree called "own" on the lowest track; the tests then fill
 * tracks or change what allows running, and ask Follows, which steps one frame before it looks. An
 * empty answer means that no tree runs, although one may well be loaded.
 */
#include "units/ai/AIDirectorTree.h"
#include "behaviour/BehaviorTree.h"
#include "units/PlayModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

namespace {
Ref<ExternalBehavior> Tree(const string& name) {
    auto tree = New<ExternalBehavior>();
    // The loop around a long wait keeps the tree from finishing, so an empty answer from Follows
    // means that it was stopped.
    tree->Read("loop\n wait 9");
    tree->name = name;
    return tree;
}
struct Director : testing::Test, ModuleControl {
    Director() {
        unit->sceneUnitId = "XiaoHu";
        tree->startWhenEnabled = false;
        // The tree must be loaded before the director is made: Init takes the owner's track from
        // it, and CheckIsCanRun returns early without one.
        tree->External(Tree("own"));
        unit->aiDirectorTree = director = New<AIDirectorTree>(unit, tree);
        director->CheckIsCanRun();
    }
    string Follows() {
        Frame::Step();
        return tree->IsRunning() ? tree->External()->name : "";
    }
    Ref<Entity> object = New<Entity>("friend");
    Ref<SceneUnit> unit = object->AddComponent<SceneUnit>();
    Ref<BehaviorTree> tree = object->AddComponent<BehaviorTree>();
    Ref<AIDirectorTree> director;
};
}    // namespace

TEST_F(Director, TheHighestTrackWins) {
    EXPECT_EQ(Follows(), "own");
    EXPECT_EQ(tree->GetVariable<Ref<StaticObject>>("Target"), unit);
    director->SetBehavior(TreeTrackIndex::TaskEventBehavior, Tree("task"));
    EXPECT_EQ(Follows(), "task");
    director->SetOverwriteBehavior(Tree("tap"));
    EXPECT_EQ(tree->External()->name, "task");    // counts from the next frame on
    // This extra frame lets the postponed UpdateBehavior happen before the name is read.
    Follows();
    EXPECT_EQ(Follows(), "tap");
    EXPECT_EQ(director->GetTreeTrackIndex(), TreeTrackIndex::OverwriteBehavior);
    // Track 5 is emptied beneath the winner on 10, so nothing changes yet. Once 10 is empty too,
    // the choice falls through to 0.
    director->SetBehavior(TreeTrackIndex::TaskEventBehavior, nullptr);
    EXPECT_EQ(Follows(), "tap");
    director->SetOverwriteBehavior(nullptr);
    Follows();
    EXPECT_EQ(Follows(), "own");
    EXPECT_EQ(director->GetTreeTrackIndex(), 0);
    EXPECT_EQ(tree->GetVariable<Ref<StaticObject>>("Target"), unit);
}

TEST_F(Director, NobodyStrollsThroughAStory) {
    PlayModule->SetStoryMode(true);
    director->CheckIsCanRun();
    EXPECT_EQ(Follows(), "");
    // The work tree is loaded while isRuning is false, so it waits. When the story ends it starts
    // without being set again.
    director->SetBehavior(TreeTrackIndex::WorkBehavior, Tree("work"));
    EXPECT_EQ(Follows(), "");
    PlayModule->SetStoryMode(false);
    director->CheckIsCanRun();
    EXPECT_EQ(Follows(), "work");

    director->SetStopAI(true);
    EXPECT_EQ(Follows(), "");
    const List<string> nobody;
    UnitModule->SetUnlockUnitActive(&nobody, "1001");
    // The stop flag is lifted here, so what still holds the tree back is the unlock check alone.
    director->SetStopAI(false);
    EXPECT_EQ(Follows(), "");    // somebody is just being introduced
    UnitModule->SetUnlockUnitActive(nullptr, "");
    director->CheckIsCanRun();
    EXPECT_EQ(Follows(), "work");
}

TEST_F(Director, WhoWasHiddenGoesOnWithHisLife) {
    Follows();
    // The second round shows that hiding and showing again leaves the director able to do both
    // once more.
    for (int i = 0; i < 2; ++i) {
        object->SetActive(false);
        EXPECT_EQ(Follows(), "");
        object->SetActive(true);
        EXPECT_EQ(Follows(), "own");
    }
}

TEST_F(Director, WhomThePlayerReadsAboutStays) {
    unit->ProhibitInteraction(true);    // he greets somebody
    // He is selected while interaction is prohibited. Recovering from that must not set him
    // walking, since the selection still holds.
    UnitModule->SelectSceneUnit(unit);
    unit->RecoverInteraction(false);
    EXPECT_EQ(Follows(), "");
    UnitModule->ClearSelectedSceneUnit();
    EXPECT_EQ(Follows(), "own");
}

TEST_F(Director, RemembersWords) {
    director->SetMark("mood", "merry");
    EXPECT_EQ(director->GetMark("mood"), "merry");
    director->RemoveMark("mood");
    EXPECT_FALSE(director->HasMark("mood"));
    EXPECT_EQ(director->GetMark("mood"), "");
}
