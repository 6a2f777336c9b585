/*
 * Shows the active buffs of chosen kinds as a list of labels, and the bubble that leads to the
 * academy. Changes of buffs or of the tapped building ask for a refresh in the next frame, which
 * filters the buffs and hands only their ids to the rows; each row then looks up its own texts.
 * The bubble asks BuffModule whether some study can be paid for now.
 */
#include "items/BuffLabels.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "town/build/BuildEvents.h"
#include "town/build/JumpTo.h"
#include "town/grid/CellObject.h"
#include "ui/Controls.h"

DESCRIBE(BuffLabelSelectItemUI, SelectItemUI, descPanel, sourceLabel, descLabel);
DESCRIBE(BuffLabelSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuffLabelUI, BaseObject, buffTypes, buffLabelSelectUI);
DESCRIBE(BuffLevelUpTipUI, StaticBubbleTip);

void BuffLabelSelectItemUI::OnLoadData() {
    const auto buff = BuffModule->GetBuffVO(GetIData<BuffLabelSelectData>()->buffId);
    // A buff without an effect text goes by its name. The value is that of the stage really
    // reached: 5 percent per stage at stage 2 reads 10%.
    SetData(Format(Localized("{0}{1}", "UI_Buff_Amount"), buff->BuffEffectDesc.empty() ? buff->BuffName : buff->BuffEffectDesc,
                BuffModule->GetBuffValueDescById(buff->BuffId, false)),
        buff->GetIcon());
    sourceLabel->ChangeText(Localized(buff->GetBuffSource()));
    descLabel->ChangeText(buff->Description);
    // A row that is loaded again starts folded, whatever the tap before had done.
    descPanel->SetActive(false);
}

void BuffLabelUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged, {this, &BuffLabelUI::UpdateLater});
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChanged, {this, &BuffLabelUI::UpdateLater});
    UpdateLater();
}
// The weak reference lets the label go away before the next frame comes.
void BuffLabelUI::UpdateLater() { ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &BuffLabelUI::UpdateData}); }
void BuffLabelUI::UpdateData() {
    const auto building = BuildingNow::GetSelectingCellObject();
    List<Ref<BuffVO>> kept;
    // Rows come in the order of buffTypes first. A kind named twice there would list its buffs
    // twice.
    for (auto type : buffTypes)
        for (auto& buff : BuffModule->GetActiveBuffListByType(type))
            if (!buff->HasTarget() || (building && buff->TargetBuildingId.Contains(building->buildingObjectId))) kept.Add(buff);
    if (kept.IsEmpty()) buffLabelSelectUI->Close();
    buffLabelSelectUI->OpenEach(kept, [](const Ref<BuffVO>& buff, const Ref<BuffLabelSelectData>& entry) {
        entry->buffId = buff->BuffId;
    }, {this, &BuffLabelUI::OnChangeSelectBuff});
}
void BuffLabelUI::OnChangeSelectBuff(Ref<BuffLabelSelectItemUI> tapped) {
    // Folds all rows but the tapped one, and that one too if it was open, so at most one is
    // unfolded.
    for (auto& label : buffLabelSelectUI->GetListAT())
        label->descPanel->SetActive(label == tapped && !label->descPanel->IsActive());
}

void BuffLevelUpTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &BuffLevelUpTipUI::OnPropChanged});
    Listen(BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged,
        {this, &BuffLevelUpTipUI::UpdateState});    // the next step costs more
}
void BuffLevelUpTipUI::OnPropChanged(string itemId) {
    // Other items cannot pay for a study, so they are spared the walk through all lessons.
    if (BuffModule->CheckIsInstituteLevelUpItem(itemId)) UpdateState();
}
bool BuffLevelUpTipUI::CheckItemEnoughToUnlockBuff() const { return !BuffModule->NextLesson().empty(); }
void BuffLevelUpTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    JumpTo::Building(BuildingObjectId::Institute);
}
