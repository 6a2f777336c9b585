#pragma once

/// How a movement begins and ends. Templates and records hold the numbers, so the order stays.
ENUM(EaseMethod, easeInQuad, easeOutQuad, easeInOutQuad, easeInCubic, easeOutCubic, easeInOutCubic, easeInQuart, easeOutQuart,
    easeInOutQuart, easeInQuint, easeOutQuint, easeInOutQuint, easeInSine, easeOutSine, easeInOutSine, easeInExpo, easeOutExpo,
    easeInOutExpo, easeInCirc, easeOutCirc, easeInOutCirc, linear, spring, easeInBounce, easeOutBounce, easeInOutBounce,
    easeInBack, easeOutBack, easeInOutBack, easeInElastic, easeOutElastic, easeInOutElastic);

struct VokTweenMath {
    using EasingFunction = float (*)(float start, float end, float value);
    static EasingFunction GetEasingFunction(EaseMethod method);    // none for an unknown number
    static float punch(float amplitude, float value);
    static float clerp(float start, float end, float value);    // degrees, the short way round

    // Not clamped: an ease may overshoot.
    static float GetValueFromFactor(float from, float to, float factor) { return to * factor + from * (1 - factor); }
    static double GetValueFromFactor(double from, double to, float factor) {
        return double(factor) * to + (1 - double(factor)) * from;
    }
    static int GetValueFromFactor(int from, int to, float factor) {
        return ToInt(float(to) * factor + (1 - factor) * float(from));
    }
    template <class V>
        requires std::same_as<V, Vector2> || std::same_as<V, Vector3> || std::same_as<V, Vector4> || std::same_as<V, Color>
    static V GetValueFromFactor(V from, V to, float factor) {
        return to * factor + from * (1 - factor);
    }
    static Color GetValueFromFactor(Color from, Color to, float factor, bool alphaOnly) {
        return alphaOnly ? from.WithAlpha(GetValueFromFactor(from.a, to.a, factor)) : GetValueFromFactor(from, to, factor);
    }
    static Vector3 GetFromBezierFactor(Vector3 from, Vector3 middle1, Vector3 middle2, Vector3 to, float factor);
};

/// A curve from p0 to p3. p1 and p2 are the handles of these ends, and count from there.
struct Bezier {
    static Bezier& Default() {
        static Bezier shared;
        return shared;
    }    // whoever asks it sets its points first
    Vector3 GetPointAtTime(float t) const { return VokTweenMath::GetFromBezierFactor(p0, p0 + p1, p3 + p2, p3, t); }
    Vector3 p0{0}, p1{0}, p2{0}, p3{0};
};
