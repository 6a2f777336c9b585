/*
 * Turns flat points into triangles, outlines and meshes, and works out texture coordinates and
 * crossing points. DrawMesh joins the parts: it lays the polygon out as vertices and takes the
 * indices from a Triangulator, and CreateMeshByPolygon adds coordinates from GetAutoUV. The
 * rectangle search and GetEdge work on point lists alone.
 */
#include "util/Triangulator.h"
#include "graphics/Camera.h"
#include "graphics/Mesh.h"
#include "graphics/Screen.h"
#include "physics/Physics2D.h"
#include "util/VokTool.h"

static constexpr float SamePlace = 1e-5f;

List<int> Triangulator::BuildTriangulateByRectangle() const {
    List<int> triangles;
    const int count = m_points.Count();
    // Tries each point as the lower left corner of a rectangle, with the row following it in the
    // list and the column preceding it. For (0, 0), (2, 0), (2, 1), (0, 1) only the first point
    // fits, and the triangles are 0, 2, 1 and 0, 3, 2.
    for (int i = 0; i < count && count > 2; ++i) {
        const Vector2 leftDown = m_points[i];
        const auto isOnRow = [&](int place) { return std::abs(m_points[place].y - leftDown.y) < SamePlace; };
        const auto isOnColumn = [&](int place) { return std::abs(m_points[place].x - leftDown.x) < SamePlace; };
        Log("开始判断点=>>>>>>>>>>>>>>>>>>: {0}", leftDown);
        if (i + 1 == count || !isOnRow(i + 1) || m_points[i + 1].x < leftDown.x) {
            Log("没有右下角点: {0}", leftDown);
            continue;
        }
        Vector2 rightDown = leftDown;
        // The assignment sits inside the Log argument: without the log call the corner would no
        // longer move to the end of the row. The same holds for the column below.
        for (int next = i + 1; next < count && isOnRow(next); ++next) Log("右下角点: {0}", rightDown = m_points[next]);
        int before = GameUtils::LoopIndex(i - 1, count);
        Log("起始左上角点：{0}", m_points[before]);
        if (m_points[before].y <= leftDown.y || !isOnColumn(before)) {
            Log("没有左上角点: {0}", leftDown);
            continue;
        }
        Vector2 leftUp = leftDown;
        // Walks backwards and wraps round the list; stopping at i keeps it from circling for ever
        // when all points share one column.
        for (; before != i && isOnColumn(before); before = GameUtils::LoopIndex(before - 1, count))
            Log("左上角点: {0}", leftUp = m_points[before]);
        const Vector2 rightUp(rightDown.x, leftUp.y);
        const auto placeOf = [&](Vector2 wanted) {
            return m_points.FindIndex([=](Vector2 point) { return glm::distance(point, wanted) < SamePlace; });
        };
        // The fourth corner must be a point of the list itself, because triangles can only refer
        // to existing indices.
        const int corner = placeOf(rightUp);
        if (corner < 0) {
            Log("没有右上角点: {0}  {1}  {2}", leftDown, rightDown, leftUp);
            continue;
        }
        // Both triangles run clockwise with y pointing up.
        for (int place : {placeOf(leftDown), corner, placeOf(rightDown), placeOf(leftDown), placeOf(leftUp), corner})
            triangles.Add(place);
        Log("生成矩形三角形: leftDownPoint{0}  rightDownPoint{1}  leftUpPoint{2}   rightUpPoint{3}  ", leftDown, rightDown,
            leftUp, rightUp);
    }
    return triangles;
}

List<Vector2> BuildMeshTool::GetEdge(const List<Vector2>& inMapCellPoint, Lines& byX, Lines& byY, List<Vector2>& downEdge,
    List<Vector2>& rightEdge, List<Vector2>& upEdge, List<Vector2>& leftEdge) {
    // The maps and edge lists are only added to, so anything already in them ends up in the
    // outline.
    for (auto point : inMapCellPoint) byX[point.x].AddOnce(point);
    for (auto point : inMapCellPoint) byY[point.y].AddOnce(point);
    // Takes the line by value, so that sorting leaves the map's list as it is. A line of one point
    // is both its first and its last.
    const auto ends = [](List<Vector2> line, int axis) {
        line.SortBy([axis](Vector2 point) { return point[axis]; });
        return std::pair(line.First(), line.Last());
    };
    for (auto& [x, column] : byX) {
        const auto [low, high] = ends(column, 1);
        downEdge.Add(low);
        upEdge.Add(high);
    }
    for (auto& [y, row] : byY) {
        const auto [left, right] = ends(row, 0);
        rightEdge.Add(right);
        leftEdge.Add(left);
    }
    // The upper edge runs from right to left and the left one downwards. The other two keep the
    // order in which the maps are walked.
    upEdge.SortBy([](Vector2 point) { return -point.x; });
    leftEdge.SortBy([](Vector2 point) { return -point.y; });
    List<Vector2> outline;
    for (auto* edge : {&downEdge, &rightEdge, &upEdge, &leftEdge}) ListEx::AddRangeCE(outline, *edge);
    return outline;
}

// ---- meshes

static List<Vector3> Flat(const List<Vector2>& points) {
    return points.Select([](Vector2 point) { return Vector3(point, 0); });
}

Ref<Mesh> GameUtils::Graphical::DrawMesh(Ref<Mesh> mesh, const List<Vector2>& poly) {
    if (!mesh) mesh = New<Mesh>();
    mesh->Clear();
    // The vertices keep the order of poly, so the triangulator's indices fit them.
    mesh->vertices = Flat(poly);
    mesh->triangles = Triangulator(poly).Triangulate();
    mesh->RecalculateBounds();
    return mesh;
}
Ref<Mesh> GameUtils::TA::CreateMeshByPolygon(const PolygonCollider2D& polygonCollider2D) {
    auto mesh = Graphical::DrawMesh(nullptr, polygonCollider2D.points);
    mesh->uv = GetAutoUV(mesh->vertices);
    return mesh;
}
List<Vector2> GameUtils::TA::GetAutoUV(const List<Vector3>& vertices) {
    if (vertices.IsEmpty()) return {};
    // Stretches the bounding box to the range 0 to 1: between the corners (2, 1) and (6, 3) the
    // point (4, 2) gets (0.5, 0.5).
    Vector2 low(vertices[0]), high = low;
    for (auto& vertex : vertices) {
        low = glm::min(low, Vector2(vertex));
        high = glm::max(high, Vector2(vertex));
    }
    const Vector2 size =
        glm::max(high - low, Vector2(std::numeric_limits<float>::min()));    // without width all lies at its left edge
    return vertices.Select([=](Vector3 vertex) { return (Vector2(vertex) - low) / size; });
}
List<Vector2> GameUtils::TA::GetUVByCamera(
    const Ref<Camera>& uvC, const List<Vector3>& vertices, const Ref<Entity>& objectTransform) {
    const Vector3 place = objectTransform->Position();
    // Only the object's position is added, not its rotation or scale. A vertex at pixel 480 of
    // 1920 gets 0.25.
    return vertices.Select([&](Vector3 vertex) { return Vector2(uvC->WorldToScreen(vertex + place)) / uvC->PixelSize(); });
}
bool GameUtils::TA::GetCrossPoint(
    Vector3 lineAPointA, Vector3 lineAPointB, Vector3 lineBPointA, Vector3 lineBPointB, Vector3& crossPoint) {
    crossPoint = Vector3(0);
    const Vector3 a = lineAPointB - lineAPointA, b = lineBPointB - lineBPointA;
    const Vector3 normal = glm::cross(a, b);
    // Parallel lines, or one without length, have no normal; leaving here also avoids a division
    // by zero.
    if (glm::length(normal) < 1e-6f) return false;
    // For (0, 0, 0) to (2, 2, 0) and (0, 2, 0) to (2, 0, 0) the factor is 32 / 64 = 0.5, which
    // gives (1, 1, 0). The lines are taken to lie in one plane.
    crossPoint = lineAPointA + a * (glm::dot(glm::cross(lineBPointA - lineAPointA, b), normal) / glm::dot(normal, normal));
    const auto isWithin = [](Vector3 way, Vector3 part) {
        const float share = glm::dot(way, part) / glm::dot(way, way);
        return share >= 0 && share <= 1;
    };
    // A crossing beyond either end returns false, though crossPoint still holds it.
    return isWithin(a, crossPoint - lineAPointA) && isWithin(b, crossPoint - lineBPointA);
}

std::pair<Vector2, Vector2> GameUtils::GetOutsideScreenPoint(Vector2 pos, const Ref<Camera>& camera) {
    const Vector2 seen(VokTool::WorldToScreenPos(Vector3(pos, 0))), size = camera ? camera->PixelSize() : Screen::Size();
    // The feet of the point on the four screen edges; the nearest comes first after sorting. On a
    // screen of 100 by 50 the point (10, 20) gets (0, 20), and the corner farthest from it is
    // (100, 50).
    List<Vector2> rim{{seen.x, 0}, {seen.x, size.y}, {0, seen.y}, {size.x, seen.y}};
    rim.SortBy([=](Vector2 point) { return glm::distance(point, seen); });
    const Vector2 corner(seen.x < size.x / 2 ? size.x : 0, seen.y < size.y / 2 ? size.y : 0);
    return {Vector2(VokTool::ScreenToWorldPos(rim[0])), Vector2(VokTool::ScreenToWorldPos(corner))};
}
