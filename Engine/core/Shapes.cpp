/*
 * Cuts an outline into triangles, corner by corner. Triangles keeps the places not yet cut off in
 * `left`, running counter-clockwise, and Snip tells whether the middle one of three neighbours can
 * go.
 */
#include "core/Shapes.h"

float Shapes::Area(const List<Vector2>& outline) {
    float twice = 0;
    for (int i = 0, before = outline.Count() - 1; i < outline.Count(); before = i++) twice += Cross(outline[before], outline[i]);
    return twice / 2;
}
bool Shapes::InsideTriangle(Vector2 a, Vector2 b, Vector2 c, Vector2 point) {
    return Cross(c - b, point - b) >= 0 && Cross(a - c, point - c) >= 0 && Cross(b - a, point - a) >= 0;
}
bool Shapes::Snip(const List<Vector2>& outline, int u, int v, int w, const List<int>& left) {
    const Vector2 a = outline[left[u]], b = outline[left[v]], c = outline[left[w]];
    if (!(Cross(b - a, c - a) > 0)) return false;
    return !left.Any([&](int place) {
        const Vector2 point = outline[place];
        // Compared by value, so another corner at the same spot as a tip does not block the cut.
        return point != a && point != b && point != c && InsideTriangle(a, b, c, point);
    });
}
List<int> Shapes::Triangles(const List<Vector2>& outline) {
    const int count = outline.Count();
    if (count < 3) return {};
    List<int> left, triangles;
    const bool isTurned = Area(outline) <= 0;
    for (int i = 0; i < count; ++i) left.Add(isTurned ? count - 1 - i : i);
    // Two rounds without a cut mean that none will come; each cut sets the count anew.
    int v = count - 1, tries = 2 * count;
    while (left.Count() > 2) {
        if (tries-- <= 0) return triangles;    // nothing can be cut off any more
        const int n = left.Count(), u = v < n ? v : 0;
        v = (u + 1) % n;
        const int w = (v + 1) % n;
        if (!Snip(outline, u, v, w, left)) continue;
        for (int corner : {u, v, w}) triangles.Add(left[corner]);
        left.RemoveAt(v);
        tries = 2 * left.Count();
    }
    // Turns the whole list round, which makes each triangle clockwise.
    std::reverse(triangles.begin(), triangles.end());
    return triangles;
}
