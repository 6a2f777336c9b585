/*
 * Fills the page of gadgets and carries out the taps on it. ShowAll fills two lists, the offers of
 * the shop and the places for what is taken along. Taps go to FishingModule, and its equip and
 * cancel events lead back to ShowAll, so both lists follow a change together. A gadget's
 * OnLoadData also stores itemId, isEquipped and isCanBuy, and its click handlers decide by these
 * until the next load.
 */
#include "fishing/windows/FishingGadgets.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"
#include "ui/widgets/IdUnlockBtn.h"

DESCRIBE(FishingEquipmentPropSelectItemUI, PlaySelectItemUI, countLabel, descLabel, priceLabel, equipBtnLabel, singleBtnLabel,
    equipMaskBtn, equipBtnColor, singleBtnColor, btnStyle_both, btnStyle_single, singleItemIcon, equippedFrameTip, buyBtn,
    OnClickBuy, OnClickEquip, OnClickBuyAndEquip);
DESCRIBE(FishingEquipmentPropSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingEquipmentPropEquippedSelectItemUI, PlaySelectItemUI);
DESCRIBE(FishingEquipmentPropEquippedSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingEquipmentView_Prop, BaseObject, selectUI, equippedSelectUI);

// ---- the page

void FishingEquipmentView_Prop::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnEquipItem, {this, [this](Ref<ItemCount>) { ShowAll(); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnCancelItem, {this, [this](string) { ShowAll(); }});
    ShowAll();
}
void FishingEquipmentView_Prop::ShowAll() {
    // Sets the id alone. isInOneBtn stays false, so gadgets on this page show separate buttons for
    // buying and fitting.
    selectUI->OpenEach(FishingShopItemCfg::Instance()->GetDatasByTag(FishingShopItemTag::TempItem),
        [](auto& offer, auto& entry) { entry->shopItemId = offer->ShopItemId; });
    // Free places are added as an empty id with count -1. With two gadgets fitted and room for
    // three, the last entry is such a blank.
    auto fitted = FishingModule->GetEquippedTempItems();
    while (fitted.Count() < FishingModule->GetPropMaxCount()) fitted.Add(ItemCount::Of("", -1));
    equippedSelectUI->OpenEach(
        fitted, [](auto& item, auto& entry) { entry->itemCount = ItemCount::Of(item->ItemId, item->Count); });
}

void FishingEquipmentPropEquippedSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& item = *IData->itemCount;
    // Set on each load, in both directions, because an entry that was blank may hold a gadget the
    // next time.
    imageUI->entity->SetActive(!item.ItemId.empty());
    if (!item.ItemId.empty()) SetData(ItemModule->GetItemIcon(item.ItemId));
    // A blank place has -1 and shows no number, while a real count of 0 would still be written.
    SetData(item.Count < 0 ? string() : Text(item.Count));
}
void FishingEquipmentPropEquippedSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // The id is copied out first, so it stays valid if the cancel leads to a refill that replaces
    // IData. A tap on a blank place does nothing.
    if (const string itemId = IData->itemCount->ItemId; !itemId.empty()) FishingModule->CancelTempItemImmediately(itemId);
}

// ---- a gadget

void FishingEquipmentPropSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto offer = FishingShopItemCfg::Instance()->GetData(IData->shopItemId);
    const auto item = offer->GetItemVO();
    const int owned = ItemModule->GetItemCount(IData->shopItemId);
    const bool isSingle = IData->isInOneBtn;
    itemId = item->ItemId;
    SetData(item->Name, item->GetIcon());
    descLabel->ChangeText(FishingShopItemCfg::Describe(*item));
    isEquipped = FishingModule->IsEquippedItem(itemId);
    // Having exactly the price is enough: 30 medals pay for a value of 30.
    isCanBuy = offer->CurrencyValue <= float(FishingModule->GetCurrentMedal());
    equippedFrameTip->SetActive(isEquipped);
    btnStyle_both->SetActive(!isSingle);
    countLabel->entity->SetActive(!isSingle);
    btnStyle_single->SetActive(isSingle);

    // Text and colour name what a tap will do, not the present state, so a fitted gadget reads as
    // "take off".
    const string fits = isEquipped ? Localized("卸下", "UI_Fishing_TakeOff") : Localized("装备", "UI_Fishing_Equip"),
                 price = Text(offer->GetPrice(1));
    const auto color = isEquipped ? UIColorType::Jump : UIColorType::Confirm;
    if (isSingle) {
        singleItemIcon->SetActive(owned == 0);
        singleBtnLabel->ChangeText(owned < 1 ? price : fits);
        singleBtnColor->UpdateColor(color);
        // What follows fills the style with two buttons, which is hidden here.
        return;
    }
    countLabel->ChangeText(owned);
    priceLabel->ChangeText(price);
    buyBtn->SetActive(offer->GetMostUseful() > 0);
    // Locked only if both counts are 0, so a single spare one keeps the button open.
    equipMaskBtn->InitLockState(owned == 0 && FishingModule->GetNotEquippedItemCount(itemId) == 0,
        {nullptr, [] { TopMiddleMessage::Show("未拥有道具！"); }}, Action<>());
    equipBtnLabel->ChangeText(fits);
    equipBtnColor->UpdateColor(color);
}

void FishingEquipmentPropSelectItemUI::OnClickBuy() {
    if (isCanBuy) FishingModule->CheckBuy(IData->shopItemId, 1, {this, &FishingEquipmentPropSelectItemUI::OnBought});
    else TopMiddleMessage::Show("奖牌不足！");
}
void FishingEquipmentPropSelectItemUI::OnBought() {
    TopMiddleMessage::Show("购买成功！");
    if (FishingModule->HasEquippedTempItem(IData->shopItemId))
        OnEquip();    // it comes along with the others, and needs no place of its own
    // The page listens for equipping and cancelling but not for buying, so the entry has to
    // refresh its own count and price state.
    OnLoadData();
}
// Taking off is tried before the check for a full bar, or a full bar could never be emptied from
// here.
void FishingEquipmentPropSelectItemUI::OnClickEquip() {
    if (isEquipped) FishingModule->CancelTempItemImmediately(itemId);
    else if (FishingModule->IsEquipFull()) TopMiddleMessage::Show("道具栏已满！");
    else OnEquip();
}
void FishingEquipmentPropSelectItemUI::OnEquip() {
    // Fits all spare ones at once: with four unfitted, four go along. The single button below fits
    // just one.
    FishingModule->EquipItem(IData->shopItemId, IData->selectIndex, FishingModule->GetNotEquippedItemCount(itemId));
}

// One button with several meanings, tried in order. A full rod is refused before anything is
// bought. With none owned the tap goes to OnClickBuy, and a part that is not fitted yet then takes
// another tap to fit.
void FishingEquipmentPropSelectItemUI::OnClickBuyAndEquip() {
    if (isEquipped) FishingModule->CancelSlotItem(ItemCount::Of(itemId, 1));
    else if (!FishingModule->IsCanAddSlotItem()) return TopMiddleMessage::Show("鱼竿道具槽位已满");
    else if (ItemModule->GetItemCount(itemId) < 1) OnClickBuy();
    else FishingModule->EquipItem(IData->shopItemId, IData->selectIndex, 1);
    OnLoadData();
}
