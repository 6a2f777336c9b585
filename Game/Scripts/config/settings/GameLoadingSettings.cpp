#include "config/settings/GameLoadingSettings.h"
#include "settings/SettingsModule.h"

DESCRIBE(LoadingProgressData, Object, key, title, startProgress, endProgress);
DESCRIBE(GameLoadingSettings, SettingsAsset, groundBuildStep, secondaryInitSpeed, obstacleBuildStep, obstacleProcessInterval,
         loadingProgressList);

Ref<GameLoadingSettings> GameLoadingSettings::Instance() {
    static PerGame<Ref<GameLoadingSettings>> _instance;
    if (!_instance) _instance = Load<GameLoadingSettings>("Config/GameLoadingSettings");
    if (!_instance) LogError("GameLoadingSettings not found in Resources/Settings/! Please create one.");
    return _instance;
}
bool GameLoadingSettings::allowAsyncObstacleLoading() { return ModuleControl::SettingsModule->GetLoadQuickMode() == LoadQuickMode::Open; }
