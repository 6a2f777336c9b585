#include "fishing/FishingModule.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishingQuestCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"

List<string> FishingModule::GetHookedFishes() const { return FishingDiskData()->GetHookedFishes(); }
bool FishingModule::HasHookedFish(const string& fishId) const { return !FishingDiskData()->GetIsFirstHookedFish(fishId); }
int FishingModule::GetHookedFishSumCount(const string& fishId) const { return FishingDiskData()->GetHookedFishSumCount(fishId); }
int FishingModule::GetHookedFishesSumCount() const { return FishingDiskData()->GetHookedFishesSumCount(); }
void FishingModule::ResetFirstHookedFishList() { FishingDiskData()->ResetHookedFishList(); }
List<Ref<FishUnitVO>> FishingModule::GetAllFishesFromCfg() const { return FishUnitCfg::Instance()->ConfigList(); }
bool FishingModule::GetIsRunningQuest(const string& questId) const { return FishingDiskData()->GetIsRunningQuest(questId); }
void FishingModule::RemoveRunningQuest(const string& questId, const string& nextQuestId) { FishingDiskData()->RemoveRunningQuest(questId, nextQuestId); }
string FishingModule::GetNextQuestId() const { return FishingDiskData()->GetNextQuestId(); }
void FishingModule::SetNextQuestId(const string& questId) { FishingDiskData()->SetNextQuestId(questId); }
bool FishingModule::IsQuestAllFinished() const { return GetNextQuestId().empty(); }

// ---- not written yet
bool FishingModule::HasCatalogMarkId(const string& fishId) const { return false; }
int FishingModule::GetNotCollectedRewardFishCount() const { return 0; }
int FishingModule::GetHasHookedFishCount(const string& areaId) const { return 0; }
int FishingModule::GetFishCatalogSumCount(const string& areaId) const { return 0; }
float FishingModule::GetFishCatalogProgress(const string& areaId) const { return 0; }
void FishingModule::GetCatalogRewards(const List<string>& fishIds) {}
Ref<FishingQuestVO> FishingModule::GetRunningQuestVO() const { return nullptr; }
int FishingModule::GetQuestFishCount() const { return 0; }
void FishingModule::SetRunningQuest(const string& questId) {}
void FishingModule::AddQuestFish(const string& fishId, int count) {}
bool FishingModule::CheckIsCompleteRunningQuest() { return false; }
void FishingModule::CompleteRunningQuest() {}
void FishingModule::ResetRunningQuests() {}
void FishingModule::UnlockQuest(bool unlock) {}
bool FishingModule::IsQuestUnlocked() const { return false; }
