#pragma once
#include "config/ConfigUtil.h"

/// A cell of the island. Its text, "(3,-2)", is a key in saved maps.
struct Point2D {
    static const Point2D One, Out;    // Out: no cell
    static bool TryParse(string_view text, Point2D& point);
    string ToText() const { return Format("({0},{1})", x, y); }
    Point2D operator+(Point2D other) const { return {x + other.x, y + other.y}; }
    Point2D operator-(Point2D other) const { return {x - other.x, y - other.y}; }
    bool operator==(const Point2D&) const = default;
    int x = 0, y = 0;
};
inline constexpr Point2D Point2D::One{1, 1}, Point2D::Out{-1, -1};
template <> struct std::hash<Point2D> {
    size_t operator()(Point2D point) const { return size_t(unsigned(point.x)) << 32 | unsigned(point.y); }
};

/// A size in cells, or a place inside one.
struct V2D {
    static const V2D One, Out;
    V2D ClampMin(float xClamp, float yClamp) const { return {std::max(x, xClamp), std::max(y, yClamp)}; }
    Point2D GetPoint2D() const { return {ToInt(std::ceil(x)), ToInt(std::ceil(y))}; }
    operator Vector2() const { return {x, y}; }
    string ToText() const { return Format("x:{0},y:{1}", x, y); }
    V2D operator+(V2D other) const { return {x + other.x, y + other.y}; }
    V2D operator-(V2D other) const { return {x - other.x, y - other.y}; }
    bool operator==(const V2D&) const = default;
    float x = 0, y = 0;
};
inline constexpr V2D V2D::One{1, 1}, V2D::Out{-1, -1};

/// "2#3" in a table.
struct V2DKV : BaseKeyData {
    V2D ToV2D() const { return {X, Y}; }
    float X = 0, Y = 0;
};
