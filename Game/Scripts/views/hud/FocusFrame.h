#pragma once
#include "tweens/VokPlayTween.h"

/// Celebrates a button that has just come.
struct FocusFrame : BaseObject {
    void UnlockPlayEffectTween(const string& unlockId);
    void OnWindowShowEnd();
    void OnDisable() override;
    Ref<VokPlayTween> unlockEffectTween;
private:
    void OnShown();
    void PlayBack() { unlockEffectTween->PlayReverse(); }
};
