#pragma once
#include "player/NextLevelRewardWindow.h"

struct UpgradeTaskUIParam : Object, IUIParam {};

/// The same for those who tap their level: where to go to reach the next one.
struct UpgradeTaskUIControl : BaseWindowController, ModuleControl {
    void LoadData(const Ref<UpgradeTaskUIParam>& param);
    void OnClickUpgrade();
    Ref<LocalizationLabel> descLabel;
    Ref<Entity> upgradeBtn;
    Ref<::NextLevelRewardSelectUI> nextLevelRewardSelectUI;
};
struct UpgradeTaskWindow : BaseGamePopupWindow {
    static Ref<UpgradeTaskWindow> Instance() { return InstanceOf<UpgradeTaskWindow>(); }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
private:
    Ref<UpgradeTaskUIControl> control;
};
