/*
 * Counts a player's production points, shares them with the other players and builds the ranking
 * from everybody's rows. Points are added to the player's own saved record and marked dirty; an
 * upload later copies them to his row in the shared table. The ranking joins those rows with the
 * users they belong to and keeps the result as a cache. Both adding and uploading check the season
 * first, so that points of an old season are settled and cleared before new ones count.
 */
#include "account/AccountService.h"
#include "account/service/NetDataModule.h"
#include "config/progress/PointsRewardsCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "online/LCProductionRankingData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/RankingModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/LCPeriodicRefreshData.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "town/links/BaseSceneBuildLinkObject.h"

// Workshops bring points while a season lasts. Each player writes his own into a row that all can see.

void SLGModule::ProductionPointsCache(int value) {
    // A reset to 0 goes through here as well, so it is marked for upload like earned points.
    SLGDiskData()->SetProductionPoints(value);
    isProductionPointsDirty = true;
}
bool SLGModule::IsUnlockProductionPoints() const {
    return !PlayerModule->GetBuildingObjectUIdList(BuildingObjectId::Commune).IsEmpty();
}

// Without a Commune, or for a farm, this returns 0 before the buffs are asked.
int SLGModule::CheckAddProductionPointsAsync(const string& buildingUId, const Ref<BaseCombineData>& data) {
    if (!IsUnlockProductionPoints() || PlayerModule->GetBuildingObjectId(buildingUId) == BuildingObjectId::Farm) return 0;
    // Set back to 1 before the event, or a rate left over from an earlier product would count
    // again. With a rate of 1.5 a recipe of 10 points brings 15.
    scorecardRate = 1;
    BuffModule->TriggerBuffEvent(BuffEventType::CheckScorecard, buildingUId, data);
    const int points =
        ToInt(scorecardRate * float(BuildingObject_CombineCfg::Instance()->GetData(data->combineId)->ProductionPoints));
    AddScorecard(points);
    return points;
}
void SLGModule::AddScorecard(int value) {
    // The season comes first: points added before the check would be cleared together with those
    // of the old season.
    CheckSeason();
    ProductionPointsCache(ProductionPointsCache() + value);
}

// ---- the table of all players

Task<> SLGModule::UploadProductionPoints() {
    if (!isProductionPointsDirty) co_return;
    Log("<color=#00ff00>[1/4] 上传生产点数据</color>");
    // Kept to notice a change of player during the waits below.
    const auto record = SLGDiskData();
    // This may set the points to 0, so it has to run before they are read for the row.
    co_await CheckResetProductionPoints();
    auto row = co_await GetProductionData();
    if (record != SLGDiskData()) co_return;        // another player's row gets his own
    const int points = ProductionPointsCache();    // as they are now: another upload may have been faster
    row->ProductionPoints(points);
    if (!co_await row->TrySave()) co_return;    // the next upload brings them
    // Points earned during the save stay marked: if 50 were sent and he has 60 by now, the flag
    // remains set for the next upload.
    isProductionPointsDirty = ProductionPointsCache() != points;
    const auto own = GetRankCache().Find([](auto& rank) { return rank->isCurrentPlayerData; });
    // The ranking is fetched again only if the cached score of the player differs from what was
    // just saved. Nothing here waits for it.
    if (own && own->playerScore != points && InitEnd()) GetProductionRanking();
}

Task<Ref<LCProductionRankingData>> SLGModule::GetProductionData() { return LCProductionRankingData::Own(); }
Task<List<Ref<RankingData>>> SLGModule::GetProductionRanking() {
    const string ownId = co_await NetModule->GetUserSystemId();
    const int most = ::RankingModule::GetRankingMaxCount();
    auto rows = co_await New<VokLCQuery<LCProductionRankingData>>(LCClassName::ProductionRankingData)
                    ->Limit(most * 2)
                    ->Find();    // the best first; some may be gone
    rows.RemoveWhere([](auto& row) { return row->ProductionPoints() < 1; });
    rows.SortBy([](auto& row) { return -row->ProductionPoints(); });
    const auto users = co_await NetModule->FindUsers(rows.Select([](auto& row) { return row->SystemUserName(); }));
    List<Ref<RankingData>> ranking;
    Dictionary<string, Ref<RankingData>> byPlayer;
    // Rows without a user are passed over before the rank is counted, so the ranks have no gaps:
    // if the second of three rows has no user, the third gets rank 2. Of several rows for one
    // player the first counts, which after the sorting is his highest.
    for (auto& row : rows) {
        if (ranking.Count() >= most) break;
        const string id = row->SystemUserName();
        if (byPlayer.Contains(id)) {
            LogError("重复的排名数据:{0}", id);
            continue;
        }
        const auto user = users.Find([&](auto& one) { return one->WendleGameSystemId() == id; });
        if (!user) continue;
        auto rank = byPlayer[id] = ranking.Add(New<RankingData>());
        rank->userData = user;
        rank->playerName = user->PlayerName();
        rank->playerAvatar = user->PlayerAvatarId();
        rank->playerScore = row->ProductionPoints();
        rank->playerRank = ranking.Count();
        rank->systemUserName = id;
        rank->isCurrentPlayerData = id == ownId;
    }
    // The player may have changed during the queries. The list is still returned, but the cache is
    // left alone, since isCurrentPlayerData was set for the former one.
    if (ownId == NetModule->SystemId()) rankingDataDic = byPlayer;
    co_return ranking;
}
List<Ref<RankingData>> SLGModule::GetRankCache() const { return rankingDataDic.Values(); }

void SLGModule::InitProductionRanking() { LoadRanking(); }
// InitRankData is true while loading and goes back to false if the service gave no answer. The
// event is posted in that case too, so listeners learn that the loading has ended either way.
Task<> SLGModule::LoadRanking() {
    const string ownId = NetModule->SystemId();
    InitRankData = InitingRankData = true;
    bool isAnswered = true;
    try {
        co_await GetProductionRanking();
    } catch (const WendleGameService::NoAnswer& silence) {
        LogWarning("获取排名数据失败：{0}", silence.what());
        isAnswered = false;
    }
    if (ownId != NetModule->SystemId()) co_return;    // somebody else plays now, and has asked himself
    InitRankData = isAnswered;
    InitingRankData = false;
    SLGEventCenter->PostEvent(SLGEventName::ProduceStateDatasInitingEnd);
}

// ---- a new season

Task<> SLGModule::CheckResetProductionPoints() {
    // Settles a season that is already known to have changed, even where the returns below skip
    // the shared table.
    CheckSeason();
    if (!PeriodicRefreshModule->HasTableDate(PeriodicID::ProductionLeaderboard) || TimeModule->HasOverwriteTime())
        co_return;    // a developer's clock turns nothing for others
    if (!PeriodicRefreshModule->IsSharedOver(PeriodicRefreshModule->GetTableDate(PeriodicID::ProductionLeaderboard))) co_return;
    const bool hasTurned = co_await PeriodicRefreshModule->CheckIsNeedRefreshByTableTime(PeriodicID::ProductionLeaderboard);
    // The dates are read again before the second check, because the turn, by this player or
    // another, may have moved them.
    co_await ReadSeason();
    CheckSeason();
    if (hasTurned) co_await ResetProductionPointsAsync();
}
/// Another player may have turned it since the sign-in.
Task<> SLGModule::ReadSeason() {
    const string id = PeriodicID::ProductionLeaderboard;
    auto shared = co_await New<VokLCQuery<LCPeriodicRefreshData>>(LCClassName::LCPeriodicRefreshData)
                      ->WhereEqualTo("PeriodicRefreshID", id)
                      ->First();
    // If no row is found, the cached dates stay as they were.
    if (shared) PeriodicRefreshModule->seasonDateCache[id] = {shared->SeasonStartTime(), shared->SeasonEndTime()};
}
/// Gifts that he has earned, and not come to take.
static void TakeWhatIsLeft(int points) {
    List<Ref<ItemCount>> left;
    // With demands of 10, 50 and 100 and 60 points, the first two gifts are given unless they were
    // collected before.
    for (auto& row : ProductionPointsRewardsCfg::Instance()->ConfigList())
        if (points >= row->DemandPoints && !ModuleControl::SLGModule->IsCollectReward(row->RewardsID))
            left.AddRange(row->GetItem);
    if (left.IsEmpty()) return;
    ModuleControl::ItemModule->AddItem(left, CurrencySourceType::ActivityReward);
    TreasureRewardWindow::ShowLeft(left);
}
/// Older saves have what the clock on the wall showed as it began.
static bool IsSeason(const string& noted, const DateTime& start) {
    const auto known = DateTime::Parse(noted);
    // A note with a time zone has to match the start exactly. One that can't be parsed, such as an
    // empty one, matches no season.
    if (!known || known->zone != TimeZone::Unspecified) return known && known->ToUtc() == start.ToUtc();
    // A note without a zone may be off by hours, so 1.5 days apart is still the same season and
    // 2.5 days is another.
    return std::abs(known->DaysSince(start.ToUtc())) < 2;    // whatever his zone was then
}
/// Whoever turned it: points and claims belong to the season in which they were earned.
void SLGModule::CheckSeason() {
    if (!PeriodicRefreshModule->HasTableDate(PeriodicID::ProductionLeaderboard)) return;
    const DateTime season = PeriodicRefreshModule->GetTableDate(PeriodicID::ProductionLeaderboard).first;
    // The new season is noted at once, so a second call in the same season finds a match and
    // returns without clearing anything.
    const string earned = std::exchange(SLGDiskData()->productionSeason, season.ToUtc().ToIso());
    if (IsSeason(earned, season)) return;
    SLGDiskData()->SetDirty();
    // No season was noted before, so there is nothing to settle and the points he has are kept.
    if (earned.empty()) return;
    // The gifts are reckoned from the old points and the old claims, so this has to come before
    // both resets.
    TakeWhatIsLeft(ProductionPointsCache());
    ProductionPointsCache(0);
    ResetProductionCount();
}
/// Everybody's points in the shared table go back to 0 with the season itself.
Task<> SLGModule::ResetProductionPointsAsync() {
    ProductionPointsCache(0);
    ResetProductionCount();
    co_return;
}
