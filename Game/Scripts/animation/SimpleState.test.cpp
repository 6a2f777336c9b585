/*
 * Runs one state with a lazy figure action and a trigger action through a state machine, and steps
 * time to see one-shot and idle take turns and the circle stop after exit.
 */
#include "animation/SimpleState.h"
#include "animation/SpineAnimControl.h"
#include "figures/SkeletonAnimation.h"

TEST(SimpleState, DoesAllItsActions) {
    auto scene = New<Entity>("lamp");
    auto machine = scene->AddComponent<VokStateMachine>();
    auto state = New<Entity>("burning", scene)->AddComponent<SimpleState>();
    auto figure = New<Entity>("figure", scene)->AddComponent<SkeletonAnimation>();
    figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    figure->Initialize();
    auto idle = state->AddComponent<LazyAnimAction>();
    idle->skAnim = figure;
    idle->idleAnims = {"normal_idle"};
    idle->lazyAnims = {"act_greet"};
    // Equal bounds turn the random wait into exactly 2 s, which makes the times below predictable.
    idle->randomTimeMin = idle->randomTimeMax = 2;
    auto trigger = state->AddComponent<TriggerAction>();
    int exits = 0;
    trigger->exitEvent.listeners += {nullptr, [&] { ++exits; }};
    // The empty entry checks that a state gets past a missing action.
    state->actions = {idle, nullptr, trigger};
    machine->firstStateIndex = -1;
    machine->totalStates = {state};

    machine->ChangeState(0);
    const auto now = [&] { return figure->state->Current(0) ? figure->state->Current(0)->animation->name : string(); };
    EXPECT_EQ(now(), "act_greet");
    Frame::Run(2);    // 1.6 s long
    EXPECT_EQ(now(), "normal_idle");
    // The wait began at about 1.6 s and ends at about 3.6 s, so at 4 s the greeting is on again.
    Frame::Run(2);
    EXPECT_EQ(now(), "act_greet");
    machine->Exit();
    EXPECT_EQ(exits, 1);
    // The greeting ends at about 5.2 s. A wait started then would be over at 7.2 s, well within
    // this run to 9 s.
    Frame::Run(5);
    EXPECT_EQ(now(), "normal_idle");    // what has begun ends, and nothing follows
}
