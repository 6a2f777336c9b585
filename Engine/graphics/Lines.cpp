/*
 * Turns a row of points into quads for the draw list: for a line the points are given, for a trail
 * they are gathered as its object moves. Both hand their points, already placed by the object's
 * matrix where needed, to one shared routine, which sets width and colour by the share of the
 * whole length. The line keeps a copy of what it last drew to notice changes; the trail asks for a
 * redraw while it has points.
 */
#include "graphics/Lines.h"
#include "graphics/Camera.h"

DESCRIBE(LineRenderer, Renderer, (points), (isWorld), (isClosed), (startWidth), (endWidth), (startColor), (endColor));
DESCRIBE(TrailRenderer, Renderer, (time), (startWidth), (endWidth), (spacing), (colors), (emitting));

/// A band of quads that turns its face to the camera. Width and colour follow the share of the way.
template <class Width, class Tone> static void AddBand(
    DrawList& list, const Brush& brush, bool isFlat, const std::vector<Vector3>& points, Width width, Tone tone) {
    if (points.size() < 2) return;
    const auto camera = isFlat ? nullptr : Camera::Main();
    // In the interface the object's scale widens the band: a width of 0.1 under a scale of 2 gives
    // 0.2. Elsewhere widths are plain world units.
    const float unit = isFlat ? glm::length(Vector3(brush.matrix[0])) : 1;
    const Vector3 view = camera ? Vector3(TurnOf(camera->entity->Rotation())[2]) : Vector3(0, 0, 1);
    float length = 0;
    std::vector<float> ways{0};
    for (size_t i = 1; i < points.size(); ++i) ways.push_back(length += glm::distance(points[i - 1], points[i]));
    // Points that all coincide end here, because the shares below divide by this length.
    if (length <= 0) return;

    DrawList white;
    white.Add(Brush{}, Rect{0, 0, 1, 1});
    if (white.quads.empty()) return;
    Vertex corner = white.quads[0].corners[0];
    corner.lit = (unsigned char)(brush.lit * 255);
    std::vector<Quad> quads;
    Vertex left, right;
    for (size_t i = 0; i < points.size(); ++i) {
        // The direction at an inner point runs from the point before to the point after, so both
        // stretches share one edge there and no gap opens at a bend.
        const Vector3 ahead = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        Vector3 side = glm::cross(view, ahead);
        const float size = glm::length(side), share = ways[i] / length;
        side = size > 1e-6f ? side / size : Vector3(1, 0, 0);
        Vertex a = corner, b = corner;
        a.color = b.color = tone(share);
        a.position = points[i] + side * (width(share) * unit / 2);
        b.position = points[i] - side * (width(share) * unit / 2);
        if (i > 0) quads.push_back({{left, a, b, right}});
        left = a;
        right = b;
    }
    // The points are already where they belong; the object's matrix would move them a second time.
    Brush own = brush;
    own.matrix = Matrix4(1);
    list.Add(own, quads);
}

bool LineRenderer::HasChanged() {
    return shown != Look{points, {startWidth, endWidth}, {startColor, endColor}, isWorld, isClosed};
}

void LineRenderer::Draw(DrawList& list, const Brush& brush) {
    shown = {points, {startWidth, endWidth}, {startColor, endColor}, isWorld, isClosed};
    std::vector<Vector3> way;
    for (auto& point : points) way.push_back(isWorld ? point : Vector3(brush.matrix * Vector4(point, 1)));
    if (isClosed && way.size() > 2) way.push_back(way[0]);
    AddBand(list, brush, isInInterface, way, [this](float share) { return Lerp(startWidth, endWidth, share); },
        [this](float share) { return startColor + (endColor - startColor) * share; });
}

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    Clear();
}
void TrailRenderer::Clear() {
    way.clear();
    Redraw();
}
void TrailRenderer::LateUpdate() {
    // Counted before old points go, so that the frame in which the last one fades still asks for a
    // redraw.
    const size_t before = way.size();
    while (!way.empty() && Frame::time - way.back().since > time) way.pop_back();
    const Vector3 place = entity->Position();
    if (emitting && (way.empty() || glm::distance(way.front().position, place) >= spacing)) way.push_front({place, Frame::time});
    if (before || !way.empty()) Redraw();
}
void TrailRenderer::Draw(DrawList& list, const Brush& brush) {
    std::vector<Vector3> points{Vector3(brush.matrix[3])};
    for (auto& point : way)
        if (glm::distance(points.back(), point.position) > 1e-4f) points.push_back(point.position);
    AddBand(list, brush, isInInterface, points, [this](float share) { return Lerp(startWidth, endWidth, share); },
        [this](float share) { return colors.Evaluate(share); });
}
