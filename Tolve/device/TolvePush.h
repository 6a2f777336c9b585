#pragma once
#include "Tolve/device/TolveInstallation.h"
#include "Tolve/queries/TolveQuery.h"

/// One message: to whom, when, and what.
struct MutablePushState {
    Ref<TolveQuery<TolveInstallation>> Query;
    optional<List<string>> Channels;
    optional<DateTime> Expiration;
    optional<double> ExpirationInterval;    // seconds
    optional<DateTime> PushTime;
    optional<Value::Fields> Data;
    optional<string> Alert;
};

struct TolvePushEncoder {
    static Value::Fields Encode(const MutablePushState& state);
};

/// Puts a message together, and refuses what doesn't fit: TolvePush push(hub); push.Alert("潮来了"); co_await push.SendAsync();
struct TolvePush {
    explicit TolvePush(const Ref<IServiceHub>& hub = nullptr);    // none: that of the publicised client; to all installations
    const MutablePushState& State() const { return state; }
    void Query(const Ref<TolveQuery<TolveInstallation>>& query);
    void Channels(const optional<List<string>>& channels);
    void Expiration(const optional<DateTime>& time);
    void ExpirationInterval(const optional<double>& seconds);
    void PushTime(const optional<DateTime>& time);    // within two weeks
    void Data(const optional<Value::Fields>& data);
    void Alert(const optional<string>& alert);
    Value::Fields Encode() const { return TolvePushEncoder::Encode(state); }
    Task<> SendAsync() const;

    void To(const string& channel) { Channels(List<string>{channel}); }
    void To(const List<string>& channels) { Channels(channels); }
    void To(const Ref<TolveQuery<TolveInstallation>>& query) { Query(query); }
private:
    MutablePushState state;
    Ref<IServiceHub> Services;
};

struct TolvePushController : Object {
    TolvePushController(Ref<TolveCommandRunner> commandRunner, Ref<TolveCurrentUserController> currentUserController)
        : CommandRunner(std::move(commandRunner)), CurrentUserController(std::move(currentUserController)) {}
    virtual Task<> SendPushNotificationAsync(MutablePushState state, Ref<IServiceHub> hub);
private:
    const Ref<TolveCommandRunner> CommandRunner;
    const Ref<TolveCurrentUserController> CurrentUserController;
};

/// Which channels this machine listens to.
struct TolvePushChannelsController : Object {
    explicit TolvePushChannelsController(Ref<TolveCurrentInstallationController> currentInstallationController)
        : CurrentInstallationController(std::move(currentInstallationController)) {}
    virtual Task<> SubscribeAsync(List<string> channels, Ref<IServiceHub> hub);
    virtual Task<> UnsubscribeAsync(List<string> channels, Ref<IServiceHub> hub);
private:
    const Ref<TolveCurrentInstallationController> CurrentInstallationController;
};

/// A message that has arrived.
struct TolvePushNotificationEvent {
    explicit TolvePushNotificationEvent(const Value::Fields& content);
    explicit TolvePushNotificationEvent(const string& textContent);
    optional<Value::Fields> Content;
    string TextContent;
};

struct PushServiceExtensions {
    /// To a channel, a list of them or the installations of a query; else to all.
    template <class... Target> static Task<> SendPushAlertAsync(
        const Ref<IServiceHub>& hub, const string& alert, const Target&... target) {
        TolvePush push(hub);
        (push.To(target), ...);
        push.Alert(alert);
        return push.SendAsync();
    }
    template <class... Target> static Task<> SendPushDataAsync(
        const Ref<IServiceHub>& hub, const Value::Fields& data, const Target&... target) {
        TolvePush push(hub);
        (push.To(target), ...);
        push.Data(data);
        return push.SendAsync();
    }
    static Task<> SubscribeToPushChannelAsync(const Ref<IServiceHub>& hub, const string& channel) {
        return SubscribeToPushChannelsAsync(hub, {channel});
    }
    static Task<> SubscribeToPushChannelsAsync(const Ref<IServiceHub>& hub, const List<string>& channels) {
        return hub->PushChannelsController()->SubscribeAsync(channels, hub);
    }
    static Task<> UnsubscribeToPushChannelAsync(const Ref<IServiceHub>& hub, const string& channel) {
        return UnsubscribeToPushChannelsAsync(hub, {channel});
    }
    static Task<> UnsubscribeToPushChannelsAsync(const Ref<IServiceHub>& hub, const List<string>& channels) {
        return hub->PushChannelsController()->UnsubscribeAsync(channels, hub);
    }
    static Action<TolvePushNotificationEvent>&
    TolvePushNotificationReceived();    // for whoever receives messages on this machine to raise
};
