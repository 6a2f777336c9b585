/*
 * Checks triangle lists, the rim of a grid, flat meshes, line crossings, the edge of the screen
 * and a dragged knob against small inputs worked out by hand. Where the order of the triangles
 * matters the whole list is compared, and for the L only its properties are. Each test builds its
 * own objects, but the steps within the drag test build on one another.
 */
#include "util/Triangulator.h"
#include <gtest/gtest.h>
#include "graphics/Camera.h"
#include "graphics/Mesh.h"
#include "physics/Physics2D.h"
#include "ui/widgets/DragUIController.h"

TEST(Triangulator, CoversOutlines) {
    using Points = List<Vector2>;
    const Points square{{0, 0}, {1, 0}, {1, 1}, {0, 1}}, l{{0, 0}, {2, 0}, {2, 1}, {1, 1}, {1, 2}, {0, 2}};
    // The same square is given both ways round, since the direction of the outline changes which
    // places come out. Points on one line, too few points, and an L cut as a rectangle give an
    // empty list.
    const struct {
        Points points;
        TriangulatorType type;
        List<int> triangles;
    } cases[] = {{square, TriangulatorType::None, {3, 2, 1, 1, 0, 3}},
        {{{0, 0}, {0, 1}, {1, 1}, {1, 0}}, TriangulatorType::None, {0, 1, 2, 2, 3, 0}},
        {{{0, 0}, {1, 0}, {2, 0}}, TriangulatorType::None, {}}, {{{0, 0}, {1, 0}}, TriangulatorType::Rectangle, {}},
        {square, TriangulatorType::Rectangle, {0, 2, 1, 0, 3, 2}}, {l, TriangulatorType::Rectangle, {}}};
    for (auto& c : cases) {
        Triangulator cutter(c.points);
        cutter.triangulatorType = c.type;
        EXPECT_EQ(cutter.Triangulate(), c.triangles);
    }

    // Six corners need 6 - 2 = 4 triangles, so 12 places. Which triangles they are stays open:
    // each has to run clockwise, which makes its area negative, and subtracting them has to add up
    // to the area of the L, 2 + 1 = 3.
    const auto corners = Triangulator(l).Triangulate();
    ASSERT_EQ(corners.Count(), 12);
    float area = 0;
    for (int i = 0; i < 12; i += 3) {
        const float part = Shapes::Area({l[corners[i]], l[corners[i + 1]], l[corners[i + 2]]});
        EXPECT_LT(part, 0) << "clockwise";
        area -= part;
    }
    EXPECT_FLOAT_EQ(area, Shapes::Area(l));
}

TEST(Triangulator, RimOfAGrid) {
    List<Vector2> down, right, up, left;
    // The corner (0, 1) ends the upper edge and begins the left one, yet it may stand in the
    // outline only once.
    const List<Vector2> outline = BuildMeshTool::GetEdge({{0, 0}, {1, 0}, {0, 1}, {1, 1}}, down, right, up, left);
    EXPECT_EQ(outline, (List<Vector2>{{0, 0}, {1, 0}, {1, 1}, {0, 1}}));
    EXPECT_EQ(up, (List<Vector2>{{1, 1}, {0, 1}}));
    EXPECT_EQ(left, (List<Vector2>{{0, 1}, {0, 0}}));
}

TEST(GameUtils, MeshesOfOutlines) {
    auto collider = New<Entity>("shape")->AddComponent<PolygonCollider2D>();
    collider->points = {{1, 1}, {3, 1}, {3, 2}, {1, 2}};
    auto mesh = GameUtils::TA::CreateMeshByPolygon(*collider);
    // The outline spans 2 by 1 from (1, 1), so (3, 1) becomes ((3 - 1) / 2, 0) = (1, 0).
    EXPECT_EQ(mesh->uv, (List<Vector2>{{0, 0}, {1, 0}, {1, 1}, {0, 1}}));
    EXPECT_EQ(mesh->triangles.Count(), 6);
    EXPECT_EQ(mesh->bounds.Size(), Vector3(2, 1, 0));
    // Both points share x = 5, so the width is zero, and u has to be 0 instead of the result of 0
    // / 0.
    EXPECT_EQ(GameUtils::TA::GetAutoUV({{5, 0, 0}, {5, 2, 0}}), (List<Vector2>{{0, 0}, {0, 1}}));

    // A point is expected even when the answer is no: the second pair meets at x = 2, past the end
    // of the first line at 1, and the third at -2, before its start. Parallel lines give zero.
    const struct {
        Vector3 a, b, c, d;
        bool crosses;
        Vector3 point;
    } cases[] = {{{0, 0, 0}, {4, 0, 0}, {2, -1, 0}, {2, 1, 0}, true, {2, 0, 0}},
        {{0, 0, 0}, {1, 0, 0}, {2, -1, 0}, {2, 1, 0}, false, {2, 0, 0}},
        {{0, 0, 0}, {4, 0, 0}, {-2, -1, 0}, {-2, 1, 0}, false, {-2, 0, 0}},
        {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, false, {0, 0, 0}}};
    for (auto& c : cases) {
        // Starts away from zero, so that the parallel case shows that the point is written.
        Vector3 point(9);
        EXPECT_EQ(GameUtils::TA::GetCrossPoint(c.a, c.b, c.c, c.d, point), c.crosses);
        EXPECT_EQ(point, c.point);
    }
}

TEST(GameUtils, NearestRimOfTheScreen) {
    auto camera = New<Entity>("camera")->AddComponent<Camera>();
    camera->entity->tag = "MainCamera";
    camera->isOrthographic = true;
    camera->orthographicSize = 5;
    // Size 5 is half the height, so half the width is 5 times the aspect. From y = 4 the upper
    // edge at 5 is nearest.
    const float side = 5 * camera->Aspect();
    const auto [rim, corner] = GameUtils::GetOutsideScreenPoint({0.5f, 4});
    EXPECT_LT(glm::distance(rim, Vector2(0.5f, 5)) + glm::distance(corner, Vector2(-side, -5)), 0.01f);
}

TEST(DragUIController, StaysInItsBox) {
    auto drag = New<Entity>("knob")->AddComponent<DragUIController>();
    // A parent drawn at twice the size halves the way: 30 becomes 15.
    drag->parentZoom = 2;
    auto event = New<PointerEvent>();
    event->delta = {30, 0};
    drag->OnDrag(event);
    EXPECT_EQ(drag->entity->localPosition, Vector3(15, 0, 0));
    // 15 + 450 and -450 both leave the box, which ends at 100 and -100.
    event->delta = {900, -900};
    drag->OnDrag(event);
    EXPECT_EQ(drag->entity->localPosition, Vector3(100, -100, 0));
    drag->lockController = true;
    event->delta = {-30, 0};
    drag->OnDrag(event);
    EXPECT_EQ(drag->entity->localPosition.x, 100);
}
