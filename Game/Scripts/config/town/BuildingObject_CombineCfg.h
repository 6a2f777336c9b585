/*
 * Holds the recipes and the links that say which building offers which recipe. The two tables are
 * joined by CombineId: a recipe asks the link table for its buildings, and the recipe table uses
 * the answer to build its indexes by building and by item. The getters by building or item read
 * those indexes, while the unlock lists go through all rows at each call.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

/// A building that offers a recipe.
struct BuildingObject_CombineLinkVO : Object {
    string CombineLinkId, BuildingId, CombineId;
};
struct BuildingObject_CombineLinkCfg : CSVConfig<BuildingObject_CombineLinkVO, BuildingObject_CombineLinkCfg> {
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_CombineLink";
    void OnParserEndHandle() override;
    List<string> GetLinkIdBuildingIdsByCombineId(const string& combineId) const { return combineLinkBuilding.Get(combineId); }
    // Gives a single link even if several buildings offer the recipe.
    // GetLinkIdBuildingIdsByCombineId is the one that tells them all.
    Ref<BuildingObject_CombineLinkVO> GetDataByCombineId(const string& combineId) {
        return csvData.Find(combineLinkCombineLinkId.Get(combineId));
    }

    Dictionary<string, List<string>> combineLinkBuilding;
    Dictionary<string, string> combineLinkCombineLinkId;    // the last link of each recipe
};

/// A recipe: a crop, or something that a shop makes.
struct BuildingObject_CombineVO : Object {
    // Looked up anew at each call and returned as a copy, so changing the list has no effect on
    // the links.
    List<string> BuildingIds() const {
        return BuildingObject_CombineLinkCfg::Instance()->GetLinkIdBuildingIdsByCombineId(CombineId);
    }
    // Not const, because the first call fills stuffList.
    const List<Ref<ItemCount>>& GetStuffList();    // what it needs
    // The table's minutes become seconds: 2.5 gives 150.
    float GetNeedTimeS() const { return NeedTime * 60; }
    float GetProduceNeedTimeSWithBuff() const;
    float GetFarmNeedTimeSWithBuff() const;
    // Needs at least one product. GetProductionId gives an empty string instead when there is
    // none.
    string GetFirstPropsId() const { return Production[0]->ItemId; }
    string GetProductionId() const;
    string GetProductionName() const;
    Ref<Sprite> GetProductionIcon() const;
    Ref<Sprite> GetIcon() const;
    string GetProductionInfos() const;    // "面粉x1 ..."
    int CalculateProductionPoints() const;
    bool IsFarmCombine() const;
    bool IsProduce() const;

    string CombineId;
    int UnlockLevel = 0;
    List<Ref<ItemCount>> Production;    // the first one is what it is made for
    float NeedTime = 0;                 // minutes
    string StuffA, StuffB, StuffC, StuffD;
    int StuffCountA = 0, StuffCountB = 0, StuffCountC = 0, StuffCountD = 0;
    // Not a column of the table; the recipe table sets it once all rows are read.
    int ProductionPoints = 0;    // none for crops
    // Stays empty until GetStuffList is called, so read it through that method.
    List<Ref<ItemCount>> stuffList;
private:
    Ref<ItemCount> Product() const;    // told in the log when there is none
};
struct BuildingObject_CombineCfg : CSVConfig<BuildingObject_CombineVO, BuildingObject_CombineCfg> {
    using VO = Ref<BuildingObject_CombineVO>;
    static constexpr const char* File = "Config/BuildingObject/BuildingObject_Combine";
    void OnParserEndHandle() override;

    List<VO> GetPropsByBuildingId(const string& buildingId) const { return buildingLinkVOs.Get(buildingId); }
    // True only if a recipe is linked to the building.
    bool HasConfigCombine(const string& buildingId) const { return buildingLinkVOs.Contains(buildingId); }
    List<string> GetBuildingsIdByProduction(const string& itemId) const {
        return itemLinkBuildingId.Get(itemId);
    }    // those that make or use it
    int GetUnlockLevel(const string& itemId) const { return itemUnlockLevel.Get(itemId); }
    // Only what this very level brings: at 3, recipes of level 2 are left out. GetUnlockItemIds
    // below includes them.
    List<string> GetUnlockItemId(int level) {
        return ItemsOf([=](int from) { return from == level; });
    }
    List<string> GetUnlockItemIds(int level) {
        return ItemsOf([=](int from) { return from <= level; });
    }
    bool IsFarmItem(const string& itemId) const { return farmCombines.Contains(itemId); }
    bool IsFarmProducts(const string& itemId) const { return farmCombines.Contains(itemId); }
    const List<string>& FarmCombines() const { return farmCombines; }
    List<string> GetBuildingList() const { return buildingLinkVOs.Keys(); }

    // Filled together in OnParserEndHandle. These maps hold the same row objects as the table, so
    // a change to a row shows in both.
    Dictionary<string, List<VO>> buildingLinkVOs;
    Dictionary<string, List<string>> itemLinkBuildingId;
    Dictionary<string, int> itemUnlockLevel;
    List<string> farmCombines;    // what the fields grow
private:
    // The shared walk behind both unlock lists; the given test decides which levels count.
    List<string> ItemsOf(const std::function<bool(int)>& isLevel);
};
