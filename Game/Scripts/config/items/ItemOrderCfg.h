/*
 * Holds the tables around an item's worth: what a piece brings or costs, what can be converted
 * into it, and what a surprise pack may hold. The rows come from CSV columns; conversions and pack
 * contents are also kept in dictionaries, built after reading, for lookup by target or pack id.
 * Odds and contents of a pack stand in two tables that share RuleUseItemId.
 */
#pragma once
#include "config/CSVConfig.h"
#include "config/KeyRecords.h"

struct OrderItemData;

/// What an item is worth.
struct ItemOrderVO : Object {
    int CalculateProductionPoints() const;
    string ItemId;
    int OrderExp = 0, ProductionPoints = 0, OrderCoin = 0, RecoveryCoin = 0;
    // Price of one piece. It may be a fraction such as 0.4; ItemVO::GetBuyPrice rounds up after
    // multiplying by the count.
    float BuyNeedDiamond = 0;
};
struct ItemOrderCfg : CSVConfig<ItemOrderVO, ItemOrderCfg> {
    static constexpr const char* File = "Config/Item/ItemOrder";
    List<Ref<ItemCount>> CheckReward(const List<Ref<OrderItemData>>& goods);    // experience, then coins
    int GetPointsCount(const List<Ref<ItemCount>>& production);
};

/// What can be changed into what.
struct ItemConversionVO : Object {
    string Id, NeedItems, TargetItems;
    float Ratio = 0;    // so many for one
};
struct ItemConversionCfg : CSVConfig<ItemConversionVO, ItemConversionCfg> {
    static constexpr const char* File = "Config/Item/ItemConversion";
    void OnParserEndHandle() override;
    Ref<ItemConversionVO> GetVOByTargetId(const string& itemId) const { return itemConversionVOMap.Get(itemId); }
    Dictionary<string, Ref<ItemConversionVO>> itemConversionVOMap;
};

/// Packs that surprise: how likely each rarity is, and what may be inside.
struct RandomItemProbabilityVO : Object {
    Rarity GetRamdonRarity() const;
    List<Rarity> GetAllRarity() const;
    string RuleUseItemId;
    List<Ref<RewardOdds>> Odds;
};
struct RandomItemProbabilityCfg : CSVConfig<RandomItemProbabilityVO, RandomItemProbabilityCfg> {
    static constexpr const char* File = "Config/Item/RandomItemProbability";
};
struct RandomItemRulesVO : Object {
    string RuleId, RuleUseItemId;
    // One row names one item with its count; rows with the same RuleUseItemId together make up the
    // pack.
    Ref<ItemCount> RuleGetItem;
};
struct RandomItemRulesCfg : CSVConfig<RandomItemRulesVO, RandomItemRulesCfg> {
    static constexpr const char* File = "Config/Item/RandomItemRules";
    void OnParserEndHandle() override;
    List<Ref<ItemCount>> GetRuleUseItems(const string& packId) const { return ruleUseItemIdDic.Get(packId); }
    List<Ref<ItemCount>> GetRuleUseItemsByRarity(const string& packId, Rarity rarity) const;
    Dictionary<string, List<Ref<ItemCount>>> ruleUseItemIdDic;
};
