#include "town/grid/CellLayout.h"
#include "player/PlayerModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

DESCRIBE(CellLayout, BaseObject);

int CellLayout::xMax() { return SceneBuildModule->GetMapSize().x; }
int CellLayout::yMax() { return SceneBuildModule->GetMapSize().y; }

static bool Refuse(BlockType why) {
    ModuleControl::InputControlModule->lastBlockType = why;
    return true;
}

// ---- who stands where

CellLayout::Area CellLayout::AreaOf(const ICellObject& object) {
    const Point2D size = object.dmapData->decorateData->size.GetPoint2D();
    const Vector2 offset = object.Offset();
    return {object.X() - (offset.x < 0), object.Y() - (offset.y < 0), size.x + (offset.x != 0), size.y + (offset.y != 0)};
}

List<Point2D> CellLayout::GetCellObjectPointsAndOutlineArea(const ICellObject& object, int width) const {
    const Area area = AreaOf(object);
    List<Point2D> points;
    for (int y = area.y - width; y < area.y + area.height + width; ++y)
        for (int x = area.x - width; x < area.x + area.width + width; ++x) points.Add({x, y});
    return points;
}

List<Point2D> CellLayout::GetCellObjectAroundPoint(const ICellObject& object, bool withCorners) const {
    const Point2D size = object.dmapData->decorateData->size.GetPoint2D();
    const int left = object.X() - 1, bottom = object.Y() - 1, right = object.X() + size.x, top = object.Y() + size.y;
    List<Point2D> points;    // against the clock, from the lower left corner
    for (int x = left; x < right; ++x) points.Add({x, bottom});
    for (int y = bottom; y < top; ++y) points.Add({right, y});
    for (int x = right; x > left; --x) points.Add({x, top});
    for (int y = top; y > bottom; --y) points.Add({left, y});
    if (!withCorners)
        points.RemoveWhere(
            [&](auto& point) { return (point.x == left || point.x == right) && (point.y == bottom || point.y == top); });
    return points;
}

const List<Ref<ICellObject>>* CellLayout::At(Point2D point) const {
    return IsInside(point.x, point.y) ? _cellObjectsPointLink.Find(PointToIndex(point)) : nullptr;
}
List<Ref<ICellObject>> CellLayout::GetICellObjectsByPoint(Point2D point) const {
    auto* there = At(point);
    return there ? *there : List<Ref<ICellObject>>();
}
Ref<ICellObject> CellLayout::GetICellObjectByPoint(Point2D point) const {
    auto* there = At(point);
    return there && !there->IsEmpty() ? there->First() : nullptr;
}

Ref<ICellObject> CellLayout::GetCellObjectByPoint(Vector3 position) const {
    for (auto& object : GetICellObjectsByPoint({ToInt(position.x), ToInt(position.y)}))
        if (Rect{float(object->X()), float(object->Y()), object->Size().x, object->Size().y}.Contains(Vector2(position)))
            return object;
    return nullptr;
}

List<Ref<CellObject>> CellLayout::GetCellObjectsByPoints(const List<Point2D>& points) const {
    List<Ref<CellObject>> found;
    for (auto& point : points)
        if (auto* there = At(point))
            for (auto& object : *there)
                if (auto known = As<CellObject>(object)) found.AddOnce(known);
    return found;
}

List<Ref<CellObject>> CellLayout::GetCellObjectsByPoints(int x, int y, Point2D size) const {
    List<Point2D> points;
    for (int row = y - 1; row <= y + size.y; ++row)
        for (int column = x - 1; column <= x + size.x; ++column) points.Add({column, row});
    return GetCellObjectsByPoints(points);
}

List<Ref<CellObject>> CellLayout::FindCellObjects(const std::function<bool(const Ref<CellObject>&)>& test) const {
    List<Ref<CellObject>> found;
    if (test)
        for (auto& [uid, object] : _cellObjectsUIdLink)
            if (auto known = As<CellObject>(object); known && test(known)) found.Add(known);
    return found;
}
List<Ref<CellObject>> CellLayout::GetCellObjects(const string& buildingObjectId) const {
    auto* kind = _kinds.Find(buildingObjectId);
    return kind ? kind->Values().Where([](auto& object) { return bool(object); }) : List<Ref<CellObject>>();
}

bool CellLayout::IsCanPickUpPoint(Point2D point) const {
    auto object = GetCellObjectByPoint(point);
    return object && !object->IsCanPickUp();
}

// ---- coming and going

void CellLayout::Mark(const ICellObject& object, const Area& area, bool value) {
    if (object.GetBuildingType() == ::BuildingType::SceneObject) SetBuilding(area.x, area.y, area.width, area.height, value);
    else SetObstacle(area.x, area.y, area.width, area.height, value);
}

void CellLayout::Add(const Ref<ICellObject>& object) {
    const Area area = AreaOf(*object);
    cellObjects.Add(object);
    const bool isBuilding = object->GetBuildingType() == ::BuildingType::SceneObject;
    if (area.x >= 0 && area.y >= 0 && (isBuilding || !SceneBuildModule->IsLoadingMap()))
        Mark(*object, area, true);    // the loading marks obstacles itself
    for (auto& point : GetCellObjectPoints(*object))
        if (IsInside(point.x, point.y)) _cellObjectsPointLink[PointToIndex(point)].AddOnce(object);
    _cellObjectsUIdLink[object->GetUId()] = object;
    if (auto known = As<CellObject>(object)) _kinds[known->buildingObjectId][known->GetUId()] = known;
    try {
        OnAdd(object);
    } catch (const std::exception& error) {
        LogException(error);
        LogError("建筑物初始化失败，请检查：{0} {1}", object->GetUId(), object);
    }
}

void CellLayout::Remove(const Ref<ICellObject>& object) {
    if (object->X() == -1 || object->Y() == -1) return;
    const Area area = AreaOf(*object);
    cellObjects.Remove(object);
    for (auto& point : GetCellObjectPoints(*object))
        if (auto* there = _cellObjectsPointLink.Find(PointToIndex(point))) there->Remove(object);
    _cellObjectsUIdLink.Remove(object->GetUId());
    if (auto known = As<CellObject>(object))
        if (auto* kind = _kinds.Find(known->buildingObjectId)) kind->Remove(known->GetUId());
    Mark(*object, area, false);
    OnRemove(object);
    Log("{0} 移除格子对象：{1} {2} 位置：{3},{4}  size:{5},{6}", object->GetBuildingType(), object->GetUId(), object, area.x,
        area.y, area.width, area.height);
}

void CellLayout::PickUp(const Ref<ICellObject>& object) {
    if (!InputControlModule->IsCreateMode()) Remove(object);
}

void CellLayout::ClearCellObjects() {
    for (auto& object : List(cellObjects))
        Guard([&] {
            Remove(object);
            if (!object->IsStaticCellObject()) object->entity->Destroy();
        });
}

void CellLayout::RecycleAll() { SetBuilding(0, 0, xMax(), yMax(), false); }

// ---- cells and places

static Vector3 TurnAboutZ(Vector3 v, float degrees) {
    const float angle = glm::radians(degrees), c = std::cos(angle), s = std::sin(angle);
    return {v.x * c - v.y * s, v.x * s + v.y * c, v.z};
}
/// Its own scale does not count: it bounces when it is taken up.
static float ScaleAround(const Entity& object) {
    auto parent = object.Parent();
    return parent ? parent->WorldScale().x : 1;
}
static Vector2 CellSize() { return Vector2(ModuleControl::SceneBuildModule->cellSize); }
static Vector2 CellOffset() {
    const auto offset = ModuleControl::SceneBuildModule->GetMapCellOffset();
    return {float(offset.x), float(offset.y)};
}

Vector3 CellLayout::LocalToPoint(Vector3 position) const { return Vector3(Vector2(position) / CellSize() + CellOffset(), 0); }
Vector3 CellLayout::GetPoint(Vector3 localPosition, float width, float height) const {
    const Vector2 cell = CellSize();
    return Vector3((Vector2(TurnAboutZ(localPosition, -entity->localRotation.z)) - cell * Vector2(width, height) / 2.0f) / cell +
                       CellOffset(),
        0);
}
Vector3 CellLayout::GetPoint(const ICellObject& object, Vector3 localPosition) const {
    return GetPoint(localPosition * ScaleAround(*object.entity), object.Size().x, object.Size().y);
}
Vector3 CellLayout::GetPositionLocal(float x, float y) const { return Vector3((Vector2(x, y) - CellOffset()) * CellSize(), 0); }
Vector3 CellLayout::GetMaxPosistion() const { return GetPositionLocal(float(xMax()), float(yMax())); }
Vector3 CellLayout::GetMapRandomPosition() const {
    const Vector3 low = GetPositionLocal(0, 0), high = GetMaxPosistion();
    const float x = Random(low.x, high.x);
    return {x, Random(low.y, high.y), 0};
}
Vector3 CellLayout::GetOffsetAutoMoveToPosition(const Entity& object, float x, float y, Vector2 size, Vector2 offset) const {
    const Vector3 center = GetPositionLocal(x + offset.x, y + offset.y) + Vector3(CellSize() * size / 2.0f, 0);
    return TurnAboutZ(center, object.localRotation.z) / ScaleAround(object);
}
Vector3 CellLayout::GetAutoMoveToPosition(const ICellObject& object) const {
    return GetOffsetAutoMoveToPosition(*object.entity, float(object.X()), float(object.Y()), object.Size(), object.Offset());
}

void CellLayout::AutoUpdatePoint(ICellObject& object) const {
    const Vector3 place = GetPoint(object);
    object.Point({RoundToInt(place.x), RoundToInt(place.y)});
    object.Offset({place.x - float(object.X()), place.y - float(object.Y())});
}
void CellLayout::UpdateCellObjectPosition(const Ref<ICellObject>& object) const {
    const Vector3 place = GetAutoMoveToPosition(*object);
    object->entity->localPosition = {place.x, place.y, object->entity->localPosition.z};
}
void CellLayout::LookToCellObjectPosition(const Ref<ICellObject>& object) const {
    AutoUpdatePoint(*object);
    UpdateCellObjectPosition(object);
}
Point2D CellLayout::LookToCellObjectPosition(const Ref<Entity>& object, Vector2 size) const {
    const Vector3 place = GetPoint(*object, size);
    const Point2D point{RoundToInt(place.x), RoundToInt(place.y)};
    object->localPosition = GetAutoMoveToPosition(*object, float(point.x), float(point.y), size);
    return point;
}

// ---- marks

void CellLayout::SetBuilding(int x, int y, int width, int height, bool value) {
    auto& marks = GridSystem::Instance()->buildingPoint2Ds;
    if (marks.IsEmpty()) return;
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column) {
            const int index = PointToIndex({column, row});
            if (IsInside(column, row)) marks[index] = value;
            else if (value) LogError("建筑物超出索引：{0},{1}    index:{2}/{3}", column, row, index, marks.Count());
        }
}
void CellLayout::SetObstacle(int x, int y, int width, int height, bool value) {
    auto& marks = GridSystem::Instance()->obstaclePoint2Ds;
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column)
            if (IsInside(column, row) && PointToIndex({column, row}) < marks.Count()) marks[PointToIndex({column, row})] = value;
}

static bool IsMarked(const List<bool>& marks, int x, int y) {
    const int index = CellLayout::PointToIndex({x, y});
    return index >= 0 && index < marks.Count() && marks[index];
}
template <class F> static bool AnyCell(int x, int y, int width, int height, F test) {
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column)
            if (test(column, row)) return true;
    return false;
}

/// In steps of a whole cell from the corner on.
template <class F> static bool AnySample(float x, float y, float width, float height, F test) {
    for (float row = y; row < y + height; ++row)
        for (float column = x; column < x + width; ++column)
            if (test(ToInt(std::floor(column)), ToInt(std::floor(row)))) return true;
    return false;
}

/// Neighbours may overlap by this share of a cell.
static constexpr float Tolerance = 0.05f;

bool CellLayout::IsMapOut(int x, int y) const {
    return !IsInside(x, y) || IsMarked(GridSystem::Instance()->mapOutPoint2Ds, x, y);
}
bool CellLayout::IsMapOut(int x, int y, int width, int height) const {
    return AnyCell(x, y, width, height, [this](int a, int b) { return IsMapOut(a, b); });
}
/// Only two corners, and a hair's breadth doesn't matter: what could ever be placed may stay.
bool CellLayout::IsMapOut(int x, int y, Vector2 offset, Vector2 size) const {
    const auto isOut = [this](Vector2 corner) { return IsMapOut(ToInt(std::floor(corner.x)), ToInt(std::floor(corner.y))); };
    const Vector2 first = Vector2(float(x), float(y)) + offset, last = first + glm::ceil(size) - 1.0f;
    return (isOut(first) || isOut(last)) && (isOut(first + Tolerance) || isOut(last + Tolerance));
}
bool CellLayout::IsBuilding(int x, int y) const {
    return IsInside(x, y) && IsMarked(GridSystem::Instance()->buildingPoint2Ds, x, y);
}
bool CellLayout::IsObstacle(int x, int y) const {
    return IsInside(x, y) && IsMarked(GridSystem::Instance()->obstaclePoint2Ds, x, y);
}
bool CellLayout::IsObstacle(int x, int y, int width, int height) const {
    return AnyCell(x, y, width, height, [this](int a, int b) { return IsObstacle(a, b); });
}
bool CellLayout::IsObstacle(float x, float y, float width, float height) const {
    return AnySample(x, y, width, height, [this](int a, int b) { return IsObstacle(a, b); });
}
bool CellLayout::IsObstacleByAll(float x, float y, float width, float height) const {
    auto at = [this](float a, float b) { return IsObstacle(ToInt(std::floor(a)), ToInt(std::floor(b))); };
    const float right = x + width - 0.01f, top = y + height - 0.01f;
    return at(x, y) && at(right, y) && at(x, top) && at(right, top);
}
bool CellLayout::HasObstacle(const ICellObject& object) const {
    return IsObstacleByAll(object.LeftDownPos().x, object.LeftDownPos().y, object.Size().x, object.Size().y);
}

bool CellLayout::IsRoad(int x, int y) const {
    auto map = GroundObjectMap::Instance();
    auto ground = map ? map->GetGroundObjectSaveDataByPoint({x, y}) : nullptr;
    return ground && ground->IsRoad();
}
bool CellLayout::IsWater(int x, int y) const {
    auto map = GroundObjectMap::Instance();
    auto ground = map ? map->GetGroundObjectSaveDataByPoint({x, y}) : nullptr;
    return ground && StartsWith(ground->GetShowGroundId(), GroundId::Water);
}

// ---- may something stand there?

/// Things stand between the cells, too: those under their far edges count.
template <class F> static bool AnyTouched(Vector2 start, Vector2 size, F test) {
    const Vector2 first = glm::floor(start + Tolerance), last = glm::floor(start + size - Tolerance);
    return AnyCell(ToInt(first.x), ToInt(first.y), ToInt(last.x - first.x) + 1, ToInt(last.y - first.y) + 1, test);
}

bool CellLayout::IsBlock(int x, int y) const {
    if (IsMapOut(x, y)) return Refuse(BlockType::MapOut);
    if (IsBuilding(x, y)) return Refuse(BlockType::Building);
    return IsObstacle(x, y) && Refuse(BlockType::Obstacle);
}
bool CellLayout::IsBlock(int x, int y, int width, int height) const {
    return AnyCell(x, y, width, height, [this](int a, int b) { return IsBlock(a, b); });
}
bool CellLayout::HasBlock(const ICellObject& object) const {
    const Point2D size = object.dmapData->decorateData->size.GetPoint2D();
    return IsBlock(object.X(), object.Y(), size.x, size.y);
}
bool CellLayout::IsBlockOther(int x, int y) const {
    if (IsMapOut(x, y)) return Refuse(BlockType::MapOut);
    return IsObstacle(x, y) && Refuse(BlockType::Obstacle);
}
bool CellLayout::IsBlockOther(float x, float y, float width, float height) const {
    return AnySample(x, y, width, height, [this](int a, int b) { return IsBlockOther(a, b); });
}

bool CellLayout::HasBlockOther(const ICellObject& object) const {
    const Vector2 start = object.LeftDownPos(), size = object.Size();
    const bool belongsOnWater = object.IsWaterBuilding();
    if (AnyTouched(start, size, [&](int x, int y) { return IsWater(x, y) != belongsOnWater; }))
        return Refuse(belongsOnWater ? BlockType::WaterBuildingOnLand : BlockType::LandBuildingOnWater);
    return AnyTouched(start, size, [this](int x, int y) { return IsBlockOther(x, y); });
}

bool CellLayout::CheckPickDownBuilding(int x, int y, int width, int height) const {
    return PlayModule->IsRuntime() && IsBlockOther(float(x), float(y), float(width), float(height));
}
bool CellLayout::CheckPickDownBuilding(const ICellObject& object) const {
    const Point2D size = object.dmapData->decorateData->size.GetPoint2D();
    return CheckPickDownBuilding(object.X(), object.Y(), size.x, size.y);
}

bool CellLayout::IsCanPlaceBuilding(int x, int y, Vector2 offset, Vector2 size) {
    if (isCleanPointCache) CleanCaches();    // also when the ground already forbids it
    const Vector2 start = Vector2(float(x), float(y)) + offset;
    return !AnyTouched(start, size, [this](int a, int b) { return IsBlockOther(a, b); }) &&
           CheckPlacement(start, start + size, GetCellObjectsByPoints(x, y, {RoundToInt(size.x), RoundToInt(size.y)}));
}
bool CellLayout::IsCanPlaceBuilding(const ICellObject& object) {
    if (isCleanPointCache) CleanCaches();
    return !HasBlockOther(object) &&
           CheckPlacement(object.LeftDownPos(), object.LeftDownPos() + object.Size(),
               GetCellObjectsByPoints(object.X(), object.Y(), object.dmapData->decorateData->size.GetPoint2D()));
}

bool CellLayout::AreApart(Vector2 min, Vector2 max, const ICellObject& other) {
    const Vector2 low = other.LeftDownPos() + Tolerance, high = other.LeftDownPos() + other.Size() - Tolerance;
    return max.x <= low.x || max.y <= low.y || min.x >= high.x || min.y >= high.y;
}

void CellLayout::CleanCaches() {
    ownerBlockBuildingCache.Clear();
    blockBuildingCache.Clear();
    nearbyObjectsCache.Clear();
}
void CellLayout::SetIsCleanPointCache(bool value) {
    isCleanPointCache = value;
    if (value) CleanCaches();
}

bool CellLayout::CheckPlacement(Vector2 min, Vector2 max, const List<Ref<CellObject>>& neighbours) {
    if (isCleanPointCache) CleanCaches();
    for (auto& other : neighbours)
        if (other) {
            if (AreApart(min, max, *other)) nearbyObjectsCache.Add(other);
            else {
                Refuse(BlockType::Building);
                blockBuildingCache.Add(other);
            }
        }
    return blockBuildingCache.IsEmpty();
}

bool CellLayout::IsCanPlaceBuildings(const List<Ref<CellObject>>& moving, const List<Ref<CellObject>>& others) {
    CleanCaches();
    for (auto& own : moving)
        for (auto& other : others)
            if (own && other) {
                if (AreApart(own->LeftDownPos(), own->LeftDownPos() + own->Size(), *other)) {
                    nearbyObjectsCache.Add(other);
                    continue;
                }
                Refuse(BlockType::Building);
                blockBuildingCache.Add(other);
                ownerBlockBuildingCache.AddOnce(own);
            }
    return blockBuildingCache.IsEmpty();
}

List<Point2D> CellLayout::GetCanPoints(Vector3 worldPosition, int maxRadius) const {
    const Vector3 place = WorldPositionToPoint(worldPosition);
    const Point2D center{RoundToInt(place.x), RoundToInt(place.y)};
    if (maxRadius < 1) maxRadius = std::max(xMax(), yMax());
    constexpr int Enough = 100;
    List<Point2D> points;
    for (int ring = 0; ring <= maxRadius && points.Count() <= Enough; ++ring)
        for (int x = -ring; x <= ring; ++x)
            for (int y = -ring; y <= ring; ++y) {
                const int distance = x * x + y * y;
                if (distance < (ring - 1) * (ring - 1) || distance > ring * ring || (ring == 0)) continue;
                const Point2D point = center + Point2D{x, y};
                if (IsInside(point.x, point.y) && !IsBlock(point.x, point.y)) points.Add(point);
            }
    return points;
}

// ---- the ground under things

string CellLayout::GetOverrideGround(const string& groundId, Point2D point) const {
    auto object = GetCellObjectByPoint(point);
    return object ? object->dmapData->decorateData->GetOverrideGround(*object, point) : string();
}
List<string> CellLayout::GetBlendGroundIds(int x, int y) const {
    auto object = GetCellObjectByPoint(Point2D{x, y});
    const string ground = object ? object->dmapData->decorateData->GetBlendGroundId(*object, {x, y}) : string();
    return ground.empty() ? List<string>() : List<string>{ground};
}
List<Ref<GroundObjectBlendSaveData>> CellLayout::GetBlendGroundDatas(Point2D point) const {
    List<Ref<GroundObjectBlendSaveData>> blends;
    for (auto& object : GetCellObjectsByPoint(point))
        if (auto blend = object->dmapData->decorateData->GetBlendGroundData(*object, point)) blends.AddOnce(blend);
    return blends;
}
