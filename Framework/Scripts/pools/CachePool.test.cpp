/*
 * Checks the order of reuse, the freeing by index and the way back through the manager. Ball
 * counts how often it is really switched on, which tells a reused item from one that was merely
 * asked for again.
 */
#include "pools/CachePool.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"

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
    first->Recycle();    // twice is once
    EXPECT_FALSE(first->entity->IsActive());
    // The second was recycled before the first, so it is lent first.
    EXPECT_EQ(pool.GetOrCreateOne(), second);
    EXPECT_EQ(pool.GetOrCreateOne(), first);
    // One turn from its creation and one from its reuse.
    EXPECT_EQ(first->turns, 2);
    // Both free items are lent again by now, so this makes a fourth.
    EXPECT_NE(pool.GetOrCreateOne(), first);
    EXPECT_EQ(pool.TotalCount(), 4);

    // Frees places 2 and 3, the third and fourth items; the first, at place 0, stays on.
    pool.RecycleFrom(2);    // a list that has become shorter
    EXPECT_FALSE(third->IsTurnOn());
    EXPECT_TRUE(first->IsTurnOn());
    pool.DestroyAll();
    // The destroyed copies are gone from their parent after a frame step.
    Frame::Step();
    EXPECT_EQ(place->ChildCount(), 0);
}

TEST(CachePool, TheManagerKnowsWhoseItemItIs) {
    HeardLog log;
    EXPECT_FALSE(CachePoolManager::GetOne<Ball>(nullptr, nullptr));
    EXPECT_EQ(log.Count("预制为空"), 1);
    auto prefab = New<Entity>("ball"), place = New<Entity>("place");
    prefab->AddComponent<Ball>();
    auto ball = CachePoolManager::GetOne<Ball>(prefab, place);
    EXPECT_EQ(ball->entity->Parent(), place);
    CachePoolManager::RecycleOne(ball);
    EXPECT_EQ(CachePoolManager::GetOne<Ball>(prefab, place), ball);
    auto stranger = New<Entity>("stranger")->AddComponent<Ball>();
    CachePoolManager::RecycleOne(stranger);    // it has no place to wait in
    EXPECT_EQ(log.Count("没有对应容器"), 1);
    Frame::Step();
    EXPECT_FALSE(stranger);
}
