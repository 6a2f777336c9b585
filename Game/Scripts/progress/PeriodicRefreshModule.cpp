/*
 * Decides when recurring periods such as days, weeks and seasons begin anew, and remembers what a
 * player has already done in them. The player's record holds a start and a next time per period
 * id, plus marks for things done. Turn is the way in while the game runs: it asks IsDue, makes
 * sure of the time, fetches the shared dates if they have run out, and then lets Init check the
 * periods one by one. Shared dates must be in the cache before Init, because rows that follow
 * another period copy theirs from it. When a period is over its marks are dropped and an event
 * tells the listeners.
 */
#include "progress/PeriodicRefreshModule.h"
#include "account/service/NetDataModule.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "progress/LCPeriodicRefreshData.h"
#include "progress/TimeModule.h"
#include "util/FloatEx.h"

DESCRIBE(RefreshInfo, Object, startTime, nextRefreshTime);
DESCRIBE(PeriodicRefreshDiskData, BaseDiskData, refreshTime, refreshedMark);

SUPPLY(PeriodicRefreshModule);
static const LCRow<LCPeriodicRefreshData> sharedPeriods(LCClassName::LCPeriodicRefreshData);

// ---- the player's record

void PeriodicRefreshDiskData::UpdateNextRefreshTime(const string& id, const DateTime& start, const DateTime& next) {
    // The index makes an empty slot for an unknown id, so this also serves as the first entry.
    // Times are kept in UTC, which lets a record be compared after the player has changed his
    // zone.
    auto& period = refreshTime[id];
    if (!period) period = New<RefreshInfo>();
    period->startTime = start.ToUtc();
    period->nextRefreshTime = next.ToUtc();
    SetDirty();
}
void PeriodicRefreshDiskData::ChangeNextRefreshTime(const string& id, const DateTime& next) {
    // Needs an id that is already recorded; unlike UpdateNextRefreshTime it creates nothing.
    refreshTime.At(id)->nextRefreshTime = next.ToUtc();
    SetDirty();
}
void PeriodicRefreshDiskData::ResetRefreshID(const string& id) {
    // Drops the marks of all items in the period at once; the times stay.
    refreshedMark.Remove(id);
    SetDirty();
}
void PeriodicRefreshDiskData::ResetRefreshID(const string& id, const string& itemId) {
    if (auto* marks = refreshedMark.Find(id)) marks->Remove(itemId);
    SetDirty();
}
void PeriodicRefreshDiskData::MarkRefreshItemID(const string& id, const string& itemId) {
    // AddOnce keeps an item from being listed twice, so a single Remove is enough to take its mark
    // away.
    refreshedMark[id].AddOnce(itemId);
    SetDirty();
}
bool PeriodicRefreshDiskData::HasRefreshMark(const string& id, const string& itemId) const {
    auto* marks = refreshedMark.Find(id);
    return marks && marks->Contains(itemId);
}

// ---- periods

static Ref<PeriodicRefreshInfoVO> Row(const string& id) { return PeriodicRefreshInfoCfg::Instance()->GetData(id); }

DateTime PeriodicRefreshModule::TimeNow() const {
    const DateTime now = TimeModule->GetDateTime();
    // Keeps the ticks and changes just the label to local, so that ToUtc and comparisons shift it
    // like any other local time.
    return DateTime(now.ticks, TimeZone::Local);    // one that a developer has set has no zone
}

/// The date on the wall where a period has begun, as a number. Days of one date begin within these 24 hours, in Tonga
/// first and in Hawaii last: by it nobody gets a second one for travelling, or for another zone in his settings.
static int DateOf(const DateTime& start) {
    // Four o'clock on 10 May is 15:00 UTC on the 9th in Tonga and 14:00 UTC on the 10th in Hawaii.
    // Nine hours more make 00:00 and 23:00 of the 10th, so both give the same number.
    constexpr double HoursAheadInTonga = 13, HourOfBeginning = 4;
    return ToInt(start.ToUtc().AddHours(HoursAheadInTonga - HourOfBeginning).ToOfficeDate());
}

PeriodicRefreshModule::Period PeriodicRefreshModule::GetStartTimeAndNextRefreshTime(const PeriodicRefreshInfoVO& row) const {
    // A follower takes the shared dates unchanged; without them it falls through and reckons from
    // its own row.
    if (!row.Follows.empty() && HasTableDate(row.Follows)) return GetTableDate(row.Follows);
    const auto known = RefreshTime().Get(row.PeriodicID);
    const DateTime start = row.GetInitStartDate();
    if (row.IsSeasonType() || row.HasDayRule() || row.Days < 2 || !known) return {start, row.GetInitNextRefreshDate()};
    // Keeps a period of several days in step with the recorded start. With Days 3, a record from
    // date 100 and a row start on 104, 4 % 3 is 1: the period runs from 103 to 106. The second
    // modulo handles a record that lies ahead: 98 against 100 gives -2, then 1, so 97 to 100.
    const int inStep = ((DateOf(start) - DateOf(known->startTime)) % row.Days + row.Days) % row.Days;
    return {start.AddDays(-inStep), start.AddDays(row.Days - inStep)};
}
/// Who has travelled west, or has paid for the next one, has had it already. Further ahead the clock was wrong: without
/// this nothing would begin anew until it gets there again.
bool PeriodicRefreshModule::IsOver(const PeriodicRefreshInfoVO& row, const RefreshInfo& known, const Period& now) {
    const int days = DateOf(now.first) - DateOf(known.startTime);
    const bool isOwn = !row.IsSeasonType() && row.Follows.empty();
    // With Days 7, a record one whole period ahead gives -7 and still holds, while -8 counts as a
    // wrong clock. For seasons and followers the limit is 0, so a start on any other date, earlier
    // or later, ends the recorded one.
    return days > 0 || days < (isOwn ? -row.Days : 0);
}

void PeriodicRefreshModule::Init() {
    // Read before the loop, since CheckPeriod may write today's date into this very record.
    const string lastDay = FirstDay(PeriodicID::RefreshDailyLogin);    // none: a new player
    for (auto& id : PeriodicRefreshInfoCfg::Instance()->periodicID) {
        // Must be asked before CheckPeriod, which adds the missing record. The second Contains
        // below leaves out periods that CheckPeriod doesn't record.
        const bool isNewHere = !RefreshTime().Contains(id);
        CheckPeriod(id);
        const bool hasNothingBefore = id == string(PeriodicID::RefreshWeek) || id == string(PeriodicID::RefreshMonth);
        if (isNewHere && RefreshTime().Contains(id) && (lastDay.empty() ? hasNothingBefore : FirstDay(id) <= lastDay))
            MarkRefreshedItemID(id, "");    // an older world in which he has played since then goes on until this one ends
    }
}
void PeriodicRefreshModule::CheckPeriod(const string& id) {
    const auto row = Row(id);
    // Periods of this type live in the shared table and get no record of the player's own from
    // here.
    if (row->RefreshType == RefreshType::CheckOnlineTable) return;
    auto record = PeriodicRefreshDiskData();
    const auto known = record->refreshTime.Get(id);
    const auto now = GetStartTimeAndNextRefreshTime(*row);
    // Comes before the reset further down, so a season that has just turned is left without this
    // mark until the next check.
    if (row->IsSeasonType()) record->MarkRefreshItemID(id, "");
    // A period seen for the first time is just written down: there are no old times to compare,
    // and no event goes out.
    if (!known) return record->AddRefreshTime(id, now.first, now.second);
    const bool isOver = IsOver(*row, *known, now);
    // Two reasons to leave the record alone: it seems over but the time isn't certain, or it isn't
    // over and the dates differ, as after travelling west or paying ahead. What passes is a sure
    // end, or the same date with perhaps other hours.
    if (isOver ? !NetModule->IsTimeSure() : DateOf(now.first) != DateOf(known->startTime)) return;
    if (known->startTime != now.first || known->nextRefreshTime != now.second)
        record->UpdateNextRefreshTime(id, now.first, now.second);    // by the wall where he is
    if (!isOver) return;
    // New times first, then the marks, then the event, so that listeners find the period already
    // fresh.
    record->ResetRefreshID(id);
    PeriodicRefreshEvent->PostEvent(PeriodicRefreshEventName::UpdateRefreshTime);
}

/// Also one that is still to come: the clock of the services was ahead when it began.
bool PeriodicRefreshModule::IsSharedOver(const Period& dates) const {
    // The day of grace lets a start up to 24 hours ahead stand, for clocks that differ a little.
    return TimeNow() >= dates.second || TimeNow().AddDays(1) < dates.first;
}
bool PeriodicRefreshModule::IsAnySharedOver() const {
    for (auto& [id, period] : seasonDateCache)    // seasons end an hour before the next one, and that begins with a week
        if (IsSharedOver(period) && PeriodicRefreshInfoCfg::Instance()->HasData(id) && !Row(id)->IsSeasonType()) return true;
    return false;
}
bool PeriodicRefreshModule::IsDue() const {
    const DateTime now = TimeNow();
    for (auto& [id, known] : RefreshTime()) {
        // The cheap test comes first and settles the usual case. Being outside the recorded hours
        // isn't enough to be due, as a period paid for ahead starts in the future; IsOver decides
        // that. Ids that the table doesn't know are passed over before Row is asked for them.
        if ((known->startTime <= now && now < known->nextRefreshTime) || !PeriodicRefreshInfoCfg::Instance()->HasData(id))
            continue;
        if (const auto row = Row(id); IsOver(*row, *known, GetStartTimeAndNextRefreshTime(*row))) return true;
    }
    // Shared dates that have run out count only after the pause set in Turn; otherwise a table
    // that still holds old dates would be fetched again and again.
    return IsAnySharedOver() && Frame::unscaledTime >= nextDates;
}
Task<bool> PeriodicRefreshModule::Turn() {
    constexpr float SecondsBetweenQuestions = 10, SecondsBetweenDates = 60;
    if (Frame::unscaledTime < nextQuestion || !IsDue()) co_return false;
    // Set before the first wait, so a second call made meanwhile returns at once instead of
    // running alongside.
    nextQuestion = Frame::unscaledTime + SecondsBetweenQuestions;
    const auto record = PeriodicRefreshDiskData();
    if (!co_await NetModule->AskWhetherTimeIsSure()) co_return false;
    co_await TimeModule->UpdateOATime();
    if (IsAnySharedOver()) {
        // Set before the fetch, so a failed one also has to wait its minute. The player's own
        // periods are still checked by Init below.
        nextDates = Frame::unscaledTime + SecondsBetweenDates;
        try {
            co_await InitTableDate();
        } catch (const WendleGameService::NoAnswer& silence) { LogWarning("what all share stays due: {0}", silence.what()); }
    }
    // The waits above can outlast a sign-in; the record taken at the start shows whether it is
    // still the same player's.
    if (record != PeriodicRefreshDiskData()) co_return false;    // another player has signed in
    // After success the next call may look again immediately; the early returns above keep the ten
    // seconds.
    nextQuestion = 0;
    Init();
    co_return true;
}

void PeriodicRefreshModule::PreRefresh(string periodicId, const List<Ref<ItemCount>>& costItems) {
    // If the payment fails, nothing changes. If it succeeds the marks go, but the period still
    // ends at its old time.
    if (!ItemModule->Pay(costItems)) return;
    PeriodicRefreshDiskData()->ResetRefreshID(periodicId);
    PeriodicRefreshEvent->PostEvent(PeriodicRefreshEventName::UpdateRefreshTime);
}
void PeriodicRefreshModule::PreRefresh(const string& periodicId) {
    const auto next = GetStartTimeAndNextRefreshTime(*Row(periodicId)).second;
    // Records the coming period as the current one. With Days 7 and a period from 100 to 107 it
    // writes 107 to 114; IsOver sees -7 and lets it stand, and on date 107 the dates agree, so the
    // mark below lasts through that period too. A second call before then writes the same times.
    PeriodicRefreshDiskData()->UpdateNextRefreshTime(periodicId, next, next.AddDays(Row(periodicId)->Days));
    PeriodicRefreshDiskData()->MarkRefreshItemID(periodicId, "");
}
void PeriodicRefreshModule::PreRefreshMark(const string& periodicId, const string& itemId) {
    PeriodicRefreshDiskData()->ResetRefreshID(periodicId, itemId);
    PeriodicRefreshEvent->PostEvent(PeriodicRefreshEventName::UpdateRefreshTime);
}

// ---- what has been done in them

bool PeriodicRefreshModule::CheckReadyToRefresh(const string& periodicId, const string& itemId) const {
    // An empty period id is never ready, whereas a period without any marks is ready for every
    // item.
    return !periodicId.empty() && !PeriodicRefreshDiskData()->HasRefreshMark(periodicId, itemId);
}
void PeriodicRefreshModule::MarkRefreshedItemID(const string& periodicId, const string& itemId) {
    PeriodicRefreshDiskData()->MarkRefreshItemID(periodicId, itemId);
}
void PeriodicRefreshModule::CheckRefresh(const string& periodicId, const string& itemId, const Action<>& action) {
    if (!CheckReadyToRefresh(periodicId, itemId)) return;
    // The mark follows the action, so an action that throws leaves the item ready for another try.
    action();
    MarkRefreshedItemID(periodicId, itemId);
}

// ---- how long they last

const Dictionary<string, Ref<RefreshInfo>>& PeriodicRefreshModule::RefreshTime() const {
    return PeriodicRefreshDiskData()->refreshTime;
}
DateTime PeriodicRefreshModule::GetStartTime(const string& periodicId) const {
    if (auto period = RefreshTime().Get(periodicId)) return period->startTime;
    LogError("GetStartTime不存在该Key值 => {0}", periodicId);
    return {};
}
DateTime PeriodicRefreshModule::Today() const {
    const auto today = RefreshTime().Get(PeriodicID::RefreshDailyLogin);
    // Goes by the recorded day, so the date stays put until that period turns. Without a record
    // the day changes at four: at 03:00 it is still yesterday.
    return today ? DateTime::FromOfficeDate(DateOf(today->startTime)) : TimeNow().AddHours(-4).Date();
}
string PeriodicRefreshModule::FirstDay(const string& periodicId) const {
    const auto period = RefreshTime().Get(periodicId);
    // Year first and zero-padded, so Init can compare these texts as dates. Empty means that there
    // is no record.
    return period ? DateTime::FromOfficeDate(DateOf(period->startTime)).ToText("yyyy-MM-dd") : string();
}
int PeriodicRefreshModule::GetSeasonNumber(const string& periodicId) const {
    const auto row = Row(periodicId);
    const auto known = RefreshTime().Get(periodicId);
    const int days = DateOf(known ? known->startTime : row->GetSeasonStartDate(false)) -
                     DateOf(row->StartDate->ToDateTime().AddHours(row->RefreshTime));
    // Counts from 1: with Days 28, a start 56 days after the first gives 1 + 2 = 3. The max keeps
    // a row with Days 0 from dividing by zero.
    return 1 + days / std::max(row->Days, 1);
}
double PeriodicRefreshModule::GetDetailedRefreshTime(const string& periodicId) const {
    // Negative once the time has passed and the period hasn't been turned yet.
    if (auto period = RefreshTime().Get(periodicId)) return period->nextRefreshTime.SecondsSince(TimeNow());
    LogError("refreshInfos不包含key值 => {0}", periodicId);
    return 0;
}
string PeriodicRefreshModule::GetDetailedRefreshTimeLimitFirstOfTwo(const string& periodicId) const {
    return FloatEx::ShortTime(GetDetailedRefreshTimeToFloat(periodicId), true);
}
string PeriodicRefreshModule::GetDetailedRefreshTimeString(const string& periodicId) const {
    const int hours = ToInt(GetDetailedRefreshTime(periodicId) / 3600);
    // Days are rounded down, so 30 hours show as 1 day. Below a day at least 1 hour is shown, even
    // when the time is up or the id is unknown.
    return hours >= 24 ? Format(Localized("{0}天"), hours / 24) : Format(Localized("{0}小时"), std::max(1, hours));
}
bool PeriodicRefreshModule::IsInSeason(const string& periodicId) const {
    const auto row = Row(periodicId);
    return !row->IsSeasonType() || (row->GetSeasonStartDate(false) <= TimeNow() && TimeNow() <= row->GetSeasonOverDate(false));
}
bool PeriodicRefreshModule::IsBeforRefreshInHour(const string& periodicId, float hours) const {
    const double left = GetDetailedRefreshTime(periodicId);
    // Zero is excluded, so an unknown id, for which the call above gives 0, doesn't pass as about
    // to end.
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
    Dictionary<string, Period> dates;    // until they are here the old ones hold
    for (auto& row : co_await New<VokLCQuery<LCPeriodicRefreshData>>(LCClassName::LCPeriodicRefreshData)->GetAllTable())
        dates[row->PeriodicRefreshID()] = {row->SeasonStartTime(), row->SeasonEndTime()};
    seasonDateCache = dates;
    for (auto& id : PeriodicRefreshInfoCfg::Instance()->periodicID) {
        if (Row(id)->RefreshType != RefreshType::CheckOnlineTable || HasTableDate(id)) continue;
        // The first player to find no entry for such a period reckons its dates and saves them for
        // the others.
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
    auto shared = co_await New<VokLCQuery<LCPeriodicRefreshData>>(LCClassName::LCPeriodicRefreshData)
                      ->WhereEqualTo("PeriodicRefreshID", periodicId)
                      ->First();
    if (!shared) co_return false;
    // Held by a shared pointer because the function handed to ChangeShared writes it and this
    // coroutine reads it after the wait.
    auto hasTurned = std::make_shared<bool>();    // by this player: only one of all settles what has ended
    // The dates are read inside the function, when it runs, and not beforehand, so the decision
    // rests on what the entry holds then. The cached dates aren't touched; InitTableDate brings in
    // the new ones.
    const bool isSaved = co_await shared->ChangeShared({this, [this, shared, hasTurned] {
        *hasTurned = IsSharedOver({shared->SeasonStartTime(), shared->SeasonEndTime()});
        if (!*hasTurned) return false;
        const auto [start, next] = GetStartTimeAndNextRefreshTime(*Row(shared->PeriodicRefreshID()));
        shared->SeasonStartTime(start);
        shared->SeasonEndTime(next);
        return true;
    }});
    co_return isSaved && *hasTurned;
}
