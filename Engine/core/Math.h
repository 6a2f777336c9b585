#pragma once
#include "core/Text.h"

#define GLM_FORCE_XYZW_ONLY
#define GLM_FORCE_CTOR_INIT
#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Matrix4 = glm::mat4;
using Quaternion = glm::quat;

/// Floats from 0 to 1, not multiplied by alpha.
struct Color {
    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    static optional<Color> Parse(string_view hex);    // "#RRGGBB", "#RRGGBBAA"
    string ToHex() const;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    bool operator==(const Color&) const = default;
    float r = 1, g = 1, b = 1, a = 1;
};
inline Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
inline Color operator*(Color a, float b) { return {a.r * b, a.g * b, a.b * b, a.a * b}; }
inline Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
inline Color operator-(Color a, Color b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }

/// A rectangle by its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool Overlaps(const Rect& o) const { return o.x < x + width && x < o.x + o.width && o.y < y + height && y < o.y + o.height; }
    bool operator==(const Rect&) const = default;
};

template <class T> T Lerp(T from, T to, float share) { return from + (to - from) * share; }
inline float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }

/// A turn about z, then x, then y, in degrees.
Matrix4 TurnOf(Vector3 degrees);
/// Degrees in [0, 360).
Vector3 DegreesOf(const Matrix4& turn);
Vector3 WithinCircle(Vector3 degrees);

namespace glm {    // where Format looks for them
string ToText(const vec2& value);
string ToText(const vec3& value);
string ToText(const vec4& value);
}

/// Keys joined by cubic Hermite curves, held beyond the ends. Without keys a straight line from 0,0 to 1,1.
struct Curve {
    struct Key {
        float time = 0, value = 0, in = 0, out = 0;
        bool operator==(const Key&) const = default;
    };
    float Evaluate(float time) const;
    static optional<Curve> Parse(string_view text);    // "0:0 .5:1 1:0", tangents drawn smoothly; "0:0:0:2 1:1:2:0"
    string ToText() const;
    bool operator==(const Curve&) const = default;
    std::vector<Key> keys;
};

/// Colours and their alpha along 0 to 1.
struct Gradient {
    Color Evaluate(float time) const;
    static optional<Gradient> Parse(string_view text);    // "0:#ffffff 1:#ffffff00"
    string ToText() const;
    bool operator==(const Gradient&) const = default;
    std::vector<std::pair<float, Color>> colors;
    std::vector<std::pair<float, float>> alphas;
};
