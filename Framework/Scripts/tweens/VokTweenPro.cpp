/*
 * Makes the code tweens and works out their values. Each To ends in CreateTweener, which gets a
 * reused or new component from BeginCodeTween and fills in ends, group and setter. Punch and Shake
 * only prepare a list of offsets that ends at zero and pass it to the list form of To. Later,
 * TweenerCore calls the Evaluate functions here with the eased factor and hands the results to the
 * setter.
 */
#include "tweens/VokTweenPro.h"
#include "util/VokTool.h"

DESCRIBE(CodeTweener, VokTweener);
DESCRIBE(FloatTweener, CodeTweener);
DESCRIBE(IntTweener, CodeTweener);
DESCRIBE(DoubleTweener, CodeTweener);
DESCRIBE(Vector2Tweener, CodeTweener);
DESCRIBE(Vector3Tweener, CodeTweener);
DESCRIBE(Vector4Tweener, CodeTweener);
DESCRIBE(ColorTweener, CodeTweener);
DESCRIBE(Color2Tweener, CodeTweener);
DESCRIBE(QuaternionTweener, CodeTweener);
DESCRIBE(RectTweener, CodeTweener);
DESCRIBE(Vector3ArrayTweener, CodeTweener);
DESCRIBE(BezierTweener, CodeTweener);

// ---- the values between

static float Snapped(float value, bool isSnapping) { return isSnapping ? float(std::nearbyint(double(value))) : value; }

/// Along one axis, or along all.
template <class V> static V LeadVector(V from, V to, AxisConstraint axis, bool isSnapping, float factor) {
    // The enum counts 2, 4, 8, 16, so it has to be turned into a component index. -1 stands for
    // all components.
    const int only = axis == AxisConstraint::X   ? 0
                     : axis == AxisConstraint::Y ? 1
                     : axis == AxisConstraint::Z ? 2
                     : axis == AxisConstraint::W ? 3
                                                 : -1;
    // Components that are held back keep the start value, unrounded even when snapping. An axis
    // the vector lacks, such as Z for a Vector2, holds nothing back: all components move.
    V value = from;
    for (int i = 0; i < V::length(); ++i)
        if (only < 0 || only >= V::length() || i == only)
            value[i] = Snapped(VokTweenMath::GetValueFromFactor(from[i], to[i], factor), isSnapping);
    return value;
}
template <class V> V VectorPlugin<V>::Evaluate(V from, V to, VectorOption options, float factor) {
    return LeadVector(from, to, options.axisConstraint, options.snapping, factor);
}
// Evaluate is defined in this source file only, so each vector type in use must be named here or
// linking fails.
template struct VectorPlugin<Vector2>;
template struct VectorPlugin<Vector3>;
template struct VectorPlugin<Vector4>;

Color ColorPlugin::Evaluate(Color from, Color to, ColorOption options, float factor) {
    return VokTweenMath::GetValueFromFactor(from, to, factor, options.alphaOnly);
}
Color2 Color2Plugin::Evaluate(Color2 from, Color2 to, ColorOption options, float factor) {
    // One option serves both colours, so alphaOnly holds the red, green and blue of both.
    return {ColorPlugin::Evaluate(from.ca, to.ca, options, factor), ColorPlugin::Evaluate(from.cb, to.cb, options, factor)};
}
Quaternion QuaternionPlugin::Evaluate(Quaternion from, Quaternion to, QuaternionOption options, float factor) {
    // An ease that overshoots stops at the ends here, unlike with the other values.
    factor = Clamp01(factor);
    if (options.quaternionSlerp) return glm::slerp(from, to, factor);
    // A quaternion and its negative are the same rotation. Turning the sign picks the shorter way,
    // and keeps two nearly opposite values from cancelling out halfway. slerp does this by itself.
    if (glm::dot(from, to) < 0) to = -to;
    // A straight blend of two unit quaternions is shorter than 1, so its length has to be
    // restored.
    return glm::normalize(from * (1 - factor) + to * factor);
}
Rect RectPlugin::Evaluate(Rect from, Rect to, RectOption options, float factor) {
    // Each of the four is rounded by itself, and halves go to the even number in the default
    // rounding mode: 2.5 becomes 2.
    auto lead = [&](float a, float b) { return Snapped(VokTweenMath::GetValueFromFactor(a, b, factor), options.snapping); };
    return {lead(from.x, to.x), lead(from.y, to.y), lead(from.width, to.width), lead(from.height, to.height)};
}
Vector3 Vecotr3ArrayPlugin::Evaluate(
    Vector3 from, const List<Vector3>& offsets, const Vector3ArrayOption& options, float factor) {
    const int count = offsets.Count();
    if (count == 0) return from;
    const float share = 1 / float(count);
    // With four offsets and a factor of 0.6, share is 0.25, step is 2 and last is 1. The value
    // then lies between offsets 1 and 2, at (0.6 - 0.5) * 4 = 0.4 of the way. Before the first
    // point last is -1, which stands for the start itself.
    const int step = ToInt(factor / share), last = std::min(count - 1, step - 1);
    const Vector3 a = from + (last < 0 ? Vector3(0) : offsets[last]), b = from + offsets[std::clamp(step, 0, count - 1)];
    // From 1 on, both points are the last one, so an overshooting ease rests there.
    return LeadVector(
        a, b, options.axisConstraint, options.snapping, factor >= 1 ? 1 : (factor - float(step) * share) * float(count));
}
Vector3 BezierPlugin::Evaluate(Vector3 from, Vector3 to, BezierOption options, float factor) {
    // The middle points are used as they are given, not counted from the ends as in Bezier.
    return VokTweenMath::GetFromBezierFactor(from, options.middle1, options.middle2, to, factor);
}

// ---- making them

/// The one of that kind on the object, if it may be used again, or a new one.
template <class T> static Ref<T> BeginCodeTween(const Ref<Entity>& target, float duration, TweenClassType classType) {
    const auto known = target->GetComponents<T>();
    Ref<T> tweener;
    // Only a tweener of the same component type and the same classType is taken over. Others on
    // the object run on.
    if (!known.IsEmpty() && known[0]->IsRecycleable())
        tweener = known.Find([=](auto& one) { return one->tweenClassType == classType; });
    if (!tweener) tweener = target->AddComponent<T>();
    tweener->tweenClassType = classType;
    // Off during the reset and on again after it, so a reused tweener that was still on is
    // switched on afresh. plugOptions are not touched here.
    tweener->Enabled(false);
    tweener->ResetValue();
    tweener->duration = duration;
    tweener->Enabled(true);
    return tweener;
}
template <class T, class End> static Ref<T> CreateTweener(const Ref<Entity>& target, float duration, typename T::Value from,
    const End& end, DOSetter<typename T::Value> setter, TweenClassType classType) {
    auto tweener = BeginCodeTween<T>(target, duration, classType);
    tweener->startValue = from;
    tweener->endValue = end;
    // GetValidTweeners selects by this number, so Kill, Pause and the others reach every tween
    // made here.
    tweener->tweenGroup = VokTweenPro::Default_Tween_Group;
    tweener->setter = std::move(setter);
    return tweener;
}

// A new kind of value needs a line below, its declaration in VokTweenPro and a tweener struct
// whose Value is V.
#define TO(Tweener, V)                                                                                                           \
    Ref<Tweener> VokTweenPro::To(                                                                                                \
        const Ref<Entity>& target, float duration, V from, V to, DOSetter<V> setter, TweenClassType classType) {                 \
        return CreateTweener<Tweener>(target, duration, from, to, std::move(setter), classType);                                 \
    }
TO(FloatTweener, float)
TO(IntTweener, int)
TO(DoubleTweener, double)
TO(Vector2Tweener, Vector2)
TO(Vector3Tweener, Vector3)
TO(Vector4Tweener, Vector4)
TO(ColorTweener, Color)
TO(Color2Tweener, Color2)
TO(QuaternionTweener, Quaternion)
TO(RectTweener, Rect)
#undef TO

Ref<ColorTweener> VokTweenPro::To(
    const Ref<Entity>& target, float duration, Color from, float alpha, DOSetter<Color> setter, TweenClassType classType) {
    // Both ends share red, green and blue, so only the alpha moves, whether alphaOnly is set or
    // not.
    return To(target, duration, from, from.WithAlpha(alpha), std::move(setter), classType);
}
Ref<Vector3ArrayTweener> VokTweenPro::To(const Ref<Entity>& target, float duration, Vector3 from, const List<Vector3>& offsets,
    DOSetter<Vector3> setter, TweenClassType classType) {
    return CreateTweener<Vector3ArrayTweener>(target, duration, from, offsets, std::move(setter), classType);
}
Ref<BezierTweener> VokTweenPro::BezierTo(const Ref<Entity>& target, float duration, Vector3 from, Vector3 middle1,
    Vector3 middle2, Vector3 to, DOSetter<Vector3> setter, TweenClassType classType) {
    auto tweener = CreateTweener<BezierTweener>(target, duration, from, to, std::move(setter), classType);
    // Set at each call, so a reused tweener does not keep the middle points of its last curve.
    tweener->plugOptions = {middle1, middle2};
    return tweener;
}

// ---- knocks and shakes

static Vector3 ClampLength(Vector3 value, float length) {
    // Comparing squares lets a zero vector through unchanged, so normalize never has to divide by
    // zero.
    return glm::dot(value, value) <= length * length ? value : glm::normalize(value) * length;
}

/// The later points get more of the time, or all the same.
static List<float> Durations(int count, float duration, bool growing) {
    List<float> result;
    for (int i = 0; i < count; ++i) result.Add(growing ? float(i + 1) / float(count) * duration : duration / float(count));
    // Scales the shares so that they add up to duration. Four growing ones over 1 second start as
    // 0.25, 0.5, 0.75 and 1, sum 2.5, and become 0.1, 0.2, 0.3 and 0.4. A duration of 0 skips the
    // division.
    const float sum = std::accumulate(result.begin(), result.end(), 0.0f);
    if (sum > 0)
        for (auto& one : result) one *= duration / sum;
    return result;
}

Ref<Vector3ArrayTweener> VokTweenPro::Punch(const Ref<Entity>& target, float duration, Vector3 from, DOSetter<Vector3> setter,
    TweenClassType classType, Vector3 direction, int vibrato, float elasticity) {
    elasticity = Clamp01(elasticity);
    // At least two points: one knock and the way back.
    const int count = std::max(vibrato, 2);
    float strength = glm::length(direction);
    const float decay = strength / float(count);
    List<Vector3> points;
    // Odd points lie on the opposite side, shortened by elasticity. A direction of (10, 0, 0) with
    // vibrato 4 and elasticity 0.5 gives x offsets of 10, -3.75, 5 and, from the line after the
    // loop, 0.
    for (int i = 0; i < count - 1; ++i, strength -= decay)
        points.Add(i == 0       ? direction
                   : i % 2 == 1 ? -ClampLength(direction, strength * elasticity)
                                : ClampLength(direction, strength));
    points.Add(Vector3(0));
    auto tweener = To(target, duration, from, points, std::move(setter), classType);
    tweener->plugOptions.durations = Durations(count, duration, true);
    return tweener;
}

Ref<Vector3ArrayTweener> VokTweenPro::Shake(const Ref<Entity>& target, float duration, Vector3 from, DOSetter<Vector3> setter,
    TweenClassType classType, Vector3 strength, ShakeStyle style) {
    const int count = std::max(style.vibrato, 2);
    // Without vectorBased only x of the strength counts.
    float magnitude = style.vectorBased ? glm::length(strength) : strength.x;
    const float decay = magnitude / float(count);
    float angle = Random(0.0f, 360.0f);
    auto astray = [&] { return Random(-style.randomness, style.randomness); };
    auto turned = [&](Vector3 point) {
        // The fourth component 0 marks a direction, which the matrix turns around the y axis.
        return Vector3(glm::rotate(Matrix4(1), glm::radians(astray()), Vector3(0, 1, 0)) * Vector4(point, 0));
    };
    List<Vector3> points;
    for (int i = 0; i < count - 1; ++i) {
        // Half a turn back plus a random deviation. With randomness 0 the angle just flips between
        // two opposite directions.
        if (i > 0) angle += astray() - 180;
        Vector3 point = VokTool::Vector3FromAngle(angle, magnitude);
        // This branch turns the point in any case, so ignoreZAxis matters only without
        // vectorBased.
        if (style.vectorBased) {
            point = turned(point);
            // Shortens a component when the point is longer than that axis allows: for (6, 8, 0)
            // and an x strength of 5, x becomes 5 * 6 / 10 = 3. The point is captured by
            // reference, so y is worked out with the new x, and z with both. The order of the
            // three lines below counts.
            auto limit = [&](int axis) {
                return glm::dot(point, point) > strength[axis] * strength[axis]
                           ? strength[axis] * point[axis] / glm::length(point)
                           : point[axis];
            };
            point.x = style.vertical ? 0 : limit(0);
            point.y = style.horizontal ? 0 : limit(1);
            point.z = limit(2);
        } else if (!style.ignoreZAxis) point = turned(point);
        points.Add(point);
        if (style.fadeOut) magnitude -= decay;
        // The limits per axis fade along with the magnitude: (3, 4, 0) with ten points becomes
        // (2.7, 3.6, 0) after the first.
        if (style.vectorBased) strength = ClampLength(strength, magnitude);
    }
    // The last offset is zero, so the shake ends exactly at the start value.
    points.Add(Vector3(0));
    auto tweener = To(target, duration, from, points, std::move(setter), classType);
    tweener->plugOptions.durations = Durations(count, duration, style.fadeOut);
    return tweener;
}

List<Ref<VokTweener>> VokTweenPro::GetTweeners(const Ref<Entity>& target, int group) {
    return GetTweeners(target).Where([=](auto& one) { return one->tweenGroup == group; });
}
