/*
 * Lays out a window whose tabs and views are matched by HallofHonorTagType and not by their
 * position. Each view holds lists that pair a row type with the data it reads through IData.
 * League and goal data carry little more than a key, and their rows look up the rest when they
 * load.
 */
#pragma once
#include "config/animals/RankType.h"
#include "tasks/todo/DailyTaskEventUI.h"
#include "ui/WindowOf.h"

struct GeneralProgressBarUI;
struct RedPointItem;
struct RewardSelectUI;

ENUM(HallofHonorTagType, RankRewards, SeasonRewardsBtn);

struct HallofHonorTagSelectItemUI : PlaySelectItemUI {
    HallofHonorTagType hallofHonorTagType = HallofHonorTagType::RankRewards;
};
struct HallofHonorTagSelectUI : GameSelectUIAT<HallofHonorTagSelectItemUI, SelectItemData> {};
// Base of the views. Those derived from it load in OnEnable, so coming back to a tab brings fresh
// figures.
struct HallofHonorViewSelectItemUI : BaseObject, ModuleControl {
    HallofHonorTagType hallofHonorTagType = HallofHonorTagType::RankRewards;
};

/// A league: when it begins, and what it gives to those who reach it.
struct HallofHonorRankRewardSelectData : SelectItemData {
    ::RankType rankType = ::RankType::None;
};
struct HallofHonorRankRewardSelectItemUI : PlaySelectItemUIAT<HallofHonorRankRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<LocalizationLabel> targetScoreLabel;
    Ref<RewardSelectUI> rewardItemSelectUI;
    Ref<RedPointItem> redPointItem;
    // ownTip can stand beside canCollectTip or collectedTip, but not beside laterTip, which needs
    // a league above the player's.
    Ref<Entity> canCollectTip, collectedTip, laterTip, ownTip;
};
struct HallofHonorRankRewardSelectUI : GameSelectUIAT<HallofHonorRankRewardSelectItemUI, HallofHonorRankRewardSelectData> {};
struct RankRewardsUI : HallofHonorViewSelectItemUI {
    void OnEnable() override;
    Ref<LocalizationLabel> scoreLabel;
    Ref<HallofHonorRankRewardSelectUI> rankRewardSelectUI;
private:
    void Load();
};

/// A goal of the season.
struct SeasonTaskData : SelectItemData {
    // Key for both SportSeasonTaskEventCfg and SportSeasonStageModule.
    string taskEventId;
};
struct SeasonTaskItemUI : PlaySelectItemUIAT<SeasonTaskData>, ModuleControl {
    void OnLoadData() override;
    void OnClickCollect();    // of all that are done
    void OnClickJump();
    Ref<LocalizationLabel> scheduleText;
    Ref<Image> progress;
    // To collect, to go where the goal is furthered, and the sign that it is collected.
    Ref<Entity> button, jumpButton, buttonIconMask;
    Ref<RewardSelectUI> seasonTaskRewardUI;
};
struct SeasonTaskUI : GameSelectUIAT<SeasonTaskItemUI, SeasonTaskData> {};

/// What so many goals bring: opened like the chests of the day.
struct SeasonStageRewardsSelectItemUI : DailyAwardRewardSelectItemUI {
    // Worked out on each call and not stored, so it follows the count of collected goals.
    AwardRewardState State() const override;
    void Collect() override;
};
// Borrows the data of the daily awards: needSubmitOrderCount is here a number of collected goals,
// and submitOrderRewardId the id of the gift.
struct SeasonStageRewardsSelectUI : GameSelectUIAT<SeasonStageRewardsSelectItemUI, DailyAwardRewardSelectData> {};
struct SeasonTargetUI : HallofHonorViewSelectItemUI {
    void OnEnable() override;
    Ref<SeasonTaskUI> seasonTaskStageUI;
    Ref<SeasonStageRewardsSelectUI> rewardsSelectUI;
    Ref<LocalizationLabel> taskCompletedCountLabel;
    Ref<GeneralProgressBarUI> progressBar;
private:
    void Load();
};

/// Leagues and goals of the season, and what they give.
struct HallofHonorUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnStart() override;
    Ref<HallofHonorTagSelectUI> hallofHonorTagSelectUI;
    // A tag that no view carries would leave them all switched off.
    List<Ref<HallofHonorViewSelectItemUI>> hallofHonorViews;
private:
    void OnChangedIndex(Ref<HallofHonorTagSelectItemUI> tab);
};
struct HallofHonorWindow : WindowOf<HallofHonorWindow> {};
