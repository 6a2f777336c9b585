/*
 * Lists the shop offers of one kind of fishing gear and lets the player fit, take off or buy them.
 * Open stores the param and LoadData turns the offers of its kind into entries, which carry little
 * more than the shop id and the target slot. The first window's entries look up the rest for
 * themselves when they load. Their buttons change no entry directly: they ask FishingModule, and
 * the events of gear and items then bring LoadData round again. So the stored param must outlive
 * the opening, as a reload reads it again.
 */
#include "fishing/windows/FishingItemWindow.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "fishing/windows/FishingGadgets.h"
#include "items/ItemCountWindow.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(FishingBaseItemSelectItemUI, PlaySelectItemUI, count, cannotBuyLabel, buyOrUpgradeLabel, buyNeedItemCount, descLabel,
    itemNameLabel, itemValueLabel, unEquipBtn, equipBtn, buyBtn, cannotBuyTip, itemDetailHeaderPanel, maxLevelTip, equippedTips,
    buyNeedItemIcon, levelUpSelectUI, OnClickEquip, OnClickUnEquip, OnClickBuy);
DESCRIBE(FishingBaseItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingItemUIControl, BaseObject, descLabel, gameSelectUI, currencyList);
DESCRIBE(FishingItemUIControlV2, BaseObject, selectUI);

using Kind = FishingWindowTypeEnum;

void FishingBaseItemSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    // IData->itemId is the id of the shop offer, while the member itemId set below is that of the
    // item the offer gives. The calls further down take one or the other, so the two must not be
    // swapped.
    const auto offer = FishingShopItemCfg::Instance()->GetData(IData->itemId);
    const auto item = offer->GetItemVO();
    itemId = item->ItemId;
    // Kept as a member because OnClickEquip later needs it, both to decide whether to ask for a
    // number and as the highest number to offer.
    remainCount = FishingModule->GetNotEquippedItemCount(itemId);
    SetData(item->Name, item->GetIcon());
    descLabel->ChangeText(FishingShopItemCfg::Describe(*item));
    count->ChangeText(offer->AdjustableQuantity ? Text(remainCount) : string());

    const bool isEquipped = FishingModule->IsEquippedItem(IData->itemId), isOwned = ItemModule->HasItem(IData->itemId),
               isOpen = offer->IsCanBuy();
    const bool isRod = offer->ShopTag == FishingShopItemTag::Rod, isLine = offer->ShopTag == FishingShopItemTag::RodLine;
    for (auto& tip : equippedTips) tip->SetActive(isEquipped);
    // An offer that is not open shows just the tip and no button. Once it is open, not owning it
    // gives the buy button, owning it the equip button, and having it fitted the unequip button. A
    // fitted rod or line therefore shows none of the three.
    equipBtn->SetActive(isOwned && isOpen && !isEquipped);
    unEquipBtn->SetActive(isOwned && isOpen && isEquipped && !isRod && !isLine);    // there is no fishing without them
    buyBtn->SetActive(isOpen && !isOwned);
    cannotBuyTip->SetActive(!isOpen);
    buyOrUpgradeLabel->ChangeText(isOwned ? Localized("升级", "UI_Fishing_LevelUp") : string());
    buyNeedItemIcon->sprite = offer->GetCurrencyIcon();
    buyNeedItemCount->ChangeText(offer->GetPrice(1));
    // The text is set just for a closed offer, as the tip that goes with it is hidden otherwise.
    if (!isOpen) cannotBuyLabel->ChangeText(Format(Localized("需要{0}"), ItemModule->GetItemName(offer->PreItemId)));

    const int level = FishingModule->GetItemLevel(offer->ShopItemId);
    // Without the first test an offer that has no upgrades would count as finished, since its
    // level 0 would equal an UpgradeCount of 0. With UpgradeCount 5 the tip appears at level 5 and
    // not at 4.
    maxLevelTip->SetActive(offer->UpgradeCount > 0 && level == offer->UpgradeCount);
    itemDetailHeaderPanel->SetActive(offer->UpgradeCount > 0);
    itemNameLabel->ChangeText(isRod    ? Localized("抛竿距离", "UI_Fishing_Distance")
                              : isLine ? Localized("鱼线强度", "UI_Fishing_Strength")
                                       : string());
    // Only rods and lines have a status to look up, so the kind must be tested before either call.
    // Other kinds get -1 beside an empty name.
    itemValueLabel->ChangeText(isRod    ? FishingModule->GetFishingRodStatus(itemId)->throwDistance
                               : isLine ? FishingModule->GetFishingLinesStatus(itemId)->brokenValue
                                        : -1);
    if (offer->UpgradeCount > 0) levelUpSelectUI->ShowLevel(level, offer->UpgradeCount);
}
void FishingBaseItemSelectItemUI::OnClickEquip() {
    // The question for a number comes up only if there is a choice: at least two unfitted pieces
    // of an offer with adjustable quantity. With 1 left, one is fitted at once; with 3 left, the
    // window opens with 3 as its maximum.
    if (remainCount < 2 || !FishingShopItemCfg::Instance()->GetData(IData->itemId)->AdjustableQuantity) return EquipItem(1);
    auto question = New<ItemCountSelectOpenData>();
    question->itemId = itemId;
    question->maxCount = remainCount;
    question->callBack = {this, [this](int chosen) {
        // A choice of 0 fits nothing.
        if (chosen) EquipItem(chosen);
    }};
    ItemCountSelectWindow::Instance()->Show(question);
}
void FishingBaseItemSelectItemUI::EquipItem(int number) { FishingModule->EquipItem(IData->itemId, IData->index, number); }
void FishingBaseItemSelectItemUI::OnClickUnEquip() { FishingModule->CancelSlotItem(ItemCount::Of(itemId, 1)); }
void FishingBaseItemSelectItemUI::OnClickBuy() { FishingModule->CheckBuy(IData->itemId, 1); }

// ---- the windows

/// What the player has, and what is fitted.
static void ListenToGear(BaseObject& page, const Action<>& onChange) {
    // The events carry different arguments, an item id or an item count. Each lambda drops its
    // argument, so that one plain reload can serve for them all.
    page.Listen(
        ModuleControl::ItemModule->ItemEventCenter, ItemEventName::PropChanged, {&page, [onChange](string) { onChange(); }});
    page.Listen(ModuleControl::FishingModule->FishingEvent, FishingEventName::OnEquipItem,
        {&page, [onChange](Ref<ItemCount>) { onChange(); }});
    page.Listen(
        ModuleControl::FishingModule->FishingEvent, FishingEventName::OnCancelItem, {&page, [onChange](string) { onChange(); }});
}
static List<Ref<FishingShopItemVO>> OffersOf(Kind kind) {
    // The name of the enum value is itself the tag that is looked up. Renaming a value of
    // FishingWindowTypeEnum would therefore change which offers are found.
    return FishingShopItemCfg::Instance()->GetDatasByTag(NameOf(kind)).Where([](auto& offer) {
        return ModuleControl::FishingModule->CanShowItemInItemWindow(offer->GetItemId());
    });
}

void FishingItemUIControl::OnEnable() {
    BaseObject::OnEnable();
    ListenToGear(*this, {Weak(this), &FishingItemUIControl::LoadData});
}
void FishingItemUIControl::Open(Ref<FishingParam> param) {
    fishingParam = param;
    LoadData();
}
void FishingItemUIControl::LoadData() {
    // Listening starts in OnEnable, and an event may arrive before Open has given a param. There
    // is nothing to list until then.
    if (!fishingParam) return;
    const Kind kind = fishingParam->type;
    descLabel->ChangeText(kind == Kind::Rod        ? Localized("鱼竿", "UI_Fishing_Rod")
                          : kind == Kind::TempItem ? Localized("临时道具", "UI_Fishing_Gadgets")
                          : kind == Kind::RodLine  ? Localized("鱼线", "UI_Fishing_Line")
                                                   : Localized("鱼竿道具", "UI_Fishing_Parts"));
    gameSelectUI->OpenEach(OffersOf(kind), [this](auto& offer, auto& entry) {
        entry->itemId = offer->ShopItemId;
        // This is the slot the window was opened for, the same for all entries, and not the place
        // of the offer in the list. EquipItem hands it on to FishingModule.
        entry->index = fishingParam->selectIndex;
    });
    if (kind == Kind::Rod || kind == Kind::RodLine) currencyList->AddDatas({ItemId::FishingMasterMedal});
    else currencyList->InitDatas();
}

void FishingItemUIControlV2::OnEnable() {
    BaseObject::OnEnable();
    ListenToGear(*this, {Weak(this), &FishingItemUIControlV2::LoadData});
}
void FishingItemUIControlV2::Open(Ref<FishingItemWindowV2Param> opened) {
    param = opened;
    LoadData();
}
void FishingItemUIControlV2::LoadData() {
    // As in the first window, a reload can be asked for before Open.
    if (!param) return;
    selectUI->OpenEach(OffersOf(param->type), [this](auto& offer, auto& entry) {
        entry->shopItemId = offer->ShopItemId;
        entry->isInOneBtn = true;
        entry->selectIndex = param->selectIndex;
    });
}
