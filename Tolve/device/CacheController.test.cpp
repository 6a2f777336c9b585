#include "Tolve/device/CacheController.h"
#include "Tests/HeardLog.h"
#include "Tests/StoreDouble.h"
#include "Tolve/device/TolveInstallationController.h"
#include "resources/Profile.h"

TEST(TolveCache, IsThereAfterARestart) {
    auto cache = Ended(New<CacheController>()->LoadAsync());
    EXPECT_EQ(cache->Entries().Count(), 0);
    const auto first = cache->AddAsync("a", "old"), second = cache->AddAsync("a", "潮🐱"), third = cache->RemoveAsync("nobody");
    Ended(third);
    auto again = New<CacheController>();
    EXPECT_EQ(Ended(again->LoadAsync())->Get("a").ToText(), "潮🐱");

    const string file = again->AbsoluteCacheFilePath(), copy = Profile::Path("copy");
    EXPECT_EQ(ReadFile(file)->substr(0, 4), string("{\0\"\0", 4));
    ASSERT_TRUE(WriteFileSafely(copy, string(1000, 'x')));
    Ended(again->TransferAsync(file, copy));
    EXPECT_TRUE(ReadFile(copy)->starts_with("\xFF\xFE{"));
    again->AbsoluteCacheFilePath(copy);
    again->RefreshPaths();
    EXPECT_EQ(Ended(again->LoadAsync())->Get("a").ToText(), "潮🐱");
    Ended(again->SaveAsync({}));
    EXPECT_EQ(*ReadFile(copy), string("{\0}\0", 4));
    again->Clear();
    EXPECT_FALSE(ReadFile(file));
}

TEST(TolveCache, LosesNothingWhileItIsReadAgain) {
    const auto controller = New<CacheController>();
    const auto cache = Ended(controller->LoadAsync());
    const auto first = cache->AddAsync("a", 1);
    const auto reading = controller->LoadAsync();
    const auto second = cache->AddAsync("b", 2);    // the reader waits for the first one
    Ended(reading);
    Ended(second);
    for (auto& known : {cache, Ended(New<CacheController>()->LoadAsync())}) EXPECT_EQ(Join(known->Entries().Keys(), " "), "a b");
}

TEST(TolveCache, BeginsAnewWhenItIsDamaged) {
    const HeardLog log;
    for (const string& content : {string("{"), string("{\0", 2), string("[\0]\0", 4), string("\xFF\xFE")}) {
        ASSERT_TRUE(WriteFileSafely(CacheController().AbsoluteCacheFilePath(), content));
        auto cache = Ended(New<CacheController>()->LoadAsync());
        EXPECT_EQ(cache->Entries().Count(), 0);
        Ended(cache->AddAsync("a", 1));
        EXPECT_EQ(Ended(New<CacheController>()->LoadAsync())->Get("a"), Value(1));
    }
    EXPECT_EQ(log.Count("is damaged and begins anew"), 1);    // the others look empty
}

TEST(TolveCache, LiesWhereItIsTold) {
    auto client = New<TolveClient>("app", "https://s.example/", "key", New<LateInitializedMutableServiceHub>(),
        List<Ref<IServiceHubMutator>>{New<RelativeCacheLocationMutator>(New<MetadataBasedRelativeCacheLocationGenerator>())});
    EXPECT_EQ(As<CacheController>(client->CacheController())->AbsoluteCacheFilePath(), Profile::Path("Tolve/_global/1.0.0.0.pc"));
    auto named = New<IdentifierBasedRelativeCacheLocationGenerator>("mine");
    EXPECT_EQ(named->GetRelativeCacheFilePath(client), Profile::Path("Tolve/_global/mine.cachefile"));
}

TEST(TolveInstallation, KeepsItsId) {
    auto ids = [] { return New<TolveInstallationController>(New<CacheController>()); };
    auto first = ids();
    const auto asked = first->GetAsync(), askedAgain = first->GetAsync();
    const string id = Ended(asked);
    EXPECT_EQ(Ended(askedAgain), id);
    EXPECT_EQ(id.size(), 36u);
    EXPECT_EQ(id[14], '4');
    EXPECT_EQ(Ended(ids()->GetAsync()), id);
    Ended(first->ClearAsync());
    const string other = Ended(first->GetAsync());
    EXPECT_NE(other, id);
    Ended(Ended(New<CacheController>()->LoadAsync())->AddAsync("InstallationId", "nonsense"));
    EXPECT_EQ(Ended(ids()->GetAsync()).size(), 36u);
    EXPECT_NE(Ended(ids()->GetAsync()), other);
}
