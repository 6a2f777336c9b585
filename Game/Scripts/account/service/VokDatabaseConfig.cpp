/*
 * Picks the data service entry whose platform matches the configured databaseName and fills its
 * empty credentials from the service place the game runs in. GetAppId and GetAppKey both go
 * through GetDatabaseData, so a platform without an entry gives them an empty string.
 */
#include "account/service/VokDatabaseConfig.h"
#include "account/service/ServiceConfig.h"

DESCRIBE(VokDatabaseData, void, name, databaseName, appId, appKey, masterKey);
DESCRIBE(VokDatabaseConfig, BaseScriptableObject, databaseName, databaseDataList);

Ref<VokDatabaseConfig> VokDatabaseConfig::Instance() {
    static PerGame<Ref<VokDatabaseConfig>> instance;
    // The instance is made from the loaded asset once; if the load fails it stays empty and the
    // next call tries again.
    if (!instance)
        if (auto asset = Load<VokDatabaseConfig>("Config/VokDatabaseConfig")) instance = New<VokDatabaseConfig>(*asset);
    return instance;
}

optional<VokDatabaseData> VokDatabaseConfig::GetDatabaseData() const {
    const int index = databaseDataList.FindIndex([&](auto& entry) { return entry.databaseName == databaseName; });
    if (index < 0) {
        LogError("未找到平台{0}的数据库配置", databaseName);
        return {};
    }
    // A copy, so filling the gaps below leaves databaseDataList as it was loaded.
    auto entry = databaseDataList[index];
    const auto place = WendleGameService::ServicePlace::Here();
    if (entry.appId.empty()) entry.appId = place.appId;
    if (entry.appKey.empty()) entry.appKey = place.appKey;
    if (entry.masterKey.empty()) entry.masterKey = place.masterKey;
    return entry;
}
string VokDatabaseConfig::GetAppId() const {
    auto entry = GetDatabaseData();
    return entry ? entry->appId : "";
}
string VokDatabaseConfig::GetAppKey() const {
    auto entry = GetDatabaseData();
    return entry ? entry->appKey : "";
}
