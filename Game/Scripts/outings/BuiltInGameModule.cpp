/*
 * Works out strength, points, medals and the shell exchange for the small games, with limits and
 * prices from the VitalityCfg rows and the state in two disk data records. The record methods come
 * first, and their setters mark the data dirty. The module's methods read a record, calculate with
 * the row, write back and then post an event carrying the game's id. Play, items and shells all
 * change strength through SetVitality, while RecoverVITByAuto writes the record directly because
 * it moves the clock too. An exchange takes two calls, ExchangeVITByDiamond and then
 * SetDailyExchangeVITCount, or the price never rises.
 */
#include "outings/BuiltInGameModule.h"
#include "config/minigames/VitalityCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameDiskData.h"
#include "outings/BuiltInGamePointsDiskData.h"
#include "progress/TimeModule.h"

DESCRIBE(VITDateData, Object, vitality, realTime);
DESCRIBE(
    BuiltInGameDiskData, BaseDiskData, VITDateDataMap, dailyExchangeVITCountMap, markWateringFarmItems, fetchedWater, owedShares);
DESCRIBE(BuiltInGamePointsDiskData, BaseDiskData, scoreSaveData, weeklyScoreSaveData);

SUPPLY(BuiltInGameModule);
using Name = BuiltInGameEventName;

// ---- its records

Ref<VITDateData> BuiltInGameDiskData::GetLastSaveVITTime(const string& gameId) {
    // Hands out the stored record itself, so a caller that writes into it changes the save data
    // and has to mark it dirty, as RecoverVITByAuto does.
    if (auto known = VITDateDataMap.Get(gameId)) return known;
    // A game met for the first time starts full, with its clock at now. Nothing is marked dirty
    // here, and the game needs a row in VitalityCfg.
    auto entry = VITDateDataMap[gameId] = New<VITDateData>();
    entry->vitality = VitalityCfg::RowOf(gameId)->MaxVitality;
    entry->realTime = ModuleControl::TimeModule->GetOrderTime();
    return entry;
}
// Leaves realTime alone, so paying or eating does not restart the recovery period that is running.
void BuiltInGameDiskData::SetVitality(const string& gameId, int vitality) {
    GetLastSaveVITTime(gameId)->vitality = vitality;
    SetDirty();
}
// Adds count to the tally in spite of the name: pass 1 after an exchange, not the new total.
void BuiltInGameDiskData::SetDailyExchangeVITCount(const string& gameId, int count) {
    dailyExchangeVITCountMap[gameId] += count;
    SetDirty();
}
void BuiltInGameDiskData::ResetExchangeCount() {
    dailyExchangeVITCountMap.Clear();
    SetDirty();
}

void BuiltInGamePointsDiskData::Add(Dictionary<string, int>& scores, const string& gameId, int score) {
    scores[gameId] += score;
    SetDirty();
}
// Stops at 0, so taking 5000 from 2000 leaves 0. A game without an entry is left without one.
void BuiltInGamePointsDiskData::Remove(Dictionary<string, int>& scores, const string& gameId, int score) {
    auto* own = scores.Find(gameId);
    if (!own) return;
    *own = std::max(*own - score, 0);
    SetDirty();
}
// Only the running total goes to 0; the weekly score stays as it is.
void BuiltInGamePointsDiskData::ResetBuiltInGamePoints(const string& gameId) {
    auto* own = scoreSaveData.Find(gameId);
    if (!own) return;
    *own = 0;
    SetDirty();
}
void BuiltInGamePointsDiskData::ResetWeeklyScore() {
    weeklyScoreSaveData.Clear();
    SetDirty();
}

// ---- points and levels

Ref<Entity> BuiltInGameModule::GetGameResouces(const string& builtInGamesId) const {
    const string path = "BuiltInGames/" + builtInGamesId;
    auto pattern = Load<Entity>(path);
    // Null still goes back to the caller after the message, so the result has to be checked.
    if (!pattern) LogError("未找到对应路径：{0}下的资源", path);
    return pattern;
}

// The event comes after both totals are changed, so a listener already reads the new ones.
void BuiltInGameModule::AddScore(const string& gameId, int score) {
    BuiltInGamePointsDiskData()->AddScore(gameId, score);
    BuiltInGamePointsDiskData()->AddWeeklyScore(gameId, score);
    BuiltInGameEvent->PostEvent(Name::ScoreChanged, gameId);
}
void BuiltInGameModule::RemoveScore(const string& gameId, int score) {
    BuiltInGamePointsDiskData()->RemoveScore(gameId, score);
    BuiltInGamePointsDiskData()->RemoveWeeklyScore(gameId, score);
    BuiltInGameEvent->PostEvent(Name::ScoreChanged, gameId);
}
void BuiltInGameModule::ResetPoints(const string& gameId) {
    BuiltInGamePointsDiskData()->ResetBuiltInGamePoints(gameId);
    BuiltInGameEvent->PostEvent(Name::ScoreChanged, gameId);
}
int BuiltInGameModule::GetCurrentScore(const string& gameId) const {
    return BuiltInGamePointsDiskData()->GetBuiltInGameScore(gameId);
}
bool BuiltInGameModule::CheckIsScoreEnough(const string& gameId, int point) const {
    return BuiltInGamePointsDiskData()->IsScoreEnough(gameId, point);
}
int BuiltInGameModule::GetWeeklyScore(const string& gameId) const { return BuiltInGamePointsDiskData()->GetWeeklyScore(gameId); }
void BuiltInGameModule::ResetWeeklyScore() { BuiltInGamePointsDiskData()->ResetWeeklyScore(); }
int BuiltInGameModule::GetLevelUpNeedExp(const string& gameId) const {
    return gameId == BuiltInGameId::Fishing ? GlobalSettingCfg::Instance()->GetGlobalSettingData()->FishingLevelUpNeedScore
                                            : 1000;
}
int BuiltInGameModule::GetCurrentLevel(const string& gameId) const {
    const int need = GetLevelUpNeedExp(gameId);
    // A step of 0 would divide by zero and counts as level 1 instead. With a step of 1000, 999
    // points give 0, raised to 1, and 2000 points give level 2.
    return need == 0 ? 1 : std::max(GetCurrentScore(gameId) / need, 1);
}

// ---- medals

string BuiltInGameModule::GetGameMedal(const string& gameId) const {
    // An empty id marks a game without medals; the four methods below test for it and then do
    // nothing or report 0.
    return gameId == BuiltInGameId::Sport     ? ItemId::Medal_AnimalSportsMeeting
           : gameId == BuiltInGameId::Fishing ? ItemId::FishingMedal
                                              : "";
}
void BuiltInGameModule::AddMedal(const string& gameId, int count) {
    if (const string medal = GetGameMedal(gameId); !medal.empty())
        ItemModule->AddItem(medal, count, CurrencySourceType::ActivityReward, gameId, false);
}
void BuiltInGameModule::RemoveMedal(const string& gameId, int count) {
    if (const string medal = GetGameMedal(gameId); !medal.empty()) ItemModule->RemoveItem(medal, count);
}
int BuiltInGameModule::GetCurrentMedal(const string& gameId) const {
    const string medal = GetGameMedal(gameId);
    return medal.empty() ? 0 : ItemModule->GetItemCount(medal);
}
void BuiltInGameModule::ResetMedal(const string& gameId) {
    if (const string medal = GetGameMedal(gameId); !medal.empty()) ItemModule->ClearItem(medal);
}

// ---- strength

int BuiltInGameModule::GetCurrentVitality(const string& gameId) const {
    return BuiltInGameDiskData()->GetCurrentVitality(gameId);
}
int BuiltInGameModule::GetMaxVIT(const string& gameId) const { return VitalityCfg::RowOf(gameId)->MaxVitality; }
int BuiltInGameModule::GetReduceVitality(const string& gameId) { return VitalityCfg::RowOf(gameId)->ReduceVitality; }
int BuiltInGameModule::GetVITRecoverTime(const string& gameId) const { return VitalityCfg::RowOf(gameId)->RecoverTime; }

// The record is written first, so that both the countdown update and the listeners find the new
// strength.
void BuiltInGameModule::SetVitality(const string& gameId, int vitality) {
    BuiltInGameDiskData()->SetVitality(gameId, vitality);
    TimeModule->UpdateVitalityTimeCountdown();
    BuiltInGameEvent->PostEvent(Name::VITChanged, gameId);
}
bool BuiltInGameModule::ReduceVITPerRound(const string& gameId) {
    const int current = GetCurrentVitality(gameId), cost = GetReduceVitality(gameId);
    // Strength equal to the cost is enough: 3 of 3 can be paid and leaves 0.
    if (current < cost) return Log("体力不足: {0} / {1}", current, GetMaxVIT(gameId)), false;
    SetVitality(gameId, current - cost);
    return true;
}
// With isDebug the call goes through even when strength is short. The result then stops at 0: 2
// minus 5 leaves 0 and still returns true.
bool BuiltInGameModule::ReduceVITByConst(const string& gameId, int vitality, bool isDebug) {
    const int current = GetCurrentVitality(gameId);
    if (current < vitality && !isDebug)
        return Log("体力不足: {0} / {1} 减少的体力:{2}", current, GetMaxVIT(gameId), vitality), false;
    SetVitality(gameId, std::max(current - vitality, 0));
    return true;
}
// What goes beyond the maximum is lost: 8 plus 5 with a maximum of 10 gives 10.
void BuiltInGameModule::RecoverVITByConst(const string& gameId, int vitality) {
    SetVitality(gameId, std::min(GetMaxVIT(gameId), GetCurrentVitality(gameId) + vitality));
}

void BuiltInGameModule::CheckVitalityTimeCountdown() {
    for (auto& row : List(VitalityCfg::Instance()->ConfigList())) RecoverVITByAuto(row->GameId);
}
void BuiltInGameModule::RecoverVITByAuto(const string& gameId) {
    // CheckVitalityTimeCountdown passes only games with a row, but other callers may name one that
    // has none; it is left alone.
    if (!VitalityCfg::Instance()->HasData(gameId)) return;
    const auto row = VitalityCfg::RowOf(gameId);
    auto entry = BuiltInGameDiskData()->GetLastSaveVITTime(gameId);
    const double now = TimeModule->GetOrderTime(), elapsed = now - entry->realTime;
    // This also catches a realTime that lies in the future: the negative difference changes
    // nothing.
    if (elapsed < row->RecoverTime) return;
    // Parts of a period count here too: 2 points after 750 s at 300 s each make 2.5 + 2 = 4.5,
    // stored as 4. A RecoverTime of 0 means full at once and must not reach the division.
    const double value = row->RecoverTime > 0 ? elapsed / row->RecoverTime + entry->vitality : row->MaxVitality;
    const int before = entry->vitality;
    // The clock starts again from now, not from the end of the last whole period, so the 150 s
    // left over in that example are dropped.
    entry->realTime = now;
    entry->vitality = ToInt(std::min(value, double(row->MaxVitality)));
    if (entry->vitality == before) BuiltInGameDiskData()->SetMinorDirty();    // it was full: only the time went on
    else BuiltInGameDiskData()->SetDirty();
    // Goes out even when strength stayed the same, as the countdown has started again.
    BuiltInGameEvent->PostEvent(Name::VITChanged, gameId);
}

// Counts from the record's clock, so it reaches 0 or less when a period is over and
// RecoverVITByAuto has not run yet.
int BuiltInGameModule::GetNextRecoverRemainTime(const string& gameId) const {
    if (!VitalityCfg::Instance()->HasData(gameId)) return 0;
    return GetVITRecoverTime(gameId) -
           ToInt(TimeModule->GetOrderTime() - BuiltInGameDiskData()->GetLastSaveVITTime(gameId)->realTime);
}
int BuiltInGameModule::GetNextRecoverAllRemainTime(const string& gameId) const {
    // The first point needs only the rest of its period, each further one a whole period. With 6
    // missing, 300 s each and the clock just restarted, that is 300 + 300 * 5 = 1800. It presumes
    // that at least one point is missing.
    return GetNextRecoverRemainTime(gameId) + GetVITRecoverTime(gameId) * (GetReleaseVitality(gameId) - 1);
}

// ---- what brings it back at once

bool BuiltInGameModule::HasVITRecoveryItem(const string& gameId) const {
    // A row may have no item or one with an empty id. The getters below ask this first, because
    // they dereference the item.
    const auto item = GetVITRecoveryItem(gameId);
    return item && !item->ItemId.empty();
}
Ref<ItemCount> BuiltInGameModule::GetVITRecoveryItem(const string& gameId) const {
    return VitalityCfg::RowOf(gameId)->RecoverItem;
}
int BuiltInGameModule::GetVITItemRecoveryCount(const string& gameId) const {
    return HasVITRecoveryItem(gameId) ? GetVITRecoveryItem(gameId)->Count : 0;
}
string BuiltInGameModule::GetVITItemRecoveryItemName(const string& gameId) const {
    return HasVITRecoveryItem(gameId) ? ItemModule->GetItemName(GetVITRecoveryItem(gameId)->ItemId) : string();
}
Ref<Sprite> BuiltInGameModule::GetVITRecoveryItemIcon(const string& gameId) const {
    return HasVITRecoveryItem(gameId) ? ItemModule->GetItemIcon(GetVITRecoveryItem(gameId)->ItemId) : nullptr;
}
Ref<Sprite> BuiltInGameModule::GetVITIcon(const string& gameId) const { return VitalityCfg::RowOf(gameId)->GetIcon(); }

bool BuiltInGameModule::UseRecoveryItem(string gameId, const string& itemId, int count) {
    // The items are taken before any strength is given, so a refusal leaves both as they were.
    if (!ItemModule->RemoveItem(itemId, count, CurrencyConsumptionType::BuyVIT, gameId)) return false;
    RecoverVITByConst(gameId, count * GetVITItemRecoveryCount(gameId));
    return true;
}
int BuiltInGameModule::GetVITMaxUseCount(const string& gameId) const {
    const int each = GetVITItemRecoveryCount(gameId);
    // A game without a recovery item has a count of 0 and ends here, before the division and the
    // item access that need one.
    if (each <= 0) return 0;
    // Rounds up, so the last item may be partly wasted: 7 missing at 5 each is 1.4, thus 2. The
    // number he holds is the other bound.
    return std::min(ItemModule->GetItemCount(GetVITRecoveryItem(gameId)->ItemId),
        ToInt(std::ceil(float(GetReleaseVitality(gameId)) / float(each))));
}

int BuiltInGameModule::GetDailyVITExchangeLimit(const string& gameId) const { return VitalityCfg::RowOf(gameId)->Limit; }
int BuiltInGameModule::GetDailyVITAddValue(const string& gameId) const { return VitalityCfg::RowOf(gameId)->AddValue; }
int BuiltInGameModule::GetDailyVITInitialDiamond(const string& gameId) const {
    return VitalityCfg::RowOf(gameId)->InitialDiamond;
}
int BuiltInGameModule::GetDailyVITIncreaseCount(const string& gameId) const { return VitalityCfg::RowOf(gameId)->IncreaseCount; }
int BuiltInGameModule::GetDailyVITIncreaseDiamond(const string& gameId) const {
    return VitalityCfg::RowOf(gameId)->IncreaseDiamond;
}

int BuiltInGameModule::GetDailyExchangeVITCount(const string& gameId) const {
    return BuiltInGameDiskData()->GetDailyExchangeVITCount(gameId);
}
int BuiltInGameModule::GetVITForShells(const string& gameId) const {
    const int room = GetReleaseVitality(gameId), whole = GetDailyVITAddValue(gameId);
    // With room for 1 and a portion of 4 this is 1. A full game has no room and is quoted the
    // whole portion, so its price does not show as 0.
    return room > 0 ? std::min(room, whole) : whole;
}
int BuiltInGameModule::GetDailyVITNeedShell(const string& gameId) {
    const auto row = VitalityCfg::RowOf(gameId);
    // The integer division makes the price climb in steps: from 10, with 5 more after every 2
    // exchanges, it runs 10 10 15 15 20. An IncreaseCount of 0 keeps it flat.
    const int price =
        row->InitialDiamond +
        (row->IncreaseCount == 0 ? 0 : row->IncreaseDiamond * (GetDailyExchangeVITCount(gameId) / row->IncreaseCount));
    // Charges only for the points that fit, rounded up by adding AddValue - 1: 1 point of a
    // portion of 4 at 10 shells costs (10 + 3) / 4 = 3.
    return row->AddValue > 0 ? (price * GetVITForShells(gameId) + row->AddValue - 1) / row->AddValue : price;
}
bool BuiltInGameModule::IsShellEnoughToExchange(const string& gameId) {
    return ItemModule->GetItemCount(ItemId::Shell) >= GetDailyVITNeedShell(gameId);
}
bool BuiltInGameModule::ExchangeVITByDiamond(string gameId) {
    // The price must be worked out before strength rises, as it depends on the room left. The
    // daily limit is not looked at here; the caller has to check it.
    if (!ItemModule->RemoveItem(ItemId::Shell, GetDailyVITNeedShell(gameId), CurrencyConsumptionType::BuyVIT, gameId))
        return false;
    // With room for 3, RecoverVITByConst cuts a portion of 4 down to 3, the amount the price was
    // worked out for.
    RecoverVITByConst(gameId, GetDailyVITAddValue(gameId));
    return true;
}
// The tally is raised before the event, so a listener that asks for the price gets that of the
// next exchange.
void BuiltInGameModule::SetDailyExchangeVITCount(const string& gameId, int count) {
    BuiltInGameDiskData()->SetDailyExchangeVITCount(gameId, count);
    BuiltInGameEvent->PostEvent(Name::DailyExchangeVITCount, gameId);
}
// Puts all games back to their first price and posts no event.
void BuiltInGameModule::ResetExchangeCount() { BuiltInGameDiskData()->ResetExchangeCount(); }
