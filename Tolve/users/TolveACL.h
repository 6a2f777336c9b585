/*
 * Declares who may do what with an object, the roles that bundle users, and the sessions behind a
 * sign-in. In TolveACL the overloads for users, roles and everybody reduce to an id string and end
 * in GetAccess or SetAccess on one of two sets. TolveRole and TolveSession override hooks of
 * TolveObject to restrict what can be set. The extension structs are the entry points for queries
 * and session calls, and the requests themselves go through TolveSessionController.
 */
#pragma once
#include "Tolve/objects/TolveObject.h"
#include "Tolve/wire/TolveValues.h"

// Names are enough for the Ref parameters here; IdOf and NameOf, which need the whole types, are
// defined in the .cpp.
struct TolveRole;
struct TolveUser;
template <class T> struct TolveQuery;
template <class T> struct TolveRelation;

/// Who may read an object, and who may change it: users by their ids, whole roles, everybody.
struct TolveACL : Object, IJsonConvertible {
    explicit TolveACL(const Value::Fields& entries = {});    // as a row has them, also as a whole row
    explicit TolveACL(const Ref<TolveUser>& owner);          // who may do both
    Value ConvertToJSON(const Ref<IServiceHub>& hub) const override;

    // "*" is stored like a user id, so public access is one more entry in the same set.
    bool PublicReadAccess() const { return GetReadAccess("*"); }
    void PublicReadAccess(bool allowed) { SetReadAccess("*", allowed); }
    bool PublicWriteAccess() const { return GetWriteAccess("*"); }
    void PublicWriteAccess(bool allowed) { SetWriteAccess("*", allowed); }

    // Looks up this one id. Public access and roles don't count: with just "*" among the readers,
    // the answer for "u1" is false.
    bool GetReadAccess(const string& userId) const { return GetAccess(readers, userId); }
    bool GetReadAccess(const Ref<TolveUser>& user) const { return GetReadAccess(IdOf(user)); }
    void SetReadAccess(const string& userId, bool allowed) { SetAccess(readers, userId, allowed); }
    // Throws for a user who isn't saved yet, since there is no id to store.
    void SetReadAccess(const Ref<TolveUser>& user, bool allowed) { SetReadAccess(IdOf(user), allowed); }
    bool GetWriteAccess(const string& userId) const { return GetAccess(writers, userId); }
    bool GetWriteAccess(const Ref<TolveUser>& user) const { return GetWriteAccess(IdOf(user)); }
    void SetWriteAccess(const string& userId, bool allowed) { SetAccess(writers, userId, allowed); }
    void SetWriteAccess(const Ref<TolveUser>& user, bool allowed) { SetWriteAccess(IdOf(user), allowed); }

    // The prefix keeps a role apart from a user whose id is the same text: "elders" becomes
    // "role:elders".
    bool GetRoleReadAccess(const string& roleName) const { return GetReadAccess("role:" + roleName); }
    bool GetRoleReadAccess(const Ref<TolveRole>& role) const { return GetRoleReadAccess(NameOf(role)); }
    void SetRoleReadAccess(const string& roleName, bool allowed) { SetReadAccess("role:" + roleName, allowed); }
    void SetRoleReadAccess(const Ref<TolveRole>& role, bool allowed) { SetRoleReadAccess(NameOf(role), allowed); }
    bool GetRoleWriteAccess(const string& roleName) const { return GetWriteAccess("role:" + roleName); }
    bool GetRoleWriteAccess(const Ref<TolveRole>& role) const { return GetRoleWriteAccess(NameOf(role)); }
    void SetRoleWriteAccess(const string& roleName, bool allowed) { SetWriteAccess("role:" + roleName, allowed); }
    void SetRoleWriteAccess(const Ref<TolveRole>& role, bool allowed) { SetRoleWriteAccess(NameOf(role), allowed); }

private:
    using Entries = Dictionary<string, bool>;    // a set that keeps its order
    static bool GetAccess(const Entries& entries, const string& id);
    static void SetAccess(Entries& entries, const string& id, bool allowed);
    static string IdOf(const Ref<TolveUser>& user);
    static string NameOf(const Ref<TolveRole>& role);
    // Each right stands alone: adding an id to writers doesn't let it read. The order of entries
    // carries over into the JSON.
    Entries readers, writers;
};

/// Users, and other roles, that have the same rights. Its name is fixed by its first save.
struct TolveRole : TolveObject {
    using TolveObject::TolveObject;
    TolveRole(const string& name, const Ref<TolveACL>& rights);
    static const TolveObjectClass Declared;
    const TolveObjectClass& Type() const override { return Declared; }

    string Name() const { return GetProperty<string>("Name"); }
    void Name(const string& name) { SetProperty(name, "Name"); }
    Ref<TolveRelation<TolveUser>> Users();
    Ref<TolveRelation<TolveRole>> Roles();
protected:
    void OnSettingValue(string& key, Value& value) override;
};

/// What the store knows of one sign-in. Only the store changes it.
struct TolveSession : TolveObject {
    using TolveObject::TolveObject;
    static const TolveObjectClass Declared;
    const TolveObjectClass& Type() const override { return Declared; }
    string SessionToken() const { return GetProperty<string>("SessionToken"); }
protected:
    // False for a fixed list of keys such as sessionToken and user, true for the rest.
    bool CheckKeyMutable(const string& key) const override;
};

// Sends the requests behind SessionsServiceExtensions. It keeps no session itself: the token comes
// in with each call.
struct TolveSessionController : Object {
    TolveSessionController(Ref<TolveCommandRunner> commandRunner, Ref<TolveDataDecoder> decoder)
        : CommandRunner(std::move(commandRunner)), Decoder(std::move(decoder)) {}
    virtual Task<Ref<IObjectState>> GetSessionAsync(string sessionToken, Ref<IServiceHub> hub);
    virtual Task<> RevokeAsync(string sessionToken);
    virtual Task<Ref<IObjectState>> UpgradeToRevocableSessionAsync(string sessionToken, Ref<IServiceHub> hub);
    // A token counts as revocable if "r:" occurs in it, so "r:ab" does and "ab" doesn't. This
    // decides whether revoking or upgrading sends a request.
    virtual bool IsRevocableSessionToken(const string& sessionToken) const { return Contains(sessionToken, "r:"); }
private:
    const Ref<TolveCommandRunner> CommandRunner;
    const Ref<TolveDataDecoder> Decoder;
};

struct SessionsServiceExtensions {
    static Ref<TolveQuery<TolveSession>> GetSessionQuery(const Ref<IServiceHub>& hub);
    static Task<Ref<TolveSession>> GetCurrentSessionAsync(Ref<IServiceHub> hub);    // none without a signed-in user
    static Task<> RevokeSessionAsync(Ref<IServiceHub> hub, string sessionToken);    // older kinds of sessions can't be ended
    // Gives the token to use from now on, which may be the one passed in; throws if the store
    // answers without one.
    static Task<string> UpgradeToRevocableSessionAsync(Ref<IServiceHub> hub, string sessionToken);
};
struct RoleServiceExtensions {
    static Ref<TolveQuery<TolveRole>> GetRoleQuery(const Ref<IServiceHub>& hub);
};
