#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"
#include "town/grid/Point2D.h"

struct ConfigPoint2D;

/// So many more of a building, as soon as all its conditions hold.
struct BuildingObject_UnlockVO : Object {
    bool CheckIsNeedLevel() const;    // true: this one is still missing
    bool CheckIsNeedLivability() const;
    bool CheckIsNeedPreBuilding() const;
    bool CheckIsNeedTaskEvent() const;
    bool CheckIsNeedItem() const;
    string GetUnlockName() const;
    Ref<Sprite> GetUnlockIcon() const;
    string GetUnlockNameLabel() const;    // the first missing one, in words

    string TriggerId, UnlockBuildingId;
    int UnlockLevel = 0;    // -1: any
    int UnlockLivability = 0;
    int UnlockCount = 0;    // -1: as many as you like
    string UnlockBuilding, UnlockTaskEvent, UnlockItemId;
    bool AutoAdd = false;
};
struct BuildingObject_UnlockCfg : CSVConfig<BuildingObject_UnlockVO, BuildingObject_UnlockCfg> {
    using VO = Ref<BuildingObject_UnlockVO>;
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_Unlock";
    void OnParserEndHandle() override;
    List<VO> GetUnlockListByBuildingObjectId(const string& buildingId);
    int GetFirstUnlockLevel(const string& buildingId);    // -1: it has none
    List<string> GetUnlockBuildingIdListByLevel(int level) const { return unlockByLevel.Get(level); }
    List<VO> GetUnlockListByItemId(const string& itemId);
    string GetBuildingIdByItem(const string& itemId) const { return itemIdToBuildingIdCache.Get(itemId); }

    Dictionary<string, List<string>> buildingIdLinkTriggerIdDic;
    Dictionary<int, List<string>> unlockByLevel;
    Dictionary<string, string> itemIdToBuildingIdCache;
};

/// What it takes to clear a ruin, and what lies under it.
struct BuildingObject_CleanObstacleVO : Object {
    bool HasUnlockBuilding() const;
    string CleanId;
    int CleanNeedLevel = 0, CleanNeedGold = 0, CleanNeedLivability = 0;
    List<Ref<ItemCount>> CleanNeedProp;
    float CleanTime = 0;
    int UnlockIndex = 0;    // 1: whatever stands around it
    List<Ref<ItemCount>> Rewards;
    string UnlockBuildId;    // that one opens it, too
    int AreaIndex = 0;       // only area 1 is open
};
struct BuildingObject_CleanObstacleCfg : CSVConfig<BuildingObject_CleanObstacleVO, BuildingObject_CleanObstacleCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_CleanObstacle";
    void OnParserEndHandle() override;
    List<string> BridgesId;    // the broken ones
};

/// The comfort at which a building gets more helpers, and more room.
struct BuildingObject_TownHallVO : Object {
    string BuildingId;
    List<float> UnlockWorkingLivability, UnlockSlotLivability;
};
struct BuildingObject_TownHallCfg : CSVConfig<BuildingObject_TownHallVO, BuildingObject_TownHallCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_TownHall";
};

/// Something that islands from before its invention get as well.
struct BuildingObject_AdditionalDefaultVO : Object {
    Point2D GetVector2Int() const;
    string AdditionalDefault_Id, BuildingObjectId;
    List<string> CheckNotBuilding;    // unless the player has one of these
    Ref<ConfigPoint2D> PutPoint;
};
struct BuildingObject_AdditionalDefaultCfg : CSVConfig<BuildingObject_AdditionalDefaultVO, BuildingObject_AdditionalDefaultCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_AdditionalDefault";
};
