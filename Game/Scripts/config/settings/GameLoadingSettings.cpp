/*
 * Fetches the loading settings asset and decides whether obstacles may load asynchronously, which
 * hangs on the quick load mode and not on the asset.
 */
#include "config/settings/GameLoadingSettings.h"
#include "settings/SettingsModule.h"

DESCRIBE(LoadingProgressData, Object, key, title, startProgress, endProgress);
DESCRIBE(GameLoadingSettings, SettingsAsset, groundBuildStep, secondaryInitSpeed, obstacleBuildStep, obstacleProcessInterval,
    loadingProgressList);

Ref<GameLoadingSettings> GameLoadingSettings::Instance() {
    return SettingsOf<GameLoadingSettings>(
        "Config/GameLoadingSettings", "GameLoadingSettings not found in Resources/Settings/! Please create one.");
}
bool GameLoadingSettings::allowAsyncObstacleLoading() {
    // Open alone allows it. The settings module has to exist before this is asked.
    return ModuleControl::SettingsModule->GetLoadQuickMode() == LoadQuickMode::Open;
}
