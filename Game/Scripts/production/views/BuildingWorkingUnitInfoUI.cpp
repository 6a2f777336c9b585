/*
 * Shows which friends can help with a recipe and the speed they add together. SetTipsCombineInfo
 * asks TownHallModule for the helpers, sets the label and opens one entry per friend; each entry
 * then draws itself from its animal and recipe id. A click on an entry opens that friend's page.
 */
#include "production/views/BuildingWorkingUnitInfoUI.h"
#include "animals/AnimData.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "config/units/SceneUnitCfg.h"
#include "production/TownHallModule.h"
#include "production/views/UnitWorkStateUI.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(BuildingWorkingUnitSelectItemUI, PlaySelectItemUI, unitWorkStateUI, talentIconUI);
DESCRIBE(BuildingWorkingUnitSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuildingWorkingUnitInfoUI, BaseActiveEffectUI, buildingWorkingUnitSelectUI, efficiencyLabel);

void BuildingWorkingUnitSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->animData->SceneUnitVO()->GetIcon());
    unitWorkStateUI->SetUnitWorkState(IData->animData);
    talentIconUI->SetDataByCombineId(IData->animData->npcUnit, IData->combineId);
}
void BuildingWorkingUnitSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    AnimalInfoWindow::ShowAnimal(IData->animData->npcUnit);
}

Ref<BuildingWorkingUnitInfoUI> BuildingWorkingUnitInfoUI::Instance() { return FindInScene<BuildingWorkingUnitInfoUI>(); }
void BuildingWorkingUnitInfoUI::SetTipsCombineInfo(const string& combineId) {
    // Must precede the question below, so that the choice of helpers rests on current vitality.
    TownHallModule->CheckAllVitality();
    const auto helpers = TownHallModule->GetCanWorkingTownHallBuildingSlotDatas(combineId).Select(
        [](auto& unit) { return ModuleControl::AnimalModule->GetAnimalData(unit); });
    // Also closes a panel left open by an earlier recipe.
    if (helpers.IsEmpty()) return Close();
    Open();
    // Each friend's share is rounded before adding: two with 0.126 give 13 + 13 = 26, not 25.
    efficiencyLabel->ChangeText(
        Format("+{0}%", helpers.Sum([](auto& animal) { return RoundToInt(animal->GetProduceToMagnification() * 100); })));
    // The recipe id goes into each entry as well, because the talent icon depends on it.
    buildingWorkingUnitSelectUI->OpenEach(
        helpers, [&](const Ref<AnimData>& animal, const Ref<BuildingWorkingUnitSelectData>& entry) {
        entry->animData = animal;
        entry->combineId = combineId;
    });
}
