#include "Tolve/extras/CloudCode.h"
#include "Tolve/users/UserControllers.h"

/// Functions and events may stand in groups: "shop/open".
static string PathBelow(string path, const string& name) {
    for (auto& part : Split(name, "/")) path += TolveCommand::PlainSegment(part);
    return path;
}

// ---- functions

Task<Value> TolveCloudCodeController::Call(string name, Value::Fields parameters, string sessionToken, Ref<IServiceHub> hub,
    Action<DataTransferLevel> uploaded, Action<DataTransferLevel> downloaded) {
    if (Trim(name).empty()) throw Error("Function name cannot be null or empty.");
    auto failure = [](const char* why) { return TolveFailureException(ErrorCode::OtherCause, why); };
    try {
        const auto body = NoObjectsEncoder::Instance.Encode(parameters, hub).To<Value::Fields>();
        const auto reply = co_await CommandRunner->RunCommandAsync(
            New<TolveCommand>(PathBelow("functions", name), "POST", sessionToken, Dictionary<string, string>(), body), uploaded,
            downloaded);
        if (!reply.data) throw failure("Cloud function returned no data.");
        if (!reply.data->Contains("result")) reply.Check();    // why it refuses
        const auto decoded = Conversion::As<Value::Fields>(Decoder->Decode(*reply.data, hub));
        if (!decoded) throw failure("Failed to decode cloud function response.");
        if (!decoded->Contains("result")) throw failure("Cloud function did not return a result.");
        co_return decoded->At("result");
    } catch (const TolveFailureException&) { throw; } catch (const std::exception& error) {
        auto unexpected = failure("An unexpected error occurred while calling the cloud function.");
        unexpected.Because(error);
        throw unexpected;
    }
}

// ---- events

static Task<> SendEvent(
    Ref<TolveCommandRunner> runner, string name, Value::Fields event, string sessionToken, Ref<IServiceHub> hub) {
    const auto body = PointerOrLocalIdEncoder::Instance.Encode(event, hub).To<Value::Fields>();
    const auto reply = co_await runner->RunCommandAsync(
        New<TolveCommand>(PathBelow("events", name), "POST", sessionToken, Dictionary<string, string>(), body));
    reply.Check(false);
}
Task<> TolveAnalyticsController::TrackEventAsync(
    string name, optional<Dictionary<string, string>> dimensions, string sessionToken, Ref<IServiceHub> hub) {
    Value::Fields event{{"at", DateTime::Now()}, {"name", name}};
    if (dimensions) {
        Value::Fields all;
        for (auto& [key, value] : *dimensions) all[key] = value;
        event["dimensions"] = all;
    }
    return SendEvent(Runner, name, event, sessionToken, hub);
}
Task<> TolveAnalyticsController::TrackAppOpenedAsync(string pushHash, string sessionToken, Ref<IServiceHub> hub) {
    Value::Fields event{{"at", DateTime::Now()}};
    if (!pushHash.empty()) event["push_hash"] = pushHash;
    return SendEvent(Runner, "AppOpened", event, sessionToken, hub);
}

Task<> AnalyticsServiceExtensions::TrackLaunchWithPushHashAsync(Ref<IServiceHub> hub, string pushHash) {
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    co_await hub->AnalyticsController()->TrackAppOpenedAsync(pushHash, sessionToken, hub);
}
Task<> AnalyticsServiceExtensions::TrackAnalyticsEventAsync(
    Ref<IServiceHub> hub, string name, optional<Dictionary<string, string>> dimensions) {
    if (Trim(name).empty()) throw Error("A name for the custom event must be provided.");
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    co_await hub->AnalyticsController()->TrackEventAsync(name, dimensions, sessionToken, hub);
}
