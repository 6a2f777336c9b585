/*
 * Runs the common course of loading, saving and deleting for the stores, and holds two of them,
 * one in memory and one over the preferences. A public call raises a flag and hands the work to
 * the store's own handler, which answers through LoadDataSuccess, LoadDataFail, SaveSuccess or
 * SaveFail; these lower the flag and tell the listeners. Sub data writes itself in before a save
 * and reads itself back after a load. Automatic stores check on the driver's frame update whether
 * a save is due.
 */
#include "save/BaseSaveData.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"
#include "resources/Preferences.h"
#include "save/SaveSlotManager.h"

BaseSaveData::BaseSaveData(string userId, Ref<BaseSaveSetting> setting)
    : _saveSetting(setting ? setting : New<BaseSaveSetting>()), _userId(std::move(userId)) {}

void BaseSaveData::Dispose() {
    _subSaveDatas.Clear();
    OnDestroyHandle();
}

void BaseSaveData::SetString(const string& key, const string& value) {
    SetData(ExchangeKey(key), value);
    if (_saveSetting->debugMode) LogInfo(Format("SetString:key={0} value={1}", ExchangeKey(key), value));
}
void BaseSaveData::SetInt(const string& key, int value) {
    SetData(ExchangeKey(key), value);
    if (_saveSetting->debugMode) LogInfo(Format("SetInt:key={0} value={1}", ExchangeKey(key), value));
}
void BaseSaveData::SetFloat(const string& key, float value) {
    SetData(ExchangeKey(key), value);
    if (_saveSetting->debugMode) LogInfo(Format("SetFloat:key={0} value={1}", ExchangeKey(key), value));
}
void BaseSaveData::DeleteKey(const string& key) {
    // A key that isn't there is left alone, so no store is marked dirty for nothing.
    if (!HasKey(key)) return;
    LogInfo(Format("DeleteKey:key={0}", ExchangeKey(key)));
    DeleteData(ExchangeKey(key));
}

void BaseSaveData::LoadData(const string& slotName, SuccessHandle success, ErrorHandle fail) {
    _isLoading = true;
    _successHandle = success;
    _failHandle = fail;
    OnLoadDataHandle(slotName);
}
void BaseSaveData::LoadDataSuccess(const string& data, const string& slotName) {
    _isLoading = false;
    // A later load that fails leaves this as it is: the store still counts as loaded.
    _hasDataPrepared = true;
    OnDataLoadedHandle(data, slotName);
    // Taken out before they are called, so that a callback which starts another load can set its
    // own without losing them here.
    const auto success = std::exchange(_successHandle, {});
    _failHandle = {};
    // Goes through a copy, as a sub data may register or remove others while it reads.
    for (auto& sub : List(_subSaveDatas)) sub->Internal_LoadDataAfter(slotName);
    OnLoadDataSuccessHandle();
    OnLoadSuccessHandle(slotName);
    success(slotName);
}
void BaseSaveData::LoadDataFail(const string& reason, const string& slotName) {
    _isLoading = false;
    const auto fail = std::exchange(_failHandle, {});
    _successHandle = {};
    fail(slotName, reason);
    OnLoadErrorHandle(slotName, reason);
}

void BaseSaveData::SaveDataNow(const string& slotName, Ref<SlotSaveParam> param) {
    // Dropped, not queued. An automatic store stays dirty, since Wait has not been reached, and
    // Check comes back to it.
    if (IsBusy()) return;
    // Raised before the sub data writes, so that a save started from inside one of them finds the
    // store busy and returns.
    Guard([&] { Saving(slotName); });
    // Where one fails the others are saved all the same, and it stays dirty: the next save takes it along
    const auto written = _subSaveDatas.Where([&](auto& sub) { return Guard([&] { sub->Internal_SaveDataBefore(slotName); }); });
    // Where the store has already reported and a listener then threw, _isSaving is down and no
    // second report is sent.
    if (!Guard([&] { OnSaveDataNowHandle(slotName, param); }) && _isSaving)
        Guard([&] { SaveFail("the store has failed", slotName); });
    for (auto& sub : written) Guard([&] { sub->Internal_SaveDataAfter(slotName); });
}
void BaseSaveData::Saving(const string& slotName) {
    if (_isSaving) return;
    _isSaving = true;
    OnSavingHandle(slotName);
}
void BaseSaveData::SaveEnd(const string& slotName) {
    if (!_isSaving) return;
    _isSaving = false;
    OnSaveEndHandle(slotName);
}
void BaseSaveData::SaveSuccess(const string& slotName) {
    // Ends the save first, so that a listener can start the next one without being turned away as
    // busy.
    SaveEnd(slotName);
    OnSaveSuccessHandle(slotName);
    if (!slotName.empty()) SaveSlotSuccess(slotName);
}
void BaseSaveData::SaveFail(const string& reason, const string& slotName) {
    SaveEnd(slotName);
    OnSaveErrorHandle(slotName, reason);
    if (!slotName.empty()) SaveSlotFail(slotName, reason);
}

static constexpr const char* NoSlots = "该存档模块不支持槽!";
void BaseSaveData::SaveSlot(const string& slotName, Ref<SlotSaveParam> param, SuccessHandle success, ErrorHandle fail) {
    if (!IsSupportSlot()) return ::LogError(NoSlots);
    _slotSaveSuccessHandle = success;
    _slotSaveFailHandle = fail;
    SaveDataNow(slotName, param);
}
void BaseSaveData::LoadSlot(const string& slotName, SuccessHandle success, ErrorHandle fail) {
    if (!IsSupportSlot()) return ::LogError(NoSlots);
    LoadData(slotName, success, fail);
}
void BaseSaveData::DeleteSlot(const string& slotName, SuccessHandle success, ErrorHandle fail) {
    _deleteSuccessHandle = success;
    _deleteFailHandle = fail;
    OnDeleteSlotHandle(slotName);
}
void BaseSaveData::DeleteSuccess(const string& slotName) {
    OnDeleteSuccessHandle(slotName);
    _deleteSuccessHandle(slotName);
}
void BaseSaveData::DeleteFail(const string& reason, const string& slotName) {
    OnDeleteErrorHandle(slotName, reason);
    _deleteFailHandle(slotName, reason);
}
Ref<SlotSaveParam> BaseSaveData::OnLoadSlotSaveParamHandle(const string&) { return nullptr; }

void BaseSaveData::DeleteAll() {
    DeleteAllData();
    for (auto& sub : List(_subSaveDatas)) sub->Internal_DataDeleted();
    LogInfo("DeleteAll");
}
void BaseSaveData::DeleteSaveFile() {
    DeleteAll();
    OnDeleteSaveFileHandle();
    LogInfo("DeleteSaveFileHandle!");
}

// The order of loading and registering doesn't matter: data that comes to a loaded store is told
// to read at once. It gets its owner first, as it may need it for that.
void BaseSaveData::RegisterSubData(Ref<ISubSaveData> data) {
    if (_subSaveDatas.Contains(data)) return;
    data->Internal_Init(this);
    _subSaveDatas.Add(data);
    if (_hasDataPrepared) data->Internal_LoadDataAfter({});
}
bool BaseSaveData::IsSubDataDirty() const {
    return _subSaveDatas.Any([](auto& sub) { return sub->IsDirty(); });
}

void BaseSaveData::LogInfo(const string& text) const {
    if (_saveSetting->debugMode) Log("[Debug Slot_{0}]:{1}", _userId, text);
}
void BaseSaveData::LogError(const string& text) const {
    if (_saveSetting->debugMode) ::LogError("[Debug Slot_{0}]:{1}", _userId, text);
}

void BaseAutoSaveData::OnInitHandle() {
    if (auto driver = Visitor::Driver()) driver->AddFrameUpdate({Weak(this), &BaseAutoSaveData::Check});
}
void BaseAutoSaveData::OnDestroyHandle() {
    // Names the same object and method as OnInitHandle did, for the driver to find the entry.
    if (auto driver = Visitor::Driver()) driver->RemoveFrameUpdate({Weak(this), &BaseAutoSaveData::Check});
}
void BaseAutoSaveData::Check() {
    // Before the first load the store may be empty, and saving it would write over what is kept.
    // With an interval of 5 and a save at 10, a change at 11 waits for the first check at 15 or
    // later, while a change at 20 goes out with the next check.
    if (IsLoaded() && IsDirty() && !IsBusy() && Frame::time >= nextSaveTime) SaveDataNow();
    OnUpdateHandle();
}
void BaseAutoSaveData::Wait() {
    isDirty = false;
    nextSaveTime = Frame::time + Setting()->saveInterval;
}
// Lets the sub data write itself back in right after reading. It works because LoadDataSuccess has
// lowered _isLoading by now; otherwise the save would be dropped.
void BaseAutoSaveData::OnLoadDataSuccessHandle() {
    Wait();
    SaveDataNow();
}
void BaseAutoSaveData::OnSaveDataNowHandle(const string& slotName, Ref<SlotSaveParam> param) {
    // Comes before the writing: a store that fails marks itself dirty again, and a Wait afterwards
    // would wipe that out.
    if (slotName.empty()) Wait();    // a slot is a copy: the save itself still has to be written
    OnSaveDataHandle(slotName, param);
}

void LightweightSaveData::SetData(const string& key, const string& value) {
    cacheData[key] = value;
    AutoSave();
}
void LightweightSaveData::DeleteAllData() {
    cacheData.Clear();
    AutoSave();
}

// There is nothing to fetch, so it reports a finished load itself; that also brings the first
// save.
void SaveDataForPrefs::OnInitHandle() {
    BaseAutoSaveData::OnInitHandle();
    LoadDataSuccess({}, {});
}
void SaveDataForPrefs::SetData(const string& key, const string& value) {
    // The value is in the preferences at once; being dirty here means that a Flush is still due.
    Preferences::Set(key, value);
    AutoSave();
}
void SaveDataForPrefs::SetData(const string& key, float value) {
    Preferences::Set(key, value);
    AutoSave();
}
void SaveDataForPrefs::SetData(const string& key, int value) {
    Preferences::Set(key, value);
    AutoSave();
}
string SaveDataForPrefs::GetData(const string& key, const string& otherwise) { return Preferences::Get(key, otherwise); }
float SaveDataForPrefs::GetData(const string& key, float otherwise) { return Preferences::Get(key, otherwise); }
int SaveDataForPrefs::GetData(const string& key, int otherwise) { return Preferences::Get(key, otherwise); }
bool SaveDataForPrefs::HasData(const string& key) { return Preferences::Has(key); }
void SaveDataForPrefs::DeleteData(const string& key) {
    Preferences::Delete(key);
    AutoSave();
}
// Deletes nothing and logs the refusal. The preferences are emptied by OnDeleteSaveFileHandle,
// which DeleteSaveFile calls after this.
void SaveDataForPrefs::DeleteAllData() { ::LogError("存档系统支持多存档，为了安全，PlayerPrefs不允许删除所有数据"); }
void SaveDataForPrefs::OnDeleteSaveFileHandle() { Preferences::DeleteAll(); }
void SaveDataForPrefs::OnSaveDataHandle(const string& slotName, Ref<SlotSaveParam>) {
    Preferences::Flush();
    LogInfo("saved");
    SaveSuccess(slotName);
}
