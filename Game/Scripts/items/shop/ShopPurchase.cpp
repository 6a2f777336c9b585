/*
 * Carries one purchase from the chosen row to the goods in hand. Start refuses what can't be
 * bought and then branches on the currency: gifts go straight to delivery, shells are asked about
 * first, the rest is paid at once. Pay checks again, takes the price and either delivers or tells
 * what is missing. The row is looked up anew in each step from the id and type, so no step works
 * with a stale one.
 */
#include "items/shop/ShopPurchase.h"
#include "config/items/ItemCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "items/shop/ShopWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/TreasureRewardWindow.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

static string Words(const string& otherwise, const char* key, const string& mark, const string& name) {
    return LocalizationManager::Instance()->CheckLocalizationReplace(otherwise, key, mark, name);
}

void ShopPurchase::Start(const string& shopItemId, CfgShopType type, int count, Action<> onBought) {
    auto purchase = New<ShopPurchase>();
    purchase->shopItemId = shopItemId;
    purchase->type = type;
    purchase->count = count;
    purchase->onBought = std::move(onBought);
    // A refused purchase ends here without calling onBought, so callers can't count on hearing
    // back.
    if (count < 1 || !purchase->IsPossible()) return;
    switch (const auto currency = purchase->Row()->CurrencyType) {
    case ShopType::Money: return purchase->Deliver();    // nothing here costs money: it is a gift
    case ShopType::Shell: return purchase->AskForShells();
    case ShopType::Diamond:
    case ShopType::Item:
    case ShopType::Building: return purchase->Pay();
    default: throw Error("{0} can't be paid with {1} here", shopItemId, currency);
    }
}

bool ShopPurchase::IsPossible() const {
    const auto row = Row();
    // A row without contents is refused silently; the next three refusals each show their reason.
    if (row->ShopItems.IsEmpty()) return false;
    if (const string whyNot = row->WhyClosed(); !whyNot.empty()) return TopMiddleMessage::Show(whyNot), false;
    // A limit of 0 means no limit. With 2 left and a count of 3 the whole purchase is refused, not
    // cut down to 2.
    if (row->PurchaseQuantityLimit > 0 && ShopModule->GetCanBuyCount(shopItemId, type) < count)
        return TopMiddleMessage::Show("已售完"), false;
    const auto goods = row->GetGoods(count);
    // Each pack must bring something new: one that doesn't is enough to refuse the lot.
    if (!goods.All([](auto& pack) { return ModuleControl::ItemModule->BringsNews(pack->ItemId, pack->Count); }))
        return TopMiddleMessage::Show("里面的东西你都有了，用掉一些再来吧。"), false;
    // Goods paid with building material go to the building storage in Deliver, so room among the
    // items doesn't matter for them.
    return row->CurrencyType == ShopType::Building ||
           !goods.Any([](auto& item) { return !ModuleControl::ItemModule->HasRoomFor(item->ItemId, item->Count); });
}

string ShopPurchase::Question(const BaseShopItemVO& row, int count) {
    return LocalizationManager::Instance()->CheckLocalizationReplace("是否使用{itemName}购买{buyItemName}？",
        "UI_Shop_BuyConfirm", List<string>{"{itemName}", "{buyItemName}"},
        List<string>{Format(Localized("{0}{1}", "UI_Shop_Amount"), row.GetPrice(count), row.GetCurrencyName()),
            ItemCfg::Several(row.ShopItemName, count)});
}
void ShopPurchase::AskForShells() {
    const auto row = Row();
    const int price = row->GetPrice(count);
    AlertWindow::Show({.content = Question(*row, count),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, price] {
        // Having exactly the price is enough. Both ways end in Pay, the second by handing it on as
        // what to do after confirming.
        if (ItemModule->GetItemCount(ItemId::Shell) >= price) Pay();
        else ShopModule->OnShellNotEnoughJumpWindow(price, {this, &ShopPurchase::Pay});
    }}});
}

void ShopPurchase::Pay() {
    // Stock, level or room may have changed while the question stood open.
    if (!IsPossible()) return;
    const auto row = Row();
    // The price is taken before anything is handed over; if that fails, nothing is delivered.
    if (ItemModule->RemoveItem(row->GetCurrencyItemId(), row->GetPrice(count), CurrencyConsumptionType::ShopBuyItem, shopItemId))
        Deliver();
    else TellMissing();
}
void ShopPurchase::TellMissing() const {
    const auto row = Row();
    const string currency = row->GetCurrencyItemId();
    if (row->CurrencyType == ShopType::Diamond)
        return AlertWindow::Show({.content = Localized("钻石不足，是否前往商店购买？", "UI_Shop_NotEnoughDiamond"),
            .buttonType = AlertButtonType::confirmAndCancel,
            .confirmAction = {nullptr, [] { ShopWindow::ShowBuyDiamond(); }}});
    if (row->CurrencyType != ShopType::Building)
        return TopMiddleMessage::Show(Format(Localized("{0}不足"), row->GetCurrencyName()));
    auto missing = New<RequiredItemOpenData>();
    missing->needProp = ItemModule->GetMissing({ItemCount::Of(currency, row->GetPrice(count))});
    ItemModule->ShowRequiredItemWindow(missing);
}

void ShopPurchase::Deliver() {
    const auto row = Row();
    const auto goods = row->GetGoods(count);
    List<Ref<ItemCount>> plans;
    if (row->CurrencyType == ShopType::Building)
        for (auto& item : goods) PlayerModule->AddBuildingObjectToStorage(item->ItemId, item->Count);
    else {
        // Counted before the goods arrive, because the shop redraws when items change and reads
        // the count left.
        ShopModule->AddBuyCount(shopItemId, count);
        ItemModule->AddItem(goods, CurrencySourceType::ShopPurchaseRMB, shopItemId);
        for (auto& item : goods) FishingModule->OnGearBought(item->ItemId);
        plans = goods.Where([](auto& item) {
            return ModuleControl::ItemModule->GetItemVO(item->ItemId)->ItemType == ItemType::BuildingBlueprint;
        });
        BaseShopItemDetailWindow::Instance()->Close();
    }
    // Gifts are tested first, so a gift gets this message even when it holds blueprints.
    if (row->CurrencyType == ShopType::Money)
        AlertWindow::Tell(Words("成功获得{itemName}！", "UI_Shop_BuySuccess", "{itemName}", row->ShopItemName));
    else if (plans.IsEmpty()) AlertWindow::Tell(Words("购买{buyItemInfo}成功！", "UI_Shop_OnBuyEndSuccess", "{buyItemInfo}", ""));
    else TreasureRewardWindow::ShowRewards(plans);
    // Comes last, so that a caller that redraws sees the new counts and goods.
    onBought();
}
