/*
 * Fills the window that explains one attribute. The header is set for each type; Expedition adds
 * its total as a whole number and one row each for power, speed and skill, while Produce and
 * Vitality show a panel of their own.
 */
#include "animals/AnimalCultivateAttributeDetailWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalAttributeUI.h"
#include "races/AnimalSportsMeetingModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AnimalCultivateAttributeDetailUIControl, BaseObject, headerLabel, comprehensiveLabel, threeAttributesPanel,
    produceDetailLabel, vitalityDetailLabel, powerUI, speedUI, skillUI);

using Attribute = AnimalAttributeType;

void AnimalCultivateAttributeDetailUIControl::Open(Ref<AnimalCultivateAttributeDetailUIParam> shown) {
    param = std::move(shown);
    auto animal = param->animData;
    // An animal without data is replaced by an empty AnimData that carries just the unit id, so
    // the reads below have an object to work on.
    if (!animal) (animal = New<AnimData>())->npcUnit = param->unitId;
    const Attribute type = param->attributeType;
    const bool isSum = type == Attribute::Expedition;
    headerLabel->ChangeText(::AnimalSportsMeetingModule::GetAttributesText(type));
    comprehensiveLabel->ChangeText(isSum ? Text(ToInt(animal->GetAttributeValue(type))) : string());
    comprehensiveLabel->entity->SetActive(isSum);
    threeAttributesPanel->SetActive(isSum);
    produceDetailLabel->SetActive(type == Attribute::Produce);
    vitalityDetailLabel->SetActive(type == Attribute::Vitality);
    if (!isSum) return;
    for (auto& [row, attribute] :
        {std::pair(powerUI, Attribute::Power), {speedUI, Attribute::Speed}, {skillUI, Attribute::Skill}})
        row->SetData(AnimalAttributeData::Of(*animal, attribute));
}
