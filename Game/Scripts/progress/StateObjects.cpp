/*
 * Ties things in the scene to the states and unlocks kept under their ids. A state object takes
 * the saved index when it awakes, then listens and applies it at the start, while changes of its
 * machine are written back. Locks look once when they start or are enabled, and again when their
 * own id changes. The handlers that are added with += are taken off again in OnDestroy.
 */
#include "progress/StateObjects.h"
#include "animation/VokStateMachine.h"
#include "online/NetModule.h"
#include "progress/ObjectStateModule.h"

DESCRIBE(BaseStateObject, IDObject);
DESCRIBE(StateObject, BaseStateObject, stateMachine);
DESCRIBE(BaseStateLock, IDObject);
DESCRIBE(LockObject, IDObject, child);
DESCRIBE(DebugInfoUI, BaseStateLock, child);

static Ref<ObjectStateModule>& States() { return ModuleControl::ObjectStateModule.Get(); }

void BaseStateObject::OnStart() {
    IDObject::OnStart();
    States()->OnChangedStateHandle += {Weak(this), &BaseStateObject::OnChangedState};
    UpdateState();
}
void BaseStateObject::OnDestroy() {
    States()->OnChangedStateHandle -= {Weak(this), &BaseStateObject::OnChangedState};
    IDObject::OnDestroy();
}
void BaseStateObject::UpdateState() { OnChangeStateIndexChange(States()->GetState(id)); }    // 0 when there is none

void StateObject::OnAwake() {
    BaseStateObject::OnAwake();
    // Until then the machine's first index is not stored, and its changes are not saved.
    if (!ModuleControl::NetModule->IsInited()) return;
    stateMachine->OnStateChanged += {Weak(this), &StateObject::OnStateChanged};
    // A saved state goes before the machine's own. Without one the first index is stored, or
    // UpdateState in OnStart would read 0 and move a machine that begins elsewhere.
    if (States()->HasState(id)) stateMachine->firstStateIndex = GetDataStateIndex();
    else States()->SetStateData(id, stateMachine->firstStateIndex);
}
void StateObject::OnDestroy() {
    if (stateMachine) stateMachine->OnStateChanged -= {Weak(this), &StateObject::OnStateChanged};
    BaseStateObject::OnDestroy();
}
int StateObject::GetDataStateIndex() const { return States()->GetState(id); }
void StateObject::OnStateChanged() { States()->SetStateData(id, stateMachine->CurrentIndex()); }
void StateObject::OnChangeStateIndexChange(int stateIndex) {
    if (id == "NewPlayerTutorial_SO_ShowTimeFragment") Log("NewPlayerTutorial_SO_ShowTimeFragment 切换状态: {0}", stateIndex);
    stateMachine->ChangeState(stateIndex);
}

void BaseStateLock::OnStart() {
    IDObject::OnStart();
    States()->OnChangedUnlockHandle += {Weak(this), &BaseStateLock::OnChangedUnlock};
    OnUpdateState();
}
void BaseStateLock::OnDestroy() {
    States()->OnChangedUnlockHandle -= {Weak(this), &BaseStateLock::OnChangedUnlock};
    IDObject::OnDestroy();
}

void LockObject::OnEnable() {
    IDObject::OnEnable();
    Listen(States()->OnChangedUnlockHandle, {this, &LockObject::OnChangedStateHandle});
    // Unlocks from before the listening were not heard, so the state is read once here.
    UpdateIsUnlock();
}
void LockObject::UpdateIsUnlock() { child->SetActive(States()->IsUnlock(id)); }

void DebugInfoUI::OnUpdateState() { child->SetActive(States()->IsUnlock(id)); }
