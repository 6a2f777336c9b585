/*
 * Fills and drives the window in which the player looks at one shop item, picks a number and
 * confirms. Open reads the shop row and the item, sets up every part of the window and ends in
 * ShowPrice, which runs again whenever the slider moves or the player's items change. The same
 * window buys and sells, and Sells decides which. Nothing is paid here: ClickConfirm passes the
 * chosen number to the caller's callBack. The param marks the window as in use, and OnClosed
 * clears it.
 */
#include "items/shop/BaseShopItemDetailWindow.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(BaseShopItemDetailUIControl, BaseAddRemoveSlideCount, itemName, itemCountLabel, hasCountLabel, descriptionLabel,
    sliderBuyCountLabel, sliderBuyNeedLabel, singleBuyNeedLabel, icon, sliderNeedItemIcon, singleNeedItemIcon, sliderPanel,
    (sliderMaxHandle), singlePanel, buyBtn, sellBtn, slider, propCurrencyList, contents, OnSliderValueChanged, ClickConfirm,
    ClickClose);

void BaseShopItemDetailUIControl::OnEnable() {
    BaseAddRemoveSlideCount::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) {
        // The listener outlives a closed window, whose param is null, and ShowPrice reads the
        // param through Sells.
        if (param) ShowPrice();
    }});
}

/// What a pack may bring.
static List<Ref<ItemCount>> InPack(const ItemVO& item) {
    return item.ItemType == ItemType::UniqueRandomPack ? RandomItemRulesCfg::Instance()->GetRuleUseItems(item.ItemId)
                                                       : item.ItemList;
}
void BaseShopItemDetailUIControl::Open(Ref<BaseShopItemDetailUIParam> opened) {
    shopItemVO = ShopModule->GetShopItemVO(opened->shopItemId, opened->cfgShopType);
    // A row without an id of its own means that shopItemId is already the item, as when selling.
    // The param is set only after the check below, so a bad id leaves it as it was.
    const string itemId = shopItemVO->ShopItemId.empty() ? opened->shopItemId : shopItemVO->GetItemId();
    if (itemId.empty()) return LogError("请检查Item表配置: {0}", opened->shopItemId);
    param = opened;
    buyItemVO = ItemModule->GetItemVO(itemId);
    // One item in the row is shown as itself. From two on it is a box with its own name and
    // picture, and the owned count, which would speak of a single item, is hidden.
    const bool isBox = shopItemVO->ShopItems.Count() > 1;
    itemName->ChangeText(isBox ? shopItemVO->ShopItemName : buyItemVO->Name);
    icon->sprite = isBox ? Load<Sprite>("Icon/Task/GiveGift") : Sells() ? buyItemVO->GetIcon() : shopItemVO->GetIcon();
    hasCountLabel->entity->SetActive(!isBox);
    itemCountLabel->ChangeText(param->itemCount > 1 && !isBox ? Text(param->itemCount) : string());
    descriptionLabel->ChangeText(isBox ? Localized("一次全都有：") : FishingShopItemCfg::Describe(*buyItemVO));
    const auto inside = isBox ? shopItemVO->ShopItems : InPack(*buyItemVO);
    contents.SetDatas(inside);
    contents.SetActive(!inside.IsEmpty());

    buyCount = 1;
    sliderPanel->SetActive(param->showSlider);
    singlePanel->SetActive(!param->showSlider);
    slider->minimum = 1;
    slider->maximum = float(std::max(param->buyMaxCount, 1));
    // Set without notice, since buyCount is already 1 and ShowPrice follows at the end.
    slider->SetWithoutNotice(1);
    if (sliderMaxHandle) sliderMaxHandle->SetActive(param->buyMaxCount <= 1);
    buyBtn->SetActive(!Sells());
    sellBtn->SetActive(Sells());
    const string currency = Sells() ? string(ItemId::Coin) : shopItemVO->GetCurrencyItemId();
    propCurrencyList->entity->SetActive(!currency.empty());
    if (!currency.empty()) propCurrencyList->SetDatas({currency}, BaseShopItemDetailWindow::Instance());
    for (auto& sign : {sliderNeedItemIcon, singleNeedItemIcon}) {
        sign->entity->SetActive(!currency.empty());
        if (!currency.empty()) sign->sprite = ItemModule->GetItemIcon(currency);
    }
    ShowPrice();
}

void BaseShopItemDetailUIControl::OnSliderValueChanged(float value) {
    if (!param) return;
    buyCount = std::max(ToInt(value), 1);
    ShowPrice();
}
void BaseShopItemDetailUIControl::ShowPrice() {
    hasCountLabel->ChangeText(Format(Localized("已拥有：{0}"), ItemModule->GetItemCount(buyItemVO->ItemId)));
    const int price = Sells() ? ItemModule->GetSellItemCoin(buyItemVO->ItemId, buyCount) : shopItemVO->GetPrice(buyCount);
    const string currency = shopItemVO->GetCurrencyItemId();
    // Selling costs nothing, and a price without a currency item can't be checked here, so both
    // stay green. Otherwise a price of 30 with 20 to spend turns red.
    const bool canPay = Sells() || currency.empty() || ItemModule->GetSpendableCount(currency) >= price;
    sliderBuyCountLabel->ChangeText(Format(Localized(Sells() ? "出售{0}个，获得" : "购买数量{0}，需要"), buyCount));
    for (auto& label : {sliderBuyNeedLabel, singleBuyNeedLabel}) {
        label->ChangeText(currency.empty() && !Sells() ? shopItemVO->GetCurrencyName() : Text(price));
        label->ChangeColor(canPay ? "#2C7640" : "#B5363A");
    }
}

void BaseShopItemDetailUIControl::ClickConfirm() {
    if (!param) return;
    // Closing clears param, so this keeps hold of the caller's request until its callBack has run.
    const auto asked = param;
    if (asked->autoCloseAfterCallBack) ClickClose();    // first: a second tap finds nothing to confirm
    asked->callBack(buyCount);
}
void BaseShopItemDetailUIControl::ClickClose() { BaseShopItemDetailWindow::Instance()->Close(); }

void BaseShopItemDetailWindow::OnClosed() {
    WindowOf::OnClosed();
    Control()->param = nullptr;
}
