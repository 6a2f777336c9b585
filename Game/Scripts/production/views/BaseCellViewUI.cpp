/*
 * Decides when panels around the chosen building are visible. On enabling, a panel subscribes to
 * the changes that can affect this, and each of them leads to UpdateIsActive, which asks
 * OnUpdateIsActive. BaseFarmViewUI adds conditions of its own to those of BaseCellViewUI.
 */
#include "production/views/BaseCellViewUI.h"
#include "production/SLGModule.h"
#include "scene/EveningPartyModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(BaseCellViewUI, BaseActiveEffectUI, BtnCloseView);
DESCRIBE(BaseFarmViewUI, BaseCellViewUI);

void BaseCellViewUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    const auto news = InputControlModule->InputControlEvent;
    const Action<> check{this, &BaseCellViewUI::UpdateIsActive};
    // Unlike the other events, this one also calls OnCellViewChangedHandle, so derived panels can
    // refill themselves.
    Listen(news, InputControlEventName::OnCellViewChanged, {this, &BaseCellViewUI::OnCellViewChanged});
    Listen(news, InputControlEventName::ChangedUseingFarmItemId, check);
    Listen(news, InputControlEventName::ChangedUsingCombineItemId, check);
    Listen(news, InputControlEventName::IsHarvestChanged, check);
    Listen(news, InputControlEventName::IsWateringChanged, check);
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, check);
    Listen(LevelSceneView::Instance()->OnBuildingModeStateChanged, {this, &BaseCellViewUI::OnBuildingModeStateChanged});
    // Events sent before the panel was enabled were missed, so the present state is applied once
    // by hand.
    UpdateIsActive();
    OnCellViewChangedHandle();
}
void BaseCellViewUI::OnCellViewChanged() {
    UpdateIsActive();
    OnCellViewChangedHandle();
}
bool BaseCellViewUI::OnUpdateIsActive(bool isOpen) {
    // Every condition must hold: no CG playing, a view open and not about to close, no farm item
    // in use and no building mode.
    return !PlayModule->IsPlayCGMode() && BaseActiveEffectUI::OnUpdateIsActive(isOpen) &&
           !InputControlModule->IsNeedCloseCellView() && InputControlModule->HasCellView() &&
           !InputControlModule->HasUseingFarmItem() && !InputControlModule->IsBuildingMode();
}
Ref<CellObject> BaseCellViewUI::SelectCellObject() const { return InputControlModule->GetSelectingCellObject_UI(); }
string BaseCellViewUI::SelectedUId() const {
    // Nothing selected gives an empty uid.
    auto object = InputControlModule->GetSelectingCellObject();
    return object ? object->GetUId() : string();
}
void BaseCellViewUI::BtnCloseView() {
    // There may be no view system to close.
    if (auto views = InputControlModule->GetCellViewSystem()) views->CloseByUserControl();
}

void BaseFarmViewUI::OnEnable() {
    BaseCellViewUI::OnEnable();
    Listen(
        SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged, {this, &BaseFarmViewUI::OnProduceStateDatasChanged});
}
bool BaseFarmViewUI::OnUpdateIsActive(bool isOpen) {
    // The base check has to come first: it requires an open cell view before GetCellViewSystem()
    // is dereferenced here.
    return BaseCellViewUI::OnUpdateIsActive(isOpen) && InputControlModule->GetCellViewSystem()->IsFarmView() &&
           !EveningPartyModule->GetIsInRestState();
}
