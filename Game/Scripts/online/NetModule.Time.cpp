/*
 * Tells the game's time from the device's clock plus serverAhead, the seconds by which the
 * services' clock is ahead. GetNetWorkTime gives one time per frame and asks the services now and
 * then, mostly in the background; it waits for them only while isTimeOld is set. Callers within a
 * frame share one request, and a failed one leaves the last offset in place.
 */
#include "account/service/Asker.h"
#include "account/service/GameCustomInfoConfig.h"
#include "account/service/RequestManager.h"
#include "frame/TestDebugLog.h"
#include "online/NetModule.h"
#include "progress/TimeModule.h"

using WendleGameService::BaseRequest, WendleGameService::BaseResponse, WendleGameService::FailResponse,
    WendleGameService::JsonRequest;
using WendleGameService::RequestManager;

namespace {
struct DateTimeResponse : BaseResponse {
    Value data;    // seconds since 1970
};
}    // namespace
DESCRIBE(DateTimeResponse, WendleGameService::BaseResponse, data);

constexpr int FramesBetweenQuestions = 3600, FramesAfterFailure = 250;
constexpr double ClockTolerance = 30;    // seconds; a device that is further off follows the services

/// By how many seconds the device's clock has been put forth or back since the last question. After sleep it has, too.
static double DeviceClockJump() {
    static PerGame<double> lastBegin;    // of this run, as the device's clock has it
    // Clock time less running time is the moment the run began, which stays the same until
    // somebody moves the clock. The first call has nothing to compare with and gives 0.
    const double begin = DateTime::UtcNow().ToUnixSeconds() - Frame::RealTime(), before = std::exchange(lastBegin.Get(), begin);
    return before == 0 || std::abs(begin - before) <= ClockTolerance ? 0 : begin - before;
}

Task<DateTime> NetModule::GetNetWorkTime() {
    // Everybody who asks within one frame gets the very same time.
    if (lastGetTimeFrame == Frame::count) co_return lastFrameTime;
    if (TimeModule->HasOverwriteTime()) {
        lastFrameTime = TimeModule->GetOverwriteTime();
        lastGetTimeFrame = Frame::count;
        Log("覆盖服务器时间：{0}", lastFrameTime.ToText());
        co_return lastFrameTime;
    }
    // If the device is put forth by an hour, jump is 3600 and a serverAhead of 0 becomes -3600, so
    // the sum below is what it was before.
    if (const double jump = DeviceClockJump(); jump != 0) {
        serverAhead -= jump;    // the game's clock goes on evenly, until the services say what time it is
        isTimeOld = true;
        isTimeSure = false;
    }
    if (isTimeOld) {
        const WendleGameService::Asker asker;
        co_await CompareClocks();
        asker.MustBeHere();
    } else if (Frame::count >= nextAskTimeFrame) CompareClocks();    // the game's clock doesn't stand still for it
    lastGetTimeFrame = Frame::count;
    co_return lastFrameTime = DateTime::UtcNow().AddSeconds(serverAhead).ToLocal();
}
Task<> NetModule::CompareClocks() {
    // Set before the wait, so that the calls of the next frames don't start a comparison each
    // while this one runs.
    nextAskTimeFrame = Frame::count + FramesBetweenQuestions;
    const auto seconds = ParseNumber<double>(co_await GetNetWorkTimeString());
    // A failed question returns the old text, which parses just as well. Only the frame of the
    // last real answer tells them apart.
    const bool isAnswer = seconds && lastGetTimeStringFrame == Frame::count;    // not one from before
    nextAskTimeFrame = Frame::count + (isAnswer ? FramesBetweenQuestions : FramesAfterFailure);
    isTimeOld = false;
    isTimeSure = isAnswer || RequestManager::ServerUrl().empty();    // who plays without services has only this clock
    if (!isAnswer) co_return;
    const double ahead = DateTime::FromUnixSeconds(*seconds).SecondsSince(DateTime::UtcNow());
    // Small differences are ignored: 12 seconds ahead gives 0, 95 gives 95.
    serverAhead = std::abs(ahead) > ClockTolerance ? ahead : 0;
}

// With an overwritten time nothing is asked, and the result is what the last comparison left.
Task<bool> NetModule::AskWhetherTimeIsSure() {
    if (!TimeModule->HasOverwriteTime()) co_await CompareClocks();
    co_return isTimeSure;
}

Task<string> NetModule::GetNetWorkTimeString() {
    if (lastGetTimeStringFrame == Frame::count || RequestManager::ServerUrl().empty()) co_return lastFrameTimeString;
    // One request serves all who ask while it is under way. The local copy below keeps this caller
    // on his own request if the member is replaced by a later one.
    if (askingTime.IsDone()) askingTime = AskTime();
    const auto asking = askingTime;
    co_return co_await asking;
}
Task<string> NetModule::AskTime() {
    // Turns two callbacks into one awaited text. Both must call answer, or the caller would wait
    // without end; a failure and a reply that is no number give an empty text.
    const string seconds = co_await AsyncConvert<string>({nullptr, [](Action<string> answer) {
        RequestManager::Post<DateTimeResponse>("cloud-storage/common/server/getServerTimestamp",
            Ref<BaseRequest>(New<JsonRequest>()),
            {nullptr,
                [answer](
                    const Ref<DateTimeResponse>& reply) { answer(reply->data.IsNumber() ? reply->data.ToText() : string()); }},
            {nullptr, [answer](const Ref<FailResponse>& failure) {
            TestDebugLog::NetServiceLog([&] { return "服务器时间获取失败：" + failure->message; }, LogType::Error);
            answer({});
        }});
    }});
    // The frame is not noted here, so CompareClocks sees that this is no new answer.
    if (seconds.empty()) co_return lastFrameTimeString;
    lastGetTimeStringFrame = Frame::count;
    co_return lastFrameTimeString = seconds;
}

// Throws on a text that is no time. Without a config it logs an error and gives the present.
DateTime NetModule::GetMaintenanceOpenDateTime() const {
    if (!gameCustomInfoConfig) {
        LogError("gameCustomInfoConfig未初始化");
        return DateTime::Now();
    }
    const string text = gameCustomInfoConfig->GetMaintenanceOpenTime();
    if (auto time = DateTime::Parse(text)) return *time;
    throw Error("\"{0}\" is no time", text);
}
Task<int> NetModule::GetMaintenanceToNowDays() {
    co_return ToInt((co_await GetNetWorkTime()).DaysSince(GetMaintenanceOpenDateTime()));
}
