#include "town/build/ui/ModeHandlers.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/MoveBuildingUI.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "util/VokTool.h"

void BaseModeHandler::HideAllNormalModeButtons() {
    for (auto& button : {moveBuildingUI->confirmBuyButton, moveBuildingUI->ConfirmButton, moveBuildingUI->recycleButton, moveBuildingUI->skinButton, moveBuildingUI->flipButton})
        button->SetActive(false);
}
void BaseModeHandler::ForceRebuildLayout() { VokTool::ForceRebuildLayoutImmediate(moveBuildingUI->updateLayout); }
void BaseModeHandler::UpdateUI() {
    HideAllNormalModeButtons();
    moveBuildingUI->ConfirmButton->SetActive(true);
    ForceRebuildLayout();
}

// ---- one in the hand

bool NormalModeHandler::ShouldActivateUI() {
    return InputControlModule->HasPickUpCellObject() && !InputControlModule->IsMoveingBuilding() && !InputControlModule->IsMultipleSelectMode();
}
void NormalModeHandler::UpdateUI() {
    if (!InputControlModule->HasPickUpCellObject()) return;
    UpdateNormalModeButtons(InputControlModule->GetPickUpCellObjects().Last());
    ForceRebuildLayout();
}
void NormalModeHandler::UpdateNormalModeButtons(const Ref<CellObject>& object) {
    if (!object) return;
    const string& id = object->buildingObjectId;
    const bool isBought = InputControlModule->IsBuildingMode() && PlayerModule->IsNeedBuyBuildingObject(id);
    if (isBought) {
        const int price = BuildingObject_DataCfg::Instance()->GetData(id)->NeedItem;
        moveBuildingUI->buyButtonLabel->ChangeText(price != 0 ? Text(price) : LocalizationManager::Instance()->CheckLocalization("免费", "UI_MoveBuilding_Free"));
    }
    moveBuildingUI->confirmBuyButton->SetActive(isBought);
    moveBuildingUI->ConfirmButton->SetActive(!isBought);
    moveBuildingUI->skinButton->SetActive(object->Skins().Count() > 1);
    moveBuildingUI->recycleButton->SetActive(!InputControlModule->IsCreateMode());
    moveBuildingUI->flipButton->SetActive(!object->ConfigData()->NotFlip);
}
void NormalModeHandler::HandleConfirm() {
    if (!InputControlModule->HasPickUpCellObject()) return;
    if (GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode)
        for (auto& object : InputControlModule->GetPickUpCellObjects())
            if (!SceneBuildModule->IsCanPlaceBuilding(object)) return TopMiddleMessage::Show(InputControlModule->GetBlockName() + "，无法放置！");
    if (InputControlModule->IsBuildingMode()) InputControlModule->CheckPickUpBuildingMoveEnd();
    else InputControlModule->PickUpBuildingMoveEnd();
}
void NormalModeHandler::HandleCancel() { InputControlModule->CancelPickUpBuilding(); }

// ---- several at once

void MultipleSelectModeHandler::AddEventListeners() {
    InputControlModule->InputControlEvent->AddListener(InputControlEventName::MultipleSelectModeChanged, {this, &MultipleSelectModeHandler::OnModeChanged});
}
void MultipleSelectModeHandler::RemoveEventListeners() {
    InputControlModule->InputControlEvent->RemoveListener(InputControlEventName::MultipleSelectModeChanged, {this, &MultipleSelectModeHandler::OnModeChanged});
}
void MultipleSelectModeHandler::OnModeChanged() {
    Log("多选模式状态变化");
    moveBuildingUI->UpdateIsActive();
    moveBuildingUI->UpdateUI();
}
bool MultipleSelectModeHandler::ShouldActivateUI() { return InputControlModule->IsMultipleSelectMode(); }
void MultipleSelectModeHandler::HandleConfirm() { if (InputControlModule->ConfirmMultipleSelectBuildings()) Log("确认多选模式操作"); }
void MultipleSelectModeHandler::HandleCancel() { InputControlModule->CancelMultipleSelectBuildings(); }

void LeaveModeHandler::HandleConfirm() { InputControlModule->ResetInputState(); }
