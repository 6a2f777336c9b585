#pragma once
#include "ui/BaseObject.h"

/// When this game was built, and for which saves: Config/BuildVerShowData.asset. Whoever builds one for players writes it there.
struct BuildVerShowData : BaseScriptableObject {
    static Ref<BuildVerShowData> Instance();
    string GetBuildTime() const { return BuildTime; }
    int GetSaveDataVer() const { return SaveDataVer; }
    void SetBuildTime();
    string BuildTime;    // "20240131_09"
    int SaveDataVer = 0;
};
