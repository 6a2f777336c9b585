/*
 * Shows the friends who help at fishing: a page with one seat per configured slot and the sums of
 * what all helpers add. A seat keeps only its slot id and asks FishingModule for everything else
 * each time it loads, so loading it again is how it is brought up to date. Changes come back as
 * events, on which the page redraws its seats and sums. HelpOf turns one friend and one attribute
 * into a row to display, and serves both the seats and the view where a team is chosen.
 */
#include "fishing/windows/FishingFriends.h"
#include "animals/AnimData.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIRarityColorSettings.h"
#include "util/FloatEx.h"

// isCanUnlock and unitId are not listed; OnLoadData works both out afresh.
DESCRIBE(FishingEquipmentAnimalViewSelectItemUI, PlaySelectItemUI, bg, powerUI, skillUI, shipUI, vitUI, infoPanel, emptyPanel,
    lockPanel, lockTipLabel_Level, lockTipLabel_Item, lockTipLabel_ItemCount, OnClickEmptyPanel, OnClickUnlock);
DESCRIBE(FishingEquipmentAnimalViewSelectUI, BaseGameSelectUIAT);
DESCRIBE(
    FishingEquipmentView_Animal, BaseObject, groupNumberLabel, throwDistanceLabel, strengthLabel, takeUpSpeedLabel, selectUI);
DESCRIBE(AnimalFishingAttributeGroupUI, BaseObject, animalAttributeUIContainer, needShowTypes);

using Strength = AnimalAttributeType;

Ref<AnimalAttributeData> AnimalFishingAttributeGroupUI::HelpOf(const string& unitId, Strength type) {
    auto help = New<AnimalAttributeData>();
    help->unitId = unitId;
    help->attributeType = type;
    // VITTimes is a number of turns, shown as remaining and most; the other types are percentages.
    // With two of three turns left, value is 2 and valueMax is 3.
    help->isSeparator = type == Strength::VITTimes;
    help->isPercent = !help->isSeparator;
    help->value = help->isPercent ? FishingModule->GetAnimalBonusPercentValueById(unitId, type)
                                  : float(FishingModule->GetAnimalRemainHelpTimes(unitId));
    help->valueMax = help->isPercent ? FishingModule->GetAnimalBonusPercentValueById(unitId, type, true)
                                     : float(FishingModule->GetAnimalCanHelpMaxTimes(unitId));
    // No level-up is previewed here, so before and now are equal.
    help->valueBeforeLevelUp = help->value;
    return help;
}
void AnimalFishingAttributeGroupUI::UpdateAnimalAttribute(const Ref<AnimData>& animal) {
    // needShowTypes decides which rows appear and in what order.
    animalAttributeUIContainer.SetDatas(needShowTypes.Select([&](auto type) { return HelpOf(animal->npcUnit, type); }));
}

// ---- the page

void FishingEquipmentView_Animal::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::FishingAnimalsChanged, {this, &FishingEquipmentView_Animal::ShowAll});
    // An unlock refreshes only the sums, because the seat that was clicked loads itself again in
    // OnClickUnlock. A change of helpers can touch several seats and so goes through ShowAll.
    Listen(FishingModule->FishingEvent, FishingEventName::UnlockAnimalSlot, {this, &FishingEquipmentView_Animal::ShowSums});
    ShowAll();
}
void FishingEquipmentView_Animal::ShowAll() {
    selectUI->OpenEach(
        FishingAnimalSlotCfg::Instance()->ConfigList(), [](auto& slot, auto& entry) { entry->slotId = slot->SlotId; });
    ShowSums();
}
void FishingEquipmentView_Animal::ShowSums() {
    groupNumberLabel->ChangeText(Format(
        Localized("协助人数 {0}/{1}"), FishingModule->GetHelpingAnimals().Count(), FishingModule->GetCanHelpAnimalMaxCount()));
    const auto show = [](const Ref<LocalizationLabel>& label, Strength type) {
        // The plus sign is put in front of zero too, so without any help the label reads "+0%".
        label->ChangeText("+" + FloatEx::ToDisplayString(FishingModule->GetAnimalBonusValue(type, true)) + "%");
    };
    // The sums are asked for by Power, Skill and Speed, while a single seat asks by ThrowDistance,
    // Strength and ShipSpeed. These go to different calls of the module, so keep the two sets
    // apart.
    show(throwDistanceLabel, Strength::Power);
    show(strengthLabel, Strength::Skill);
    show(takeUpSpeedLabel, Strength::Speed);
}

// ---- a seat

void FishingEquipmentAnimalViewSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& slotId = IData->slotId;
    const bool isOpen = FishingModule->CheckIsAnimalSlotUnlocked(slotId);
    isCanUnlock = FishingModule->CheckIsCanUnlockAnimalSlot(slotId);
    unitId = FishingModule->GetHelpingAnimal(slotId);
    // Exactly one of the three panels is active: locked, open with nobody, or open with a friend.
    infoPanel->SetActive(isOpen && !unitId.empty());
    emptyPanel->SetActive(isOpen && unitId.empty());
    lockPanel->SetActive(!isOpen);
    if (!isOpen) {
        const auto price = FishingModule->GetAnimalSlotUnlockItem(slotId);
        lockTipLabel_Level->ChangeText(Format(Localized("钓鱼大师等级{0}级"), FishingModule->GetAnimalSlotUnlockLevel(slotId)));
        lockTipLabel_Item->ChangeText(Format(Localized("消耗{0}个{1}"), price->Count, ItemModule->GetItemName(price->ItemId)));
        lockTipLabel_ItemCount->ChangeText(price->Count);
        // A seat that costs no item hides both the text and the count. For the count its parent is
        // hidden, so whatever else sits under that parent goes with it.
        for (auto& part : {Ref<Entity>(lockTipLabel_Item->entity), lockTipLabel_ItemCount->entity->Parent()})
            part->SetActive(price->Count > 0);
        return;
    }
    // An empty seat has no unit to look up, so it must leave before the configuration is asked.
    if (unitId.empty()) return;
    const auto unit = SceneUnitCfg::Instance()->GetData(unitId);
    SetData(unit->SceneUnitName, unit->GetIcon());
    bg->UpdateColorByUnit(unitId);
    for (auto& [row, type] :
        std::initializer_list<std::pair<const Ref<AnimalCultivateAttributeUI>&, Strength>>{{powerUI, Strength::ThrowDistance},
            {skillUI, Strength::Strength}, {shipUI, Strength::ShipSpeed}, {vitUI, Strength::VITTimes}})
        row->SetData(AnimalFishingAttributeGroupUI::HelpOf(unitId, type));
}
void FishingEquipmentAnimalViewSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // Once any seat is open, a click on any other, even a locked one, leads to the choice, since
    // the team is chosen as a whole. With none open, a seat that could be unlocked stays silent
    // and leaves the matter to its unlock button.
    if (FishingModule->GetUnlockedAnimalSlotsCount()) OnClickEmptyPanel();
    else if (!isCanUnlock) TopMiddleMessage::Show("未达到解锁条件");    // nobody could be chosen yet
}
void FishingEquipmentAnimalViewSelectItemUI::OnClickEmptyPanel() { FishingModule->OnClickChooseHelpAnimal(); }
void FishingEquipmentAnimalViewSelectItemUI::OnClickUnlock() {
    // Asks the module again, because isCanUnlock dates from the last load of this seat.
    if (!FishingModule->CheckIsCanUnlockAnimalSlot(IData->slotId))
        return TopMiddleMessage::Show("未达到解锁条件");    // another seat may have taken the cushion
    FishingModule->UnlockAnimalSlot(IData->slotId);
    TopMiddleMessage::Show("槽位解锁成功");
    // Must come after the unlock: the seat reads its state from the module and would otherwise
    // still show its lock.
    OnLoadData();
}
