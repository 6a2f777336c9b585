#include "fishing/FishingModule.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/sea/FishingSceneController.h"

float FishingModule::RefreshTime() const { return fishingSceneController ? fishingSceneController->fishRefreshTime : 0; }
void FishingModule::RemoveBaitGroup(const string& itemId, int count) { FishingDiskData()->RemoveBaitGroup(itemId, count); }
int FishingModule::GetBaitProduceCount(const string& produceId) const { return FishingDiskData()->GetBaitProduceCount(produceId); }
List<string> FishingModule::GetBaitGroups() const { return FishingDiskData()->baitGroup.Keys(); }
void FishingModule::ResetBaitGroup() { FishingDiskData()->ResetBaitGroup(); }

// ---- not written yet
void FishingModule::AddFishUnitArea(const string& fishId, int count, float depth, FishState state) {}
void FishingModule::RemoveFishUnitAreas(const string& fishId, bool isDestroy) {}
List<Ref<FishGroupArea>> FishingModule::GetSceneFishAreas(const string& fishId) const { return {}; }
int FishingModule::GetFishesSumCount() const { return 0; }
void FishingModule::RecordHookTime(const Ref<FishGroupArea>& area) {}
int FishingModule::CheckNeedRefreshFish(const Ref<FishGroupArea>& area) { return 0; }
void FishingModule::ResetRefreshFish(const Ref<FishGroupArea>& area) {}
void FishingModule::RefreshFishAreas() {}
void FishingModule::RefreshRareFish(const string& fishId, float distance, FishState state) {}
Ref<FishUnit> FishingModule::GetClosestFollowFish(const string& fishId, const Ref<Entity>& parent) const { return nullptr; }
void FishingModule::SetLargerFishGroupIsShow(bool isShow) {}
bool FishingModule::GetIsHookedFishCanTurnToBait() const { return false; }
bool FishingModule::GetIsHookedFishCanTurnToBait(const string& fishId) const { return false; }
List<Ref<FishValueData>> FishingModule::GetCanTurnToBaitFishes() const { return {}; }
void FishingModule::AddBaitGroup(const string& itemId, int count) {}
void FishingModule::PushBait() {}
