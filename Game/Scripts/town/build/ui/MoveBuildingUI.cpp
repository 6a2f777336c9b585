/*
 * Shows the editing buttons and passes their presses on. News about the hand or the mode leads to
 * a check that picks the handler for the current input mode, takes over the list of held buildings
 * and decides whether the buttons are seen. Yes and no go to that handler, while recycling,
 * flipping and changing the skin work on the first building of the list taken at the last check.
 * MultipleSelectChildUI is a second pair of buttons for moving several buildings; it listens for
 * itself and speaks to InputControlModule directly.
 */
#include "town/build/ui/MoveBuildingUI.h"
#include "config/settings/GlobalSettingCfg.h"
#include "flow/BehaviorActionModule.h"
#include "player/PlayerModule.h"
#include "scene/TumbroSceneInput.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/ModeHandlers.h"
#include "town/designs/LandscapingModes.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "util/VokTool.h"
#include "views/LevelSceneView.h"

DESCRIBE(MoveBuildingUI, BaseActiveEffectUI, confirmBuyButton, ConfirmButton, recycleButton, flipButton, skinButton,
    buyButtonLabel, confirmLabel, autoAlignGroup, autoAlignToggle, landscapingControlPointsGroup, landscapingControlPoints,
    updateLayout, OnClickMoveEnd, OnClickCancel, OnClickRecycle, OnClickFlip, OnClickChangeSkin);
DESCRIBE(MultipleSelectChildUI, BaseActiveEffectUI, OnClickMoveEnd, OnClickCancel);

using Mode = InputControlMode;

void MoveBuildingUI::OnAddEventLink() {
    BaseActiveEffectUI::OnAddEventLink();
    // Made anew at each linking, so no handler brings anything over from the last time.
    modeHandlers = {{Mode::None, New<NormalModeHandler>()}, {Mode::MultipleSelect, New<MultipleSelectModeHandler>()},
        {Mode::QuickPlace, New<QuickPlaceModeHandler>()}, {Mode::QuickRecycle, New<QuickRecycleModeHandler>()},
        {Mode::LandscapingSelection, New<LandscapingSelectionModeHandler>()},
        {Mode::LandscapingPlacement, New<LandscapingPlacementModeHandler>()}};
    // With no current handler, the next check is sure to find a change and to draw the buttons.
    currentModeHandler = nullptr;
    // One action serves six events. OnRemoveEventLink builds its equal from the same object and
    // method, and that is how the listeners are found again.
    const Action<> check{this, &MoveBuildingUI::UpdateIsActive};
    const auto news = InputControlModule->InputControlEvent;
    news->AddListener(InputControlEventName::PickUpBuildingChanged, {this, &MoveBuildingUI::OnPickUpBuildingChanged});
    news->AddListener(InputControlEventName::PickUpBuildingMoveStateChanged, check);
    news->AddListener(InputControlEventName::InputModeReset, check);
    news->AddListener(InputControlEventName::OnSkinUIStateChanged, {this, &MoveBuildingUI::OnSkinUIStateChanged});
    LevelSceneView::Instance()->OnMultipleSelectModeStateChanged += check;
    LevelSceneView::Instance()->OnMultipleEditModeStateChanged += check;
    LevelSceneView::Instance()->OnQuickPlaceModeStateChanged += check;
    LevelSceneView::Instance()->OnQuickRecycleModeStateChanged += check;
    // The switch takes the module's value before its own listener is added, and without notice, so
    // nothing is written back.
    autoAlignToggle->SetWithoutNotice(InputControlModule->isQuickAutoAlign);
    autoAlignToggle->onChange += {this, &MoveBuildingUI::OnAutoAlignChanged};
    for (auto& [mode, handler] : modeHandlers) {
        // The reference has to be there before the listeners, since their methods draw through it.
        handler->moveBuildingUI = this;
        handler->AddEventListeners();
    }
}
void MoveBuildingUI::OnRemoveEventLink() {
    BaseActiveEffectUI::OnRemoveEventLink();
    const Action<> check{this, &MoveBuildingUI::UpdateIsActive};
    const auto news = InputControlModule->InputControlEvent;
    news->RemoveListener(InputControlEventName::PickUpBuildingChanged, {this, &MoveBuildingUI::OnPickUpBuildingChanged});
    news->RemoveListener(InputControlEventName::PickUpBuildingMoveStateChanged, check);
    news->RemoveListener(InputControlEventName::InputModeReset, check);
    news->RemoveListener(InputControlEventName::OnSkinUIStateChanged, {this, &MoveBuildingUI::OnSkinUIStateChanged});
    LevelSceneView::Instance()->OnMultipleSelectModeStateChanged -= check;
    LevelSceneView::Instance()->OnMultipleEditModeStateChanged -= check;
    LevelSceneView::Instance()->OnQuickPlaceModeStateChanged -= check;
    LevelSceneView::Instance()->OnQuickRecycleModeStateChanged -= check;
    autoAlignToggle->onChange -= {this, &MoveBuildingUI::OnAutoAlignChanged};
    // The handlers are unlinked but stay in the dictionary until the next linking replaces them.
    for (auto& [mode, handler] : modeHandlers) handler->RemoveEventListeners();
}

void MoveBuildingUI::UpdateCurrentModeHandler() {
    // A new input mode needs its entry in OnAddEventLink first, because the handler found here is
    // used at once.
    const auto next = modeHandlers.Get(InputControlModule->inputMode);
    // The check runs often, and the buttons are drawn again only when the mode has really changed.
    if (next == currentModeHandler) return;
    currentModeHandler = next;
    currentModeHandler->UpdateUI();
}
bool MoveBuildingUI::OnUpdateIsActive(bool isActive) {
    // Has to come first: the answer below is asked of the handler that fits the present mode.
    UpdateCurrentModeHandler();
    pickUpCellObjects = InputControlModule->GetPickUpCellObjects();
    const bool isInHand =
        !pickUpCellObjects.IsEmpty() && !InputControlModule->IsMoveingBuilding() && !InputControlModule->IsMultipleSelectMode();
    // An open skin list hides the buttons whatever else holds. Otherwise the handler's yes is
    // enough, and the base class is not asked. If the handler says no, a filled and resting hand
    // outside multiple selection can still show them, provided the base class agrees.
    return !isSkinListOpen &&
           (currentModeHandler->ShouldActivateUI() || (isInHand && BaseActiveEffectUI::OnUpdateIsActive(isActive)));
}
void MoveBuildingUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    // The handler may be the same as before the buttons were closed, and then the check has drawn
    // nothing; what they show could be out of date.
    UpdateUI();
    OnClickOpenSkinwindow();
}
void MoveBuildingUI::OnClose() {
    BaseActiveEffectUI::OnClose();
    OnClickCloseSkinwindow();
}
void MoveBuildingUI::Update() {
    // There is no handler between the linking and the first check.
    if (currentModeHandler) currentModeHandler->OnUpdate();
}
void MoveBuildingUI::LateUpdate() {
    if (currentModeHandler) currentModeHandler->OnLateUpdate();
}
void MoveBuildingUI::UpdateUI() {
    if (currentModeHandler) currentModeHandler->UpdateUI();
}

void MoveBuildingUI::OnPickUpBuildingChanged() {
    UpdateIsActive();
    // The drawing waits until the other changes of this frame are done. The reference is weak, so
    // waiting does not keep the buttons alive.
    if (IsOpen()) ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), &MoveBuildingUI::UpdateAtEndOfFrame});
}
void MoveBuildingUI::UpdateAtEndOfFrame() {
    // Asked again, because they may have closed since the drawing was ordered.
    if (IsOpen()) UpdateUI();
}
void MoveBuildingUI::OnSkinUIStateChanged(bool isOpen) {
    // Stored before the check, which reads it: opening the list hides the buttons, closing it lets
    // them return.
    isSkinListOpen = isOpen;
    UpdateIsActive();
}

void MoveBuildingUI::OnAutoAlignChanged(bool isOn) { InputControlModule->isQuickAutoAlign = isOn; }

// ---- its buttons

void MoveBuildingUI::OnClickMoveEnd() { currentModeHandler->HandleConfirm(); }
void MoveBuildingUI::OnClickCancel() {
    // The handler undoes its work while its mode still holds; only then is the input reset.
    currentModeHandler->HandleCancel();
    Log("MoveBuildingUI: 取消按钮点击");
    InputControlModule->ResetInputState();
}

bool MoveBuildingUI::CanRecycleBuilding(const Ref<CellObject>& object) const {
    // A building whose time is up counts as finished even if it is not yet marked complete. A null
    // object gives false.
    return object && (PlayerModule->IsBuildingComplete(object->GetUId()) || PlayerModule->IsBuildingTimeEnd(object->GetUId()));
}
void MoveBuildingUI::OnClickRecycle() {
    const auto object = pickUpCellObjects.IsEmpty() ? nullptr : pickUpCellObjects[0];
    if (!object) return LogWarning("OnClickRecycle: upCellObject已被销毁");
    if (!CanRecycleBuilding(object)) return TopMiddleMessage::Show("建筑施工中");
    constexpr float SecondTap = 0.4f;    // the next one lies in the hand before the finger is up
    // Tested after the refusals, so a refused tap does not start the wait. A second tap 0.3
    // seconds after a good one is dropped, one after 0.5 seconds counts.
    if (!::BehaviorActionModule::Instance()->CheckCD("OnClickRecycle", SecondTap)) return;
    // Id and place are read before the recycling, after which the object should no longer be
    // asked.
    const string id = object->buildingObjectId;
    const Vector3 place = object->entity->Position();
    InputControlModule->RecyclePickUpBuilding();
    auto others = SceneBuildModule->GetCellObjects(id);
    // The list may still hold the building just put away, and it must not be picked up again.
    others.Remove(object);
    const auto next = InputControlModule->GetNextCellObject(others, place);
    // With no other of its kind, or one that has an obstacle, nothing new is picked up and the run
    // of recycling ends.
    if (!next || next->HasObstacleObject()) return;
    InputControlModule->PickUpBuilding(next);
    InputControlModule->FocusToObject(next);
}
void MoveBuildingUI::OnClickFlip() {
    if (!pickUpCellObjects.IsEmpty()) pickUpCellObjects[0]->SetFlip(!pickUpCellObjects[0]->GetFlip());
}
void MoveBuildingUI::OnClickChangeSkin() {
    if (!pickUpCellObjects.IsEmpty()) pickUpCellObjects[0]->ChangeNextSkin();
}

void MoveBuildingUI::OnClickOpenSkinwindow() {
    // OnShow calls this each time, so it decides for itself: the skin view opens only for two or
    // more held buildings, outside quick placing and quick recycling, and is given the first of
    // them.
    if (InputControlModule->IsQuickPlace() || InputControlModule->IsQuickRecycleMode() || pickUpCellObjects.Count() < 2) return;
    if (auto input = TumbroSceneInput::Instance()) input->OpenCellObjectSkinView(pickUpCellObjects[0]);
}
void MoveBuildingUI::OnClickCloseSkinwindow() {
    if (auto input = TumbroSceneInput::Instance()) input->CloseCellObjectSkinView();
}

// ---- several at once

void MultipleSelectChildUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(LevelSceneView::Instance()->OnMultipleEditModeStateChanged, {this, &MultipleSelectChildUI::UpdateIsActive});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::PickUpBuildingMoveEnd,
        {this, &MultipleSelectChildUI::OnPickUpBuildingMoveEnd});
}
bool MultipleSelectChildUI::OnUpdateIsActive(bool isActive) {
    return BaseActiveEffectUI::OnUpdateIsActive(isActive) && InputControlModule->IsMultipleEditMode() &&
           InputControlModule->IsBuildingMode();
}
void MultipleSelectChildUI::OnPickUpBuildingMoveEnd() {
    // Bound to the event rather than to the button, so the mode also ends when the buildings are
    // set down by another way.
    if (InputControlModule->IsMultipleEditMode()) LevelSceneView::Instance()->ExitMultipleEditMode();
}
void MultipleSelectChildUI::OnClickMoveEnd() {
    const auto& picked = InputControlModule->GetPickUpCellObjects();
    if (picked.IsEmpty()) return;
    // A refusal comes before anything is changed: the buildings stay in the hand and both modes
    // stay on.
    if (GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsRuntimeMode && !SceneBuildModule->IsCanPlaceBuildings(picked))
        return TopMiddleMessage::Show("此处无法放置！");
    // The buildings are set down while the selection still holds them; leaving the mode comes
    // after.
    InputControlModule->PickUpBuildingMoveEnd();
    InputControlModule->ExitMultipleSelectMode();
    InputControlModule->SaveWhatStands();    // only now the hand is empty
}
void MultipleSelectChildUI::OnClickCancel() { InputControlModule->CancelMultipleSelectBuildings(); }
