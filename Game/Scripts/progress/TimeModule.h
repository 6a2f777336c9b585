/*
 * Declares the saved time data and the clock that other modules ask. Three times live side by
 * side: OATime, which moves when UpdateOATime runs and carries the timers; an overwritten date,
 * which GetDateTime prefers; and Frame's unscaled time, which drives the ticks of the Check
 * methods. playSpeed goes both into the tick rates and into Frame::timeScale. Await Init before
 * relying on the time.
 */
#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "save/BaseDiskData.h"

NAMES(TimeRecordId, StartGameTime);
NAMES(TimeScaleKey, Vitality);
/// Each follows a tick of its channel.
struct TimeEventName {
    static constexpr Event<> TimeCountdown = "TimeCountdown", OrderTimeCountdown = "OrderTimeCountdown",
                             VitalityTimeCountdown = "VitalityTimeCountdown", TempBuffTimeCountdown = "TempBuffTimeCountdown",
                             TimeLimitItemCountdown = "TimeLimitItemCountdown",
                             TimeBattlePassCountdown = "TimeBattlePassCountdown",
                             TimeAquariumMedalCountdown = "TimeAquariumLureCountdown",
                             TimeAquariumLureCountdown = "TimeAquariumLureCountdown";
};

struct WaiTimeInfo : Object {
    float waitTime = 0;
    DateTime startTime;
};
/// Dates and play time that outlast a run.
struct TimeData : BaseDiskData {
    // Ask HasTimeRecord first, as Init does: there is no fallback here for an id without a record.
    DateTime GetTimeRecord(const string& id) const { return DateTime::FromOfficeDate(_timeRecordData.Get(id)); }
    void SetTimeRecord(const string& id, const DateTime& date);
    bool HasTimeRecord(const string& id) const { return _timeRecordData.Contains(id); }
    void RemoveTimeRecordId(const string& id);
    void AddtimeEndId(const string& id);
    void AddPlayGameTime(float seconds);
    float GetPlayGameTime() const { return float(playGameTime); }

    Dictionary<string, Ref<WaiTimeInfo>> timeManager;
    List<string> timeEndId;
    Dictionary<string, float> timeStartData;
    Dictionary<string, double> _timeRecordData;    // days since 1899-12-30
    double playGameTime = 0;                       // a float would stand still after a month
};

/// The game's clock: the time of the services, the countdowns that follow it, and how fast the game runs.
struct TimeModule : BaseModule {
    // Now
    double GetOATimeValue() const { return OATime; }    // days since 1899-12-30, as the clocks at home count them
    double GetOATimeValue_M() const { return OATime * 24 * 60; }
    // About four thousand million at present. A float holds such numbers in steps of 256, so
    // beginnings taken from this must be kept as double.
    double GetOATimeValue_S() const { return OATime * 24 * 60 * 60; }
    double GetOrderTime() const { return GetOATimeValue_S(); }    // what every timer of the game counts in
    DateTime GetDateTime() const;                                 // on the player's wall
    float GetTimeRemainder(double startTime, double needTime) const;
    Task<long long> GetMondayRemainTime();    // seconds to next Monday, 4 o'clock
    DateTime GetStartGameDate() const;
    int GetPlayGameStartDay() const;    // the first 24 hours are day 1
    float GetStartGameTime() const;
    void AddPlayGameTime(float seconds);
    double GetDayNightTime() const { return Frame::unscaledTime; }
    bool HasOverwriteTime() const { return hasOverwriteTime; }
    DateTime GetOverwriteTime() const { return overwriteTime; }
    // Timers count with GetOrderTime and do not see this date.
    void SetOverwriteTime(const DateTime& time) {
        overwriteTime = time;
        hasOverwriteTime = true;
    }
    // The old date stays in overwriteTime, so ask HasOverwriteTime before GetOverwriteTime.
    void ResetOverwriteTime() { hasOverwriteTime = false; }
    Task<> Init();
    Task<> UpdateOATime();
    void InitStartGameTime(const DateTime& now);

    // Countdowns: TimeModule.Countdowns.cpp. Each frame runs every tick that has fallen due
    void CheckTimeCountdown();
    void ChcekOrderTimeCountdown();
    void CheckVitalityTimeCountdown();
    void CheckTempBuffTimeCountdown();
    void CheckItemRemainTimeCountdown();
    void CheckAquariumLureTimeCountdown();
    void AddCountingTime();
    void AddOrderTime();
    void AddVitalityTime();
    void UpdateVitalityTimeCountdown();
    void UpdateTempBuffTimeCountdown();
    void UpdateItemRemainTimeCountdown();
    void UpdateAquariumMedalTimeCountdown();
    void UpdateAquariumLureTimeCountdown();

    // Speeds
    float GetCountingSpeed() const { return countingSpeed * playSpeed; }
    // Ticks per real second: an order speed of 10 and a play speed of 3 make 30.
    float GetOrderSpeed() const { return orderSpeed * playSpeed; }
    float GetVitalitySpeed() const { return vitalitySpeed * playSpeed; }
    float GetTempBuffSpeed() const { return tempBuffSpeed * playSpeed; }
    float GetItemRemainSpeed() const { return itemRemainSpeed * playSpeed; }
    void SetOrderSpeed(float speed) { orderSpeed = speed; }
    void SetVitalitySpeed(float speed) { vitalitySpeed = speed; }
    void SetPlaySpeed(float speed) {
        playSpeed = speed;
        CheckPlaySpeed();
    }
    void SetHSpeedMode(bool isOn) {
        isHSpeedMode = isOn;
        CheckPlaySpeed();
    }
    // At play speed 3 the fast mode gives a scale of 90; the tick rates do not contain the 30.
    // This also writes over the 0 of a pause.
    void CheckPlaySpeed() { Frame::timeScale = isHSpeedMode ? playSpeed * 30 : playSpeed; }
    // Works from a scale of exactly 1, so RecoverTime can go back to 1 without remembering
    // anything; at another scale the call does nothing. Pauses do not nest: after two calls, one
    // RecoverTime lets the game run.
    void PauseTime() {
        if (IsGameRunning()) Frame::timeScale = 0;
    }
    void RecoverTime() {
        if (IsGamePausing()) Frame::timeScale = 1;
    }
    bool IsGameRunning() const { return Frame::timeScale == 1; }
    bool IsGamePausing() const { return Frame::timeScale == 0; }
    void SetTimeScale(float scale) { Frame::timeScale = scale; }
    float GetTimeScale(const string& key) const { return timeScaleDic.Get(key, 1); }
    // Keeps a factor for whoever asks GetTimeScale with the same key, which answers 1 if none was
    // set. Unlike the overload with one argument, it leaves Frame::timeScale alone.
    void SetTimeScale(const string& key, float scale) { timeScaleDic[key] = scale; }

    // Questions that the player does not want to see again in this run
    bool IsShowAlertTips(const string& key) const { return key.empty() || !alertUntipShow.Contains(key); }
    // From now on IsShowAlertTips says no for this key, until Init clears the list. An empty key
    // is not kept, so its question keeps coming.
    void SetAlertTipsShow(const string& key) {
        if (!key.empty()) alertUntipShow.AddOnce(key);
    }
    bool IsShowJumpTimeTips(float) const { return isJumpTimeTipsShow; }
    void SetJumpTimeTipsShow(bool isShown) { isJumpTimeTipsShow = isShown; }
    int GetJumpNeedItemCount(double remainingSeconds) const;

    Ref<EventCenter> TimeEvent = New<EventCenter>();
    // Set at the very end of Init, after its waits, so true means that the time and the first date
    // are there.
    bool IsInit = false;
    bool isJumpTimeTipsShow = true;

private:
    float countingSpeed = 1, orderSpeed = 1, playSpeed = 1, vitalitySpeed = 1, tempBuffSpeed = 1, itemRemainSpeed = 1;
    // The unscaled time up to which each channel has run its ticks, not the time of its last
    // check.
    double lastCountingTime = 0, lastOrderTime = 0, lastVitalityTime = 0, lastTempBuffTime = 0, lastItemRemainTime = 0,
           lastAquariumMedalTime = 0, lastAquariumLureTime = 0;
    bool isHSpeedMode = false, hasOverwriteTime = false;
    DateTime timeNow, overwriteTime;
    // OATime is 0 until the first UpdateOATime. _startGameTime is in seconds, from the first start
    // to this Init.
    double OATime = 0, _startGameTime = 0;
    Dictionary<string, float> timeScaleDic;
    List<string> alertUntipShow;
};
