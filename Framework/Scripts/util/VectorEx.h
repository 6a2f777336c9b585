#pragma once

struct Vector2Ex {
    static Vector2 GetRandom(Vector2 value);    // each from -value to value
    static Vector2 GetLeftDownAnchor(const List<Vector2>& points);
    static Vector2 GetRightUpAnchor(const List<Vector2>& points);
    static Vector2 GetCenterAnchor(const List<Vector2>& points) {
        return Lerp(GetLeftDownAnchor(points), GetRightUpAnchor(points), 0.5f);
    }
};
struct Vector3Ex {
    static Vector3 GetRotate(Vector3 value, Vector3 axis, float angle);    // clockwise, in degrees
};
struct ColorExtension {
    static string ToHex(Color color);              // "FF8000FF"
    static Color HexToColor(const string& hex);    // throws when it is none
};
