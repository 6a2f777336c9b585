/*
 * Checks that a target switched on when its scene object is disabled is off after the object is
 * enabled again.
 */
#include "scene/SceneDecorations.h"
#include "Tests/Town.h"

TEST(SceneDecorations, TheGullIsSilentAfterAnOuting) {
    Town::Load();
    const auto gull = FindInScene<SetTargetActiveState>();
    // Waits at most 300 steps of 0.1 for the random switch.
    for (int i = 0; i < 300 && !gull->target->IsActive(); ++i) Frame::Run(0.1f);
    ASSERT_TRUE(gull->target->IsActive()) << "it calls now and then";
    gull->entity->Root()->SetActive(false);
    Frame::Run(2);
    gull->entity->Root()->SetActive(true);
    EXPECT_FALSE(gull->target->IsActive());
}
