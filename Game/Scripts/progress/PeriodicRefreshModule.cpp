#include "progress/PeriodicRefreshModule.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/VokLCQuery.h"
#include "progress/LCPeriodicRefreshData.h"
#include "progress/TimeModule.h"
#include "ui/LocalizationId.h"
#include "util/FloatEx.h"

DESCRIBE(RefreshInfo, Object, startTime, nextRefreshTime);
DESCRIBE(PeriodicRefreshDiskData, BaseDiskData, refreshTime, refreshedMark);

SUPPLY(PeriodicRefreshModule);
static const LCRow<LCPeriodicRefreshData> sharedPeriods(LCClassName::LCPeriodicRefreshData);

// ---- the player's record

void PeriodicRefreshDiskData::UpdateNextRefreshTime(const string& id, const DateTime& start, const DateTime& next) {
    auto& period = refreshTime[id];
    if (!period) period = New<RefreshInfo>();
    period->startTime = start;
    period->nextRefreshTime = next;
    SetDirty();
}
void PeriodicRefreshDiskData::ChangeNextRefreshTime(const string& id, const DateTime& next) {
    refreshTime.At(id)->nextRefreshTime = next;
    SetDirty();
}
void PeriodicRefreshDiskData::ResetRefreshID(const string& id) {
    refreshedMark.Remove(id);
    SetDirty();
}
void PeriodicRefreshDiskData::ResetRefreshID(const string& id, const string& itemId) {
    if (auto* marks = refreshedMark.Find(id)) marks->Remove(itemId);
    SetDirty();
}
void PeriodicRefreshDiskData::MarkRefreshItemID(const string& id, const string& itemId) {
    refreshedMark[id].AddOnce(itemId);
    SetDirty();
}
bool PeriodicRefreshDiskData::HasRefreshMark(const string& id, const string& itemId) const {
    auto* marks = refreshedMark.Find(id);
    return marks && marks->Contains(itemId);
}

// ---- periods

static Ref<PeriodicRefreshInfoVO> Row(const string& id) { return PeriodicRefreshInfoCfg::Instance()->GetData(id); }

DateTime PeriodicRefreshModule::TimeNow() const { return TimeModule->GetDateTime(); }

PeriodicRefreshModule::Period PeriodicRefreshModule::GetStartTimeAndNextRefreshTime(const PeriodicRefreshInfoVO& row) const {
    const auto stored = RefreshTime().Get(row.PeriodicID);
    const bool hasDayRule = row.RefreshTypeStart && row.RefreshTypeStart->refreshDayType != RefreshDayType::None;
    if (row.IsSeasonType() || hasDayRule || !stored || IsFarAhead(row, *stored)) return {row.GetInitStartDate(), row.GetInitNextRefreshDate()};
    const DateTime next = stored->nextRefreshTime.Date().AddHours(row.RefreshTime);      // he may have travelled: days begin by the clock on his wall
    const int passed = row.Days == 0 ? 0 : ToInt(TimeNow().DaysSince(next)) / row.Days;
    return {next.AddDays(row.Days * passed), next.AddDays(row.Days * (passed + 1))};
}
/// The clock once ran ahead: without this nothing would begin anew until it gets there again. One period ahead is what PreRefresh does.
bool PeriodicRefreshModule::IsFarAhead(const PeriodicRefreshInfoVO& row, const RefreshInfo& period) const {
    return !row.IsSeasonType() && period.nextRefreshTime > row.GetInitNextRefreshDate().AddDays(row.Days);
}

/// What once was one long season has become several.
bool PeriodicRefreshModule::IsWithin(const PeriodicRefreshInfoVO& row, const RefreshInfo& period) const {
    return row.GetSeasonStartDate(false) > period.startTime && row.GetSeasonOverDate(false) < period.nextRefreshTime;
}

void PeriodicRefreshModule::Init() {
    for (auto& id : PeriodicRefreshInfoCfg::Instance()->periodicID)
        if (const auto row = Row(id); row->RefreshType != RefreshType::CheckOnlineTable) CheckPeriod(*row);
}
void PeriodicRefreshModule::CheckPeriod(const PeriodicRefreshInfoVO& row) {
    const string& id = row.PeriodicID;
    auto record = PeriodicRefreshDiskData();
    const auto stored = record->refreshTime.Get(id);
    if (!stored) record->AddRefreshTime(id, row.GetInitStartDate(), row.GetInitNextRefreshDate());
    if (row.IsSeasonType()) record->MarkRefreshItemID(id, "");
    if (!stored) return;
    const bool isOver = row.IsSeasonType() ? row.GetSeasonStartDate(false) > stored->nextRefreshTime || IsWithin(row, *stored)
                                           : TimeNow() >= stored->nextRefreshTime || IsFarAhead(row, *stored);
    if (!isOver) return;
    const auto [start, next] = GetStartTimeAndNextRefreshTime(row);
    record->UpdateNextRefreshTime(id, start, next);
    record->ResetRefreshID(id);
    PeriodicRefreshEvent->PostEvent(PeriodicRefreshEventName::UpdateRefreshTime);
}

void PeriodicRefreshModule::PreRefresh(string periodicId, const List<Ref<ItemCount>>& costItems) {
    if (!ItemModule->Pay(costItems)) return;
    PeriodicRefreshDiskData()->ResetRefreshID(periodicId);
    PeriodicRefreshEvent->PostEvent(PeriodicRefreshEventName::UpdateRefreshTime);
}
void PeriodicRefreshModule::PreRefresh(const string& periodicId) {
    const auto [start, next] = GetStartTimeAndNextRefreshTime(*Row(periodicId));
    PeriodicRefreshDiskData()->UpdateNextRefreshTime(periodicId, start, next);
    PeriodicRefreshDiskData()->MarkRefreshItemID(periodicId, "");
}
void PeriodicRefreshModule::PreRefreshMark(const string& periodicId, const string& itemId) {
    PeriodicRefreshDiskData()->ResetRefreshID(periodicId, itemId);
    PeriodicRefreshEvent->PostEvent(PeriodicRefreshEventName::UpdateRefreshTime);
}

// ---- what has been done in them

bool PeriodicRefreshModule::CheckReadyToRefresh(const string& periodicId, const string& itemId) const {
    return !periodicId.empty() && !PeriodicRefreshDiskData()->HasRefreshMark(periodicId, itemId);
}
void PeriodicRefreshModule::MarkRefreshedItemID(const string& periodicId, const string& itemId) { PeriodicRefreshDiskData()->MarkRefreshItemID(periodicId, itemId); }
void PeriodicRefreshModule::CheckRefresh(const string& periodicId, const string& itemId, const Action<>& action) {
    if (!CheckReadyToRefresh(periodicId, itemId)) return;
    action();
    MarkRefreshedItemID(periodicId, itemId);
}

// ---- how long they last

const Dictionary<string, Ref<RefreshInfo>>& PeriodicRefreshModule::RefreshTime() const { return PeriodicRefreshDiskData()->refreshTime; }
DateTime PeriodicRefreshModule::GetStartTime(const string& periodicId) const {
    if (auto period = RefreshTime().Get(periodicId)) return period->startTime;
    LogError("GetStartTime不存在该Key值 => {0}", periodicId);
    return {};
}
double PeriodicRefreshModule::GetDetailedRefreshTime(const string& periodicId) const {
    if (auto period = RefreshTime().Get(periodicId)) return period->nextRefreshTime.SecondsSince(TimeNow());
    LogError("refreshInfos不包含key值 => {0}", periodicId);
    return 0;
}
string PeriodicRefreshModule::GetDetailedRefreshTimeLimitFirstOfTwo(const string& periodicId) const {
    return FloatEx::GetTimeStringLimitFirstOfTwo(GetDetailedRefreshTimeToFloat(periodicId), Localized("天", LocalizationId::UI_TimeShow_Day), Localized("时", LocalizationId::UI_TimeShow_Hour),
        Localized("分", LocalizationId::UI_TimeShow_Minute), Localized("秒", LocalizationId::UI_TimeShow_Second), true);
}
string PeriodicRefreshModule::GetDetailedRefreshTimeString(const string& periodicId) const {
    const int hours = ToInt(GetDetailedRefreshTime(periodicId) / 3600);
    return hours >= 24 ? Format(Localized("{0}天"), hours / 24) : Format(Localized("{0}小时"), std::max(1, hours));
}
bool PeriodicRefreshModule::IsInSeason(const string& periodicId) const {
    const auto row = Row(periodicId);
    return !row->IsSeasonType() || (row->GetSeasonStartDate(false) <= TimeNow() && TimeNow() <= row->GetSeasonOverDate(false));
}
bool PeriodicRefreshModule::IsBeforRefreshInHour(const string& periodicId, float hours) const {
    const double left = GetDetailedRefreshTime(periodicId);
    return left > 0 && left <= double(hours) * 3600;
}

// ---- periods that all players share

Ref<LocalPeriodicRefreshData> LCPeriodicRefreshData::CastData() const {
    auto local = New<LocalPeriodicRefreshData>();
    local->PeriodicRefreshID = PeriodicRefreshID();
    local->SeasonStartTime = SeasonStartTime();
    local->SeasonEndTime = SeasonEndTime();
    local->SeasonIndex = SeasonIndex();
    return local;
}
void LCPeriodicRefreshData::LoadData(const LocalPeriodicRefreshData& local) {
    PeriodicRefreshID(local.PeriodicRefreshID);
    SeasonStartTime(local.SeasonStartTime);
    SeasonEndTime(local.SeasonEndTime);
    SeasonIndex(local.SeasonIndex);
}

Task<> PeriodicRefreshModule::InitTableDate() {
    Dictionary<string, Period> dates;                    // until they are here the old ones hold
    for (auto& row : co_await New<VokLCQuery<LCPeriodicRefreshData>>(LCClassName::LCPeriodicRefreshData)->GetAllTable())
        dates[row->PeriodicRefreshID()] = {row->SeasonStartTime(), row->SeasonEndTime()};
    seasonDateCache = dates;
    for (auto& id : PeriodicRefreshInfoCfg::Instance()->periodicID) {
        if (Row(id)->RefreshType != RefreshType::CheckOnlineTable || HasTableDate(id)) continue;
        const auto period = seasonDateCache[id] = GetStartTimeAndNextRefreshTime(*Row(id));
        auto shared = New<LCPeriodicRefreshData>();
        shared->PeriodicRefreshID(id);
        shared->SeasonStartTime(period.first);
        shared->SeasonEndTime(period.second);
        shared->Save();
    }
}
Task<bool> PeriodicRefreshModule::CheckIsNeedRefreshByTableTime(string periodicId) {
    if (periodicId.empty() || !HasTableDate(periodicId)) co_return false;
    auto shared = co_await New<VokLCQuery<LCPeriodicRefreshData>>(LCClassName::LCPeriodicRefreshData)->WhereEqualTo("PeriodicRefreshID", periodicId)->First();
    if (!shared) co_return false;
    auto hasTurned = std::make_shared<bool>();           // by this player: only one of all settles what has ended
    const bool isSaved = co_await shared->ChangeShared({this, [this, shared, hasTurned] {
        *hasTurned = TimeNow() >= shared->SeasonEndTime();
        if (!*hasTurned) return false;
        const auto [start, next] = GetStartTimeAndNextRefreshTime(*Row(shared->PeriodicRefreshID()));
        shared->SeasonStartTime(start);
        shared->SeasonEndTime(next);
        return true;
    }});
    co_return isSaved && *hasTurned;
}
