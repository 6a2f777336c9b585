#pragma once
#include "config/KeyRecords.h"
#include "config/items/ItemSourceCfg.h"
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;

ENUM(PropRequiredType, Currency, Building, UI);
/// Windows that offer items.
NAMES(WindowId, FriendWindow, ShopWindow, StarShopWindow, TodoListWindow, BattlePassWindow, ActivityWindow, FishingRewardWindow,
    FishingShopWindow);

/// What is missing, and what happens once the player has it.
struct RequiredItemOpenData : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    string Words() const override;    // the same need is told once
    List<Ref<ItemCount>> needProp;
    Action<> onClose, triggerBuyAll, triggerBuyAllOrOnlyOne;
    float needTime = 0;
    bool hideShowEnough = false;
};

/// One place where a missing item comes from.
struct PropRequiredSelectData : SelectItemData {
    string itemSourceId;    // a row of the table; empty: one of the usual places
    PropRequiredType requiredType = PropRequiredType::Currency;
    ItemSourceType sourceType = ItemSourceType::None;
    string targetId, itemId;
    int needCount = 0;
    bool showBuyBtn = false;
    Action<> OnClickJumpTo;
    bool IsBought() const {
        return itemSourceId.empty() ? requiredType == PropRequiredType::Currency : sourceType == ItemSourceType::Currency;
    }
};
struct PropRequiredSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> sourceBtn, buyBtn;
    Ref<LocalizationLabel> jumpDescLabel, buyLabel;
private:
    void JumpToBuilding(const string& buildingId);
    void JumpToWindow(const string& windowId);
};
struct PropRequiredSelectUI : GameSelectUIAT<PropRequiredSelectItemUI, PropRequiredSelectData> {};

/// One missing item with its places.
struct NeedPropSelectData : SelectItemData {
    Ref<ItemCount> needItem;
    bool isShowBuy = false;
    float needTime = 0;
};
struct NeedPropSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<PropRequiredSelectUI> propRequiredSelectUI;
    Ref<LocalizationLabel> count;
};
struct NeedPropSelectUI : GameSelectUIAT<NeedPropSelectItemUI, NeedPropSelectData>, ModuleControl {
    void OnLoadDataEnd() override;
    void BuyAll();
    Ref<LocalizationLabel> buyLabel;
    Ref<Entity> buyButton;
private:
    List<Ref<ItemCount>> Needs() const {
        return gameSelectItems.Select([](auto& entry) { return As<NeedPropSelectData>(entry)->needItem; });
    }
};

struct RequireItemUIControl : BaseObject, ModuleControl {
    void Open(Ref<RequiredItemOpenData> data);
    void LoadData();
    void Buy(const List<Ref<ItemCount>>& items, const Action<>& bought);    // each once
    void CheckNotPropClose(const string& itemId);                           // bought
    Ref<NeedPropSelectUI> needPropSelectUI;
    Ref<RequiredItemOpenData> requiredItemOpenData;
};

/// Says what is missing for something, where it comes from, and sells it for shells.
struct RequiredItemWindow : WindowOf<RequiredItemWindow, RequireItemUIControl, RequiredItemOpenData> {
    bool NeedsParam() const override { return true; }
    static void TriggerBuyAll();
    static void TriggerAllOrOne();
    static void CloseThis() { Instance()->Close(); }
    bool UnUseCloseTween() const override { return true; }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;

    bool isTriggerBuyAll = false, isTriggerBuyAllOrOnlyOne = false;
};
