/*
 * Shows a card for the tracked order with what it still lacks, and settles when it can be seen. A
 * change of the cell view drives it: the link class either asks the message module for the card or
 * closes the one in the message layer. OnShowMessage keeps the order and UpdateItemInfo redraws
 * from it, again at each change of items. npcOrderData also tells whether the card is open, so
 * Close clears it and later callbacks test it. Update works apart from this and fades the card
 * while a window or a gain has its place.
 */
#include "ui/messages/OrderTrackingTips.h"
#include "config/town/BuildingTypes.h"
#include "config/units/SceneUnitCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "production/SLGModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"
#include "units/MessageModule.h"
#include "util/Glide.h"

DESCRIBE(OrderTrackingItemSelectItemUI, PlaySelectItemUI);
DESCRIBE(OrderTrackingItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(OrderTrackingTips, BaseMessage, orderTrackingItemSelectUI, npcAvatar, panelMask, npcName, tween, ItemPanel, onDoingColor,
    finishedColor, canvasGroup);
DESCRIBE(UIMes_OrderTrackingTips, VokComponent);

static const MessageLinkEntry tracking(&UIMes_OrderTrackingTips::AsLink);

void OrderTrackingItemSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(Text(IData->itemCount->Count), IData->itemCount->GetIcon());
}
void OrderTrackingItemSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    auto offer = New<RequiredItemOpenData>();
    offer->needProp = {IData->itemCount};
    ItemModule->ShowRequiredItemWindow(offer);
}

// ---- the panel

void OrderTrackingTips::OnEnable() {
    BaseMessageOf::OnEnable();
    Listen(OrderModule->OrderEvent, OrderEventName::HideTracking, {this, &OrderTrackingTips::OnHidingTracking});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](auto&&) { UpdateItemInfo(); }});
}
void OrderTrackingTips::OnShowMessage(Ref<OrderTrackingTipsData> data) {
    // Stored before the test, so a null message also leaves the card without an order and later
    // item events are ignored.
    npcOrderData = data;
    if (!data) return;
    // A finished Close has switched the target off, so it has to be active again before the tween
    // plays.
    tween->TweenTarget()->SetActive(true);
    UpdateItemInfo();
    tween->PlayForward();
}
void OrderTrackingTips::Close() {
    // Cleared first: item events during the reverse motion no longer redraw. The callback tests it
    // again, because an order shown meanwhile must keep the target active.
    npcOrderData = nullptr;
    tween->SetOnFinished({Weak(this), [this] {
        if (!npcOrderData) tween->TweenTarget()->SetActive(false);
    }});
    tween->PlayReverse();
}
void OrderTrackingTips::UpdateItemInfo() {
    if (!npcOrderData) return;
    const auto npc = NpcCfg::Instance()->GetData(npcOrderData->npcId);
    const auto missing = ItemModule->GetMissing(npcOrderData->itemCounts);
    const bool isReady = missing.IsEmpty();
    npcAvatar->sprite = npc->GetIcon();
    npcName->ChangeText(isReady ? Localized("订单完成！") : Format(Localized("{0}想要…"), npc->NPCName));
    panelMask->color = isReady ? finishedColor : onDoingColor;
    ItemPanel->SetActive(!isReady);
    orderTrackingItemSelectUI->OpenEach(missing, [](auto& item, auto& entry) { entry->itemCount = item; });
    // Zero lies in the past, so a redraw ends the wait for a gain. The wait for windows goes on.
    gainsUntil = 0;
}
/// A gain is shown at the same place: it comes first.
void OrderTrackingTips::OnHidingTracking() {
    if (!npcOrderData) return;
    Log("OnHidingTracking");
    gainsUntil = Frame::time + 1.5f;
}
/// So does the × of a window. While one goes, the next may already be on its way.
void OrderTrackingTips::Update() {
    BaseMessageOf::Update();
    // Renewed in each frame with a window open. If the last one closes at 20.0, the card returns
    // at about 20.5.
    if (Visitor::Window->HasShowWindow()) windowsUntil = Frame::time + 0.5f;
    const bool isSeen = Frame::time >= std::max(gainsUntil, windowsUntil);
    // blocksRaycasts holds the state last asked for, so a fade starts once per change and not in
    // every frame.
    if (isSeen != canvasGroup->blocksRaycasts) Fade(isSeen ? 1 : 0);
}
void OrderTrackingTips::Fade(float to) {
    // Two fades would both write alpha. The new one starts from the present alpha, so turning
    // round halfway makes no jump.
    Glide::KillAll(canvasGroup);
    canvasGroup->blocksRaycasts = to > 0;
    Glide::Start(canvasGroup, canvasGroup->alpha, to, 0.2f, {Weak(canvasGroup), [group = Weak(canvasGroup)](float alpha) {
        if (auto shown = group.Lock()) shown->alpha = alpha;
    }});
}

// ---- when it is there

void UIMes_OrderTrackingTips::OnAddEvent() {
    BuildingNow::Events()->AddListener(InputControlEventName::OnCellViewChanged, &UIMes_OrderTrackingTips::OnCellViewChanged);
}
void UIMes_OrderTrackingTips::OnRemoveEvent() {
    BuildingNow::Events()->RemoveListener(InputControlEventName::OnCellViewChanged, &UIMes_OrderTrackingTips::OnCellViewChanged);
}
void UIMes_OrderTrackingTips::OnCellViewChanged() {
    const auto views = BuildingNow::GetCellViewSystem();
    const bool isShow = views && (views->IsCellViewType(BuildingViewType::Combine) || views->IsFarmView()) &&
                        OrderModule->GetOrderTrackingTipsData();
    Log("isShow: {0}", isShow);
    const auto layer = UIExtensionModule->GetMessageLayer();
    if (isShow) MessageModule->ShowOrderTrackingTip();
    else if (auto shown = layer ? layer->FindComponent<OrderTrackingTips>(true) : nullptr) shown->Close();
}
