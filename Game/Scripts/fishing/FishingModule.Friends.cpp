/*
 * Seats animals as helpers in slots that can be unlocked, and turns their attributes into a factor
 * on the player's own fishing values. FishingDiskData holds the open slots, who sits in them and
 * how often each animal has helped; the attributes come from AnimalModule. GetAnimalBonusValue
 * adds up the percentages of the seated animals, and the getters for throw, ship and take-up speed
 * multiply their base value by it. Turns are limited, so a helper that fails CheckIsAnimalCanHelp
 * adds nothing to the normal bonus.
 */
#include "fishing/FishingModule.h"
#include "animals/AnimData.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalModule.h"
#include "config/fishing/GearCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/TopMiddleMessage.h"

using Attribute = AnimalAttributeType;

// ---- the places for them

int FishingModule::GetHelpAnimalMaxCount() const { return FishingAnimalSlotCfg::Instance()->ConfigList().Count(); }
// Counts the slots open now, while GetHelpAnimalMaxCount counts all rows of the table, open or
// not.
int FishingModule::GetCanHelpAnimalMaxCount() const {
    return FishingAnimalSlotCfg::Instance()
        ->ConfigList()
        .Where([this](auto& slot) {
        return CheckIsAnimalSlotUnlocked(slot->SlotId);
    }).Count();
}
List<string> FishingModule::GetUnlockedAnimalSlots() const { return FishingDiskData()->GetUnlockedAnimalSlots(); }
Ref<FishingAnimalSlotVO> FishingModule::GetAnimalSlotVO(const string& slotId) const {
    return FishingAnimalSlotCfg::Instance()->GetData(slotId);
}
Ref<ItemCount> FishingModule::GetAnimalSlotUnlockItem(const string& slotId) const { return GetAnimalSlotVO(slotId)->NeedItem; }
int FishingModule::GetAnimalSlotUnlockLevel(const string& slotId) const { return GetAnimalSlotVO(slotId)->UnlockLevel; }
bool FishingModule::CheckIsAnimalSlotUnlocked(const string& slotId) const {
    return FishingDiskData()->CheckIsAnimalSlotUnlocked(slotId);
}
bool FishingModule::CheckIsCanUnlockAnimalSlot(const string& slotId) const {
    return GetCurrentLevel() >= GetAnimalSlotUnlockLevel(slotId) && ItemModule->ItemEnough({GetAnimalSlotUnlockItem(slotId)});
}
void FishingModule::UnlockAnimalSlot(string slotId) {
    if (CheckIsAnimalSlotUnlocked(slotId)) return;    // a second tap
    // RemoveItem takes the price and also tells whether it could, so the slot opens only once it
    // has been paid for.
    if (!ItemModule->RemoveItem(GetAnimalSlotUnlockItem(slotId), CurrencyConsumptionType::FishingCost, slotId)) return;
    FishingDiskData()->SetUnlockedAnimalSlot(slotId, "");
    FishingEvent->PostEvent(FishingEventName::UnlockAnimalSlot);
}

// ---- who sits there

void FishingModule::SetHelpingAnimal(const string& slotId, const string& unitId) {
    // This is the same store call that UnlockAnimalSlot opens a slot with, so pass only slots that
    // are already open.
    FishingDiskData()->SetUnlockedAnimalSlot(slotId, unitId);
    FishingEvent->PostEvent(FishingEventName::FishingAnimalsChanged);
}
void FishingModule::ClearHelpingAnimal(const string& slotId) { SetHelpingAnimal(slotId, ""); }
List<string> FishingModule::GetHelpingAnimals() const { return FishingDiskData()->GetHelpingAnimals(); }
string FishingModule::GetHelpingAnimal(const string& slotId) const { return FishingDiskData()->GetHelpingAnimal(slotId); }
bool FishingModule::IsAnimalInHelping(const string& unitId) const { return FishingDiskData()->isAnimalInHelping(unitId); }
bool FishingModule::CheckIsSlotEmpty(const string& slotId) const { return GetHelpingAnimal(slotId).empty(); }

void FishingModule::OnClickChooseHelpAnimal() {
    auto choice = New<AnimalGroupSelectWindowParam>();
    choice->selectCount = GetUnlockedAnimalSlotsCount();
    choice->startSelectingIndex = 0;
    choice->unitList = AnimalModule->GetUnlockPlayAnimList();
    choice->groupUnitList = GetHelpingAnimals();
    choice->attributeShowType = Attribute::FishingComprehensive;
    choice->onSelect = {this, [this](List<string> chosen) {
        // Exhausted animals are announced but not refused: they take their seat below like the
        // others, and the bonus leaves them out until they can help again.
        for (auto& unitId : chosen)
            if (!CheckIsAnimalCanHelp(unitId))
                TopMiddleMessage::Show(Format(Localized("{0}体力已耗尽"), AnimalModule->GetAnimalData(unitId)->animalName()));
        const auto slots = GetUnlockedAnimalSlots();
        // Every open slot is written, so the new choice replaces the old one completely. With 3
        // slots and 2 animals chosen, the third slot is cleared, and FishingAnimalsChanged is
        // posted 3 times, once per slot.
        for (int i = 0; i < slots.Count(); ++i) SetHelpingAnimal(slots[i], i < chosen.Count() ? chosen[i] : "");
    }};
    AnimalGroupSelectWindow::ShowWindow(choice);
}

// ---- how often they help, each day anew

int FishingModule::GetAnimalCanHelpMaxTimes(const string& unitId) const {
    const auto animal = AnimalModule->GetAnimalData(unitId);
    // The result is a whole number of turns: a vitality of 25 at a ratio of 10 gives 2. An unknown
    // animal gets none. The ratio must not be 0.
    return animal ? ToInt(animal->GetVitality()) / AnimData::GetAnimalGlobalData()->AdvancedVITToFishRatio : 0;
}
int FishingModule::GetAnimalHelpedTimes(const string& unitId) const { return FishingDiskData()->GetAnimalHelpedTimes(unitId); }
int FishingModule::GetAnimalRemainHelpTimes(const string& unitId) const {
    return GetAnimalCanHelpMaxTimes(unitId) - GetAnimalHelpedTimes(unitId);
}
void FishingModule::AddAnimalHelpedTimes() {
    for (auto& unitId : GetHelpingAnimals()) {
        // Animals without turns left gave no bonus, so they are neither counted again nor
        // announced.
        if (!CheckIsAnimalCanHelp(unitId)) continue;
        AddAnimalHelpedTimes(unitId);
        TopMiddleMessage::Show(Format(Localized("{0} 协助结束"), AnimalModule->GetAnimalData(unitId)->animalName()));
    }
}
void FishingModule::AddAnimalHelpedTimes(const string& unitId) { FishingDiskData()->AddAnimalHelpedTimes(unitId); }
void FishingModule::ResetAnimalHelpedTimes() {
    // Goes through all unlocked animals and not just the seated ones, because an animal may have
    // helped earlier and since lost its seat.
    for (auto& animal : AnimalModule->GetUnlockAnimlist()) ResetAnimalHelpedTimes(animal->npcUnit);
}
void FishingModule::ResetAnimalHelpedTimes(const string& unitId) { FishingDiskData()->ResetAnimalHelpedTimes(unitId); }

// ---- what it brings

static float LevelShare(const AnimalLevelVO& level, Attribute type) {
    // Two attribute names share each level column, so Power and ThrowDistance read the same value.
    // A type outside these three pairs throws, and that includes FishingComprehensive, which
    // serves for display in the selection window.
    switch (type) {
    case Attribute::Power:
    case Attribute::ThrowDistance: return level.LevelFishThrowDistance;
    case Attribute::Speed:
    case Attribute::ShipSpeed: return level.LevelFishShipSpeed;
    case Attribute::Skill:
    case Attribute::Strength: return level.LevelFishStrengthBroken;
    default: throw Error("{0} is no help in fishing", type);
    }
}
float FishingModule::GetAnimalBonusPercentValueById(const string& unitId, Attribute type, bool maxStarLevel) const {
    const auto animal = AnimalModule->GetAnimalData(unitId);
    if (!animal) return 0;
    // With maxStarLevel the row of the highest level replaces the animal's own, which shows what
    // it could bring when fully raised. The attribute below gets the same flag, so both factors
    // describe the same state.
    const auto level = maxStarLevel ? AnimalLevelCfg::Instance()->GetData(AnimData::AnimalMaxLevel()) : animal->LevelVO();
    // An attribute of 40 at a level share of 0.25 makes 10, meant as percent.
    return animal->GetFishingAttribute(type, maxStarLevel) * LevelShare(*level, type);
}
float FishingModule::GetAnimalBonusValue(AnimalAttributeType type, bool isPercent, bool maxStarLevel, bool forShow) const {
    float percent = 0;
    // The real bonus counts only helpers that still have turns; for a preview or for display, the
    // exhausted ones count as well.
    for (auto& unitId : GetHelpingAnimals())
        if (maxStarLevel || forShow || CheckIsAnimalCanHelp(unitId))
            percent += GetAnimalBonusPercentValueById(unitId, type, maxStarLevel);
    // Helpers at 10 and 15 percent give 25 as a percentage or 1.25 as a factor. With nobody seated
    // the factor is 1, so the base values stay as they are.
    return isPercent ? percent : 1 + percent / 100;
}
float FishingModule::GetShipInitSpeed(const string& shipId) const { return FishingShipCfg::Instance()->GetData(shipId)->Speed; }
float FishingModule::GetThrowDistance(float holdingTime) const {
    return GetInitThrowDistance(holdingTime) * GetAnimalBonusValue(AnimalAttributeType::Power);
}
int FishingModule::GetShipSpeed(const string& shipId) const {
    // Rounded up, so even a small bonus is felt: a speed of 4 with a factor of 1.1 gives 4.4 and
    // becomes 5.
    return ToInt(std::ceil(GetShipInitSpeed(shipId) * GetAnimalBonusValue(AnimalAttributeType::Speed)));
}
int FishingModule::GetTakeUpSpeed() const {
    return ToInt(std::ceil(float(GetInitTakeUpSpeed()) * GetAnimalBonusValue(AnimalAttributeType::Power)));
}
