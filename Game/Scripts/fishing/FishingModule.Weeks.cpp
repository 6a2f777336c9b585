#include "fishing/FishingModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TimeModule.h"

int FishingModule::GetMaxWeeklyDoubleScore() const { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingWeeklyDoubleScore; }
int FishingModule::GetWeeklyRemainDoubleScore() const { return FishingDiskData()->GetRemainWeeklyDoubleScore(); }
int FishingModule::GetHasGotWeeklyDoubleScore() const { return GetMaxWeeklyDoubleScore() - GetWeeklyRemainDoubleScore(); }
int FishingModule::GetWeeklyDoubleScore(int score) const { return FishingDiskData()->GetWeeklyDoubleScore(score); }
void FishingModule::ReduceDailyDoubleMedal(int score) { FishingDiskData()->ReduceWeeklyDoubleScore(score); }
int FishingModule::GetWeeklyScore() const { return BuiltInGameModule->GetWeeklyScore(BuiltInGameId::Fishing); }
bool FishingModule::CheckWeeklyRewardIsCollected(const string& rewardId) const { return FishingDiskData()->IsWeeklyRewardCollected(rewardId); }
const List<string>& FishingModule::GetCollectedWeeklyRewards() const { return FishingDiskData()->GetCollectedWeeklyRewards(); }
void FishingModule::ResetWeeklyReward() { FishingDiskData()->ResetWeeklyReward(); }
Task<long long> FishingModule::GetMondayRemainTime() const { return TimeModule->GetMondayRemainTime(); }

// ---- not written yet
void FishingModule::RefreshWeeklyDoubleReward() {}
int FishingModule::GetWeeklyMaxScore() const { return 0; }
void FishingModule::CollectWeeklyReward(const string& rewardId) {}
string FishingModule::GetRemainTimeDesc(float remainTime) const { return {}; }
Task<string> FishingModule::GetMondayRemainTimeDesc(string preDesc) const { co_return string(); }
Task<> FishingModule::UploadRankInfo() { co_return; }
