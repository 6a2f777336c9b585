/*
 * Declares the market's three windows: the list of products, the choice of what to look for, and
 * the lots that were found. Every list pairs a data struct with an entry UI, whose OnLoadData
 * draws the entry from that data. In the search window a tag, Combine or Farm, is the argument
 * that opens a set of props, and a chosen prop is handed on through OnChangedIndex.
 */
#pragma once
#include "config/KeyRecords.h"
#include "items/shop/ShopWindow.h"

struct ItemVO;

/// The player's own kinds of products for coins, new ones each day; and somebody who looks for what is missing.
struct MarketUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdataShow();
    void AddProductShopItemCount();
    void OpenSearchWindoes();
    void ClickBack();
    Ref<ShopItemSelectUI> shopItemSelectUI;
    Ref<Entity> addItermCount, BoughtSearchProductTip;
    Ref<PropCurrencyList> propCurrencyList;
};
// Names no control type, unlike the two search windows below, which pass theirs to WindowOf.
struct MarketWindow : WindowOf<MarketWindow> {};

ENUM(SearchPropTagType, Combine, Farm);
struct SearchPropTagSelectData : SelectItemData {
    SearchPropTagType type = SearchPropTagType::Farm;
};
struct SearchPropTagSelectItemUI : SelectItemUI {
    void OnLoadData() override;
};
struct SearchPropTagSelectUI : GameSelectUIAT<SearchPropTagSelectItemUI, SearchPropTagSelectData> {};

struct SearchPropSelectData : SelectItemData {
    // Refers to an ItemCount, so an entry has the id and the number together.
    Ref<ItemCount> item;
};
struct SearchPropSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    Ref<Image> icon;
    Ref<LocalizationLabel> itemCount;
    Ref<Entity> selectTip;
};
struct SearchPropSelectUI : GameSelectUIAT<SearchPropSelectItemUI, SearchPropSelectData> {};

/// What shall be looked for?
struct MarketSearchUIControl : BaseObject, ModuleControl {
    virtual void OnChangedIndex(Ref<SearchPropSelectItemUI> entry);
    virtual void Open();
    virtual void OnClickConfirm();
    virtual void ClickBackBtn();
    // Goes through the virtual OnClickConfirm, so an override there changes both buttons at once.
    void ClickSearchBtn() { OnClickConfirm(); }
    void OpenTagProps(SearchPropTagType type);
    Ref<Image> infoIcon;
    Ref<LocalizationLabel> infoName;
    Ref<SearchPropTagSelectUI> tagSelectUI;
    Ref<SearchPropSelectUI> typeSelectUI;
    Ref<Entity> nullTip;
    Ref<ItemVO> vo;
    // Starts with the same tag as SearchPropTagSelectData, so both agree before anything is
    // chosen.
    SearchPropTagType tagtype = SearchPropTagType::Farm;
};
struct MarketSearchWindow : WindowOf<MarketSearchWindow, MarketSearchUIControl> {};

struct MarketSearchResItemSelectData : SelectItemData {
    int GetPrice() const;
    string itemId;
    // Stays 0 until a lot is filled in.
    int itemCount = 0;
};
struct MarketSearchResItemSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<LocalizationLabel> itemPrice, notCanBuyLabel;
    Ref<Entity> notCanBuy;
private:
    void ConfirmBy(int need);
};
struct MarketSearchResItemSelectUI : GameSelectUIAT<MarketSearchResItemSelectItemUI, MarketSearchResItemSelectData> {};

/// Three lots of what was looked for. One of them can be bought.
struct MarketSearchResUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open();
    void ClickBackBtn();
    Ref<MarketSearchResItemSelectUI> searchResItemSelectUI;
private:
    void OnStateChange();
};
struct MarketSearchResWindow : WindowOf<MarketSearchResWindow, MarketSearchResUIControl> {};
