/*
 * Passes each step of the store down a tree of parts, the parent's handler first and then its
 * children.
 */
#include "save/SubSaveData.h"

// The owner is set before OnInitHandle, so the handler can use it, and children that it adds are
// reached by the loop that follows. The loop walks a copy, so a child may change the list
// meanwhile.
void BaseSubSaveData::Internal_Init(Ref<BaseSaveData> store) {
    owner = store;
    OnInitHandle();
    for (auto& child : List(children)) child->Internal_Init(store);
}
void BaseSubSaveData::Internal_SaveDataBefore(const string& slotName) {
    OnSaveBeforeHandle(slotName);
    for (auto& child : List(children)) child->Internal_SaveDataBefore(slotName);
}
void BaseSubSaveData::Internal_SaveDataAfter(const string& slotName) {
    // Cleared before the handler, so a change marked in OnSaveAfterHandle still counts as unsaved.
    isDirty = false;
    OnSaveAfterHandle(slotName);
    for (auto& child : List(children)) child->Internal_SaveDataAfter(slotName);
}
void BaseSubSaveData::Internal_LoadDataAfter(const string& slotName) {
    OnLoadAfterHandle(slotName);
    for (auto& child : List(children)) child->Internal_LoadDataAfter(slotName);
}
void BaseSubSaveData::Internal_DataDeleted() {
    OnDataDeletedHandle();
    for (auto& child : List(children)) child->Internal_DataDeleted();
}
bool BaseSubSaveData::IsDirty() const {
    return isDirty || children.Any([](auto& child) { return child->IsDirty(); });
}
void BaseSubSaveData::SetDirty() {
    isDirty = true;
    OnDirtyHandle();
}
void BaseSubSaveData::SaveNow() { Owner()->SaveDataNow(); }
