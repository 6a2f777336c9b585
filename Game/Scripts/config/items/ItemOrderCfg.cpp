/*
 * Values goods in experience, coins and production points, and prepares the tables for conversions
 * and surprise packs. The sums look up an item's worth per piece and multiply it by the count.
 * Both OnParserEndHandle functions rebuild their lookup from the rows and clear it first, so that
 * reading a table again leaves nothing stale.
 */
#include "config/items/ItemOrderCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "progress/OrderDiskData.h"
#include "util/ListEx.h"

DESCRIBE(ItemOrderVO, Object, ItemId, OrderExp, ProductionPoints, OrderCoin, RecoveryCoin, BuyNeedDiamond);
DESCRIBE(ItemOrderCfg, BaseConfig);
DESCRIBE(ItemConversionVO, Object, Id, NeedItems, TargetItems, Ratio);
DESCRIBE(ItemConversionCfg, BaseConfig);
DESCRIBE(RandomItemProbabilityVO, Object, RuleUseItemId, Odds);
DESCRIBE(RandomItemProbabilityCfg, BaseConfig);
DESCRIBE(RandomItemRulesVO, Object, RuleId, RuleUseItemId, RuleGetItem);
DESCRIBE(RandomItemRulesCfg, BaseConfig);

int ItemOrderVO::CalculateProductionPoints() const {
    // Derived from OrderExp; the ProductionPoints column, which GetPointsCount adds up, plays no
    // part.
    return ToInt(GlobalSettingCfg::Instance()->GetGlobalSettingData()->ProductionPointsCoefficient * float(OrderExp));
}
List<Ref<ItemCount>> ItemOrderCfg::CheckReward(const List<Ref<OrderItemData>>& goods) {
    return {
        ItemCount::Of(ItemId::Exp, goods.Sum([this](auto& item) { return GetData(item->itemId)->OrderExp * item->itemCount; })),
        ItemCount::Of(
            ItemId::Coin, goods.Sum([this](auto& item) { return GetData(item->itemId)->OrderCoin * item->itemCount; }))};
}
int ItemOrderCfg::GetPointsCount(const List<Ref<ItemCount>>& production) {
    return ToInt(production.Sum([this](auto& item) { return float(GetData(item->ItemId)->ProductionPoints * item->Count); }));
}

void ItemConversionCfg::OnParserEndHandle() {
    itemConversionVOMap.Clear();
    // One row is kept for a target; a later row replaces an earlier one.
    for (auto& row : ConfigList()) itemConversionVOMap[row->TargetItems] = row;
}

List<Rarity> RandomItemProbabilityVO::GetAllRarity() const {
    return Odds.Select([](auto& odds) { return odds->rarity; });
}
Rarity RandomItemProbabilityVO::GetRamdonRarity() const {
    const auto weights = Odds.Select([](auto& odds) { return odds->percent; });
    // Weight i belongs to rarity i, as both lists are taken from Odds in order. The total is
    // summed here, so the percents are not assumed to make 100.
    return ListEx::GetRandom(GetAllRarity(), weights.Sum([](float weight) { return weight; }), weights);
}
void RandomItemRulesCfg::OnParserEndHandle() {
    ruleUseItemIdDic.Clear();
    for (auto& row : ConfigList()) ruleUseItemIdDic[row->RuleUseItemId].Add(row->RuleGetItem);
}
List<Ref<ItemCount>> RandomItemRulesCfg::GetRuleUseItemsByRarity(const string& packId, Rarity rarity) const {
    // Rarity stands in the item table, so ItemCfg has to be filled by then.
    return GetRuleUseItems(packId).Where(
        [&](auto& item) { return ItemCfg::Instance()->GetData(item->ItemId)->Rarity == rarity; });
}
