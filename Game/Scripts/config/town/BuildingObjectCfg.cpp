/*
 * Turns the parsed building tables into lookups and answers questions about single buildings. A
 * building's type, ground mask and visibility come from the row of its tag, so most answers pass
 * from the scene info row through TagData() first. When the scene info table has been read,
 * OnParserEndHandle fills its indexes in one pass over the rows, then adds what the recipes
 * produce. The lookups rely on that pass having run. Pictures, templates and window names are
 * worked out only when asked for.
 */
#include "config/town/BuildingObjectCfg.h"
#include "config/items/ItemCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "resources/Template.h"
#include "town/ground/GroundObjectConfig.h"
#include "util/DictionaryEx.h"

DESCRIBE(LinkUnitBones, BaseKeyData, linkSceneUnit, bone);
DESCRIBE(BuildingObject_TagVO, Object, BuildingTag, BuildingTagName, ParentTag, BuildingType, IsObstacle, NotShowByRuntime,
    BlendGroundLayer, BlendGroundMask, TagColor);
DESCRIBE(BuildingObject_TagCfg, BaseConfig);
DESCRIBE(BuildingObjectSceneInfoVO, Object, BuildingId, BuildingName, Desc, HideByNotHas, BuildingTag, BuildingObjectType,
    LastLevelBuilding, ObstacleAutoToBuilding, BuildingIcon, BuildingRes, LinkSceneUnit, InteractiveSceneUnit, LinkWindow,
    ClipPerformance, ClipTaskEvent, NotShowUnlockAnimalWindow, NotUseSceneMask, FloorSpace, HideBuildingName, NotMoveByRuntime,
    NotFlip, CanFriendModeClick, NotEffect, NeedPlane, SkinList, LinkUnitBone, LinkBuildingId, RedirectBuildingId,
    CheckAnyObstacleObjects, OpenViewAudioId, CloseViewAudioId, IsLockByVersion);
DESCRIBE(BuildingObjectSceneInfoCfg, BaseConfig);
DESCRIBE(BuildingObject_DataVO, Object, BuildingId, BuildingTag, NeedTime, NeedItem, CompleteNeedItem, Livability, Rarity);
DESCRIBE(BuildingObject_DataCfg, BaseConfig);
DESCRIBE(BuildingObjectSkinVO, Object, SkinId, SkinName, SkinIcon, SkinRes, LinkItemId, LinkBuilding);
DESCRIBE(BuildingObjectSkinCfg, BaseConfig);

Ref<Sprite> BuildingObject_TagVO::GetUpperTagIcon() const { return BuildingObject_TagCfg::GetTagIcon(BuildingTag); }
Ref<Sprite> BuildingObject_TagCfg::GetTagIcon(const string& tagId) { return Load<Sprite>("Icon/FoundationType/" + tagId); }
// Tags marked NotShowByRuntime are left out here, whereas GetSubTags returns them too.
List<Ref<BuildingObject_TagVO>> BuildingObject_TagCfg::GetDatasByType(BuildingType type) {
    return ConfigList().Where([&](auto& row) { return row->BuildingType == type && !row->NotShowByRuntime; });
}
List<Ref<BuildingObject_TagVO>> BuildingObject_TagCfg::GetSubTags(const string& parentTag) {
    return ConfigList().Where([&](auto& row) { return row->ParentTag == parentTag; });
}

// The folder follows the tag's type, for example "Scene/GroundObject". Any other type throws, so
// GetIcon and GetSceneObjectRes may only be called for scene and ground objects.
string BuildingObjectSceneInfoVO::Folder() const {
    const auto type = BuildingType();
    if (type != ::BuildingType::SceneObject && type != ::BuildingType::GroundObject)
        throw Error("out of range: {0} is a {1}, without pictures of its own", BuildingId, type);
    return Format("Scene/{0}", type);
}
// With a skin name only that skin's picture is tried, and a missing one gives null. Without a
// name, BuildingIcon is tried first and then a picture named after BuildingId, so a row can do
// without a valid icon column.
Ref<Sprite> BuildingObjectSceneInfoVO::GetIcon(const string& skinName) const {
    const string folder = Folder() + "/Icon/";
    auto icon = Load<Sprite>(folder + (skinName.empty() ? BuildingIcon : skinName));
    return icon || !skinName.empty() ? icon : Load<Sprite>(folder + BuildingId);
}
Ref<Entity> BuildingObjectSceneInfoVO::GetSceneObjectRes() const { return LoadTemplate(Folder() + "/" + BuildingRes); }
// The parent tag becomes a level of its own in the path. A building C with tag B under parent A
// ends in "A/B/C"; if B has no parent, the path ends in "B/C".
string BuildingObjectSceneInfoVO::GetRedPointPath() const {
    auto tag = TagData();
    return Format("Building/SceneObject/{0}/{1}{2}/{3}", tag->BuildingType, tag->IsSubTag() ? tag->ParentTag + "/" : "",
        BuildingTag, BuildingId);
}

// The three buildings in this map ignore their LinkWindow column. All others use what the table
// says, which may be empty.
string BuildingObjectSceneInfoVO::Window() const {
    static const Dictionary<string, string> windows{{BuildingObjectId::Fishing, "FishingMainWindow"},
        {BuildingObjectId::FishingPool, "FishingPoolWindow"}, {BuildingObjectId::ExpeditionFlag, "AnimalExpeditionWindow"}};
    return windows.Get(BuildingId, LinkWindow);
}
// Looked up once and then kept in the row, because it has to ask for a template. A window template
// that turns up later goes unnoticed by a row that has already answered. Buildings without a
// window are never "coming".
bool BuildingObjectSceneInfoVO::IsComing() const {
    if (!isComing) isComing = !Window().empty() && !HasWholeTemplate("UI/Window/" + Window());
    return *isComing;
}

// All indexes are emptied before they are filled, so that parsing again leaves no entries of rows
// that are gone. A new index has to be added both to the clearing and to the loop below.
void BuildingObjectSceneInfoCfg::OnParserEndHandle() {
    for (auto* index : {&nextLevelLink, &sceneUnitLinkBuilding, &linkParentBuilding, &ObstacleAutoToBuildingMap}) index->Clear();
    for (auto* index : {&linkNpcs, &interactiveSceneUnitLinkBuilding, &itemLinkBuildings}) index->Clear();
    buildingIconVOMap.Clear();
    resToVOMap.Clear();
    for (auto& row : ConfigList()) {
        const string& id = row->BuildingId;
        // Add refuses a key that is already there. When two rows claim the same predecessor, the
        // first stays the next level and the second is only logged.
        if (!row->LastLevelBuilding.empty() && !nextLevelLink.Add(row->LastLevelBuilding, id))
            LogError("{0}和{1}都是{2}的下一级。", nextLevelLink[row->LastLevelBuilding], id, row->LastLevelBuilding);
        // One row feeds both directions: from the friend to the home, and from the building to all
        // friends who live there.
        for (auto& unit : row->LinkSceneUnit) {
            sceneUnitLinkBuilding.Add(unit, id);
            DictionaryEx::AddCEList(linkNpcs, id, unit);
        }
        // Here a later row replaces an earlier one with the same LinkBuildingId, without a
        // message.
        if (!row->LinkBuildingId.empty()) linkParentBuilding[row->LinkBuildingId] = id;
        for (auto& unit : row->InteractiveSceneUnit) DictionaryEx::AddCEList(interactiveSceneUnitLinkBuilding, unit, id);
        // The key is the finished building and the value the ruin, so GetOriginOriginal lookups go
        // backwards from what the ruin became.
        if (!row->ObstacleAutoToBuilding.empty()) ObstacleAutoToBuildingMap[row->ObstacleAutoToBuilding] = id;
        buildingIconVOMap.Add(row->BuildingIcon, row);
        resToVOMap.Add(row->BuildingRes, row);
    }
    // This reads the recipe table, and BuildingIds() reads the links between recipes and
    // buildings, so both must be usable by now. Only products are entered, not ingredients,
    // because the index tells where an item comes from.
    for (auto& recipe : BuildingObject_CombineCfg::Instance()->ConfigList())
        for (auto& item : recipe->Production)
            DictionaryEx::AddRangeCEList(itemLinkBuildings, item->ItemId, recipe->BuildingIds());
}

// The type is not in the building's own row, so each row needs a tag that exists in the tag table.
List<Ref<BuildingObjectSceneInfoVO>> BuildingObjectSceneInfoCfg::GetDatasByType(::BuildingType type) {
    return ConfigList().Where([&](auto& row) {
        auto tag = row->TagData();
        return tag->BuildingType == type && !tag->NotShowByRuntime;
    });
}
// Fixed sources come first, then the buildings whose recipes make the item. Coins name the order
// building only if the player owns at least one, while columns, beams and wooden walls name it
// regardless. With no order building, coins are left with whatever recipes produce them. The
// item's row is read at once, so itemId must be a known item.
List<Ref<BuildingObjectSceneInfoVO>> BuildingObjectSceneInfoCfg::GetDatasByItemId(const string& itemId) {
    List<string> buildings;
    if (ItemCfg::Instance()->GetData(itemId)->ItemType == ItemType::BuildingMaterial) buildings.Add(BuildingObjectId::Ships);
    else if ((itemId == ItemId::Coin && ModuleControl::PlayerModule->GetBuildingObjectCount(BuildingObjectId::Order) > 0) ||
             itemId == ItemId::Column || itemId == ItemId::Beam || itemId == ItemId::Woodenwall)
        buildings.Add(BuildingObjectId::Order);
    else if (itemId == ItemId::AnimalStone) buildings.Add(BuildingObjectId::Fountain);
    // AddOnce keeps a building that was already named above from being listed twice.
    for (auto& id : itemLinkBuildings.Get(itemId)) buildings.AddOnce(id);
    // Ids without a row in this table are dropped before GetData is called on them.
    return buildings.Where([this](auto& id) { return HasData(id); }).Select([this](auto& id) { return GetData(id); });
}
// Of several buildings that attract the friend only the first counts. An empty string means there
// is none.
string BuildingObjectSceneInfoCfg::GetSceneInteractiveLinkBuildingId(const string& unitId) const {
    const auto buildings = GetSceneInteractiveLinkBuildingIds(unitId);
    return buildings.IsEmpty() ? string() : buildings[0];
}
// Sorts the given list itself, lowest mask first: masks 3, 1, 2 end up as 1, 2, 3, so the ground
// with mask 3 is painted last and lies on top.
void BuildingObjectSceneInfoCfg::CheckMaskSort(List<string>& groundIds) {
    groundIds.SortBy([this](auto& id) { return GetData(id)->BlendGroundMask(); });
}
// An unknown id gives null instead of reaching GetData.
Ref<GroundObjectConfig> BuildingObjectSceneInfoCfg::GetGroundObjectConfig(const string& id) {
    return HasData(id) ? Load<GroundObjectConfig>("Scene/GroundObject/" + GetData(id)->BuildingRes) : nullptr;
}

// Rows that name no building are skipped, or they would all meet under the empty key. If two rows
// name the same building, the later one is kept.
void BuildingObjectSkinCfg::OnParserEndHandle() {
    buildingSkinMap.Clear();
    for (auto& row : ConfigList())
        if (!row->LinkBuilding.empty()) buildingSkinMap[row->LinkBuilding] = row;
}
// The skinId is compared with the entries of SkinRes, not with the row's SkinId. A building
// without a skin row has no look of its own, so the answer is false.
bool BuildingObjectSkinCfg::IsOwnLook(const string& buildingId, const string& skinId) const {
    const auto row = GetVOByBuildingId(buildingId);
    return row && row->SkinRes.Contains(skinId);
}
