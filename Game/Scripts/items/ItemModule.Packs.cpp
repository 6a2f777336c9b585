/*
 * Opens packs: UseItem picks a window by the item's type, and the window calls back with the
 * player's choice. Apart from fossils, which go to MiniGameModule, the callbacks keep one order:
 * settle the outcome, remove the packs, then add and show the rewards, so a failed removal gives
 * nothing. BringsNews tells whether more unique packs could still hold something new.
 */
#include "config/items/ItemOrderCfg.h"
#include "config/minigames/MuseumPuzzleCfg.h"
#include "items/GachaModule.h"
#include "items/ItemCountWindow.h"
#include "items/ItemModule.h"
#include "items/SelectPackWindow.h"
#include "minigames/MiniGameModule.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/UniqueRandomPackWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

/// Whoever opens a stone at home knows what is in it, as in the museum.
static bool IsFossil(const string& packId) {
    return packId == ItemId::OriginalStone || MuseumPuzzleCfg::Instance()->itemLinkStoneItems.Contains(packId);
}
static void OpenFossils(const string& stoneId, int count) {
    if (const auto pieces = ModuleControl::MiniGameModule->IdentifyFossils(stoneId, count); !pieces.IsEmpty())
        TreasureRewardWindow::ShowRewards(pieces);
}
/// So many packs, each with one of its things. What the player has no room for is not drawn; a pack that would bring
/// nothing stays closed.
static void OpenRandomPacks(string packId, int count) {
    auto& items = ModuleControl::ItemModule;
    // The count was chosen in a window, so the stock is checked again when the choice arrives.
    if (count < 1 || items->GetItemCount(packId) < count) return;
    const auto content = items->GetItemVO(packId)->ItemList;
    List<Ref<ItemCount>> drawn;
    for (int i = 0; i < count; ++i) {
        // Things drawn so far are not in the stock yet, so they are taken off the room here. With
        // room for 5 and an entry of 2, two draws leave 1 and the third cannot pick it.
        const auto fitting = content.Where([&](auto& entry) {
            return items->GetRoomFor(entry->ItemId) - drawn.Sum([&](auto& one) {
                return one->ItemId == entry->ItemId ? one->Count : 0;
            }) >= entry->Count;
        });
        if (fitting.IsEmpty()) break;
        drawn.Add(ListEx::GetRandom(fitting));
    }
    if (drawn.IsEmpty()) return TopMiddleMessage::Show("仓库放不下了，先用掉一些吧。");
    // One thing was drawn per pack, so the number drawn is the number opened; packs for which
    // nothing fitted stay with the player.
    if (!items->RemoveItem(packId, drawn.Count())) return;
    items->AddItem(drawn, CurrencySourceType::PackageUse, packId);
    TreasureRewardWindow::ShowRewards(drawn);
}
static void TakeFromPacks(string packId, const Ref<ItemCount>& chosen, int packs) {
    auto& items = ModuleControl::ItemModule;
    // Removal stands last because it is the only test that takes something. The chosen count is
    // added as it stands, so it has to cover all the packs.
    if (packs < 1 || !items->HasRoomFor(chosen->ItemId, chosen->Count) || !items->RemoveItem(packId, packs)) return;
    items->AddItem(chosen, CurrencySourceType::PackageUse, packId);
    TreasureRewardWindow::ShowRewards({chosen});
}

void ItemModule::UseItem(const string& itemId) {
    const ItemType type = GetItemVO(itemId)->ItemType;
    const int count = GetItemCount(itemId);
    if (type == ItemType::RandomPackage) {
        auto data = New<ItemCountSelectOpenData>();
        data->itemId = itemId;
        data->maxCount = count;
        data->type = ItemCountSelectType::Sell;
        // The id is captured by value, as the reference passed to UseItem may be gone when the
        // window calls back.
        data->callBack = {
            nullptr, [itemId](int chosen) { IsFossil(itemId) ? OpenFossils(itemId, chosen) : OpenRandomPacks(itemId, chosen); }};
        ItemCountSelectWindow::Instance()->Show(data);
    } else if (type == ItemType::ChoosePackage) {
        auto param = New<SelectPackUIParam>();
        param->packId = itemId;
        param->onGet = {nullptr, [itemId](Ref<ItemCount> chosen, int packs) { TakeFromPacks(itemId, chosen, packs); }};
        SelectPackWindow::Instance()->Show(param);
    } else if (type == ItemType::UniqueRandomPack) {
        auto param = New<UniqueRandomPackUIParam>();
        param->itemId = itemId;
        param->count = count;
        param->onUse = {this, &ItemModule::OnUseUniqueRandomPackItem};
        UniqueRandomPackWindow::Instance()->Show(param);
    }
}

/// Those that wait in the store need something, too.
bool ItemModule::BringsNews(const string& packId, int count) const {
    if (GetItemVO(packId)->ItemType != ItemType::UniqueRandomPack) return true;
    // Each pack is reckoned to take one missing thing. With 3 missing and 2 packs held, one more
    // passes (3 >= 3) and two do not (3 >= 4).
    return RandomItemRulesCfg::Instance()
               ->GetRuleUseItems(packId)
               .Where([this](auto& content) {
        return !HasItem(content->ItemId);
    }).Count() >= GetItemCount(packId) + count;
}
void ItemModule::OnUseUniqueRandomPackItem(string itemId, int count) {
    auto odds = RandomItemProbabilityCfg::Instance()->GetData(itemId)->Odds;
    List<Ref<ItemCount>> rewards;
    const int held = GetItemCount(itemId);    // the window may still offer those that are opened
    for (int i = 0; i < std::min(count, held); ++i) {
        // Ends with a reward or with no odds left, since a pass without a reward removes the
        // rarity it drew. That rarity stays out for later packs too: rewards only grows here, so
        // nothing could come back to it.
        while (!odds.IsEmpty()) {
            // Summed anew for each draw, as rarities drop out: with 70, 25 and 5, losing the first
            // leaves 30.
            float total = 0;
            for (auto& one : odds) total += one->percent;
            const Rarity rarity = ListEx::GetRandom(odds, total, odds.Select([](auto& one) { return one->percent; }))->rarity;
            const auto left = RandomItemRulesCfg::Instance()->GetRuleUseItemsByRarity(itemId, rarity).Where([&](auto& reward) {
                // The rewards reach the stock only at the end, so HasItem alone would allow the
                // same thing twice.
                return !HasItem(reward->ItemId) && !rewards.Any([&](auto& known) { return known->ItemId == reward->ItemId; });
            });
            if (!left.IsEmpty()) {
                rewards.Add(ListEx::GetRandom(left));
                break;
            }
            odds.RemoveWhere([=](auto& one) { return one->rarity == rarity; });
        }
    }
    // Five opened with three rewards leave two empty, which at 10 stones each bring 20. This must
    // be counted before the stones themselves join rewards.
    const int opened = std::min(count, held), empty = opened - rewards.Count();
    if (opened < 1 || !RemoveItem(itemId, opened)) return;
    // He has found all that was in them elsewhere
    if (empty > 0)
        rewards.Add(ItemCount::Of(
            ItemId::AnimalStone, empty * std::max(GachaModule->GetRepeatedTurnToStoneCount(GachaModule->GetRarity(itemId)), 1)));
    AddItem(rewards, CurrencySourceType::PackageUse, itemId);
    TreasureRewardWindow::ShowRewards(rewards);
}
