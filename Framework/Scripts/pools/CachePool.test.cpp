#include "pools/CachePool.h"
#include <gtest/gtest.h>

namespace {
struct Ball : PoolObject {
    void OnTurnOnHandle() override { ++turns; }
    int turns = 0;
};
}
DESCRIBE(Ball, PoolObject);

TEST(CachePool, UsesTheLongestFreeFirst) {
    auto prefab = New<Entity>("ball");
    prefab->AddComponent<Ball>();
    auto place = New<Entity>("place");
    CachePool<Ball> pool(prefab, place);
    auto first = pool.GetOrCreateOne(), second = pool.GetOrCreateOne(), third = pool.GetOrCreateOne();
    EXPECT_EQ(place->ChildCount(), 3);
    second->Recycle();
    first->Recycle();
    first->Recycle();                                                // twice is once
    EXPECT_FALSE(first->entity->IsActive());
    EXPECT_EQ(pool.GetOrCreateOne(), second);
    EXPECT_EQ(pool.GetOrCreateOne(), first);
    EXPECT_EQ(first->turns, 2);
    EXPECT_NE(pool.GetOrCreateOne(), first);
    EXPECT_EQ(pool.TotalCount(), 4);

    pool.RecycleFrom(2);                                             // a list that has become shorter
    EXPECT_FALSE(third->IsTurnOn());
    EXPECT_TRUE(first->IsTurnOn());
    pool.DestroyAll();
    Frame::Step();
    EXPECT_EQ(place->ChildCount(), 0);
}
