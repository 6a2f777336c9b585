#include "fishing/FishingModule.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"

int FishingModule::GetHelpAnimalMaxCount() const { return FishingAnimalSlotCfg::Instance()->ConfigList().Count(); }
List<string> FishingModule::GetUnlockedAnimalSlots() const { return FishingDiskData()->GetUnlockedAnimalSlots(); }
Ref<FishingAnimalSlotVO> FishingModule::GetAnimalSlotVO(const string& slotId) const { return FishingAnimalSlotCfg::Instance()->GetData(slotId); }
Ref<ItemCount> FishingModule::GetAnimalSlotUnlockItem(const string& slotId) const { return GetAnimalSlotVO(slotId)->NeedItem; }
int FishingModule::GetAnimalSlotUnlockLevel(const string& slotId) const { return GetAnimalSlotVO(slotId)->UnlockLevel; }
bool FishingModule::CheckIsAnimalSlotUnlocked(const string& slotId) const { return FishingDiskData()->CheckIsAnimalSlotUnlocked(slotId); }
List<string> FishingModule::GetHelpingAnimals() const { return FishingDiskData()->GetHelpingAnimals(); }
string FishingModule::GetHelpingAnimal(const string& slotId) const { return FishingDiskData()->GetHelpingAnimal(slotId); }
bool FishingModule::IsAnimalInHelping(const string& unitId) const { return FishingDiskData()->isAnimalInHelping(unitId); }
bool FishingModule::CheckIsSlotEmpty(const string& slotId) const { return GetHelpingAnimal(slotId).empty(); }
float FishingModule::GetShipInitSpeed(const string& shipId) const { return FishingShipCfg::Instance()->GetData(shipId)->Speed; }

// ---- not written yet
int FishingModule::GetCanHelpAnimalMaxCount() const { return 0; }
bool FishingModule::CheckIsCanUnlockAnimalSlot(const string& slotId) const { return false; }
void FishingModule::UnlockAnimalSlot(const string& slotId) {}
void FishingModule::SetHelpingAnimal(const string& slotId, const string& unitId) {}
void FishingModule::ClearHelpingAnimal(const string& slotId) {}
void FishingModule::OnClickChooseHelpAnimal() {}
int FishingModule::GetAnimalCanHelpMaxTimes(const string& unitId) const { return 0; }
int FishingModule::GetAnimalHelpedTimes(const string& unitId) const { return 0; }
int FishingModule::GetAnimalRemainHelpTimes(const string& unitId) const { return 0; }
void FishingModule::AddAnimalHelpedTimes() {}
void FishingModule::AddAnimalHelpedTimes(const string& unitId) {}
void FishingModule::ResetAnimalHelpedTimes() {}
void FishingModule::ResetAnimalHelpedTimes(const string& unitId) {}
float FishingModule::GetAnimalBonusPercentValueById(const string& unitId, AnimalAttributeType type, bool maxStarLevel) const { return 0; }
float FishingModule::GetAnimalBonusValue(AnimalAttributeType type, bool isPercent, bool maxStarLevel, bool forShow) const { return 0; }
float FishingModule::GetThrowDistance(float holdingTime) const { return 0; }
int FishingModule::GetShipSpeed(const string& shipId) const { return 0; }
int FishingModule::GetTakeUpSpeed() const { return 0; }
