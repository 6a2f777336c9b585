/*
 * Keeps the weekly side of fishing: the allowance of doubled score, the rewards for reaching a
 * score within the week, and the ranking. The state lies in the disk data, the score itself in
 * BuiltInGameModule, and the limits in the config. At the turn of the week the open rewards are
 * paid out before their marks are wiped.
 */
#include "fishing/FishingModule.h"
#include "config/fishing/FishCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "items/ItemModule.h"
#include "online/RankingModule.h"
#include "outings/BuiltInGameModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "util/FloatEx.h"

int FishingModule::GetMaxWeeklyDoubleScore() const {
    return GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingWeeklyDoubleScore;
}
int FishingModule::GetWeeklyRemainDoubleScore() const { return FishingDiskData()->GetRemainWeeklyDoubleScore(); }
// Derived from what remains: with a limit of 1000 and 300 remaining, 700 have been used.
int FishingModule::GetHasGotWeeklyDoubleScore() const { return GetMaxWeeklyDoubleScore() - GetWeeklyRemainDoubleScore(); }
int FishingModule::GetWeeklyDoubleScore(int score) const { return FishingDiskData()->GetWeeklyDoubleScore(score); }
void FishingModule::ReduceDailyDoubleMedal(int score) { FishingDiskData()->ReduceWeeklyDoubleScore(score); }
int FishingModule::GetWeeklyScore() const { return BuiltInGameModule->GetWeeklyScore(BuiltInGameId::Fishing); }
bool FishingModule::CheckWeeklyRewardIsCollected(const string& rewardId) const {
    return FishingDiskData()->IsWeeklyRewardCollected(rewardId);
}
const List<string>& FishingModule::GetCollectedWeeklyRewards() const { return FishingDiskData()->GetCollectedWeeklyRewards(); }
/// What the week has brought is the player's, though he has not come to take it.
void FishingModule::ResetWeeklyReward() {
    // Must run while the weekly score is still that of the old week, since the score decides which
    // rewards were earned.
    List<Ref<ItemCount>> left;
    for (auto& row : FishingWeeklyRewardCfg::Instance()->ConfigList()) {
        if (CheckWeeklyRewardIsCollected(row->RewardId) || GetWeeklyScore() < row->Score) continue;
        // Pays the items and marks the row; the list only serves to show them afterwards in one
        // window.
        CollectWeeklyReward(row->RewardId);
        left.AddRange(row->Reward);
    }
    // Only after the loop: wiped earlier, the marks would let rewards already taken be paid again.
    FishingDiskData()->ResetWeeklyReward();
    if (!left.IsEmpty()) TreasureRewardWindow::ShowLeft(left);
}
Task<long long> FishingModule::GetMondayRemainTime() const { return TimeModule->GetMondayRemainTime(); }

void FishingModule::RefreshWeeklyDoubleReward() {
    PeriodicRefreshModule->CheckRefresh(PeriodicID::RefreshFishingWeeklyDoubleScore, "", {this, [this] {
        Log("【钓鱼】刷新每周双倍奖励");
        FishingDiskData()->ResetWeeklyDoubleScore(GetMaxWeeklyDoubleScore());
    }});
}
// Takes the last row as the highest, so the table has to be sorted by rising score.
int FishingModule::GetWeeklyMaxScore() const {
    const auto& rewards = FishingWeeklyRewardCfg::Instance()->ConfigList();
    return rewards.IsEmpty() ? 0 : rewards.Last()->Score;
}
// Checks neither the score nor an earlier collection; the caller does that first, as
// ResetWeeklyReward does.
void FishingModule::CollectWeeklyReward(string rewardId) {
    FishingDiskData()->CollectWeeklyReward(rewardId);
    ItemModule->AddItem(
        FishingWeeklyRewardCfg::Instance()->GetData(rewardId)->Reward, CurrencySourceType::FishingReward, rewardId);
    FishingEvent->PostEvent(FishingEventName::OnCollectWeeklyReward, rewardId);
}
string FishingModule::GetRemainTimeDesc(float remainTime) const { return FloatEx::ShortTime(remainTime); }
// preDesc is taken by value because it is used after the wait, when a caller's string might be
// gone.
Task<string> FishingModule::GetMondayRemainTimeDesc(string preDesc) const {
    co_return preDesc + GetRemainTimeDesc(float(co_await GetMondayRemainTime()));
}
Task<> FishingModule::UploadRankInfo() {
    // The score is handed over as a function, so it is read when the upload asks for it.
    return RankingModule->Upload(
        RankingType::Fishing, {this, [] { return BuiltInGameModule->GetCurrentScore(BuiltInGameId::Fishing); }});
}
