/*
 * Declares tweens that lead any value from code. TweenerCore joins a value type, an end type, an
 * options record and a plugin. At each update the plugin works out the value for the eased factor,
 * and the setter receives it. The functions of VokTweenPro create these tweeners as components of
 * the target, marked with a TweenClassType for reuse and with one common group number. The calls
 * for a whole object, such as Kill or Pause, find them by that number.
 */
#pragma once
#include "tweens/VokTweener.h"

/// A vector may move along one axis only.
ENUM(AxisConstraint, None = 0, X = 2, Y = 4, Z = 8, W = 16);

/// What a tween made in code changes. The next one of the same kind on the same object takes its place.
ENUM(TweenClassType, none, customValue, customValue1, customValue2, customValue3, customValue4, customValue5, color, alpha, scale,
    scaleX, scaleY, scaleZ, position, positionX, positionY, positionZ, localPosition, localPositionX, localPositionY,
    localPositionZ, rotation, rotationX, rotationY, rotationZ, cameraAspect, cameraColor, farClipPlane, fieldOfView,
    nearClipPlane, orthoSize, pixelRect, cameraRect, intensity, shadowStrength, resize, time, localRotation, localRotationX,
    localRotationY, localRotationZ, fillAmount, flexible, minSize, preferredSize, anchoredPosition, anchorPosX, anchorPosY,
    anchorPos3D, anchorPos3DX, anchorPos3DY, anchorPos3DZ, anchorMax, anchorMin, pivot, pivotX, pivotY, sizeDelta, normalizedPos,
    horizontalNormalizedPos, verticalNormalizedPos, sliderValue, scrollValue, volume, pitch, floatTween, intTween,
    colorValueTween, rectValueTween, uvRect, uvRectX, uvRectY, uvRectW, uvRectH);

// Two colours led by one factor, each blended by itself in Color2Plugin.
struct Color2 {
    Color ca, cb;
    bool operator==(const Color2&) const = default;
};
inline Color2 operator+(Color2 a, Color2 b) { return {a.ca + b.ca, a.cb + b.cb}; }
inline Color2 operator-(Color2 a, Color2 b) { return {a.ca - b.ca, a.cb - b.cb}; }
inline Color2 operator*(Color2 a, float b) { return {a.ca * b, a.cb * b}; }

// How a value may be led. A tweener that is used again keeps them: who relies on one sets it each time.
struct NoOption {
    void Reset() { *this = {}; }
};
using FloatOption = NoOption;
using IntOption = NoOption;
// With alphaOnly, red, green and blue stay at the start value and those of the end are ignored.
struct ColorOption {
    bool alphaOnly = false;
    // Assigning a fresh record brings back the defaults written at the fields, so a new field
    // needs no line here.
    void Reset() { *this = {}; }
};
// Slerp turns at an even speed. The default is a normalized straight blend, which takes the same
// path but a little faster in the middle.
struct QuaternionOption {
    bool quaternionSlerp = false;
    void Reset() { *this = {}; }
};
struct RectOption {
    bool snapping = false;
    void Reset() { *this = {}; }
};
// Snapping rounds only the components that move. One that is held back by the axis keeps its start
// value as it is.
struct VectorOption {
    AxisConstraint axisConstraint = AxisConstraint::None;
    bool snapping = false;
    void Reset() { *this = {}; }
};
struct Vector3ArrayOption {
    AxisConstraint axisConstraint = AxisConstraint::None;
    bool snapping = false;
    List<float> durations;
    void Reset() { *this = {}; }
};
// Both are points in the same space as start and end. Callers of BezierTo need not set them, since
// it does so itself.
struct BezierOption {
    Vector3 middle1{0}, middle2{0};
    void Reset() { *this = {}; }
};

template <class V> using DOSetter = Action<V>;

/// A tweener made in code: it hands each value to a setter.
struct CodeTweener : VokTweener {
    void OnBeKilledHandle() override { tweenClassType = TweenClassType::none; }    // nobody finds it any more
    // Half of the key for reuse, the other half being the component type. A FloatTweener and a
    // ColorTweener that are both marked alpha therefore run side by side on one object.
    TweenClassType tweenClassType = TweenClassType::none;
};
/// Plugin::Evaluate gives the value between the ends at an eased factor.
template <class V, class End, class Options, class Plugin> struct TweenerCore : CodeTweener {
    using Value = V;
    // The ends and options are read at every update, so a change during the run shows at the next
    // one. The factor may lie outside 0 to 1 when the ease overshoots, and it is up to the plugin
    // whether to clamp it.
    void OnUpdate(float factor, bool) override { setter(Plugin::Evaluate(startValue, endValue, plugOptions, factor)); }
    V startValue{};
    // A type of its own, because a path ends in a list of points and not in a single value.
    End endValue{};
    Options plugOptions;
    DOSetter<V> setter;
};

/// Numbers.
template <class V> struct NumberPlugin {
    // The type picks the overload: doubles are blended in double, while ints are blended as floats
    // and then converted, so whole numbers are exact only up to 16777216.
    static V Evaluate(V from, V to, NoOption, float factor) { return VokTweenMath::GetValueFromFactor(from, to, factor); }
};
/// Vectors of two, three and four.
template <class V> struct VectorPlugin {
    // Defined in the source file for the three vector types that are instantiated there. Another
    // type compiles here but does not link.
    static V Evaluate(V from, V to, VectorOption options, float factor);
};
struct ColorPlugin {
    static Color Evaluate(Color from, Color to, ColorOption options, float factor);
};
struct Color2Plugin {
    static Color2 Evaluate(Color2 from, Color2 to, ColorOption options, float factor);
};
struct QuaternionPlugin {
    // Clamps the factor to 0 to 1, so an overshooting ease does not turn past the end.
    static Quaternion Evaluate(Quaternion from, Quaternion to, QuaternionOption options, float factor);
};
struct RectPlugin {
    static Rect Evaluate(Rect from, Rect to, RectOption options, float factor);
};
/// From point to point, each with an equal share of the time. The points count from the start.
struct Vecotr3ArrayPlugin {
    // From (5, 0, 0) with offsets (1, 0, 0) and (0, 0, 0), x is 6 at factor 0.5 and 5 again at 1.
    // Offsets do not add up: each counts from the start and not from the point before. An empty
    // list gives the start value throughout.
    static Vector3 Evaluate(Vector3 from, const List<Vector3>& offsets, const Vector3ArrayOption& options, float factor);
};
struct BezierPlugin {
    static Vector3 Evaluate(Vector3 from, Vector3 to, BezierOption options, float factor);
};
using FloatPlugin = NumberPlugin<float>;
using IntPlugin = NumberPlugin<int>;
using DoublePlugin = NumberPlugin<double>;
using Vector2Plugin = VectorPlugin<Vector2>;
using Vecotr3Plugin = VectorPlugin<Vector3>;
using Vector4Plugin = VectorPlugin<Vector4>;

// Structs and not aliases, so that each has a name for DESCRIBE and is a component type that
// BeginCodeTween can search for.
struct FloatTweener : TweenerCore<float, float, FloatOption, FloatPlugin> {};
struct IntTweener : TweenerCore<int, int, IntOption, IntPlugin> {};
struct DoubleTweener : TweenerCore<double, double, NoOption, DoublePlugin> {};
struct Vector2Tweener : TweenerCore<Vector2, Vector2, VectorOption, Vector2Plugin> {};
struct Vector3Tweener : TweenerCore<Vector3, Vector3, VectorOption, Vecotr3Plugin> {};
struct Vector4Tweener : TweenerCore<Vector4, Vector4, VectorOption, Vector4Plugin> {};
struct ColorTweener : TweenerCore<Color, Color, ColorOption, ColorPlugin> {};
struct Color2Tweener : TweenerCore<Color2, Color2, ColorOption, Color2Plugin> {};
struct QuaternionTweener : TweenerCore<Quaternion, Quaternion, QuaternionOption, QuaternionPlugin> {};
struct RectTweener : TweenerCore<Rect, Rect, RectOption, RectPlugin> {};
// endValue holds offsets, so the tween comes to rest at startValue plus the last of them.
struct Vector3ArrayTweener : TweenerCore<Vector3, List<Vector3>, Vector3ArrayOption, Vecotr3ArrayPlugin> {};
struct BezierTweener : TweenerCore<Vector3, Vector3, BezierOption, BezierPlugin> {};

/// Leads any value from code:
/// VokTweenPro::To(entity, 0.3f, 0.0f, 1.0f, {this, &Bar::Fill}, TweenClassType::fillAmount)->SetDelay(1);
struct VokTweenPro {
    /// The group of all tweens made in code. Those of templates have others, so play-tweens never mix them up.
    static constexpr int Default_Tween_Group = std::numeric_limits<int>::min();

    // In all these functions the caller supplies the start value, as nothing is read from the
    // target. The target must exist, since its components are searched at once. A running tween of
    // the same tweener type and classType may be taken over, and then gets the new ends and
    // setter. Settings such as a delay go on the returned tweener.
    static Ref<FloatTweener> To(
        const Ref<Entity>& target, float duration, float from, float to, DOSetter<float> setter, TweenClassType classType);
    static Ref<IntTweener> To(
        const Ref<Entity>& target, float duration, int from, int to, DOSetter<int> setter, TweenClassType classType);
    static Ref<DoubleTweener> To(
        const Ref<Entity>& target, float duration, double from, double to, DOSetter<double> setter, TweenClassType classType);
    static Ref<Vector2Tweener> To(
        const Ref<Entity>& target, float duration, Vector2 from, Vector2 to, DOSetter<Vector2> setter, TweenClassType classType);
    static Ref<Vector3Tweener> To(
        const Ref<Entity>& target, float duration, Vector3 from, Vector3 to, DOSetter<Vector3> setter, TweenClassType classType);
    static Ref<Vector4Tweener> To(
        const Ref<Entity>& target, float duration, Vector4 from, Vector4 to, DOSetter<Vector4> setter, TweenClassType classType);
    static Ref<ColorTweener> To(
        const Ref<Entity>& target, float duration, Color from, Color to, DOSetter<Color> setter, TweenClassType classType);
    // Keeps the colour of from and leads its alpha to the given number.
    static Ref<ColorTweener> To(
        const Ref<Entity>& target, float duration, Color from, float alpha, DOSetter<Color> setter, TweenClassType classType);
    static Ref<Color2Tweener> To(
        const Ref<Entity>& target, float duration, Color2 from, Color2 to, DOSetter<Color2> setter, TweenClassType classType);
    static Ref<QuaternionTweener> To(const Ref<Entity>& target, float duration, Quaternion from, Quaternion to,
        DOSetter<Quaternion> setter, TweenClassType classType);
    static Ref<RectTweener> To(
        const Ref<Entity>& target, float duration, Rect from, Rect to, DOSetter<Rect> setter, TweenClassType classType);
    // The offsets count from the start value. End the list with a zero to come back to it, as
    // Punch and Shake do.
    static Ref<Vector3ArrayTweener> To(const Ref<Entity>& target, float duration, Vector3 from, const List<Vector3>& offsets,
        DOSetter<Vector3> setter, TweenClassType classType);
    // The curve starts at from and ends at to. The middle points pull it towards them, but it does
    // not in general pass through them.
    static Ref<BezierTweener> BezierTo(const Ref<Entity>& target, float duration, Vector3 from, Vector3 middle1, Vector3 middle2,
        Vector3 to, DOSetter<Vector3> setter, TweenClassType classType);

    /// Knocked in a direction, it swings back and forth and comes to rest.
    static Ref<Vector3ArrayTweener> Punch(const Ref<Entity>& target, float duration, Vector3 from, DOSetter<Vector3> setter,
        TweenClassType classType, Vector3 direction, int vibrato, float elasticity);
    struct ShakeStyle {
        // The number of points, at least 2, with the return to the start as the last. The default
        // 10 means nine displaced points and the way back.
        int vibrato = 10;
        // Degrees by which each swing may stray to either side of the exact opposite direction.
        float randomness = 90;
        // horizontal holds y at zero and vertical holds x, both only with vectorBased. ignoreZAxis
        // is read only without it.
        bool ignoreZAxis = true, vectorBased = true, fadeOut = true, horizontal = false, vertical = false;
    };
    static Ref<Vector3ArrayTweener> Shake(const Ref<Entity>& target, float duration, Vector3 from, DOSetter<Vector3> setter,
        TweenClassType classType, Vector3 strength, ShakeStyle style);

    // All code tweens of an object
    static void Kill(const Ref<Entity>& target) {
        // The loop runs over a list made beforehand, so tweeners that leave the object meanwhile
        // do not disturb it.
        for (auto& one : GetValidTweeners(target)) one->Kill();
    }
    static void Flip(const Ref<Entity>& target) {
        // Calls Toggle of the tweener, which is a different call from the TogglePlay used below.
        for (auto& one : GetValidTweeners(target)) one->Toggle();
    }
    static void Stop(const Ref<Entity>& target, bool resetToBegining = false) {
        for (auto& one : GetValidTweeners(target)) one->Stop(resetToBegining);
    }
    static void Pause(const Ref<Entity>& target) {
        for (auto& one : GetValidTweeners(target)) one->Pause();
    }
    static void UnPause(const Ref<Entity>& target) {
        for (auto& one : GetValidTweeners(target)) one->UnPause();
    }
    static void TogglePause(const Ref<Entity>& target) {
        for (auto& one : GetValidTweeners(target)) one->TogglePause();
    }
    static void Play(const Ref<Entity>& target) {
        for (auto& one : GetValidTweeners(target)) one->Play();
    }
    static void Restart(const Ref<Entity>& target) {
        for (auto& one : GetValidTweeners(target)) one->Replay();
    }
    static void TogglePlay(const Ref<Entity>& target) {
        for (auto& one : GetValidTweeners(target)) one->TogglePlay();
    }
    static void Goto(const Ref<Entity>& target, float factor) {
        // One factor for all, whatever their durations: 0.5 puts each at the middle of its own
        // course.
        for (auto& one : GetValidTweeners(target)) one->SetUpFactor(factor);
    }
    // Valid means no more than belonging to the code group. Whether a tweener is paused or
    // finished is not asked.
    static List<Ref<VokTweener>> GetValidTweeners(const Ref<Entity>& target) { return GetTweeners(target, Default_Tween_Group); }
    static List<Ref<VokTweener>> GetTweeners(const Ref<Entity>& target, int group);
    // Takes in tweeners of every group, also those not made in code.
    static List<Ref<VokTweener>> GetTweeners(const Ref<Entity>& target) { return target->GetComponents<VokTweener>(); }
};
