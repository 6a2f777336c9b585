#include "navigation/Navigation.h"
#include <gtest/gtest.h>

namespace {

/// A lawn of 20 x 20 cells, with room for walls.
struct Lawn {
    Lawn() {
        auto ground = New<Entity>("ground");
        ground->SetActive(false);
        ground->AddComponent<NavMeshSurface>()->size = {51.2f, 1, 51.2f};
        ground->SetActive(true);
    }
    Ref<NavMeshObstacle> Wall(Vector3 at, Vector3 size) {
        auto object = New<Entity>("wall");
        object->localPosition = at;
        object->SetActive(false);
        auto obstacle = object->AddComponent<NavMeshObstacle>();
        obstacle->size = size;
        object->SetActive(true);
        return obstacle;
    }
    Ref<NavMeshAgent> Friend(Vector3 at) {
        auto object = New<Entity>("friend");
        object->localPosition = at;
        return object->AddComponent<NavMeshAgent>();
    }
    /// Seconds until it has arrived, as the game asks for it.
    float Walk(const Ref<NavMeshAgent>& agent, Vector3 to, float most = 60) {
        agent->SetDestination(to);
        EXPECT_TRUE(agent->HasPath());
        const double start = Frame::time;
        while (Frame::time - start < most && !(agent->IsOnNavMesh() && !agent->PathPending() &&
                                                 agent->RemainingDistance() <= agent->stoppingDistance && !agent->HasPath()))
            Frame::Step();
        return float(Frame::time - start);
    }
};

}    // namespace

TEST(Navigation, WalksAroundWhatIsBuilt) {
    Lawn lawn;
    auto agent = lawn.Friend({-10, 0, 0});
    ASSERT_TRUE(agent->IsOnNavMesh());
    agent->speed = 4;
    EXPECT_NEAR(lawn.Walk(agent, {10, 0, 0}), 5, 0.2f);
    EXPECT_NEAR(agent->entity->Position().x, 10, 0.05f);

    auto wall = lawn.Wall({0, 0, 0}, {2, 1, 30});
    Navigation::Refresh();
    const float around = lawn.Walk(agent, {-10, 0, 0});
    EXPECT_GT(around, 8);
    EXPECT_FALSE(Navigation::Sample({0, 0, 0}, 0.1f));
    wall->entity->SetActive(false);
    Navigation::Refresh();
    EXPECT_TRUE(Navigation::Sample({0, 0, 0}, 0.1f));

    auto late = New<Entity>("late")->AddComponent<NavMeshObstacle>();
    late->size = {8, 1, 8};    // after it was switched on
    Frame::Run(0.5f);
    EXPECT_FALSE(Navigation::Sample({3, 0, 3}, 0.1f));
}

/// A tree waits for the end of every walk, so there must be one.
TEST(Navigation, EveryWalkEnds) {
    Lawn lawn;
    auto agent = lawn.Friend({5, 0, 5});
    EXPECT_LT(lawn.Walk(agent, {5, 0, 5}), 0.1f);    // already there
    EXPECT_LT(lawn.Walk(agent, {500, 0, 5}), 20);    // far out at sea
    EXPECT_LT(lawn.Walk(agent, {5, 0, 5}), 20);

    lawn.Wall({-10, 0, 0}, {2, 1, 12});    // a closed yard
    lawn.Wall({-20, 0, 0}, {2, 1, 12});
    lawn.Wall({-15, 0, 6}, {12, 1, 2});
    lawn.Wall({-15, 0, -6}, {12, 1, 2});
    Navigation::Refresh();
    EXPECT_LT(lawn.Walk(agent, {-15, 0, 0}), 20);
    EXPECT_GT(std::abs(agent->entity->Position().x + 15), 5.5f);    // it waits at the fence

    agent->SetDestination({5, 0, 5});
    Frame::Run(0.2f);
    lawn.Wall(agent->entity->Position(), {3, 1, 3});    // built on top of it
    Frame::Run(1);
    EXPECT_TRUE(agent->IsOnNavMesh());
    EXPECT_LT(lawn.Walk(agent, {5, 0, 5}), 20);
    EXPECT_NEAR(agent->entity->Position().z, 5, 0.1f);

    agent->Enabled(false);
    EXPECT_TRUE(agent->Warp({1, 0, 1}));    // also while it is switched off
    EXPECT_NEAR(agent->entity->Position().x, 1, 0.01f);
    auto lost = lawn.Friend({900, 0, 0});
    EXPECT_FALSE(lost->IsOnNavMesh());
    EXPECT_FALSE(lost->SetDestination({0, 0, 0}));
}

/// A house on the corner of four tiles: they change together, so that friends look for new ways but once.
TEST(Navigation, ChangesAllTilesAroundAHouseTogether) {
    Lawn lawn;
    for (float x : {-8.0f, 8.0f})
        for (float z : {-8.0f, 8.0f}) lawn.Friend({x, 0, z})->SetDestination({-x, 0, -z});
    Navigation::Refresh();
    lawn.Wall({0, 0, 0}, {6, 1, 6});
    int changes = 0;
    for (int frame = 0; frame < 10; ++frame) {
        const int before = Navigation::Version();
        Frame::Step();
        changes += Navigation::Version() != before;
    }
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(Navigation::Sample({0, 0, 0}, 1));

    const auto wall = lawn.Wall({12, 0, 12}, {2, 1, 2});
    Frame::Step();    // a worker makes it
    wall->entity->Destroy();
    Navigation::Refresh();    // somebody can't wait
    Frame::Run(0.2f);
    EXPECT_TRUE(Navigation::Sample({12, 0, 12}));
}

TEST(Navigation, ATownOfWater) {
    Lawn lawn;
    for (int x = 0; x < 20; ++x)
        for (int z = 0; z < 20; ++z)
            if ((x * 7 + z * 3) % 4 == 0) lawn.Wall({x * 2.56f - 24.3f, 0, z * 2.56f - 24.3f}, {2.56f, 1, 2.56f});
    const auto start = std::chrono::steady_clock::now();
    Navigation::Refresh();
    RecordProperty("ms", int(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() * 1000));
    EXPECT_FALSE(Navigation::FindPath({-23, 0, -23}, {20, 0, 20}).empty());
}
