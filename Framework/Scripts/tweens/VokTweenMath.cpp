/*
 * Holds the formulas that turn a time factor into a movement. GetEasingFunction hands out plain
 * function pointers from a table, and each of them stretches one curve of Eased to the caller's
 * range. InOut and Bounce supply shapes that several of these curves share. The punch, the angle
 * blend and the Bezier point stand apart and use none of the curves.
 */
#include "tweens/VokTweenMath.h"

static constexpr float Half = 1.5707964f, Pi = 3.1415927f, Turn = 6.2831855f;
static constexpr float Overshoot = 1.70158f, Period = 0.3f, Phase = 0.075f;

static float Bounce(float v) {
    constexpr float k = 7.5625f;
    if (v < 0.36363637f) return k * v * v;
    if (v < 0.72727275f) {
        v -= 0.54545456f;
        return k * v * v + 0.75f;
    }
    if (double(v) < 0.9090909090909091) {
        v -= 0.8181818f;
        return k * v * v + 0.9375f;
    }
    v -= 0.95454544f;
    return k * v * v + 0.984375f;
}

/// The first half speeds up, the second is its mirror image.
template <int Power> static float InOut(float v) {
    const float u = 2 * v;
    // With Power 2, v = 0.25 gives 0.5 * 0.5 / 2 = 0.125, and v = 0.75 gives 1 - 0.125 = 0.875.
    return u < 1 ? std::pow(u, float(Power)) / 2 : 1 - std::pow(2 - u, float(Power)) / 2;
}

/// All from 0 to 1; GetEasingFunction stretches them.
static float Eased(EaseMethod method, float v) {
    // Runs from -1 to 0, so an out curve is the in curve counted back from the end.
    const float u = v - 1;
    switch (method) {
    case EaseMethod::easeInQuad: return v * v;
    case EaseMethod::easeOutQuad: return -v * (v - 2);
    case EaseMethod::easeInOutQuad: return InOut<2>(v);
    case EaseMethod::easeInCubic: return v * v * v;
    case EaseMethod::easeOutCubic: return u * u * u + 1;
    case EaseMethod::easeInOutCubic: return InOut<3>(v);
    case EaseMethod::easeInQuart: return v * v * v * v;
    // An even power loses the sign of u, so it is subtracted from 1. The odd powers keep the sign
    // and are added.
    case EaseMethod::easeOutQuart: return 1 - u * u * u * u;
    case EaseMethod::easeInOutQuart: return InOut<4>(v);
    case EaseMethod::easeInQuint: return v * v * v * v * v;
    case EaseMethod::easeOutQuint: return u * u * u * u * u + 1;
    case EaseMethod::easeInOutQuint: return InOut<5>(v);
    case EaseMethod::easeInSine: return 1 - std::cos(v * Half);
    case EaseMethod::easeOutSine: return std::sin(v * Half);
    case EaseMethod::easeInOutSine: return (1 - std::cos(Pi * v)) / 2;
    case EaseMethod::easeInExpo: return std::exp2(10 * u);
    case EaseMethod::easeOutExpo: return 1 - std::exp2(-10 * v);
    case EaseMethod::easeInOutExpo: return v < 0.5f ? std::exp2(10 * (2 * v - 1)) / 2 : (2 - std::exp2(-10 * (2 * v - 1))) / 2;
    // v must not pass 1 here, or the root gets a negative number.
    case EaseMethod::easeInCirc: return 1 - std::sqrt(1 - v * v);
    case EaseMethod::easeOutCirc: return std::sqrt(1 - u * u);
    case EaseMethod::easeInOutCirc: return v < 0.5f ? (1 - std::sqrt(1 - 4 * v * v)) / 2 : (std::sqrt(1 - 4 * u * u) + 1) / 2;
    case EaseMethod::linear: return Clamp01(v);
    case EaseMethod::spring: {
        // The clamp also keeps 1 - c from going negative, which pow cannot take with a broken
        // exponent such as 2.2.
        const float c = Clamp01(v);
        return (std::sin(c * Pi * (0.2f + 2.5f * c * c * c)) * std::pow(1 - c, 2.2f) + c) * (1 + 1.2f * (1 - c));
    }
    case EaseMethod::easeInBounce: return 1 - Bounce(1 - v);
    case EaseMethod::easeOutBounce: return Bounce(v);
    case EaseMethod::easeInOutBounce: return v < 0.5f ? (1 - Bounce(1 - 2 * v)) / 2 : Bounce(2 * v - 1) / 2 + 0.5f;
    // Dips below 0 first: v = 0.25 gives about -0.064.
    case EaseMethod::easeInBack: return v * v * ((Overshoot + 1) * v - Overshoot);
    case EaseMethod::easeOutBack: return u * u * ((Overshoot + 1) * u + Overshoot) + 1;
    case EaseMethod::easeInOutBack: {
        constexpr float s = Overshoot * 1.525f;
        const float w = 2 * v - 2;
        return v < 0.5f ? 2 * v * v * ((s + 1) * 2 * v - s) : (w * w * ((s + 1) * w + s) + 2) / 2;
    }
    // The ends are returned as they are, since at 0 the formula alone would leave about -0.0005.
    case EaseMethod::easeInElastic: return v == 0 || v == 1 ? v : -std::exp2(10 * u) * std::sin((u - Phase) * Turn / Period);
    case EaseMethod::easeOutElastic: return v == 0 || v == 1 ? v : 1 + std::exp2(-10 * v) * std::sin((v - Phase) * Turn / Period);
    case EaseMethod::easeInOutElastic: {
        if (v == 0 || v == 1) return v;
        const float w = 2 * v - 1, swing = std::sin((w - Phase) * Turn / Period) / 2;
        return w < 0 ? -std::exp2(10 * w) * swing : 1 + std::exp2(-10 * w) * swing;
    }
    }
    return v;
}

VokTweenMath::EasingFunction VokTweenMath::GetEasingFunction(EaseMethod method) {
    // Built once, at the first call. The method is a template argument, so the lambdas capture
    // nothing and convert to plain pointers. A new ease needs its case in Eased and a higher 32 in
    // both places.
    static const auto functions = []<size_t... I>(std::index_sequence<I...>) {
        return std::array<EasingFunction, sizeof...(I)>{
            [](float start, float end, float value) { return start + (end - start) * Eased(EaseMethod(I), value); }...};
    }(std::make_index_sequence<32>());
    return int(method) >= 0 && int(method) < 32 ? functions[size_t(method)] : nullptr;
}

float VokTweenMath::punch(float amplitude, float value) {
    // Swings around 0 and fades: an amplitude of 10 gives about 5.9 at value 0.075, the first
    // quarter of a swing.
    return value == 0 || value == 1 ? 0 : amplitude * std::exp2(-10 * value) * std::sin(value * Turn / Period);
}

float VokTweenMath::clerp(float start, float end, float value) {
    const float way = end - start;
    // From 350 to 10 the way is -340, so it adds 20 degrees instead and ends at 370. The result is
    // not brought back into 0 to 360.
    if (way < -180) return start + (360 - start + end) * value;
    if (way > 180) return start - (360 - end + start) * value;
    return start + way * value;
}

Vector3 VokTweenMath::GetFromBezierFactor(Vector3 from, Vector3 middle1, Vector3 middle2, Vector3 to, float f) {
    const float g = 1 - f;
    return g * g * g * from + 3 * g * g * f * middle1 + 3 * g * f * f * middle2 + f * f * f * to;
}
