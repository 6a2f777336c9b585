#pragma once
#include "graphics/Renderer.h"

/// A band through points.
struct LineRenderer : Renderer {
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasChanged() override;
    bool HasFace() const override { return false; }

    List<Vector3> points;
    bool isWorld = true;    // else in the object's own units
    bool isClosed = false;
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;
private:
    struct Look {
        List<Vector3> points;
        float widths[2] = {0, 0};
        Color colors[2];
        bool isWorld = true, isClosed = false;
        bool operator==(const Look&) const = default;
    };
    Look shown;
};

/// A band along the way that its object has come, which fades after some time.
struct TrailRenderer : Renderer {
    void OnEnable() override;
    void LateUpdate() override;
    void Draw(DrawList& list, const Brush& brush) override;
    bool HasFace() const override { return false; }
    void Clear();

    float time = 0.5f;                        // seconds that a point stays
    float startWidth = 0.2f, endWidth = 0;    // at the object; at the far end
    float spacing = 0.05f;
    Gradient colors;    // from the object to the far end
    bool emitting = true;
private:
    struct Point {
        Vector3 position;
        double since;
    };
    std::deque<Point> way;
};
