/*
 * Declares what is kept and shown for each slot, and the manager that works on slots. A picture
 * goes to the store as a SlotSaveParam, while the text goes into SlotDescriptionData;
 * SlotParamData joins both again for display. SaveSlotManager answers a request through its own
 * events and the caller's handles. LoadSaveDataAction stands apart from slots and wraps the
 * loading of a whole store.
 */
#pragma once
#include "flow/NodeAction.h"
#include "save/SubSaveData.h"

struct Texture;

/// What a store keeps with a slot.
struct SlotSaveParam : Object {
    Ref<Texture> icon;
};
/// What a player sees of a slot.
struct SlotParamData : Object {
    Ref<Texture> icon;
    string info;
};
struct SaveConstant {
    // In a file store the empty name leads to the main file: it gives savedata_u7, where s2 gives
    // savedata_u7_s2.
    static constexpr const char* AUTO_SAVE_SLOT_NAME = "";
};

/// What the slots say of themselves, in a store of its own.
struct SlotDescriptionData : SubSaveData<SlotDescriptionData> {
    static constexpr const char* SLOT_DESCRIPTION_KEY = "SlotDescription";
    void SaveSlotParam(const string& slotName, const string& description);
    void DeleteSlotParam(const string& slotName);
    bool HasSlotParam(const string& slotName) const { return _slotDatas.Contains(slotName); }
    string GetSlotParam(const string& slotName) const { return _slotDatas.Get(slotName); }
    Ref<SlotSaveParam> GetSlotSaveParam(const string& slotName) const { return _cacheSlotSaveParams.Get(slotName); }
    Ref<SlotParamData> GetSlotParamData(const string& slotName) const;
    // Counts descriptions, so a slot saved without one is not included.
    int ExistSlotCount() const { return _slotDatas.Count(); }
    const Dictionary<string, string>& SlotDatas() const { return _slotDatas; }
    void CacheSlotSaveParams();
    void ReloadSlotParam(const string& slotName);

    void OnLoadAfterHandle(const string& slotName) override;
    void OnSaveBeforeHandle(const string& slotName) override;
private:
    // Slot name to description; this is the part that is saved.
    Dictionary<string, string> _slotDatas;
    // Read from the store again and not saved with the table. Its names are among those in
    // _slotDatas; a slot without a picture is missing here.
    Dictionary<string, Ref<SlotSaveParam>> _cacheSlotSaveParams;
};

/// Named saves beside the main one.
struct SaveSlotManager : Object {
    using SlotHandle = Action<string>;             // slot name
    using ErrorHandle = Action<string, string>;    // slot name, reason
    void Init(Ref<BaseSaveData> slotDescriptionFile);
    void SaveSlot(const string& slotName, Ref<SlotParamData> param, SlotHandle success = {}, ErrorHandle fail = {});
    void LoadSlot(const string& slotName, SlotHandle success = {}, ErrorHandle fail = {});
    void DeleteSlot(const string& slotName, SlotHandle success = {}, ErrorHandle fail = {});
    bool HasSlot(const string& slotName);
    void SlotChanged(const string& slotName) { OnSlotChangedHandle(slotName); }
    // The type needs its :: because the method of the same name hides it in this class.
    Ref<::SlotDescriptionData> SlotDescriptionData() const { return _slotDescriptionData; }
    Ref<BaseSaveData> SlotDescriptionFileData() const { return _slotDescriptionFile; }
    bool IsEnable() const { return bool(_slotDescriptionFile); }

    // The change event comes after a save or a delete, just before the success event of that step.
    SlotHandle OnSlotChangedHandle, OnSlotSaveSuccessHandle;
    ErrorHandle OnSlotSaveFailHandle;
    SlotHandle OnSlotLoadSuccessHandle;
    ErrorHandle OnSlotLoadFailHandle;
    SlotHandle OnSlotDeleteSuccessHandle;
    ErrorHandle OnSlotDeleteFailHandle;
private:
    Ref<BaseSaveData> _slotDescriptionFile;
    Ref<::SlotDescriptionData> _slotDescriptionData;
};

/// Loads a store as a step of a sequence.
struct LoadSaveDataAction : NodeAction {
    explicit LoadSaveDataAction(Ref<BaseSaveData> saveData) : _saveData(saveData) {}
    void OnStartImplement() override;
    void OnDisposeHandle() override;
private:
    Ref<BaseSaveData> _saveData;
};
