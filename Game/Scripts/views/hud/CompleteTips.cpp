#include "views/hud/CompleteTips.h"
#include "items/ItemModule.h"
#include "items/StoreWindow.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/OrderModule.h"
#include "progress/OrderWindow.h"
#include "scene/CameraModule.h"
#include "town/grid/CellObject.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"
#include "ui/lists/ScrollingAids.h"

DESCRIBE(BaseCompleteTipUI, BaseBubbleUI, bubble, (orderBuilding), OnClick);
DESCRIBE(OrderCompleteTipUI, StaticBubbleTip);
DESCRIBE(StoreHouseFullTipUI, StaticBubbleTip);
DESCRIBE(StoreHouseUpgradeTipUI, StaticBubbleTip);

void BaseCompleteTipUI::OnEnable() {
    BaseBubbleUI::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, [this](auto&&) { UpdateShowInfoOrActive(); }});
}
void BaseCompleteTipUI::UpdateIsFollow() {
    BaseBubbleUI::UpdateIsFollow();
    if (!orderBuilding) return;
    bubble->Position(CameraModule->WorldToCanvasPoint(orderBuilding->entity->Position()));
    bubble->GetOrAdd<MaskVisibilityController>()->SetVisibilityByMask(UIExtensionModule->GetRootCanvasRectTrans());
}
void BaseCompleteTipUI::OnClick() { OrderWindow::Instance()->Show(); }

void OrderCompleteTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    for (auto news : {OrderEventName::HasCompletedOrder, OrderEventName::SubmitOrder}) Listen(OrderModule->OrderEvent, news, {this, [this](auto&&) { UpdateState(); }});
    Listen(OrderModule->OrderEvent, OrderEventName::RefreshOrder, {this, &OrderCompleteTipUI::UpdateState});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](auto&&) { UpdateState(); }});             // the last thing that lacked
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
bool StoreHouseUpgradeTipUI::UpdateIsActive() { return SLGModule->CanStoreLevelUp() && StaticBubbleTip::UpdateIsActive(); }
void StoreHouseUpgradeTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    SLGModule->ShowStoreLevelUp();
}
