#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/SelectItemUI.h"
#include "ui/messages/BaseMessage.h"

struct LocalizationLabel; struct OrderTrackingTipsData; struct VokPlayTween;

/// What an order still lacks. A tap tells where it comes from.
struct OrderTrackingItemSelectData : SelectItemData { Ref<ItemCount> itemCount; };
struct OrderTrackingItemSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
};
struct OrderTrackingItemSelectUI : GameSelectUIAT<OrderTrackingItemSelectItemUI, OrderTrackingItemSelectData> {};

/// The order that the player keeps an eye on, beside the fields and workshops that can fill it.
struct OrderTrackingTips : BaseMessageOf<Ref<OrderTrackingTipsData>>, ModuleControl {
    void OnEnable() override;
    void OnShowMessage(Ref<OrderTrackingTipsData> order) override;
    void UpdateItemInfo();
    void Close();
    void FadeIn() { FadeTo(1); }

    Ref<OrderTrackingItemSelectUI> orderTrackingItemSelectUI;
    Ref<Image> npcAvatar, panelMask;
    Ref<LocalizationLabel> npcName;
    Ref<VokPlayTween> tween;
    Ref<Entity> ItemPanel;
    Color onDoingColor, finishedColor;
    Ref<Group> canvasGroup;
    Ref<OrderTrackingTipsData> npcOrderData;
private:
    void OnCellViewChanged();
    void OnHidingTracking();                         // gains are counted where it stands
    void FadeTo(float alpha);
};
/// Makes it as soon as there is an order to keep an eye on.
struct UIMes_OrderTrackingTips : BaseMessageLink<UIMes_OrderTrackingTips, OrderTrackingTips>, ModuleControl {
    void OnAddEvent() override;
    void OnRemoveEvent() override;
private:
    static void OnCellViewChanged();
};
