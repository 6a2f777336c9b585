/*
 * Checks the maths of the interface with tables of inputs and results, and by going there and back
 * for rectangles, colours and pivots. Springs are compared over the same time cut into different
 * steps. The last test puts two cameras side by side to check a place that passes from one to the
 * other.
 */
#include "util/VokMath.h"
#include <gtest/gtest.h>
#include "graphics/Camera.h"

TEST(VokMath, Numbers) {
    const struct {
        float degrees, wrapped;
    } angles[] = {{540, 180}, {-190, 170}, {-180, -180}, {181, -179}, {-540, -180}, {30, 30}};
    for (auto& [degrees, wrapped] : angles) EXPECT_EQ(VokMath::WrapAngle(degrees), wrapped) << degrees;
    EXPECT_EQ(VokMath::RotateTowards(170, -170, 5), 175);
    EXPECT_EQ(VokMath::RotateTowards(10, 350, 45), -10);
    // With a max of 0 there is no valid index: clamping gives max - 1 = -1, while repeating gives
    // 0.
    const struct {
        int value, max, clamped, repeated;
    } indices[] = {{-1, 4, 0, 3}, {9, 4, 3, 1}, {7, 5, 4, 2}, {2, 0, -1, 0}};
    for (auto& c : indices)
        EXPECT_EQ(std::pair(VokMath::ClampIndex(c.value, c.max), VokMath::RepeatIndex(c.value, c.max)),
            std::pair(c.clamped, c.repeated))
            << c.value;
    EXPECT_EQ(VokMath::Wrap01(-0.25f), 0.75f);
    EXPECT_EQ(VokMath::AdjustByDPI(25), 26);
}

TEST(VokMath, DigitsAndPackedColours) {
    EXPECT_EQ(VokMath::HexToDecimal('b'), 11);
    EXPECT_EQ(VokMath::HexToDecimal('G'), 15);
    EXPECT_EQ(VokMath::DecimalToHexChar(20), 'F');
    // Digits above the asked width are cut off: 0x1ab leaves AB and 0xff00c0de leaves 00C0DE.
    EXPECT_EQ(
        VokMath::DecimalToHex8(0x1ab) + VokMath::DecimalToHex24(0xff00c0de) + VokMath::DecimalToHex32(-1), "AB00C0DEFFFFFFFF");
    // Three shares are enough for -1, that is all bits set, so alpha is full unless it is given.
    EXPECT_EQ(VokMath::ColorToInt({1, 1, 1}), -1);
    // 0.5 * 255 = 127.5 has to end as 0x80, and 0.2 * 255 = 51 is 0x33.
    EXPECT_EQ(VokMath::ColorToInt({1, 0.5f, 0, 0.2f}), int(0xff800033));
    EXPECT_EQ(VokMath::IntToColor(-1), Color(1, 1, 1));
    EXPECT_EQ(VokMath::IntToBinary(5, 4), "0101");
    EXPECT_EQ(VokMath::IntToBinary(5, 8), " 00000101");
}

TEST(VokMath, Rectangles) {
    // In y the pixels reach from 20 to 60 from the top, which is 0.4 to 0.8 from the bottom.
    const Rect pixels{10, 20, 30, 40}, shares = VokMath::ConvertToTexCoords(pixels, 100, 100);
    EXPECT_LT(glm::distance(shares.Min(), Vector2(0.1f, 0.4f)) + glm::distance(shares.Size(), Vector2(0.3f, 0.4f)), 1e-5f);
    EXPECT_EQ(VokMath::ConvertToPixels(shares, 100, 100, true), pixels);
    EXPECT_EQ(VokMath::MakePixelPerfect({0.6f, 1.4f, 2, 2}), (Rect{1, 1, 2, 2}));
    // In turn: too low, larger but covering the area, larger and 5 off, larger and just touching
    // the end, and 5 too high.
    const struct {
        float from, to, areaFrom, areaTo, offset;
    } cases[] = {{0, 10, 2, 20, 2}, {0, 30, 0, 10, 0}, {5, 35, 0, 10, -5}, {-20, 10, 0, 10, 0}, {15, 25, 0, 20, -5}};
    for (auto& c : cases)
        EXPECT_EQ(
            VokMath::ConstrainRect(Vector2(c.from), Vector2(c.to), Vector2(c.areaFrom), Vector2(c.areaTo)), Vector2(c.offset))
            << c.from;
}

TEST(VokMath, SpringsAreAlikeAtEachFrameRate) {
    // 16.6 ms count as 17 whole steps.
    EXPECT_NEAR(VokMath::SpringLerp(8, 0.0166f), 0.12763f, 0.00001f);
    float slow = 0, quick = 0;
    // One step of 40 ms and ten of 4 ms both leave 0.992^40 of the way, so both end near 27.5.
    slow = VokMath::SpringLerp(slow, 100.0f, 8, 0.04f);
    for (int i = 0; i < 10; ++i) quick = VokMath::SpringLerp(quick, 100.0f, 8, 0.004f);
    EXPECT_NEAR(slow, quick, 0.001f);
    Vector2 velocity(10, 0);
    // Strength 100 keeps 0.9 of the speed each millisecond, so about 3.49 of 10 is left after ten.
    // The way is reckoned from the speed before the call, about 3.71.
    const Vector2 way = VokMath::SpringDampen(velocity, 100, 0.01f);
    EXPECT_NEAR(velocity.x, 10 * std::pow(0.9f, 10.0f), 0.001f);
    EXPECT_NEAR(way.x, 10 * (std::pow(0.9f, 10.0f) - 1) / std::log(0.9f) * 0.06f, 0.001f);
}

TEST(VokMath, DistancesAndPivots) {
    const std::array<Vector2, 4> square{Vector2(0, 0), Vector2(0, 10), Vector2(10, 10), Vector2(10, 0)};
    // (13, 14) is nearest to the corner (10, 10), with sides 3 and 4 and so a distance of 5.
    const struct {
        Vector2 point;
        float distance;
    } cases[] = {{{5, 5}, 0}, {{-3, 5}, 3}, {{13, 14}, 5}, {{5, -2}, 2}};
    for (auto& c : cases) EXPECT_NEAR(VokMath::DistanceToRectangle(square, c.point), c.distance, 1e-5f) << ToText(c.point);
    EXPECT_EQ(VokMath::DistancePointToLineSegment({3, 4}, {0, 0}, {0, 0}), 5);
    for (auto pivot : ValuesOf<VokPivot>()) EXPECT_EQ(VokMath::GetPivot(VokMath::GetPivotOffset(pivot)), pivot);
    EXPECT_EQ(VokMath::GetPivot({0, 1}), VokPivot::TopLeft);
    EXPECT_EQ(VokMath::GetPivot({1, 0}), VokPivot::BottomRight);
}

TEST(VokMath, LiesOverWhatAnotherCameraSees) {
    // The second camera sees ten times as much, so (2, 1) has to lie at (20, 10) there.
    auto world = New<Entity>("world")->AddComponent<Camera>(), own = New<Entity>("interface")->AddComponent<Camera>();
    world->isOrthographic = own->isOrthographic = true;
    world->orthographicSize = 5;
    own->orthographicSize = 50;
    auto parent = New<Entity>("parent"), mark = New<Entity>("mark", parent);
    // The moved parent shows that the place is converted: locally the mark has to stand at x =
    // -80.
    parent->Position({100, 0, 0});
    VokMath::OverlayPosition(mark, {2, 1, 8}, world, own);
    EXPECT_LT(glm::distance(mark->Position(), Vector3(20, 10, 8)), 0.01f);
}
