#pragma once
#include "tasks/todo/TodoListWindow.h"

struct Image;
struct LocalizationLabel;
struct RewardSelectUI;
struct VITUI;

struct LeisurelyDailyTagSelectItemUI : PlaySelectItemUI {};
struct LeisurelyDailyTagSelectUI : GameSelectUIAT<LeisurelyDailyTagSelectItemUI, SelectItemData> {};

/// What one does for fun: walks, fishing, races.
struct LeisurelyDailyUI : TodoListPartsUI {
    Ref<LeisurelyDailyTagSelectUI> tagSelectUI;
    List<Ref<Entity>> views;
protected:
    Ref<GameSelectUI> Tabs() const override { return tagSelectUI; }
    const List<Ref<Entity>>& Parts() const override { return views; }
};

/// A pastime: what it brings, and the way there.
struct LeisurelyView : BaseObject, ModuleControl {
    void OnEnable() override;
    string buildingId, activityId;    // where it is; whose rewards are shown
    bool hasRest = true;              // closed in the evening
    Ref<RewardSelectUI> rewardItemsSelectUI;
protected:
    bool CheckUnlock() const;    // else the player knows why
    void GoTo(const Action<>& place);
};

/// A walk of the day.
struct DailyLevelItemUIData : SelectItemData {
    int place = 0;
};
struct DailyLevelItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> passedTip;
    Ref<RewardSelectUI> rewardItemsSelectUI;
    Ref<LocalizationLabel> remainPassTimes;
};
struct DailyLevelSelectUI : GameSelectUIAT<DailyLevelItemUI, DailyLevelItemUIData> {};

/// The walks: how far he is, and those of the day.
struct LeisurelyAdventureUI : LeisurelyView {
    void OnEnable() override;
    void ClickJump();
    void OnClickAdventureButton(int place);
    Ref<LocalizationLabel> LevelProcessLabel;
    Ref<DailyLevelSelectUI> dailyLevelSelectUI;
    Ref<Entity> noSpTip;
};

/// The sea: how good the player is at it, what his week has brought, and short ways.
struct LeisurelyDailyFishingUI : LeisurelyView {
    void OnEnable() override;
    void ToFishingClick();
    void ToFishingPool();
    void ToRankTypeClick();
    void ToShopClick();
    void ToShopPointClick();
    void OnClickSeason();
    Ref<LocalizationLabel> leveLabel, accumulatedScoreLabel, weeklyScoreLabel, weeklyScoreProcessLabel, catalogLabel;
    Ref<Image> weeklyScoreProcess;
};

/// The races: how the season stands for the player, and short ways.
struct LeisurelyDailySportUI : LeisurelyView {
    void OnEnable() override;
    void ClickStaminaStrengthBtn();
    void ToStadiumClick();
    void ToTrainingClick();
    void ToRankTypeClick();
    Ref<VITUI> stamina;
    Ref<TextUI> RankTypeUI;
    Ref<LocalizationLabel> medalCount, currentPoints, toNextPoints, taskTip;
private:
    void Refresh();
};
