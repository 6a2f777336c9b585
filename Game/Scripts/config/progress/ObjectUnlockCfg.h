#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct OrderItemData;
struct Sprite;

/// A button or feature that opens later, and what opens it.
struct ObjectUnlockVO : Object {
    string GetDescription() const { return UnlockInfo.substr(UnlockInfo.rfind('/') + 1); }
    Ref<Sprite> GetIcon() const;
    int GetUnlockLevel() const;
    bool IsUnlocked() const;
    string GetMissingBuilding() const;   // what has to be built before it opens; empty: nothing

    string UnlockId;
    string UnlockInfo;                   // "group/name"
    string LinkBuilding, UnlockTaskId;
    int UnlockLevel = 0;
    string Description, IconRes;
};
struct ObjectUnlockCfg : CSVConfig<ObjectUnlockVO, ObjectUnlockCfg> {
    static constexpr const char* File = "Config/Task/objectUnlock";
    void OnParserEndHandle() override;
    List<Ref<ObjectUnlockVO>> GetUnlockObjectByLevel(int level) const { return UnlockObjectByLevel.Get(level); }
    Dictionary<int, List<Ref<ObjectUnlockVO>>> UnlockObjectByLevel;
};

/// The first boats: the player's nth trade is the nth row.
struct NoviceTradeVO : Object {
    List<Ref<OrderItemData>> GetOrderItemDatas() const;
    string TradeIndex;
    List<Ref<ItemCount>> NeedItemList, RewardList;
    float Time = 0;                      // minutes
};
struct NoviceTradeCfg : CSVConfig<NoviceTradeVO, NoviceTradeCfg> {
    static constexpr const char* File = "Config/Task/NoviceTrade";
};

/// What later boats bring.
struct NoviceTradeWithMiningToolVO : Object {
    string RewardIndex;
    List<Ref<ItemCount>> RewardList;
    int Weight = 0, Level = 0;
};
struct NoviceTradeWithMiningToolCfg : CSVConfig<NoviceTradeWithMiningToolVO, NoviceTradeWithMiningToolCfg> {
    static constexpr const char* File = "Config/Task/NoviceTradeWithMiningTool";
    void OnParserEndHandle() override;
    /// By chance one of those for the highest level that the player has reached; empty below the first.
    List<Ref<ItemCount>> GteRewardListByLevel(int level);
    Dictionary<int, List<string>> rewardByLevelDict;
    List<int> rewardSortLevelKeyList;
};

struct BasePointsRewardsVO : Object {
    string RewardsID;
    int DemandPoints = 0;
    List<Ref<ItemCount>> GetItem;
};
struct ProductionPointsRewardsVO : BasePointsRewardsVO {};
/// The steps of the harvest season.
struct ProductionPointsRewardsCfg : CSVConfig<ProductionPointsRewardsVO, ProductionPointsRewardsCfg> {
    static constexpr const char* File = "Config/ProductionPointsRewards";
    string GetNextId();                  // empty when all are taken
};
