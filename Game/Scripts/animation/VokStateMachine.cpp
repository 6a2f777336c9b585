/*
 * Moves a machine from state to state and guards the steps of each state. ChangeState leaves the
 * old state, records both and enters the new one, which takes part only if it is controllable and
 * not yet entered. A state reports its own end through FinishState, which changes nothing by
 * itself: listeners decide what comes next.
 */
#include "animation/VokStateMachine.h"
#include "units/SceneActionModule.h"

DESCRIBE(BaseVokState, BaseObject);
DESCRIBE(VokStateMachine, BaseObject, (stateParent), totalStates, firstStateIndex);

// ---- a state

void BaseVokState::Internal_Enter(const Ref<VokStateMachine>& machine, const Ref<StateProperty>& property) {
    if (!Controllable() || isEnter) return;
    stateMachine = machine;
    enterProperty = property;
    // Set before the handler, so that entering again from within it does nothing and an exit from
    // within it works.
    isEnter = true;
    OnEnterHandle();
    // Set after the handler: during the very first entry HasEntered() is still false, and a skip
    // at that moment is ignored.
    hasEntered = true;
}
void BaseVokState::Internal_Exit() {
    if (!Controllable() || !isEnter) return;
    isEnter = false;
    OnExitHandle();
}
void BaseVokState::FinishState() {
    // A state that was never entered has no machine, and its report goes nowhere.
    if (auto machine = CurrentStateMachine()) machine->FinishState(this);
}

// The parts get the machine and property of the whole. A part's own FinishState isn't passed on
// while the machine's current state is the whole.
void BaseVokState::DoStatesEnter(const List<Ref<BaseVokState>>& states) {
    // The loop runs over a list of its own, so a handler may change the original.
    for (auto& state : List(states))
        if (state) state->Internal_Enter(CurrentStateMachine(), enterProperty);
}
void BaseVokState::DoStatesExit(const List<Ref<BaseVokState>>& states) {
    for (auto& state : List(states))
        if (state) state->Internal_Exit();
}
void BaseVokState::DoStatesUpdate(const List<Ref<BaseVokState>>& states) {
    for (auto& state : List(states))
        if (state) state->Internal_Execute();
}
void BaseVokState::DoStatesFixedUpdate(const List<Ref<BaseVokState>>& states) {
    for (auto& state : List(states))
        if (state) state->Internal_FixedExcute();
}

// ---- the machine

void VokStateMachine::OnStart() {
    BaseObject::OnStart();
    // A state chosen before the start is kept.
    if (!currentState && firstStateIndex >= 0) ChangeState(firstStateIndex);
}
void VokStateMachine::OnEnable() {
    BaseObject::OnEnable();
    if (SceneActionModule)
        Listen(SceneActionModule->SceneActionEvent, SceneActionEventName::OnSkip, {this, &VokStateMachine::OnSkip});
}

void VokStateMachine::ChangeState(int index, bool justUnlock) {
    if (auto state = GetState(index)) ChangeState(state, justUnlock);
    else LogError("{0}找不到状态：{1}", Name(), index);
}
void VokStateMachine::ChangeState(const Ref<BaseVokState>& state, bool justUnlock) {
    if (!Enabled() || (currentState && currentState == state)) return;
    if (currentState) currentState->Internal_Exit();
    // Current before it is entered, so that a FinishState from within OnEnterHandle counts. Going
    // from state 0 to 1 makes LastIndex() 0.
    lastState = std::exchange(currentState, state);
    if (!state) return;
    auto property = New<StateProperty>();
    property->justUnlock = justUnlock;
    state->Internal_Enter(this, property);
    // Also raised when the new state declined to be entered; it is the current one all the same.
    OnStateChanged();
}
void VokStateMachine::Exit() {
    // lastState stays as it is here, but the next ChangeState overwrites it with null.
    if (currentState) currentState->Internal_Exit();
    currentState = nullptr;
}
void VokStateMachine::Excute() {
    // The local reference keeps the state alive if its handler changes the machine.
    if (auto state = currentState) state->Internal_Execute();
}
void VokStateMachine::FixedExcute() {
    if (auto state = currentState) state->Internal_FixedExcute();
}
void VokStateMachine::OnSkip() {
    const int count = totalStates.Count();
    // State 1 must have been entered at some time. With three states the jump goes to index 2.
    if (count >= 2 && totalStates[1] && totalStates[1]->HasEntered()) ChangeState(count - 1);
}
