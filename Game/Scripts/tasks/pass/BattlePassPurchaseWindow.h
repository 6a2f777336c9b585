#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct LocalizationLabel;
struct RewardSelectUI;

/// One line of what else the best pass brings.
struct TopRewardDescSelectData : SelectItemData {
    string desc;
};
struct TopRewardDescSelectItemUI : SelectItemUI {
    void OnLoadData() override { SetData(GetIData<TopRewardDescSelectData>()->desc); }
};
struct TopRewardDescSelectUI : GameSelectUIAT<TopRewardDescSelectItemUI, TopRewardDescSelectData> {};

/// One of the two better passes: its price, or that the player has it.
struct BattlePassPurchaseView : BaseObject, ModuleControl {
    void OnEnable() override;
    void ClickBuy();
    virtual void Refresh();
    string itemId;
    Ref<LocalizationLabel> nameLabel, extraLabel, priceLabel;
    Ref<Entity> buy, ownedShow;
    Ref<RewardSelectUI> rewardList;
};
struct BattlePassPurchaseAdvancedView : BattlePassPurchaseView {
    void Refresh() override;
};
struct BattlePassPurchaseTopView : BattlePassPurchaseView {
    void Refresh() override;
    Ref<Image> avatarFrame;
    Ref<TopRewardDescSelectUI> topDescs;
};

struct BattlePassPurchaseUIControl : BaseObject, ModuleControl {
    void Open();
    Ref<LocalizationLabel> mainRewardName, mainRewardDesc;
    Ref<Image> mainRewardIcon;
};
/// The better passes of the season.
struct BattlePassPurchaseWindow : WindowOf<BattlePassPurchaseWindow, BattlePassPurchaseUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
