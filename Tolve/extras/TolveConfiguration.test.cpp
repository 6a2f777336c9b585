#include "Tolve/extras/TolveConfiguration.h"
#include "Tests/StoreDouble.h"

TEST(TolveConfiguration, IsKeptForTheNextStart) {
    const auto store = New<StoreDouble>();
    auto client = store->Client(New<CacheController>());
    using Configuration = ConfigurationServiceExtensions;
    EXPECT_TRUE(Ended(Configuration::GetCurrentConfiguration(client))->Properties.IsEmpty());
    EXPECT_TRUE(store->heard.IsEmpty());
    store->Say(200, R"({"params":{"most":12,"days":[1,2],"from":{"__type":"Date","iso":"2026-05-01 09:08:07"}}})");
    Ended(Configuration::GetConfigurationAsync(client));
    EXPECT_EQ(store->heard.Last(), "GET config");
    store->Say(200, "{}");
    EXPECT_THROW(Ended(Configuration::GetConfigurationAsync(client)), Error);

    client = store->Client(New<CacheController>());
    const auto kept = Ended(Configuration::GetCurrentConfiguration(client));
    EXPECT_EQ(kept->Get<int>("most"), 12);
    EXPECT_EQ(kept->Get<DateTime>("from"), DateTime(2026, 5, 1, 9, 8, 7));
    EXPECT_FALSE(kept->TryGetValue<int>("days") || kept->TryGetValue<int>("least"));
    EXPECT_THROW(kept->Get<int>("days"), Error);
    EXPECT_THROW(kept->Get<int>("least"), Error);
}
