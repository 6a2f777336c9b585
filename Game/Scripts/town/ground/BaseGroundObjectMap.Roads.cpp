/*
 * Answers questions about the roads in roadMapList: whether a straight stretch is long enough,
 * which cells hang together, and a random walk along them. The searches copy the list into a hash
 * set first, so that testing a neighbour does not scan the whole list. Cells join by their four
 * sides, never by corners. CheckAreas stands apart and fills the area lookup on first use.
 */
#include "town/grid/CellLayout.h"
#include "town/ground/BaseGroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "util/ListEx.h"

constexpr Point2D directions[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

bool BaseGroundObjectMap::CalculateMaxConsecutive(int demandCount) const {
    const std::unordered_set<Point2D> roads(roadMapList.begin(), roadMapList.end());
    auto isLong = [&](Point2D start, Point2D step) {
        if (roads.contains(start - step)) return false;    // counted from its end
        int length = 1;
        // Stops as soon as the demand is met. For roads (0,0), (0,1), (0,2) and a demand of 3,
        // only (0,0) is counted upwards, and it reaches 3.
        for (Point2D next = start + step; length < demandCount && roads.contains(next); next = next + step) ++length;
        return length >= demandCount;
    };
    return roadMapList.Any([&](auto& road) { return isLong(road, {0, 1}) || isLong(road, {1, 0}); });
}

List<Point2D> BaseGroundObjectMap::GetRoad(Point2D start) const {
    const std::unordered_set<Point2D> roads(roadMapList.begin(), roadMapList.end());
    std::unordered_set<Point2D> known{start};
    List<Point2D> road{start};
    // Breadth first, with road as its own queue: it grows during the loop, hence the index instead
    // of iterators. start is in the result even when it is no road.
    for (int i = 0; i < road.Count(); ++i)
        for (auto& step : directions)
            if (const Point2D next = road[i] + step; roads.contains(next) && known.insert(next).second) road.Add(next);
    return road;
}

List<Vector3> BaseGroundObjectMap::GetRoadPath(Point2D start, int step, List<Point2D>& path) const {
    const auto road = GetRoad(start);
    std::unordered_set<Point2D> free(road.begin(), road.end());
    // Cells leave free once visited, so the walk never crosses itself. It may end before step
    // cells in a dead end, and path does not contain start.
    free.erase(start);
    path.Clear();
    for (Point2D here = start; step > 0; --step) {
        List<Point2D> next;
        for (auto& side : directions)
            if (free.contains(here + side)) next.Add(here + side);
        if (next.IsEmpty()) break;
        here = path.Add(ListEx::GetRandom(next));
        free.erase(here);
    }
    return path.Select([this](auto& cell) { return GetWorldPos(cell); });
}

Vector3 BaseGroundObjectMap::GetRandomRoadPoint(Point2D& cell) const {
    cell = ListEx::GetRandom(roadMapList);
    return GetWorldPos(cell);
}
Vector3 BaseGroundObjectMap::GetWorldPos(Point2D cell) const {
    // The size's y runs along the world's z. Half a size moves from the cell's corner to its
    // middle.
    const Vector3 size = SceneBuildModule->cellSize;
    return SceneBuildModule->GetCellLayout(BuildingType::SceneObject)->GetWorldPosition(float(cell.x), float(cell.y)) +
           Vector3(size.x, 0, size.y) * 0.5f;
}

BaseGroundObjectMap& BaseGroundObjectMap::CheckAreas() {
    if (groundPointLinkAreaIndex.IsEmpty()) {
        // A point in both lists ends up with the obstacle area, as that list is written last.
        for (auto& [point, area] : defaultGroundPointsList)
            defaultGroundPointsCache.insert(point), groundPointLinkAreaIndex[point] = area;
        for (auto& [point, area] : obstacleGroundPointsList)
            obstacleGroundPointsCache.insert(point), groundPointLinkAreaIndex[point] = area;
    }
    return *this;
}
