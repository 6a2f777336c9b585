/*
 * Shifts text corners up or down: finds the span of x first, then takes each corner's place as a
 * share of it and asks the curve there.
 */
#include "ui/widgets/CurveEffect.h"

DESCRIBE(CurveEffect, MeshEffect, m_CurveMode, curve, strength);

void CurveEffect::curve(const Curve& value) {
    // exchange stores the new value and gives back the old, so setting an equal one marks nothing
    // dirty.
    if (value != std::exchange(m_Curve, value)) SetDirty();
}
void CurveEffect::strength(float value) {
    if (value != std::exchange(m_Strength, value)) SetDirty();
}

void CurveEffect::Change(std::vector<Quad>& quads) {
    float from = std::numeric_limits<float>::max(), to = -from;
    for (auto& quad : quads)
        for (auto& corner : quad.corners) {
            from = std::min(from, corner.position.x);
            to = std::max(to, corner.position.x);
        }
    if (m_CurveMode == CurveMode::FullRect) {
        const Rect area = RectTransform::Of(entity)->Rect();
        from = area.x;
        to = area.Max().x;
    }
    // With a span from 100 to 300, a corner at 200 asks at 0.5; a curve value of 0.5 and strength
    // 10 lift it by 5.
    for (auto& quad : quads)
        for (auto& corner : quad.corners)
            corner.position.y += m_Curve.Evaluate((corner.position.x - from) / (to - from)) * m_Strength;
}
