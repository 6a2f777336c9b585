#include "fishing/FishingModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "outings/BuiltInGameModule.h"

void FishingModule::RemoveAllStorageFishesById(const string& fishId) { FishingDiskData()->RemoveAllStorageFishesById(fishId); }
const List<Ref<FishValueData>>& FishingModule::GetStorageFishes() const { return FishingDiskData()->GetStorageFishes(); }
int FishingModule::GetStorageFishCount(const string& fishId) const { return FishingDiskData()->GetStorageFishCountById(fishId); }
int FishingModule::GetInitialFishingStorageCount() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingInitialStorage; }
int FishingModule::GetMaxStorageCount() const { return GetInitialFishingStorageCount() + GetCurrentShipStorageCount(); }
bool FishingModule::CheckIsStorageFull() const { return GetStorageFishCounts() >= GetMaxStorageCount(); }
void FishingModule::SetHookedFishCount(const string& fishId, int count) { FishingDiskData()->SetHookedFishCount(fishId, count); }
int FishingModule::GetCurrentMedal() const { return BuiltInGameModule->GetCurrentMedal(BuiltInGameId::Fishing); }
int FishingModule::GetCurrentMedalWithStorage() const { return GetCurrentMedal() + GetStorageFishMedals(); }
void FishingModule::UnlockShip(const string& shipId) { FishingDiskData()->AddFishingShip(shipId); }
void FishingModule::RemoveShip(const string& shipId) { FishingDiskData()->RemoveFishingShip(shipId); }
void FishingModule::ResetUnlockedFishingShips() { FishingDiskData()->ResetUnlockedFishingShips(); }
const List<string>& FishingModule::GetUnlockedFishingShips() const { return FishingDiskData()->GetUnlockedFishingShips(); }

// ---- not written yet
void FishingModule::AddStorageFish(const string& fishId, int count, bool resetHook) {}
void FishingModule::RemoveStorageFish(const string& fishId, int count) {}
void FishingModule::RemoveAllStorageFishes() {}
int FishingModule::GetStorageFishCounts() const { return 0; }
int FishingModule::GetCurrentShipStorageCount() const { return 0; }
bool FishingModule::CheckIsCanMoveToStorage(int count, bool showTip) const { return false; }
void FishingModule::SettleLandedFish() {}
int FishingModule::GetStorageFishMedals() const { return 0; }
int FishingModule::SellFish(const string& fishId, int count) { return 0; }
int FishingModule::SellDiedFish(const string& fishId, int count) { return 0; }
int FishingModule::SellHookFish() { return 0; }
int FishingModule::SellAllFishes() { return 0; }
int FishingModule::GetDiedFishMedal(const string& fishId) const { return 0; }
int FishingModule::AddMedalOnSell(int medals) { return 0; }
List<string> FishingModule::GetUnlockedAreas() const { return {}; }
void FishingModule::BuyShip(const string& shipId) {}
