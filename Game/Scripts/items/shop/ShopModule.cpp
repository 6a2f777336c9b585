/*
 * Answers what the shops may still sell, and runs the market stalls, the search for goods and the
 * daily crate of the monthly card. The save holds counts, stall ids and flags, while the rows for
 * the stalls are made from those ids each time they are asked for. Daily limits are renewed
 * lazily: a due refresh is carried out when somebody asks, before the saved value is read. Paying
 * for a new stall may lead through an alert and a trade for shells before the stall is added.
 */
#include "items/shop/ShopModule.h"
#include "config/animals/AnimalSportShopCfg.h"
#include "config/fishing/GearCfg.h"
#include "config/guild/GuildCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "items/BuffModule.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemModule.h"
#include "items/ShopDiskData.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

SUPPLY(ShopModule);

Ref<BaseShopItemVO> ShopModule::GetShopItemVO(const string& shopItemId, CfgShopType type) const {
    switch (type) {
    case CfgShopType::BuildingMaterial: return BuildingMaterialsExcCfg::Instance()->GetData(shopItemId);
    case CfgShopType::MuseumShop: return MuseumShopCfg::Instance()->GetData(shopItemId);
    case CfgShopType::FishingShop: return FishingShopItemCfg::Instance()->GetData(shopItemId);
    case CfgShopType::GuildShop: return GuildShopCfg::Instance()->GetData(shopItemId);
    case CfgShopType::AnimalSportShop: return AnimalSportShopCfg::Instance()->GetData(shopItemId);
    // NormalShop and any type not named above are looked up in the general shop list.
    default: return ShopItemCfg::Instance()->GetData(shopItemId);
    }
}

int ShopModule::GetCanBuyCount(const string& shopItemId, CfgShopType type) {
    const auto row = GetShopItemVO(shopItemId, type);
    // Has to run before the subtraction, or yesterday's purchases would count against today. With
    // a limit of 10 and 9 bought, 1 is left, and 10 after the refresh.
    PeriodicRefreshModule->CheckRefresh(
        row->PeriodicID, shopItemId, {this, [&] { ShopDiskData()->ClearBoughtCount(shopItemId); }});
    return row->PurchaseQuantityLimit - ShopDiskData()->GetBoughtCount(shopItemId);
}
bool ShopModule::HasCountToBuy(const string& shopItemId, CfgShopType type) {
    // A limit of 0 means unlimited and has to be tested first: after 3 purchases GetCanBuyCount
    // gives 0 - 3 = -3, which looks sold out.
    return GetShopItemVO(shopItemId, type)->PurchaseQuantityLimit == 0 || GetCanBuyCount(shopItemId, type) > 0;
}

List<Ref<ShopItemVO>> ShopModule::GetShopItemVOsByConditions(List<Ref<ShopItemVO>> rows) {
    // A dynamic row stays hidden as long as the row it follows can still be bought.
    rows.RemoveWhere([this](auto& row) { return row->IsDynamicItem && GetCanBuyCount(row->LastShopItemId) > 0; });
    // What has most left comes first and sold-out goods sink. The stable sort keeps rows with
    // equal counts in their given order.
    std::stable_sort(rows.begin(), rows.end(),
        [this](auto& a, auto& b) { return GetCanBuyCount(a->ShopItemId) > GetCanBuyCount(b->ShopItemId); });
    return rows;
}

void ShopModule::OnShellNotEnoughJumpWindow(int shells, const Action<>& confirm, bool showAlert, bool hideOthers) {
    const auto target = ItemCount::Of(ItemId::Shell, shells);
    // If the check fails, no window opens and confirm is never called from here.
    if (!ItemModule->CheckConvertItemEnough(target, true, 1)) return;
    auto param = New<ItemConversionUIParam>();
    param->conversionItemId = ItemId::Diamond;
    param->targetItems = {target};
    param->ratio = ItemModule->GetConversionRatio(ItemId::Diamond, ItemId::Shell);
    param->onConfirm = confirm;
    param->unEnoughtShowAlert = showAlert;
    ItemConversionWindow::Instance()->Show(param, hideOthers);
}

// ---- the market: half of what a thing is worth, ten of each a day

static string StallId(const string& itemId) { return "DP_" + itemId; }
static Ref<ShopItemVO> Offer(const string& itemId) {
    auto row = New<ShopItemVO>();
    row->ShopItemId = StallId(itemId);
    row->ShopItemName = ModuleControl::ItemModule->GetItemVO(itemId)->Name;
    row->ShopTag = ShopTagId::Product;
    row->CurrencyType = ShopType::Item;
    row->CurrencyTypeId = ItemId::Coin;
    // Whole-number halving, then at least 1, so that nothing is free: 7 gives 3, while 1 would
    // give 0 and becomes 1.
    row->CurrencyValue = float(std::max(ItemOrderCfg::Instance()->GetData(itemId)->OrderCoin / 2, 1));
    row->ShopItems = {ItemCount::Of(itemId, 1)};
    row->AdjustableQuantity = true;
    row->PurchaseQuantityLimit = 10;
    row->PeriodicID = PeriodicID::RefreshProductShop;
    return row;
}

/// The save knows only what lies on the stalls: their rows are made from it.
List<Ref<ShopItemVO>> ShopModule::GetProductShopItems() {
    // A new day replaces the stalls, so this has to come before the list is read.
    PeriodicRefreshModule->CheckRefresh(PeriodicID::RefreshProductShop, "", {this, &ShopModule::RefreshProductShop});
    // Cuts the prefix off to get back the item id: DP_12 becomes 12. Taking the length from
    // StallId keeps both directions in step.
    const auto offers =
        ShopDiskData()->ProductShopList.Select([](auto& stall) { return Offer(stall->ShopItemId.substr(StallId("").size())); });
    for (auto& offer : offers)
        ShopItemCfg::Instance()->AddbuildeExVO(offer);    // yesterday's stay, too: he may be about to buy one
    return offers;
}
void ShopModule::RefreshProductShop() {
    // Cleared first, because NewGoods leaves out whatever still lies on a stall. Yesterday's goods
    // may therefore come again.
    ShopDiskData()->ProductShopList.Clear();
    AddStalls(ShopDiskData()->ProductCount);
}
/// What he can make, and lies on no stall: two of the same would be sold out together.
static List<string> NewGoods() {
    const auto& stalls = BaseModule::ShopDiskData()->ProductShopList;
    return BuildingObject_CombineCfg::Instance()
        ->GetUnlockItemIds(ModuleControl::PlayerModule->GetLevel())
        .Where([&](auto& itemId) { return !stalls.Any([&](auto& stall) { return stall->ShopItemId == StallId(itemId); }); });
}
void ShopModule::AddStalls(int count) {
    auto goods = NewGoods();
    // Each drawn item leaves the pool, so one call can't draw it twice. When the pool runs dry,
    // fewer stalls than asked for are added.
    for (; count > 0 && !goods.IsEmpty(); --count) {
        const string itemId = ListEx::GetRandom(goods);
        goods.Remove(itemId);
        ShopDiskData()->ProductShopList.Add(New<ProductShopItem>())->ShopItemId = StallId(itemId);
        ShopDiskData()->SetDirty();
    }
}
int ShopModule::UpdateProductListWithBuff() const {
    return GetProductCount() + ToInt(BuffModule->GetBuffValueByType(BuffType::Capacity_Market, 0));
}
void ShopModule::UpdateProduceListWithBuff() {
    auto& stalls = ShopDiskData()->ProductShopList;
    const int wanted = UpdateProductListWithBuff();
    // An empty list is left alone, and so is one that already has the right size.
    if (stalls.IsEmpty() || stalls.Count() == wanted) return;
    // Otherwise there are too many, and those behind the player's own count go first. With 4 of
    // his own, 6 lying there and 4 wanted, index 4 is removed twice and the first four stay.
    if (stalls.Count() < wanted) return AddStalls(wanted - stalls.Count());
    while (stalls.Count() > wanted) stalls.RemoveAt(std::min(GetProductCount(), stalls.Count() - 1));
    ShopDiskData()->SetDirty();
}
void ShopModule::UpdateProductListCount() {
    UpdateProduceListWithBuff();
    CheckResetSearchProduct();
}
void ShopModule::AddProductShopItemCount() {
    // The raised count also holds for the following days, as RefreshProductShop fills that many;
    // the new stall itself gets its goods at once.
    ++ShopDiskData()->ProductCount;
    AddStalls(1);
}
void ShopModule::CheckUnlockProductShopField(const Action<>& onConfirm) {
    constexpr int Shells = 10;
    // Asked before the alert, so nobody is offered a stall that would have nothing to lie on it.
    if (NewGoods().IsEmpty()) return TopMiddleMessage::Show("会做的都摆上啦，升级以后再来看看。");
    AlertWindow::Show({.content = Format(Localized("是否花费{0}贝壳解锁栏位？"), Shells),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, onConfirm] {
        // Shells are counted on confirming, not when the alert opens, since they may change in
        // between. If they fall short, the same unlocking waits as the callback of the trade.
        if (ItemModule->GetItemCount(ItemId::Shell) >= Shells) UnlockProductShopField(onConfirm, Shells);
        else OnShellNotEnoughJumpWindow(Shells, {this, [this, onConfirm] { UnlockProductShopField(onConfirm, Shells); }});
    }}});
}
void ShopModule::UnlockProductShopField(const Action<>& onConfirm, int shells) {
    // The goods are tested first, so no shells are taken when there is nothing to add. A failed
    // payment ends here too, and onConfirm runs only after the stall exists.
    if (NewGoods().IsEmpty() || !ItemModule->RemoveItem(ItemId::Shell, shells, CurrencyConsumptionType::UnlockFeature))
        return;    // a new day may have begun
    AddProductShopItemCount();
    onConfirm();
}

// ---- looking for something

void ShopModule::CheckResetSearchProduct() {
    if (!PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshProductSearch, "")) return;
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshProductSearch, "");    // first: who hears of it asks again
    SetBoughtSearchProduct(false);
}
void ShopModule::SetBoughtSearchProduct(bool isBought) {
    ShopDiskData()->isBoughtSearchProduct = isBought;
    // Taking back the purchase also ends the search, so a new one can begin. Marking it as bought
    // leaves the search flag as it is.
    if (!isBought) ShopDiskData()->isSearchedProduct = false;
    ShopDiskData()->SetDirty();
    ShopEventCenter->PostEvent(ShopEvenName::BoughtSearchProductStateChange);
}
void ShopModule::CreateSearchProductData(const string& itemId) {
    // Replaces the earlier find as a whole, so the three counts below always start from an empty
    // list.
    auto found = ShopDiskData()->searchData = New<SearchProductData>();
    found->ItemId = itemId;
    for (int i = 0; i < 3; ++i) found->countList.Add(Random(2, 10));
    ShopDiskData()->isSearchedProduct = true;
    ShopDiskData()->SetDirty();
}

// ---- the card

bool ShopModule::GiveDailyCardReward(bool isNewCard) {
    // The card is needed in both cases; isNewCard only skips the question whether today's crate is
    // still due.
    if (!ItemModule->HasItem(ItemId::MonthlyCard)) return false;
    if (!isNewCard && !PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyLogin, ItemId::MonthlyCard))
        return false;
    // Marked for a new card as well, so an ordinary call later that day returns false and brings
    // no second crate.
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshDailyLogin, ItemId::MonthlyCard);
    ItemModule->AddItem(
        MonthlyCardCfg::Instance()->GetData(ItemId::MonthlyCard)->DailyReward, CurrencySourceType::MonthlyCardReward);
    return true;
}
