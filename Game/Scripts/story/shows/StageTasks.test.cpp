/*
 * Writes small behaviour trees as text, lets frames pass and reads the outcome from their
 * variables, from the modules or from the objects they moved. Several trees are sequences that
 * close with "set done": as a sequence goes on only after success, a filled variable proves that
 * the steps before it have ended well.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "behaviour/BehaviorTree.h"
#include "progress/ObjectStateModule.h"
#include "scene/DayNightModule.h"
#include "tweens/VokPlayTween.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/CheckActionList.h"

// Runs one frame before it returns, so the tree has started by then and tasks that end at once are
// through. Give it a holder if the text names objects with @, since those are looked for below the
// tree.
static Ref<BehaviorTree> Plant(const string& text, const Ref<Entity>& holder = New<Entity>("tree")) {
    auto asset = New<ExternalBehavior>();
    asset->name = "story";
    asset->Read(text);
    auto tree = holder->AddComponent<BehaviorTree>();
    tree->External(asset);
    Frame::Step();
    return tree;
}

TEST(StageTasks, SetTheHourAndThingsOfTheScene) {
    auto lamp = New<Entity>("lamp");
    auto known = lamp->AddComponent<IDObject>();
    known->id = "Lamp";
    // The task finds the lamp by this registration and its id, not by the name of the entity.
    ModuleControl::UnitModule->AddIdObject(known);
    // Nobody has the id "nothing", and the sequence still has to come through to its last step.
    auto tree = Plant("seq\n BDSetTimeH hTime=20 lockTime=1\n BDSetActiveByID objectId=Lamp isActive=0\n BDSetActiveByID "
                      "objectId=nothing isActive=1\n set done yes");
    EXPECT_EQ(tree->GetVariable<string>("done"), "yes");
    EXPECT_EQ(ModuleControl::DayNightModule->GetDayNightTimeH(), 20);
    EXPECT_TRUE(ModuleControl::DayNightModule->GetIsStop());
    EXPECT_FALSE(lamp->IsActive());
}

TEST(StageTasks, WaitForTheRestOfTheGame) {
    auto& states = ModuleControl::ObjectStateModule;
    auto tree =
        Plant("seq\n BDWaitingStateSwitch stateId=bridge stateIndex=2\n set done state\n BDWaitTaskListRunEnd\n set done all");
    // Index 1 is not the 2 that the tree waits for, so done stays empty.
    states->ChangeState("bridge", 1);
    Frame::Step();
    EXPECT_EQ(tree->GetVariable<string>("done"), "");
    CheckActionEnd end;
    // Joins the queue before the tree does and keeps its end for later. The tree's own action has
    // to stand behind it until end() is called.
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [&](CheckActionEnd given) { end = given; }});
    states->ChangeState("bridge", 2);
    Frame::Run(0.2f);
    // The first wait is over while the second is still held up, hence "state" and not "all".
    EXPECT_EQ(tree->GetVariable<string>("done"), "state");
    end();
    Frame::Run(0.2f);
    EXPECT_EQ(tree->GetVariable<string>("done"), "all");
}

TEST(StageTasks, ATweenThatIsSwitchedOffHoldsUpNothing) {
    // Sun has to be below the holder before the tree is planted, as @Sun is looked up there.
    auto holder = New<Entity>("tree"), sun = New<Entity>("Sun", holder);
    sun->AddComponent<VokPlayTween>();
    sun->SetActive(false);
    auto tree = Plant("seq\n BDPlayTween playTween=@Sun\n set done yes", holder);
    // Plant ran the first frame; this one gives the task time to notice that its tween is switched
    // off.
    Frame::Step();
    EXPECT_EQ(tree->GetVariable<string>("done"), "yes");
}

TEST(StageTasks, ATreeRunsAnotherAndTellsItWhatItKnows) {
    auto inner = New<ExternalBehavior>();
    inner->name = "inner";
    // Speed starts at 1 and Who empty, so other values can only have come from the outer tree. The
    // wait keeps it alive long enough to be looked at.
    inner->Read("var Speed int 1\nvar Who string\nseq\n wait 0.5\n log end");
    auto asset = New<ExternalBehavior>();
    asset->name = "outer";
    asset->Read("var Speed int 2\nvar Who string Fox\nseq\n BDRunExternalBehaviorTree overrideExternaBehaviorUrl=$Inner "
                "sharedVariableSet=Speed#3\n set done yes");
    auto tree = New<Entity>("tree")->AddComponent<BehaviorTree>();
    tree->External(asset);
    // Set before the first frame, because the task reads $Inner as soon as it starts.
    tree->SetVariable("Inner", inner);
    Frame::Step();
    auto running = FindAllInScene<BehaviorTree>().Find([](auto& one) { return one->External()->name == "inner_outer"; });
    ASSERT_TRUE(running);
    // The outer tree's own Speed is 2; the 3 from sharedVariableSet is set after it.
    EXPECT_EQ(running->GetVariable<int>("Speed"), 3);
    EXPECT_EQ(running->GetVariable<string>("Who"), "Fox");
    // Longer than the inner wait of 0.5: the inner tree ends, its reference tests false, and the
    // outer one goes on.
    Frame::Run(0.7f);
    EXPECT_FALSE(running);
    EXPECT_EQ(tree->GetVariable<string>("done"), "yes");
}

TEST(StageTasks, OneStandsSomewhereAroundAPoint) {
    auto fox = New<Entity>("fox")->AddComponent<SceneUnit>();
    auto well = New<Entity>("well");
    well->Position({10, 2, 20});
    auto point = well->AddComponent<ActionPoint>();
    point->id = "P_Well";
    ModuleControl::UnitModule->AddIdObject(point);
    auto tree = New<Entity>("tree")->AddComponent<BehaviorTree>();
    auto asset = New<ExternalBehavior>();
    asset->Read("var Target StaticObject\nSetToPointByRandomOffset moveType=Set pointId=P_Well randomOffset=1,0,1");
    tree->External(asset);
    // The type is written out because the tree declares Target as a StaticObject, while fox is a
    // SceneUnit.
    tree->SetVariable<Ref<StaticObject>>("Target", fox);
    Frame::Step();
    // An offset of 1,0,1 leaves the height alone, so y is exactly the well's 2, while x may lie
    // between 9 and 11 and z between 19 and 21.
    EXPECT_EQ(fox->Position().y, 2);
    EXPECT_LE(std::abs(fox->Position().x - 10), 1);
    EXPECT_LE(std::abs(fox->Position().z - 20), 1);
}
