#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

ENUM(RefreshType, FixedDays, RangeDays, CheckOnlineTable);
ENUM(RefreshDayType, None, Data, Week);    // Data: a day of the month

/// "2026#5#1"
struct DateTimeOfVO : BaseKeyData {
    DateTime ToDateTime() const { return Year > 0 ? DateTime(Year, Month, Day, 0, 0, 0, TimeZone::Local) : DateTime(); }
    int Year = 0, Month = 0, Day = 0;
};
/// "2#1": every Monday; "1#15": on the 15th of each month.
struct RefreshTypeStart : BaseKeyData {
    void OnRead() override;
    void OnWrite() override;
    DateTime ToLastDateTime(int refreshHour) const;    // the latest one until now
    DateTime ToNextDateTime(int refreshHour) const;
    RefreshDayType refreshDayType = RefreshDayType::None;
    int dayValue = 0;    // 0 and 7 are Sunday; a month without that day ends earlier
private:
    DateTime Find(int refreshHour, bool isNext) const;
};

/// Something that begins anew: every so many days, on a day of the week or month, or once a season.
struct PeriodicRefreshInfoVO : Object {
    bool IsSeasonType() const { return RefreshType == ::RefreshType::RangeDays; }
    bool HasDayRule() const { return RefreshTypeStart && RefreshTypeStart->refreshDayType != RefreshDayType::None; }
    string GetDescription(const string& time) const;
    Ref<ItemCount> GetRefreshItem() const { return RefreshItem.IsEmpty() ? nullptr : RefreshItem[0]; }
    Ref<Sprite> GetRefreshItemIcon() const;
    DateTime GetSeasonStartDate(bool onlyTable) const;    // the services may know other dates than the table
    DateTime GetSeasonOverDate(bool onlyTable) const;
    DateTime GetInitStartDate() const;    // of the period that runs now
    DateTime GetInitNextRefreshDate() const;

    string PeriodicID, PeriodicName;
    string Desc;    // #Time# stands for the time left
    ::RefreshType RefreshType = ::RefreshType::FixedDays;
    Ref<DateTimeOfVO> StartDate, OverDate;
    string DateEndDesc, LimitDesc;
    int Days = 0;                        // of a season, too: then one follows the other from StartDate to OverDate
    List<Ref<ItemCount>> RefreshItem;    // the price of an earlier one
    int RefreshTime = 0;                 // hour of the day
    Ref<::RefreshTypeStart> RefreshTypeStart;
    string Follows;    // a period that the services keep, and this one turns with it. Else days begin by the player's own wall
private:
    DateTime GetSeasonDate(int seasonsAhead) const;
};
struct PeriodicRefreshInfoCfg : CSVConfig<PeriodicRefreshInfoVO, PeriodicRefreshInfoCfg> {
    static constexpr const char* File = "Config/PeriodicRefreshInfo";
    void OnParserEndHandle() override { periodicID = csvData.ItemList().Keys(); }
    int GetRefreshDays(const string& periodicId) { return GetData(periodicId)->Days; }
    int GetRefreshHour(const string& periodicId) { return GetData(periodicId)->RefreshTime; }
    List<string> periodicID;    // of all, in their order
};
