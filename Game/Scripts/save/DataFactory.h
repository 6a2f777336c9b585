#pragma once
#include "save/SubSaveData.h"

struct BuildingDiskData; struct SLGDiskData; struct ItemDiskData; struct OrderDiskData; struct PlayerDiskData; struct PlayerBuildingDiskData;
struct ObjectStateDiskData; struct TaskDiskData; struct GameStageCleanObstacleTask; struct GameStageDiskData; struct PlayGameDiskData;
struct GachaDiskData; struct AnimalDiskData; struct AnimalSportsMeetingDiskData; struct GuildData; struct GuildTaskDiskData;
struct SportSeasonStageDiskData; struct AdventureDiskData; struct FishingDiskData; struct TimeData; struct BuiltInGamePointsDiskData;
struct DailyActivityDiskData; struct FishingActivityDiskData; struct PeriodicRefreshDiskData; struct BuiltInGameDiskData; struct ShopDiskData;
struct MiniGameDiskData; struct BuffDiskData; struct EveningPartyDiskData; struct DayNightTimeDiskData; struct DailyLoginActivityDiskData;
struct ChatDiskData; struct BattlePassDiskData; struct BattlePassTaskDiskData; struct StatisticsDiskData; struct AnalyticsDiskData;
struct WishDiskData; struct EmailDiskData; struct TownHallDiskData; struct AchievementDiskData; struct LandscapingDataDiskData;
struct ActivityDiskData; struct BuildingFirstSeenDiskData; struct CurrencyFlowDiskData;

ENUM(UserKey, PushNotification = 1, CurrentLevel = 2, HasData = 3, RandomSeed = 4, DataFactory = 5, DataFactorySaveKey = 6);

struct DataFactorySaveKeys : Object {
    List<string> saveKeys;
};

/// Owns the records of the save. Each is a text under its key, "DataFactory_" and the name of its class;
/// only changed ones are written anew and sent.
struct DataFactory : Object {
    Ref<::BuildingDiskData> buildingDiskData;
    Ref<::SLGDiskData> slgDiskData;
    Ref<::ItemDiskData> ItemDiskData;
    Ref<::OrderDiskData> orderDiskData;
    Ref<::PlayerDiskData> PlayerDiskData;
    Ref<::PlayerBuildingDiskData> PlayerBuildingDiskData;
    Ref<::ObjectStateDiskData> ObjectStateDiskData;
    Ref<::TaskDiskData> TaskDiskData;
    Ref<::GameStageCleanObstacleTask> GameStageCleanObstacleTask;
    Ref<::GameStageDiskData> GameStageDiskData;
    Ref<::PlayGameDiskData> PlayGameDiskData;
    Ref<::GachaDiskData> GachaDiskData;
    Ref<::AnimalDiskData> animalDiskData;
    Ref<::AnimalSportsMeetingDiskData> animalSportsMeetingDiskData;
    Ref<::GuildData> guildData;
    Ref<::GuildTaskDiskData> guildTaskDiskData;
    Ref<::SportSeasonStageDiskData> sportSeasonStageDiskData;
    Ref<::AdventureDiskData> adventureDiskData;
    Ref<::FishingDiskData> FishingDiskData;
    Ref<::TimeData> timeData;
    Ref<::BuiltInGamePointsDiskData> BuiltInGamePointsDiskData;
    Ref<::DailyActivityDiskData> dailyActivityDiskData;
    Ref<::FishingActivityDiskData> FishingActivityDiskData;
    Ref<::PeriodicRefreshDiskData> periodicRefreshDiskData;
    Ref<::BuiltInGameDiskData> builtInGameDiskData;
    Ref<::ShopDiskData> shopDiskData;
    Ref<::MiniGameDiskData> miniGameDiskData;
    Ref<::BuffDiskData> BuffDiskData;
    Ref<::EveningPartyDiskData> EveningPartyDiskData;
    Ref<::DayNightTimeDiskData> DayNightTimeDiskData;
    Ref<::DailyLoginActivityDiskData> DailyLoginActivityDiskData;
    Ref<::ChatDiskData> ChatDiskData;
    Ref<::BattlePassDiskData> BattlePassDiskData;
    Ref<::BattlePassTaskDiskData> BattlePassTaskDiskData;
    Ref<::StatisticsDiskData> statisticsDiskData;
    Ref<::AnalyticsDiskData> analyticsDiskData;
    Ref<::WishDiskData> WishDiskData;
    Ref<::EmailDiskData> EmailDiskData;
    Ref<::TownHallDiskData> TownHallDiskData;
    Ref<::AchievementDiskData> AchievementDiskData;
    Ref<::LandscapingDataDiskData> LandscapingDataDiskData;
    Ref<::ActivityDiskData> ActivityDiskData;
    Ref<::BuildingFirstSeenDiskData> BuildingFirstSeenDiskData;
    Ref<::CurrencyFlowDiskData> CurrencyFlowDiskData;

    static Ref<DataFactory> Instance();
    /// Takes over a save; none: the records as they are.
    static void LoadData(const Dictionary<string, string>* saveData, bool setAllPending);
    /// The older form: all records in one text.
    static void SetData(const string& json);
    static void DeleteGameData();
    static void SaveData();                              // something has changed: the store saves when it is due
    static void CheckDirtyAndSave() { SaveData(); }
    static bool HasDirty();
    static const Dictionary<string, string>& GetSaveJsonDataMap();
    static Dictionary<string, string> GetPendingUploadDataMap();
    static bool HasPendingUpload();
    static void ClearUploadPending();
    /// Which texts wait now. Those that have arrived leave, unless they have been written anew since.
    static Dictionary<string, int> GetPendingUploadMarks() { return Instance()->pendingUploadKeys; }
    static void ClearUploadPending(const Dictionary<string, int>& sent);
    static List<string> GetSaveDataKey();
    static Ref<BaseDiskData> FindRecord(const string& className);        // none when there is none
    static string ToJsonData();
    static void MarkSaveDataCtl(Ref<BaseSubSaveData> slot);
    /// Records whose stored text could not be read. It is kept, and not overwritten.
    static List<string> UnreadableKeys();
    static bool IsFromNewerGame();                       // some of them only this game can't read

    template <class T> static Ref<T> GetDataFromSaveMap(const Dictionary<string, string>& saveMap) {
        Ref<T> data;
        const string key = GetSaveKey(typeid(T));
        if (auto* text = saveMap.Find(key)) if (!Guard([&] { data = JsonUtil::FromJson<Ref<T>>(*text); })) LogError("解析存档数据失败: {0}", key);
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
    void Write(const string& key, const Ref<BaseDiskData>& record);
    Dictionary<string, Ref<BaseDiskData>> diskDataList;
    Dictionary<string, string> saveData;
    Dictionary<string, int> pendingUploadKeys;           // each with the number of its writing
    List<string> unreadable;
    bool isFromNewerGame = false;
    int writings = 0;
    string written;                                      // new memory costs more than writing does
};

/// The part of the store in which the records lie.
struct GameSubSaveData : SubSaveData<GameSubSaveData> {
    static string DataFactorySaveKeys() { return "DataFactory_SaveKeys"; }
    Ref<DataFactory> SaveData() const { return DataFactory::Instance(); }
    void OnInitHandle() override;
    void OnSaveBeforeHandle(const string& slotName) override;
    void OnLoadAfterHandle(const string& slotName) override;
};
