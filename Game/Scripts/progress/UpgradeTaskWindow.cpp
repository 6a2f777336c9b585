#include "progress/UpgradeTaskWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "player/PlayerModule.h"
#include "town/build/InputControlModule.h"
#include "ui/Controls.h"

DESCRIBE(UpgradeTaskUIParam, Object);
DESCRIBE(UpgradeTaskUIControl, BaseWindowController, descLabel, upgradeBtn, nextLevelRewardSelectUI, OnClickUpgrade);
DESCRIBE(UpgradeTaskWindow, BaseGamePopupWindow);

void UpgradeTaskUIControl::LoadData(const Ref<UpgradeTaskUIParam>&) {
    descLabel->ChangeText(nextLevelRewardSelectUI->ShowNextLevel());
    upgradeBtn->SetActive(!PlayerModule->IsMaxLevel());
}
void UpgradeTaskUIControl::OnClickUpgrade() {
    InputControlModule->JumpToBuildingObject(BuildingObjectId::Order);
    linkWindow->Close(false);
}

void UpgradeTaskWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    control = GetComponent<UpgradeTaskUIControl>();
    control->Init(this);
}
void UpgradeTaskWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    control->LoadData(As<UpgradeTaskUIParam>(param));
}
