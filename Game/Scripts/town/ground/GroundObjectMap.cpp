/*
 * Keeps the current ground map within reach of other code, builds its walkable mesh on waking, and
 * gathers connected cells or the records of given cells.
 */
#include "town/ground/GroundObjectMap.h"
#include "frame/Visitor.h"
#include "town/build/InputControlModule.h"
#include "town/ground/GroundWalkableMeshGenerator.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(GroundObjectMap, BaseGroundObjectMap);

static PerGame<Ref<GroundObjectMap>> currentMap;
Ref<GroundObjectMap> GroundObjectMap::Instance() { return currentMap; }

void GroundObjectMap::OnAwake() {
    BaseGroundObjectMap::OnAwake();
    if (!Visitor::IsReady()) return;
    currentMap = this;
    if (!walkableMeshGenerator) return;
    walkableMeshGenerator->Initialize();
    for (auto& [cell, area] : defaultGroundPointsList) walkableMeshGenerator->AddOrUpdateGridQuad(cell);
    walkableMeshGenerator->ApplyMeshChanges();
}
void GroundObjectMap::OnDestroy() {
    BaseObject::OnDestroy();
    // Another map may have become current before this one goes, and its entry must stay.
    if (currentMap.Get().pointer == this) currentMap = nullptr;
}

void GroundObjectMap::RecursionCollect(string groundId, Point2D start, List<Point2D>& result) const {
    // Cells already in result count as visited: they are neither added again nor walked through,
    // so a start among them adds nothing.
    std::unordered_set<Point2D> known(result.begin(), result.end());
    List<Point2D> waiting{start};    // the region may be the whole island
    while (!waiting.IsEmpty()) {
        const Point2D cell = waiting.TakeAt(waiting.Count() - 1);
        auto record = GetGroundObjectSaveDataByPoint(cell);
        if (!record || SceneBuildModule->IsMapOut(cell.x, cell.y)) continue;
        // Settled by start, the first cell taken; all cells after it are held to that ground.
        if (groundId.empty()) groundId = record->GetShowGroundId();
        if (!InputControlModule->IsTargetGround(groundId, record) || !known.insert(cell).second) continue;
        result.Add(cell);
        for (Point2D step : {Point2D{1, 0}, {-1, 0}, {0, -1}, {0, 1}})
            waiting.Add(cell + step);    // the last one is the first to be visited
    }
}

// Cells without a record are skipped and no record is listed twice, so the result may be shorter
// than cells.
List<Ref<GroundObjectSaveData>> GroundObjectMap::GetGroundObjectsByPoints(const List<Point2D>& cells) const {
    List<Ref<GroundObjectSaveData>> records;
    for (auto& cell : cells)
        if (auto record = GetGroundObjectSaveDataByPoint(cell)) records.AddOnce(record);
    return records;
}
