#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "save/BaseDiskData.h"

struct ItemCount;
struct PeriodicRefreshInfoVO;

NAMES(PeriodicID, RefreshDailyAnimalInteraction, RefreshSportsPeriodic, RefreshAdventureSchedule, RefreshFishingPeriodic,
    RefreshDayTask, RefreshSportsStore, RefreshProductShop, RefreshLimitTriggerCountEvent, RefreshLongTimeNoLogIn,
    BuildingMaterialsExchange, ProductionLeaderboard, RefreshProductSearch, RefreshDailyLogin, RefreshDailyExpeditionLevel,
    RefreshDailyGuildItemHelp, RefreshDailyGuildItemDonate, RefreshDailyGuildTask, RefreshDailyGuildRankReset, RefreshGuildSeason,
    RefreshFishingWeeklyDoubleScore, RefreshBattlePass, GachaLimitedCharacter, GachaLimitedBuilding, GiveGift,
    RefreshDailyLogin_Module, RefreshWeek, RefreshMonth);

struct PeriodicRefreshEventName {
    static constexpr Event<> UpdateRefreshTime = "UpdateRefreshTime";
};

/// The period that runs now. Both are moments: in UTC, wherever the player is.
struct RefreshInfo : Object {
    DateTime startTime, nextRefreshTime;
};
/// The player's periods, and what he has done in them.
struct PeriodicRefreshDiskData : BaseDiskData {
    void AddRefreshTime(const string& id, const DateTime& start, const DateTime& next) { UpdateNextRefreshTime(id, start, next); }
    void UpdateNextRefreshTime(const string& id, const DateTime& start, const DateTime& next);
    void ChangeNextRefreshTime(const string& id, const DateTime& next);
    void ResetRefreshID(const string& id);
    void ResetRefreshID(const string& id, const string& itemId);
    void MarkRefreshItemID(const string& id, const string& itemId);
    bool HasRefreshMark(const string& id, const string& itemId) const;

    Dictionary<string, Ref<RefreshInfo>> refreshTime;
    Dictionary<string, List<string>> refreshedMark;
};

/// Tells whether something may happen again: once a day, a week, a season. Ask CheckReadyToRefresh, do it, then say
/// MarkRefreshedItemID. Periods turn when the town is entered, and at 4 o'clock while the player is there: on his own
/// wall, or for those that all share on that of the services. They turn only by a time that the services have told.
struct PeriodicRefreshModule : BaseModule {
    Task<> InitTableDate();                        // dates that all players share
    void Init();                                   // what is over begins anew
    void CheckPeriod(const string& periodicId);    // only this one
    bool IsDue() const;                            // something is over
    Task<bool> Turn();    // Init, after the services were asked; false: nothing is due, or they can't tell yet
    bool CheckReadyToRefresh(const string& periodicId, const string& itemId) const;
    void MarkRefreshedItemID(const string& periodicId, const string& itemId);
    void CheckRefresh(const string& periodicId, const string& itemId, const Action<>& action);
    void PreRefresh(string periodicId, const List<Ref<ItemCount>>& costItems);    // before its time, for a price
    void PreRefresh(const string& periodicId);
    void PreRefreshMark(const string& periodicId, const string& itemId);

    const Dictionary<string, Ref<RefreshInfo>>& RefreshTime() const;
    DateTime GetStartTime(const string& periodicId) const;
    DateTime Today() const;                                 // the date of the player's day, which begins at 4 o'clock
    string FirstDay(const string& periodicId) const;        // 2026-05-04, in all zones; empty: it has never begun
    int GetSeasonNumber(const string& periodicId) const;    // from 1
    bool HasTableDate(const string& periodicId) const { return seasonDateCache.Contains(periodicId); }
    std::pair<DateTime, DateTime> GetTableDate(const string& periodicId) const { return seasonDateCache.Get(periodicId); }
    DateTime TimeNow() const;
    double GetDetailedRefreshTime(const string& periodicId) const;    // seconds left
    float GetDetailedRefreshTimeToFloat(const string& periodicId) const { return float(GetDetailedRefreshTime(periodicId)); }
    string GetDetailedRefreshTimeLimitFirstOfTwo(const string& periodicId) const;
    string GetDetailedRefreshTimeString(const string& periodicId) const;
    bool IsInSeason(const string& periodicId) const;
    bool IsBeforRefreshInHour(const string& periodicId, float hours) const;    // the last hours before the next period
    Task<bool> CheckIsNeedRefreshByTableTime(string periodicId);    // turns a shared period that is over; true for whoever does

    using Period = std::pair<DateTime, DateTime>;
    bool IsSharedOver(const Period& dates) const;

    Ref<EventCenter> PeriodicRefreshEvent = New<EventCenter>();
    Dictionary<string, std::pair<DateTime, DateTime>> seasonDateCache;

private:
    Period GetStartTimeAndNextRefreshTime(const PeriodicRefreshInfoVO& row) const;
    static bool IsOver(const PeriodicRefreshInfoVO& row, const RefreshInfo& known, const Period& now);
    bool IsAnySharedOver() const;
    double nextQuestion = 0, nextDates = 0;    // Frame::unscaledTime
};
