#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "save/BaseDiskData.h"

struct DayNightEventName {
    static constexpr Event<> DayNightTimeChange = "DayNightTimeChange";    // with each change of the clock
    static constexpr Event<> DayNightHourChange = "DayNightHourChange";
    static constexpr Event<bool> DayToNight = "DayToNight";    // false: it dawns
};

struct DayNightTimeDiskData : BaseDiskData {
    void SetIsStop(bool value) {
        isStop = value;
        SetDirty();
    }
    void SetDayNightTimeH(float hour) {
        dayNightTimeH = hour;
        SetDirty();
    }
    void ResetDayNightTimeH() { SetDayNightTimeH(0); }
    bool isStop = false;        // the clock is locked
    float dayNightTimeH = 0;    // the last whole hour; 0: nothing is kept
};

/// The island's own clock: its minutes pass while the game runs, and make day and night.
struct DayNightModule : BaseModule {
    void Init();    // the player has come
    void OnPlayerLeft() override;
    void CheckDayNightTime();              // each frame
    void DayNightTimeAdd(float toTime);    // a minute, or a share of the way to a minute of the day
    void SetDayTimeM(float minutes, bool debugging = false);
    void SetDayNightTimeH(float hours);
    /// To day or night, behind a full-screen picture of the change if that is wanted. success runs a moment later.
    void SetDay(bool isDay, float hour = -1, Action<> success = {}, Action<> onCheckAction = {}, bool isPlayScreenEffect = true);
    void SetStop(bool isStop);
    bool GetIsStop() const { return DayNightTimeDiskData()->isStop; }
    void SendTimeChang(bool hourChange);
    void CheckIsDayToNight(bool lastIsDay, bool nowIsDay);

    static bool IsDay(float hour) { return hour >= GetDayOffset() && hour < GetNightOffset(); }
    bool IsDay() const { return IsDay(GetDayNightTimeClamp()); }
    static float GetDayOffset() { return 6; }
    static float GetNightOffset() { return 18; }
    float DayTimeM() const { return dayTimeM; }    // minutes of the day
    static constexpr float MinutesOfDay = 1440;
    float GetDayNightTimeM() const { return dayTimeM; }
    float GetDayNightTimeClamp() const { return dayTimeM / 60; }    // hours, with their parts
    int GetDayNightTimeH() const { return ToInt(GetDayNightTimeClamp()); }

    float GetTimeSpeed();    // game minutes in a second
    void SetTimeSpeed(float speed) { timeSpeed = speed; }
    bool HasDayNightTimeSaveData() const { return GetDayNightTimeHSaveData() > 0; }
    float GetDayNightTimeHSaveData() const { return DayNightTimeDiskData()->dayNightTimeH; }
    void SetDayNightTimeHSaveData(float hour) { DayNightTimeDiskData()->SetDayNightTimeH(hour); }
    void SetLightIntensity(float intensity, bool isDay) { OnLightIntensityChange(intensity, isDay); }

    Ref<::EventCenter> EventCenter = New<::EventCenter>();
    Action<float, bool> OnLightIntensityChange;    // how light it is, and whether it is day
    bool startCountingDown = false;                // the clock runs

private:
    static constexpr float Noon = 12 * 60;
    float dayTimeM = Noon;
    double lastLoadTime = 0;      // up to here the seconds have been counted
    bool isUnlockStop = false;    // it hurries to the end of the night
    float toMidnightTimeH = 3;
    float LerpSunlightSpeed = 0.35f;
    float timeSpeed = 0;    // 0: not read yet
};
