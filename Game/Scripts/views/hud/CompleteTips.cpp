/*
 * Three bubbles built on one pattern: OnEnable listens for the news that could change the answer,
 * and each piece of news calls UpdateState. UpdateIsActive joins the bubble's own condition with
 * that of StaticBubbleTip, so both must hold. A click first runs the base handling and then leads
 * to the place where the player can act on the tip.
 */
#include "views/hud/CompleteTips.h"
#include "items/ItemModule.h"
#include "items/StoreWindow.h"
#include "production/SLGModule.h"
#include "progress/OrderModule.h"
#include "progress/OrderWindow.h"

DESCRIBE(OrderCompleteTipUI, StaticBubbleTip);
DESCRIBE(StoreHouseFullTipUI, StaticBubbleTip);
DESCRIBE(StoreHouseUpgradeTipUI, StaticBubbleTip);

void OrderCompleteTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    // These events carry an argument that UpdateState does not take, so a lambda drops it;
    // RefreshOrder can be bound directly.
    for (auto news : {OrderEventName::HasCompletedOrder, OrderEventName::SubmitOrder})
        Listen(OrderModule->OrderEvent, news, {this, [this](auto&&) { UpdateState(); }});
    Listen(OrderModule->OrderEvent, OrderEventName::RefreshOrder, {this, &OrderCompleteTipUI::UpdateState});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged,
        {this, [this](auto&&) { UpdateState(); }});    // the last thing that lacked
}
bool OrderCompleteTipUI::UpdateIsActive() { return OrderModule->CheckHasComplete() && StaticBubbleTip::UpdateIsActive(); }
void OrderCompleteTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    OrderWindow::Instance()->Show();
}

void StoreHouseFullTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](auto&&) { UpdateState(); }});
}
bool StoreHouseFullTipUI::UpdateIsActive() { return SLGModule->CheckIsStoreFull() && StaticBubbleTip::UpdateIsActive(); }
void StoreHouseFullTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    StoreWindow::Instance()->Show();
}

void StoreHouseUpgradeTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](auto&&) { UpdateState(); }});
}
// The base is asked only once the store can be levelled up.
bool StoreHouseUpgradeTipUI::UpdateIsActive() { return SLGModule->CanStoreLevelUp() && StaticBubbleTip::UpdateIsActive(); }
void StoreHouseUpgradeTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    SLGModule->ShowStoreLevelUp();
}
