/*
 * Works out which ruin may be cleared now and which comes next, and keeps the list of ruins that
 * are being worked at. Candidates are uids from the obstacle config, filtered by the saved record
 * and by SLGModule; the scene objects are looked up in the obstacle layout afterwards. The two
 * answers are cached as uids until ClearCleanObstacleCache empties them, so that call is needed
 * whenever the order of clearing moves on. The list of ruins under work can be rebuilt from the
 * start times that PlayerModule holds.
 */
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/town/BuildingTypes.h"
#include "config/town/SceneObstacleConfig.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "town/build/InputControlModule.h"
#include "town/build/ObstacleConstructionSite.h"
#include "town/grid/CellLayout.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"

// Ruins are cleared one after the other: the current one may go now, the next one is the first that nobody works at.

static List<Ref<CellObject>> Ruins() {
    auto layout = GridSystem::Layout(BuildingType::ObstacleObject);
    // Without an obstacle layout the list is empty, so a lookup by uid simply finds nothing.
    return layout ? layout->FindCellObjects([](auto&) { return true; }) : List<Ref<CellObject>>();
}
static Ref<CellObject> Ruin(const string& uid) {
    return uid.empty() ? nullptr : Ruins().Find([&](auto& object) { return object->GetUId() == uid; });
}

bool SceneBuildModule::IsCanRemoveObstacleByConfigUId(const string& uid) {
    // A ruin with no saved record is not ruled out here; it goes on to the config check. Just a
    // record marked isRecovery excludes it at once.
    auto record = GetStaticCellObjectSaveData(uid);
    return !(record && record->isRecovery) &&
           SLGModule->IsCanRemoveByConfig(SceneObstacleConfig::Instance()->GetObstacleInfo(uid));
}
List<string> SceneBuildModule::GetUnlockObstacleUIds() {
    List<string> uids;
    for (auto& ruin : SceneObstacleConfig::Instance()->GetSortedObstacles())
        if (IsCanRemoveObstacleByConfigUId(ruin->uId)) uids.Add(ruin->uId);
    return uids;
}
string SceneBuildModule::CheckCurrentCleanObstacleUId() {
    const auto uids = GetUnlockObstacleUIds();
    // The uids keep the sorted order of the config, so the first one that passes is the current
    // ruin.
    return uids.IsEmpty() ? string() : uids[0];
}
string SceneBuildModule::CheckNextCleanObstacleUId() {
    return GetUnlockObstacleUIds().Find([](auto& uid) { return !PlayerModule->IsCleanningObstacle(uid); });
}

string SceneBuildModule::GetCurrentCleanObstacleUId() {
    if (!ObjectStateModule->IsUnlock(UnlockId::CleanObstacle)) return {};
    // exchange stores this frame and hands back the one stored before, so a search that finds
    // nothing runs at most once a frame. With Frame::count 500 and the field at -1, the first call
    // searches; a second call in that frame compares 500 with 500 and skips it.
    if (currentCleanObstacleUId.empty() && std::exchange(currentCheckFrame, Frame::count) != Frame::count) {
        currentCleanObstacleUId = CheckCurrentCleanObstacleUId();
        Log("设置 currentCleanObstacleUId: {0}", currentCleanObstacleUId);
    }
    return currentCleanObstacleUId;
}
string SceneBuildModule::GetNextCleanObstacleUId() {
    if (!ObjectStateModule->IsUnlock(UnlockId::CleanObstacle)) return {};
    // The next ruin has a frame field of its own, otherwise a search for the current one would
    // block this one in the same frame.
    if (nextCleanObstacleUId.empty() && std::exchange(nextCheckFrame, Frame::count) != Frame::count)
        nextCleanObstacleUId = CheckNextCleanObstacleUId();
    return nextCleanObstacleUId;
}
Ref<CellObject> SceneBuildModule::GetCurrentCleanObstacle() { return Ruin(GetCurrentCleanObstacleUId()); }
Ref<CellObject> SceneBuildModule::GetNextCleanObstacle() { return Ruin(GetNextCleanObstacleUId()); }

void SceneBuildModule::ClearCleanObstacleCache() {
    currentCleanObstacleUId = nextCleanObstacleUId = {};
    // Without the reset to -1, a search already made in this frame would keep the emptied uids
    // empty until the next frame.
    currentCheckFrame = nextCheckFrame = -1;
}

List<Ref<CellObject>> SceneBuildModule::GetUnlockObstacles() {
    auto ruins = Ruins().Where([](auto& ruin) {
        return ruin->IsObstacle() && ruin->IsActiveAndEnabled() && SLGModule->IsCanRemove(ruin) &&
               ruin->GetUId() != ObstacleTips::RemoveId();
    });
    ruins.SortBy([](auto& ruin) { return BuildingObject_CleanObstacleCfg::Instance()->GetData(ruin->GetUId())->UnlockIndex; });
    return ruins;
}

// ---- those at which somebody works

void SceneBuildModule::AddRemovingObstacle(const string& uid) {
    if (auto ruin = Ruin(uid); ruin && removingObstacles.AddOnce(ruin))
        Log("[SceneBuildModule] 添加正在清理的障碍物到缓存: {0}", uid);
}
void SceneBuildModule::RemoveRemovingObstacle(const string& uid) {
    // Empty references are swept out along with the wanted ruin, and they must be tested first
    // because GetUId needs an object.
    if (removingObstacles.RemoveWhere([&](auto& ruin) { return !ruin || ruin->GetUId() == uid; }))
        Log("[SceneBuildModule] 从清理缓存中移除障碍物: {0}", uid);
}
void SceneBuildModule::ClearRemovingObstacles() {
    removingObstacles.Clear();
    Log("[SceneBuildModule] 清空正在清理的障碍物缓存");
}
void SceneBuildModule::RebuildRemovingObstaclesCache() {
    removingObstacles.Clear();
    // The start times belong to the player, so on a friend's island the list stays empty. Ruins
    // whose time has run out are left out too.
    if (!isFriendMode)
        for (auto& uid : PlayerModule->GetStartCleanObstacleTimeList())
            if (auto ruin = PlayerModule->IsCleanObstacleTimeEnd(uid) ? nullptr : Ruin(uid)) removingObstacles.AddOnce(ruin);
    Log("[SceneBuildModule] 重建清理障碍物缓存完成，共 {0} 个正在清理的障碍物", removingObstacles.Count());
}

void SceneBuildModule::OnRemoveObstacleEnd(const Ref<CellObject>& ruin) {
    if (!ruin) return;
    // The uid is copied before the ruin is recycled, because the last step needs it to take the
    // ruin off the list.
    const string uid = ruin->GetUId();
    InputControlModule->RecyclePickUpBuilding(ruin, false);
    UpdateGroundByCellObject(ruin, false);
    SLGModule->InvalidateObstacleCache(ruin);
    RemoveRemovingObstacle(uid);
}
