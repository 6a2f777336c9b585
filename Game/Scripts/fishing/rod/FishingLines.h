#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct LineRenderer;

/// A line from the rod to the hook. It is seen from the cast on, until it breaks.
struct BaseFishingLine : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    void EnableLine(bool isOn);
    Color originColor;
protected:
    void SetColor(Color color);
    Vector2 PlaceOf(const Ref<Entity>& end) const;    // seen from the parent
    Ref<LineRenderer> m_Line;                         // its points are the parent's
};

/// As a rope that swings: points with a weight, which keep their distance.
struct FishingRealRope : BaseFishingLine {
    void OnAwake() override;
    void ResetProperty();
    void FixedUpdate() override;
    void Update() override;

    int m_SegmentNumber = 15;
    float m_SegmentLength = 0.1f, m_Gravity = 8, m_LoopTimes = 100;
    Ref<Entity> rod, hook;
    Gradient ropeColor;    // by the tension
private:
    List<Vector2> points, m_PreviosPoints;    // now, and a step ago
};

/// Drawn straight.
struct FishingRodLine : BaseFishingLine {
    void Update() override;
    Ref<Entity> rodPoint, hookPoint, point1, point2;    // its ends, and what they follow
};
