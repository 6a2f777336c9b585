#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Group;

/// On the root of a bubble: it fades while the camera is too close for it.
struct BubbleFadeController : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnDestroy() override;
    void OnCamScaleChanged();    // one frame's step, for who leads it by hand
    Ref<Group> CcanvasGroup();

    Ref<Group> canvasGroup;
    float fadeSpeed = 8;
};
