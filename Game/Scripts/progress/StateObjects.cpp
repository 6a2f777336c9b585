#include "progress/StateObjects.h"
#include "progress/ObjectStateModule.h"

DESCRIBE(BaseStateObject, IDObject);
DESCRIBE(BaseStateLock, IDObject);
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
void BaseStateObject::UpdateState() { OnChangeStateIndexChange(States()->GetState(id)); }      // 0 when there is none

void BaseStateLock::OnStart() {
    IDObject::OnStart();
    States()->OnChangedUnlockHandle += {Weak(this), &BaseStateLock::OnChangedUnlock};
    OnUpdateState();
}
void BaseStateLock::OnDestroy() {
    States()->OnChangedUnlockHandle -= {Weak(this), &BaseStateLock::OnChangedUnlock};
    IDObject::OnDestroy();
}

void DebugInfoUI::OnUpdateState() { child->SetActive(States()->IsUnlock(id)); }
