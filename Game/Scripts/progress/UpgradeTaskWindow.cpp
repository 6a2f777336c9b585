/*
 * Shows what the next level brings and offers a button that leads to the order building and closes
 * the window.
 */
#include "progress/UpgradeTaskWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "player/PlayerModule.h"
#include "town/build/JumpTo.h"
#include "ui/Controls.h"

DESCRIBE(UpgradeTaskUIControl, BaseObject, descLabel, upgradeBtn, nextLevelRewardSelectUI, OnClickUpgrade);

void UpgradeTaskUIControl::Open() {
    // One call both fills the reward view and returns the text for the label.
    descLabel->ChangeText(nextLevelRewardSelectUI->ShowNextLevel());
    // At the highest level there is nothing left to go for, so the button is hidden.
    upgradeBtn->SetActive(!PlayerModule->IsMaxLevel());
}
void UpgradeTaskUIControl::OnClickUpgrade() {
    JumpTo::Building(BuildingObjectId::Order);
    UpgradeTaskWindow::Instance()->Close(false);
}
