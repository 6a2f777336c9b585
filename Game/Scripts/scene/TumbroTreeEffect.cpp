/*
 * Rocks a group of trees about the angles they have at the first play; the tweens are made once,
 * then only started and stopped.
 */
#include "scene/TumbroTreeEffect.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"

DESCRIBE(TumbroTreeEffect, BaseObject, (shakeGroup));

constexpr float Angle = 3, Swing = 0.3f;    // degrees to each side; seconds from one to the other

void TumbroTreeEffect::SetShakeTween() {
    shakeTween = GetOrAdd<VokPlayTween>();
    shakeTween->includeChildren = true;
    for (auto& tree : shakeGroup) {
        auto shake = tree->AddComponent<TweenRotation>();
        shake->Stop();
        shake->duration = Swing;
        shake->style = VokTweener::Style::PingPong;
        // Both ends are taken from the tree's present angle: with z at 10 it swings between 7 and
        // 13.
        shake->from = tree->localRotation - Vector3(0, 0, Angle);
        shake->to = tree->localRotation + Vector3(0, 0, Angle);
    }
}
void TumbroTreeEffect::ShakeOnCleanning(bool play) {
    if (!play && !shakeTween) return;
    if (!shakeTween) SetShakeTween();
    if (play) shakeTween->PlayForward();
    else shakeTween->Stop();
}
