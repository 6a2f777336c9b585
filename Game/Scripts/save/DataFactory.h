#pragma once
#include "save/SubSaveData.h"
#include "save/RecordList.h"

ENUM(UserKey, PushNotification = 1, CurrentLevel = 2, HasData = 3, RandomSeed = 4, DataFactory = 5, DataFactorySaveKey = 6);

struct DataFactorySaveKeys : Object {
    List<string> saveKeys;
};

/// Owns the records of the save. Each is a text under its key, "DataFactory_" and the name of its class;
/// only changed ones are written anew and sent.
struct DataFactory : Object {
#define RECORD_FIELD(T, name) Ref<::T> name;
    EACH_RECORD(RECORD_FIELD)
#undef RECORD_FIELD

    static Ref<DataFactory> Instance();
    /// Takes over a save; none: the records as they are.
    static void LoadData(const Dictionary<string, string>* saveData, bool setAllPending);
    /// The older form: all records in one text.
    static void SetData(const string& json);
    static void DeleteGameData();
    static void SaveData();    // something has changed: the store saves when it is due
    static void CheckDirtyAndSave() { SaveData(); }
    static bool HasDirty();
    static const Dictionary<string, string>& GetSaveJsonDataMap();
    static const Dictionary<string, string>& GetWritten() {
        return Instance()->saveData;
    }    // the same, without what has changed since
    static Dictionary<string, string> GetPendingUploadDataMap();
    static bool HasPendingUpload();
    static void ClearUploadPending();
    /// Which texts wait now. Those that have arrived leave, unless they have been written anew since.
    static Dictionary<string, int> GetPendingUploadMarks() { return Instance()->pendingUploadKeys; }
    static void ClearUploadPending(const Dictionary<string, int>& sent);
    static List<string> GetSaveDataKey();
    static Ref<BaseDiskData> FindRecord(const string& className);    // none when there is none
    static string ToJsonData();
    static void MarkSaveDataCtl(Ref<BaseSubSaveData> slot);
    /// Records whose stored text could not be read. It is kept, and not overwritten.
    static List<string> UnreadableKeys();
    static bool CanRead(const Dictionary<string, string>& saveMap);    // it has records, and this game knows them all
    static bool IsFromNewerGame();                                     // some of them only this game can't read

    template <class T> static Ref<T> GetDataFromSaveMap(const Dictionary<string, string>& saveMap) {
        Ref<T> data;
        const string key = GetSaveKey(typeid(T));
        if (auto* text = saveMap.Find(key))
            if (!Guard([&] { data = JsonUtil::FromJson<Ref<T>>(*text); })) LogError("解析存档数据失败: {0}", key);
        return data;
    }
    template <class T> static void SerializeDataToSaveMap(Dictionary<string, string>& saveMap, const Ref<T>& data) {
        const string key = GetSaveKey(typeid(T));
        if (data && !Guard([&] { saveMap[key] = JsonUtil::ToJson(data); })) LogError("序列化存档数据失败: {0}", key);
    }

    void Init();
    void CheckToSave();
    void MarkAllPendingUpload();
    void SetSaveData(const Dictionary<string, string>& map) { saveData = map; }
    static string GetSaveKey(const std::type_info& type) { return "DataFactory_" + Class::NameOf(type); }

private:
    template <class T> void CheckInitDiskData(Ref<T>& record);
    template <class T> Ref<T> InitDiskData(Ref<T> current);
    bool Write(const string& key, const Ref<BaseDiskData>& record);
    Dictionary<string, Ref<BaseDiskData>> diskDataList;
    Dictionary<string, string> saveData;
    Dictionary<string, int> pendingUploadKeys;    // each with the number of its writing
    List<string> unreadable;
    bool isFromNewerGame = false;
    Dictionary<string, string> unknownMembers;    // by key: what a newer game has added to it, ready to be written
    int writings = 0;
    string written;    // new memory costs more than writing does
};

/// The part of the store in which the records lie.
struct GameSubSaveData : SubSaveData<GameSubSaveData> {
    static string DataFactorySaveKeys() { return "DataFactory_SaveKeys"; }
    Ref<DataFactory> SaveData() const { return DataFactory::Instance(); }
    void OnInitHandle() override;
    void OnSaveBeforeHandle(const string& slotName) override;
    void OnLoadAfterHandle(const string& slotName) override;
};
