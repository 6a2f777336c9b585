/*
 * Gives each editing mode its own buttons and its own meaning of yes and no. MoveBuildingUI keeps
 * one handler per mode and asks the current one whether to show, what to draw and what a press
 * does. The handlers here keep no state: the mode, the hand and the chosen building are read from
 * InputControlModule at each call. They are all linked to the events together, so one of them can
 * hear news while another is current. MoveBuildingUI sets the back reference before it links them,
 * because the event methods draw through it.
 */
#include "town/build/ui/ModeHandlers.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingTypes.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "town/build/BuildingGroup.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/MoveBuildingUI.h"
#include "town/grid/CellObject.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "util/VokTool.h"

// The switch for aligned strokes is hidden with the rest, so a handler calls this first and then
// turns on what its mode needs.
void BaseModeHandler::HideAllNormalModeButtons() {
    for (auto& button : {moveBuildingUI->confirmBuyButton, moveBuildingUI->ConfirmButton, moveBuildingUI->recycleButton,
             moveBuildingUI->skinButton, moveBuildingUI->flipButton, moveBuildingUI->autoAlignGroup})
        button->SetActive(false);
}
// Having a price and costing something are two things here. A price of 0 still brings the buy
// button, with the word for free on it; no price at all brings the plain button and leaves the
// hidden buy label as it was.
void BaseModeHandler::ShowConfirm(optional<int> price, const char* words) {
    moveBuildingUI->confirmLabel->ChangeText(Localized(words));
    if (price)
        moveBuildingUI->buyButtonLabel->ChangeText(
            *price != 0 ? Format("{0:N0}", *price)
                        : LocalizationManager::Instance()->CheckLocalization("免费", "UI_MoveBuilding_Free"));
    moveBuildingUI->confirmBuyButton->SetActive(bool(price));
    moveBuildingUI->ConfirmButton->SetActive(!price);
}
void BaseModeHandler::ForceRebuildLayout() { VokTool::ForceRebuildLayoutImmediate(moveBuildingUI->updateLayout); }
void BaseModeHandler::UpdateUI() {
    HideAllNormalModeButtons();
    ShowConfirm({});
    // The row is rebuilt last, so that it is measured with the buttons and the words as they now
    // are.
    ForceRebuildLayout();
}

// ---- one in the hand

bool NormalModeHandler::ShouldActivateUI() {
    // A building that is being dragged has no buttons around it, and in multiple selection the
    // hand belongs to another handler.
    return InputControlModule->HasPickUpCellObject() && !InputControlModule->IsMoveingBuilding() &&
           !InputControlModule->IsMultipleSelectMode();
}
void NormalModeHandler::UpdateUI() {
    // Done before the early return, so that the align switch left by quick placing goes even when
    // the hand is empty.
    moveBuildingUI->autoAlignGroup->SetActive(false);
    if (!InputControlModule->HasPickUpCellObject()) return;
    UpdateNormalModeButtons(InputControlModule->GetPickUpCellObjects().Last());
    ForceRebuildLayout();
}
// Nothing is hidden beforehand: for an object that is there, each of the remaining five buttons is
// set to on or off, so none keeps its state from the mode before.
void NormalModeHandler::UpdateNormalModeButtons(const Ref<CellObject>& object) {
    if (!object) return;
    const string& id = object->buildingObjectId;
    // A price is looked up only in building mode and only for an object the player still has to
    // buy; otherwise the plain button is shown.
    const bool isBought = InputControlModule->IsBuildingMode() && PlayerModule->IsNeedBuyBuildingObject(id);
    ShowConfirm(isBought ? optional(BuildingObject_DataCfg::Instance()->GetData(id)->NeedItem) : std::nullopt);
    // One skin leaves nothing to change to, so the button needs at least two.
    moveBuildingUI->skinButton->SetActive(object->Skins().Count() > 1);
    moveBuildingUI->recycleButton->SetActive(!InputControlModule->IsCreateMode());
    moveBuildingUI->flipButton->SetActive(!object->ConfigData()->NotFlip);
}
void NormalModeHandler::HandleConfirm() {
    if (!InputControlModule->HasPickUpCellObject()) return;
    // The place is tested here only in runtime mode. A refused place leaves the building in the
    // hand, and the player can go on moving it.
    if (GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode &&
        !InputControlModule->CheckCanPlace(InputControlModule->GetPickUpCellObjects()))
        return;
    if (InputControlModule->IsBuildingMode()) InputControlModule->CheckPickUpBuildingMoveEnd();
    else InputControlModule->PickUpBuildingMoveEnd();
}
void NormalModeHandler::HandleCancel() { InputControlModule->CancelPickUpBuilding(); }

// ---- several at once

void MultipleSelectModeHandler::AddEventListeners() {
    // RemoveEventListeners has to name the same pairs of event and method. A pair added only here
    // would stay linked after the buttons let go of their handlers.
    const auto news = InputControlModule->InputControlEvent;
    news->AddListener(InputControlEventName::MultipleSelectConfirm, {this, &MultipleSelectModeHandler::OnConfirmed});
    news->AddListener(InputControlEventName::MultipleSelectCancel, {this, &MultipleSelectModeHandler::OnCancelled});
    news->AddListener(InputControlEventName::MultipleSelectModeChanged, {this, &MultipleSelectModeHandler::OnModeChanged});
}
void MultipleSelectModeHandler::RemoveEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    news->RemoveListener(InputControlEventName::MultipleSelectConfirm, {this, &MultipleSelectModeHandler::OnConfirmed});
    news->RemoveListener(InputControlEventName::MultipleSelectCancel, {this, &MultipleSelectModeHandler::OnCancelled});
    news->RemoveListener(InputControlEventName::MultipleSelectModeChanged, {this, &MultipleSelectModeHandler::OnModeChanged});
}
/// The menu has gone, and nothing on the screen says what to do.
static void TellToChoose() { TopMiddleMessage::Show("点一点要一起挪动的建筑。"); }
static void TellToSweep() { TopMiddleMessage::Show("用手指划过要收起来的建筑。"); }

void MultipleSelectModeHandler::OnModeChanged() {
    Log("多选模式状态变化");
    // The hint is for entering with an empty hand. On leaving, the mode is already off when this
    // news comes, and nothing is told.
    if (InputControlModule->IsMultipleSelectMode() && !InputControlModule->HasPickUpCellObject()) TellToChoose();
    // The check comes before the drawing: it is MoveBuildingUI::OnUpdateIsActive that picks the
    // handler for the new mode, and UpdateUI draws with whichever handler is current.
    moveBuildingUI->UpdateIsActive();
    moveBuildingUI->UpdateUI();
}
/// Once something is in the hand, MultipleSelectChildUI asks where it shall stand.
bool MultipleSelectModeHandler::ShouldActivateUI() {
    return InputControlModule->IsMultipleSelectMode() && !InputControlModule->IsMultipleEditMode();
}
void MultipleSelectModeHandler::HandleConfirm() {
    // Yes with an empty hand only repeats the hint, and the selection goes on.
    if (!InputControlModule->HasPickUpCellObject()) return TellToChoose();
    if (InputControlModule->ConfirmMultipleSelectBuildings()) Log("确认多选模式操作");
}
void MultipleSelectModeHandler::HandleCancel() { InputControlModule->CancelMultipleSelectBuildings(); }

// ---- by strokes

void QuickPlaceModeHandler::AddEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    news->AddListener(InputControlEventName::QuickPlaceConfirm, {this, &QuickPlaceModeHandler::OnConfirmed});
    news->AddListener(InputControlEventName::QuickPlaceCancel, {this, &QuickPlaceModeHandler::OnCancelled});
    // This event and the next bring an id and a building, but the methods leave them unread and
    // ask InputControlModule for what holds at that moment.
    news->AddListener(InputControlEventName::SetQuickPlaceBuildingId, {this, &QuickPlaceModeHandler::OnChosen});
    news->AddListener(InputControlEventName::QuickPlaceCreated, {this, &QuickPlaceModeHandler::OnCreated});
}
void QuickPlaceModeHandler::RemoveEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    news->RemoveListener(InputControlEventName::QuickPlaceConfirm, {this, &QuickPlaceModeHandler::OnConfirmed});
    news->RemoveListener(InputControlEventName::QuickPlaceCancel, {this, &QuickPlaceModeHandler::OnCancelled});
    news->RemoveListener(InputControlEventName::SetQuickPlaceBuildingId, {this, &QuickPlaceModeHandler::OnChosen});
    news->RemoveListener(InputControlEventName::QuickPlaceCreated, {this, &QuickPlaceModeHandler::OnCreated});
}
bool QuickPlaceModeHandler::ShouldActivateUI() { return InputControlModule->IsQuickPlace(); }
// Neither yes button is on after this. OnCreated brings one back as soon as a copy stands there to
// be paid for.
void QuickPlaceModeHandler::UpdateUI() {
    HideAllNormalModeButtons();
    moveBuildingUI->autoAlignGroup->SetActive(true);
    // Set without notice, or the switch would report its own refresh to OnAutoAlignChanged as if
    // it had been pressed.
    if (!InputControlModule->quickPlaceBuildingId.empty())
        moveBuildingUI->autoAlignToggle->SetWithoutNotice(InputControlModule->isQuickAutoAlign);
    ForceRebuildLayout();
}
void QuickPlaceModeHandler::HandleConfirm() {
    // If the confirming fails, the chosen building is kept and the player can go on with it.
    if (!InputControlModule->ConfirmQuickPlaceBuildings()) return;
    if (!InputControlModule->quickPlaceBuildingId.empty()) InputControlModule->SetQuickPlaceBuildingId("");
    Log("确认快速放置，批量放下建筑");
}
void QuickPlaceModeHandler::HandleCancel() {
    // The copies go first and the choice after them. With the id empty, OnCreated no longer brings
    // the buttons back.
    InputControlModule->CancelQuickPlaceBuildings();
    InputControlModule->SetQuickPlaceBuildingId("");
    Log("取消快速放置，清除所有临时建筑");
}
void QuickPlaceModeHandler::OnConfirmed() {
    // A building still in the hand is set down only where it may stand; elsewhere it stays in the
    // hand.
    if (InputControlModule->HasPickUpCellObject() &&
        InputControlModule->CheckCanPlace(InputControlModule->GetPickUpCellObjects()))
        InputControlModule->PickUpBuildingMoveEnd();
}
void QuickPlaceModeHandler::OnCancelled() { InputControlModule->CancelPickUpBuilding(); }
// Only the check is needed: if the mode has changed with the choice, it draws the buttons of the
// new handler itself.
void QuickPlaceModeHandler::OnChosen(string) { moveBuildingUI->UpdateIsActive(); }
void QuickPlaceModeHandler::OnCreated(Ref<CellObject>) {
    // News that arrives when no building is chosen must not bring back the buttons.
    if (InputControlModule->quickPlaceBuildingId.empty()) return;
    // The sum is asked for all copies not yet confirmed, not just for the newest, so it is worked
    // out again after each one. It is always a price, so even a sum of 0 uses the buy button.
    ShowConfirm(BuildingGroup(InputControlModule->GetQuickPlaceTempBuildings()).Coins());
    ForceRebuildLayout();
}

void QuickRecycleModeHandler::AddEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    news->AddListener(InputControlEventName::QuickRecycleConfirm, {this, &QuickRecycleModeHandler::OnConfirmed});
    news->AddListener(InputControlEventName::QuickRecycleCancel, {this, &QuickRecycleModeHandler::OnCancelled});
    news->AddListener(InputControlEventName::QuickRecycleModeChanged, {this, &QuickRecycleModeHandler::OnModeChanged});
}
void QuickRecycleModeHandler::RemoveEventListeners() {
    const auto news = InputControlModule->InputControlEvent;
    news->RemoveListener(InputControlEventName::QuickRecycleConfirm, {this, &QuickRecycleModeHandler::OnConfirmed});
    news->RemoveListener(InputControlEventName::QuickRecycleCancel, {this, &QuickRecycleModeHandler::OnCancelled});
    news->RemoveListener(InputControlEventName::QuickRecycleModeChanged, {this, &QuickRecycleModeHandler::OnModeChanged});
}
void QuickRecycleModeHandler::OnModeChanged() {
    // Told on entering only; the same news comes when the mode ends.
    if (InputControlModule->IsQuickRecycleMode()) TellToSweep();
    moveBuildingUI->UpdateIsActive();
    moveBuildingUI->UpdateUI();
}
bool QuickRecycleModeHandler::ShouldActivateUI() { return InputControlModule->IsQuickRecycleMode(); }
void QuickRecycleModeHandler::UpdateUI() {
    HideAllNormalModeButtons();
    // The label is shared with other modes. ShowConfirm writes it at each call, so these words do
    // not stay behind for the next handler that uses it.
    ShowConfirm({}, "都收起来");
    ForceRebuildLayout();
}
void QuickRecycleModeHandler::HandleConfirm() {
    // With nothing swept up there is nothing to confirm, so the hint is given again and the mode
    // is left alone.
    if (InputControlModule->GetQuickRecycleBuildingCount() == 0) return TellToSweep();
    InputControlModule->ConfirmQuickRecycleBuildings();
    Log("确认快速收纳，批量收纳建筑");
}
// Only the swept buildings are dealt with here; MoveBuildingUI::OnClickCancel resets the input
// right after this call.
void QuickRecycleModeHandler::HandleCancel() {
    InputControlModule->CancelQuickRecycleBuildings();
    Log("取消快速收纳，恢复所有建筑显示");
}
