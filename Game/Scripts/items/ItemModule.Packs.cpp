#include "config/items/ItemOrderCfg.h"
#include "items/ItemCountWindow.h"
#include "items/ItemModule.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/UniqueRandomPackWindow.h"
#include "ui/ComingWindows.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

/// So many packs, each with one of its things.
static void OpenRandomPacks(const string& packId, int count) {
    auto& items = ModuleControl::ItemModule;
    if (count < 1 || !items->RemoveItem(packId, count)) return;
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

void ItemModule::UseItem(const string& itemId) {
    const ItemType type = GetItemVO(itemId)->ItemType;
    const int count = GetItemCount(itemId);
    if (type == ItemType::RandomPackage) {
        auto data = New<ItemCountSelectOpenData>();
        data->itemId = itemId;
        data->maxCount = count;
        data->type = ItemCountSelectType::Sell;
        data->callBack = {nullptr, [itemId](int chosen) { OpenRandomPacks(itemId, chosen); }};
        ItemCountSelectWindow::Instance()->Show(data);
    } else if (type == ItemType::ChoosePackage) SelectPackWindow::Instance()->Show();
    else if (type == ItemType::UniqueRandomPack) {
        auto param = New<UniqueRandomPackUIParam>();
        param->itemId = itemId;
        param->count = count;
        param->onUse = {this, &ItemModule::OnUseUniqueRandomPackItem};
        UniqueRandomPackWindow::Instance()->Show(param);
    }
}

void ItemModule::OnUseUniqueRandomPackItem(const string& itemId, int count) {
    auto odds = RandomItemProbabilityCfg::Instance()->GetData(itemId)->Odds;
    List<Ref<ItemCount>> rewards;
    const int held = GetItemCount(itemId);                   // the window may still offer those that are opened
    for (int i = 0; i < std::min(count, held); ++i) {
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
    if (!RemoveItem(itemId, rewards.Count())) return;
    AddItem(rewards, CurrencySourceType::PackageUse, itemId);
    TreasureRewardWindow::ShowRewards(rewards);
}
