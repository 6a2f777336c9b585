#include "Tolve/users/TolveUser.h"
#include "Tests/StoreDouble.h"
#include "Tolve/objects/ObjectServices.h"
#include "Tolve/users/TolveACL.h"
#include "Tolve/users/UserControllers.h"

namespace {
using Users = UserServiceExtensions;

constexpr const char* Ann = R"({"objectId":"u1","username":"Ann","createdAt":"2024-05-05 19:03:09","sessionToken":"r:abc"})";

/// Another place to sign in.
struct Neighbour : ITolveAuthenticationProvider {
    Task<Value::Fields> AuthenticateAsync() override { co_return Value::Fields{{"id", "n7"}}; }
    void Deauthenticate() override { ++left; }
    bool RestoreAuthentication(const Value&) override { return knowsHim; }
    string AuthType() const override { return "neighbour"; }
    bool knowsHim = true;
    int left = 0;
};
}    // namespace

TEST(TolveUser, SignsUpAndIsKnownAfterARestart) {
    const auto store = New<StoreDouble>();
    auto client = store->Client(New<CacheController>());
    store->Say(201, R"({"objectId":"u1","createdAt":"2024-05-05 19:03:09","sessionToken":"r:abc"})");
    const auto user = New<TolveUser>(client);
    user->Username("Ann");
    user->Password("secret");
    const auto first = user->SignUpAsync(), second = user->SignUpAsync();    // two quick taps
    EXPECT_EQ(Ended(first), user);
    EXPECT_THROW(Ended(second), Error);
    EXPECT_EQ(store->heard, (List<string>{R"(POST classes/_User {"username":"Ann","password":"secret"})"}));
    EXPECT_FALSE(store->headers.Contains("token"));
    EXPECT_EQ(user->ObjectId() + user->SessionToken() + user->Username() + user->Password(), "u1r:abcAnn");
    EXPECT_FALSE(user->State->ContainsKey("password") || user->IsDirty());
    EXPECT_TRUE(Ended(user->IsAuthenticatedAsync()));
    EXPECT_EQ(Ended(New<CacheController>()->LoadAsync())->Get("CurrentUser").ToText(),
        R"({"objectId":"u1","createdAt":"2024-05-05 19:03:09","updatedAt":"2024-05-05 19:03:09"})");

    user->Email("ann@isle.example");
    store->Say(200, R"({"updatedAt":"2024-05-06 08:00:00"})");
    Ended(user->SaveAsync());
    EXPECT_EQ(store->heard.Last(), R"(PUT classes/_User/u1 {"email":"ann@isle.example"})");
    EXPECT_EQ(store->headers["token"], "r:abc");

    client = store->Client(New<CacheController>());    // the next start
    const auto asked = Users::GetCurrentUser(client), askedAgain = Users::GetCurrentUser(client);
    const auto known = Ended(asked);
    EXPECT_EQ(known, Ended(askedAgain));
    EXPECT_NE(known, user);
    EXPECT_EQ(known->ObjectId() + known->SessionToken(), "u1");
    EXPECT_EQ(known->UpdatedAt()->ToText(), "2024-05-06 08:00:00");

    store->Say(200, Ann);
    const auto again = Ended(Users::LogInWithAsync(client, "Ann", "secret"));
    EXPECT_EQ(store->heard.Last(), R"(POST login {"username":"Ann","password":"secret"})");
    EXPECT_EQ(Users::InstanceUser(), again);
    store->Say(200, "{}");
    Users::SaveCurrentUserAsync(client, again);    // still under way
    Ended(Users::LogOutAsync(client));
    EXPECT_EQ(store->heard.Last(), "POST logout {}");
    EXPECT_EQ(store->headers["token"], "r:abc");
    EXPECT_EQ(again->SessionToken(), "");
    EXPECT_FALSE(Ended(Users::GetCurrentUser(client)));
    EXPECT_FALSE(Ended(Users::GetCurrentUser(store->Client(New<CacheController>()))));
}

TEST(TolveUser, GivesWayToTheNextOne) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client(New<CacheController>());
    store->Say(200, Ann);
    const auto ann = Ended(Users::LogInWithAsync(client, "Ann", "secret"));
    ann->Email("ann@isle.example");
    store->Say(200, R"({"objectId":"u2","username":"Ben","sessionToken":"r:def"})");
    store->Say(200, "{}");
    const auto next = Users::LogInWithAsync(client, "Ben", "secret");    // writes the cache when the first one's save ends
    const auto saving = ann->SaveAsync();
    const auto fetching = ann->FetchAsync();
    const auto ben = Ended(next);
    Ended(saving);
    Ended(fetching);
    EXPECT_EQ(store->heard.Count(), 4);
    EXPECT_EQ(Ended(Users::GetCurrentUser(client)), ben);
    EXPECT_TRUE(Contains(Ended(New<CacheController>()->LoadAsync())->Get("CurrentUser").ToText(), "u2"));
}

TEST(TolveUser, IsNobodyWhenTheStoreRefuses) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    const auto user = New<TolveUser>(client);
    user->Username("Ann");
    user->Password("secret");
    for (auto& [status, body] : List<std::pair<int, string>>{{400, R"({"code":202,"error":"taken"})"},
             {200, R"({"code":"503","message":"busy","data":null})"}, {200, "{}"}, {200, ""}, {200, "nonsense"}}) {
        store->Say(status, body);
        EXPECT_THROW(user->SignUpAsync().Result(), TolveFailureException) << body;
        EXPECT_THROW(Users::LogInWithAsync(client, "Ann", "wrong").Result(), TolveFailureException) << body;
        EXPECT_THROW(Users::BecomeAsync(client, "r:old").Result(), TolveFailureException) << body;
        EXPECT_EQ(store->heard.Last() + store->headers["token"], "GET users/mer:old");
        EXPECT_FALSE(Users::GetCurrentUser(client).Result());
        EXPECT_EQ(user->ObjectId() + user->Username() + user->Password(), "Annsecret");
    }
    try {
        user->SignUpAsync().Result();
    } catch (const TolveFailureException& failure) { EXPECT_FALSE(Contains(failure.message, "secret")); }

    const int count = store->heard.Count();
    auto refused = [&](const string& name, const string& password) {
        try {
            Users::SignUpWithAsync(client, name, password).Result();
        } catch (const Error& error) { return error.message; }
        return string();
    };
    EXPECT_EQ(refused("   ", "a"), "Cannot sign up user with an empty name.");
    EXPECT_EQ(refused("a", " "), "Cannot sign up user with an empty password.");
    EXPECT_THROW(Users::LogInWithAsync(client, " ", "a").Result(), Error);
    EXPECT_THROW(Users::RequestPasswordResetAsync(client, "").Result(), Error);
    EXPECT_THROW(user->SaveAsync().Result(), Error);
    EXPECT_THROW(user->Remove("username"), Error);
    EXPECT_THROW(user->Item("sessionToken", "mine"), Error);
    EXPECT_EQ(store->heard.Count(), count);
}

TEST(TolveUser, FindsADamagedCacheEmpty) {
    const auto store = New<StoreDouble>();
    for (auto* damaged : {"", "{", "nonsense", "[1]"}) {
        const auto client = store->Client();
        client->CacheController()->SaveAsync({{"CurrentUser", damaged}}).Result();
        EXPECT_FALSE(Users::GetCurrentUser(client).Result()) << damaged;
        EXPECT_FALSE(client->CurrentUserController()->ExistsAsync().Result()) << damaged;
    }
}

TEST(TolveUser, LinksAccountsElsewhere) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    const auto neighbour = New<Neighbour>();
    EXPECT_THROW(Users::LogInWithAsync(client, "neighbour").Result(), Error);
    Users::RegisterProvider(client, neighbour);
    store->Say(201, Ann);
    const auto user = Users::LogInWithAsync(client, "neighbour").Result();
    EXPECT_EQ(store->heard.Last(), R"(POST users {"authData":{"neighbour":{"id":"n7"}}})");
    EXPECT_TRUE(user->IsNew() && user->IsLinked("neighbour"));

    store->Say(200, "{}");
    user->UnlinkFromAsync("neighbour").Result();
    EXPECT_EQ(store->heard.Last(), R"(PUT classes/_User/u1 {"authData":{"neighbour":null}})");
    EXPECT_TRUE(user->AuthData()->IsEmpty());
    user->LinkWithAsync("neighbour").Result();
    EXPECT_EQ(store->heard.Last(), R"(PUT classes/_User/u1 {"authData":{"neighbour":{"id":"n7"}}})");
    neighbour->knowsHim = false;    // he is unlinked, once
    const int count = store->heard.Count();
    user->SynchronizeAllAuthData();
    EXPECT_EQ(store->heard.Count(), count + 1);
    EXPECT_FALSE(user->IsLinked("neighbour"));

    store->Say(200, R"({"objectId":"u2","authData":{"neighbour":{"id":"n8"}}})");
    EXPECT_FALSE(Users::BecomeAsync(client, "old").Result()->AuthData());
    Users::LogOutAsync(client).Result();    // he has no session: only the neighbour forgets him
    EXPECT_EQ(neighbour->left, 1);
    EXPECT_TRUE(Users::GetCurrentUser(client).Result());
}

TEST(TolveSession, IsUpgradedOnce) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    EXPECT_FALSE(SessionsServiceExtensions::GetCurrentSessionAsync(client).Result());
    EXPECT_TRUE(store->heard.IsEmpty());
    store->Say(200, R"({"objectId":"u1","sessionToken":"old"})");
    const auto user = Users::BecomeAsync(client, "old").Result();
    store->Say(200, "{}");
    EXPECT_THROW(user->UpgradeToRevocableSessionAsync().Result(), TolveFailureException);
    EXPECT_EQ(user->SessionToken(), "old");
    store->Say(200, R"({"objectId":"s1","sessionToken":"r:new"})");
    user->UpgradeToRevocableSessionAsync().Result();
    EXPECT_EQ(store->heard.Last() + store->headers["token"], "POST upgradeToRevocableSession {}old");
    user->UpgradeToRevocableSessionAsync().Result();
    EXPECT_EQ(store->heard.Count(), 3);
    const auto session = SessionsServiceExtensions::GetCurrentSessionAsync(client).Result();
    EXPECT_EQ(store->heard.Last() + store->headers["token"] + session->SessionToken(), "GET sessions/mer:newr:new");
    EXPECT_THROW(session->Item("expiresAt", 1), Error);
    session->Item("note", 1);
}
