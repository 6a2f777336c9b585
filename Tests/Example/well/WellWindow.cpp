#include "well/WellWindow.h"
#include "ui/Controls.h"
#include "well/WellDiskData.h"
#include "well/WellModule.h"

DESCRIBE(WellUIControl, BaseObject, coinLabel, sparkle, OnClickWish);
DESCRIBE(WellWindow, BaseGamePopupWindow);

void WellUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(WellModule->WellEvent, WellEventName::CoinsChanged, {this, &WellUIControl::ShowCoins});
    ShowCoins(WellModule->data->coins);
}
void WellUIControl::ShowCoins(int coins) { coinLabel->ChangeText(Format("{0:00} 枚金币", coins)); }

void WellUIControl::OnClickWish(string text) {
    if (WellModule->BuyWish(text)) StartRoutine(Sparkle(0.5f));
    else Log("no coins for {0}", text);
}
Routine WellUIControl::Sparkle(float seconds) {
    sparkle->SetActive(true);
    co_await Seconds(seconds);
    sparkle->SetActive(false);
}
