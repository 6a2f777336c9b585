/*
 * Takes a user through signing up, logging in, linking accounts elsewhere and logging out. The
 * ways in get a state from UserController, put it into a TolveUser and finish with
 * SaveCurrentUserAsync, which makes it the current user; later saves and fetches of that user go
 * on to RenewAsync. Authenticators() is shared: providers registered there are matched by type
 * with a user's auth data after a save and can cause an unlink. The session token lives in the
 * server state, and logging out takes it from there before ending the session.
 */
#include "Tolve/users/TolveUser.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/queries/QueryController.h"
#include "Tolve/users/TolveACL.h"
#include "Tolve/users/UserControllers.h"

const TolveObjectClass TolveUser::Declared = TolveObjectClass::Of<TolveUser>("_User", &TolveObject::Declared,
    {{"Username", "username"}, {"Password", "password"}, {"Email", "email"}, {"SessionToken", "sessionToken"},
        {"AuthData", "authData"}});

// ---- signing up, saving

Task<Ref<TolveUser>> TolveUser::SignUpAsync() {
    while (IsSaving()) co_await NextFrame();    // two quick taps make one user
    // The checks have to come after the wait: a second tap then finds the ObjectId that the first
    // one brought and stops at the third check.
    if (Trim(Username()).empty()) throw Error("Cannot sign up user with an empty name.");
    if (Trim(Password()).empty()) throw Error("Cannot sign up user with an empty password.");
    if (!Trim(ObjectId()).empty()) throw Error("Cannot sign up a user that already exists.");
    const auto attempt = New<TolveSaveAttempt>(this);
    // A strong Ref keeps the hub alive across the awaits; Services itself has to be locked, as
    // IsCurrent does.
    const Ref<IServiceHub> hub = Services;
    HandleSave(co_await hub->UserController()->SignUpAsync(attempt->operations, hub));
    // Reached once the store has accepted the user, so a failed sign-up leaves the current user as
    // it was.
    co_return co_await UserServiceExtensions::SaveCurrentUserAsync(hub, this);
}
Task<> TolveUser::SaveAsync(Task<> toAwait) {
    co_await toAwait;
    if (ObjectId().empty()) throw Error("You must call SignUpAsync before calling SaveAsync.");
    co_await TolveObject::SaveAsync(toAwait);
    if (IsCurrent()) co_await Services->CurrentUserController()->RenewAsync(this);
}
// The order matters: providers hear of entries without data while those are still there, then
// CleanupAuthData drops them. The password goes last, so it doesn't stay in the server state after
// a save.
void TolveUser::HandleSave(const Ref<IObjectState>& serverState) {
    TolveObject::HandleSave(serverState);
    SynchronizeAllAuthData();
    CleanupAuthData();
    MutateState([](auto& state) { state.ServerData.Remove("password"); });
}
Task<Ref<TolveObject>> TolveUser::FetchAsyncInternal() {
    const auto fetched = co_await TolveObject::FetchAsyncInternal();
    if (IsCurrent()) co_await Services->CurrentUserController()->RenewAsync(this);
    co_return fetched;
}
void TolveUser::Remove(const string& key) {
    if (key == "username") throw Error("Cannot remove the username key.");
    TolveObject::Remove(key);
}

// ---- the session

bool TolveUser::IsCurrent() const {
    // The hub may be gone already; then the user counts as not current.
    const auto hub = Services.Lock();
    return hub && hub->CurrentUserController()->IsCurrent(const_cast<TolveUser*>(this));
}
Task<bool> TolveUser::IsAuthenticatedAsync() {
    if (SessionToken().empty()) co_return false;
    try {
        const auto user = co_await UserServiceExtensions::GetCurrentUser(Services);
        // Compares ids, not objects, so a second TolveUser for the same account also counts,
        // provided it has a token. A failure to get the current user means no.
        co_return user && user->ObjectId() == ObjectId();
    } catch (const std::exception&) {}
    co_return false;
}
Task<> TolveUser::LogOutAsync() {
    // The token is copied before it leaves the state, as RevokeSessionAsync still needs it. With
    // the state cleared first, this user has no session left even if the request fails.
    const string oldSessionToken = SessionToken();
    if (oldSessionToken.empty()) co_return;
    MutateState([](auto& state) { state.ServerData.Remove("sessionToken"); });
    const Ref<IServiceHub> hub = Services;
    const List<Task<>> ends{
        SessionsServiceExtensions::RevokeSessionAsync(hub, oldSessionToken), hub->CurrentUserController()->LogOutAsync()};
    co_await ObjectServiceExtensions::WaitForAll(ends);
}
Task<> TolveUser::SetSessionTokenAsync(string newSessionToken) {
    // Written straight into the server state, so it isn't a change that waits for a save.
    MutateState([&](auto& state) { state.ServerData["sessionToken"] = newSessionToken; });
    co_await UserServiceExtensions::SaveCurrentUserAsync(Services, this);
}
Task<> TolveUser::UpgradeToRevocableSessionAsync() {
    co_await SetSessionTokenAsync(co_await SessionsServiceExtensions::UpgradeToRevocableSessionAsync(Services, SessionToken()));
}

// ---- accounts elsewhere

Dictionary<string, Ref<ITolveAuthenticationProvider>>& TolveUser::Authenticators() {
    static PerGame<Dictionary<string, Ref<ITolveAuthenticationProvider>>> all;
    return all;
}
optional<Value::Fields> TolveUser::AuthData() const {
    const auto linked = EstimatedData.Get("authData").To<Ref<TolveAuthData>>();
    return linked ? optional(linked->dataByType) : std::nullopt;
}
// Replaces the whole set of links. To add one, read them all, change the copy and write it back,
// as LinkWithAsync does.
void TolveUser::AuthData(const Value::Fields& dataByType) { SetProperty(New<TolveAuthData>(dataByType), "AuthData"); }

Task<> TolveUser::LinkWithAsync(string authType, Value data) {
    auto all = AuthData().value_or({});
    all[authType] = data;
    AuthData(all);
    co_await SaveAsync();
}
Task<> TolveUser::LinkWithAsync(string authType) {
    const auto provider = GetProvider(authType);
    // Without a provider nothing happens, whereas LogInWithAsync throws.
    if (provider) co_await LinkWithAsync(authType, Value(co_await provider->AuthenticateAsync()));
}
void TolveUser::SynchronizeAuthData(const Ref<ITolveAuthenticationProvider>& provider) {
    const auto all = AuthData();
    // Null in three cases: no provider, no auth data, or no entry of this type. An entry that is
    // there but empty still gives a pointer.
    const auto* data = provider && all ? all->Find(provider->AuthType()) : nullptr;
    // RestoreAuthentication is asked first and so also hears of an entry without data; a refusal
    // unlinks just an entry that has some.
    if (data && !provider->RestoreAuthentication(*data) && *data)
        UnlinkFromAsync(provider->AuthType());    // one without data is unlinked already
}
void TolveUser::SynchronizeAllAuthData() {
    for (auto& authType : AuthData().value_or({}).Keys()) SynchronizeAuthData(GetProvider(authType));
}
/// Those that are unlinked at the store, too. A change that waits for its save stays.
void TolveUser::CleanupAuthData() {
    const auto linked = State->Get("authData").To<Ref<TolveAuthData>>();
    if (!linked || !IsCurrent()) return;
    Value::Fields rest;
    // With "a" set to null and "b" holding data, b alone is kept.
    for (auto& [authType, data] : linked->dataByType)
        if (data) rest[authType] = data;
    MutateState([&](auto& state) { state.ServerData["authData"] = New<TolveAuthData>(rest); });
}

// ---- the way in

Ref<TolveUser>& UserServiceExtensions::InstanceUser() {
    // Set by the login with name and password and by BecomeAsync; signing up and the authType
    // logins leave it alone.
    static PerGame<Ref<TolveUser>> last;
    return last;
}
static Ref<TolveUser> UserOf(const Ref<IServiceHub>& hub, const Ref<IObjectState>& state) {
    return ObjectServiceExtensions::GenerateObjectFromState<TolveUser>(hub, state, "_User");
}

Task<Ref<TolveUser>> UserServiceExtensions::SignUpWithAsync(Ref<IServiceHub> hub, string username, string password) {
    const auto user = New<TolveUser>(hub);
    user->Username(username);
    user->Password(password);
    co_return co_await user->SignUpAsync();
}
Task<Ref<TolveUser>> UserServiceExtensions::SignUpWithAsync(Ref<IServiceHub> hub, Ref<TolveUser> user) {
    // Must come first, as SignUpAsync takes its controllers from Services.
    user->Bind(hub);
    co_return co_await user->SignUpAsync();
}
Task<Ref<TolveUser>> UserServiceExtensions::LogInWithAsync(Ref<IServiceHub> hub, string username, string password) {
    const auto user = UserOf(hub, co_await hub->UserController()->LogInAsync(username, password, hub));
    co_return InstanceUser() = co_await SaveCurrentUserAsync(hub, user);
}
Task<Ref<TolveUser>> UserServiceExtensions::BecomeAsync(Ref<IServiceHub> hub, string sessionToken) {
    const auto user = UserOf(hub, co_await hub->UserController()->GetUserAsync(sessionToken, hub));
    co_return InstanceUser() = co_await SaveCurrentUserAsync(hub, user);
}
Task<Ref<TolveUser>> UserServiceExtensions::LogInWithAsync(Ref<IServiceHub> hub, string authType, Value::Fields data) {
    const auto user = UserOf(hub, co_await hub->UserController()->LogInAsync(authType, data, hub));
    // The given data is added to the links the store returned, so the others survive. It has to be
    // in place before SynchronizeAllAuthData walks through them.
    auto all = user->AuthData().value_or({});
    all[authType] = data;
    user->AuthData(all);
    user->SynchronizeAllAuthData();
    co_return co_await SaveCurrentUserAsync(hub, user);
}
Task<Ref<TolveUser>> UserServiceExtensions::LogInWithAsync(Ref<IServiceHub> hub, string authType) {
    const auto provider = TolveUser::GetProvider(authType);
    if (!provider) throw Error("nobody signs in by \"{0}\"", authType);
    co_return co_await LogInWithAsync(hub, authType, co_await provider->AuthenticateAsync());
}
Task<> UserServiceExtensions::LogOutAsync(Ref<IServiceHub> hub) {
    const auto user = co_await GetCurrentUser(hub);
    // Providers are signed out even if there is no current user.
    for (auto& provider : TolveUser::Authenticators().Values()) provider->Deauthenticate();
    // The lambda holds its own Ref, which keeps the user alive until the queued task has run.
    if (user) co_await user->TaskQueue.Enqueue<void>({user, [user](Task<>) { return user->LogOutAsync(); }});
}

Task<Ref<TolveUser>> UserServiceExtensions::GetCurrentUser(const Ref<IServiceHub>& hub) {
    return hub->CurrentUserController()->GetAsync(hub);
}
Task<string> UserServiceExtensions::GetCurrentSessionToken(const Ref<IServiceHub>& hub) {
    return hub->CurrentUserController()->GetCurrentSessionTokenAsync(hub);
}
Task<Ref<TolveUser>> UserServiceExtensions::SaveCurrentUserAsync(const Ref<IServiceHub>& hub, const Ref<TolveUser>& user) {
    return hub->CurrentUserController()->SetAsync(user);
}
void UserServiceExtensions::ClearInMemoryUser(const Ref<IServiceHub>& hub) { hub->CurrentUserController()->ClearFromMemory(); }
Ref<TolveQuery<TolveUser>> UserServiceExtensions::GetUserQuery(const Ref<IServiceHub>& hub) {
    return QueryServiceExtensions::GetQuery<TolveUser>(hub);
}
Task<> UserServiceExtensions::RequestPasswordResetAsync(const Ref<IServiceHub>& hub, const string& email) {
    return hub->UserController()->RequestPasswordResetAsync(email);
}

Task<> UserServiceExtensions::RegisterProvider(Ref<IServiceHub> hub, Ref<ITolveAuthenticationProvider> provider) {
    // A provider of the same type replaces the earlier one.
    TolveUser::Authenticators()[provider->AuthType()] = provider;
    // The current user may already have data for this type from before the provider was known, so
    // it is checked now.
    if (const auto user = co_await GetCurrentUser(hub)) user->SynchronizeAuthData(provider);
}
