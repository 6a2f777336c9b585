/*
 * Checks the statistics, the matrix functions, the vector helpers and the access to members by
 * name against small results that can be worked out by hand. Several cases pin down edges: empty
 * lists, a zero divisor, halves in rounding, and wrong names or types. The last test uses a small
 * described class, and changes it by name before reading it back.
 */
#include "util/MathEx.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "util/MatrixEx.h"

TEST(MathEx, Samples) {
    const List<float> x{1, 2, 3, 4}, y{2, 4, 6, 8};
    EXPECT_EQ(MathEx::Summation(List<int>{}), 0);
    EXPECT_EQ(MathEx::Average(x), 2.5f);
    // The distances from 2.5 are 1.5, 0.5, 0.5 and 1.5; their squares add up to 5, and 5 / 4 is
    // 1.25.
    EXPECT_EQ(MathEx::Variance(x), 1.25f);
    EXPECT_EQ(MathEx::Covariance(4, x, y), 2.5f);
    // The second column is twice the first, so the covariance is twice 1.25 and the second
    // variance four times 1.25.
    EXPECT_EQ(MathEx::CovarianceMatrix(List<List<float>>{{1, 2}, {2, 4}, {3, 6}, {4, 8}}),
        (List<List<float>>{{1.25f, 2.5f}, {2.5f, 5}}));
    const std::pair<int, int> products[] = {{-3, 1}, {0, 1}, {1, 1}, {5, 120}, {13, 1932053504}};
    for (auto& [number, product] : products) EXPECT_EQ(MathEx::Factorial(number), product) << number;
}

TEST(MatrixEx, DeterminantsAndProducts) {
    const struct {
        List<List<float>> matrix;
        float determinant;
    } cases[] = {{{{2}}, 2}, {{{1, 2}, {3, 4}}, -2}, {{{1, 2, 3}, {0, 1, 4}, {5, 6, 0}}, 1},
        {{{2, 0, 0, 1}, {0, 3, 0, 0}, {0, 0, 4, 0}, {2, 0, 0, 6}}, 120}};
    // In the last case elimination turns the final 6 into 6 - 1 = 5, and 2 * 3 * 4 * 5 is 120.
    for (auto& c : cases) EXPECT_NEAR(MatrixEx::Determinant(c.matrix), c.determinant, 0.001f);
    // Four columns send this matrix through elimination, where the leading 0 is the first divisor.
    EXPECT_FALSE(std::isfinite(MatrixEx::Determinant({{0, 1, 0, 0}, {1, 0, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}})));
    const auto product = MatrixEx::Multiply({{1, 2, 3}, {4, 5, 6}}, {{1}, {0}, {2}});
    EXPECT_EQ(MatrixEx::GetLog(product), "[7]\n[16]\n");
    EXPECT_EQ(MatrixEx::TransposedMatrix(product), (List<List<float>>{{7, 16}}));
    // The 3 stands before both 1 and 2, which makes two pairs.
    EXPECT_EQ(MatrixEx::InversionNumber(List<int>{3, 1, 2}), 2);
}

TEST(MathUtility, VectorsNumberByNumber) {
    // The gap is about 1.2e-7, within the tolerance of about 1e-6 at this size.
    EXPECT_TRUE(MathUtility::LessThanOrApproximately(1.0000001f, 1));
    EXPECT_FALSE(MathUtility::LessThanOrApproximately(1.1f, 1));
    EXPECT_FALSE(MathUtility::NegativeNull(-1));
    EXPECT_EQ(*MathUtility::NegativeNull(0), 0);
    EXPECT_EQ(MathUtility::Modulo(Vector2(-7, 7), Vector2(3, -3)), Vector2(-1, 1));
    EXPECT_EQ(MathUtility::Round(Vector3(0.5f, 1.5f, -0.5f)), Vector3(0, 2, 0));
    EXPECT_EQ(MathUtility::Min(List<Vector3>{{1, 5, 3}, {2, 0, 4}}), Vector3(1, 0, 3));
    EXPECT_EQ(MathUtility::Max(List<Vector4>{}), Vector4(0));
    EXPECT_EQ(MathUtility::Project({3, 4}, {0, 2}), Vector2(0, 8));
    EXPECT_EQ(MathUtility::ComputeNormal({0, 0, 0}, {1, 0, 0}, {0, 1, 0}), Vector3(0, 0, -1));
}

namespace {
struct Kettle : Object {
    float Heat() const { return heat; }
    void Heat(float value) { heat = value; }
    void Fill(int cups) { water += cups; }
    void Pour() { water = 0; }
    float heat = 0;
    int water = 0;
};
// Heat is a getter with a setter and water a plain field; Fill takes a value and Pour takes none.
// Together they cover the ways a member can be reached.
DESCRIBE(Kettle, Object, Heat, water, Fill, Pour);
}

TEST(TypeEx, ReachesMembersByTheirNames) {
    // This is the line left by the call of Fill with a string, since Fill takes an int.
    const HeardLog log{"未找到函数：Fill(string)"};
    auto kettle = New<Kettle>();
    auto& type = Class::Of(*kettle);
    TypeEx::SetFieldValue(type, kettle, "Heat", 80.0f);
    TypeEx::TriggerMethod(type, kettle, "Fill", 3);
    EXPECT_EQ(TypeEx::GetPropertyValue<float>(type, kettle, "Heat"), 80);
    EXPECT_EQ(TypeEx::GetFieldValue<int>(type, kettle, "water"), 3);
    TypeEx::TriggerMethod(type, kettle, "Fill", string("tea"));
    TypeEx::TriggerMethod(type, kettle, "Pour");
    EXPECT_EQ(kettle->water, 0);
    // A missing field throws, unlike a missing method, which is only logged.
    EXPECT_THROW(TypeEx::GetFieldValue<int>(type, kettle, "milk"), Error);
    EXPECT_THROW(TypeEx::GetFieldValue<string>(type, kettle, "water"), Error);
}
