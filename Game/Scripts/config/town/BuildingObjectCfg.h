#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "config/town/BuildingTypes.h"
#include "town/grid/Point2D.h"

struct GroundObjectConfig;

/// A kind of things on the island: the layer they stand on, and their place in the building menu.
struct BuildingObject_TagVO : Object {
    bool IsSubTag() const { return !ParentTag.empty(); }
    Ref<Sprite> GetUpperTagIcon() const;
    string BuildingTag, BuildingTagName, ParentTag;
    ::BuildingType BuildingType = ::BuildingType::SceneObject;
    bool IsObstacle = false, NotShowByRuntime = false;
    string BlendGroundLayer;
    int BlendGroundMask = 0;    // the higher one is painted over the lower
    Color TagColor{0, 0, 0, 0};
};
struct BuildingObject_TagCfg : CSVConfig<BuildingObject_TagVO, BuildingObject_TagCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_Tag";
    Color GetTagColor(const string& tag) { return GetData(tag)->TagColor; }
    List<Ref<BuildingObject_TagVO>> GetDatasByType(BuildingType type);
    List<Ref<BuildingObject_TagVO>> GetSubTags(const string& parentTag);
    static Ref<Sprite> GetTagIcon(const string& tagId);
};

/// "MaiTun#hand": where a friend holds on to the building's figure.
struct LinkUnitBones : BaseKeyData {
    string linkSceneUnit, bone;
};

/// Something that can stand on the island.
struct BuildingObjectSceneInfoVO : Object {
    Ref<BuildingObject_TagVO> TagData() const { return BuildingObject_TagCfg::Instance()->GetData(BuildingTag); }
    ::BuildingType BuildingType() const { return TagData()->BuildingType; }
    int BlendGroundMask() const { return TagData()->BlendGroundMask; }
    string BlendGroundLayer() const { return TagData()->BlendGroundLayer; }
    bool IsObstacle() const { return TagData()->IsObstacle; }
    bool NotShowByRuntime() const { return TagData()->NotShowByRuntime; }
    bool HasLinkSceneUnit() const { return !LinkSceneUnit.IsEmpty(); }
    bool HasWishSceneUnit() const { return !InteractiveSceneUnit.IsEmpty(); }
    Ref<Sprite> GetIcon(const string& skinName = {}) const;
    Ref<Entity> GetSceneObjectRes() const;
    Ref<Sprite> GetFoudationIcon() const { return TagData()->GetUpperTagIcon(); }
    string GetRedPointPath() const;
    string Window() const;    // that a tap opens; empty: there is more to it
    bool IsComing() const;    // nobody has made that one yet, so the building isn't offered

    string BuildingId, BuildingName, Desc;
    bool HideByNotHas = false;    // from the menu, while the player has none
    string BuildingTag;
    ::BuildingObjectType BuildingObjectType = ::BuildingObjectType::Auto;
    string LastLevelBuilding;         // it is the next level of that one
    string ObstacleAutoToBuilding;    // what a cleared ruin becomes
    string BuildingIcon, BuildingRes;
    List<string> LinkSceneUnit;           // who lives there
    List<string> InteractiveSceneUnit;    // who comes because of it
    string LinkWindow, ClipPerformance;
    List<string> ClipTaskEvent;
    bool NotShowUnlockAnimalWindow = false, NotUseSceneMask = false;
    Ref<V2DKV> FloorSpace;    // cells
    bool HideBuildingName = false, NotMoveByRuntime = false, NotFlip = false, CanFriendModeClick = false, NotEffect = false,
         NeedPlane = false, NotSelectedFrame = false;
    List<string> SkinList;
    List<Ref<LinkUnitBones>> LinkUnitBone;
    string LinkBuildingId, RedirectBuildingId;
    List<string> CheckAnyObstacleObjects;
    string OpenViewAudioId, CloseViewAudioId;
    bool IsLockByVersion = false;

private:
    string Folder() const;
    mutable optional<bool> isComing;
};

/// All that can stand on the island, and who belongs to whom there.
struct BuildingObjectSceneInfoCfg : CSVConfig<BuildingObjectSceneInfoVO, BuildingObjectSceneInfoCfg> {
    using VO = Ref<BuildingObjectSceneInfoVO>;
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_SceneInfo";
    void OnParserEndHandle() override;

    List<VO> GetDatasByType(BuildingType type);
    List<VO> GetDatasByItemId(const string& itemId);    // where an item comes from
    string GetLinkParentBuilding(const string& buildingId) const { return linkParentBuilding.Get(buildingId); }
    VO GetVOByResName(const string& resName) const { return resToVOMap.Get(resName); }
    VO GetVOByIcoName(const string& iconName) const { return buildingIconVOMap.Get(iconName); }
    bool HasNextLevel(const string& id) const { return nextLevelLink.Contains(id); }
    string GetNextLevelBuilding(const string& id) const { return nextLevelLink.Get(id); }
    bool HasLinkBuildingUnit(const string& unitId) const { return sceneUnitLinkBuilding.Contains(unitId); }
    string GetUnitLinkBuildingId(const string& unitId) const { return sceneUnitLinkBuilding.Get(unitId); }
    List<string> GetSceneInteractiveLinkBuildingIds(const string& unitId) const {
        return interactiveSceneUnitLinkBuilding.Get(unitId);
    }
    string GetSceneInteractiveLinkBuildingId(const string& unitId) const;
    List<string> GetLinkNpcs(const string& buildingId) const { return linkNpcs.Get(buildingId); }
    bool IsFarm(const string& id) { return GetData(id)->BuildingObjectType == BuildingObjectType::Farm; }
    Ref<GroundObjectConfig> GetGroundObjectConfig(const string& id);
    string GetOriginObstacleId(const string& buildingId) const { return ObstacleAutoToBuildingMap.Get(buildingId); }

    /// Grounds in the order in which they are painted: their ids, or whatever tells its GetShowGroundId.
    void CheckMaskSort(List<string>& groundIds);
    template <class T> void CheckMaskSort(List<Ref<T>>& grounds) {
        grounds.SortBy([this](auto& ground) { return GetData(ground->GetShowGroundId())->BlendGroundMask(); });
    }

    Dictionary<string, string> nextLevelLink, sceneUnitLinkBuilding, linkParentBuilding, ObstacleAutoToBuildingMap;
    Dictionary<string, List<string>> linkNpcs, interactiveSceneUnitLinkBuilding, itemLinkBuildings;
    Dictionary<string, VO> buildingIconVOMap, resToVOMap;
};

/// What a building costs and brings.
struct BuildingObject_DataVO : Object {
    string BuildingId, BuildingTag;
    float NeedTime = 0;    // 0: it stands at once
    int NeedItem = 0;      // coins
    List<Ref<ItemCount>> CompleteNeedItem;
    int Livability = 0;
    ::Rarity Rarity = ::Rarity::White;
};
struct BuildingObject_DataCfg : CSVConfig<BuildingObject_DataVO, BuildingObject_DataCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_Data";
};

/// The looks of a building. The three lists go together, the first of each is the usual one.
struct BuildingObjectSkinVO : Object {
    string SkinId;
    List<string> SkinName, SkinIcon, SkinRes;
    string LinkItemId, LinkBuilding;
};
struct BuildingObjectSkinCfg : CSVConfig<BuildingObjectSkinVO, BuildingObjectSkinCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_Skin";
    void OnParserEndHandle() override;
    Ref<BuildingObjectSkinVO> GetVOByBuildingId(const string& buildingId) const { return buildingSkinMap.Get(buildingId); }
    bool IsOwnLook(const string& buildingId, const string& skinId) const;    // one that every such building has
    Dictionary<string, Ref<BuildingObjectSkinVO>> buildingSkinMap;
};
