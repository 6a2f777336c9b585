/*
 * Tells from config rows what a player still lacks before a building unlocks, and prepares lookups
 * by building, level and item. Each CheckIsNeed method holds one condition of a row against the
 * player's current state, and GetUnlockNameLabel() asks them in turn to put the first open one
 * into words. The lookups read dictionaries that OnParserEndHandle() fills, so they are of use
 * only after parsing. The ruin table gathers its bridges in the same step, and reads the building
 * table to do so.
 */
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "tasks/TaskModule.h"
#include "util/DictionaryEx.h"

DESCRIBE(BuildingObject_UnlockVO, Object, TriggerId, UnlockBuildingId, UnlockLevel, UnlockLivability, UnlockCount, UnlockBuilding,
    UnlockTaskEvent, UnlockItemId, AutoAdd);
DESCRIBE(BuildingObject_UnlockCfg, BaseConfig);
DESCRIBE(BuildingObject_CleanObstacleVO, Object, CleanId, CleanNeedLevel, CleanNeedGold, CleanNeedLivability, CleanNeedProp,
    CleanTime, UnlockIndex, Rewards, UnlockBuildId, AreaIndex);
DESCRIBE(BuildingObject_CleanObstacleCfg, BaseConfig);
DESCRIBE(BuildingObject_TownHallVO, Object, BuildingId, UnlockWorkingLivability, UnlockSlotLivability);
DESCRIBE(BuildingObject_TownHallCfg, BaseConfig);
DESCRIBE(BuildingObject_AdditionalDefaultVO, Object, AdditionalDefault_Id, BuildingObjectId, CheckNotBuilding, PutPoint);
DESCRIBE(BuildingObject_AdditionalDefaultCfg, BaseConfig);

// The row must have a PutPoint, as it is dereferenced without a test.
Point2D BuildingObject_AdditionalDefaultVO::GetVector2Int() const { return PutPoint->GetPoint2D(); }

bool BuildingObject_UnlockVO::CheckIsNeedLevel() const {
    // Reaching the level is enough: with UnlockLevel 5, a player at 4 still needs it and one at 5
    // does not.
    return UnlockLevel != -1 && ModuleControl::PlayerModule->GetLevel() < UnlockLevel;
}
bool BuildingObject_UnlockVO::CheckIsNeedLivability() const {
    // There is no -1 case here; a row that asks for 0 is met by any livability that is not
    // negative.
    return ModuleControl::PlayerModule->GetLivability() < UnlockLivability;
}
bool BuildingObject_UnlockVO::CheckIsNeedPreBuilding() const {
    // One completed building of that id is enough; a row that names none asks for nothing.
    return !UnlockBuilding.empty() && ModuleControl::PlayerModule->GetBuildingObjectCompleteCount(UnlockBuilding) < 1;
}
bool BuildingObject_UnlockVO::CheckIsNeedTaskEvent() const {
    // The event has to be at CollectEnd; in any other state it still counts as missing.
    return !UnlockTaskEvent.empty() &&
           ModuleControl::TaskModule->GetTaskEventState(UnlockTaskEvent) != TaskEventState::CollectEnd;
}
bool BuildingObject_UnlockVO::CheckIsNeedItem() const {
    // Holding one is enough, and the test takes nothing away from the player.
    return !UnlockItemId.empty() && ModuleControl::ItemModule->GetItemCount(UnlockItemId) < 1;
}
string BuildingObject_UnlockVO::GetUnlockName() const {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(UnlockBuildingId)->BuildingName;
}
// A row without a building gives null, so whoever shows the icon must be ready for that.
Ref<Sprite> BuildingObject_UnlockVO::GetUnlockIcon() const {
    return UnlockBuildingId.empty() ? nullptr : BuildingObjectSceneInfoCfg::Instance()->GetData(UnlockBuildingId)->GetIcon();
}
// The order of the tests decides what the player reads: with both level and livability missing,
// only the level is named. An empty string means that nothing is missing.
string BuildingObject_UnlockVO::GetUnlockNameLabel() const {
    auto texts = LocalizationManager::Instance();
    if (CheckIsNeedLevel()) return texts->CheckLocalization("等级", "UI_GetUnlockTypeName_Level") + Text(UnlockLevel);
    if (CheckIsNeedLivability())
        return texts->CheckLocalization("宜居度", "UI_GetUnlockTypeName_Livability") + Text(UnlockLivability);
    if (CheckIsNeedPreBuilding())
        return texts->CheckLocalization("需要", "UI_GetUnlockTypeName_Building") +
               BuildingObjectSceneInfoCfg::Instance()->GetData(UnlockBuilding)->BuildingName;
    if (CheckIsNeedTaskEvent()) return Format(Localized("完成{0}"), TaskEventCfg::Instance()->GetData(UnlockTaskEvent)->Sketch);
    // An item without a row in the item table is shown by its bare id.
    if (CheckIsNeedItem())
        return texts->CheckLocalization("需要", "UI_GetUnlockTypeName_Building") +
               (ItemCfg::Instance()->HasData(UnlockItemId) ? ItemCfg::Instance()->GetData(UnlockItemId)->Name : UnlockItemId);
    return {};
}

// Clearing first lets the table be parsed again without old entries staying or doubling.
void BuildingObject_UnlockCfg::OnParserEndHandle() {
    buildingIdLinkTriggerIdDic.Clear();
    unlockByLevel.Clear();
    itemIdToBuildingIdCache.Clear();
    for (auto& row : ConfigList()) {
        DictionaryEx::AddCEList(buildingIdLinkTriggerIdDic, row->UnlockBuildingId, row->TriggerId);
        // Rows with -1 have no level of their own, so GetUnlockBuildingIdListByLevel() does not
        // find them.
        if (row->UnlockLevel != -1) DictionaryEx::AddCEList(unlockByLevel, row->UnlockLevel, row->UnlockBuildingId);
        // One building per item: if two rows name the same item, the later one wins.
        // GetUnlockListByItemId() finds both.
        if (!row->UnlockItemId.empty() && !row->UnlockBuildingId.empty())
            itemIdToBuildingIdCache[row->UnlockItemId] = row->UnlockBuildingId;
    }
}
List<Ref<BuildingObject_UnlockVO>> BuildingObject_UnlockCfg::GetUnlockListByBuildingObjectId(const string& buildingId) {
    return buildingIdLinkTriggerIdDic.Get(buildingId).Select([this](auto& id) { return GetData(id); });
}
// Takes the first trigger in the list, not the lowest level: triggers for 5 and then 3 give 5. A
// -1 can also come from a first trigger that asks for no level.
int BuildingObject_UnlockCfg::GetFirstUnlockLevel(const string& buildingId) {
    const auto triggers = GetUnlockListByBuildingObjectId(buildingId);
    return triggers.IsEmpty() ? -1 : triggers[0]->UnlockLevel;
}
List<Ref<BuildingObject_UnlockVO>> BuildingObject_UnlockCfg::GetUnlockListByItemId(const string& itemId) {
    // Without the test for empty, an empty id would match the rows that need no item. This walks
    // the whole table on each call.
    return itemId.empty() ? List<VO>() : ConfigList().Where([&](auto& row) { return row->UnlockItemId == itemId; });
}

// One finished copy is enough; those still being built do not count.
bool BuildingObject_CleanObstacleVO::HasUnlockBuilding() const {
    return !UnlockBuildId.empty() && ModuleControl::PlayerModule->GetBuildingObjectUIdList(UnlockBuildId).Any([](auto& uid) {
        return ModuleControl::PlayerModule->IsBuildingComplete(uid);
    });
}
void BuildingObject_CleanObstacleCfg::OnParserEndHandle() {
    BridgesId.Clear();
    // What is stored is the LastLevelBuilding of the building named in the row, not that building
    // itself, and AddOnce() keeps it single when several ruins share it.
    for (auto& row : ConfigList())
        if (!row->UnlockBuildId.empty())
            BridgesId.AddOnce(BuildingObjectSceneInfoCfg::Instance()->GetData(row->UnlockBuildId)->LastLevelBuilding);
}
