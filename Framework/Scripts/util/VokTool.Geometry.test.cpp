#include <gtest/gtest.h>
#include "Engine/ui/Graphic.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "physics/Physics2D.h"
#include "util/SceneObjectEx.h"
#include "util/TransformEx.h"
#include "util/VectorEx.h"
#include "util/VokTool.h"

TEST(VokTool, KnowsAngles) {
    for (auto [way, angle] :
        {std::pair(Vector2(0, 1), 270.0f), {{1, 0}, 180.0f}, {{0, -1}, 90.0f}, {{-1, 0}, 0.0f}, {{0, 0}, 0.0f}})
        EXPECT_NEAR(VokTool::PointToAnger({0, 0}, way), angle, 0.01f);
    for (auto [way, angle] :
        {std::pair(Vector2(0, 1), 0.0f), {{1, 0}, -90.0f}, {{-1, 0}, 90.0f}, {{0, -1}, -180.0f}, {{0, 0}, 0.0f}})
        EXPECT_NEAR(VokTool::GetZAngleByDirection(way), angle, 0.01f);
    for (auto [current, goal, nearest] : {std::array{350.0f, 10.0f, 10.0f}, {10, 350, -10}, {0, 720, 0}})
        EXPECT_EQ(VokTool::GetNearestRotation(current, goal), nearest);
    EXPECT_EQ(VokTool::RotationBetween360(-30), 330);
    EXPECT_EQ(VokTool::RotationBetween360(720), 0);
}

TEST(VokTool, KnowsPlaneShapes) {
    EXPECT_TRUE(VokTool::IsPointInTriangle({1, 0, 5}, {0, 0, 0}, {2, 0, 0}, {0, 2, 0}));
    EXPECT_FALSE(VokTool::IsPointInTriangle({0, 0, 0}, {1, 1, 0}, {1, 1, 0}, {1, 1, 0}));
    const List<Vector2> square{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    EXPECT_TRUE(VokTool::IsPositionInPoly(square, {0.5f, 0.5f}));
    EXPECT_FALSE(VokTool::IsPositionInPoly(square, {1.5f, 0.5f}));
    EXPECT_TRUE(VokTool::IsPointInArea(Vector3(1.1f, 0, 0), Vector3(0), Vector3(2), 0.1f));
    const auto line = VokTool::ExchangeSmoothCurve({{0, 0, 0}, {5, 0, 0}}, 3);
    ASSERT_EQ(line.Count(), 6);
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(line[i].x, float(i), 0.001f);
    auto collider = New<Entity>()->AddComponent<PolygonCollider2D>();
    collider->points = square;
    collider->entity->Position({10, 0, 0});
    Vector2 nearest;
    EXPECT_EQ(VokTool::GetNearestPaths({12, 3}, *collider, nearest), square);
    EXPECT_EQ(nearest, Vector2(11, 1));
    Screen::SetSize(1920, 1080);
    EXPECT_NEAR(VokTool::GetCameraSizeInPixel(5).x, 1777.8f, 0.1f);
}

TEST(SceneObjectEx, FindsLevelByLevel) {
    auto root = New<Entity>("root"), a = New<Entity>("a", root), b = New<Entity>("b", root), below = New<Entity>("c", a);
    auto hidden = a->AddComponent<Image>(), seen = b->AddComponent<Image>(), deep = below->AddComponent<Image>();
    a->SetActive(false);
    EXPECT_TRUE(SceneObjectEx::GetComponentInChildrenByBFS<Image>(root) == hidden);
    EXPECT_TRUE(SceneObjectEx::GetComponentInChildrenByBFS<Image>(root, true) == seen);
    EXPECT_EQ(SceneObjectEx::GetComponentsInChildrenByBFS<Image>(root), (List<Ref<Image>>{hidden, seen, deep}));
    EXPECT_EQ(SceneObjectEx::GetComponentsInChildrenByBFS<Image>(root, true), (List<Ref<Image>>{seen}));
    EXPECT_EQ(TransformEx::DebugTransform(below), "root/a/c/");
    TransformExtension::SetLocalX(b, 5);
    EXPECT_EQ(b->localPosition.x, 5);
    TransformEx::ClearChildren(root);
    EXPECT_EQ(root->ChildCount(), 0);
}

TEST(RendererEvent, TellsEachTimeItComesBack) {
    auto camera = New<Entity>("eye")->AddComponent<Camera>();
    camera->isOrthographic = true;
    camera->entity->Position({0, 0, -10});
    auto wreck = New<Entity>("wreck");
    wreck->AddComponent<SpriteRenderer>()->sprite = Sprite::Create(New<Texture>(100, 100));
    auto event = wreck->AddComponent<RendererEvent>();
    string heard;
    event->On_BecameVisible.listeners += {nullptr, [&] { heard += '+'; }};
    event->On_BecameInvisible.listeners += {nullptr, [&] { heard += '-'; }};
    for (bool isOn : {true, false, true, false}) {
        wreck->SetActive(isOn);
        Frame::Step();
    }
    EXPECT_EQ(heard, "+-+-");
}

TEST(VectorEx, ReadsAndWritesColours) {
    EXPECT_EQ(ColorExtension::ToHex({1, 0.5f, 0, 1}), "FF8000FF");
    EXPECT_NEAR(ColorExtension::HexToColor("FF8000FF").g, 0.50196f, 0.0001f);
    for (const char* text : {"FF80", "GG8000FF", "-18000FF"}) EXPECT_THROW(ColorExtension::HexToColor(text), Error) << text;
    EXPECT_EQ(Vector2Ex::GetCenterAnchor({{0, 0}, {4, 2}, {2, 6}}), Vector2(2, 3));
    EXPECT_LT(glm::distance(Vector3Ex::GetRotate({1, 0, 0}, {0, 0, 1}, 90), Vector3(0, -1, 0)), 0.001f);
}
