/*
 * Works out when a period began and when it turns next, from TimeModule's clock and the row. The
 * two init dates choose the way: seasons go through GetSeasonDate unless PeriodicRefreshModule has
 * dates for them, day rules go through RefreshTypeStart::Find, and other rows add Days to the
 * latest refresh hour.
 */
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "config/items/ItemCfg.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"

DESCRIBE(DateTimeOfVO, BaseKeyData, Year, Month, Day);
DESCRIBE(RefreshTypeStart, BaseKeyData, refreshDayType, dayValue);
DESCRIBE(PeriodicRefreshInfoVO, Object, PeriodicID, PeriodicName, Desc, RefreshType, StartDate, OverDate, DateEndDesc, LimitDesc,
    Days, RefreshItem, RefreshTime, RefreshTypeStart, Follows);
DESCRIBE(PeriodicRefreshInfoCfg, BaseConfig);

void RefreshTypeStart::OnRead() {
    refreshDayType = GetIntEnum<RefreshDayType>(0);
    dayValue = GetInt(1);
}
void RefreshTypeStart::OnWrite() {
    WriteData(int(refreshDayType));
    WriteData(dayValue);
}

static DateTime Now() { return ModuleControl::TimeModule->GetDateTime(); }

/// The day of that number in a month, or the last one.
static DateTime DayOfMonth(const DateTime& month, int day) {
    // Day 31 becomes 30 in April, and 0 becomes 1.
    return DateTime(
        month.Year(), month.Month(), std::clamp(day, 1, DateTime::DaysInMonth(month.Year(), month.Month())), 0, 0, 0, month.zone);
}
DateTime RefreshTypeStart::Find(int refreshHour, bool isNext) const {
    const DateTime now = Now(), today = now.Date();
    if (refreshDayType == RefreshDayType::Week) {
        // C++ keeps the sign of a remainder: for Monday on a Wednesday (1 - 3) % 7 is -2, and the
        // added 7 makes it 5 days ahead.
        const int ahead = ((dayValue - now.DayOfWeek()) % 7 + 7) % 7;    // 0: today
        const bool isToCome = ahead > 0 || now.Hour() < refreshHour;
        // The refresh hour itself already belongs to the new period: Monday 04:00 with hour 4
        // gives today as the last one and 7 days on as the next.
        return today.AddDays(isNext ? (isToCome ? ahead : 7) : isToCome ? ahead - 7 : 0).AddHours(refreshHour);
    }
    if (refreshDayType != RefreshDayType::Data) return today;
    const DateTime first = DayOfMonth(now, 1), here = DayOfMonth(now, dayValue).AddHours(refreshHour);
    const bool isToCome = today < here.Date() || (today == here.Date() && now.Hour() < refreshHour);
    // This month's date is the answer when it lies on the side asked for.
    if (isToCome == isNext) return here;
    // Months are stepped from the 1st, a day that each of them has; the wanted day is fitted in
    // afterwards.
    return DayOfMonth(first.AddMonths(isNext ? 1 : -1), dayValue).AddHours(refreshHour);
}
DateTime RefreshTypeStart::ToLastDateTime(int refreshHour) const { return Find(refreshHour, false); }
DateTime RefreshTypeStart::ToNextDateTime(int refreshHour) const { return Find(refreshHour, true); }

string PeriodicRefreshInfoVO::GetDescription(const string& time) const {
    return Contains(Desc, "#Time#") ? Replace(Desc, "#Time#", time) : Desc + time;
}
Ref<Sprite> PeriodicRefreshInfoVO::GetRefreshItemIcon() const {
    auto item = GetRefreshItem();
    return item ? ItemCfg::Instance()->GetData(item->ItemId)->GetIcon() : nullptr;
}
/// Where the season that runs now begins, or the next one.
DateTime PeriodicRefreshInfoVO::GetSeasonDate(int seasonsAhead) const {
    const DateTime first = StartDate->ToDateTime().AddHours(RefreshTime), last = OverDate->ToDateTime().AddHours(RefreshTime);
    if (Days == 0) return seasonsAhead ? last : first;
    const auto numberAt = [&](const DateTime& time) { return int(std::floor(time.DaysSince(first) / Days)); };
    // The end is stepped back a day so that no season begins on it: 30 days with Days 10 give the
    // numbers 0 to 2. Before the start the first season counts, after the end the last, and none
    // runs past OverDate. OverDate must lie at least a day after StartDate, as clamp needs its
    // bounds in order.
    return std::min(first.AddDays(Days * (std::clamp(numberAt(Now()), 0, numberAt(last.AddDays(-1))) + seasonsAhead)), last);
}
DateTime PeriodicRefreshInfoVO::GetSeasonStartDate(bool onlyTable) const {
    auto& refresh = ModuleControl::PeriodicRefreshModule;
    if (!onlyTable && refresh && refresh->HasTableDate(PeriodicID)) return refresh->GetTableDate(PeriodicID).first;
    return GetSeasonDate(0);
}
DateTime PeriodicRefreshInfoVO::GetSeasonOverDate(bool onlyTable) const {
    auto& refresh = ModuleControl::PeriodicRefreshModule;
    if (!onlyTable && refresh && refresh->HasTableDate(PeriodicID)) return refresh->GetTableDate(PeriodicID).second;
    return GetSeasonDate(1);
}
DateTime PeriodicRefreshInfoVO::GetInitStartDate() const {
    if (IsSeasonType()) return GetSeasonStartDate(false);
    // At 03:00 with hour 4 the shift leads to 23:00 of the day before, hence to that day's 04:00.
    return HasDayRule() ? RefreshTypeStart->ToLastDateTime(RefreshTime)
                        : Now().AddHours(-RefreshTime).Date().AddHours(RefreshTime);    // at night it is still yesterday
}
DateTime PeriodicRefreshInfoVO::GetInitNextRefreshDate() const {
    if (IsSeasonType()) return GetSeasonOverDate(false);
    return HasDayRule() ? RefreshTypeStart->ToNextDateTime(RefreshTime) : GetInitStartDate().AddDays(Days);
}
