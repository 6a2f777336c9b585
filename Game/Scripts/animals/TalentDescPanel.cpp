/*
 * Shows a friend's talent with icon, name and a brief or detailed text. SetData keeps the friend,
 * and ChangeTalentDesc writes the text from him, both then and whenever the toggle is switched.
 * The choice itself is kept in AnimalModule, not here.
 */
#include "animals/TalentDescPanel.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "items/StoreWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/SwitchToggle.h"

DESCRIBE(TalentDescPanel, BaseObject, talentIconUI, talentNameLabel, talentDescLabel, (detailToggle), (scrollRect));

void TalentDescPanel::OnEnable() {
    BaseObject::OnEnable();
    // The toggle is optional; where it is absent or hidden, the panel follows the stored choice
    // without listening for changes.
    if (!detailToggle || !detailToggle->entity->IsActive()) return;
    Listen(detailToggle->onToggleSwitched, {this, &TalentDescPanel::OnDetailToggleSwitch});
    detailToggle->SetToggle(AnimalModule->GetBriefTalentDescToggle());
}
void TalentDescPanel::SetData(const Ref<AnimData>& animal, bool detailDesc) {
    animalData = animal;
    const auto row = animal->AnimalInfoVO();
    talentIconUI->SetData(row->GetTalentIcon(), {1, 1, 1, 1}, row->GetBuildingTagColor());
    const auto talent = animal->GetAnimalTalentDataByLast(0);
    talentNameLabel->ChangeText(talent ? talent->TalentName : string());
    ChangeTalentDesc(!detailDesc && AnimalModule->GetBriefTalentDescToggle());
    if (scrollRect) scrollRect->VerticalPosition(1);
}
void TalentDescPanel::ChangeTalentDesc(bool isBrief) {
    // The toggle may report before SetData has brought a friend; the text is then empty.
    const auto talent = animalData ? animalData->GetAnimalTalentData() : nullptr;
    talentDescLabel->ChangeText(!talent ? string() : isBrief ? talent->TalentSketch : talent->GetTalentDetails());
}
void TalentDescPanel::OnDetailToggleSwitch(bool isOn, Action<string> setText) {
    // Stored as well as shown, so that the next SetData starts from the same choice.
    AnimalModule->SetBriefTalentDescToggle(isOn);
    ChangeTalentDesc(isOn);
    setText(Localized(isOn ? "简略描述" : "详细描述"));
}
