/*
 * Reads and writes states by name, looking first among those kept in memory for this run and then
 * in the saved record. SetStateData makes the change, ChangeState adds the general event and the
 * log, and SetUnlock adds an event of its own on top. The answers and the open line of a talk go
 * straight to the record.
 */
#include "progress/ObjectStateModule.h"
#include "frame/TestDebugLog.h"
#include "progress/ObjectStateDiskData.h"

SUPPLY(ObjectStateModule);

bool ObjectStateModule::HasState(const string& id) const {
    return notSaveState.Contains(id) || ObjectStateDiskData()->HasState(id);
}
int ObjectStateModule::GetState(const string& id) const {
    auto* inMemory = notSaveState.Find(id);
    // The pointer tells whether the name is kept in memory, so a 0 there is a real answer and does
    // not fall through to the record.
    return inMemory ? *inMemory : ObjectStateDiskData()->GetState(id);
}
void ObjectStateModule::SetStateData(const string& id, int stateIndex) {
    if (auto* inMemory = notSaveState.Find(id)) {
        *inMemory = stateIndex;
        // States in memory are neither saved nor told to OnChangedStateDataHandle; ChangeState
        // still calls OnChangedStateHandle for them.
        return;
    }
    ObjectStateDiskData()->ChangeState(id, stateIndex);
    OnChangedStateDataHandle(id, stateIndex);
}
void ObjectStateModule::ChangeState(const string& id, int stateIndex) {
    SetStateData(id, stateIndex);
    OnChangedStateHandle(id, stateIndex);
    Log("Module 改变索引 {0} ====> {1}", id, stateIndex);
}
void ObjectStateModule::SetUnlock(const string& markValue, bool isUnlock) {
    // The flag becomes 1 or 0, and IsUnlock compares with 1. This event carries the name with
    // "IsUnlock_" and comes before the one below, which carries the bare name.
    ChangeState("IsUnlock_" + markValue, isUnlock);
    OnChangedUnlockHandle(markValue, isUnlock);
}
// Removes the entry instead of writing 0, and calls no handlers.
void ObjectStateModule::UnMark(const string& markValue) { ObjectStateDiskData()->RemoveState("Mark_" + markValue); }

string ObjectStateModule::GetLineOnShow() const { return ObjectStateDiskData()->lineOnShow; }
void ObjectStateModule::SetLineOnShow(const string& dialogueId) {
    const auto record = ObjectStateDiskData();
    // The same line again is no change, so the record is not marked for saving.
    if (record->lineOnShow == dialogueId) return;
    record->lineOnShow = dialogueId;
    record->SetDirty();
}

void ObjectStateModule::AddDialogueSelect(const string& dialogueId, int selectIndex) {
    ObjectStateDiskData()->AddDialogueSelect(dialogueId, selectIndex);
    Log("记录对话选项:{0} 索引:{1}", dialogueId, selectIndex);
}
bool ObjectStateModule::HasDialogueSelect(const string& dialogueId, int selectIndex) const {
    Log("判定对话选项:{0} 索引:{1}", dialogueId, selectIndex);
    return ObjectStateDiskData()->HasDialogueSelect(dialogueId, selectIndex);
}
