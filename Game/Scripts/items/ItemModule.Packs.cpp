#include "config/items/ItemOrderCfg.h"
#include "items/ItemCountWindow.h"
#include "items/ItemModule.h"
#include "progress/TreasureRewardWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

/// So many packs, each with one of its things.
static void OpenRandomPacks(const string& packId, int count) {
    auto& items = ModuleControl::ItemModule;
    items->RemoveItem(packId, count);
    const auto content = items->GetItemVO(packId)->ItemList;
    List<Ref<ItemCount>> drawn;
    for (int i = 0; i < count; ++i) {
        auto entry = ListEx::GetRandom(content);
        if (!entry) break;
        items->AddItem(entry, CurrencySourceType::PackageUse, packId);
        if (auto known = drawn.Find([&](auto& one) { return one->ItemId == entry->ItemId; })) ++known->Count;
        else drawn.Add(ItemCount::Of(entry->ItemId, 1));
    }
    TreasureRewardWindow::ShowRewards(drawn);
}

static void AskHowMany(const string& packId, Action<int> chosen) {
    auto data = New<ItemCountSelectOpenData>();
    data->itemId = packId;
    data->maxCount = ModuleControl::ItemModule->GetItemCount(packId);
    data->callBack = std::move(chosen);
    ItemCountSelectWindow::Instance()->Show(data);
}

void ItemModule::UseItem(const string& itemId) {
    if (GetItemVO(itemId)->ItemType == ItemType::RandomPackage)
        AskHowMany(itemId, {nullptr, [itemId](int count) { OpenRandomPacks(itemId, count); }});
    else if (GetItemVO(itemId)->ItemType == ItemType::UniqueRandomPack) AskHowMany(itemId, {this, [this, itemId](int count) { OnUseUniqueRandomPackItem(itemId, count); }});
}

void ItemModule::OnUseUniqueRandomPackItem(const string& itemId, int count) {
    auto odds = RandomItemProbabilityCfg::Instance()->GetData(itemId)->Odds;
    List<Ref<ItemCount>> rewards;
    for (int i = 0; i < count; ++i) {
        while (!odds.IsEmpty()) {
            float total = 0;
            for (auto& one : odds) total += one->percent;
            const Rarity rarity = ListEx::GetRandom(odds, total, odds.Select([](auto& one) { return one->percent; }))->rarity;
            const auto left = RandomItemRulesCfg::Instance()->GetRuleUseItemsByRarity(itemId, rarity).Where([&](auto& reward) {
                return !HasItem(reward->ItemId) && !rewards.Any([&](auto& known) { return known->ItemId == reward->ItemId; });
            });
            if (!left.IsEmpty()) {
                rewards.Add(ListEx::GetRandom(left));
                break;
            }
            odds.RemoveWhere([=](auto& one) { return one->rarity == rarity; });
        }
    }
    if (rewards.IsEmpty()) return TopMiddleMessage::Show("当前礼包下的所有道具均已拥有，无法继续使用该礼包");
    AddItem(rewards, CurrencySourceType::PackageUse, itemId);
    RemoveItem(itemId, rewards.Count());
    TreasureRewardWindow::ShowRewards(rewards);
}
