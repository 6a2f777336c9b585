#pragma once
#include "units/UnitModule.h"

struct VokStateMachine;

/// Something in the scene that looks as the state of its id says.
struct BaseStateObject : IDObject {
    void OnStart() override;
    void OnDestroy() override;
    virtual void OnChangeStateIndexChange(int stateIndex) {}
    void ChangeStateIndex(int stateIndex) { OnChangeStateIndexChange(stateIndex); }
    void UpdateState();
private:
    void OnChangedState(string changedId, int stateIndex) {
        if (changedId == id) OnChangeStateIndexChange(stateIndex);
    }
};

/// Its machine is in the state that was saved, and what the machine changes is saved.
struct StateObject : BaseStateObject {
    void OnAwake() override;
    void OnDestroy() override;
    void OnChangeStateIndexChange(int stateIndex) override;
    string PrefixName() const override { return "StateObject"; }
    int GetDataStateIndex() const;
    Ref<VokStateMachine> stateMachine;
private:
    void OnStateChanged();
};

/// Something that waits until its id is unlocked.
struct BaseStateLock : IDObject {
    void OnStart() override;
    void OnDestroy() override;
    virtual void OnUpdateState() {}
    void UpdateState() { OnUpdateState(); }
    void ChangeUnlock() { OnUpdateState(); }
private:
    void OnChangedUnlock(string changedId, bool) {
        if (changedId == id) OnUpdateState();
    }
};

/// Shows its child once its id is unlocked.
struct LockObject : IDObject {
    void OnEnable() override;
    void UpdateIsUnlock();
    void OnChangedStateHandle(string changedId, bool) {
        if (changedId == id) UpdateIsUnlock();
    }
    Ref<Entity> child;
};

/// What only developers see.
struct DebugInfoUI : BaseStateLock {
    void OnUpdateState() override;
    Ref<Entity> child;
};
