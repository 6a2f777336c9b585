/*
 * Turns the goods of early trades into order items, and draws a reward for later ones by level and
 * weight. GteRewardListByLevel() needs the dictionary and the sorted levels that
 * OnParserEndHandle() builds.
 */
#include "config/town/TradeCfg.h"
#include "progress/OrderDiskData.h"
#include "util/DictionaryEx.h"

DESCRIBE(NoviceTradeVO, Object, TradeIndex, NeedItemList, RewardList, Time);
DESCRIBE(NoviceTradeCfg, BaseConfig);
DESCRIBE(NoviceTradeWithMiningToolVO, Object, RewardIndex, RewardList, Weight, Level);
DESCRIBE(NoviceTradeWithMiningToolCfg, BaseConfig);

List<Ref<OrderItemData>> NoviceTradeVO::GetOrderItemDatas() const {
    return NeedItemList.Select([](auto& item) {
        auto goods = New<OrderItemData>();
        goods->itemId = item->ItemId;
        goods->itemCount = item->Count;
        return goods;
    });
}

void NoviceTradeWithMiningToolCfg::OnParserEndHandle() {
    rewardByLevelDict.Clear();
    for (auto& row : ConfigList()) DictionaryEx::AddCEList(rewardByLevelDict, row->Level, row->RewardIndex);
    // The draw takes the last level that fits, which is the highest only because these are sorted.
    rewardSortLevelKeyList = rewardByLevelDict.Keys().Sort();
}
List<Ref<ItemCount>> NoviceTradeWithMiningToolCfg::GteRewardListByLevel(int level) {
    // With rows for levels 1, 5 and 10, a player at 7 reaches 1 and 5, and draws from those for 5
    // alone.
    const auto reached = rewardSortLevelKeyList.Where([&](int from) { return from <= level; });
    if (reached.IsEmpty()) return {};
    const auto rows = rewardByLevelDict[reached.Last()].Select([&](auto& key) { return GetData(key); });
    // With weights 3 and 7, a 2 picks the first row (2 - 3 is below 0) and a 5 the second (5 - 3 =
    // 2, then 2 - 7).
    int left = Random(0, std::max(0, rows.Sum([](auto& row) { return row->Weight; })));
    for (auto& row : rows)
        if ((left -= row->Weight) < 0) return row->RewardList;
    // Comes into play when no weight brings the number below 0, as when all weights are 0.
    return rows[0]->RewardList;
}
