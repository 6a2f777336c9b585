#pragma once
#include "units/UnitModule.h"

/// Something in the scene that looks as the state of its id says.
struct BaseStateObject : IDObject {
    void OnStart() override;
    void OnDestroy() override;
    virtual void OnChangeStateIndexChange(int stateIndex) {}
    void ChangeStateIndex(int stateIndex) { OnChangeStateIndexChange(stateIndex); }
    void UpdateState();
private:
    void OnChangedState(string changedId, int stateIndex) { if (changedId == id) OnChangeStateIndexChange(stateIndex); }
};

/// Something that waits until its id is unlocked.
struct BaseStateLock : IDObject {
    void OnStart() override;
    void OnDestroy() override;
    virtual void OnUpdateState() {}
    void UpdateState() { OnUpdateState(); }
    void ChangeUnlock() { OnUpdateState(); }
private:
    void OnChangedUnlock(string changedId, bool) { if (changedId == id) OnUpdateState(); }
};

/// What only developers see.
struct DebugInfoUI : BaseStateLock {
    void OnUpdateState() override;
    Ref<Entity> child;
};
