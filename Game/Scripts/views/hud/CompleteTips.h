#pragma once
#include "town/build/ui/BaseBubbleUI.h"
#include "ui/BubbleTips.h"

struct CellObject;

/// On the screen, over the order board: it follows the board, and leads to the orders.
struct BaseCompleteTipUI : BaseBubbleUI {
    void OnEnable() override;
    void UpdateIsFollow() override;
    void UpdateShowInfo() override { UpdateIsFollow(); }
    void OnClick();
    Ref<Entity> bubble;
    Ref<CellObject> orderBuilding;
};

// In the town, over a building

/// An order can be delivered.
struct OrderCompleteTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnClick() override;
};
/// The storehouse is full.
struct StoreHouseFullTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnClick() override;
};
/// The storehouse can be made larger.
struct StoreHouseUpgradeTipUI : StaticBubbleTip {
    void OnEnable() override;
    bool UpdateIsActive() override;
    void OnClick() override;
};
