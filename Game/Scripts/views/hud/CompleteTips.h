#pragma once
#include "ui/BubbleTips.h"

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
