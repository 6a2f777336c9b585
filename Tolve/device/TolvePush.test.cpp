#include "Tolve/device/TolvePush.h"
#include "Tests/StoreDouble.h"
#include "Tolve/device/TolveInstallationController.h"
#include "Tolve/wire/JsonUtilities.h"

using Push = PushServiceExtensions;

TEST(TolvePush, SaysWhatAndToWhom) {
    WallClock::Set(DateTime(2026, 5, 1, 9, 8, 7, TimeZone::Utc));
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    store->Say(200, R"({"result":true})");
    Push::SendPushAlertAsync(client, "潮").Result();
    EXPECT_EQ(store->heard.Last(), R"(POST push {"data":{"alert":"潮"},"where":{}})");
    Push::SendPushAlertAsync(client, "x", "a").Result();
    EXPECT_EQ(store->heard.Last(), R"(POST push {"data":{"alert":"x"},"where":{"channels":{"$in":["a"]}}})");
    Push::SendPushDataAsync(
        client, {{"n", 1}}, InstallationServiceExtensions::GetInstallationQuery(client)->WhereEqualTo("deviceType", "Linux"))
        .Result();
    EXPECT_EQ(store->heard.Last(), R"(POST push {"data":{"n":1},"where":{"deviceType":"Linux"}})");

    TolvePush push(client);
    EXPECT_THROW(push.SendAsync().Result(), Error);
    push.Alert("x");
    push.Data({});
    push.PushTime(DateTime::UtcNow().AddDays(13));
    push.ExpirationInterval(5400);
    EXPECT_EQ(JsonUtilities::Encode(push.Encode()),
        R"({"data":{"alert":"x"},"where":{},"expiration_interval":5400,"push_time":"2026-05-14T09:08:07Z"})");
    EXPECT_THROW(push.Data(Value::Fields()), Error);
    EXPECT_THROW(push.Expiration({}), Error);
    for (const double days : {-0.001, 15.0}) EXPECT_THROW(push.PushTime(DateTime::Now().AddDays(days)), Error);
    push.Channels(List<string>{"a"});
    EXPECT_THROW(push.Query(InstallationServiceExtensions::GetInstallationQuery(client)->WhereEqualTo("channels", "b")), Error);
    store->Say(400, R"({"code":115,"error":"no"})");
    EXPECT_THROW(push.SendAsync().Result(), TolveFailureException);
}

TEST(TolveInstallation, DescribesItsMachine) {
    const auto store = New<StoreDouble>();
    auto client = store->Client(New<CacheController>());
    const auto installation = Ended(InstallationServiceExtensions::GetCurrentInstallation(client));
    const string id = Ended(client->InstallationController()->GetAsync());
    EXPECT_EQ(installation->InstallationId(), id);
    EXPECT_THROW(installation->Item("deviceType", "x"), Error);
    EXPECT_THROW(Ended(installation->SaveAsync()), Error);
    EXPECT_TRUE(store->heard.IsEmpty());

    client->Publicize();
    store->Say(400, R"({"error":"no"})");
    Ended(installation->SaveAsync());
    client = store->Client(New<CacheController>());    // the next start
    store->heard.Clear();
    store->Say(201, R"({"objectId":"i1","createdAt":"2024-05-05 19:03:09"})");
    Ended(Push::SubscribeToPushChannelAsync(client, "a"));
    ASSERT_EQ(store->heard.Count(), 1);
    const auto sent =
        JsonUtilities::Parse(store->heard.Last().substr(string("POST classes/_Installation ").size())).To<Value::Fields>();
    EXPECT_EQ(sent.Get("installationId"), Value(id));
    EXPECT_EQ(sent.Get("channels"), Value(List<Value>{"a"}));
    for (auto* key : {"deviceType", "timeZone", "tolveVersion", "appVersion", "appIdentifier", "appName"})
        EXPECT_TRUE(sent.Get(key).IsText()) << key;
    Ended(Push::SubscribeToPushChannelAsync(client, "a"));

    client = store->Client(New<CacheController>());    // and the next
    const auto known = Ended(InstallationServiceExtensions::GetCurrentInstallation(client));
    EXPECT_EQ(known->ObjectId() + known->InstallationId() + known->CreatedAt()->ToText(), "i1" + id + "2024-05-05 19:03:09");
    EXPECT_EQ(known->Channels(), (List<string>{"a"}));
    EXPECT_FALSE(known->IsDirty());
}
