/*
 * Keeps the island's clock as minutes of the day in dayTimeM and tells others when it moves.
 * CheckDayNightTime advances it through DayNightTimeAdd, a minute at a time or gliding on after an
 * unlock, while the setters put it to a time directly. They write dayTimeM first and then call
 * SendTimeChang, because listeners, music and weather read the new time from here.
 */
#include "scene/DayNightModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "flow/BehaviorActionModule.h"
#include "progress/TimeModule.h"
#include "scene/ClimateModule.h"
#include "scene/EffectModule.h"
#include "scene/EveningPartyModule.h"
#include "scene/RestWindow.h"
#include "script/Script.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"

SUPPLY(DayNightModule);
DESCRIBE(DayNightTimeDiskData, BaseDiskData, isStop, dayNightTimeH);

constexpr int StepsInFrame = 100;    // that the clock catches up at most

void DayNightModule::Init() {
    lastLoadTime = TimeModule->GetDayNightTime();    // the time at the menu doesn't count
    const bool isResting = EveningPartyModule->GetIsInRestState();
    if (!isResting && !HasDayNightTimeSaveData()) return;
    const float hour = isResting ? 21 : GetDayNightTimeHSaveData();
    // If the clock already shows the saved hour, say 14:35 for a saved 14, it keeps its minutes;
    // otherwise it starts at 14:00. One who rests gets 21:00 unless it is night already.
    const bool runs =
        isResting ? !IsDay() : GetDayNightTimeH() == ToInt(hour);    // he only comes home from a neighbour: no minute is lost
    Log("进入游戏设置时间{0}", hour);
    SetDayTimeM(runs ? dayTimeM : hour * 60);
}

void DayNightModule::OnPlayerLeft() {
    startCountingDown = isUnlockStop = false;
    dayTimeM = Noon;
}

void DayNightModule::CheckDayNightTime() {
    // The added day puts the target ahead, so the clock runs forward. DayNightTimeAdd ends the
    // glide once it finds itself in the hour of toMidnightTimeH.
    if (isUnlockStop) return DayNightTimeAdd((toMidnightTimeH + 24) * 60);
    for (int i = 0; i < StepsInFrame; ++i) {
        const float speed = GetTimeSpeed();
        // Speed is tested before it divides. At speed 2 a minute of the island takes 0.5 on
        // TimeModule's clock.
        if (speed <= 0 || !startCountingDown || GetIsStop() || TimeModule->GetDayNightTime() <= lastLoadTime + 1 / speed) return;
        // Adds one step instead of taking the present time, so fractions and whatever exceeds
        // StepsInFrame are left for the next frames.
        lastLoadTime += 1 / speed;
        DayNightTimeAdd(0);
    }
}

void DayNightModule::DayNightTimeAdd(float toTime) {
    const float before = dayTimeM;
    if (before >= toMidnightTimeH * 60 && before < (toMidnightTimeH + 1) * 60) {
        const bool stays = isUnlockStop || EveningPartyModule->CanRest();    // the night waits for those who can sleep
        isUnlockStop = false;
        if (stays) return;
    }
    // A toTime of 0 means one plain minute. Otherwise a share of the way is covered: from 1000
    // towards 1440 with a share of 0.1 gives 1044.
    const float now = before + (toTime == 0 ? 1 : (toTime - before) * Clamp01(Frame::unscaledDeltaTime * LerpSunlightSpeed));
    dayTimeM = now >= MinutesOfDay ? 0 : now;
    // Taken from now, before the wrap to 0: 1439 to 1440 gives 23 and 24, which counts as a new
    // hour.
    const int oldHour = ToInt(before) / 60, newHour = ToInt(now) / 60;
    SendTimeChang(newHour != oldHour);
    if (newHour == oldHour) return;
    CheckIsDayToNight(IsDay(float(oldHour)), IsDay(float(newHour)));
    SetDayNightTimeHSaveData(float(GetDayNightTimeH()));
}

void DayNightModule::SetDayTimeM(float minutes, bool) {
    const bool wasDay = IsDay();
    dayTimeM = minutes;
    SendTimeChang(true);
    CheckIsDayToNight(wasDay, IsDay());
    Log("设置昼夜计时: {0}", GetDayNightTimeClamp());
}
// Sends the time and hour events but, unlike SetDayTimeM, no DayToNight.
void DayNightModule::SetDayNightTimeH(float hours) {
    dayTimeM = hours * 60;
    SendTimeChang(true);
}

void DayNightModule::SetDay(bool isDay, float hour, Action<> success, Action<> onCheckAction, bool isPlayScreenEffect) {
    const Action<> change{this, [=, this] {
        TaskModule->TriggerTaskEvent(TaskEventType::Sleep, {});
        // An hour of -1 stands for the usual one: 8 for day, 20 for night.
        dayTimeM = hour != -1 ? hour * 60 : isDay ? 8.0f * 60 : 20.0f * 60;
        EventCenter->PostEvent(DayNightEventName::DayToNight, !isDay);
        onCheckAction();
        SendTimeChang(true);
    }};
    if (isPlayScreenEffect && !EffectModule->IsPlayingScreenEffect) {
        Log("SetDay => {0}", isDay);
        auto param = New<RestWindowUIParam>();
        param->isToDay = isDay;
        param->onPlayEnd = change;
        RestWindow::Instance()->Show(param);
    } else BehaviorActionModule::Instance()->WaitDelay(1, change);
    // Counted from this call, not from the change: without the window it comes 0.5 after it.
    if (success) BehaviorActionModule::Instance()->WaitDelay(1.5f, success);
}

void DayNightModule::SetStop(bool isStop) {
    const bool wasLocked = GetIsStop();
    DayNightTimeDiskData()->SetIsStop(isStop);
    Log("锁定时间=====>{0} 当前时间: {1}", isStop, GetDayNightTimeH());
    // True just when a locked clock is released; locking it again stops the glide.
    isUnlockStop = wasLocked && !isStop;
    Log("isUnlockStop: {0}", isUnlockStop);
}

void DayNightModule::SendTimeChang(bool hourChange) {
    EventCenter->PostEvent(DayNightEventName::DayNightTimeChange);
    if (!hourChange) return;
    EventCenter->PostEvent(DayNightEventName::DayNightHourChange);
    AudioModule->CheckBGM();
    ClimateModule->CheckClimateTrigger();
}
void DayNightModule::CheckIsDayToNight(bool lastIsDay, bool nowIsDay) {
    if (lastIsDay == nowIsDay) return;
    Log(nowIsDay ? "由夜入昼" : "由昼入夜");
    EventCenter->PostEvent(DayNightEventName::DayToNight, !nowIsDay);
}

/// expect hour = 18: the island's
static const ScriptEye hour("hour", [](const string&) -> Value { return ModuleControl::DayNightModule->GetDayNightTimeH(); });

/// let hour 4.5: the island's clock is put there
static const ScriptWish setHour(
    "hour", [](const string& what) { ModuleControl::DayNightModule->SetDayTimeM(ParseNumber<float>(what).value_or(12) * 60); });

float DayNightModule::GetTimeSpeed() {
    // 0 means not read yet; afterwards the setting is kept.
    if (timeSpeed == 0) timeSpeed = GlobalSettingCfg::Instance()->GetGlobalSettingData()->DayNightTimeSpeed;
    return timeSpeed;
}
