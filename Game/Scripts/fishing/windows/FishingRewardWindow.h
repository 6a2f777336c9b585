/*
 * Declares the rows, lists, page controls and windows through which fishing rewards are shown and
 * taken. Each of the three reward lists is built the same way: a data struct that adds one id, an
 * item type that loads from it and answers taps, and a GameSelectUIAT that ties the two together.
 * Controls above the lists hold totals, progress and buttons. FishingRewardUIControl joins season,
 * week and task panels under one row of tabs.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct LocalizationLabel;
struct RedPointItem;
struct RewardSelectUI;

/// What a level of fishing brings, each day.
struct FishingTaskEventTotalRewardSelectData : SelectItemData {
    // Only the id is added here, so whether the reward can be taken or is already taken has to be
    // looked up when the item loads.
    string rewardId;
};
struct FishingTaskEventTotalRewardSelectItemUI : PlaySelectItemUIAT<FishingTaskEventTotalRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> canCollectImg, cannotCollectTip;
    List<Ref<Entity>> collectedGos;
    Ref<RewardSelectUI> fishingSeasonRewardSingleUI;
    Ref<RedPointItem> redPointItem;
};
struct FishingTaskEventTotalRewardSelectUI
    : GameSelectUIAT<FishingTaskEventTotalRewardSelectItemUI, FishingTaskEventTotalRewardSelectData> {
    void OnEnable() override;
};

/// A task of the season. One tap takes the rewards of all that are done.
struct FishingTaskEventSelectData : SelectItemData {
    string fishTaskEventId;
};
struct FishingTaskEventSelectItemUI : PlaySelectItemUIAT<FishingTaskEventSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void ClickJump();
    // Called on one row, it pays for the other finished rows too. A second call straight after
    // must add nothing.
    void ClickComplete();
    Ref<LocalizationLabel> taskEventValueLabel;
    Ref<Image> progress;
    Ref<Entity> completeButton, jumpButton, isCollectShow;
    Ref<RewardSelectUI> fishingTaskEventRewardSelectUI;
    Ref<RedPointItem> redPointItem;
};
struct FishingTaskRewardSelectUI : GameSelectUIAT<FishingTaskEventSelectItemUI, FishingTaskEventSelectData>, ModuleControl {
    void OnEnable() override;
private:
    // A task whose reward was taken is expected at the end of the list after a refill.
    void ShowTasks();
};

/// What so many points in a week bring.
struct FishingWeeklyRewardSelectData : SelectItemData {
    string rewardId;
};
struct FishingWeeklyRewardSelectItemUI : PlaySelectItemUIAT<FishingWeeklyRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> collectedTip, canGetTip;
    Ref<LocalizationLabel> needScoreLabel;
    Ref<RewardSelectUI> rewardSelectUI;
    Ref<RedPointItem> redPointItem;
};
struct FishingWeeklyRewardSelectUI : GameSelectUIAT<FishingWeeklyRewardSelectItemUI, FishingWeeklyRewardSelectData> {};
struct FishingWeeklyScoreUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    // With 800 points two rewards are taken in one call, and collectBtn goes off afterwards.
    void OnCollectAllRewards();
    Ref<LocalizationLabel> weeklyScoreLabel, remainTimeLabel;
    Ref<FishingWeeklyRewardSelectUI> fishingWeeklyRewardSelectUI;
    Ref<Image> progressBar;
    Ref<Entity> collectBtn;
private:
    void UpdateData();
    // Being a Task, it can wait between updates without holding up its caller.
    Task<> ShowRemainTime();
};

/// How far it is to the next level.
struct FishingRewardMasterUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> fishingLevelLabel, scoreProgressLabel;
    Ref<Image> scoreProgressbar;
};
// These three name no control type, so the tests reach the page through FindComponent on Asset().
struct FishingRewardMasterWindow : WindowOf<FishingRewardMasterWindow> {};
struct FishingRewardTaskWindow : WindowOf<FishingRewardTaskWindow> {};
struct FishingRewardWeeklyWindow : WindowOf<FishingRewardWeeklyWindow> {};

struct FishingRewardTagSelectItemUI : PlaySelectItemUI {};
struct FishingRewardTagSelectUI : GameSelectUIAT<FishingRewardTagSelectItemUI, SelectItemData> {};
struct FishingRewardUIParam : Object, IUIParam {
    // A caller that sets nothing asks for index 0, the first tab.
    int tagIndex = 0;
};

/// The three pages together.
struct FishingRewardUIControl : BaseObject, ModuleControl {
    void Open(Ref<FishingRewardUIParam> param);
    Ref<FishingRewardTagSelectUI> tagSelectUI;
    Ref<Entity> fishingSeasonRewardPanel, fishingWeekRewardPanel, fishingTaskPanel;
private:
    void OnChangeTagIndex(Ref<FishingRewardTagSelectItemUI> tab);
};
struct FishingRewardWindow : WindowOf<FishingRewardWindow, FishingRewardUIControl, FishingRewardUIParam> {};
