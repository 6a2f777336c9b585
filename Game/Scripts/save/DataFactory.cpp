/*
 * Holds the player's records, each as an object and as a JSON text under its own key. Loading
 * fills the texts from the save slot, and Init turns them into records or makes new ones. A
 * changed record marks the slot dirty; when the slot is saved, CheckToSave rewrites the changed
 * records and numbers each new text for upload. Texts that can't be read, or that a newer game
 * wrote, are kept as they are and never overwritten. The instance, its slot and the ready mark
 * exist once per game.
 */
#include "save/DataFactory.h"
#include "animals/AnimalDiskData.h"
#include "fishing/FishingActivityDiskData.h"
#include "fishing/FishingDiskData.h"
#include "frame/TestDebugLog.h"
#include "guild/GuildData.h"
#include "guild/GuildTaskDiskData.h"
#include "items/BuffDiskData.h"
#include "items/CurrencyFlowDiskData.h"
#include "items/GachaDiskData.h"
#include "items/ItemDiskData.h"
#include "items/ShopDiskData.h"
#include "minigames/MiniGameDiskData.h"
#include "minigames/adventure/AdventureDiskData.h"
#include "online/AnalyticsDiskData.h"
#include "online/NetModule.h"
#include "outings/BuiltInGameDiskData.h"
#include "outings/BuiltInGamePointsDiskData.h"
#include "player/PlayerDiskData.h"
#include "production/SLGDiskData.h"
#include "production/TownHallDiskData.h"
#include "production/WishDiskData.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/OrderDiskData.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/StatisticsDiskData.h"
#include "progress/TimeModule.h"
#include "races/AnimalSportsMeetingDiskData.h"
#include "scene/DayNightModule.h"
#include "scene/EveningPartyDiskData.h"
#include "script/Script.h"
#include "social/chat/ChatDiskData.h"
#include "social/mail/EmailDiskData.h"
#include "tasks/AchievementDiskData.h"
#include "tasks/ActivityDiskData.h"
#include "tasks/BattlePassDiskData.h"
#include "tasks/BattlePassTaskDiskData.h"
#include "tasks/DailyActivityDiskData.h"
#include "tasks/DailyLoginActivityDiskData.h"
#include "tasks/SportSeasonStageDiskData.h"
#include "tasks/TaskDiskData.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "views/PlayGameDiskData.h"

DESCRIBE(DataFactorySaveKeys, Object, saveKeys);
static const Core::Description factory(
    "DataFactory", typeid(DataFactory), Core::BaseType<Object>(), Core::Maker<DataFactory>(), [](Class& type) {
// Init goes through the same EACH_RECORD list, so a record added there is described here and also
// loaded and saved.
#define RECORD_KNOWN(T, name) CORE_DESCRIBE_FIELD(DataFactory, name, true)
        EACH_RECORD(RECORD_KNOWN)
#undef RECORD_KNOWN
    });

static PerGame<Ref<DataFactory>> m_instance;
static PerGame<Ref<BaseSubSaveData>> _subSaveDataCtl;
static PerGame<bool> isReady;
// The variable only carries the assignment, which runs while the statics are set up and lets
// changed records reach SaveData.
static const bool isHeard = (BaseDiskData::whenChanged = &DataFactory::SaveData, true);
static const ScriptRecords records([](const string& className) -> Ref<Object> { return DataFactory::FindRecord(className); });
static const ScriptSaved saved([] { return ModuleControl::NetModule->IsSafe(); });

static Ref<DataFactory> Fresh() {
    auto factory = New<DataFactory>();
    m_instance = factory;    // first: the hooks of its records may ask for it
    return factory;
}
// Asked for before any load, it makes an instance without texts, in which all records are new.
Ref<DataFactory> DataFactory::Instance() {
    if (!m_instance) Fresh()->Init();
    return m_instance;
}

// A map replaces the instance; without one, the present instance stays and Init keeps the records
// it already has.
void DataFactory::LoadData(const Dictionary<string, string>* map, bool setAllPending) {
    if (map) Fresh()->saveData = *map;
    if (m_instance) m_instance->Init();
    isReady = true;
    if (!setAllPending || !m_instance) return;
    Log("[DataFactory] LoadData完成，标记所有数据为待上传，共{0}项", m_instance->saveData.Count());
    // Has to follow Init, which finds out what is unreadable; those keys are not marked.
    m_instance->MarkAllPendingUpload();
}
// Takes the whole factory as one JSON text. Init then adds the records that the text lacks; an
// empty text leaves the present instance in place.
void DataFactory::SetData(const string& json) {
    if (!json.empty()) m_instance = JsonUtil::FromJson<Ref<DataFactory>>(json);
    if (m_instance) m_instance->Init();
    isReady = true;
}
// The new instance has no texts, so Init starts all records afresh. The strings in the slot aren't
// touched here.
void DataFactory::DeleteGameData() {
    TestDebugLog::ActionLog([] { return "<color=#ff0000>删除本地存档</color>"; });
    Fresh()->Init();
}

/// Members that this game doesn't know, as they stand: ,"aquarium":{"fish":7}
static string UnknownMembers(const string& text, const Class& type) {
    string members;
    // A name that differs from a field only in case counts as known; otherwise Write would put it
    // beside that field in a second spelling.
    for (auto& [name, value] : FromJson<Dictionary<string, UnreadJson>>(text))
        if (!type.Field(name) && !type.AllFields().Any([&](auto* field) { return ToLower(field->name) == ToLower(name); }))
            members += "," + ToJson(name) + ":" + value.text;
    return members;
}

// All records are in place before the first OnLoadAfter, so a hook can look at any other record.
// The hooks go over a copy of the list, which may therefore change meanwhile.
void DataFactory::Init() {
#define RECORD_READY(T, name) CheckInitDiskData(name);
    EACH_RECORD(RECORD_READY)
#undef RECORD_READY
    for (auto& [key, record] : Dictionary(diskDataList)) record->OnLoadAfter();
}
template <class T> void DataFactory::CheckInitDiskData(Ref<T>& record) {
    record = InitDiskData(record);
    diskDataList[GetSaveKey(typeid(T))] = record;
}
// A record that is already there wins over its text, which makes a repeated Init harmless to what
// has been played since.
template <class T> Ref<T> DataFactory::InitDiskData(Ref<T> current) {
    if (current) return current;
    const string key = GetSaveKey(typeid(T));
    const string text = saveData.Get(key);
    if (!text.empty()) {
        try {
            if (auto record = JsonUtil::FromJson<Ref<T>>(text)) {
                // A text of version 5 in a game that knows 4 is still used for play; only writing
                // it back is barred.
                if (record->SaveDataVer > record->NowSaveDataVer()) {
                    LogError("{0} is of version {1}, and this game knows only {2}", key, record->SaveDataVer,
                        record->NowSaveDataVer());
                    isFromNewerGame = true;
                    unreadable.AddOnce(key);    // writing it would lose what this game doesn't know
                }
                // Comes after the comparison above, which needs the version as it was saved.
                record->CheckUpdateDataVer();
                // Write puts these members back, so saving here doesn't strip them from the text.
                if (const string members = UnknownMembers(text, Class::Of<T>()); !members.empty()) unknownMembers[key] = members;
                return record;
            }
        } catch (const std::exception& error) {
            // Logs only the last 500 UTF-16 units, where a text that was cut off shows it: of 1200
            // units, those from 700 on. A shorter text is logged whole.
            const int length = Utf16Length(text);
            LogError(
                "初始化信息错误：{0}  数据长度：{1}  数据末尾段落 ：{2}", key, length, Utf16Cut(text, std::max(0, length - 500)));
            LogException(Error("无法加载存档: {0}", key).Because(error));
            unreadable.AddOnce(key);    // what the player has stays as it is until somebody can read it
        }
    }
    // Reached without a text, with one that yields no record, or after a failed read. In the last
    // case the player goes on with a new record while the old text stays in saveData.
    auto record = New<T>();
    record->SaveDataVer = record->NowSaveDataVer();    // nothing in it is old
    return record;
}

void DataFactory::SaveData() {
    // Changes made before the first load is done, or before a slot has registered, don't ask for a
    // save.
    if (isReady && _subSaveDataCtl) _subSaveDataCtl->SetDirty();
}
// Minor changes don't count here; they wait for a real one, as CheckToSave shows.
bool DataFactory::HasDirty() {
    return Instance()->diskDataList.Values().Any([](auto& record) { return record->GetDirty(); });
}

/// True: it holds something else than before.
bool DataFactory::Write(const string& key, const Ref<BaseDiskData>& record) {
    bool hasChanged = false;
    if (!unreadable.Contains(key)) {
        try {
            written.clear();
            Core::WriteJson(written, TypeOf<Ref<BaseDiskData>>(), &record);
            // Goes in before the closing brace: {"a":1} with ,"b":2 becomes {"a":1,"b":2}. The
            // leading comma relies on the record writing at least one member of its own.
            if (auto* members = unknownMembers.Find(key)) written.insert(written.size() - 1, *members);
            // An equal text is neither stored nor uploaded. If WriteJson throws, this isn't
            // reached and the last good text stays.
            if (string& text = saveData[key]; text != written) {
                text = written;
                // The number tells this writing from earlier ones of the same key, which
                // ClearUploadPending needs.
                pendingUploadKeys[key] = ++writings;
                hasChanged = true;
            }
        } catch (const std::exception& error) {
            LogError("无法保存存档: {0}", key);
            LogException(error);
        }
    }
    // Barred records are cleared too, or HasDirty would report them at each save.
    record->ClearDirty();
    return hasChanged;
}
void DataFactory::CheckToSave() {
    // Runs before any dirty mark is read, so what a hook changes is still written in this round.
    // Guard keeps one failing hook from stopping the rest.
    for (auto& [key, record] : diskDataList) Guard([&] { record->OnSaveDataBefore(); });
    bool hasWritten = false;
    for (auto& [key, record] : diskDataList)
        if (record->GetDirty() && Write(key, record)) hasWritten = true;
    // Minor changes ride along only when a real one has altered some text.
    if (hasWritten)
        for (auto& [key, record] : diskDataList)
            if (record->GetMinorDirty()) Write(key, record);
    for (auto& [key, record] : diskDataList) Guard([&] { record->OnSaveDataAfter(); });
}
// Refers to the live map, so use it up before another load replaces the instance.
const Dictionary<string, string>& DataFactory::GetSaveJsonDataMap() {
    Instance()->CheckToSave();
    return m_instance->saveData;
}

Dictionary<string, string> DataFactory::GetPendingUploadDataMap() {
    Dictionary<string, string> pending;
    for (auto& [key, writing] : Instance()->pendingUploadKeys)
        if (auto* text = m_instance->saveData.Find(key)) pending[key] = *text;
    return pending;
}
bool DataFactory::HasPendingUpload() { return !Instance()->pendingUploadKeys.IsEmpty(); }
void DataFactory::ClearUploadPending() {
    Instance()->pendingUploadKeys.Clear();
    Log("<color=#00ff00>已清除上传标记</color>");
}
// Forgets only what was really sent. If a key went out as writing 7 and became 8 during the
// upload, it stays pending.
void DataFactory::ClearUploadPending(const Dictionary<string, int>& sent) {
    Dictionary<string, int> left;
    for (auto& [key, writing] : Instance()->pendingUploadKeys)
        if (sent.Get(key) != writing) left[key] = writing;
    m_instance->pendingUploadKeys = std::move(left);
}
void DataFactory::MarkAllPendingUpload() {
    pendingUploadKeys.Clear();
    // Fresh numbers for all, so that an upload still under way can't clear these marks when it
    // finishes.
    for (auto& [key, text] : saveData)
        if (!unreadable.Contains(key)) pendingUploadKeys[key] = ++writings;
    Log("[DataFactory] 已标记{0}项数据待上传", pendingUploadKeys.Count());
}
List<string> DataFactory::GetSaveDataKey() { return Instance()->diskDataList.Keys(); }
Ref<BaseDiskData> DataFactory::FindRecord(const string& className) {
    // Relies on GetSaveKey building its keys alike: PlayerDiskData is looked up as
    // DataFactory_PlayerDiskData.
    return Instance()->diskDataList.Get("DataFactory_" + className);
}
List<string> DataFactory::UnreadableKeys() { return Instance()->unreadable; }
// Reads each text on trial into a separate object and leaves the present records alone. Absent
// keys are fine, but one broken or newer record refuses the whole map, and so does a map without
// any known record.
bool DataFactory::CanRead(const Dictionary<string, string>& saveMap) {
    bool hasRecord = false;
    for (auto& key : GetSaveDataKey()) {
        const string text = saveMap.Get(key);
        if (text.empty()) continue;
        Ref<BaseDiskData> record;
        if (!Guard([&] { record = As<BaseDiskData>(JsonUtil::FromJson(text, ClassOf(Instance()->diskDataList.Get(key)))); }) ||
            !record || record->SaveDataVer > record->NowSaveDataVer())
            return false;
        hasRecord = true;
    }
    return hasRecord;
}
bool DataFactory::IsFromNewerGame() { return Instance()->isFromNewerGame; }
string DataFactory::ToJsonData() { return JsonUtil::ToJson(Instance()); }
void DataFactory::MarkSaveDataCtl(Ref<BaseSubSaveData> slot) { _subSaveDataCtl = slot; }

void GameSubSaveData::OnInitHandle() {
    SubSaveData::OnInitHandle();
    // From here on SaveData can mark this slot dirty.
    DataFactory::MarkSaveDataCtl(Ref<BaseSubSaveData>(this, this));
}
void GameSubSaveData::OnSaveBeforeHandle(const string& slotName) {
    SubSaveData::OnSaveBeforeHandle(slotName);
    const bool isWaiting =
        ModuleControl::NetModule && !ModuleControl::NetModule->IsSaved();    // a bug report may have written all already
    if (!DataFactory::HasDirty() && !isWaiting) return;
    auto keys = New<::DataFactorySaveKeys>();
    // Fetching the map is what writes the dirty records. All texts go to the slot, the unreadable
    // ones unchanged, since the key list must name everything that loading should find.
    for (auto& [key, text] : DataFactory::GetSaveJsonDataMap()) {
        keys->saveKeys.Add(key);
        Owner()->SetString(key, text);
    }
    Owner()->SetString(DataFactorySaveKeys(), ToJson(keys));
    // Asked after the map was fetched, because only that marks the new texts as pending.
    if (DataFactory::HasPendingUpload() && ModuleControl::NetModule) ModuleControl::NetModule->UploadPlayerSaveData(false);
}
void GameSubSaveData::OnLoadAfterHandle(const string& slotName) {
    SubSaveData::OnLoadAfterHandle(slotName);
    const string list = Owner()->GetString(DataFactorySaveKeys());
    // With a key list, the records come one string each, and nothing is marked for upload. Without
    // one, the whole factory is read from a single string.
    if (auto keys = list.empty() ? Ref<::DataFactorySaveKeys>() : FromJson<Ref<::DataFactorySaveKeys>>(list)) {
        Dictionary<string, string> map;
        for (auto& key : keys->saveKeys) map[key] = Owner()->GetString(key);
        return DataFactory::LoadData(&map, false);
    }
    DataFactory::SetData(Owner()->GetString(NameOf(UserKey::DataFactory)));
}
