/*
 * Runs a machine of three states and checks the order in which they are entered, updated and left,
 * as well as skipping and the trigger that drives it. The states write their steps into one shared
 * string, which each test takes and empties between its steps. The fixture clears it first, so
 * that no test sees what another has left.
 */
#include "animation/VokStateMachine.h"
#include "Tests/HeardLog.h"
#include "animation/StateTriggers.h"
#include "units/SceneActionModule.h"

namespace {
string story;    // what the states did
struct Mood : BaseVokState {
    void OnEnterHandle() override { story += "+" + Name(); }
    void OnExitHandle() override { story += "-" + Name(); }
    void OnUpdateHandle() override {
        // Off by default, so that frames leave no dots in the text of the other checks.
        if (updates) story += ".";
    }
    bool updates = false;
};
DESCRIBE(Mood, BaseVokState);

struct Moods {
    Moods() {
        story.clear();
        machine = New<Entity>("machine")->AddComponent<VokStateMachine>();
        for (auto name : {"a", "b", "c"}) machine->totalStates.Add(New<Entity>(name)->AddComponent<Mood>());
        // The handler points to this object, so a Moods must stay where it was made.
        machine->OnStateChanged += {nullptr, [this] { ++changes; }};
        // Lets the machine start and enter "a", which writes "+a" and makes changes 1.
        Frame::Step(0);
    }
    string Take() { return std::exchange(story, {}); }
    Ref<VokStateMachine> machine;
    int changes = 0;
};
}    // namespace

TEST(VokStateMachine, IsInOneStateAtATime) {
    Moods moods;
    auto& machine = *moods.machine;
    EXPECT_EQ(moods.Take(), "+a");
    // Already in state 0: no "-a+a" appears.
    machine.ChangeState(0);
    machine.ChangeState(1);
    EXPECT_EQ(moods.Take(), "-a+b");
    EXPECT_EQ(machine.LastIndex(), 0);
    machine.ChangeState(nullptr, false);
    EXPECT_EQ(moods.Take(), "-b");
    EXPECT_EQ(machine.CurrentIndex(), -1);
    // One for "a" at the start and one for "b".
    EXPECT_EQ(moods.changes, 2);    // "nothing" is no state

    machine.totalStates[2]->entity->SetActive(false);
    machine.ChangeState(2, true);
    EXPECT_EQ(moods.Take(), "");    // it becomes the current one without being entered
    Cast<Mood>(machine.totalStates[2])->updates = true;
    machine.totalStates[2]->entity->SetActive(true);
    Frame::Step(0);
    // Just a dot: the state is updated now that it is active, but there is no late "+c".
    EXPECT_EQ(moods.Take(), ".");

    HeardLog log{"machine找不到状态：3"};
    machine.ChangeState(3);
    machine.Enabled(false);
    machine.ChangeState(0);
    // Neither the unknown index 3 nor the disabled machine has moved it from 2.
    EXPECT_EQ(machine.CurrentIndex(), 2);
}

TEST(VokStateMachine, ASkippedShowGoesToItsEnd) {
    Moods moods;
    const auto skip = [] { ModuleControl::SceneActionModule->SceneActionEvent->PostEvent(SceneActionEventName::OnSkip); };
    skip();
    // Only state 0 has been entered so far, and a skip needs state 1 to have been.
    EXPECT_EQ(moods.machine->CurrentIndex(), 0);    // it has not begun
    moods.machine->ChangeState(1);
    skip();
    EXPECT_EQ(moods.machine->CurrentIndex(), 2);
}

TEST(VokStateMachine, ATriggerEntersAStateAgainAndHearsItsEndOnce) {
    Moods moods;
    auto trigger = New<Entity>("trigger")->AddComponent<ChangeStateTrigger>();
    trigger->stateMachine = moods.machine;
    trigger->newIndex = 1;
    trigger->forceEnter = trigger->multiTurnOn = true;
    int ends = 0;
    trigger->onStateFinish += {nullptr, [&] { ++ends; }};
    trigger->TurnOn();
    trigger->TurnOn();
    // "+a" comes from the start, "-a+b" from the first turn-on and "-b+b" from the second, which
    // forceEnter makes leave and enter the same state.
    EXPECT_EQ(moods.Take(), "+a-a+b-b+b");
    // The forced exit emptied the current state before the change, so there was none to remember.
    EXPECT_FALSE(moods.machine->LastState());
    moods.machine->totalStates[0]->FinishState();    // that one is over
    moods.machine->totalStates[1]->FinishState();
    // Two turn-ons, yet one call: the trigger subscribed once.
    EXPECT_EQ(ends, 1);
    trigger->TurnOff();
    moods.machine->totalStates[1]->FinishState();
    // Turned off, it no longer listens.
    EXPECT_EQ(ends, 1);
}
