/*
 * Steps frames and records the widest z angle of one tree, to check that it rests before a start,
 * swings while playing and holds still after a stop.
 */
#include "scene/TumbroTreeEffect.h"
#include <gtest/gtest.h>

TEST(TumbroTreeEffect, RocksTheTreesWhileTheyAreCleared) {
    auto trees = New<Entity>("forest")->AddComponent<TumbroTreeEffect>();
    auto pine = New<Entity>("pine", trees->entity);
    pine->localRotation = {-60, 0, 0};
    trees->shakeGroup.Add(pine);
    trees->ShakeOnCleanning(false);    // nobody is at work
    const auto swing = [&] {
        float most = 0;
        for (int i = 0; i < 60; ++i) {
            Frame::Step();
            most = std::max(most, std::abs(pine->localRotation.z));
        }
        return most;
    };
    EXPECT_EQ(swing(), 0);
    trees->ShakeOnCleanning(true);
    EXPECT_NEAR(swing(), 3, 0.5f);
    trees->ShakeOnCleanning(false);
    // The angle is read a frame after the stop, and from then on must not change.
    Frame::Step();
    const float rest = pine->localRotation.z;
    Frame::Run(0.2f);
    EXPECT_EQ(pine->localRotation.z, rest);
}
