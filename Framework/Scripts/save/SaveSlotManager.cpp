/*
 * Saves, loads and deletes slots of the default store and keeps a table of slot descriptions in a
 * second store. When a save or delete succeeds, the manager first updates the table, then tells
 * its listeners, then the caller. The table travels as one JSON text, written into its owner just
 * before that store saves and read back after it loads. Init with a store must come before saving
 * with a param or deleting, since both use the table.
 */
#include "save/SaveSlotManager.h"
#include "frame/Visitor.h"
#include "graphics/Texture.h"
#include "save/SaveDataManager.h"

void SlotDescriptionData::OnLoadAfterHandle(const string& slotName) {
    SubSaveData::OnLoadAfterHandle(slotName);
    const string text = Owner()->GetString(SLOT_DESCRIPTION_KEY);
    // Nothing stored yet gives an empty table; only real text is parsed.
    _slotDatas = text.empty() ? Dictionary<string, string>() : FromJson<Dictionary<string, string>>(text);
    CacheSlotSaveParams();
}
void SlotDescriptionData::OnSaveBeforeHandle(const string& slotName) {
    SubSaveData::OnSaveBeforeHandle(slotName);
    Owner()->SetString(SLOT_DESCRIPTION_KEY, ToJson(_slotDatas));
}
void SlotDescriptionData::CacheSlotSaveParams() {
    _cacheSlotSaveParams.Clear();
    for (auto& slotName : _slotDatas.Keys()) ReloadSlotParam(slotName);
}
// A slot without a description is passed over, which keeps the cached names within the table. When
// no picture comes back, the one cached before stays.
void SlotDescriptionData::ReloadSlotParam(const string& slotName) {
    if (!HasSlotParam(slotName)) return;
    if (auto param = Owner()->Internal_LoadSlotSaveParam(slotName)) _cacheSlotSaveParams[slotName] = param;
}
// An empty description changes nothing, so an older text stays. The entry is made before
// ReloadSlotParam, which would turn back without it, and SaveNow comes last so that the new entry
// is in what is written.
void SlotDescriptionData::SaveSlotParam(const string& slotName, const string& description) {
    if (description.empty()) return;
    _slotDatas[slotName] = description;
    ReloadSlotParam(slotName);
    SaveNow();
}
// An unknown name ends here, without a save.
void SlotDescriptionData::DeleteSlotParam(const string& slotName) {
    if (!_slotDatas.Remove(slotName)) return;
    _cacheSlotSaveParams.Remove(slotName);
    SaveNow();
}
// Null without a description; with one but no cached picture, only the icon stays unset.
Ref<SlotParamData> SlotDescriptionData::GetSlotParamData(const string& slotName) const {
    if (!HasSlotParam(slotName)) return nullptr;
    auto data = New<SlotParamData>();
    if (auto param = GetSlotSaveParam(slotName)) data->icon = param->icon;
    data->info = GetSlotParam(slotName);
    return data;
}

// The old store is disposed of, and each new one gets a fresh table, which OnLoadAfterHandle
// fills. After a null, IsEnable answers false.
void SaveSlotManager::Init(Ref<BaseSaveData> slotDescriptionFile) {
    if (_slotDescriptionFile) _slotDescriptionFile->Dispose();
    _slotDescriptionFile = slotDescriptionFile;
    if (!slotDescriptionFile) return;
    _slotDescriptionData = New<::SlotDescriptionData>();
    slotDescriptionFile->RegisterSubData(_slotDescriptionData);
}
bool SaveSlotManager::HasSlot(const string& slotName) { return Visitor::SaveData()->Default()->HasSlot(slotName); }

void SaveSlotManager::SaveSlot(const string& slotName, Ref<SlotParamData> param, SlotHandle success, ErrorHandle fail) {
    Ref<SlotSaveParam> picture;
    if (param && param->icon) {
        picture = New<SlotSaveParam>();
        picture->icon = param->icon;
    }
    Visitor::SaveData()->Default()->SaveSlot(slotName, picture,
        {this,
            [=, this](const string& name) {
        // The table is updated before the events, so a listener that shows the slots finds the new
        // text.
        if (param) _slotDescriptionData->SaveSlotParam(name, param->info);
        OnSlotChangedHandle(name);
        OnSlotSaveSuccessHandle(name);
        success(name);
    }},
        {this, [=, this](const string& name, const string& reason) {
        OnSlotSaveFailHandle(name, reason);
        fail(name, reason);
    }});
}
// Loading changes no slot, so OnSlotChangedHandle isn't raised.
void SaveSlotManager::LoadSlot(const string& slotName, SlotHandle success, ErrorHandle fail) {
    Visitor::SaveData()->Default()->LoadSlot(slotName,
        {this,
            [=, this](const string& name) {
        OnSlotLoadSuccessHandle(name);
        success(name);
    }},
        {this, [=, this](const string& name, const string& reason) {
        OnSlotLoadFailHandle(name, reason);
        fail(name, reason);
    }});
}
void SaveSlotManager::DeleteSlot(const string& slotName, SlotHandle success, ErrorHandle fail) {
    Visitor::SaveData()->Default()->DeleteSlot(slotName,
        {this,
            [=, this](const string& name) {
        _slotDescriptionData->DeleteSlotParam(name);
        OnSlotChangedHandle(name);
        OnSlotDeleteSuccessHandle(name);
        success(name);
    }},
        {this, [=, this](const string& name, const string& reason) {
        OnSlotDeleteFailHandle(name, reason);
        fail(name, reason);
    }});
}

// The step ends when the load reports back: finished on success, failed with the store's reason
// otherwise.
void LoadSaveDataAction::OnStartImplement() {
    _saveData->LoadData({this, [this](const string&) { FinishCallBack(); }},
        {this, [this](const string&, const string& reason) { FailCallBack(reason); }});
}
void LoadSaveDataAction::OnDisposeHandle() {
    NodeAction::OnDisposeHandle();
    _saveData = nullptr;
}
