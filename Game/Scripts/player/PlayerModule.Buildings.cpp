/*
 * Keeps the player's copies of buildings and answers what he owns, has in storage, may buy and may
 * see. A building id names a kind and a uid one copy; PlayerBuildingDiskData links the two, while
 * the placed and first-clip marks go into maps that ClearModuleCache empties. Storage is no list
 * of its own but is worked out from the other marks. Questions about buying add up the unlock rows
 * whose conditions are met and compare the sum with the copies owned.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/WishDiskData.h"
#include "production/WishModule.h"
#include "progress/GameStatisticsModule.h"
#include "save/DataFactory.h"
#include "tasks/TaskModule.h"
#include "town/grid/CellObject.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"

// ---- they come and go

void PlayerModule::OnAddBuildingObject(const string& buildingId, const string& uid) {
    // Record and statistics are written together, so new copies should come in through this
    // method.
    PlayerBuildingDiskData()->AddBuildingObject(buildingId, uid);
    GameStatisticsModule->AddNumber(GameStatisticsKey::OwnedBuilding, buildingId, 1);
}
void PlayerModule::AddBuildingObjectToStorage(const string& buildingId, int count) {
    // Each copy gets a uid of its own. Nothing marks it as placed here, which is what puts it in
    // storage.
    for (int i = 0; i < count; ++i) OnAddBuildingObject(buildingId, SceneBuildModule->CreateBuildUId());
    // Marked once per building and not per copy.
    DataFactory::Instance()->BuildingFirstSeenDiskData->MarkAsFirstSeen(buildingId);
}
void PlayerModule::CheckCellObject(const Ref<CellObject>& object) {
    const string uid = object->GetUId();
    // A known uid ends the call, so checking the same object again neither adds a copy nor counts
    // it twice.
    if (HasBuilding(uid)) return;
    // Has to run before the tag cache is touched, as in GetBuildingObjectCountByBuildingTag.
    CheckWhoseBuildings();
    OnAddBuildingObject(object->buildingObjectId, uid);
    buildCountByTagCache[object->ConfigData()->BuildingTag].AddOnce(uid);
}
void PlayerModule::RemoveStorageBuildingObjects(const string& buildingId, int count) {
    // The list is taken once before the loop, so removing copies does not shift the indexes it
    // uses.
    const auto stored = GetStorageBuildingObjects(buildingId);
    // The whole amount is tested before the first removal: asking for 3 of 2 throws and takes
    // none.
    if (count > stored.Count())
        throw Error("{0} of {1} to be taken from storage, which holds {2}", count, buildingId, stored.Count());
    for (int i = 0; i < count; ++i) PlayerBuildingDiskData()->RemoveBuildingObject(buildingId, stored[i]);
}

void PlayerModule::SetIsPlaced(const string& uid, bool isPlaced) {
    // A uid that is not the player's own is ignored, and no event goes out.
    if (!HasBuilding(uid)) return;
    buildingPlaceDatas[uid] = isPlaced;
    // Posted after the map is written, so listeners already find the new state.
    PlayerEvent->PostEvent(PlayerEventName::PlaceBuildingChange, uid);
}
void PlayerModule::SetIsFirstClip(const string& uid, bool isFirstClip) {
    // Works like SetIsPlaced but tells nobody.
    if (HasBuilding(uid)) firstClipDatas[uid] = isFirstClip;
}
void PlayerModule::AddLevelUpBuilding(const string& uid) { PlayerBuildingDiskData()->AddLevelUpBuilding(uid); }
void PlayerModule::UnlockBuildingSkin(const string& buildingId, const string& skinId) {
    PlayerBuildingDiskData()->AddBuildingSkin(buildingId, skinId);
}
// Empties the maps in memory; the saved record of buildings is not touched.
void PlayerModule::ClearModuleCache() {
    buildingPlaceDatas.Clear();
    firstClipDatas.Clear();
    reachedLevels.Clear();
}

/// What a level-up or a task still had to do is found again at the next start.
void PlayerModule::OnPlayerLeft() {
    ClearModuleCache();
    uiSubs.Clear();
    lockExpTriggerTask = false;
    unlockExpTriggerTask = {};
    addLivabilityCache = 0;
    countedFor = nullptr;
    removingObstacles.clear();
}

// ---- one copy

bool PlayerModule::HasBuilding(const string& uid) const { return PlayerBuildingDiskData()->HasBuildingObject(uid); }
string PlayerModule::GetLinkBuildingId(const string& uid) const { return PlayerBuildingDiskData()->GetLinkBuildingId(uid); }
Ref<BuildingObjectSceneInfoVO> PlayerModule::GetBuildingObjectSceneInfoVOByUId(const string& uid) const {
    const string buildingId = GetLinkBuildingId(uid);
    // An unknown uid has no building id and gives null without asking the table.
    return buildingId.empty() ? nullptr : BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
}
bool PlayerModule::IsLevelUpBuilding(const string& uid) const { return PlayerBuildingDiskData()->IsLevelUpBuilding(uid); }
bool PlayerModule::IsBuildingComplete(const string& uid) const {
    // In friend mode the answer is true for every uid, since the player's own record does not
    // describe a friend's town.
    return SceneBuildModule->IsFriendMode() || PlayerBuildingDiskData()->IsBuildingComplete(uid);
}

// ---- all copies of a building

bool PlayerModule::HasBuildingById(const string& buildingId) const {
    // An empty id means that no building is asked for, and counts as owned.
    return buildingId.empty() || GetBuildingObjectCount(buildingId) > 0;
}
List<string> PlayerModule::GetBuildingObjectUIdList(const string& buildingId) const {
    return PlayerBuildingDiskData()->GetBuildingObjectUIdList(buildingId);
}
int PlayerModule::GetBuildingObjectCount(const string& buildingId) const {
    return PlayerBuildingDiskData()->GetBuildingObjectUIdList(buildingId).Count();
}
int PlayerModule::GetOwnedBuildingCount() const { return PlayerBuildingDiskData()->GetOwnedBuildingCount(); }
List<string> PlayerModule::GetBuildingCompleteList() const { return PlayerBuildingDiskData()->GetBuildingCompleteList(); }

int PlayerModule::GetPlaceBuildingObjectCount(const string& buildingId) const {
    return GetBuildingObjectUIdList(buildingId).Where([this](auto& uid) { return IsPlaceBuilding(uid); }).Count();
}
int PlayerModule::GetLevelUpedBuildingObjectCount(const string& buildingId) const {
    return GetBuildingObjectUIdList(buildingId).Where([this](auto& uid) { return IsLevelUpBuilding(uid); }).Count();
}
List<string> PlayerModule::GetStorageBuildingObjects(const string& buildingId) const {
    return GetBuildingObjectUIdList(buildingId).Where([this](auto& uid) {
        // Of five copies with two placed and another one levelled up, two are in storage.
        return !IsPlaceBuilding(uid) && !IsLevelUpBuilding(uid);
    });
}
string PlayerModule::GetStorageBuildingObjectUId(const string& buildingId) const {
    const auto stored = GetStorageBuildingObjects(buildingId);
    // The first one found, or an empty string when storage holds none.
    return stored.IsEmpty() ? string() : stored[0];
}
/// His own, also while he is a guest, where whatever he sees is finished.
int PlayerModule::GetBuildingObjectCompleteCount(const string& buildingId) const {
    return GetBuildingObjectUIdList(buildingId)
        .Where([record = PlayerBuildingDiskData()](auto& uid) {
        return record->IsBuildingComplete(uid);
    }).Count();
}

// ---- by their tags

List<string> PlayerModule::GetHasBuildingObjectsByTag(BuildingType, const string& tag) const {
    // The building type has no say in the result. Ids whose list of copies is empty are passed
    // over.
    List<string> owned;
    for (auto& [buildingId, uids] : PlayerBuildingDiskData()->buildingDatas)
        if (!uids.IsEmpty() && BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingTag == tag)
            owned.Add(buildingId);
    return owned;
}
List<Ref<BuildingObjectSceneInfoVO>> PlayerModule::GetBuildingsFromCfgByTag(BuildingType type, const string& tag) const {
    return BuildingObjectSceneInfoCfg::Instance()->GetDatasByType(type).Where([&](auto& row) { return row->BuildingTag == tag; });
}
int PlayerModule::GetBuildingObjectCountByBuildingTag(const string& tag) {
    CheckWhoseBuildings();
    // A reference into the cache, so copies added below are remembered for the next call. This
    // method adds to the list and takes nothing out.
    auto& counted = buildCountByTagCache[tag];
    // The set keeps a uid from being counted twice. With a and b in the cache and b and c owned,
    // only c is added and the answer is 3.
    std::unordered_set<string> known(counted.begin(), counted.end());
    for (auto& buildingId : GetHasBuildingObjectsByTag(BuildingType::SceneObject, tag))
        for (auto& uid : GetBuildingObjectUIdList(buildingId))
            if (known.insert(uid).second) counted.Add(uid);
    return counted.Count();
}

// ---- what the player may get

bool PlayerModule::HasTriggerBuildingUnlock(const string& triggerId) {
    // An empty trigger counts as locked, unlike the empty id in HasBuildingById.
    if (triggerId.empty()) return false;
    const auto row = BuildingObject_UnlockCfg::Instance()->GetData(triggerId);
    // Unlocked means that none of the five needs is left; a single open one is enough to lock the
    // row.
    return !row->CheckIsNeedItem() && !row->CheckIsNeedLevel() && !row->CheckIsNeedPreBuilding() &&
           !row->CheckIsNeedTaskEvent() && !row->CheckIsNeedLivability();
}
/// -1: as many as you like.
static int UnlockedCount(PlayerModule& player, const List<Ref<BuildingObject_UnlockVO>>& rows) {
    int unlocked = 0;
    for (auto& row : rows) {
        // Rows still locked add nothing, even one without a limit. Two open rows of 2 and 3 beside
        // a locked one of 4 give 5, while an open row of -1 ends the count at once.
        if (!player.HasTriggerBuildingUnlock(row->TriggerId)) continue;
        if (row->UnlockCount == -1) return -1;
        unlocked += row->UnlockCount;
    }
    return unlocked;
}
int PlayerModule::GetCanBuyBuildingObjectCount(const string& buildingId) {
    const auto rows = BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId);
    const int unlocked = UnlockedCount(*this, rows);
    // Without unlock rows the sum is 0, so nothing can be bought; -1 is passed on and not reduced
    // by what is owned.
    if (rows.IsEmpty() || unlocked == -1) return unlocked;
    const int owned = GetBuildingObjectCount(buildingId);
    Log("[建筑放置] buildingId: {0} 已解锁数量: {1} 已拥有数量: {2}", buildingId, unlocked, owned);
    // With 5 unlocked and 2 owned, 3 are left. The floor at 0 also matters for the meaning: 5
    // unlocked and 6 owned would otherwise give -1, which stands for no limit.
    return std::max(0, unlocked - owned);
}
int PlayerModule::GetCanUnlockBuildingObjectCount(const string& buildingId) const {
    auto table = BuildingObject_UnlockCfg::Instance();
    // Counts the unlock rows themselves, whether or not their conditions are met.
    return table->HasData(buildingId) ? table->GetUnlockListByBuildingObjectId(buildingId).Count() : 0;
}
bool PlayerModule::IsCanBuyBuildingObject(const string& buildingId) const {
    auto table = BuildingObject_DataCfg::Instance();
    // A building without a row here has no price and passes. Only the coins are looked at; whether
    // it is unlocked is for GetCanBuyBuildingObjectCount.
    return !table->HasData(buildingId) || ItemModule->GetCoin() >= table->GetData(buildingId)->NeedItem;
}
bool PlayerModule::GetIsBuildingObjectCanDisplayByTag(BuildingType type, const string& tag) {
    const auto rows = GetBuildingsFromCfgByTag(type, tag);
    // The count by tag ignores the type, so there must also be a row of this type before an owned
    // copy can decide.
    if (!rows.IsEmpty() && GetBuildingObjectCountByBuildingTag(tag) > 0) return true;
    // Otherwise one building is enough: one without a limit, with more unlocked than owned, or
    // with unlock rows at all, even if they are still locked.
    return rows.Any([this](auto& row) {
        const int unlocked =
            UnlockedCount(*this, BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(row->BuildingId));
        return unlocked == -1 || unlocked > GetBuildingObjectCount(row->BuildingId) ||
               GetCanUnlockBuildingObjectCount(row->BuildingId) > 0;
    });
}

bool PlayerModule::IsCanShowBuilding(const string& buildingId, const string& tag) const {
    // Tested before GetData, so a missing row is logged and hidden instead of being read.
    if (!BuildingObjectSceneInfoCfg::Instance()->HasData(buildingId)) {
        LogError("[PlayerModule.IsCanShowBuilding] 建筑配置不存在: {0}", buildingId);
        return false;
    }
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
    const bool isOwned = GetBuildingObjectCount(buildingId) > 0;
    // Kept as a lambda so that the wish lists are searched only for the wish tag below.
    const auto isWished = [&] {
        return WishModule->GetWishList().Contains(buildingId) || WishDiskData()->GetWishWaitBuildingList().Contains(buildingId);
    };
    // The first reason that fits is the one logged, so the order matters for the log but not for
    // the answer. Owning a copy lifts every reason except the wish one: a building under that tag
    // stays hidden unless it is on the wish list or waiting.
    const char* reason = tag == BuildingTagId::RenGong && !isOwned      ? "未拥有的抽卡建筑"
                         : tag == BuildingTagId::HuaShi && !isOwned     ? "未拥有的化石"
                         : tag == BuildingTagId::XinYuan && !isWished() ? "愿望单未许愿的建筑"
                         : row->HideByNotHas && !isOwned                ? "未拥有时隐藏的建筑"
                         : row->IsComing() && !isOwned                  ? "还在布置的建筑"
                         : !isOwned && BuildingObject_UnlockCfg::Instance()->GetUnlockListByBuildingObjectId(buildingId).IsEmpty()
                             ? "未配置unlock且未拥有的建筑"
                             : nullptr;
    if (reason) Log("[PlayerModule.IsCanShowBuilding] 移除{0}: {1} ({2})", reason, buildingId, row->BuildingName);
    return !reason;
}

bool PlayerModule::HasBuildingSkin(const string& buildingId, const string& skinId) const {
    // A skin counts as owned if it is in the record or if its linked item is held. A skin without
    // a row or a linked item rests on the record alone.
    if (PlayerBuildingDiskData()->HasBuildingSkin(buildingId, skinId)) return true;
    auto skins = BuildingObjectSkinCfg::Instance();
    const string itemId = skins->HasData(skinId) ? skins->GetData(skinId)->LinkItemId : string();
    return !itemId.empty() && ItemModule->HasItem(itemId);
}
bool PlayerModule::MayWearSkin(const string& buildingId, const string& skinId) const {
    // No skin at all and the building's own look need no unlocking, so they pass before ownership
    // is asked.
    return skinId.empty() || BuildingObjectSkinCfg::Instance()->IsOwnLook(buildingId, skinId) ||
           HasBuildingSkin(buildingId, skinId);
}
List<Ref<BuildingObject_CombineVO>> PlayerModule::GetUnlockProps(const string& buildingId) const {
    return BuildingObject_CombineCfg::Instance()->GetPropsByBuildingId(buildingId).Where([level = GetLevel()](auto& row) {
        // The level of the unlock itself counts: a row for level 5 is open at 5.
        return row->UnlockLevel <= level;
    });
}
List<Ref<BuildingObject_CombineVO>> PlayerModule::GetUnlockPropsAndNextUnlock(const string& buildingId) const {
    auto rows = GetUnlockProps(buildingId);
    // Find takes the first row above the player's level in table order, so it is the next to open
    // as long as the rows rise by level. With rows for 1, 5, 9 and 12, a player of level 5 gets 1,
    // 5 and 9; at 12 nothing is added.
    if (auto next = BuildingObject_CombineCfg::Instance()->GetPropsByBuildingId(buildingId).Find([level = GetLevel()](auto& row) {
        return row->UnlockLevel > level;
    }))
        rows.Add(next);
    return rows;
}
