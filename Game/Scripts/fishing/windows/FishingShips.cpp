/*
 * Lists the boats and lets the player buy, board or leave one. ShowShips hands each row a ship id,
 * and the row then reads the ship table, the shop offer and FishingModule for all else. A tap on
 * an owned boat takes it; otherwise it runs through CheckBuy and a question to Buy. Ownership is
 * not stored in the row but asked of the module each time, and a change of medals refills the
 * whole list.
 */
#include "fishing/windows/FishingShips.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/sea/FishingShip.h"
#include "items/ItemModule.h"
#include "items/shop/ShopPurchase.h"
#include "localization/LocalizationManager.h"
#include "outings/BuiltInGameModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "resources/Markup.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(FishingShipUnitSelectItemUI, PlaySelectItemUI, carryCountLabel, speedCountLabel, distanceLabel, priceLabel,
    lockAreaLabel, carryBar, speedBar, distanceBar, lockPanel, medalIcon, buyBtn, unTakingBtn, OnClickBuyOrEquip, OnClickBack);
DESCRIBE(FishingShipUnitSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingShipUIControl, BaseObject, shipSelectUI);

// The ship id doubles as the key of the shop offer. Each ship in the table needs an offer under
// its own id, since callers use the result at once.
static Ref<FishingShopItemVO> OfferOf(const string& shipId) { return FishingShopItemCfg::Instance()->GetData(shipId); }

static bool CanBuyNow(const string& shipId) {
    // The price may equal the purse: 500 medals do pay for a boat of 500. An owned boat is never
    // on offer, whatever the medals.
    const auto offer = OfferOf(shipId);
    return !ModuleControl::FishingModule->GetUnlockedFishingShips().Contains(shipId) && offer->IsCanBuy() &&
           offer->CurrencyValue <= float(ModuleControl::FishingModule->GetCurrentMedal());
}
bool FishingShipWindow::HasSomethingToBuy() {
    return FishingShipCfg::Instance()->ConfigList().Any([](auto& ship) { return CanBuyNow(ship->ShipId); });
}

void FishingShipUIControl::OnEnable() {
    BaseObject::OnEnable();
    // The event comes for other items too; only medals change what can be bought, so the rest is
    // skipped.
    Listen(ModuleControl::ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string itemId) {
        if (itemId == ItemId::FishingMedal) ShowShips();
    }});
    ShowShips();
}
void FishingShipUIControl::ShowShips() {
    shipSelectUI->OpenEach(
        FishingShipCfg::Instance()->ConfigList(), [](auto& ship, auto& entry) { entry->shipId = ship->ShipId; });
}

bool FishingShipUnitSelectItemUI::IsOwned() const { return FishingModule->GetUnlockedFishingShips().Contains(IData->shipId); }
void FishingShipUnitSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto ship = FishingShipCfg::Instance()->GetData(IData->shipId);
    const auto offer = OfferOf(IData->shipId);
    SetData(ship->ShipName, offer->GetIcon());
    carryCountLabel->ChangeText(ship->MaxCarryCount);
    speedCountLabel->ChangeText(Text(ship->Speed));
    distanceLabel->ChangeText(ship->Distance);
    // The bars show a share of a fixed full scale: a carry count of 10 out of 20 fills half.
    // Without the cast a whole-number division would give 0.
    carryBar->Fill(float(ship->MaxCarryCount) / 20);
    speedBar->Fill(ship->Speed / 30);
    distanceBar->Fill(float(ship->Distance) / 50);

    const string& area = FishingAreaCfg::Instance()->GetData(ship->UnlockArea)->AreaName;
    // A ship whose area has no name opens nothing, so the panel with its label is hidden.
    lockPanel->SetActive(!area.empty());
    lockAreaLabel->ChangeText(Format(Localized(IsOwned() ? "{0}已解锁" : "可解锁：{0}"), area));
    medalIcon->SetActive(!IsOwned());
    priceLabel->ChangeText(IsOwned() ? Localized("装备", "UI_Fishing_Board") : Text(offer->GetPrice(1)));
    const auto current = FishingModule->CurrentShip();
    const bool isOnIt = current && current->shipId == IData->shipId;
    unTakingBtn->SetActive(isOnIt);
    // An unowned boat keeps its button on land too, since buying needs no controller.
    buyBtn->SetActive(!isOnIt && (!IsOwned() || FishingModule->GetController()));    // on land nobody steps aboard
    // Owned boats get the plain look as well, because CanBuyNow is false for them; their button
    // still works.
    const bool isOffer = CanBuyNow(IData->shipId);
    buyBtn->GetComponent<Image>()->sprite = Load<Sprite>(isOffer ? "skin/button_primary" : "skin/button_secondary");
    priceLabel->ChangeColor(*PaletteColor(isOffer ? "white" : "ink"));
}

void FishingShipUnitSelectItemUI::OnClickBuyOrEquip() {
    if (!IsOwned()) return CheckBuy();
    FishingModule->TakeShip(IData->shipId);
    TutorialModule->EnterTutorial(FishingTutorialStateId::Tutorial_Fishing_Check_Ship);
    UIExtensionModule->CloseWindow("FishingEquipmentWindow");
}
void FishingShipUnitSelectItemUI::OnClickBack() {
    FishingModule->BackToGround();
    UIExtensionModule->CloseWindow("FishingEquipmentWindow");
}

// Tests the same conditions as CanBuyNow, but one by one, so that each refusal has its own
// message. The item needed beforehand is named before the medals are counted.
void FishingShipUnitSelectItemUI::CheckBuy() {
    const auto offer = OfferOf(IData->shipId);
    if (!offer->IsCanBuy())
        return TopMiddleMessage::Show(Format(Localized("需要{0}"), ItemModule->GetItemName(offer->PreItemId)));
    if (offer->CurrencyValue > float(FishingModule->GetCurrentMedal()))
        return TopMiddleMessage::Show("奖牌不足，努力售出更多的鱼吧~");
    AlertWindow::Show({.content = ShopPurchase::Question(*offer, 1),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, &FishingShipUnitSelectItemUI::Buy}});
}
void FishingShipUnitSelectItemUI::Buy() {
    if (IsOwned()) return;    // a second tap
    const auto offer = OfferOf(IData->shipId);
    // Paying is also the final check, as the purse may have changed while the question was open.
    // If it fails, the boat must not be handed over, so this comes before BuyShip.
    if (!ItemModule->RemoveItem(
            offer->GetCurrencyItemId(), offer->GetPrice(1), CurrencyConsumptionType::FishingCost, IData->shipId))
        return;
    FishingModule->BuyShip(IData->shipId);
    // A refill set off by the payment can run before BuyShip, while the boat still counts as
    // unowned. This one shows it as owned.
    OnLoadData();
}
