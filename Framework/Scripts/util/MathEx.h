/*
 * Offers statistics on lists of floats, tolerant comparisons with vector maths number by number,
 * and access to described members by name. The statistics build on each other: the deviation is
 * the root of the variance, which needs the average, which needs the sum. Two private templates
 * carry several of the vector helpers, one changing each number and one joining a list into a
 * single vector. The access templates turn their type into a description and an untyped pointer,
 * and two functions outside the header do the lookup.
 */
#pragma once
#include "util/GameUtils.h"

/// Sums, means and how far samples stray.
struct MathEx {
    using Vec2 = Vector2;
    template <class T> static T Summation(const List<T>& nums) {
        return nums.Sum([](T value) { return value; });
    }
    // An empty list gives 0 / 0, which is NaN in floats and raises no error.
    static float Average(const List<float>& nums) { return Summation(nums) / float(nums.Count()); }
    // Takes the averages as given and does not check them. Both lists must hold at least numsCount
    // numbers.
    static float Covariance(
        float numsCount, const List<float>& xNumber, const List<float>& yNumber, float xAverage, float yAverage);
    static float Covariance(float numsCount, const List<float>& xNumber, const List<float>& yNumber) {
        return Covariance(numsCount, xNumber, yNumber, Average(xNumber), Average(yNumber));
    }
    static float Covariance(const List<Vec2>& nums);
    static List<List<float>> CovarianceMatrix(const List<Vec2>& nums);
    static List<List<float>> CovarianceMatrix(const List<List<float>>& nums);    // of its first two columns
    static float Variance(const List<float>& nums);                              // its steps stand in the log
    // Goes through Variance, so it writes the same steps to the log.
    static float StandardDeviation(const List<float>& nums) { return std::sqrt(Variance(nums)); }
    // Numbers below 2, negative ones included, give 1. An int holds the results up to 12, which
    // gives 479001600.
    static int Factorial(int num) { return num < 2 ? 1 : num * Factorial(num - 1); }
    static int LoopIndex(int i, int max) { return GameUtils::LoopIndex(i, max); }
};

/// Comparisons that forgive rounding, and vectors of any size number by number.
struct MathUtility {
    static int NegativeFallback(int i, int fallback) { return i < 0 ? fallback : i; }
    // Zero is kept; a negative number and an empty input both come out empty.
    static optional<int> NegativeNull(optional<int> i) { return i && *i >= 0 ? i : std::nullopt; }
    // The allowed gap grows with the larger number: about 0.001 near 1000, about 0.000001 near 1.
    // The comparison is strict, so without the tiny lower bound 0 would not even be close to 0.
    static bool Approximately(float a, float b) {
        return std::abs(b - a) <
               std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
    }
    static bool LessThanOrApproximately(float a, float b) { return a < b || Approximately(a, b); }
    static bool GreaterThanOrApproximately(float a, float b) { return a > b || Approximately(a, b); }
    // Gives -1, 0 or 1 for finite values. Zero is caught first, as 0 / 0 would be NaN.
    static float Normalized(float value) { return value == 0 ? 0 : value / std::abs(value); }
    static int Normalized(int value) { return (value > 0) - (value < 0); }

    template <class V> static V Abs(V value) { return glm::abs(value); }
    template <class V> static V FAbs(V value) {
        return Each(value, [](float one) { return one < 0 ? -one : one; });
    }
    template <class V> static V Multiply(V a, V b) { return a * b; }
    template <class V> static V Divide(V a, V b) { return a / b; }
    template <class V> static V Modulo(V a, V b) {
        // The result of fmod has the sign of the dividend: -7 by 3 gives -1, and 7 by -3 gives 1.
        for (int i = 0; i < V::length(); ++i) a[i] = std::fmod(a[i], b[i]);
        return a;
    }
    template <class V> static V Floor(V value) { return glm::floor(value); }
    template <class V> static V Ceil(V value) { return glm::ceil(value); }
    template <class V> static V Round(V value) {
        // In the default rounding mode halves go to the even neighbour: 0.5 becomes 0, while 1.5
        // and 2.5 both become 2.
        return Each(value, [](float one) { return std::nearbyint(one); });
    }
    template <class V> static V Min(const List<V>& all) {
        return Fold(all, [](V a, V b) { return glm::min(a, b); });
    }
    template <class V> static V Max(const List<V>& all) {
        return Fold(all, [](V a, V b) { return glm::max(a, b); });
    }

    static Vector2 Project(Vector2 a, Vector2 b);    // onto a vector of length 1
    static Vector3 ComputeNormal(Vector3 vert, Vector3 vNext, Vector3 vPrev);
private:
    template <class V, class F> static V Each(V value, F change) {
        for (int i = 0; i < V::length(); ++i) value[i] = change(value[i]);
        return value;
    }
    template <class V, class F> static V Fold(const List<V>& all, F join) {
        // Starts from the first element, since starting from zero would make the minimum of 2 and
        // 3 come out as 0. The loop then joins that element with itself, which is harmless for min
        // and max but would count it twice in a sum. An empty list gives the zero vector.
        V result = all.IsEmpty() ? V(0) : all[0];
        for (auto& one : all) result = join(result, one);
        return result;
    }
};

/// Described fields and methods by their names. One that is missing throws.
struct TypeEx {
    static List<const Class*> GetSubTypes(const Class& type) { return GameUtils::TypeInfo::GetSubTypes(type); }
    template <class T> static T GetPropertyValue(const Class& type, const Ref<Object>& target, const string& property) {
        T value{};
        Pass(type, target, property, TypeOf<T>(), &value, false);
        return value;
    }
    template <class T> static T GetFieldValue(const Class& type, const Ref<Object>& target, const string& field) {
        // Fields and properties share one lookup, so either getter finds both kinds.
        return GetPropertyValue<T>(type, target, field);
    }
    // The value is a parameter of its own because Pass takes a pointer that is not const, for
    // reading and writing alike.
    template <class T> static void SetFieldValue(const Class& type, const Ref<Object>& target, const string& field, T value) {
        Pass(type, target, field, TypeOf<T>(), &value, true);
    }
    /// With one value at most, of just its type. Without such a method it says so in the log.
    static void TriggerMethod(const Class& type, const Ref<Object>& target, const string& methodName) {
        Call(type, target, methodName, nullptr, nullptr);
    }
    template <class T> static void TriggerMethod(
        const Class& type, const Ref<Object>& target, const string& methodName, const T& parameter) {
        // T is deduced from the argument, so 3 looks for a method taking an int, and a text
        // literal has to be wrapped in a string.
        Call(type, target, methodName, &TypeOf<T>(), &parameter);
    }
private:
    // The value must point to an object of the wanted type. It is the source when writes is true
    // and the destination otherwise.
    static void Pass(
        const Class& type, const Ref<Object>& target, const string& name, const ValueType& wanted, void* value, bool writes);
    static void Call(const Class& type, const Ref<Object>& target, const string& name, const ValueType* given, const void* value);
};
