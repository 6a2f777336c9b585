#include "Tolve/device/TolvePush.h"
#include "Tolve/TolveClient.h"
#include "Tolve/users/UserControllers.h"
#include "Tolve/wire/TolveCommand.h"

// ---- what is sent

static string PushDate(const DateTime& time) { return time.ToUtc().ToText("yyyy-MM-ddTHH:mm:ssZ"); }

Value::Fields TolvePushEncoder::Encode(const MutablePushState& state) {
    if (!state.Alert && !state.Data) throw Error("A push must have either an Alert or Data");
    if (!state.Channels && !state.Query) throw Error("A push must have either Channels or a Query");
    auto target = state.Query ? state.Query : New<TolveQuery<TolveInstallation>>(nullptr, "_Installation");
    if (state.Channels) target = target->WhereContainedIn("channels", List<Value>(*state.Channels));
    const Value where = target->BuildParameters(false).Get("where");

    Value::Fields payload{{"data", state.Data ? *state.Data : Value::Fields{{"alert", *state.Alert}}},
        {"where", where ? where : Value(Value::Fields())}};
    if (state.Expiration) payload["expiration_time"] = PushDate(*state.Expiration);
    else if (state.ExpirationInterval) payload["expiration_interval"] = *state.ExpirationInterval;
    if (state.PushTime) payload["push_time"] = PushDate(*state.PushTime);
    return payload;
}

// ---- putting it together

TolvePush::TolvePush(const Ref<IServiceHub>& hub) : Services(hub ? hub : TolveClient::Instance()->Services) {
    state.Query = InstallationServiceExtensions::GetInstallationQuery(Services);
}

static void RefuseTwoTargets(const optional<List<string>>& channels, const Ref<TolveQuery<TolveInstallation>>& query) {
    if (channels && query && query->GetConstraint("channels"))
        throw Error("A push may not have both Channels and a Query with a channels constraint.");
}
static void RefuseTwoContents(bool hasOther, bool isGiven) {
    if (hasOther && isGiven) throw Error("A push may not have both an Alert and Data.");
}
void TolvePush::Query(const Ref<TolveQuery<TolveInstallation>>& query) {
    RefuseTwoTargets(state.Channels, query);
    state.Query = query;
}
void TolvePush::Channels(const optional<List<string>>& channels) {
    RefuseTwoTargets(channels, state.Query);
    state.Channels = channels;
}
void TolvePush::Expiration(const optional<DateTime>& time) {
    if (state.ExpirationInterval) throw Error("Cannot set Expiration after setting ExpirationInterval.");
    state.Expiration = time;
}
void TolvePush::ExpirationInterval(const optional<double>& seconds) {
    if (state.Expiration) throw Error("Cannot set ExpirationInterval after setting Expiration.");
    state.ExpirationInterval = seconds;
}
void TolvePush::PushTime(const optional<DateTime>& time) {
    if (time && (*time < DateTime::Now() || *time > DateTime::Now().AddDays(14)))
        throw Error("Cannot set PushTime in the past or more than two weeks later than now.");
    state.PushTime = time;
}
void TolvePush::Data(const optional<Value::Fields>& data) {
    RefuseTwoContents(bool(state.Alert), bool(data));
    state.Data = data;
}
void TolvePush::Alert(const optional<string>& alert) {
    RefuseTwoContents(bool(state.Data), bool(alert));
    state.Alert = alert;
}
Task<> TolvePush::SendAsync() const { return Services->PushController()->SendPushNotificationAsync(state, Services); }

Task<> TolvePushController::SendPushNotificationAsync(MutablePushState state, Ref<IServiceHub> hub) {
    const string sessionToken = co_await CurrentUserController->GetCurrentSessionTokenAsync(hub);
    const auto reply = co_await CommandRunner->RunCommandAsync(
        New<TolveCommand>("push", "POST", sessionToken, Dictionary<string, string>(), TolvePushEncoder::Encode(state)));
    reply.Check(false);
}

// ---- channels, arrivals

Task<> TolvePushChannelsController::SubscribeAsync(List<string> channels, Ref<IServiceHub> hub) {
    const auto installation = co_await CurrentInstallationController->GetAsync(hub);
    installation->AddRangeUniqueToList("channels", List<Value>(channels));
    co_await installation->SaveAsync();
}
Task<> TolvePushChannelsController::UnsubscribeAsync(List<string> channels, Ref<IServiceHub> hub) {
    const auto installation = co_await CurrentInstallationController->GetAsync(hub);
    installation->RemoveAllFromList("channels", List<Value>(channels));
    co_await installation->SaveAsync();
}

TolvePushNotificationEvent::TolvePushNotificationEvent(const Value::Fields& content)
    : Content(content), TextContent(TolveClient::SerializeJsonString(content)) {}
TolvePushNotificationEvent::TolvePushNotificationEvent(const string& textContent)
    : Content(TolveClient::DeserializeJsonString(textContent)), TextContent(textContent) {}

Action<TolvePushNotificationEvent>& PushServiceExtensions::TolvePushNotificationReceived() {
    static PerGame<Action<TolvePushNotificationEvent>> received;
    return received;
}
