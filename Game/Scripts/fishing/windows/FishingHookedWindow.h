#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct FishUnit;
struct LocalizationLabel;
struct SkeletonGraphic;
struct VokPlayTween;

/// What a fish is worth.
struct FishingHookedSelectData : SelectItemData {
    string fishId;
};
struct FishingHookedSelectItemUI : PlaySelectItemUIAT<FishingHookedSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<LocalizationLabel> medalLabel, pointLabel, doubleScoreLabel;
};
struct FishingHookedSelectUI : GameSelectUIAT<FishingHookedSelectItemUI, FishingHookedSelectData> {};

/// A fish has been landed, and the player says what becomes of it: food, bait, or a few medals for a dead one.
struct FishingHookedUIControl : BaseObject, ModuleControl {
    void Open();
    void OnDisable() override;
    void OnClickPutInStorage();
    void OnClickUsedAsBait();
    void OnClickSellDiedFish();

    Ref<::FishingHookedSelectUI> fishingHookedSelectUI;
    Ref<LocalizationLabel> fishName, weeklyDoubleScoreLabel;
    Ref<Entity> keepBtn, sellDiedFish, useAsBaitBtn, newTip;
    Ref<Entity> baitHand;    // a fish of this size would have been the bait that was missing
    Ref<SkeletonGraphic> fishSpineUI;
    List<Ref<VokPlayTween>> starEffects;
private:
    Ref<FishUnit> TakeFish();    // none for a second tap
    void UpdateSpineAsset(const string& skin);
    Routine ShowStars(int count);
    void FlyToBasket();
    Ref<FishUnit> hookedFish;
};
struct FishingHookedWindow : WindowOf<FishingHookedWindow, FishingHookedUIControl>, ModuleControl {
    bool CanBackScreen() const override { return false; }
    void OnClosed() override;
};
