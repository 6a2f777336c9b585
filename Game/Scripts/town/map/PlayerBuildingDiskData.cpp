/*
 * Keeps the player's record of owned buildings, and which kinds are still new to him. Ownership is
 * held twice: buildingDatas lists the uids of each kind, and linkBuildingDatas leads from a uid
 * back to its kind. Adding and removing must change both. The changing methods here also mark the
 * data as dirty.
 */
#include "town/map/PlayerBuildingDiskData.h"

DESCRIBE(PlayerBuildingDiskData, BaseDiskData, buildingDatas, buildingSkinDatas, buildingUnlockLivabilityDatas,
    isBuildingCompleteDatas, isBuildingNeedRenovate, isLevelUpBuildingDatas, startBuildingTimeDatas, (linkBuildingDatas));
DESCRIBE(BuildingFirstSeenDiskData, BaseDiskData, buildingFirstSeenDatas);

// The way back from uid to kind is built anew from the lists after each load, so the lists decide
// whenever the two differ.
void PlayerBuildingDiskData::OnLoadAfterHandle() {
    BaseDiskData::OnLoadAfterHandle();
    linkBuildingDatas.Clear();
    for (auto& [kind, uids] : buildingDatas)
        for (auto& uid : uids) linkBuildingDatas[uid] = kind;
}

void PlayerBuildingDiskData::AddBuildingObject(const string& kind, const string& uid) {
    // The link is added first because it detects a known uid: the error comes before the list
    // could get a duplicate.
    if (!linkBuildingDatas.Add(uid, kind)) throw Error("the player has building {0} already", uid);
    buildingDatas[kind].Add(uid);
    SetDirty();
}
void PlayerBuildingDiskData::RemoveBuildingObject(const string& kind, const string& uid) {
    if (auto* uids = buildingDatas.Find(kind)) uids->Remove(uid);
    linkBuildingDatas.Remove(uid);
    SetDirty();
}

void PlayerBuildingDiskData::AddBuildingSkin(const string& kind, const string& skin) {
    buildingSkinDatas[kind].Add(skin);
    SetDirty();
}
bool PlayerBuildingDiskData::HasBuildingSkin(const string& kind, const string& skin) const {
    auto* skins = buildingSkinDatas.Find(kind);
    return skins ? skins->Contains(skin) : skin.empty();
}

void PlayerBuildingDiskData::SetUnlockLivabilityBuilding(const string& uid, bool value) {
    buildingUnlockLivabilityDatas[uid] = value;
    SetDirty();
}
void PlayerBuildingDiskData::CompleteBuilding(const string& uid) {
    isBuildingCompleteDatas[uid] = true;
    SetDirty();
}
List<string> PlayerBuildingDiskData::GetBuildingCompleteList() const {
    // Having an entry is not enough, as its value may be false.
    return isBuildingCompleteDatas.Keys().Where([this](auto& uid) { return IsBuildingComplete(uid); });
}
void PlayerBuildingDiskData::SetNeedRenovate(const string& uid) {
    // Kept once at most, so the single Remove in RenovateBuilding is enough.
    isBuildingNeedRenovate.AddOnce(uid);
    SetDirty();
}
void PlayerBuildingDiskData::RenovateBuilding(const string& uid) {
    isBuildingNeedRenovate.Remove(uid);
    SetDirty();
}
void PlayerBuildingDiskData::SetStartBuildingTime(const string& uid, double time) {
    startBuildingTimeDatas[uid] = time;
    SetDirty();
}

// ---- what is new to the player

void BuildingFirstSeenDiskData::SetBuildingFirstSeen(const string& kind, bool isNew) {
    // MarkAsFirstSeen and MarkAsViewed come through here as well, so an empty kind never becomes a
    // key.
    if (kind.empty()) return LogError("SetBuildingFirstSeen: buildingObjectId is null or empty");
    buildingFirstSeenDatas[kind] = isNew;
    SetDirty();
}
void BuildingFirstSeenDiskData::MarkAsFirstSeen(const string& kind) {
    // A viewed kind keeps its entry with false, so getting it again does not make it new. Only
    // ClearAllFirstSeenStates forgets that.
    if (!buildingFirstSeenDatas.Contains(kind)) SetBuildingFirstSeen(kind, true);
}
void BuildingFirstSeenDiskData::MarkAsViewed(const string& kind) {
    Log("MarkAsViewed {0}", kind);
    SetBuildingFirstSeen(kind, false);
}
void BuildingFirstSeenDiskData::ClearAllFirstSeenStates() {
    buildingFirstSeenDatas.Clear();
    SetDirty();
}
