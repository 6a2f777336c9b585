/*
 * Draws an animal's attributes as rows, list items and badges. AnimalAttributeData::Of takes a
 * snapshot from the animal; AnimalAttributeUI::SetData draws bar, icon and number from it, then
 * hands it to OnSetData, where the cultivation row writes its own text and remembers the animal's
 * id for the detail window. List items and badges do without the snapshot. Names, icons and
 * colours come from the sports meeting module, so one attribute looks the same wherever it is
 * shown.
 */
#include "animals/AnimalAttributeUI.h"
#include "animals/AnimData.h"
#include "animals/AnimalCultivateAttributeDetailWindow.h"
#include "animals/AnimalCultivateUI.h"
#include "animals/AnimalModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "races/AnimalSportsMeetingModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "util/FloatEx.h"
#include "util/Glide.h"

DESCRIBE(AnimalAttributeUI, BaseObject, (attributeBar), (barColor), (iconBg), icon, (attributeNameLabel), (attrubuteValueLabel));
DESCRIBE(AnimalAttributeUIContainer, BaseContainer);
DESCRIBE(AnimalCultivateAttributeUI, AnimalAttributeUI, (upgradePanel), (detailBtn), (valueAfterAddLabel), OnClickDetail);
DESCRIBE(AnimalAttributePointsSelectItemUI, SelectItemUI, beforeValueLabel, newValueLabel, (iconBg));
DESCRIBE(AnimalAttributePointsSelectUI, BaseGameSelectUIAT);
DESCRIBE(AnimalAttributeInfoUI, BaseObject, attributeIcon, (attributeBg), (attributeName));
DESCRIBE(AnimalAttributeInfoUI_IC, BaseContainer);

using Type = AnimalAttributeType;
using Races = ::AnimalSportsMeetingModule;

// An attribute without a case here gets 0, which the rows take as "no maximum".
static float MostOf(const AnimData& animal, Type type) {
    switch (type) {
    case Type::Power: return float(animal.PowerMax());
    case Type::Speed: return float(animal.SpeedMax());
    case Type::Skill: return float(animal.SkillMax());
    case Type::Produce: return float(animal.ProduceMax());
    case Type::Vitality: return AnimData::GetAnimalGlobalData()->GetVITMax(animal.npcUnit, animal.GetTalentAttribute(5));
    case Type::Expedition: return animal.GetAttributeValue(Type::ExpeditionMax);
    default: return 0;
    }
}
Ref<AnimalAttributeData> AnimalAttributeData::Of(const AnimData& animal, Type type) {
    auto data = New<AnimalAttributeData>();
    data->unitId = animal.npcUnit;
    data->attributeType = type;
    // Both values start equal, so a row shows no growth until a caller puts a lower
    // valueBeforeLevelUp, as AnimalCultivateUI::UpdateAttributes does for a preview.
    data->value = data->valueBeforeLevelUp = animal.GetAttributeValue(type);
    data->valueMax = MostOf(animal, type);
    return data;
}

void AnimalAttributeUI::Grow(const Ref<Image>& bar, float share) {
    // An earlier glide still running would go on writing its own fill over the new one.
    Glide::KillAll(bar);
    share = Clamp01(share);
    // From 0.3 to 0.6 the bar glides; from 0.6 to 0.3, or while its entity is inactive, it jumps
    // there at once.
    if (share <= bar->fill || !bar->entity->IsActiveInScene()) return bar->Fill(share);
    Glide::Start(bar, bar->fill, share, 0.4f,
        {bar,
            [bar = Weak(bar)](float now) {
        if (auto image = bar.Lock()) image->Fill(now);
    }},
        {}, {.ease = GlideEase::OutCubic});
}
void AnimalAttributeUI::SetData(Ref<AnimalAttributeData> data) {
    // Without a maximum the value is divided by 1 instead of 0: a value of 3 gives a share of 3,
    // which Grow clamps to a full bar.
    const float most = data->valueMax == 0 ? 1 : data->valueMax;
    if (attributeBar) Grow(attributeBar, data->attributeType == Type::VITTimes ? 0 : data->value / most);
    if (iconBg) iconBg->color = Races::GetAttributesColor(data->attributeType);
    icon->color = {1, 1, 1, 1};
    icon->sprite = Races::GetAttributesIcon(data->attributeType);
    if (attrubuteValueLabel) attrubuteValueLabel->ChangeText(data->value);
    // Comes last, so that an override can replace the number written just above.
    OnSetData(data);
}

void AnimalCultivateAttributeUI::OnSetData(Ref<AnimalAttributeData> data) {
    attributeData = data;
    unitId = data->unitId;
    if (attributeNameLabel) {
        const string name = Races::GetAttributesText(data->attributeType);
        // Counted in UTF-16 units, not bytes, so a common Chinese character counts as one: three
        // of them get two tabs, four get one, five none.
        const int length = Utf16Length(name);
        attributeNameLabel->ChangeText(name + (length < 4 ? "\t\t" : length == 4 ? "\t" : ""));    // their values stand in line
    }
    const char* percent = data->isPercent ? "%" : "";
    const bool hasMost = data->valueMax > 0, showsBoth = upgradePanel && valueAfterAddLabel,
               grows = data->value > data->valueBeforeLevelUp;
    // With 10 before and 12 after, this label keeps "10" while the upgrade panel shows "12%" or
    // "12"; a row without that panel shows 12 here. Without a maximum it stays with the earlier
    // value.
    string value = FloatEx::ToDisplayString(hasMost && !(showsBoth && grows) ? data->value : data->valueBeforeLevelUp) + percent;
    if (data->isSeparator) value += "/" + Text(hasMost ? data->valueMax : data->value);
    if (attrubuteValueLabel) attrubuteValueLabel->ChangeText(value);

    if (!showsBoth) return;
    // Switched both ways on each call, so a preview that is taken back leaves no old panel or
    // number behind.
    upgradePanel->SetActive(grows);
    valueAfterAddLabel->ChangeText(grows ? Text(data->value) + percent : string());
}
void AnimalCultivateAttributeUI::UpdateInUpgradeMode() {
    // The rows are also updated when the mode changes, which can be before their first SetData;
    // attributeData is then still null.
    if (detailBtn)
        detailBtn->SetActive(
            attributeData && attributeData->attributeType == Type::Expedition && !AnimalCultivateUI::IsUpgrading());
}
void AnimalCultivateAttributeUI::OnClickDetail() {
    auto param = New<AnimalCultivateAttributeDetailUIParam>();
    param->attributeType = attributeData->attributeType;
    param->animData = AnimalModule->GetAnimalData(unitId);
    param->unitId = unitId;
    AnimalCultivateAttributeDetailWindow::Instance()->Show(param);
}

void AnimalAttributePointsSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto change = GetIData<AnimalAttributePointsSelectData>();
    SetData(Races::GetAttributesText(change->attributeType), Races::GetAttributesIcon(change->attributeType));
    if (iconBg) iconBg->color = Races::GetAttributesColor(change->attributeType);
    // Percentages arrive here as fractions, 0.25 becoming "25%", whereas the cultivation row adds
    // its sign without multiplying.
    const auto shown = [&](float value) { return change->isPercent ? FloatEx::ToDisplayString(value * 100) + "%" : Text(value); };
    beforeValueLabel->ChangeText(shown(change->beforeValue));
    newValueLabel->ChangeText(shown(change->newValue));
}

void AnimalAttributeInfoUI::SetData(AnimalAttributeType type) {
    if (attributeName) {
        attributeName->ChangeText(Races::GetAttributesText(type));
        attributeName->entity->SetActive(false);    // its picture says enough
    }
    attributeIcon->sprite = Races::GetAttributesIcon(type);
    if (attributeBg) attributeBg->color = Races::GetAttributesColor(type);
}
