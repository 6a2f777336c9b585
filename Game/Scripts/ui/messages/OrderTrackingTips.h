#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/messages/BaseMessage.h"

struct Group;
struct Image;
struct OrderTrackingTipsData;
struct VokPlayTween;

struct OrderTrackingItemSelectData : SelectItemData {
    Ref<ItemCount> itemCount;
};
/// What an order still lacks. A tap tells where it comes from.
struct OrderTrackingItemSelectItemUI : PlaySelectItemUIAT<OrderTrackingItemSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
};
struct OrderTrackingItemSelectUI : GameSelectUIAT<OrderTrackingItemSelectItemUI, OrderTrackingItemSelectData> {};

/// The order that the player keeps an eye on, while he looks at his fields and workshops.
struct OrderTrackingTips : BaseMessageOf<Ref<OrderTrackingTipsData>>, ModuleControl {
    void OnEnable() override;
    void Update() override;
    void OnShowMessage(Ref<OrderTrackingTipsData> data) override;
    void UpdateItemInfo();
    void Close();
    Ref<::OrderTrackingItemSelectUI> orderTrackingItemSelectUI;
    Ref<Image> npcAvatar, panelMask;
    Ref<LocalizationLabel> npcName;
    Ref<VokPlayTween> tween;
    Ref<Entity> ItemPanel;
    Color onDoingColor, finishedColor;
    Ref<Group> canvasGroup;
    Ref<OrderTrackingTipsData> npcOrderData;
private:
    void OnHidingTracking();
    void Fade(float to);
    double gainsUntil = 0, windowsUntil = 0;    // what has its place: Frame::time
};
struct UIMes_OrderTrackingTips : BaseMessageLink<UIMes_OrderTrackingTips, OrderTrackingTips>, ModuleControl {
    void OnAddEvent() override;
    void OnRemoveEvent() override;
private:
    static void OnCellViewChanged();
};
