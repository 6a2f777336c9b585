#include "ui/messages/OrderTrackingTips.h"
#include "config/units/SceneUnitCfg.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "util/Glide.h"

DESCRIBE(OrderTrackingItemSelectItemUI, SelectItemUI);
DESCRIBE(OrderTrackingItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(OrderTrackingTips, BaseMessage, interval, orderTrackingItemSelectUI, npcAvatar, panelMask, npcName, tween, ItemPanel, onDoingColor, finishedColor, canvasGroup, FadeIn);
DESCRIBE(UIMes_OrderTrackingTips, VokComponent);

static const MessageLinkEntry entry(&UIMes_OrderTrackingTips::AsLink);

void UIMes_OrderTrackingTips::OnAddEvent() { InputControlModule->InputControlEvent->AddListener(InputControlEventName::OnCellViewChanged, {nullptr, &UIMes_OrderTrackingTips::OnCellViewChanged}); }
void UIMes_OrderTrackingTips::OnRemoveEvent() { InputControlModule->InputControlEvent->RemoveListener(InputControlEventName::OnCellViewChanged, {nullptr, &UIMes_OrderTrackingTips::OnCellViewChanged}); }
void UIMes_OrderTrackingTips::OnCellViewChanged() { if (OrderModule->GetOrderTrackingTipsData()) Instance(); }

void OrderTrackingItemSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto& lacking = GetIData<OrderTrackingItemSelectData>()->itemCount;
    SetData(Text(lacking->Count), lacking->GetIcon());
}
void OrderTrackingItemSelectItemUI::OnClick() {
    SelectItemUI::OnClick();
    auto missing = New<RequiredItemOpenData>();
    missing->needProp = {GetIData<OrderTrackingItemSelectData>()->itemCount};
    ItemModule->ShowRequiredItemWindow(missing);
}

void OrderTrackingTips::OnEnable() {
    BaseMessageOf::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::OnCellViewChanged, {this, &OrderTrackingTips::OnCellViewChanged});
    Listen(OrderModule->OrderEvent, OrderEventName::HideTracking, {this, &OrderTrackingTips::OnHidingTracking});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { UpdateItemInfo(); }});
    OnCellViewChanged();
}
void OrderTrackingTips::OnCellViewChanged() {
    const auto view = InputControlModule->GetCellViewSystem();
    const auto order = OrderModule->GetOrderTrackingTipsData();
    if (order && view && (view->IsCellViewType(BuildingViewType::Combine) || view->IsFarmView())) ShowMessage(order);
    else Close();
}
void OrderTrackingTips::OnShowMessage(Ref<OrderTrackingTipsData> order) {
    npcOrderData = order;
    UpdateItemInfo();
    tween->TweenTarget()->SetActive(true);
    tween->RemoveAllOnFinished();
    tween->PlayForward();
}
void OrderTrackingTips::Close() {
    if (!std::exchange(npcOrderData, nullptr)) return;
    tween->SetOnFinished({Weak(this), [this] { tween->TweenTarget()->SetActive(false); }});
    tween->PlayReverse();
}

void OrderTrackingTips::UpdateItemInfo() {
    if (!npcOrderData) return;
    List<Ref<ItemCount>> lacking;
    for (auto& item : npcOrderData->itemCounts)
        if (const int more = item->Count - SLGModule->GetItemCount(item->ItemId); more > 0) lacking.Add(ItemCount::Of(item->ItemId, more));
    const auto friendly = NpcCfg::Instance()->GetData(npcOrderData->npcId);
    npcAvatar->sprite = friendly->GetIcon();
    ItemPanel->SetActive(!lacking.IsEmpty());
    panelMask->color = lacking.IsEmpty() ? finishedColor : onDoingColor;
    npcName->ChangeText(lacking.IsEmpty() ? Localized("订单完成！") : Format(Localized("{0}想要…"), friendly->NPCName));
    orderTrackingItemSelectUI->OpenEach(lacking, [](auto& item, auto& entry) { entry->itemCount = item; });
    FadeIn();
}
void OrderTrackingTips::OnHidingTracking() {
    static constexpr float Seconds = 1.5f;
    if (!npcOrderData) return;
    UpdateItemInfo();
    FadeTo(0);
    CancelInvoke("FadeIn");
    Invoke("FadeIn", Seconds);
}
void OrderTrackingTips::FadeTo(float alpha) {
    static constexpr float Seconds = 0.2f;
    Glide::KillAll(canvasGroup);
    Glide::Start(canvasGroup, canvasGroup->alpha, alpha, Seconds, {canvasGroup, [group = Weak(canvasGroup)](float share) { if (auto panel = Ref<Group>(group)) panel->alpha = share; }});
}
