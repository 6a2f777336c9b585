#pragma once
#include "player/NextLevelRewardWindow.h"

/// The same for those who tap their level: where to go to reach the next one.
struct UpgradeTaskUIControl : BaseObject, ModuleControl {
    void Open();
    void OnClickUpgrade();
    Ref<LocalizationLabel> descLabel;
    Ref<Entity> upgradeBtn;
    Ref<::NextLevelRewardSelectUI> nextLevelRewardSelectUI;
};
struct UpgradeTaskWindow : WindowOf<UpgradeTaskWindow, UpgradeTaskUIControl> {};
