/*
 * Declares the window that sells levels and its control, whose add and remove buttons move the
 * slider by one step.
 */
#pragma once
#include "items/BaseAddRemoveSlideCount.h"
#include "ui/WindowOf.h"

struct RewardSelectUI;

/// Levels for shells: how many, and what they bring.
struct BattlePassPurchaseLevelUIControl : BaseAddRemoveSlideCount {
    void Open();
    void OnEnable() override;
    void OnAdd() override { Move(slider, 1); }
    void OnRemove() override { Move(slider, -1); }
    void OnSliderValueChanged(float value);
    void OnClickBuy();
    Ref<Slider> slider;
    Ref<LocalizationLabel> currentLevelLabel, toLevelLabel, buyCountLabel, needDiamondLabel;
    Ref<RewardSelectUI> rewardPreview;
    Ref<Entity> buyBtn;
private:
    // Set by OnSliderValueChanged and read by OnClickBuy: 0 at the top level, otherwise at least
    // 1.
    int addLevel = 1;
};
struct BattlePassPurchaseLevelWindow : WindowOf<BattlePassPurchaseLevelWindow, BattlePassPurchaseLevelUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
