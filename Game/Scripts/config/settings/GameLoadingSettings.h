#pragma once
#include "resources/Resources.h"

/// A part of the loading bar: what it says, and from where to where it goes.
struct LoadingProgressData : Object {
    string key, title;
    float startProgress = 0, endProgress = 0;
};
/// GameLoadingSettings.asset: how fast the island is built when it loads.
struct GameLoadingSettings : SettingsAsset {
    static Ref<GameLoadingSettings> Instance();
    static bool allowAsyncObstacleLoading();
    Ref<LoadingProgressData> GetLoadingProgress(const string& key) const {
        return loadingProgressList.Find([&](auto& data) { return data->key == key; });
    }
    float groundBuildStep = 128;    // cells in one step
    float secondaryInitSpeed = 10;
    int obstacleBuildStep = 1, obstacleProcessInterval = 1;
    List<Ref<LoadingProgressData>> loadingProgressList;
};
