#pragma once
#include "Tolve/hub/ServiceHub.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/Conversion.h"
#include "Tolve/wire/TolveCommand.h"

/// Calls functions of the store by their names. Whatever goes wrong is a TolveFailureException.
struct TolveCloudCodeController : Object {
    TolveCloudCodeController(Ref<TolveCommandRunner> commandRunner, Ref<TolveDataDecoder> decoder)
        : CommandRunner(std::move(commandRunner)), Decoder(std::move(decoder)) {}
    template <class T> Task<T> CallFunctionAsync(string name, Value::Fields parameters, string sessionToken, Ref<IServiceHub> hub,
        Action<DataTransferLevel> uploaded = {}, Action<DataTransferLevel> downloaded = {}) {
        const Value result = co_await Call(name, parameters, sessionToken, hub, uploaded, downloaded);
        try {
            co_return Conversion::To<T>(result);
        }    // many functions give nothing
        catch (const std::exception&) {}
        throw TolveFailureException(ErrorCode::OtherCause, "Failed to convert cloud function result to expected type.");
    }
protected:
    virtual Task<Value> Call(string name, Value::Fields parameters, string sessionToken, Ref<IServiceHub> hub,
        Action<DataTransferLevel> uploaded, Action<DataTransferLevel> downloaded);
private:
    const Ref<TolveCommandRunner> CommandRunner;
    const Ref<TolveDataDecoder> Decoder;
};

struct CloudCodeServiceExtensions {
    template <class T> static Task<T> CallCloudCodeFunctionAsync(Ref<IServiceHub> hub, string name, Value::Fields parameters) {
        const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
        co_return co_await hub->CloudCodeController()->CallFunctionAsync<T>(name, parameters, sessionToken, hub);
    }
};

/// Tells the store what happens in the game.
struct TolveAnalyticsController : Object {
    explicit TolveAnalyticsController(Ref<TolveCommandRunner> commandRunner) : Runner(std::move(commandRunner)) {}
    virtual Task<> TrackEventAsync(
        string name, optional<Dictionary<string, string>> dimensions, string sessionToken, Ref<IServiceHub> hub);
    virtual Task<> TrackAppOpenedAsync(string pushHash, string sessionToken, Ref<IServiceHub> hub);
private:
    const Ref<TolveCommandRunner> Runner;
};

struct AnalyticsServiceExtensions {
    static Task<> TrackLaunchAsync(Ref<IServiceHub> hub) { return TrackLaunchWithPushHashAsync(hub, ""); }
    static Task<> TrackLaunchWithPushHashAsync(
        Ref<IServiceHub> hub, string pushHash);    // of the message that has opened the game
    static Task<> TrackAnalyticsEventAsync(
        Ref<IServiceHub> hub, string name, optional<Dictionary<string, string>> dimensions = {});
};
