#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/units/SceneUnitCfg.h"
#include "production/views/UnitWorkStateUI.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(AnimalSelectItemUI, PlaySelectItemUI, tagTypeIconUI, animalAttributesValue, selectingIndex, selectStateMarks, unitWorkStateUI);
DESCRIBE(AnimalSelectUI, BaseGameSelectUIAT);
DESCRIBE(AnimalGroupUIControl, BaseObject, animItemSelectUI, groupNumberLabel, hint, ClickSave);

void AnimalSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = AnimalModule->GetSceneUnitVO(IData->unitId);
    SetData(row->SceneUnitName);
    SetData(row->GetIcon());
    animalAttributesValue->ChangeText(Format("{0}", RoundToInt(IData->value)));
    selectStateMarks->SetActive(IData->place >= 0);
    selectingIndex->ChangeText(IData->place + 1);
    const auto animal = AnimalModule->GetAnimalData(IData->unitId);
    unitWorkStateUI->entity->SetActive(bool(animal));
    if (!animal) return;
    tagTypeIconUI->sprite = animal->AnimalInfoVO()->GetTalentIcon();
    unitWorkStateUI->SetData(animal);
}

void AnimalGroupUIControl::Open(Ref<AnimalGroupSelectWindowParam> data) {
    param = std::move(data);
    group = param->groupUnitList;
    Show();
}
void AnimalGroupUIControl::Show() {
    animItemSelectUI->OpenEach(param->unitList, [this](const string& unitId, const Ref<AnimalSelectData>& entry) {
        const auto animal = AnimalModule->GetAnimalData(unitId);
        entry->unitId = unitId;
        entry->place = group.IndexOf(unitId);
        entry->value = animal ? animal->GetAttributeValue(param->attributeShowType) : 0;
    }, {Weak(this), &AnimalGroupUIControl::OnPick});
    groupNumberLabel->ChangeText(Format("{0}/{1}", group.Count(), param->selectCount));
    hint->SetActive(param->unitList.IsEmpty());
}
void AnimalGroupUIControl::OnPick(Ref<AnimalSelectItemUI> item) {
    const string unitId = item->GetIData()->unitId;
    if (!group.Remove(unitId)) {
        if (group.Count() >= param->selectCount) return TopMiddleMessage::Show(Format(Localized("这里最多{0}位伙伴"), param->selectCount));
        group.Add(unitId);
    }
    Show();
}
void AnimalGroupUIControl::ClickSave() {
    AnimalGroupSelectWindow::Instance()->Close();
    param->onSelect(group);
}
