#pragma once
#include "Tolve/objects/TolveObject.h"

template <class T> struct TolveQuery;

/// A place elsewhere where users sign in. What it yields counts at the store in place of a password.
struct ITolveAuthenticationProvider : Object {
    virtual Task<Value::Fields> AuthenticateAsync() = 0;
    virtual void Deauthenticate() = 0;    // forgets who is signed in there
    virtual bool RestoreAuthentication(
        const Value& authData) = 0;         // as in the last AuthenticateAsync; none: as Deauthenticate. False: it can't
    virtual string AuthType() const = 0;    // its name
};

/// Somebody who has an account at the store. Signing in and out goes through UserServiceExtensions.
struct TolveUser : TolveObject {
    using TolveObject::SaveAsync;
    using TolveObject::TolveObject;
    static const TolveObjectClass Declared;
    const TolveObjectClass& Type() const override { return Declared; }

    string Username() const { return GetProperty<string>("Username"); }
    void Username(const string& name) { SetProperty(name, "Username"); }
    string Password() const { return GetProperty<string>("Password"); }    // empty once it is saved
    void Password(const string& password) { SetProperty(password, "Password"); }
    string Email() const { return GetProperty<string>("Email"); }
    void Email(const string& email) { SetProperty(email, "Email"); }
    string SessionToken() const { return Conversion::As<string>(State->Get("sessionToken")).value_or(""); }

    Task<Ref<TolveUser>> SignUpAsync();
    Task<> LogOutAsync();    // does nothing without a session
    Task<bool> IsAuthenticatedAsync();
    Task<> SetSessionTokenAsync(string newSessionToken);
    Task<> UpgradeToRevocableSessionAsync();
    Task<Ref<TolveObject>> FetchAsyncInternal() override;
    void HandleSave(const Ref<IObjectState>& serverState) override;
    void Remove(const string& key) override;

    // ---- accounts elsewhere

    /// By the provider's name; none as data: no longer. The store's own word on it doesn't count.
    optional<Value::Fields> AuthData() const;
    void AuthData(const Value::Fields& dataByType);
    bool IsLinked(const string& authType) const { return bool(AuthData().value_or({}).Get(authType)); }
    Task<> LinkWithAsync(string authType);    // signs in there first
    Task<> LinkWithAsync(string authType, Value data);
    Task<> UnlinkFromAsync(const string& authType) { return LinkWithAsync(authType, Value()); }
    void SynchronizeAllAuthData();
    void SynchronizeAuthData(const Ref<ITolveAuthenticationProvider>& provider);
    static Dictionary<string, Ref<ITolveAuthenticationProvider>>& Authenticators();
    static Ref<ITolveAuthenticationProvider> GetProvider(const string& name) { return Authenticators().Get(name); }

protected:
    Task<> SaveAsync(Task<> toAwait) override;
    bool CheckKeyMutable(const string& key) const override { return key != "sessionToken" && key != "isNew"; }
private:
    bool IsCurrent() const;
    void CleanupAuthData();
};

/// Signs users up, in and out. Who did so last is the current user, also after a restart, but then without a session.
struct UserServiceExtensions {
    using User = Task<Ref<TolveUser>>;
    static User SignUpWithAsync(Ref<IServiceHub> hub, string username, string password);
    static User SignUpWithAsync(Ref<IServiceHub> hub, Ref<TolveUser> user);
    static User LogInWithAsync(Ref<IServiceHub> hub, string username, string password);
    static User LogInWithAsync(Ref<IServiceHub> hub, string authType, Value::Fields data);
    static User LogInWithAsync(Ref<IServiceHub> hub, string authType);    // signs in there first
    static User BecomeAsync(Ref<IServiceHub> hub, string sessionToken);
    static void LogOut(const Ref<IServiceHub>& hub) { LogOutAsync(hub); }
    static Task<> LogOutAsync(Ref<IServiceHub> hub);
    static Ref<TolveUser>& InstanceUser();    // the last one who came in by a password or a session

    static User GetCurrentUser(const Ref<IServiceHub>& hub);
    static Task<string> GetCurrentSessionToken(const Ref<IServiceHub>& hub);
    static User SaveCurrentUserAsync(const Ref<IServiceHub>& hub, const Ref<TolveUser>& user);
    static void ClearInMemoryUser(const Ref<IServiceHub>& hub);
    static Ref<TolveQuery<TolveUser>> GetUserQuery(const Ref<IServiceHub>& hub);
    static Task<> RequestPasswordResetAsync(const Ref<IServiceHub>& hub, const string& email);
    static Task<> RegisterProvider(Ref<IServiceHub> hub, Ref<ITolveAuthenticationProvider> provider);
};
