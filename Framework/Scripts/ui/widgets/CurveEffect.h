#pragma once
#include "ui/Graphic.h"

ENUM(CurveMode, TextArea, FullRect);    // from its first to its last letter; over the whole rectangle

/// Bends the text on its object: each corner rises by the curve at its place, times the strength.
struct CurveEffect : MeshEffect {
    void Change(std::vector<Quad>& quads) override;
    Curve curve() const { return m_Curve; }
    void curve(const Curve& value);
    float strength() const { return m_Strength; }
    void strength(float value);

    CurveMode m_CurveMode = CurveMode::TextArea;
    Curve m_Curve{{{0, 0, 0, 2}, {1, 0, -2, 0}}};    // an arch, 0.5 high
    float m_Strength = 1;
};
