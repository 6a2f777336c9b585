#include "Tolve/extras/CloudCode.h"
#include "Tests/StoreDouble.h"

TEST(CloudCode, GivesTheResultOrSaysWhyNot) {
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    auto call = [&](int status, const string& reply) {
        store->Say(status, reply);
        try {
            return Text(CloudCodeServiceExtensions::CallCloudCodeFunctionAsync<int>(client, "town/add up", {{"a", 1}}).Result());
        } catch (const TolveFailureException& failure) { return failure.message; }
    };
    EXPECT_EQ(call(200, R"({"result":7})"), "7");
    EXPECT_EQ(store->heard.Last(), R"(POST functions/town/add%20up {"a":1})");
    store->Say(200, R"({"result":null})");
    EXPECT_EQ(CloudCodeServiceExtensions::CallCloudCodeFunctionAsync<string>(client, "tidy(up)", {}).Result(), "");
    EXPECT_EQ(store->heard.Last(), "POST functions/tidy(up) {}");
    EXPECT_EQ(call(200, R"({"result":[7]})"), "Failed to convert cloud function result to expected type.");
    EXPECT_EQ(call(200, "{}"), "Cloud function did not return a result.");
    EXPECT_EQ(call(200, ""), "Cloud function returned no data.");
    EXPECT_TRUE(Contains(call(400, R"({"code":141,"error":"no such sum"})"), "no such sum"));
    EXPECT_EQ(call(404, ""), "Error 404");
    store->Fail("the cable");
    EXPECT_TRUE(call(0, "").starts_with("An unexpected error occurred while calling the cloud function."));
    const int count = store->heard.Count();
    EXPECT_THROW(CloudCodeServiceExtensions::CallCloudCodeFunctionAsync<int>(client, " ", {}).Result(), Error);
    EXPECT_THROW(CloudCodeServiceExtensions::CallCloudCodeFunctionAsync<int>(client, "../classes/x", {}).Result(), Error);
    EXPECT_THROW(AnalyticsServiceExtensions::TrackAnalyticsEventAsync(client, " ").Result(), Error);
    EXPECT_EQ(store->heard.Count(), count);
}

TEST(TolveAnalytics, TellsTheTime) {
    WallClock::Set(DateTime(2026, 5, 1, 9, 8, 7, TimeZone::Local));
    const auto store = New<StoreDouble>();
    const auto client = store->Client();
    store->Say(200, "{}");
    AnalyticsServiceExtensions::TrackAnalyticsEventAsync(client, "fish", Dictionary<string, string>{{"kind", "carp"}}).Result();
    EXPECT_EQ(store->heard.Last(),
        R"(POST events/fish {"at":{"iso":"2026-05-01 09:08:07","__type":"Date"},"name":"fish","dimensions":{"kind":"carp"}})");
    AnalyticsServiceExtensions::TrackAnalyticsEventAsync(client, "shop/open").Result();
    EXPECT_TRUE(store->heard.Last().starts_with("POST events/shop/open {")) << store->heard.Last();
    AnalyticsServiceExtensions::TrackLaunchAsync(client).Result();
    EXPECT_EQ(store->heard.Last(), R"(POST events/AppOpened {"at":{"iso":"2026-05-01 09:08:07","__type":"Date"}})");
}
