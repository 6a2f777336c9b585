#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/widgets/ItemSelectUI.h"

struct Button;
struct Image;
struct ItemCount;
struct LocalizationLabel;
struct NPCOrderSaveData;
struct ProgressBarUI;
struct TimeCountdownUI;
struct VokPlayTween;

// ---- the board: one card for each place

struct NPCOrderSelectData : SelectItemData {
    Ref<NPCOrderSaveData> OrderSaveData() const;
    int orderIndex = 0;
};
struct NPCOrderSelectItemUI : PlaySelectItemUIAT<NPCOrderSelectData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    bool Interactable() const override;    // somebody waits for his goods
    void UpdateCountdown();
    Ref<Entity> npcPanel, completeBackground, specialOrderTip, coolingPanel, lockTip;
    Ref<Image> orderProgress;
    Ref<TimeCountdownUI> timeCountdownUI;
    Ref<ProgressBarUI> progressBarUI;
    Ref<LocalizationLabel> livabilityLabel;
private:
    void OnTimeEnd(Ref<NPCOrderSaveData> order);
};
struct NPCOrderSelectUI : GameSelectUIAT<NPCOrderSelectItemUI, NPCOrderSelectData> {};

// ---- the chosen order: its goods, and the thanks

struct OrderItemSelectData : BaseItemSelectData {};
struct OrderItemSelectItemUI : BaseItemSelectItemUI<OrderItemSelectData> {};
struct OrderItemSelectUI : GameSelectUIAT<OrderItemSelectItemUI, OrderItemSelectData> {};

struct OrderRewardSelectData : SelectItemData {
    string itemId;
    int itemCount = 0;
};
struct OrderRewardSelectItemUI : PlaySelectItemUIAT<OrderRewardSelectData> {
    void OnLoadData() override;
};
struct OrderRewardSelectUI : GameSelectUIAT<OrderRewardSelectItemUI, OrderRewardSelectData> {};

// ---- the day's presents, for so many orders each

struct EverydayRewardSelectData : SelectItemData {
    string submitOrderRewardId;
    int needSubmitOrderCount = 0;
    List<Ref<ItemCount>> itemCounts;
};
struct EverydayRewardSelectItemUI : PlaySelectItemUIAT<EverydayRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void OnPointerDownHandle(Ref<PointerEvent> event) override;
    void OnPointerUpHandle(Ref<PointerEvent> event) override;
    void OnDisable() override;
    bool IsReached() const;
    bool CanCollect() const;
    Ref<VokPlayTween> present;                        // hops while it can be taken
    Ref<Entity> canGetTip, collectedMark, nextTip;    // nextTip: five more orders at most
    Ref<LocalizationLabel> countText;
private:
    void HidePreview();
    bool isPreviewing = false;
};
struct EverydayRewardSelectUI : GameSelectUIAT<EverydayRewardSelectItemUI, EverydayRewardSelectData> {};

/// The friends' orders: deliver one, send it away, keep an eye on it.
struct NPCOrderUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open();
    void Closed();         // now the friends he has made glad say so
    void UpdateDatas();    // and chooses the order that can be delivered
    void UpdateShowDatas();
    void UpdateShowInfo();
    void ClickSubmitOrder();
    void ClickUpdateOrder();
    void OnClickTrackingOrder();
    void OnCancelTrackingOrder();
    void ClickOpenAnimalFavorabilityWindow();
    bool IsInSubmitCD() const;    // between two deliveries the button rests

    Ref<::NPCOrderSelectUI> npcOrderSelectUI;
    Ref<::OrderItemSelectUI> orderItemSelectUI;
    Ref<::OrderRewardSelectUI> orderRewardSelectUI;
    Ref<::EverydayRewardSelectUI> everydayRewardSelectUI;
    Ref<LocalizationLabel> npcOrderTitle, everydayRewardNumber, levelLabel;
    Ref<Entity> favorability, tracking, trackingOrderMask, thanks, emptyTip;
    Ref<Image> npcFace, hearts, progressBar, everydayRewardLoading, nextLevelProcess;
    Ref<Button> submitBtn, updateBtn;
    double submitTime = -1000;    // of the last delivery, by the clock of the game
private:
    void UpdateLater();
    void UpdateProgressBar();
    void ForgetTracking(const NPCOrderSaveData& order);
    void OnTimeEnd(Ref<NPCOrderSaveData> order);
    Ref<NPCOrderSaveData> Chosen() const;    // none while nobody waits there
    bool willUpdate = false;
    List<string> gladFriends;
};
struct OrderWindow : WindowOf<OrderWindow, NPCOrderUI> {
    void OnClosed() override {
        WindowOf::OnClosed();
        Control()->Closed();
    }
    bool UnUseCloseTween() const override { return true; }
};
