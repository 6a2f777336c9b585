/*
 * Declares a save store of values by key, the sub data that can live in one, and the automatic,
 * in-memory and preference stores built on it. Callers use plain keys; the base puts the user id
 * in front and passes whole keys to the virtual SetData and GetData. A store must answer each load
 * with LoadDataSuccess or LoadDataFail and each save with SaveSuccess or SaveFail, because IsBusy
 * stays true until then and further saves are dropped. Automatic saving waits for the first load.
 */
#pragma once

struct SlotSaveParam;

ENUM(EncryptType, None = 0, DES = 1);

struct BaseSaveSetting : Object {
    bool debugMode = false;    // tells the log what is stored
    float saveInterval = 5;    // least seconds of game time between two automatic saves
    EncryptType encryptType = EncryptType::None;
};

/// Lives inside a store: writes its data there before each save, and reads them back after each load.
struct ISubSaveData {
    virtual ~ISubSaveData() = default;
    // Comes from RegisterSubData before any other call, so the later ones can rely on the owner.
    virtual void Internal_Init(Ref<BaseSaveData> owner) = 0;
    // May throw: the others are still saved, and this one gets no Internal_SaveDataAfter for that
    // save.
    virtual void Internal_SaveDataBefore(const string& slotName) = 0;
    virtual void Internal_SaveDataAfter(const string& slotName) = 0;
    // Also comes on registering with a store that is already loaded, then with an empty slot name.
    virtual void Internal_LoadDataAfter(const string& slotName) = 0;
    // Comes from DeleteAll, after the store's own DeleteAllData.
    virtual void Internal_DataDeleted() = 0;
    // True is enough to make an automatic store save, even if none of its own values has changed.
    virtual bool IsDirty() const = 0;
};

/// Values by their keys, which bear the player's id in front. The slot name is empty for the main data.
struct BaseSaveData : Object {
    using SuccessHandle = Action<string>;          // slot name
    using ErrorHandle = Action<string, string>;    // slot name, reason
    // Without a setting it makes a default one, so _saveSetting is never null and is read
    // unchecked.
    explicit BaseSaveData(string userId = {}, Ref<BaseSaveSetting> setting = nullptr);
    // Waits for Created because a virtual call from the constructor would not reach the derived
    // store.
    void Created() override { OnInitHandle(); }
    void Dispose();

    // User "u1" and key "a" give "u1_a"; without a user the key stays "a".
    string ExchangeKey(const string& key) const { return _userId.empty() ? key : _userId + "_" + key; }
    void SetString(const string& key, const string& value);
    void SetInt(const string& key, int value);
    void SetFloat(const string& key, float value);
    // Kept as 1 or 0, so GetInt can read it too.
    void SetBool(const string& key, bool value) { SetInt(key, value); }
    template <class E> void SetEnum(const string& key, E value) { SetInt(key, int(value)); }
    string GetString(const string& key, const string& otherwise = {}) { return GetData(ExchangeKey(key), otherwise); }
    int GetInt(const string& key, int otherwise = 0) { return GetData(ExchangeKey(key), otherwise); }
    float GetFloat(const string& key, float otherwise = 0) { return GetData(ExchangeKey(key), otherwise); }
    // Asks HasKey first, to tell a stored false from a missing value. A text that is no number
    // counts as false, not as the fallback, since GetInt then gives its own 0.
    bool GetBool(const string& key, bool otherwise = false) { return HasKey(key) ? GetInt(key) != 0 : otherwise; }
    // Gives the plain number; the caller turns it back into the enum. A number outside the enum
    // comes through unchanged.
    template <class E> int GetEnum(const string& key, E otherwise) { return GetInt(key, int(otherwise)); }
    bool HasKey(const string& key) { return HasData(ExchangeKey(key)); }
    void DeleteKey(const string& key);

    void LoadData(SuccessHandle success = {}, ErrorHandle fail = {}) { LoadData({}, success, fail); }
    void LoadData(const string& slotName, SuccessHandle success, ErrorHandle fail);
    // Joins the course at LoadDataSuccess: sub data and listeners hear it as after a real load,
    // but the store's OnLoadDataHandle is not asked.
    void ForceLoadData(const string& data) { LoadDataSuccess(data, {}); }
    void SaveDataNow(const string& slotName = {}, Ref<SlotSaveParam> param = nullptr);
    void DeleteAll();
    void DeleteSaveFile();
    void SaveSlot(const string& slotName, Ref<SlotSaveParam> param, SuccessHandle success, ErrorHandle fail);
    void LoadSlot(const string& slotName, SuccessHandle success, ErrorHandle fail);
    void DeleteSlot(const string& slotName, SuccessHandle success, ErrorHandle fail);
    bool HasSlot(const string& slotName) { return OnHasSlotHandle(slotName); }
    Ref<SlotSaveParam> Internal_LoadSlotSaveParam(const string& slotName) { return OnLoadSlotSaveParamHandle(slotName); }
    void RegisterSubData(Ref<ISubSaveData> data);
    void UnRegisterSubData(Ref<ISubSaveData> data) { _subSaveDatas.Remove(data); }

    const string& UserId() const { return _userId; }
    bool HasDataPrepared() const { return _hasDataPrepared; }
    bool IsLoaded() const { return _hasDataPrepared; }
    bool IsSubDataDirty() const;
    Ref<BaseSaveSetting> Setting() const { return _saveSetting; }
    bool IsSaving() const { return _isSaving; }
    bool IsBusy() const { return _isLoading || _isSaving; }

    // These stay set from one operation to the next, unlike the load handles, which serve one
    // load. The save handles hear the main data and slots alike; the slot name tells which it was.
    SuccessHandle OnSavingHandle, OnSaveEndHandle, OnSaveSuccessHandle;
    ErrorHandle OnSaveErrorHandle;
    SuccessHandle OnLoadSuccessHandle;
    ErrorHandle OnLoadErrorHandle;
    SuccessHandle OnDeleteSuccessHandle;
    ErrorHandle OnDeleteErrorHandle;

protected:
    // What a store does with its keys, which are whole by now
    virtual void SetData(const string& key, const string& value) = 0;
    virtual void SetData(const string& key, float value) = 0;
    virtual void SetData(const string& key, int value) = 0;
    virtual string GetData(const string& key, const string& otherwise) = 0;
    virtual float GetData(const string& key, float otherwise) = 0;
    virtual int GetData(const string& key, int otherwise) = 0;
    virtual bool HasData(const string& key) = 0;
    virtual void DeleteData(const string& key) = 0;
    virtual void DeleteAllData() = 0;

    virtual void OnInitHandle() {}
    // Comes after the sub data has read, and before the listeners and the caller's callback.
    virtual void OnLoadDataSuccessHandle() {}
    // Comes before the sub data reads, so the store's values must be in place when it returns.
    virtual void OnDataLoadedHandle(const string& data, const string& slotName) {}
    // Follows DeleteAllData within DeleteSaveFile, for what is left beyond the values.
    virtual void OnDeleteSaveFileHandle() = 0;
    virtual void OnLoadDataHandle(const string& slotName) = 0;
    // Must end in SaveSuccess or SaveFail. If it throws while the save is still open, SaveDataNow
    // reports the failure for it.
    virtual void OnSaveDataNowHandle(const string& slotName, Ref<SlotSaveParam> param) = 0;
    virtual Ref<SlotSaveParam> OnLoadSlotSaveParamHandle(const string& slotName);
    virtual void OnDeleteSlotHandle(const string& slotName) = 0;
    virtual bool OnHasSlotHandle(const string& slotName) = 0;
    // Where this is false, SaveSlot and LoadSlot log an error and call neither callback.
    virtual bool IsSupportSlot() const = 0;
    virtual void OnDestroyHandle() {}

    // With these a store tells how it went
    void LoadDataSuccess(const string& data, const string& slotName);
    void LoadDataFail(const string& reason, const string& slotName);
    void Saving(const string& slotName);
    // Does nothing when no save is open, so ending twice tells the listeners once.
    void SaveEnd(const string& slotName);
    void SaveSuccess(const string& slotName);
    void SaveFail(const string& reason, const string& slotName);
    // Reached from SaveSuccess when there is a slot name. The handle is kept until the next
    // SaveSlot replaces it.
    void SaveSlotSuccess(const string& slotName) { _slotSaveSuccessHandle(slotName); }
    void SaveSlotFail(const string& slotName, const string& reason) { _slotSaveFailHandle(slotName, reason); }
    void DeleteSuccess(const string& slotName);
    void DeleteFail(const string& reason, const string& slotName);
    void LogInfo(const string& text) const;
    // Silent unless debugMode is on; what must show in any case goes to the global LogError.
    void LogError(const string& text) const;

private:
    Ref<BaseSaveSetting> _saveSetting;
    SuccessHandle _successHandle, _slotSaveSuccessHandle, _deleteSuccessHandle;
    ErrorHandle _failHandle, _slotSaveFailHandle, _deleteFailHandle;
    string _userId;
    // Never goes back to false, not even when a later load fails.
    bool _hasDataPrepared = false;
    // Saved and loaded in the order of registering.
    List<Ref<ISubSaveData>> _subSaveDatas;
    bool _isLoading = false, _isSaving = false;
};

/// Saves by itself what has changed, at most once in an interval of game time.
struct BaseAutoSaveData : BaseSaveData {
    using BaseSaveData::BaseSaveData;
    bool IsDirty() const { return isDirty || IsSubDataDirty(); }
protected:
    // A store that overrides this must call it as well, as SaveDataForPrefs does, or it never
    // joins the frame update and saves nothing by itself.
    void OnInitHandle() override;
    void OnDestroyHandle() override;
    void OnLoadDataSuccessHandle() override;
    void OnSaveDataNowHandle(const string& slotName, Ref<SlotSaveParam> param) override;
    // Takes the place of OnSaveDataNowHandle for stores built on this one, with the same duty to
    // report the outcome.
    virtual void OnSaveDataHandle(const string& slotName, Ref<SlotSaveParam> param) = 0;
    // Runs after every check, whether or not the store is loaded or has just saved.
    virtual void OnUpdateHandle() {}
    // Just marks; the writing is left to a later Check, so many changes in a row cost one save.
    void AutoSave() { isDirty = true; }
private:
    void Check();
    void Wait();
    bool isDirty = false;
    // In Frame::time, and so it stands still while the game is paused. It holds back Check, not a
    // direct SaveDataNow.
    double nextSaveTime = 0;
};

/// A store that forgets all when the game ends.
struct LightweightSaveData : BaseAutoSaveData {
    using BaseAutoSaveData::BaseAutoSaveData;
    // Replaces all values without marking the store dirty. The keys must be whole, with the user
    // id in front, or the getters won't find them.
    void SetInitialData(const Dictionary<string, string>& data) { cacheData = data; }
    Dictionary<string, string> GetAllData() const { return cacheData; }
protected:
    void SetData(const string& key, const string& value) override;
    // Numbers are kept as text, so one dictionary holds them all: 0.5 and "0.5" are the same entry
    // to it.
    void SetData(const string& key, float value) override { SetData(key, Text(value)); }
    void SetData(const string& key, int value) override { SetData(key, Text(value)); }
    string GetData(const string& key, const string& otherwise) override { return cacheData.Get(key, otherwise); }
    float GetData(const string& key, float otherwise) override {
        // A text that is no number gives the fallback: "abc" read with 7 gives 7.
        return ParseNumber<float>(cacheData.Get(key)).value_or(otherwise);
    }
    int GetData(const string& key, int otherwise) override { return ParseNumber<int>(cacheData.Get(key)).value_or(otherwise); }
    bool HasData(const string& key) override { return cacheData.Contains(key); }
    void DeleteData(const string& key) override {
        // An unknown key changes nothing and asks for no save.
        if (cacheData.Remove(key)) AutoSave();
    }
    void DeleteAllData() override;
    // Needs no AutoSave: DeleteAllData has run just before and marked the store.
    void OnDeleteSaveFileHandle() override { cacheData.Clear(); }
    // Keeps the values it already holds; the load just opens the way for sub data and automatic
    // saves.
    void OnLoadDataHandle(const string& slotName) override { LoadDataSuccess({}, slotName); }
    // Nothing to write, but without the report _isSaving would stay up and block later saves.
    void OnSaveDataHandle(const string& slotName, Ref<SlotSaveParam>) override { SaveSuccess(slotName); }
    void OnDeleteSlotHandle(const string& slotName) override { DeleteSuccess(slotName); }
    bool OnHasSlotHandle(const string&) override { return false; }
    bool IsSupportSlot() const override { return false; }
private:
    Dictionary<string, string> cacheData;
};

/// The device's preferences as a store. It is loaded from the start.
struct SaveDataForPrefs : BaseAutoSaveData {
    using BaseAutoSaveData::BaseAutoSaveData;
protected:
    void SetData(const string& key, const string& value) override;
    void SetData(const string& key, float value) override;
    void SetData(const string& key, int value) override;
    string GetData(const string& key, const string& otherwise) override;
    float GetData(const string& key, float otherwise) override;
    int GetData(const string& key, int otherwise) override;
    bool HasData(const string& key) override;
    void DeleteData(const string& key) override;
    void DeleteAllData() override;
    void OnInitHandle() override;
    void OnDeleteSaveFileHandle() override;
    // The getters ask the preferences directly, so there is no text to hand over.
    void OnLoadDataHandle(const string& slotName) override { LoadDataSuccess({}, slotName); }
    void OnSaveDataHandle(const string& slotName, Ref<SlotSaveParam> param) override;
    void OnDeleteSlotHandle(const string&) override {}
    bool OnHasSlotHandle(const string&) override { return false; }
    bool IsSupportSlot() const override { return false; }
};
