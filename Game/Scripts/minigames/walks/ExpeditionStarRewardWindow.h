/*
 * Declares the window of the star gifts: its control fills one data object for each gift, and the
 * list shows each of them through a row of its own.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct ExpeditionStarCountRewardVO;
struct LocalizationLabel;
struct RewardSelectUI;

// A snapshot taken when the window opens. Stars or claims that change later show after the next
// Open, which is why claiming ends with one.
struct ExpeditionStarRewardItemData : SelectItemData {
    // True if the gift isn't claimed yet and the stars suffice; exactly as many as asked for are
    // enough.
    bool CanClaim() const;
    Ref<ExpeditionStarCountRewardVO> rewardVO;
    int currentStarCount = 0;
    bool IsClaimed = false;
};
struct ExpeditionStarRewardItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<LocalizationLabel> textLabel;
    Ref<RewardSelectUI> rewardItemsSelectUI;
    Ref<Entity> claimedTip, rewardBtn, notEnoughTip;
};
struct ExpeditionStarRewardSelectUI : GameSelectUIAT<ExpeditionStarRewardItemUI, ExpeditionStarRewardItemData> {};

struct ExpeditionStarRewardUIControl : BaseObject, ModuleControl {
    void Open();
    void ClickOneKeyClaim();    // also the button of each row
    Ref<LocalizationLabel> starCount;
    Ref<ExpeditionStarRewardSelectUI> rewardSelectUI;
    Ref<RectTransform> content;
    Ref<Entity> oneKeyClaimBtn;
};
/// Gifts for the stars of all walks together.
struct ExpeditionStarRewardWindow : WindowOf<ExpeditionStarRewardWindow, ExpeditionStarRewardUIControl> {
    bool UnUseCloseTween() const override { return true; }
};
