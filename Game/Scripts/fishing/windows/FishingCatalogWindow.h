/*
 * Declares three windows: the book of fish by area, the page of one fish, and the list of
 * presents. Their list entries carry only an id and look up the rest when they load, so a list is
 * refreshed by opening it again. The book and the presents need no parameter and fill themselves
 * on enabling; the page of one fish is opened with the id it shall show.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct ItemIconBuildUIContainer;
struct LocalizationLabel;
struct RedPointItem;
struct SkeletonGraphic;
struct VokPlayTween;

struct FishingCatalogAreaTagSelectData : SelectItemData {
    string areaId;
};
struct FishingCatalogAreaTagSelectItemUI : PlaySelectItemUIAT<FishingCatalogAreaTagSelectData> {
    void OnLoadData() override;
};
struct FishingCatalogAreaTagSelectUI : GameSelectUIAT<FishingCatalogAreaTagSelectItemUI, FishingCatalogAreaTagSelectData> {};

/// A fish in the book: its shadow, until the first one is caught.
struct FishingCatalogSelectData : SelectItemData {
    string fishId;
};
// Known and unknown fish share this entry. OnLoadData sets both looks each time, so an entry can
// be loaded again after a catch.
struct FishingCatalogSelectItemUI : PlaySelectItemUIAT<FishingCatalogSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> unlockPanel;
    Ref<Image> shadow;
    Ref<ItemIconBuildUIContainer> starInfo;
    Ref<LocalizationLabel> livLabel;
    Ref<RedPointItem> redPoint;
};
struct FishingCatalogSelectUI : GameSelectUIAT<FishingCatalogSelectItemUI, FishingCatalogSelectData> {};

/// The book of fish, water by water.
struct FishingCatalogUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    // Reverses the order on show; it does not choose another sort key.
    void SwitchSortType();
    void OnClickCatalogRewardWindow();
    Ref<FishingCatalogSelectUI> fishingCatalogSelectUI;
    Ref<FishingCatalogAreaTagSelectUI> fishingCatalogAreaTagSelectUI;
    Ref<Image> progressBar;
    Ref<LocalizationLabel> sumLivLabel;
    // Empty means that no area was chosen yet, and OnEnable then takes the first. It must be an id
    // from the area config.
    string areaId;
private:
    void OnChangeAreaTag(Ref<FishingCatalogAreaTagSelectItemUI> tab);
    void UpdateInfo();
    // SwitchSortType reverses this list in place, so it must stay the same as what the entries
    // show.
    List<string> fishes;    // as they are shown
};
struct FishingCatalogWindow : WindowOf<FishingCatalogWindow> {};

/// One of them, alive, and the present that it brings to the first meeting.
struct FishingCatalogDetailParam : Object, IUIParam {
    string fishId;
};
struct FishingCatalogDetailUIControl : BaseObject, ModuleControl {
    void Open(Ref<FishingCatalogDetailParam> opened);
    void OnClickCollectReward();
    Ref<SkeletonGraphic> fishSpine;
    // One factor for each size of fish, applied evenly to all axes of the figure.
    float smallFishSpineScale = 1, mediumFishSpineScale = 1, largeFishSpineScale = 1;
    Ref<LocalizationLabel> fishNameLabel, fishDescriptionLabel, medalLabel, scoreLabel, rewardCount;
    Ref<VokPlayTween> newUnlockReward;
    Ref<Entity> rewardMask, hasCollectedIcon;
    Ref<Image> rewardIcon;
    Ref<ItemIconBuildUIContainer> starInfo;
private:
    // Touches only the reward part, so that collecting does not start the swimming figure afresh.
    void UpdateReward();
    // Set by Open; UpdateReward and OnClickCollectReward read it unchecked, so neither may run
    // before.
    Ref<FishingCatalogDetailParam> param;
};
struct FishingCatalogDetailWindow
    : WindowOf<FishingCatalogDetailWindow, FishingCatalogDetailUIControl, FishingCatalogDetailParam> {
    // Without an id there would be no fish to look up.
    bool NeedsParam() const override { return true; }
};

/// All these presents. One tap takes those that wait.
struct FishingCatalogRewardItemSelectData : SelectItemData {
    string fishUnitId;
};
struct FishingCatalogRewardItemSelectItemUI : PlaySelectItemUIAT<FishingCatalogRewardItemSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<LocalizationLabel> rewardCountLabel;
    // Exactly one of these three is active, chosen by the state of the present.
    Ref<Entity> collectBtn, cannotCollectTip, collectedTip;
};
struct FishingCatalogRewardItemSelectUI
    : GameSelectUIAT<FishingCatalogRewardItemSelectItemUI, FishingCatalogRewardItemSelectData> {};
struct FishingCatalogRewardUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<FishingCatalogRewardItemSelectUI> itemSelectUI;
private:
    // Runs on enabling and again after each collection that the module reports.
    void LoadData();
};
struct FishingCatalogRewardWindow : WindowOf<FishingCatalogRewardWindow> {};
