/*
 * Decides whether an obstacle may be cleared and remembers the answers for objects on the map. The
 * rule itself looks at the obstacle's row in the table and at its neighbours' records. Answers for
 * objects go through canRemoveCellObjectCache, while friend mode and a loading map are asked anew
 * each time. When an obstacle goes, the answers around it must be forgotten, or its neighbours
 * would stay blocked.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "production/SLGModule.h"
#include "progress/LoadingMapModule.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"

// Ruins are cleared from the edge: one can be reached when it is marked so, when a bridge leads there, or when one
// beside it has gone.

bool SLGModule::CalculateCanRemoveByConfig(const Ref<ObstacleInfo>& obstacle) const {
    // Without a row in the table an obstacle cannot be cleared, and the log says so.
    if (!BuildingObject_CleanObstacleCfg::Instance()->HasData(obstacle->uId))
        return LogWarning("无法找到障碍物 {0} 的清理配置", obstacle->uId), false;
    const auto row = BuildingObject_CleanObstacleCfg::Instance()->GetData(obstacle->uId);
    // An obstacle without neighbours counts as reachable too, as nothing beside it could ever open
    // the way.
    if (row->UnlockIndex == 1 || row->HasUnlockBuilding() || obstacle->neighborUIds.IsEmpty()) return true;
    return obstacle->neighborUIds.Any([](auto& neighbour) {
        auto record = SceneBuildModule->GetStaticCellObjectSaveData(neighbour);
        // One cleared neighbour is enough. A neighbour without a record counts as still standing.
        return record && record->isRecovery;
    });
}
bool SLGModule::IsCanRemoveByConfig(const Ref<ObstacleInfo>& obstacle) const {
    return obstacle && !SceneBuildModule->isFriendMode && !LoadingMapModule->HasMapLoader() &&
           CalculateCanRemoveByConfig(obstacle);
}
bool SLGModule::CalculateCanRemoveCellObject(const Ref<CellObject>& object) const {
    return SceneBuildModule->IsCanRemoveObstacleByConfigUId(object->GetUId());
}
bool SLGModule::IsCanRemoveCellObject(const Ref<CellObject>& object) {
    const string uid = object->GetUId();
    // A remembered no counts as much as a yes, so a changed neighbourhood shows only after the
    // entry has been removed.
    if (auto* known = canRemoveCellObjectCache.Find(uid)) return *known;
    return canRemoveCellObjectCache[uid] = CalculateCanRemoveCellObject(object);
}
bool SLGModule::IsCanRemove(const Ref<CellObject>& object) {
    // Friend mode and loading come first and are not remembered. They pass without any obstacle
    // changing, and a no kept from them would outlast them.
    return !SceneBuildModule->isFriendMode && !LoadingMapModule->HasMapLoader() && IsCanRemoveCellObject(object);
}

void SLGModule::ClearCanRemoveCellObjectCache() {
    canRemoveCellObjectCache.Clear();
    // SceneBuildModule keeps answers of its own, so both are cleared together. Otherwise a stale
    // one could come back from there.
    SceneBuildModule->ClearCleanObstacleCache();
}

void SLGModule::InvalidateObstacleCache(const Ref<CellObject>& removed) {
    if (!removed.pointer) return;
    canRemoveCellObjectCache.Remove(removed->GetUId());
    // From the lower left corner at (10, 4) and a size of (3, 2) the middle is (11.5, 5), which
    // becomes cell (11, 5).
    const Vector2 middle = removed->LeftDownPos() + removed->Size() * 0.5f;
    const int area =
        GetAreaIndexWithExtendedRange({int(middle.x), int(middle.y)}, {int(removed->Size().x), int(removed->Size().y)});
    // Without an area the neighbours cannot be looked up, so every answer is forgotten rather than
    // leaving a wrong one.
    if (area == -1) return ClearCanRemoveCellObjectCache();
    for (auto& point : SceneBuildModule->GetCellObjectAroundPointByInArea(removed, false, BuildingType::ObstacleObject, area))
        if (auto neighbour = SceneBuildModule->GetCellObjectByPoint(point, BuildingType::ObstacleObject))
            canRemoveCellObjectCache.Remove(neighbour->GetUId());
    SceneBuildModule->ClearCleanObstacleCache();
}

int SLGModule::GetAreaIndexWithExtendedRange(Point2D center, Point2D size) const {
    auto ground = SceneBuildModule->GroundMap();
    if (!ground) return -1;
    // The middle cell decides if it belongs to an area. The search around it is for objects whose
    // middle lies on ground without one.
    if (const int area = ground->GetGroundPointAreaIndex(center); area != -1) return area;
    const int rx = std::max((size.x + 1) / 2, 1), ry = std::max((size.y + 1) / 2, 1);
    // Rings grow outward up to half the size, rounded up, and the first area found wins. A size of
    // (3, 2) gives rx 2 and ry 1: first the cells up to 1 away, then those up to 2 away in x and
    // still 1 in y.
    for (int i = 1; i <= std::max(rx, ry); ++i) {
        const int ax = std::min(i, rx), ay = std::min(i, ry);
        for (int dx = -ax; dx <= ax; ++dx)
            for (int dy = -ay; dy <= ay; ++dy) {
                // From the second ring on, cells inside its border are skipped, as smaller rings
                // have covered them.
                if (i >= 2 && std::abs(dx) < ax && std::abs(dy) < ay) continue;
                if (const int area = ground->GetGroundPointAreaIndex({center.x + dx, center.y + dy}); area != -1) return area;
            }
    }
    return -1;
}

bool SLGModule::CheckHasObstacleObject(const Ref<CellObject>& building) const {
    // One obstacle from the building's list that still stands on the map is enough. An empty list
    // gives false.
    return building->ConfigData()->CheckAnyObstacleObjects.Any(
        [](auto& uid) { return bool(SceneBuildModule->GetCellObjectByUId(uid, BuildingType::ObstacleObject)); });
}
