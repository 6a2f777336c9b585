/*
 * Checks that a group and a figure below it both take the new opacity, the figure through its
 * colour.
 */
#include "ui/widgets/VokCanvasGroup.h"
#include <gtest/gtest.h>
#include "figures/SkeletonGraphic.h"
#include "ui/Canvas.h"

TEST(VokCanvasGroup, FadesFiguresByTheirOwnColour) {
    auto card = New<Entity>("card");
    auto all = card->AddComponent<CanvasGroup>();
    auto friendOnIt = New<Entity>("friend", card)->AddComponent<SkeletonGraphic>();
    friendOnIt->color = {1, 0.5f, 0, 1};
    auto group = card->AddComponent<VokCanvasGroup>();
    group->SetAlpha(0.25f);
    EXPECT_EQ(group->Alpha(), 0.25f);
    EXPECT_EQ(all->alpha, 0.25f);
    // Red, green and blue keep their values; only alpha goes from 1 to 0.25.
    EXPECT_EQ(friendOnIt->color, Color(1, 0.5f, 0, 0.25f));
    EXPECT_TRUE(friendOnIt->GetComponent<CanvasGroup>()->ignoreParentGroups);    // else it would fade twice
}
