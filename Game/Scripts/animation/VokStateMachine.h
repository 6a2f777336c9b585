/*
 * Defines states with overridable handlers and the machine that runs one of them at a time. Update
 * and FixedUpdate pass through the machine to the current state, whose Internal_ methods check
 * Controllable() before they call a handler. Classes derived from BaseVokState override the
 * handlers and leave the Internal_ methods to the machine or to an enclosing state, since those
 * keep the entry flags right.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct VokStateMachine;

// Made anew by each ChangeState that has a state to enter, and handed to it.
struct StateProperty : Object {
    bool justUnlock = false;
};

/// What something in the scene does for a while. The machine enters it, updates it and leaves it.
struct BaseVokState : BaseObject {
    virtual void OnEnterHandle() {}
    virtual void OnUpdateHandle() {}
    virtual void OnFixedUpdateHandle() {}
    virtual void OnExitHandle() {}
    virtual bool Controllable() const { return Enabled() && entity->IsActive(); }    // otherwise it takes no step
    virtual bool HasAction() const { return true; }

    void Internal_Enter(const Ref<VokStateMachine>& machine, const Ref<StateProperty>& property);
    // Asks for Controllable() but not for isEnter: a current state that was inactive when chosen
    // is updated once it becomes active, without having been entered.
    void Internal_Execute() {
        if (Controllable()) OnUpdateHandle();
    }
    void Internal_FixedExcute() {
        if (Controllable()) OnFixedUpdateHandle();
    }
    void Internal_Exit();
    void FinishState();
    bool IsEnter() const { return isEnter; }
    bool HasEntered() const { return hasEntered; }    // ever
    Ref<StateProperty> EnterProperty() const { return enterProperty; }
    // Null before the first entry, and after the machine is gone.
    Ref<VokStateMachine> CurrentStateMachine() const { return stateMachine.Lock(); }

protected:
    // For states made of others
    void DoStatesEnter(const List<Ref<BaseVokState>>& states);
    static void DoStatesExit(const List<Ref<BaseVokState>>& states);
    static void DoStatesUpdate(const List<Ref<BaseVokState>>& states);
    static void DoStatesFixedUpdate(const List<Ref<BaseVokState>>& states);
private:
    bool isEnter = false, hasEntered = false;
    // Weak, because the machine holds its states in totalStates and a strong reference back would
    // keep both alive for good.
    Weak<VokStateMachine> stateMachine;
    Ref<StateProperty> enterProperty;
};

/// Is in one of its states at a time.
struct VokStateMachine : BaseObject, ModuleControl {
    void OnStart() override;
    void OnEnable() override;
    void Update() override { Excute(); }
    void FixedUpdate() override { FixedExcute(); }

    void ChangeState(int index, bool justUnlock = false);
    // A null state leaves the machine with none and raises no OnStateChanged.
    void ChangeState(const Ref<BaseVokState>& state, bool justUnlock);
    Ref<BaseVokState> GetState(int index) const {
        // Null for an index out of range, and also for an empty slot.
        return index >= 0 && index < totalStates.Count() ? totalStates[index] : nullptr;
    }
    // Unlike OnStart this doesn't check for an index below 0, which ChangeState logs as not found.
    void SetToFirstState() { ChangeState(firstStateIndex); }
    void Exit();
    void FinishState(const Ref<BaseVokState>& state) {
        // A late report from a state that has been left is dropped. The index is -1 if the current
        // state isn't in totalStates.
        if (EqualsCurrentState(state)) OnStateFinished(CurrentIndex());
    }
    int CurrentIndex() const { return IndexOf(currentState); }
    int LastIndex() const { return IndexOf(lastState); }
    Ref<BaseVokState> CurrentState() const { return currentState; }
    Ref<BaseVokState> LastState() const { return lastState; }
    bool EqualsCurrentState(const Ref<BaseVokState>& state) const { return currentState && currentState == state; }
    void Excute();
    void FixedExcute();
    void OnSkip();    // the player skips a performance: it goes to the end

    Ref<Entity> stateParent;
    List<Ref<BaseVokState>> totalStates;
    int firstStateIndex = 0;    // below 0: none
    Action<> OnStateChanged;
    Action<int> OnStateFinished;
private:
    // Null is answered here, as a search could otherwise find an empty slot in totalStates.
    int IndexOf(const Ref<BaseVokState>& state) const { return state ? totalStates.IndexOf(state) : -1; }
    Ref<BaseVokState> currentState, lastState;
};
