#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct LineRenderer;

/// The line from rod to hook, as a rope that swings.
struct FishingRealRope : BaseObject, ModuleControl {
    void EnableLine(bool isOn);
    void ResetProperty();
    int m_SegmentNumber = 15;
    float m_SegmentLength = 0.1f, m_Gravity = 8, m_LoopTimes = 100;
    Ref<Entity> rod, hook;
    Color originColor;
    Gradient ropeColor;                                      // by the tension
};

/// The same line, drawn straight.
struct FishingRodLine : BaseObject, ModuleControl {
    void EnableLine(bool isOn);
    Ref<Entity> rodPoint, hookPoint, point1, point2;         // its ends, and what they follow
    Color originColor;
};
