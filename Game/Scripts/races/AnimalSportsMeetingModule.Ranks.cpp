/*
 * Keeps the player's points, league and season, and pays out what they earn. After a race the
 * offset goes through AddIntegral or ReduceIntegral, which settle the league first and then store
 * and announce the points; a gain is also sent to the ranking. When a new season is due, rewards
 * not yet taken are collected before the season's data is reset. League, points and marks live in
 * the saved disk data, so the order of reading and resetting matters.
 */
#include "races/AnimalSportsMeetingModule.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "flow/BehaviorActionModule.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "online/RankingModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TreasureRewardWindow.h"
#include "races/ParticipateInfo.h"
#include "tasks/SportSeasonStageModule.h"
#include "tasks/TaskModule.h"
#include "ui/TopMiddleMessage.h"

// Points lead from league to league; a new season begins in the lowest

using Events = AnimalSportsMeetingEventName;
using Rank = ::RankType;

int AnimalSportsMeetingModule::GetRankNeedScore(Rank rank) { return GlobalSettingCfg::Instance()->GetNextRankNeedScore(rank); }
int AnimalSportsMeetingModule::GetRankMinScore(Rank rank) { return GlobalSettingCfg::Instance()->GetRankMinScore(rank); }
// Saved points below the league's minimum count as that minimum: 0 saved in a league that starts
// at 50 reads as 50.
int AnimalSportsMeetingModule::IntegralValue() const {
    return std::max(AnimalSportsMeetingDiskData()->integral, GetRankMinScore(RankType()));
}
// Adds the thresholds of the leagues below to the points held now. With thresholds of 100 and 200
// for the two lowest leagues, 30 points in the third make 330.
int AnimalSportsMeetingModule::AllIntegralValue() const {
    int all = IntegralValue();
    for (int rank = int(Rank::Bronze); rank < int(RankType()); ++rank) all += GetRankNeedScore(Rank(rank));
    return all;
}

// ---- after a race

void AnimalSportsMeetingModule::UpdateIntegralRankType() {
    // Set back first, because the paths below write a result only when the league changes.
    RankUpdateResults = ::RankUpdateResults::Constant;
    if (IntegralOffset >= 1) AddIntegral();
    else ReduceIntegral();
    if (!SelfParticipateInfo) GetSelfParticipateInfo();
    // The team info holds copies of league and points, so they must be written again after every
    // change.
    SelfParticipateInfo->rankType = RankType();
    SelfParticipateInfo->integral = IntegralValue();
}
void AnimalSportsMeetingModule::AddIntegral() {
    const int points = IntegralValue() + IntegralOffset;
    // The league moves before UpdateIntegral posts its event, so that listeners find the new
    // league together with the new points.
    if (RiseRank(points)) RankUpdateResults = ::RankUpdateResults::Up;
    UpdateIntegral(points);
    // Not awaited, so the end of the race does not hang on the network.
    UploadRankInfo();
}
void AnimalSportsMeetingModule::ReduceIntegral() { UpdateIntegral(FallBelow(IntegralValue() + IntegralOffset)); }
bool AnimalSportsMeetingModule::RiseRank(int points) {
    // Climbs one league per call, and none above Diamond.
    if (RankType() == Rank::Diamond || points < GetNextRankNeedScore()) return false;
    AnimalSportsMeetingDiskData()->UpdateRankType(Rank(int(RankType()) + 1));
    TaskModule->TriggerTaskEvent(TaskEventType::RankType, {int(RankType())});
    return true;
}
/// What remains of points that may have sunk below 0: then the league is lost, and they count from its threshold.
int AnimalSportsMeetingModule::FallBelow(int points) {
    if (points >= 0) return points;
    if (RankType() <= Rank::Bronze) return 0;
    RankUpdateResults = ::RankUpdateResults::Down;
    AnimalSportsMeetingDiskData()->UpdateRankType(Rank(int(RankType()) - 1));
    // The threshold is read after the league has dropped. If it is 100, then 10 points with an
    // offset of -30 give -20, which become 80 here.
    return GetNextRankNeedScore() + points;
}
void AnimalSportsMeetingModule::UpdateIntegral(int points) {
    AnimalSportsMeetingDiskData()->UpdateIntegral(points);
    Log("UpdateIntegral => {0}", points);
    EventCenter->PostEvent(Events::RankScoreChanged);
}

void AnimalSportsMeetingModule::UpdateRankScore(int change) {
    int points = IntegralValue() + change;
    if (change > 0) {
        RankUpdateResults = ::RankUpdateResults::Up;
        // Each pass climbs one league; it ends at Diamond or at the first threshold the points do
        // not reach.
        while (RiseRank(points)) {}
    } else if (change < 0) {
        RankUpdateResults = ::RankUpdateResults::Constant;
        points = FallBelow(points);
    }
    UpdateIntegral(points);
}
void AnimalSportsMeetingModule::ResetRankType() {
    AnimalSportsMeetingDiskData()->UpdateRankType(Rank::Bronze);
    AnimalSportsMeetingDiskData()->UpdateIntegral(0);
}

// ---- rewards

bool AnimalSportsMeetingModule::IsCanGetRankReward(Rank rank) const {
    return ObjectStateModule->IsUnlock(UnlockId::AnimalSportsMeeting) && RankType() >= rank && !GetRankRewardReceivedMark(rank);
}
// Checks only for room. Whether the reward is due must be settled before, with IsCanGetRankReward.
void AnimalSportsMeetingModule::ReceiveRankReward(Rank rank) {
    const auto rewards = RankTypeItemCfg::Instance()->GetRankReward(rank);
    if (!ItemModule->HasRoomFor(rewards)) return;    // it waits
    ItemModule->AddItem(rewards, CurrencySourceType::SportsMeetingReward);
    AnimalSportsMeetingDiskData()->AddRankRewardReceivedMark(rank);
    TreasureRewardWindow::ShowRewards(rewards);
    EventCenter->PostEvent(Events::ReceiveRankReward, rank);
}

// ---- seasons

int AnimalSportsMeetingModule::NextSportSeasonIndex() const {
    const int count = SportSeasonRelatedInfoCfg::Instance()->GetMaxIdCount(), next = CurrentSportSeasonIndex() + 1;
    // Wraps round after the last season: with 4 configured, 3 is followed by 0. With none
    // configured the index just counts up, since a remainder by 0 is undefined.
    return count == 0 ? next : next % count;
}
void AnimalSportsMeetingModule::CheckIsRefreshAddSchedule() {
    if (IsMatchOpen()) return;    // it still belongs to the season in which it began
    PeriodicRefreshModule->CheckRefresh(PeriodicID::RefreshSportsPeriodic, PeriodicID::RefreshSportsPeriodic,
        {this, &AnimalSportsMeetingModule::UpdateSeasonInfo});
}
/// What the season has brought belongs to the player, though he has not come to take it.
void AnimalSportsMeetingModule::TakeSeasonRewards() {
    auto waiting = SportSeasonStageModule->TakeAll();
    // Leagues pay only if at least one race was completed this season, from Bronze up to the
    // league held now, without those already received.
    for (int rank = int(Rank::Bronze); AnimalSportsMeetingDiskData()->completeMatchCount > 0 && rank <= int(RankType()); ++rank) {
        if (GetRankRewardReceivedMark(Rank(rank))) continue;
        const auto rewards = RankTypeItemCfg::Instance()->GetRankReward(Rank(rank));
        ItemModule->AddItem(rewards, CurrencySourceType::SportsMeetingReward);
        waiting.AddRange(rewards);
    }
    if (waiting.IsEmpty()) return;
    Dictionary<string, int> sums;
    // Merges equal items for the window: 5 and 3 of one id are shown as a single 8.
    for (auto& item : waiting) sums[item->ItemId] += item->Count;
    List<Ref<ItemCount>> all;
    for (auto& [id, count] : sums) all.Add(ItemCount::Of(id, count));
    // The list is captured by value, because this function has long returned when the next frame
    // runs it.
    BehaviorActionModule::Instance()->NextFrame({nullptr, [all] {    // over the window that is just opening
        TreasureRewardWindow::ShowRewards(all);
        TopMiddleMessage::Show("上次没领的礼物，都替你收好了！");
    }});
}
void AnimalSportsMeetingModule::UpdateSeasonInfo() {
    // Must come before the resets: it reads the league, the marks and the number of completed
    // races of the season that ends.
    TakeSeasonRewards();
    AnimalSportsMeetingDiskData()->ResetSeasonRankInfo();
    AnimalSportsMeetingDiskData()->UpdateCurrentSportSeasonIndex(1);
    SportSeasonStageModule->ResetSeasonInfo();
    EventCenter->PostEvent(Events::ResetSeasonInfo);
    GuildModule->ReSetReNameCount();
}

// ---- the ranking

Task<> AnimalSportsMeetingModule::UploadRankInfo() {
    co_await RankingModule->Upload(RankingType::AnimalGames, {this, &AnimalSportsMeetingModule::AllIntegralValue});
    // Fetched after the upload has ended, so that the list can already hold the new points.
    if (RankingModule->InitingEnd()) co_await RankingModule->GetAnimalSportRankingList();
}
