/*
 * Fills the rows of a stage's reward list and target list from their data, and handles the button
 * on a target. OnLoadData copies an entry into the row's controls; JumpToBuildingObject reads the
 * same entry later to find the way.
 */
#include "tasks/GameStageLists.h"
#include "config/items/ItemCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "localization/LocalizationManager.h"
#include "town/build/JumpTo.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(GameStageRewardItemUI, PlaySelectItemUI);
DESCRIBE(GameStageRewardUI, BaseGameSelectUIAT);
DESCRIBE(GameStageTargetItemUI, PlaySelectItemUI, target, desc, completionIcon, button, JumpToBuildingObject);
DESCRIBE(GameStageTargetUI, BaseGameSelectUIAT);

void GameStageRewardItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->icon, IData->count);
    vo = ItemCfg::Instance()->GetData(IData->ItemId);
}

void GameStageTargetItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    target->ChangeText(IData->target);
    desc->ChangeText(IData->desc);
    completionIcon->SetActive(IData->isComplete);
    button->SetActive(!IData->isComplete);
}
void GameStageTargetItemUI::JumpToBuildingObject() {
    const string id = IData->targetId;
    // Ruins win over targetId, as their own task finds the place.
    if (const auto ruins = IData->ruins) {
        UIExtensionModule->CloseWindow("TodoListWindow");
        return ruins->JumpToTarget();
    }
    if (JumpTo::Building(id)) return UIExtensionModule->CloseWindow("TodoListWindow");
    const string name = BuildingObjectSceneInfoCfg::Instance()->GetData(id)->BuildingName;
    const auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(id);
    // Without an unlock row there is no rows[0] to take a level from, so the text says that it
    // isn't built.
    const bool isLocked = SceneBuildModule->GetIsBuildingNeedUnlock(id) && !rows.IsEmpty();
    AlertWindow::Show({.content = isLocked ? Format(Localized("{0}建筑{1}级后解锁"), name, rows[0]->UnlockLevel)
                                           : Format(Localized("{0}建筑没有建造"), name),
        .buttonType = AlertButtonType::confirm});
}
