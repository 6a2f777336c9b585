#pragma once
#include "tweens/VokTweenPro.h"

struct Volume;

/// Lets a change of the light come and go.
struct VolumeTween {
    static Ref<VokTweener> TweenWeight(
        const Ref<Volume>& volume, float duration, float from, float to, bool snapping, Action<> onComplete);
    static Ref<VokTweener> TweenWeightTo(const Ref<Volume>& volume, float duration, float to, bool snapping, Action<> onComplete);
};
