#include "fishing/FishingModule.h"
#include "config/KeyRecords.h"
#include "config/fishing/GearCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/rod/FishingSkillModule.h"

Ref<FishingRodLinks> FishingModule::GetFishingRodLinks() const { return FishingDiskData()->GetFishingRodLinks(GetCurrentFishingRodId()); }
bool FishingModule::GetSkillStatus(const string& itemId) const { return FishingSkillModule->GetSkillStatus(itemId); }
void FishingModule::SetSkillStatus(const string& itemId, bool status) { FishingSkillModule->SetSkillStatus(itemId, status); }
void FishingModule::RemoveFishingRodAllSlotItems(const string& rodId) { FishingDiskData()->RemoveFishingRodAllSlotItems(rodId); }
void FishingModule::ResetTempItems() { FishingDiskData()->ResetTempItems(); }
string FishingModule::GetCurrentFishingRodId() const { return FishingDiskData()->GetCurrentFishingRodId(); }
List<Ref<ItemCount>> FishingModule::GetFishingRodSlotItems() const { return FishingDiskData()->GetFishingRodSlotItems(GetCurrentFishingRodId()); }
List<Ref<ItemCount>> FishingModule::GetEquippedTempItems() const { return FishingDiskData()->GetTempItems(); }
Ref<ItemCount> FishingModule::GetTempItemById(const string& itemId) const { return FishingDiskData()->GetTempItemById(itemId); }
int FishingModule::GetPropMaxCount() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingPropMaxCount; }
bool FishingModule::IsItemEquipped(const string& itemId) const { return EquippedTempItem(itemId); }
bool FishingModule::EquippedTempItem(const string& itemId) const { return bool(GetTempItemById(itemId)); }
Ref<FishingEquipmentStatus> FishingModule::GetFishingEquipmentStatus() const { return FishingDiskData()->GetFishingEquipmentStatus(); }
int FishingModule::GetItemLevel(const string& itemId) const { return FishingDiskData()->GetItemLevel(itemId); }
void FishingModule::AddItemLevel(const string& itemId) { FishingDiskData()->AddItemLevel(itemId); }
bool FishingModule::IsItemFullLevel(const string& itemId) const { return GetItemLevel(itemId) == GetItemMaxLevel(itemId); }

// ---- not written yet
void FishingModule::EquipItem(const string& shopItemId, int slotIndex, int count) {}
void FishingModule::AddFishingRodSlotItem(const Ref<ItemCount>& item, int slotIndex) {}
void FishingModule::AddTempItem(const Ref<ItemCount>& item) {}
void FishingModule::SetFishingRodLinks(const Ref<FishingRodLinks>& links) {}
void FishingModule::RemoveTempItem(const Ref<ItemCount>& item) {}
void FishingModule::CancelSlotItem(const Ref<ItemCount>& item) {}
void FishingModule::RemoveFishingRodSlotItem(const Ref<ItemCount>& item) {}
void FishingModule::CancelTempItem(const Ref<ItemCount>& item) {}
void FishingModule::OnClickCancelTempItem(const Ref<ItemCount>& item) {}
void FishingModule::CancelTempItemImmediately(const string& itemId) {}
void FishingModule::RemoveTempItemImmediately(const string& itemId) {}
void FishingModule::RemoveFishingRodSlotItemByIndex(int index) {}
bool FishingModule::IsCanAddSlotItem() const { return false; }
bool FishingModule::IsEquipFull() const { return false; }
bool FishingModule::HasEquippedTempItem(const string& itemId) const { return false; }
int FishingModule::GetEquippedTempItemCount(const string& itemId) const { return 0; }
int FishingModule::GetNotEquippedItemCount(const string& itemId) const { return 0; }
List<string> FishingModule::GetEquippedItemIds() const { return {}; }
bool FishingModule::EquippedSlotItem(const string& itemId) const { return false; }
bool FishingModule::IsEquippedItem(const string& itemId) const { return false; }
Ref<FishingEquipmentStatus> FishingModule::GetFishingRodStatus(const string& rodId) const { return nullptr; }
Ref<FishingEquipmentStatus> FishingModule::GetFishingLinesStatus(const string& lineId) const { return nullptr; }
Ref<FishingEquipmentStatus> FishingModule::GetRodSlotItemsStatus() const { return nullptr; }
Ref<FishingEquipmentStatus> FishingModule::GetFishingTempItemsStatus() const { return nullptr; }
void FishingModule::SaveEquipmentStatus() {}
float FishingModule::GetInitThrowDistance(float holdingTime) const { return 0; }
float FishingModule::GetInitBrokenValue() const { return 0; }
int FishingModule::GetInitTakeUpSpeed() const { return 0; }
string FishingModule::GetAddedStringValue(float initValue, float newValue) const { return {}; }
int FishingModule::GetItemMaxLevel(const string& itemId) const { return 0; }
string FishingModule::GetLevelUpCurrencyItemId(const string& itemId) const { return {}; }
int FishingModule::GetLevelUpNeedCurrencyCount(const string& itemId) const { return 0; }
bool FishingModule::IsCanLevelUpItem(const string& itemId, bool showTip) const { return false; }
bool FishingModule::LevelUpItem(const string& itemId, bool showTip) { return false; }
void FishingModule::BuyItem(const string& shopItemId, int count, int shopType, int buyMaxCount) {}
void FishingModule::CheckBuy(const string& shopItemId, int buyCount, const Action<>& onBuyEnd) {}
void FishingModule::OnBuyEnd(const string& shopItemId, int count) {}
