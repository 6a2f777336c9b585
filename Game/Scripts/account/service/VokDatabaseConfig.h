#pragma once
#include "ui/BaseObject.h"

struct VokDatabaseData {
    string name;
    string databaseName;                // of the platform that it is for
    string appId, appKey, masterKey;    // empty: those that the services have made
};

/// The application at the data service that this build talks to: Config/VokDatabaseConfig.asset.
struct VokDatabaseConfig : BaseScriptableObject {
    static Ref<VokDatabaseConfig> Instance();
    optional<VokDatabaseData> GetDatabaseData() const;
    string GetAppId() const;
    string GetAppKey() const;

    string databaseName;
    List<VokDatabaseData> databaseDataList;
};
