#include "frame/Supply.h"
#include "graphics/Camera.h"
#include "graphics/Screen.h"
#include "physics/Physics2D.h"
#include "util/VokTool.h"

Vector2 VokTool::Rotation2Point(Vector2 point, float degrees) {
    const float c = std::cos(Rotation2Radian(degrees)), s = std::sin(Rotation2Radian(degrees));
    return {point.x * c - point.y * s, point.y * c + point.x * s};
}
Vector3 VokTool::Vector3FromAngle(float degrees, float magnitude) {
    return {std::cos(Rotation2Radian(degrees)) * magnitude, std::sin(Rotation2Radian(degrees)) * magnitude, 0};
}
float VokTool::RotationBetween360(float degrees) {
    const float rest = std::fmod(degrees, 360.0f);
    return rest < 0 ? rest + 360 : rest;
}
float VokTool::PointToAnger(Vector2 from, Vector2 to) {
    const Vector2 way = to - from;
    const float length = glm::length(way);
    const float angle = length < 1e-15f ? 0 : Radian2Rotation(std::acos(std::clamp(-way.x / length, -1.0f, 1.0f)));
    return way.y > 0 ? 360 - angle : angle;
}

float VokTool::GetZAngleByDirection(Vector2 direction) {
    float angle = -Radian2Rotation(std::atan(direction.x / direction.y));
    if (direction.y < 0) angle -= 180;
    return std::isnan(angle) ? 0 : angle;
}
void VokTool::LookAtDirection(const Ref<Entity>& object, Vector2 direction, float zOffset) {
    Vector3 rotation = object->Rotation();
    if (direction.y != 0) rotation.z = GetZAngleByDirection(direction);
    else if (direction.x != 0) rotation.z = direction.x > 0 ? -90.0f : 90.0f;
    rotation.z += zOffset;
    object->Rotation(rotation);
}
float VokTool::GetRotationZ(Vector2 normal) { return 360 - Radian2Rotation(std::atan2(normal.x, normal.y)); }

float VokTool::GetNearestRotation(float current, float goal) {
    const float rest = std::fmod(goal, 360.0f);
    const float above = rest > 0 ? rest : rest + 360, below = rest > 0 ? rest - 360 : rest;
    return std::abs(above - current) < std::abs(below - current) ? above : below;
}
Vector3 VokTool::GetNearestRotation(Vector3 current, Vector3 goal) {
    return {GetNearestRotation(current.x, goal.x), GetNearestRotation(current.y, goal.y), GetNearestRotation(current.z, goal.z)};
}

// ---- screen and world

Vector3 VokTool::WorldToScreenPos(Vector3 point, Ref<Camera> camera) {
    if (!camera) camera = Camera::Main();
    if (!camera) LogError("Camera can not be null");
    return camera->WorldToScreen(point);
}
Vector3 VokTool::ScreenToWorldPos(Vector2 point, Ref<Camera> camera) {
    if (!camera) camera = Supply<Camera>::Make();    // the game's, if one sees its interface
    if (!camera) camera = Camera::Main();
    return camera->ScreenToWorld(Vector3(point, 0));
}
Vector2 VokTool::GetCameraSizeInPixel(const Ref<Camera>& camera) { return GetCameraSizeInPixel(camera->orthographicSize); }
Vector2 VokTool::GetCameraSizeInPixel(float orthographicSize) {
    const float height = 2 * orthographicSize * 100;
    return {float(Screen::Width()) / float(Screen::Height()) * height, height};
}

// ---- plane shapes

bool VokTool::pointInTriangle(float x1, float y1, float x2, float y2, float x3, float y3, float x, float y) {
    const float area = (x1 - x3) * (y2 - y3) + (x3 - x2) * (y1 - y3);
    const float a = ((y3 - y1) * (x - x3) + (x1 - x3) * (y - y3)) / area,
                b = ((y2 - y3) * (x - x3) + (x3 - x2) * (y - y3)) / area, c = 1 - a - b;
    auto isShare = [](float value) { return value >= 0 && value <= 1; };    // false for a triangle without area
    return isShare(a) && isShare(b) && isShare(c);
}
bool VokTool::IsPositionInPoly(const List<Vector2>& polygon, Vector2 point) {
    bool isInside = false;
    for (int i = 0, j = polygon.Count() - 1; i < polygon.Count(); j = i++) {
        const Vector2 a = polygon[i], b = polygon[j];
        if ((point.y < b.y) != (point.y < a.y) && point.x < a.x + (point.y - a.y) * (b.x - a.x) / (b.y - a.y))
            isInside = !isInside;
    }
    return isInside;
}
bool VokTool::IsPointInArea(Vector3 point, Vector3 center, Vector3 size, float threshold) {
    const Vector3 half = size / 2.0f + threshold;
    return glm::all(glm::lessThanEqual(center - half, point)) && glm::all(glm::lessThanEqual(point, center + half));
}
List<Vector2> VokTool::GetNearestPaths(Vector2 point, const PolygonCollider2D& collider, Vector2& nearest) {
    float distance = std::numeric_limits<float>::max();
    for (Vector2 corner : collider.Outline()) {
        if (glm::distance(corner, point) >= distance) continue;
        distance = glm::distance(corner, point);
        nearest = corner;
    }
    return collider.points;
}

List<Vector3> VokTool::ExchangeSmoothCurve(const List<Vector3>& points, float smoothness) {
    if (points.IsEmpty()) throw Error("a curve needs a point");
    const int count = points.Count() * RoundToInt(std::max(smoothness, 1.0f));
    List<Vector3> curve;
    for (int i = 0; i < count; ++i) {
        const float share = count == 1 ? 0 : float(i) / float(count - 1);
        auto left = points;
        for (int last = left.Count() - 1; last > 0; --last)
            for (int k = 0; k < last; ++k) left[k] = Lerp(left[k], left[k + 1], share);
        curve.Add(left[0]);
    }
    return curve;
}
