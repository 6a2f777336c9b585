#include "fishing/FishingModule.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/sea/FishingSceneController.h"

int FishingModule::RefreshChestTime() const { return fishingSceneController ? fishingSceneController->checkRefreshTime : 0; }
const List<string>& FishingModule::GetChests() const { return FishingDiskData()->GetChests(); }
int FishingModule::GetChestCount() const { return GetChests().Count(); }
string FishingModule::GetCurrentRareFishId() const { return FishingDiskData()->currentRareFishId; }
bool FishingModule::HasSummonFish() const { return FishingDiskData()->HasSummonFish(); }
int FishingModule::GetSummonCount(const string& rareFishId) const { return FishingDiskData()->GetSummonCount(rareFishId); }

// ---- not written yet
void FishingModule::OnGetChest(const string& chestId) {}
void FishingModule::GenerateChest() {}
void FishingModule::OnOpenChest(const string& chestId) {}
int FishingModule::GetRemainSummonCount(const string& rareFishId) const { return 0; }
void FishingModule::OnSommonFish(const string& rareFishId) {}
bool FishingModule::IsSummonFishOutOfDate() const { return false; }
bool FishingModule::IsHookedRareFish() const { return false; }
bool FishingModule::IsNeedToRemoveSummonFish() const { return false; }
float FishingModule::GetSummonFishRemainTime() const { return 0; }
void FishingModule::RemoveSummonFish() {}
void FishingModule::RemoveSummonFish(const string& rareFishId) {}
