#pragma once
#include "tasks/GameStageLists.h"
#include "tasks/todo/TodoListWindow.h"

struct GameStageEventVO;
struct GameStageVO;
struct RewardSelectUI;

struct GameStageTagSelectItemUI : PlaySelectItemUI {};
struct GameStageTagSelectUI : GameSelectUIAT<GameStageTagSelectItemUI, SelectItemData> {};

/// The stages of the island: the present one, and what clearing ruins brings.
struct GameStageUIControl : TodoListPartsUI {
    Ref<GameStageTagSelectUI> gameStageTagSelectUI;
    List<Ref<Entity>> activeViewList;
protected:
    Ref<GameSelectUI> Tabs() const override { return gameStageTagSelectUI; }
    const List<Ref<Entity>>& Parts() const override { return activeViewList; }
};

/// The present stage: its targets, and its gift.
struct GameStageUIView : BaseObject, ModuleControl {
    void OnEnable() override;
    // Can be called as often as needed: targets and progress are read anew each time, title and
    // gifts only for another stage.
    void UpdateWindowInfo();
    void ClickClaimRewardBtn();
    Ref<LocalizationLabel> title, gameStageProgressDesc;
    Ref<Entity> claimRewardBtn, gift;
    Ref<Image> stagePicture, gameStageProgress;
    Ref<GameStageRewardUI> gameStageRewardUI;
    Ref<GameStageTargetUI> gameStageTargetUI;
    // The id of the stage on display. -1 stands for none and makes the next ShowStage rebuild
    // everything, so it must not be a real id.
    int currentShowGameStage = -1;
private:
    void ShowStage();
};

struct GameStageCleanObstacleRewardSelectData : SelectItemData {
    // The key both to the row in GameStageCleanObstacleEventCfg and to the event's state in the
    // module.
    string taskEventId;
};
struct GameStageCleanObstacleRewardSelectItemUI : PlaySelectItemUIAT<GameStageCleanObstacleRewardSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void ClickCollect();
    Ref<LocalizationLabel> needCleanObstacleCount;
    Ref<RewardSelectUI> itemSelectUI;
    // Exactly one of the two is on after a load.
    Ref<Entity> canGetReward, notCanGetReward;
};
struct GameStageCleanObstacleRewardSelectUI
    : GameSelectUIAT<GameStageCleanObstacleRewardSelectItemUI, GameStageCleanObstacleRewardSelectData> {};

/// Ruins: how many the player has cleared, and the next gifts for it.
struct CleanObstacleRewardUIView : BaseObject, ModuleControl {
    void OnEnable() override;
    // Opens the list anew from the module's running goals, so a collected reward makes way for
    // what follows.
    void UpdateView();
    Ref<GameStageCleanObstacleRewardSelectUI> gameStageCleanObstacleRewardSelectUI;
    Ref<LocalizationLabel> cleanObstacleCount;
    Ref<Entity> emptyTip;
};
