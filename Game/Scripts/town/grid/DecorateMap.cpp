/*
 * Carries things of one layer from being picked up to being put down or brought back.
 * OnPickUpBuilding notes place, offset and look by uid, and the later steps rely on these notes;
 * they stay until the next pick-up of the same uid overwrites them. While a thing is led about,
 * its place is split into a cell and an offset, and it may be pushed off a neighbour.
 * CheckPickDownBuilding and CancelPickUpBuilding return it through MakeRoom, which looks for
 * another place if the old one is taken.
 */
#include "town/grid/DecorateMap.h"
#include "player/PlayerModule.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/map/SceneBuildModule.h"
#include "units/PlayModule.h"

DESCRIBE(DecorateMap, BaseObject, buildingType, cellLayout);

void DecorateMap::Init() {
    cellLayout->RecycleAll();
    cellLayout->entity->name = NameOf(buildingType);
}

void DecorateMap::AddCellObject(const Ref<CellObject>& object) {
    // Set before Add, because the grid's handler for added things branches on the building type.
    object->buildingType = buildingType;
    if (buildingType != ::BuildingType::ObstacleObject) cellLayout->UpdateCellObjectPosition(object);
    cellLayout->Add(object);
}

void DecorateMap::OnPickUpBuilding(const Ref<CellObject>& object) {
    // The notes are taken before the layout picks the thing up and moves it, so that they hold the
    // state to return to.
    moveStartPointMap[object->GetUId()] = object->Point();
    moveStartOffsetMap[object->GetUId()] = object->Offset();
    moveStartLookMap[object->GetUId()] = {object->GetFlip(), object->CurrentSkin()};
    cellLayout->PickUp(object);
    cellLayout->UpdateCellMove(*object);
}

/// Moves a side back by as much as it reaches into another thing, if that is at most half a cell.
static bool Push(float& side, float depth, float sign) {
    if (depth <= 0 || depth > 0.5f) return false;
    side += sign * depth;
    return true;
}

/// Away from what is in the way, unless so many things push that it would jump out from under the finger.
static bool PushOff(const List<Ref<CellObject>>& blocking, Vector2& corner, Vector2 size) {
    const Vector2 held = corner;
    bool isPushed = false;
    for (auto& other : blocking)
        if (other) {
            // Worked out anew for each neighbour, since an earlier push has moved the corner.
            const Vector2 start = corner, end = corner + size;
            if (CellLayout::AreApart(start, end, *other)) continue;    // the push before this one was enough
            const Vector2 low = other->LeftDownPos(), high = low + other->Size();
            // The first case that fits is the one tried, x before y. Spanning 0 to 2 against a
            // thing that starts at 1.5, the depth is 0.5 and the corner moves to -0.5; if it
            // starts at 1, the depth of 1 is too much and nothing moves. When both span the same
            // x, neither x case fits and y gets its turn.
            if (end.x > low.x && low.x > start.x) isPushed |= Push(corner.x, end.x - low.x, -1);
            else if (high.x > start.x && end.x > high.x) isPushed |= Push(corner.x, high.x - start.x, 1);
            else if (end.y > low.y && low.y > start.y) isPushed |= Push(corner.y, end.y - low.y, -1);
            else if (high.y > start.y && end.y > high.y) isPushed |= Push(corner.y, high.y - start.y, 1);
        }
    // Half a cell and a little for rounding: one push of 0.5 passes, while two in the same
    // direction add up to 1 and the whole move is undone.
    if (glm::any(glm::greaterThan(glm::abs(corner - held), Vector2(0.51f)))) return corner = held, false;
    return isPushed;
}

void DecorateMap::UpdatePickUpBuildingByPoint(const Ref<CellObject>& object, Vector3 place, bool isObsLock, bool isUpdateTips) {
    // The nearest cell and the rest are kept apart: 3.4 becomes cell 3 and a rest of 0.4, which is
    // then rounded to a step.
    Point2D cell{RoundToInt(place.x), RoundToInt(place.y)};
    Vector2 offset{SceneBuildModule->CheckCellStepRound(place.x - float(cell.x)),
        SceneBuildModule->CheckCellStepRound(place.y - float(cell.y))};
    List<Ref<CellObject>> blocking, nearby;
    if (isObsLock) {
        // Cell and offset are captured by reference, so a second call judges the pushed place.
        // Both lists are fetched again after each check, since they tell what that check found.
        auto test = [&] {
            const bool isFree = SceneBuildModule->GetCellLayout(::BuildingType::SceneObject)
                                    ->IsCanPlaceBuilding(cell.x, cell.y, offset, object->Size());
            blocking = cellLayout->GetCachedCellObjects();
            nearby = cellLayout->GetCacheNearbyObjects();
            return isFree;
        };
        Vector2 corner = Vector2(float(cell.x), float(cell.y)) + offset;
        if (!test() && PushOff(blocking, corner, object->Size())) {
            cell = {RoundToInt(corner.x), RoundToInt(corner.y)};
            offset = corner - Vector2(float(cell.x), float(cell.y));
            // The result doesn't matter here; the call refreshes the lists that the tips show.
            test();
        }
    }
    const Vector2 change = glm::abs(offset - object->Offset());
    // Small finger movements within the same step end here, without moving the thing or redrawing
    // its tips.
    if (object->Point() == cell && change.x <= 0.01f && change.y <= 0.01f) return;
    object->Point(cell);
    object->Offset(offset);
    cellLayout->UpdateCellObjectPosition(object);
    if (isUpdateTips) BuildingPickUpTipsControl::UpdateTips(object, blocking, nearby);
}

void DecorateMap::UpdatePickUpBuildings(const List<Ref<CellObject>>& objects) {
    for (auto& object : objects) {
        const Vector3 place = cellLayout->GetPoint(*object);
        // The cell alone is renewed; the offset stays as it was.
        object->Point({ToInt(place.x), ToInt(place.y)});
    }
}

/// Another of those that were moved with it may stand in its old place: then it comes beside it.
void DecorateMap::MakeRoom(const Ref<CellObject>& object) {
    // Called for the list of blocking things that it leaves in the layout; the answer itself is
    // not used.
    cellLayout->IsCanPlaceBuilding(*object);
    if (!cellLayout->GetCachedCellObjects().IsEmpty()) {
        object->Point(FindPoint(object, object->Point()));
        // FindPoint searches whole cells with the whole size, so an old offset would shift the
        // thing out of the place just found.
        object->Offset(Vector2(0));
    }
    cellLayout->UpdateCellObjectPosition(object);
}

void DecorateMap::CheckPickDownBuilding(const Ref<CellObject>& object) {
    if (!cellLayout->IsCanPlaceBuilding(*object) && PlayModule->IsRuntime()) {    // back to where it came from
        // A uid without a note keeps its present place, and MakeRoom still runs for it.
        if (auto* point = moveStartPointMap.Find(object->GetUId())) object->Point(*point);
        if (auto* offset = moveStartOffsetMap.Find(object->GetUId())) object->Offset(*offset);
        MakeRoom(object);
    }
    cellLayout->PickDownBuilding(object);
}

void DecorateMap::CancelPickUpBuilding(const Ref<CellObject>& object) {
    const string uid = object->GetUId();
    auto* point = moveStartPointMap.Find(uid);
    // Without a starting place nothing is changed, and the thing isn't added back to the layout.
    if (!point)
        return LogError("[建筑取消] moveStartPointMap中没有找到建筑的原始位置！UID: {0}, moveStartPointMap数量: {1}", uid,
            moveStartPointMap.Count());
    object->Point(*point);
    if (auto* offset = moveStartOffsetMap.Find(uid)) object->Offset(*offset);
    else LogWarning("[建筑取消] moveStartOffsetMap中未找到UID: {0}", uid);
    const Look look = moveStartLookMap.Get(uid);
    // Flip and skin are set only if they differ from the noted look.
    if (object->GetFlip() != look.isFlip) object->SetFlip(look.isFlip);
    if (object->CurrentSkin() != look.skin) object->ChangeSkin(look.skin);
    MakeRoom(object);
    cellLayout->Add(object);
}

Point2D DecorateMap::FindPoint(const Ref<CellObject>& object, Point2D start) const {
    const Point2D size = object->WholeSize();
    // The search goes to the right and upwards only: from (3,4) it tries (3,4), (3,5) and so on,
    // then (4,4). Cells left of or below the start are not considered. If nothing is free, the
    // start itself comes back after an error in the log.
    for (int x = start.x; x < CellLayout::xMax(); ++x)
        for (int y = start.y; y < CellLayout::yMax(); ++y)
            if (!cellLayout->IsBlock(x, y, size.x, size.y)) {
                Log("找到位置: {0} {1},{2} | {3},{4}", object->Name(), x, y, size.x, size.y);
                return {x, y};
            }
    LogError("位置已被占用: {0} {1},{2} | {3},{4}", object->Name(), start.x, start.y, object->Size().x, object->Size().y);
    return start;
}
