/*
 * Keeps the game clock and the saved dates. UpdateOATime turns the network time into OATime, a day
 * count at a fixed UTC+8, which timers read in seconds and GetDateTime turns back into local time.
 * Init has to finish first: it fetches the time, pulls saved beginnings out of the future and
 * reads or writes the date of the first start.
 */
#include "progress/TimeModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "online/NetModule.h"
#include "outings/BuiltInGameDiskData.h"
#include "production/SLGDiskData.h"
#include "production/ShipData.h"
#include "progress/OrderDiskData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "util/FloatEx.h"

DESCRIBE(WaiTimeInfo, Object, waitTime, startTime);
DESCRIBE(TimeData, BaseDiskData, timeManager, timeEndId, timeStartData, _timeRecordData, playGameTime);

SUPPLY(TimeModule);

void TimeData::SetTimeRecord(const string& id, const DateTime& date) {
    _timeRecordData[id] = date.ToOfficeDate();
    SetDirty();
}
void TimeData::RemoveTimeRecordId(const string& id) {
    if (!timeManager.Remove(id)) LogError("没有 {0} ID", id);
    SetDirty();
}
void TimeData::AddtimeEndId(const string& id) {
    timeEndId.AddOnce(id);
    SetDirty();
}
void TimeData::AddPlayGameTime(float seconds) {
    playGameTime += double(seconds);
    SetMinorDirty();
}

// ---- now

/// The clock ran ahead for a while. What began then begins now, or it would wait until the clock gets there again.
static void BringBackBeginnings(double now) {
    const auto check = [now](double& start, const Ref<BaseDiskData>& record) {
        // With now = 1000, a 300 s timer begun at 1600 would need 900 s more; moved to 1000 it
        // needs 300. Beginnings in the past keep their progress.
        if (start <= now) return;
        start = now;
        record->SetDirty();
    };
    const auto goods = BaseModule::SLGDiskData();
    for (auto& [id, timer] : goods->timeDataMap) check(timer->startTime, goods);
    for (auto& ship : goods->shipDatas) check(ship->startTime, goods);
    for (auto& order : BaseModule::OrderDiskData()->orderSaveDatas) check(order->startTime, BaseModule::OrderDiskData());
    for (auto& [uid, start] : BaseModule::PlayerBuildingDiskData()->startBuildingTimeDatas)
        check(start, BaseModule::PlayerBuildingDiskData());
    for (auto& [gameId, strength] : BaseModule::BuiltInGameDiskData()->VITDateDataMap)
        check(strength->realTime, BaseModule::BuiltInGameDiskData());
}

Task<> TimeModule::Init() {
    alertUntipShow.Clear();    // what another player didn't want to be asked
    isJumpTimeTipsShow = true;
    co_await UpdateOATime();
    // UpdateOATime cannot notice this on a fresh run, as OATime was 0 before it. Beginnings saved
    // by an earlier run are checked here, once OATime has its value.
    BringBackBeginnings(GetOrderTime());
    InitStartGameTime(co_await NetModule->GetNetWorkTime());
    if (TimeData()->HasTimeRecord(TimeRecordId::StartGameTime)) {
        const DateTime first = GetStartGameDate();
        Log("初始化时间信息 根据记录 timeRecord => {0} timeNow => {1} _startGameTime => {2}", first.ToText(), timeNow.ToText(),
            _startGameTime);
        _startGameTime = timeNow.SecondsSince(first);
        Log("累计已游玩时间 => {0}", FloatEx::GetTimeStringAuto(float(_startGameTime), "d", ":", "m", "s"));
    } else {
        _startGameTime = 0;
        Log("初始化时间信息 首次 timeNow => {0}", timeNow.ToText());
        TimeData()->SetTimeRecord(TimeRecordId::StartGameTime, timeNow);
    }
    IsInit = true;
}
/// Timers must not jump when summer begins or the player travels: they count as clocks in China do, wherever the game runs.
constexpr double HomeHours = 8;
Task<> TimeModule::UpdateOATime() {
    const double now = (co_await NetModule->GetNetWorkTime()).ToUtc().AddHours(HomeHours).ToOfficeDate(),
                 before = std::exchange(OATime, now);
    if (now < before) BringBackBeginnings(GetOrderTime());
}
// An overwritten date wins and stands still. Otherwise the eight hours come off again: 20:00 in
// OATime is 12:00 UTC, which a player at UTC+1 sees as 13:00.
DateTime TimeModule::GetDateTime() const {
    return hasOverwriteTime ? overwriteTime
                            : DateTime(DateTime::FromOfficeDate(OATime).AddHours(-HomeHours).ticks, TimeZone::Utc).ToLocal();
}
void TimeModule::InitStartGameTime(const DateTime& now) {
    lastOrderTime = lastVitalityTime = Frame::unscaledTime;    // the hours at the menu are no ticks
    timeNow = now;
}

// Started at 1000 with 300 needed, the answer is 200 at 1100 and -100 at 1400, so zero or less
// means it is over. At 900, before the start, 400 would be left; that is logged and cut to 300.
float TimeModule::GetTimeRemainder(double startTime, double needTime) const {
    const double remaining = startTime + needTime - GetOrderTime();
    if (remaining <= needTime) return float(remaining);
    LogError("时间计算错误 startTime => {0} needTime => {1} endTime => {2} GetOrderTime() => {3}", startTime, needTime,
        startTime + needTime, GetOrderTime());
    return float(needTime);
}
Task<long long> TimeModule::GetMondayRemainTime() {
    // The local time stands unless the network answers, so a failed request still gives a result.
    DateTime now = DateTime::Now();
    try {
        now = co_await NetModule->GetNetWorkTime();
    } catch (const std::exception& error) { LogError("获取网络时间失败，使用本地时间代替：{0}", error.what()); }
    const DateTime today = now.AddHours(-4).Date();    // at night it is still yesterday
    // Sunday is 0. Monday 03:00 still counts as Sunday, so one day is added and an hour remains;
    // Monday 04:00 counts as Monday and gets 8 - 1 = 7, a whole week.
    const int days = today.DayOfWeek() == 0 ? 1 : 8 - today.DayOfWeek();
    co_return (long long) today.AddDays(days).AddHours(4).SecondsSince(now);
}
DateTime TimeModule::GetStartGameDate() const { return TimeData()->GetTimeRecord(TimeRecordId::StartGameTime); }
// An overwritten date counts here too: the first date plus five days gives day 6.
int TimeModule::GetPlayGameStartDay() const { return ToInt(GetDateTime().DaysSince(GetStartGameDate())) + 1; }
float TimeModule::GetStartGameTime() const { return TimeData()->GetPlayGameTime(); }
void TimeModule::AddPlayGameTime(float seconds) { TimeData()->AddPlayGameTime(seconds); }
int TimeModule::GetJumpNeedItemCount(double remainingSeconds) const {
    // The setting is in minutes. If one item skips 30, then 1800 s need one item and 1801 s need
    // two.
    return ToInt(
        std::ceil(remainingSeconds / double(GlobalSettingCfg::Instance()->GetGlobalSettingData()->AccelerationScrollTime * 60)));
}
