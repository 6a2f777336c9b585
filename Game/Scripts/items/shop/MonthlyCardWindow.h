#pragma once
#include "config/KeyRecords.h"
#include "items/shop/ShopWindow.h"

struct MonthlyCardVO;

/// What the card brings at once: a buff or an item.
struct MonthlyCardBuyRewardSelectData : SelectItemData {
    string buffId, itemId;
    int itemCount = 0;
};
struct MonthlyCardBuyRewardSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> countLabel;
    Color buffColor{1, 1, 1, 1}, itemColor{1, 1, 1, 1};
};
struct MonthlyCardBuyRewardSelectUI : GameSelectUIAT<MonthlyCardBuyRewardSelectItemUI, MonthlyCardBuyRewardSelectData> {};

/// What each day brings.
struct MonthlyCardDailyRewardSelectData : SelectItemData {
    Ref<ItemCount> itemCount;
};
struct MonthlyCardDailyRewardSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> countText;
};
struct MonthlyCardDailyRewardSelectUI : GameSelectUIAT<MonthlyCardDailyRewardSelectItemUI, MonthlyCardDailyRewardSelectData> {
    void ShowRewards(const MonthlyCardVO& card);
    void FlyAway(const MonthlyCardVO& card);    // to where they belong
};

/// The card: in a window of its own, and on the shop's page of diamonds.
struct MonthlyCardUIControl : ShopView, ModuleControl {
    void OnEnable() override;
    void ClickBuy();
    void RefreshBuyBtn();

    string monthlyCardId;
    Ref<MonthlyCardBuyRewardSelectUI> monthlyCardBuyRewardSelectUI;
    Ref<MonthlyCardDailyRewardSelectUI> monthlyCardDailyRewardSelectUI;
    Ref<LocalizationLabel> description, buyButtonLabel, remainDaysLabel, nextBuyDateLabel;
    Ref<Entity> buyBtn, buyBtnMask;
    bool hasBuyed = false;
};
struct MonthlyCardWindow : WindowOf<MonthlyCardWindow> {};

/// Today's crate. It is the player's already: the window only shows it.
struct MonthlyCardGetDailyRewardUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickGet();
    Ref<MonthlyCardDailyRewardSelectUI> monthlyCardDailyRewardSelectUI;
    Ref<LocalizationLabel> remainTimeLabel, headerLabel;
};
struct MonthlyCardGetDailyRewardWindow : WindowOf<MonthlyCardGetDailyRewardWindow> {
    bool UseDnyBlur() const override { return true; }
};
