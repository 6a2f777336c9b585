/*
 * Runs the market: its stalls, and a search in which the player names a product and may buy one
 * lot of it. The search window sorts what he can make into farm and workshop tabs, and confirming
 * stores the search in ShopModule and opens the results. Buying a lot there marks the search as
 * bought. The windows share no state of their own; they ask ShopModule whether something was
 * searched and bought, and redraw on its event.
 */
#include "items/shop/MarketWindow.h"
#include "config/items/ItemOrderCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/ShopDiskData.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(MarketUIControl, BaseObject, shopItemSelectUI, addItermCount, BoughtSearchProductTip, propCurrencyList,
    AddProductShopItemCount, OpenSearchWindoes, ClickBack);
DESCRIBE(SearchPropTagSelectItemUI, SelectItemUI);
DESCRIBE(SearchPropTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(SearchPropSelectItemUI, SelectItemUI, icon, itemCount, selectTip);
DESCRIBE(SearchPropSelectUI, BaseGameSelectUIAT);
DESCRIBE(MarketSearchUIControl, BaseObject, infoIcon, infoName, tagSelectUI, typeSelectUI, nullTip, ClickSearchBtn, ClickBackBtn);
DESCRIBE(MarketSearchResItemSelectItemUI, SelectItemUI, itemPrice, notCanBuy, notCanBuyLabel);
DESCRIBE(MarketSearchResItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(MarketSearchResUIControl, BaseObject, searchResItemSelectUI, ClickBackBtn);

// ---- the stalls

void MarketUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &MarketUIControl::UpdataShow});
    Listen(ShopModule->ShopEventCenter, ShopEvenName::BoughtSearchProductStateChange, {this, &MarketUIControl::UpdataShow});
    propCurrencyList->SetDatas({ItemId::Coin, ItemId::Shell}, MarketWindow::Instance());
    UpdataShow();
}
void MarketUIControl::UpdataShow() {
    ShopModule->GetProductShopItems();    // a new day has stalls of its own, and then those of the buff
    ShopModule->UpdateProductListCount();
    BoughtSearchProductTip->SetActive(ShopModule->IsBoughtSearchProduct());
    // Asked for again and not kept from the first call, as UpdateProductListCount may have changed
    // the stalls in between.
    shopItemSelectUI->ShowRows(ShopModule->GetProductShopItems());
    // The button for one more stall sits in the same container as the stalls, so after each redraw
    // it is put back behind the last of them.
    addItermCount->SetParent(shopItemSelectUI->selectButtonUiContainer.parent, false);
    addItermCount->SetLast();
}
void MarketUIControl::AddProductShopItemCount() { ShopModule->CheckUnlockProductShopField({this, &MarketUIControl::UpdataShow}); }
void MarketUIControl::OpenSearchWindoes() {
    // There are three states: nothing searched opens the search, a search not yet bought opens its
    // results, and after buying the button does nothing until the search is cleared.
    if (!ShopModule->IsSearchedProduct()) MarketSearchWindow::Instance()->Show();
    else if (!ShopModule->IsBoughtSearchProduct()) MarketSearchResWindow::Instance()->Show();
}
void MarketUIControl::ClickBack() { MarketWindow::Instance()->Close(); }

// ---- what to look for

void SearchPropTagSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    SetData(Localized(GetIData<SearchPropTagSelectData>()->type == SearchPropTagType::Farm ? "田里" : "工坊"));
}
void SearchPropSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto& item = GetIData<SearchPropSelectData>()->item;
    icon->sprite = item->GetIcon();
    itemCount->ChangeText(item->Count);
}
void SearchPropSelectItemUI::OnChangeSelectState(bool isSelected) {
    SelectItemUI::OnChangeSelectState(isSelected);
    selectTip->SetActive(isSelected);
}

void MarketSearchUIControl::Open() {
    // Both callbacks are set before the tabs are filled, because selecting the first tab at the
    // end is what loads the products.
    tagSelectUI->OnChangedIndex = {Weak(this), [this](Ref<SearchPropTagSelectItemUI> tab) {
        if (tab) OpenTagProps(tab->GetIData<SearchPropTagSelectData>()->type);
    }};
    typeSelectUI->OnChangedIndex = {Weak(this), &MarketSearchUIControl::OnChangedIndex};
    tagSelectUI->OpenEach(
        List{SearchPropTagType::Farm, SearchPropTagType::Combine}, [](auto type, auto& entry) { entry->type = type; });
    tagSelectUI->SetSelectIndex(0);
}
void MarketSearchUIControl::OpenTagProps(SearchPropTagType type) {
    tagtype = type;
    List<string> products;
    // The comparison keeps farm items on the farm tab and the rest on the other: there a workshop
    // product gives false == false and stays. AddOnce keeps a product that is listed twice from
    // showing twice.
    for (auto& id : BuildingObject_CombineCfg::Instance()->GetUnlockItemIds(PlayerModule->GetLevel()))
        if (BuildingObject_CombineCfg::Instance()->IsFarmItem(id) == (type == SearchPropTagType::Farm)) products.AddOnce(id);
    typeSelectUI->OpenEach(
        products, [](auto& id, auto& entry) { entry->item = ItemCount::Of(id, ModuleControl::SLGModule->GetItemCount(id)); });
    nullTip->SetActive(products.IsEmpty());
    typeSelectUI->SetSelectIndex(products.IsEmpty() ? -1 : 0);
    // With no product there is no entry to select, so the change is reported by hand. Otherwise vo
    // would still hold the product of the previous tab, and confirming would search for that.
    if (products.IsEmpty()) OnChangedIndex(nullptr);
}
void MarketSearchUIControl::OnChangedIndex(Ref<SearchPropSelectItemUI> entry) {
    vo = entry ? ItemModule->GetItemVO(entry->GetIData<SearchPropSelectData>()->item->ItemId) : nullptr;
    infoIcon->entity->SetActive(bool(vo));
    if (vo) infoIcon->sprite = vo->GetIcon();
    infoName->ChangeText(vo ? vo->Name : string());
}
void MarketSearchUIControl::OnClickConfirm() {
    if (!vo) return TopMiddleMessage::Show(Localized("还没有会做的东西。", "UI_Market_Nothing"));
    if (ShopModule->IsSearchedProduct()) return;    // a second tap
    MarketSearchWindow::Instance()->Close();
    // The search has to be stored before the results window opens, as that window reads it from
    // ShopModule.
    ShopModule->CreateSearchProductData(vo->ItemId);
    MarketSearchResWindow::Instance()->Show();
}
void MarketSearchUIControl::ClickBackBtn() { MarketSearchWindow::Instance()->Close(); }

// ---- what was found

int MarketSearchResItemSelectData::GetPrice() const { return ItemOrderCfg::Instance()->GetData(itemId)->OrderCoin * itemCount; }

void MarketSearchResItemSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto data = GetIData<MarketSearchResItemSelectData>();
    SetData(Format("x{0}", data->itemCount), ItemModule->GetItemIcon(data->itemId));
    // The price is for the whole lot: at 12 order coins apiece, a lot of 5 costs 60.
    itemPrice->ChangeText(data->GetPrice());
    notCanBuy->SetActive(ShopModule->IsBoughtSearchProduct());
    notCanBuyLabel->ChangeText(Localized("已买过"));
}
void MarketSearchResItemSelectItemUI::OnClick() {
    SelectItemUI::OnClick();
    if (ShopModule->IsBoughtSearchProduct()) return;
    const int need = GetIData<MarketSearchResItemSelectData>()->GetPrice();
    const bool isEnough = ItemModule->GetCoin() >= need;
    // The player answers later, so the price and whether he can pay are captured as they were at
    // the tap. ConfirmBy gets that same price, the one he was shown.
    AlertWindow::Show({.content = isEnough ? Format(Localized("是否花费{0}金币购买？"), need) : "金币不足,是否前往购买?",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, isEnough, need] {
        if (isEnough) ConfirmBy(need);
        else ShopWindow::ShowBuyItem();
    }}});
}
void MarketSearchResItemSelectItemUI::ConfirmBy(int need) {
    auto data = GetIData<MarketSearchResItemSelectData>();
    // All is checked again, because while the question was open the day may have changed or
    // another lot been bought. Room is checked before the coins are taken, so he doesn't pay for
    // what he can't store.
    if (!ShopModule->IsSearchedProduct() || ShopModule->IsBoughtSearchProduct() ||
        !ItemModule->HasRoomFor(data->itemId, data->itemCount))
        return;
    // This is the real test of the coins, as he may have spent some since the tap. When the
    // removal fails, no item is given and the search stays unbought.
    if (!ItemModule->RemoveItem(ItemId::Coin, need, CurrencyConsumptionType::ShopBuyItem)) return;
    ItemModule->AddItem(data->itemId, data->itemCount, CurrencySourceType::ShopPurchaseRMB, {});
    // From here on OnClick turns away every lot found, not just this one, so a search allows one
    // purchase.
    ShopModule->SetBoughtSearchProduct(true);
    AlertWindow::Show({.content = LocalizationManager::Instance()->CheckLocalizationReplace(
                           "购买{buyItemInfo}成功！", "UI_Shop_OnBuyEndSuccess", "{buyItemInfo}", ""),
        .buttonType = AlertButtonType::confirm});
}

void MarketSearchResUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(ShopModule->ShopEventCenter, ShopEvenName::BoughtSearchProductStateChange,
        {this, &MarketSearchResUIControl::OnStateChange});
}
void MarketSearchResUIControl::OnStateChange() {
    // While the search stands, the lots are loaded again, which puts the bought mark on all of
    // them.
    ShopModule->IsSearchedProduct() ? Open() : ClickBackBtn();
}    // a new day: he may look for something else
void MarketSearchResUIControl::Open() {
    const auto found = ShopModule->GetSearchProductData();
    // Without a stored search the list is opened empty, so the entry code below never reads
    // through a null found.
    searchResItemSelectUI->OpenEach(found ? found->countList : List<int>(), [&](int count, auto& entry) {
        entry->itemId = found->ItemId;
        entry->itemCount = count;
    });
}
void MarketSearchResUIControl::ClickBackBtn() { MarketSearchResWindow::Instance()->Close(); }
