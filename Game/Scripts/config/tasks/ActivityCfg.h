#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

NAMES(ActivityId, DailyLogin, SevenDayLogin, Sports, Fishing);

/// Something that happens on the island from one day to another.
struct ActivityVO : Object {
    Ref<Entity> GetResourceView() const;    // the page of the window
    DateTime GetStartDateTime() const;
    bool HasEnd() const { return !EndDate.empty(); }
    DateTime GetEndDateTime() const;     // as its last day begins; thousands of years ahead if it has none
    DateTime GetOverDateTime() const;    // as that day ends
    string GetStartTimeDisplay() const { return GetStartDateTime().ToText("MM/dd"); }
    string GetEndTimeDisplay() const { return GetEndDateTime().ToText("MM/dd"); }
    string GetDates() const;                                    // from when to when, with years if it lasts that long
    bool CheckActivityDateStatus(const DateTime& now) const;    // else the player hears why not
    int GetUnlockLevel() const;
    bool CheckIsUnlocked() const;

    string ActivityId, ActivityName, Description;
    List<Ref<ItemCount>> RewardsPreview;
    string Resource;
    string StartDate, EndDate;    // "2026/5/1"; without an end it stays
    string LinkUnlockId;
};
struct ActivityCfg : CSVConfig<ActivityVO, ActivityCfg> {
    static constexpr const char* File = "Config/Activity/Activity";
};

/// One of the seven gifts.
struct Activity_SevenDayLoginVO : Object {
    string GetDay() const;    // "第一天"
    string SevenDayId;
    int Day = 0;
    List<Ref<ItemCount>> Rewards;
};
struct Activity_SevenDayLoginCfg : CSVConfig<Activity_SevenDayLoginVO, Activity_SevenDayLoginCfg> {
    static constexpr const char* File = "Config/Activity/Activity_SevenDayLogin";
};

/// "第一天" to "第十四天"; throws for any other day.
string NameOfDay(int day);
