/*
 * Runs the panel of a workshop or shop: the recipes on offer, the production slots and the sweep
 * that harvests finished ones. Events from SLGModule and the harvest flag lead to UpdateShowData,
 * which gathers them into one rebuild at the end of the frame. That rebuild turns the building's
 * slots into SequenceSelectData entries, and each SequenceSelectItemUI draws its own in
 * OnLoadData. Slots and view share the drag and sweep state kept in InputControlModule; while a
 * sweep runs, the rebuild is put off until the flag falls.
 */
#include "production/views/CombineViewUI.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/views/CombineSelectorUI.h"
#include "production/views/CombineTipsUI.h"
#include "production/views/JumpTimeCountdownUI.h"
#include "production/views/ProduceDrawSelectUI.h"
#include "progress/ObjectStateModule.h"
#include "scene/CMObject.h"
#include "scene/EffectModule.h"
#include "scene/EveningPartyModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/ProgressBarUI.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(SequenceSelectItemUI, PlaySelectItemUI, isComplete, unlockShow, lockShow, needDiamondLabel, timeCountdownUI,
    (progressBarUI), ClickJumpProduce);
DESCRIBE(SequenceSelectUI, BaseGameSelectUIAT);
DESCRIBE(CombineViewUI, BaseCellViewUI, produceDrawSelectUI, sequenceSelectUI, combineSelectorUI, IsProcessing, (point1),
    (cmObject), ClickJumpProduce);

// ---- a slot

void SequenceSelectItemUI::OnEnable() {
    PlaySelectItemUI::OnEnable();
    // The countdown widget calls back into ShowCountdown, so time and bar are refreshed without
    // reloading the slot.
    timeCountdownUI->owner = {Weak(this), &SequenceSelectItemUI::ShowCountdown};
    Listen(SLGModule->SLGEventCenter, SLGEventName::AddProduceSequenceEnd,
        {this, &SequenceSelectItemUI::OnAddProduceSequenceDataHandle});
}
void SequenceSelectItemUI::OnAddProduceSequenceDataHandle(Ref<AddProduceSequenceEndData> added) {
    auto data = Data();
    // The event reaches each enabled slot, so building and slot index must both match before the
    // efficiency is shown at this icon. The locked entry is ruled out first.
    if (data && data->isUnlock && added->buildingUId == data->buildingUId &&
        added->produceSequenceData->slotIndex == data->slotIndex)
        SLGModule->ShowEfficiency(added->produceSequenceData, imageUI->entity->Position());
}

void SequenceSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    auto data = Data();
    // Must be set before IsRipe is asked below, which reads it along with the entry's data.
    isEmpty = data->combineId.empty();
    isPutDownTrigger = isEmpty && InputControlModule->GetCombineSequenceCacheDict().Contains(
                                      this);    // something got ready while a recipe is dragged
    unlockShow->SetActive(data->isUnlock);
    lockShow->SetActive(!data->isUnlock);
    isComplete->SetActive(data->isUnlock && IsRipe());
    // A slot that already took the dragged recipe keeps showing it across a reload, although its
    // data still has no combineId. A locked slot shows its price instead, looked up by its
    // position in the list.
    if (data->isUnlock) SetCombineShow(isPutDownTrigger ? InputControlModule->GetProduceDrawing() : data->combineId);
    else needDiamondLabel->ChangeText(SLGModule->GetUnlockProductFieldNeedDiamond(index));
    ShowCountdown();
}

void SequenceSelectItemUI::ShowCountdown() {
    auto data = Data();
    // A locked or empty slot counts as having 0 seconds left, which hides the countdown and skips
    // the rest.
    const bool isRunning = data->isUnlock && !isEmpty && SLGModule->HasProduceCountdownTime(data->buildingUId, data->slotIndex);
    const float left = isRunning ? SLGModule->GetProduceCountdownTime(data->buildingUId, data->slotIndex) : 0;
    timeCountdownUI->entity->SetActive(left > 0);
    if (left <= 0) return;
    // The full duration is fetched only for a running slot; the bar needs it next to the time
    // left, for instance 30 of 120 seconds.
    const float full = SLGModule->GetProduceCountdownTimeMax(data->buildingUId, data->slotIndex);
    timeCountdownUI->SetTimeRemainderTime(left);
    timeCountdownUI->SetJumpTips(JumpStepType::Production, SLGModule->GetBuildingCombineId(data->buildingUId), full);
    if (progressBarUI) progressBarUI->SetData(ProgressBarData::Of(data->buildingUId, full, left));
}

void SequenceSelectItemUI::SetCombineShow(const string& combineId) {
    // An empty id hides the icon and skips the recipe lookup; HarvestProduce uses this to clear
    // the slot.
    imageUI->entity->SetActive(!combineId.empty());
    if (!combineId.empty()) imageUI->sprite = BuildingObject_CombineCfg::Instance()->GetData(combineId)->GetProductionIcon();
}

void SequenceSelectItemUI::OnPointEnterHandle(Ref<PointerEvent> event) {
    PlaySelectItemUI::OnPointEnterHandle(event);
    if (!Data()->isUnlock) return;
    // A dragged recipe claims each empty slot once: isPutDownTrigger stops a second entry in the
    // cache when the finger leaves and returns. The icon shown until then is a preview, as the
    // slot's data is not changed here.
    if (!isPutDownTrigger && isEmpty && InputControlModule->HasProduceDrawing()) {
        isPutDownTrigger = true;
        SetCombineShow(InputControlModule->GetProduceDrawing());
        InputControlModule->AddCombineSequenceCache(InputControlModule->GetProduceDrawing(), this);
    }
    // Once a press on a ripe slot has begun the sweep, merely entering further ripe slots harvests
    // them.
    if (InputControlModule->IsHarvestSequence() && IsRipe()) HarvestProduce();
}
void SequenceSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    PlaySelectItemUI::OnPointerDownHandle(event);
    if (IsRipe()) HarvestProduce();
}
void SequenceSelectItemUI::OnPointerUpHandle(Ref<PointerEvent> event) {
    PlaySelectItemUI::OnPointerUpHandle(event);
    // Lowering the flag also brings the view up to date, since CombineViewUI listens for this
    // change and rebuilds.
    InputControlModule->SetIsHarvestSequence(false);
}
void SequenceSelectItemUI::HarvestProduce() {
    InputControlModule->SetIsHarvestSequence(true);    // the lists wait until the finger lifts
    // A refused harvest leaves the slot as it was, but the sweep goes on, so the next ripe slot
    // can still be tried.
    if (!InputControlModule->HarvestProduce(Data()->buildingUId, Data()->slotIndex, entity)) return;
    SetCombineShow({});
    isComplete->SetActive(false);
    // Clears the slot by hand because no rebuild comes during the sweep. With isEmpty set, IsRipe
    // turns false and the finger cannot harvest the same slot twice.
    isEmpty = true;
}
void SequenceSelectItemUI::OnClick() {
    PlaySelectItemUI::OnClick();
    // A click on the locked entry starts the purchase check. Among unlocked slots only a filled
    // one whose id has no recipe row answers, with a message.
    if (!Data()->isUnlock) SLGModule->CheckUnlockProductField(Data()->buildingUId, index);
    else if (!isEmpty && !BuildingObject_CombineCfg::Instance()->HasData(Data()->combineId))
        TopMiddleMessage::Show(ItemCfg::Wrapped()->Desc);
}
void SequenceSelectItemUI::ClickJumpProduce() { SLGModule->JumpProduceCountdownTime(Data()->buildingUId, Data()->slotIndex); }

// ---- the view

void CombineViewUI::OnEnable() {
    BaseCellViewUI::OnEnable();
    const auto news = SLGModule->SLGEventCenter;
    Listen(news, SLGEventName::ProduceSequenceDatasChanged, {this, &CombineViewUI::UpdateShowData});
    Listen(news, SLGEventName::ProduceStateDatasChanged, {this, &CombineViewUI::OnState});
    Listen(news, SLGEventName::UnlockProductField, {this, &CombineViewUI::OnUnlockField});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::IsHarvestSequenceChanged,
        {this, &CombineViewUI::OnSweepChanged});
}
void CombineViewUI::OnDisable() {
    BaseCellViewUI::OnDisable();
    EffectModule->RestoreFrontBuildingsVisibility();
    CloseTips();
}
bool CombineViewUI::OnUpdateIsActive(bool isOpen) {
    // One class serves both kinds of building; IsProcessing decides which view type must be
    // selected for this panel to open.
    return BaseCellViewUI::OnUpdateIsActive(isOpen) && !EveningPartyModule->GetIsInRestState() &&
           InputControlModule->GetCellViewSystem()->IsCellViewType(
               IsProcessing ? BuildingViewType::Combine_Processing : BuildingViewType::Combine_Produce);
}
void CombineViewUI::OnShow() {
    BaseCellViewUI::OnShow();
    UpdateShowData();
}
void CombineViewUI::OnClose() {
    BaseCellViewUI::OnClose();
    // Without this the flag would outlive the panel and hold back the rebuild at its next opening.
    if (InputControlModule->IsHarvestSequence())
        InputControlModule->SetIsHarvestSequence(false);    // the finger that sweeps lifts elsewhere
    EffectModule->RestoreFrontBuildingsVisibility();
    // Comes after the base call so that the closed state is seen and the camera is released.
    CheckIsFollow();
    CloseTips();
}
void CombineViewUI::OnCellViewChangedHandle() {
    UpdateShowData();
    CheckIsFollow();
}
void CombineViewUI::CheckIsFollow() {
    if (!cmObject) return;
    // A closed view counts like a missing selection: either way the camera closes instead of
    // following.
    if (auto building = isOpen ? InputControlModule->GetSelectingCellObject() : nullptr)
        cmObject->SetFollowCellObject(building->entity);
    else cmObject->Close();
}
void CombineViewUI::CloseTips() {
    // Calls Close directly, since the card's own CloseTips does nothing while a recipe is dragged.
    if (auto tips = CombineTipsUI::Instance()) tips->Close();
}
void CombineViewUI::BtnCloseView() {
    CloseTips();
    BaseCellViewUI::BtnCloseView();
}
void CombineViewUI::OnSweepChanged() {
    // Makes up for rebuilds skipped during the sweep; the start of a sweep needs none.
    if (!InputControlModule->IsHarvestSequence()) UpdateShowData();
}

void CombineViewUI::UpdateShowData() {
    // needUpdate marks a rebuild already booked: three events in one frame still give one rebuild.
    if (!isOpen || needUpdate) return;
    needUpdate = true;
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({this, [this] {
        // Lowered before the rebuild, so a change raised while it runs can book another one.
        needUpdate = false;
        if (!IsDestroyed()) UpdateShowDataToNewData();
    }});
}

void CombineViewUI::UpdateShowDataToNewData() {
    // Both conditions are tested again, because the panel may have closed or a sweep begun since
    // the rebuild was booked. Replacing the entries in mid-sweep would change the slots under the
    // finger.
    if (!isOpen || InputControlModule->IsHarvestSequence()) return;
    auto building = SelectCellObject();
    if (!building) return LogError("找不到选中中的建筑物");
    const string uid = building->GetUId();
    combineSelectorUI->OnShow(building->buildingObjectId);
    EffectModule->SetFrontBuildingsHide(building);
    produceDrawSelectUI->OpenCombines(
        PlayerModule->GetUnlockPropsAndNextUnlock(building->buildingObjectId).Select([](auto& recipe) {
        return recipe->CombineId;
    }));

    // Buildings tagged XiaoFei get their slots in sorted order. The place in the list may then
    // differ from slotIndex, which is why each entry carries its own.
    const auto slots = building->ConfigData()->BuildingTag == BuildingTagId::XiaoFei
                           ? SLGModule->GetProduceSequenceDatasBySort(uid)
                           : SLGModule->GetProduceSequenceDatas(uid);
    auto entries = slots.Select([&](auto& slot) {
        auto data = New<SequenceSelectData>();
        data->combineId = slot->combineId;
        data->buildingUId = uid;
        data->slotIndex = slot->slotIndex;
        data->isComplete = slot->IsReady();
        data->isUnlock = true;
        return data;
    });
    const auto settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
    // At most one slot is offered at a time, and only until the limit is reached. With 2 default
    // slots and 3 prices the limit is 5: 4 slots still add an offer, 5 do not.
    if (ObjectStateModule->IsUnlock(UnlockId::ShopingButton) &&
        slots.Count() < settings->DefaultUnlockProductFields + settings->UnlockProductFieldsNeedDiamond.Count()) {
        auto forSale = entries.Add(New<SequenceSelectData>());
        forSale->buildingUId = uid;
        // Slot indices count from 0, so the number of existing slots is the index of the next one.
        // isUnlock keeps its default of false, which marks the entry as locked.
        forSale->slotIndex = slots.Count();
    }
    sequenceSelectUI->Open(entries);
}
void CombineViewUI::ClickJumpProduce() {
    // No slot is passed here, unlike in the slot's own handler, which names its slotIndex.
    if (const string uid = SelectedUId(); !uid.empty()) SLGModule->JumpProduceCountdownTime(uid);
    else LogError("当前选中中的建筑物为空！");
}
