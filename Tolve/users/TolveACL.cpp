/*
 * Keeps rights as two sets of ids, readers and writers, and turns them to and from the per-id form
 * that a row carries. Role names are checked on their way into an object, and a fixed list of
 * session keys is closed to changes. The session calls go in layers: SessionsServiceExtensions
 * decides by the token whether a request is needed, TolveSessionController sends it, and a state
 * that comes back becomes a TolveSession.
 */
#include "Tolve/users/TolveACL.h"
#include "Tolve/objects/TolveRelation.h"
#include "Tolve/queries/QueryController.h"
#include "Tolve/users/TolveUser.h"
#include "Tolve/wire/TolveCommand.h"

// ---- rights

TolveACL::TolveACL(const Value::Fields& entries) {
    const auto inner = Conversion::As<Value::Fields>(entries.Get("ACL"));
    for (auto& [id, value] : inner ? *inner : entries) {
        // A value that isn't an object gives empty rights, so {"u2":true} adds u2 to neither set.
        const auto rights = Conversion::As<Value::Fields>(value).value_or({});
        if (rights.Contains("read")) readers[id] = true;
        if (rights.Contains("write")) writers[id] = true;
    }
}
TolveACL::TolveACL(const Ref<TolveUser>& owner) {
    if (!owner || owner->ObjectId().empty()) throw Error("TolveUser must have a valid ObjectId.");
    SetReadAccess(owner, true);
    SetWriteAccess(owner, true);
}
Value TolveACL::ConvertToJSON(const Ref<IServiceHub>&) const {
    Value::Fields entries;
    auto add = [&](const Entries& ids, const char* right) {
        for (auto& [id, allowed] : ids) {
            // This is a copy, so it has to be written back below. An id in both sets collects both
            // rights: the pass over writers finds the "read" that the first pass left.
            auto rights = entries[id].To<Value::Fields>();
            rights[right] = allowed;
            entries[id] = rights;
        }
    };
    add(readers, "read");
    add(writers, "write");
    return entries;
}
// Being in the set is the right itself; an unknown id simply has none.
bool TolveACL::GetAccess(const Entries& entries, const string& id) {
    if (id.empty()) throw Error("Cannot get access for an unsaved user or role.");
    return entries.Contains(id);
}
void TolveACL::SetAccess(Entries& entries, const string& id, bool allowed) {
    if (id.empty()) throw Error("Cannot set access for an unsaved user or role.");
    // A withdrawn right is removed rather than kept as false, so it vanishes from the JSON, and
    // GetAccess, which asks for presence, answers no.
    if (allowed) entries[id] = true;
    else entries.Remove(id);
}
// An unsaved user gives an empty id here, which GetAccess and SetAccess refuse.
string TolveACL::IdOf(const Ref<TolveUser>& user) { return user->ObjectId(); }
string TolveACL::NameOf(const Ref<TolveRole>& role) { return role->Name(); }

// ---- roles

const TolveObjectClass TolveRole::Declared =
    TolveObjectClass::Of<TolveRole>("_Role", &TolveObject::Declared, {{"Name", "name"}, {"Users", "users"}, {"Roles", "roles"}});

TolveRole::TolveRole(const string& name, const Ref<TolveACL>& rights) {
    Item("name", name);
    Item("ACL", rights);
}
Ref<TolveRelation<TolveUser>> TolveRole::Users() { return GetRelationProperty<TolveUser>("Users"); }
Ref<TolveRelation<TolveRole>> TolveRole::Roles() { return GetRelationProperty<TolveRole>("Roles"); }

void TolveRole::OnSettingValue(string& key, Value& value) {
    // The base runs first and gets key and value by reference, so the checks below see them as it
    // leaves them.
    TolveObject::OnSettingValue(key, value);
    if (key != "name") return;
    if (!ObjectId().empty()) throw Error("A role's name can only be set before it has been saved.");
    if (!value.IsText()) throw Error("A role's name must be a string.");
    const string name = value.ToText();
    // One character outside the list is enough to refuse: "a!" fails, and so does "a" with a line
    // break after it.
    if (name.empty() ||
        name.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz_- ") != string::npos)
        throw Error("A role's name can only contain alphanumeric characters, _, -, and spaces.");
}
Ref<TolveQuery<TolveRole>> RoleServiceExtensions::GetRoleQuery(const Ref<IServiceHub>& hub) {
    return QueryServiceExtensions::GetQuery<TolveRole>(hub);
}

// ---- sessions

const TolveObjectClass TolveSession::Declared =
    TolveObjectClass::Of<TolveSession>("_Session", &TolveObject::Declared, {{"SessionToken", "sessionToken"}});

bool TolveSession::CheckKeyMutable(const string& key) const {
    static const List<string> ImmutableKeys{"sessionToken", "createdWith", "restricted", "user", "expiresAt", "installationId"};
    return !ImmutableKeys.Contains(key);
}

static Ref<TolveCommand> SessionCommand(const char* path, const string& sessionToken) {
    return New<TolveCommand>(path, "POST", sessionToken, Dictionary<string, string>(), Value::Fields());
}
// The token is taken by value because the coroutine may still need it after the caller's string is
// gone.
Task<Ref<IObjectState>> TolveSessionController::GetSessionAsync(string sessionToken, Ref<IServiceHub> hub) {
    const auto reply = co_await CommandRunner->RunCommandAsync(New<TolveCommand>("sessions/me", "GET", sessionToken));
    // A refusal has to surface here, before reply.data is dereferenced.
    reply.Check();
    co_return TolveObjectCoder::Decode(*reply.data, *Decoder, hub);
}
Task<Ref<IObjectState>> TolveSessionController::UpgradeToRevocableSessionAsync(string sessionToken, Ref<IServiceHub> hub) {
    const auto reply = co_await CommandRunner->RunCommandAsync(SessionCommand("upgradeToRevocableSession", sessionToken));
    reply.Check();
    co_return TolveObjectCoder::Decode(*reply.data, *Decoder, hub);
}
Task<> TolveSessionController::RevokeAsync(string sessionToken) {
    co_await CommandRunner->RunCommandAsync(SessionCommand("logout", sessionToken));
}

Ref<TolveQuery<TolveSession>> SessionsServiceExtensions::GetSessionQuery(const Ref<IServiceHub>& hub) {
    return QueryServiceExtensions::GetQuery<TolveSession>(hub);
}

static Ref<TolveSession> SessionOf(const Ref<IServiceHub>& hub, const Ref<IObjectState>& state) {
    return ObjectServiceExtensions::GenerateObjectFromState<TolveSession>(hub, state, "_Session");
}
Task<Ref<TolveSession>> SessionsServiceExtensions::GetCurrentSessionAsync(Ref<IServiceHub> hub) {
    const string sessionToken = co_await UserServiceExtensions::GetCurrentSessionToken(hub);
    if (sessionToken.empty()) co_return nullptr;
    co_return SessionOf(hub, co_await hub->SessionController()->GetSessionAsync(sessionToken, hub));
}
Task<> SessionsServiceExtensions::RevokeSessionAsync(Ref<IServiceHub> hub, string sessionToken) {
    const auto sessions = hub->SessionController();
    if (sessions->IsRevocableSessionToken(sessionToken)) co_await sessions->RevokeAsync(sessionToken);
}
Task<string> SessionsServiceExtensions::UpgradeToRevocableSessionAsync(Ref<IServiceHub> hub, string sessionToken) {
    const auto sessions = hub->SessionController();
    // An empty or already revocable token comes back as it is, without a request, so a caller can
    // store the result in either case.
    if (sessionToken.empty() || sessions->IsRevocableSessionToken(sessionToken)) co_return sessionToken;
    const string upgraded = SessionOf(hub, co_await sessions->UpgradeToRevocableSessionAsync(sessionToken, hub))->SessionToken();
    // TolveUser stores the returned token as its session, so an empty one would leave the user
    // signed out.
    if (upgraded.empty()) throw TolveFailureException(ErrorCode::OtherCause, "the store gives no session");
    co_return upgraded;
}
