/*
 * Takes a wish from waiting to granted and tracks the buildings where friends are playing. Wishes
 * are kept in WishDiskData, and the friends of a building come from its config row. Who waits is
 * worked out anew on each call from the waiting list and the units in the scene, so there is no
 * second record to keep in step. CompleteWishWaitSceneUnit chooses a building and leaves the rest
 * to CompleteWishWait. Playing buildings are held in memory only.
 */
#include "production/WishModule.h"
#include "config/story/DialogueCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "production/WishDiskData.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

SUPPLY(WishModule);

/// All who play there; the first one wished for it.
static List<string> FriendsOf(const string& buildingId) {
    // An id without a config row gives an empty list, so callers must test for that before they
    // take friends[0].
    auto buildings = BuildingObjectSceneInfoCfg::Instance();
    return buildings->HasData(buildingId) ? buildings->GetData(buildingId)->InteractiveSceneUnit : List<string>();
}

// ---- wishes

void WishModule::AddWishWaitBuilding(const string& buildingId) { WishDiskData()->AddWishWaitBuilding(buildingId); }
void WishModule::AddWishWaitTaskEventId(const string& taskEventId) {
    // Keeping empty ids out lets CompleteWishWait read an empty search result as "no such task".
    if (!taskEventId.empty()) WishDiskData()->AddWishWaitTaskEventId(taskEventId);
}
void WishModule::AddCompleteWishWaitBuilding(const string& buildingId) { WishDiskData()->AddWishBuilding(buildingId); }
bool WishModule::HasWishWaitBuilding(const string& buildingId) const {
    return WishDiskData()->GetWishWaitBuildingList().Contains(buildingId);
}
bool WishModule::HasWishWaitTaskEventId() const { return !WishDiskData()->GetWishWaitTaskEventIdList().IsEmpty(); }
bool WishModule::HasWishWaitTaskEventId(const string& taskEventId) const {
    return WishDiskData()->GetWishWaitTaskEventIdList().Contains(taskEventId);
}
const List<string>& WishModule::GetWishList() const { return WishDiskData()->GetWishBuildingList(); }

// ---- who waits

List<string> WishModule::GetWishWaitBuildingListLinkUnits() const {
    List<string> wishers;
    // Keeps the order of the waiting list and skips buildings without friends. A friend who wishes
    // for two buildings appears twice.
    for (auto& building : WishDiskData()->GetWishWaitBuildingList())
        if (const auto friends = FriendsOf(building); !friends.IsEmpty()) wishers.Add(friends[0]);
    return wishers;
}
string WishModule::GetWishWaitSceneUnitId() const {
    // The earliest wish whose friend has a unit in the scene wins. With 4502 (MuXu) before 4501
    // (XiaoHu) and only XiaoHu present, he is the one who waits.
    for (auto& unitId : GetWishWaitBuildingListLinkUnits())
        if (!UnitModule->GetSceneUnits(unitId).IsEmpty()) return unitId;
    return {};
}
bool WishModule::HasWishSceneUnit(const string& sceneUnitId) const {
    const string waiting = GetWishWaitSceneUnitId();
    Log("[心愿任务] HasWishSceneUnit: 传入sceneUnitId={0}, 当前wishSceneUnitId={1}, 匹配结果={2}", sceneUnitId, waiting,
        waiting == sceneUnitId);
    return waiting == sceneUnitId;
}
string WishModule::DialogueOf(const string& beginning, const string& unitId) const {
    // For XiaoHu, "WishDialogueWait_" becomes "WishDialogueWait_XiaoHu_1"; if there is no such
    // row, or nobody waits, "WishDialogueWait_Default_1" is used.
    const string own = beginning + unitId + "_1";
    return DialogueCfg::Instance()->HasData(own) ? own : beginning + "Default_1";
}

void WishModule::CompleteWishWaitSceneUnit() {
    const string unitId = GetWishWaitSceneUnitId();
    if (unitId.empty()) return;
    // Grants one wish per call: the first in the list that belongs to this friend. Any further
    // wish of his stays waiting.
    CompleteWishWait(WishDiskData()->GetWishWaitBuildingList().Find([&](auto& id) {
        const auto friends = FriendsOf(id);
        return !friends.IsEmpty() && friends[0] == unitId;
    }));
}
// The id is taken by value because it may come from the very list it is removed from below.
void WishModule::CompleteWishWait(string buildingId) {
    const auto friends = FriendsOf(buildingId);
    // A building that is not waited for ends here, so a repeated call neither posts the event nor
    // sends the friend off again.
    if (!HasWishWaitBuilding(buildingId) || friends.IsEmpty()) return;
    const auto record = WishDiskData();
    const string unitId = friends[0];
    record->RemoveWishWaitBuilding(buildingId);
    AddCompleteWishWaitBuilding(buildingId);
    SceneBuildLinkModule->RemoveNotBuildLinkSceneUnit(unitId);
    // Both building lists are up to date by now, so a listener who asks who waits hears of the
    // next friend. The task is still listed at this point.
    WishEventCenter->PostEvent(WishEventName::RemoveWishWait);
    // The friend may be away when the building was built unasked; then there is nobody to send
    // off.
    if (const auto units = UnitModule->GetSceneUnits(unitId); !units.IsEmpty()) units[0]->SetAutoMovePoint();
    auto tasks = TaskEventCfg::Instance();
    // Takes the first waiting task that names this friend, so other tasks stay. Ids without a
    // config row are passed over.
    const string task = record->GetWishWaitTaskEventIdList().Find(
        [&](auto& id) { return tasks->HasData(id) && tasks->GetData(id)->TaskNPCId.Contains(unitId); });
    if (!task.empty()) record->RemoveWishWaitTaskEventId(task);
}

// ---- friends at play

void WishModule::OnClickWishBuilding(const Ref<CellObject>& object) {
    if (!object) return Log("[心愿任务] OnClickWishBuilding: cellObject为空，直接返回");
    Log("[心愿任务] OnClickWishBuilding: 点击心愿建筑 {0} ({1})", object->buildingObjectId, object->GetUId());
    // A second tap adds no second entry, but it posts SelectBuilding again.
    playingWishBuildings.AddOnce(object);
    WishEventCenter->PostEvent(WishEventName::SelectBuilding, object->GetUId());
}
void WishModule::OnWishAnimPlayEnd(const Ref<CellObject>& object) {
    // A destroyed object can no longer be named by its caller, so a call with none sweeps out the
    // entries that have become empty.
    if (object) playingWishBuildings.Remove(object);
    else playingWishBuildings.RemoveWhere([](auto& one) { return !one; });
    WishEventCenter->PostEvent(WishEventName::AnimStateChanged);
}
bool WishModule::IsPlayingWishBuilding(const string& buildingObjectUId) const {
    return playingWishBuildings.Any([&](auto& one) { return one && one->GetUId() == buildingObjectUId; });
}
bool WishModule::CheckInteractWithBuilding(const List<string>& unitIds) const {
    for (auto& object : playingWishBuildings) {
        if (!object) continue;    // sold while they played
        // Ends the whole search, not just this entry: buildings tapped later are not looked at.
        if (FriendsOf(object->buildingObjectId).IsEmpty()) return false;
        if (CheckInteractWithBuilding(unitIds, object)) return true;
    }
    return false;
}
bool WishModule::CheckInteractWithBuilding(const List<string>& unitIds, const Ref<CellObject>& object) const {
    return object && FriendsOf(object->buildingObjectId).Any([&](auto& id) { return unitIds.Contains(id); });
}
void WishModule::SetInteract(bool isIn, const string& buildingId) {
    // Set before the event goes out, since the event is the same for entering and quitting and
    // carries only the building.
    IsInInteractMode = isIn;
    playedInStory = buildingId;
    WishEventCenter->PostEvent(WishEventName::BDSetInteract, buildingId);
}

// Drops what belongs to this visit; the wishes themselves are in the save data and stay.
void WishModule::OnPlayerLeft() {
    IsInInteractMode = false;
    playingWishBuildings.Clear();
    saidAtBoard.Clear();
}
