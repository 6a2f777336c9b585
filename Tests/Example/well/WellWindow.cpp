/*
 * Keeps the window in step with the record: the coin label follows the CoinsChanged event, while
 * the list is filled on opening and after a purchase. A click asks the module to sell; without
 * enough coins it is logged and nothing on the window changes.
 */
#include "well/WellWindow.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"
#include "well/WellDiskData.h"
#include "well/WellModule.h"

DESCRIBE(WishItem, PlaySelectItemUI);
DESCRIBE(WishList, BaseGameSelectUIAT);
DESCRIBE(WellUIControl, BaseObject, coinLabel, sparkle, nobody, wishes, OnClickWish);

void WishItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->text);
}

void WellUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(WellModule->WellEvent, WellEventName::CoinsChanged, {this, &WellUIControl::ShowCoins});
    // The event tells of later changes alone, so the present sum is written once here.
    ShowCoins(BaseModule::WellDiskData()->coins);
}
void WellUIControl::ShowCoins(int coins) { coinLabel->ChangeText(Format(Localized("{0:00} 枚金币"), coins)); }
void WellUIControl::ShowWishes() {
    const auto& granted = BaseModule::WellDiskData()->wishes;
    wishes->OpenEach(granted, [](const Ref<Wish>& wish, const Ref<WishItemData>& entry) { entry->text = Localized(wish->text); });
    nobody->SetActive(granted.IsEmpty());
}

void WellUIControl::OnClickWish(string text) {
    if (!WellModule->BuyWish(text)) return Log("no coins for {0}", text);
    ShowWishes();
    StartRoutine(Sparkle(0.5f));
}
Routine WellUIControl::Sparkle(float seconds) {
    sparkle->SetActive(true);
    co_await Seconds(seconds);
    sparkle->SetActive(false);
}
