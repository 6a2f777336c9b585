#pragma once
#include "items/shop/ShopModule.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/widgets/ItemCountUI.h"

struct Image;
struct LocalizationLabel;
struct PropCurrencyList;
struct RefreshPeriodicButtonUI;

struct ShopParam : Object, IUIParam {
    string shopType;             // the tab to begin with
    List<string> showTagList;    // empty: the usual ones
};

struct ShopTagSelectData : SelectItemData {
    string shopTagId;
};
struct ShopTagSelectItemUI : SelectItemUI {
    void OnLoadData() override;
};
struct ShopTagSelectUI : GameSelectUIAT<ShopTagSelectItemUI, ShopTagSelectData> {};

struct ShopItemSelectData : SelectItemData {
    string shopItemId;
};
/// Something on a shelf: what it is, what it costs, how many are left. Other shops derive from it and say which one they are.
struct ShopItemSelectItemUI : PlaySelectItemUI, ModuleControl {
    virtual CfgShopType GetShopType() const { return CfgShopType::NormalShop; }
    void OnLoadData() override;
    void OnClick() override;

    Ref<LocalizationLabel> shopItemNameLabel, canBuyCount, notCanBuyLabel, itemCount;
    Ref<Image> currencyIcon;
    Ref<Entity> notCanBuy;
    ItemCountContainerUI contents;    // of a box
private:
    string Id() const { return GetIData<ShopItemSelectData>()->shopItemId; }
    string LimitText(const BaseShopItemVO& row);
};
struct ShopItemSelectUI : GameSelectUIAT<ShopItemSelectItemUI, ShopItemSelectData> {
    void ShowRows(const List<Ref<ShopItemVO>>& rows);
};

/// A page that stands in place of the shelves.
struct ShopView : BaseObject {
    string shopTagId;
};

struct ShopUIControl : BaseObject, ModuleControl {
    void Open(Ref<ShopParam> param);
    void UpdateTag(const string& tag);
    void UpdateShowList();
    void OnEnable() override;

    Ref<ShopItemSelectUI> shopItemSelectUI, diamondRows;
    Ref<ShopTagSelectUI> shopTagSelectUI;
    Ref<PropCurrencyList> propCurrencyList;
    Ref<RefreshPeriodicButtonUI> refreshButton;
    Ref<Entity> itemActive, viewActive, sportActive;
    Ref<LocalizationLabel> nullTip, Title;
    List<Ref<ShopView>> shopViews;
    List<string> defaultShopTagIds;
    string shopTagId;
private:
    void OnChangedIndex(Ref<ShopTagSelectItemUI> tab);
};

/// The shop. Whoever sends the player there names the tab.
struct ShopWindow : WindowOf<ShopWindow, ShopUIControl, ShopParam> {
    static void ShowBuy(const string& tag);
    static void ShowBuyDiamond() { ShowBuy(ShopTagId::Diamond); }
    static void ShowBuyShell() { ShowBuy(ShopTagId::Item); }
    static void ShowBuyItem() { ShowBuy(ShopTagId::Item); }
    static void ShowBuyBattlePass() { ShowBuy(ShopTagId::BattlePass); }
    void ShowSport() { ShowOnly(ShopTagId::Sport); }
    void ShowFishing() { ShowOnly(ShopTagId::Fishing_Decorate); }
    bool UnUseCloseTween() const override { return true; }
    void OnClosed() override;
private:
    void ShowOnly(const string& tag);    // over the window that asks
};
