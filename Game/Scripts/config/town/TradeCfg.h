#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct OrderItemData;

/// The first boats: the player's nth trade is the nth row.
struct NoviceTradeVO : Object {
    List<Ref<OrderItemData>> GetOrderItemDatas() const;
    string TradeIndex;
    List<Ref<ItemCount>> NeedItemList, RewardList;
    float Time = 0;    // minutes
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
