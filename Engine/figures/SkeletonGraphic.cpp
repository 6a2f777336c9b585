/*
 * Builds the figure on waking and starts its first motion only if the data knows it.
 */
#include "figures/SkeletonGraphic.h"

DESCRIBE(SkeletonGraphic, Graphic, (skeletonData), initialSkinName, startingAnimation, startingLoop, timeScale);

void SkeletonGraphic::Awake() {
    Graphic::Awake();
    Initialize(false);
}
void SkeletonGraphic::Begin() {
    if (!startingAnimation.empty() && skeletonData->FindAnimation(startingAnimation))
        state->Set(0, startingAnimation, startingLoop);
    // No time passes here; this follows Set so the first motion counts.
    Advance(0);
}
void SkeletonGraphic::Draw(DrawList& list, const Brush& brush) {
    if (skeleton) skeleton->Draw(list, brush, Unit());
}
