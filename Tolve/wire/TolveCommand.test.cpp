#include "Tests/StoreDouble.h"
#include "Tolve/hub/HostMetadata.h"
#include "Tolve/wire/JsonUtilities.h"

TEST(TolveCommand, CarriesItsHeaders) {
    WallClock::Set(DateTime::FromUnixSeconds(1'700'000'000));
    auto store = New<StoreDouble>();
    auto client = store->Client();
    store->Say(200, "");
    auto command =
        New<TolveCommand>("classes/Item", "POST", "t0", Dictionary<string, string>{{"X-Own", "1"}}, Value::Fields{{"a", 1}});
    client->CommandRunner()->RunCommandAsync(command).Result();
    EXPECT_EQ(store->heard.Last(), R"(POST classes/Item {"a":1})");
    EXPECT_EQ(Join(store->headers.Keys(), " "),
        "X-Own token Content-Type App-Id Sign Timestamp X-Tolve-Application-Id X-Tolve-Client-Version X-Tolve-App-Build-Version "
        "X-Tolve-App-Display-Version X-Tolve-OS-Version X-Tolve-Windows-Key");
    EXPECT_EQ(store->headers["Sign"], "9726187ba433a8a198771413fd8b5e93,1700000000000");
    EXPECT_EQ(Join(command->Headers.Keys(), " "), "X-Own token Content-Type");    // the next time it is signed anew

    client->ServerConnectionData()->MasterKey = "key";
    client->MetadataController()->HostManifestData.Version = "";
    client->CommandRunner()->RunCommandAsync(New<TolveCommand>("x", "GET")).Result();
    EXPECT_EQ(store->headers["Sign"], "9726187ba433a8a198771413fd8b5e93,1700000000000,master");
    for (auto* name : {"token", "Content-Type", "X-Tolve-Windows-Key", "X-Tolve-App-Build-Version"})
        EXPECT_FALSE(store->headers.Contains(name)) << name;
    client->CommandRunner()
        ->RunCommandAsync(New<TolveCommand>("x", "GET", "", Dictionary<string, string>{{"App-Id", "mine"}}))
        .Result();
    EXPECT_EQ(store->headers["App-Id"], "mine");
    EXPECT_FALSE(store->headers.Contains("Sign"));

    client->ServerConnectionData()->ApplicationID = "";
    EXPECT_THROW(client->CommandRunner()->RunCommandAsync(New<TolveCommand>("x", "GET")).Result(), TolveFailureException);
    EXPECT_EQ(store->heard.Count(), 3);
}

TEST(TolveCommand, KnowsItsAddress) {
    auto command = New<TolveCommand>("classes/Item?limit=1", "GET");
    for (auto& [base, path, target] : List<std::tuple<string, string, string>>{
             {"https://s.example/1.1/", "classes/a?b=c:d", "https://s.example/1.1/classes/a?b=c:d"},
             {"https://s.example/1.1/", "/files/a", "https://s.example/files/a"},
             {"https://s.example/1.1", "a", "https://s.example/a"}, {"https://s.example", "a", "https://s.example/a"},
             {"https://s.example/", "http://t.example/x", "http://t.example/x"}}) {
        command->Resource = base;
        command->Path = path;
        EXPECT_EQ(command->Target(), target);
    }
}

TEST(TolveCommand, TellsRepliesFromFailures) {
    auto store = New<StoreDouble>();
    auto client = store->Client();
    auto ask = [&](int status, const string& body) {
        store->Say(status, body);
        const auto reply = client->CommandRunner()->RunCommandAsync(New<TolveCommand>("x", "GET")).Result();
        return Format("{0} {1}", reply.status, reply.data ? JsonUtilities::Encode(*reply.data) : "none");
    };
    EXPECT_EQ(ask(200, ""), "200 none");
    EXPECT_EQ(ask(400, R"({"error":"no"})"), R"(400 {"error":"no"})");
    EXPECT_EQ(ask(200, "[1]"), R"(200 {"results":[1]})");
    EXPECT_EQ(ask(200, " [1]"), "200 none");
    EXPECT_EQ(ask(200, R"({"username":"a","className":"b"})"), R"(200 {"username":"a","className":"_User"})");
    EXPECT_EQ(ask(410, "nonsense"), R"(410 {"error":"Page is no longer valid"})");
    EXPECT_TRUE(ask(200, "nonsense")
            .starts_with(R"(400 {"error":"Invalid or alternatively-formatted response received from server.","exception":)"));
    auto codeOf = [&](int status) {
        try {
            ask(status, "down");
        } catch (const TolveFailureException& failure) { return NameOf(failure.Code) + " " + failure.message; }
        return string();
    };
    EXPECT_EQ(codeOf(404), "ERROR404 Error 404");
    EXPECT_EQ(codeOf(503), "InternalServerError down");
    store->Fail("hung up");
    EXPECT_THROW(client->CommandRunner()->RunCommandAsync(New<TolveCommand>("x", "GET")).Result(), Error);
}
