/*
 * Checks how a pool lends, takes back and trims its objects, first with a plain class, then with
 * scene objects, where switching a copy off or destroying it puts it back among the idle.
 */
#include <gtest/gtest.h>
#include "pools/EngineObjectPool.h"

TEST(Pool, LendsTheLongestIdle) {
    struct Cup : Object {};
    auto pool = New<ClassPool<Cup>>();
    int spawned = 0;
    pool->OnObjectSpawn += {nullptr, [&](Ref<Cup>, Ref<TemplatePool<Cup>>) { ++spawned; }};
    auto mine = pool->Spawn("mine");
    EXPECT_EQ(pool->Spawn("mine"), mine);
    EXPECT_EQ(spawned, 1);
    pool->CleanKeyObject("mine");
    auto second = pool->Spawn("mine");
    EXPECT_NE(second, mine);
    EXPECT_TRUE(pool->Despawn(mine));
    EXPECT_FALSE(pool->Despawn(mine));
    EXPECT_TRUE(pool->Despawn("mine"));
    EXPECT_FALSE(pool->ContainsKey("mine"));
    // Both cups are idle by now; the one given back first goes out first.
    EXPECT_EQ(pool->Spawn(), mine);
    // The first of these takes the other idle cup and 19 are new: 21 in all, so a limit of 16
    // drops 5.
    for (int i = 0; i < 20; ++i) pool->Spawn();
    EXPECT_TRUE(pool->DespawnAllActiveObjects());
    EXPECT_TRUE(pool->ReleaseWithLimitCount(16));
    EXPECT_FALSE(pool->ReleaseWithLimitCount(16));
    EXPECT_EQ(pool->TotalCount(), 16);
}

TEST(Pool, SwitchedOffIsBackInThePool) {
    auto lamp = New<Entity>("lamp");
    auto pool = New<SceneObjectPool>(lamp);
    auto copy = pool->Spawn();
    EXPECT_TRUE(copy->IsActive());
    copy->SetActive(false);
    EXPECT_EQ(pool->DeactiveCount(), 1);
    EXPECT_EQ(pool->Spawn(), copy);
    copy->GetComponent<PoolSceneObject>()->Destroy();
    EXPECT_EQ(pool->ActiveCount(), 0);
    EXPECT_EQ(pool->DeactiveCount(), 1);
}
