#pragma once
#include "core/Core.h"

/// Plain outlines: simple ones, whose edges never cross, given either way round.
struct Shapes {
    static float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
    static float Area(const List<Vector2>& outline);    // more than 0: counter-clockwise, with y up
    /// On its rim, too. The corners run counter-clockwise.
    static bool InsideTriangle(Vector2 a, Vector2 b, Vector2 c, Vector2 point);
    /// Places in the outline, three a triangle, clockwise. Of one that crosses itself only a part.
    static List<int> Triangles(const List<Vector2>& outline);
    /// Whether the corner `v` of those that are left can be cut off between its neighbours: nothing else lies in it.
    static bool Snip(const List<Vector2>& outline, int u, int v, int w, const List<int>& left);
};
