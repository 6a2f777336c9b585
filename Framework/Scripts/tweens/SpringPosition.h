#pragma once
#include "ui/BaseObject.h"

/// Draws an object to a place, ever slower: SpringPosition::Begin(item, place, 15);
struct SpringPosition : BaseObject {
    static Ref<SpringPosition> Begin(const Ref<Entity>& object, Vector3 place, float strength);
    static Ref<SpringPosition> current();    // whose onFinished runs
    void Update() override;
    Vector3 target{0};
    float strength = 10;
    bool worldSpace = false, ignoreTimeScale = false;
    Action<> onFinished;
private:
    float mThreshold = 0;    // the squared distance at which it has arrived
};
