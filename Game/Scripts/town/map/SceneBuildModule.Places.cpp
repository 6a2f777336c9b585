/*
 * Answers what may stand at a place, what stands there already and what lies under the finger.
 * Most questions go to one of two cell layouts, one for buildings and one for obstacles, or to the
 * layout of a given BuildingType. What is added here is the check of a whole group against itself,
 * the filter by ground area, the exact hit test on the screen and the plain test of overlapping
 * rectangles. The queries leave the saved records alone; MoveMapAllObject shifts them and then
 * tells the scene through an event.
 */
#include "scene/CameraModule.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"
#include "util/ListEx.h"

static Ref<CellLayout> Buildings() { return GridSystem::Layout(BuildingType::SceneObject); }
static Ref<CellLayout> Obstacles() { return GridSystem::Layout(BuildingType::ObstacleObject); }

// ---- may it stand there?

bool SceneBuildModule::IsCanPlaceBuilding(const Ref<CellObject>& object) const {
    return Buildings()->IsCanPlaceBuilding(*object);
}
bool SceneBuildModule::IsCanPlaceBuilding(int x, int y, float offsetX, float offsetY, float sizeX, float sizeY) const {
    return Buildings()->IsCanPlaceBuilding(x, y, {offsetX, offsetY}, {sizeX, sizeY});
}
bool SceneBuildModule::IsCanPlaceBuildings(const List<Ref<CellObject>>& objects) const {
    // Each object has to fit by itself and also beside the rest of the group, which the layout is
    // given as temporary buildings. The object is taken out of that list, or it would be tested
    // against itself.
    return objects.All([&](auto& object) {
        // The lower left corner plus the size gives the opposite corner: (3, 4) with size (2, 2)
        // reaches to (5, 6).
        const Vector2 low = object->LeftDownPos();
        return IsCanPlaceBuilding(object) && Buildings()->CheckPlacement(low, low + object->Size(),
                                                 objects.Where([&](auto& other) { return other != object; }));
    });
}
bool SceneBuildModule::CheckPlacement(Vector2 min, Vector2 max, const List<Ref<CellObject>>& temporaryBuildings) const {
    return Buildings()->CheckPlacement(min, max, temporaryBuildings);
}
// What the last check found. Some of it may have been put away since.
static List<Ref<CellObject>> Standing(const List<Ref<CellObject>>& objects) {
    // The cached lists may hold references whose object is gone; dropping them here lets callers
    // use each result without testing it.
    return objects.Where([](auto& object) { return bool(object); });
}
List<Ref<CellObject>> SceneBuildModule::GetOtherObstacles(const Ref<CellObject>& object) const {
    // The object just picks the layout by its buildingType. The list is what that layout cached,
    // so the check it should reflect has to run before this call.
    return Standing(GetCellLayout(object->buildingType)->GetCachedCellObjects());
}
List<Ref<CellObject>> SceneBuildModule::GetNearObjects(const Ref<CellObject>& object) const {
    return Standing(GetCellLayout(object->buildingType)->GetCacheNearbyObjects());
}
bool SceneBuildModule::HasBlock(const Ref<CellObject>& object) const { return Buildings()->HasBlock(*object); }
// Unlike the overload for an object, which asks the building layout, this one asks the obstacle
// layout about a rectangle of cells.
bool SceneBuildModule::HasBlock(Point2D point, Point2D size) const {
    return Obstacles()->IsBlock(point.x, point.y, size.x, size.y);
}
bool SceneBuildModule::HasObstacle(const Ref<CellObject>& object) const { return Obstacles()->HasObstacle(*object); }
bool SceneBuildModule::IsObstacle(Point2D point) const { return Obstacles()->IsObstacle(point.x, point.y); }
bool SceneBuildModule::IsMapOut(int x, int y) const { return Buildings()->IsMapOut(x, y); }
bool SceneBuildModule::IsMapOutOrObstacleByOwnerState(int x, int y) const {
    return IsMapOut(x, y) || Obstacles()->IsObstacleByOwnerState(x, y);
}
bool SceneBuildModule::HasCellObject(Point2D point) const { return Buildings()->HasCellObject(point); }

// ---- what stands there?

Ref<CellObject> SceneBuildModule::GetCellObjectByPoint(Point2D point, BuildingType type) const {
    return GetCellLayout(type)->GetCellObjectByPoint(point);
}
List<Ref<CellObject>> SceneBuildModule::GetCellObjectsByPoint(Point2D point) const {
    return Buildings()->GetCellObjectsByPoint(point);
}
List<Ref<CellObject>> SceneBuildModule::GetCellObjectsByPoints(BuildingType type, const List<Point2D>& points) const {
    return GetCellLayout(type)->GetCellObjectsByPoints(points);
}
List<Point2D> SceneBuildModule::GetCellObjectPoints(const Ref<CellObject>& object) const {
    return GetCellLayout(object->buildingType)->GetCellObjectPoints(*object);
}
List<Point2D> SceneBuildModule::GetCellObjectAroundPoint(
    const Ref<CellObject>& object, bool includeCorner, BuildingType type) const {
    return GetCellLayout(type)->GetCellObjectAroundPoint(*object, includeCorner);
}
List<Point2D> SceneBuildModule::GetCellObjectAroundPointByInArea(
    const Ref<CellObject>& object, bool includeCorner, BuildingType type, int areaIndex) const {
    const auto ring = GetCellObjectAroundPoint(object, includeCorner, type);
    auto ground = GroundMap();
    // Without a ground map the areas are unknown, so the whole ring is returned unfiltered instead
    // of an empty list.
    if (!ground) return LogWarning("GetCellObjectAroundPointByInArea: 无法获取GroundObjectMap实例"), ring;
    return ring.Where([&](auto& point) { return ground->GetGroundPointAreaIndex(point) == areaIndex; });
}

List<Point2D> SceneBuildModule::GetCanPoints(Vector3 worldPosition, int maxRadius) const {
    return Buildings()->GetCanPoints(worldPosition, maxRadius);
}
Vector3 SceneBuildModule::FindRandomWalkablePoint(float radius, Vector3 worldPosition) const {
    // Rounding up keeps the search from being smaller than asked: a radius of 2.3 searches with 3,
    // so the point found may lie a little beyond the radius.
    const auto free = GetCanPoints(worldPosition, ToInt(std::ceil(radius)));
    if (free.IsEmpty())
        return LogWarning("[FindRandomWalkablePoint] 在位置 {0} 半径 {1} 内未找到可行走点", worldPosition, radius), Vector3(0);
    const Point2D point = ListEx::GetRandom(free);
    // Half a cell is added to reach the middle: cell (4, 7) gives (4.5, 7.5) before the change to
    // world coordinates.
    return Buildings()->GetWorldPosition(
        float(point.x) + 0.5f, float(point.y) + 0.5f);    // nobody stands on the border of a house
}

// ---- under the finger

static Vector3 PlaceOnLayer(Vector2 screenPosition, const CellLayout& layout) {
    // The camera turns the screen position into a world position and the layout turns that into
    // cell coordinates. Fractions matter to the caller that tests exact borders.
    return layout.WorldPositionToPoint(ModuleControl::CameraModule->ScreenToWorldPoint(screenPosition));
}
Ref<CellObject> SceneBuildModule::GetCellObjectByScreenPosition(Vector2 screenPosition, BuildingType type) const {
    auto layout = GetCellLayout(type);
    return As<CellObject>(layout->GetCellObjectByPoint(PlaceOnLayer(screenPosition, *layout)));
}
List<Ref<CellObject>> SceneBuildModule::GetCellObjectsByScreenPosition(Vector2 screenPosition, BuildingType type) const {
    auto layout = GetCellLayout(type);
    const Vector2 place(PlaceOnLayer(screenPosition, *layout));
    const Point2D cell{ToInt(place.x), ToInt(place.y)};
    // The touched cell itself must be occupied; an object in a neighbouring cell is not enough to
    // go on.
    if (!layout->HasCellObject(cell)) return {};
    // Candidates come from the touched cell and its neighbours towards +x and +y, and their real
    // rectangles then decide. A touch at (4.8, 7.2) looks in (4, 7), (5, 7), (4, 8) and (5, 8). An
    // object from (4.5, 7) with size (2, 2) is kept, while one that starts at (5, 7) is dropped
    // because 4.8 is less than 5.
    return layout->GetCellObjectsByPoints({cell, cell + Point2D{1, 0}, cell + Point2D{0, 1}, cell + Point2D::One})
        .Where([&](auto& object) {
        const Vector2 low = object->LeftDownPos(), high = low + object->Size();
        return place.x >= low.x && place.y >= low.y && place.x <= high.x && place.y <= high.y;
    });
}

// ---- one beside the other

bool SceneBuildModule::IsPointAreaOverlapping(Vector2 originMin, Vector2 originMax, Vector2 targetMin, Vector2 targetMax) {
    // The comparisons are strict, so rectangles that merely share an edge do not overlap. With x
    // from 0 to 2 and from 2 to 4, the test 2 < 2 fails.
    return originMin.x < targetMax.x && targetMin.x < originMax.x && originMin.y < targetMax.y && targetMin.y < originMax.y;
}
bool SceneBuildModule::IsBuildingOverlapping(const List<Ref<CellObject>>& buildings, const Ref<CellObject>& target) {
    // The target should not be in the list itself, since a rectangle with any area overlaps its
    // own copy.
    return buildings.Any([&](auto& building) {
        return IsPointAreaOverlapping(
            building->LeftDownPos(), building->RightUpPos(), target->LeftDownPos(), target->RightUpPos());
    });
}

void SceneBuildModule::MoveMapAllObject(Point2D offset) {
    auto layout = GetBuildingSaveData();
    // With no layout nothing moves and no event is posted.
    if (!layout) return;
    // The records are changed in place. Buildings, fixed objects and ground all take the same
    // shift, so they keep their places relative to each other, and the fractional offset of a
    // building is left as it is.
    for (auto& [uid, record] : layout->dynamicCellObjectSaveDatas) record->point = record->point + offset;
    for (auto& [uid, record] : layout->staticCellObjectSaveDatas) record->point = record->point + offset;
    for (auto& record : layout->groundObjectSaveDatas) record->point = record->point + offset;
    // Posted after the last record has moved, so that a listener does not read a layout that is
    // half shifted.
    SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
}
