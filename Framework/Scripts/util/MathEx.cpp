/*
 * Computes covariance and variance, projects vectors, finds normals and reaches described members
 * by name. The covariance matrices narrow their input to pairs of numbers and end in one sum of
 * products, divided by the full count and not by one less. Access by name compares types first,
 * and only then copies memory or calls a function of the member.
 */
#include "util/MathEx.h"
#include "util/MatrixEx.h"

float MathEx::Covariance(
    float numsCount, const List<float>& xNumber, const List<float>& yNumber, float xAverage, float yAverage) {
    float sum = 0;
    for (int i = 0; float(i) < numsCount; ++i) sum += (xAverage - xNumber[i]) * (yAverage - yNumber[i]);
    return sum / numsCount;
}
float MathEx::Covariance(const List<Vec2>& nums) {
    return Covariance(
        float(nums.Count()), nums.Select([](Vec2 one) { return one.x; }), nums.Select([](Vec2 one) { return one.y; }));
}
List<List<float>> MathEx::CovarianceMatrix(const List<Vec2>& nums) {
    // Component a serves as x and b as y, so the diagonal pairs a component with itself and holds
    // its variance.
    const auto of = [&](int a, int b) { return Covariance(nums.Select([=](Vec2 one) { return Vec2(one[a], one[b]); })); };
    return {{of(0, 0), of(0, 1)}, {of(1, 0), of(1, 1)}};
}
List<List<float>> MathEx::CovarianceMatrix(const List<List<float>>& nums) {
    const auto x = MatrixEx::GetColumn(nums, 0), y = MatrixEx::GetColumn(nums, 1);
    List<Vec2> pairs;
    for (int i = 0; i < x.Count(); ++i) pairs.Add({x[i], y[i]});
    return CovarianceMatrix(pairs);
}
float MathEx::Variance(const List<float>& nums) {
    const float average = Average(nums);
    Log("平均数:{0}", average);
    float sum = 0;
    for (float value : nums) {
        const float square = (average - value) * (average - value);
        sum += square;
        Log("{0}: {1}", value, square);
    }
    Log("总和: {0}", sum);
    Log("方差: {0}", sum / float(nums.Count()));
    return sum / float(nums.Count());
}

Vector2 MathUtility::Project(Vector2 a, Vector2 b) {
    // A b of length 1e-5 or less gives the zero vector, which avoids dividing by zero.
    const float length = glm::length(b);
    return length > 1e-5f ? glm::dot(a, b) * b / length : Vector2(0);
}
Vector3 MathUtility::ComputeNormal(Vector3 vert, Vector3 vNext, Vector3 vPrev) {
    // Exchanging vNext and vPrev turns the normal round. Corners on one line give a product of
    // length 0, which could not be normalized.
    const Vector3 normal = glm::cross(vPrev - vert, vNext - vert);
    return glm::length(normal) > 1e-5f ? glm::normalize(normal) : Vector3(0);
}

void TypeEx::Pass(
    const Class& type, const Ref<Object>& target, const string& name, const ValueType& wanted, void* value, bool writes) {
    auto* field = type.Field(name);
    // Descriptions are compared by address, so nothing is converted: an int field asked for as a
    // float throws.
    if (!field || field->type != &wanted) throw Error("{0} has no {1} {2}", type.name, wanted.name, name);
    // A negative offset marks a member that is reached through its read and write functions, and
    // write may be absent.
    if (void* place = field->offset < 0 ? nullptr : reinterpret_cast<char*>(target.Get()) + field->offset)
        writes ? wanted.copy(place, value) : wanted.copy(value, place);
    else if (!writes) field->read(target.Get(), value);
    else if (field->write) field->write(target.Get(), value);
    else throw Error("{0}.{1} can only be read", type.name, name);
}
void TypeEx::Call(const Class& type, const Ref<Object>& target, const string& name, const ValueType* given, const void* value) {
    auto* method = type.Method(name);
    // For a call without a value given is null, and must equal the method's argument just the
    // same.
    if (method && method->argument == given) method->call(target.Get(), value);
    else LogError("未找到函数：{0}({1})", name, given ? given->name : "");
}
