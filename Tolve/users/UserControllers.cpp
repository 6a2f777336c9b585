#include "Tolve/users/UserControllers.h"
#include "Tolve/TolveClient.h"
#include "Tolve/objects/FieldOperations.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/TolveCommand.h"
#include <random>

// ---- asking the store

static Ref<TolveCommand> UserCommand(const char* path, const Value::Fields& body) {
    return New<TolveCommand>(path, "POST", "", Dictionary<string, string>(), body);
}
static void NeedText(const string& text, const char* name) {
    if (Trim(text).empty()) throw Error("{0} cannot be null or empty.", name);
}

Task<Ref<MutableObjectState>> TolveUserController::AskForUser(Ref<TolveCommand> command, Ref<IServiceHub> hub) {
    const auto reply = co_await CommandRunner->RunCommandAsync(command);
    reply.Check();
    const auto state = TolveObjectCoder::Decode(*reply.data, *Decoder, hub);
    if (state->ObjectId.empty()) throw TolveFailureException(ErrorCode::OtherCause, "the store names no user");
    state->IsNew = reply.status == 201;
    co_return state;
}
Task<Ref<IObjectState>> TolveUserController::SignUpAsync(Ref<OperationSet> operations, Ref<IServiceHub> hub) {
    const auto state = co_await AskForUser(
        UserCommand("classes/_User", ObjectServiceExtensions::GenerateJSONObjectForSaving(hub, *operations)), hub);
    state->IsNew = true;
    co_return state;
}
Task<Ref<IObjectState>> TolveUserController::LogInAsync(string username, string password, Ref<IServiceHub> hub) {
    NeedText(username, "Username");
    NeedText(password, "Password");
    co_return co_await AskForUser(UserCommand("login", {{"username", username}, {"password", password}}), hub);
}
Task<Ref<IObjectState>> TolveUserController::LogInAsync(string authType, Value::Fields data, Ref<IServiceHub> hub) {
    NeedText(authType, "AuthType");
    co_return co_await AskForUser(UserCommand("users", {{"authData", Value::Fields{{authType, data}}}}), hub);
}
Task<Ref<IObjectState>> TolveUserController::GetUserAsync(string sessionToken, Ref<IServiceHub> hub) {
    NeedText(sessionToken, "Session token");
    co_return co_await AskForUser(New<TolveCommand>("users/me", "GET", sessionToken), hub);
}
Task<> TolveUserController::RequestPasswordResetAsync(string email) {
    NeedText(email, "Email");
    const auto reply = co_await CommandRunner->RunCommandAsync(UserCommand("requestPasswordReset", {{"email", email}}));
    reply.Check(false);
}

// ---- who is signed in

TolveCurrentUserController::TolveCurrentUserController(
    Ref<ICacheController> storageController, Ref<TolveObjectClassController> classController, Ref<TolveDataDecoder> decoder)
    : ITolveObjectCurrentController(std::move(storageController), "CurrentUser"), ClassController(std::move(classController)),
      Decoder(std::move(decoder)) {}

bool TolveCurrentUserController::IsKnown() const { return current && !current->ObjectId().empty(); }

Task<Ref<TolveUser>> TolveCurrentUserController::GetAsync(Ref<IServiceHub> hub) {
    if (IsKnown()) co_return current;
    co_return co_await TaskQueue.Enqueue<Ref<TolveUser>>({this, [this, hub](Task<> before) { return GetInTurn(before, hub); }});
}
Task<Ref<TolveUser>> TolveCurrentUserController::GetInTurn(Task<> before, Ref<IServiceHub> hub) {
    co_await before;
    if (!IsKnown()) current = co_await Recall(hub);
    co_return current;
}
Ref<TolveUser> TolveCurrentUserController::Decode(const Value::Fields& entry, const Ref<IServiceHub>& hub) {
    const auto state = TolveObjectCoder::Decode(entry, *Decoder, hub);
    if (state->ObjectId.empty()) throw Error("it names no user");
    return ObjectServiceExtensions::GenerateObjectFromState<TolveUser>(ClassController, state, "_User", hub);
}

Task<Ref<TolveUser>> TolveCurrentUserController::SetAsync(Ref<TolveUser> user) {
    return TaskQueue.Enqueue<Ref<TolveUser>>({this, [this, user](Task<> before) { return SetInTurn(before, user); }});
}
Task<Ref<TolveUser>> TolveCurrentUserController::SetInTurn(Task<> before, Ref<TolveUser> user) {
    if (!user) {
        co_await Forget(before);
        co_return nullptr;
    }
    co_await before;
    Value::Fields entry{{"objectId", user->ObjectId().empty() ? GenerateTolveObjectId() : user->ObjectId()}};
    if (const auto date = user->CreatedAt()) entry["createdAt"] = date->ToText(TolveClient::DateFormat);
    if (const auto date = user->UpdatedAt()) entry["updatedAt"] = date->ToText(TolveClient::DateFormat);
    co_await Keep(entry);
    current = user;
    co_return user;
}
Task<> TolveCurrentUserController::RenewAsync(Ref<TolveUser> user) {
    return TaskQueue.Enqueue<void>({this, [this, user](Task<> before) { return RenewInTurn(before, user); }});
}
Task<> TolveCurrentUserController::RenewInTurn(Task<> before, Ref<TolveUser> user) {
    co_await before;
    if (IsCurrent(user)) co_await SetInTurn(before, user);    // somebody else may have signed in meanwhile
}
string TolveCurrentUserController::GenerateTolveObjectId() {
    static constexpr string_view signs = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    std::random_device random;
    std::uniform_int_distribution<size_t> place(0, signs.size() - 1);
    string id;
    for (int i = 0; i < 10; ++i) id += signs[place(random)];
    return id;
}
Task<string> TolveCurrentUserController::GetCurrentSessionTokenAsync(Ref<IServiceHub> hub) {
    const auto user = co_await GetAsync(hub);
    co_return user ? user->SessionToken() : "";
}
