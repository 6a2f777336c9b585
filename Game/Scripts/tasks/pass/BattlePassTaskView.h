#pragma once
#include "modules/ModuleControl.h"
#include "tasks/pass/BattlePassWindow.h"

struct BattlePassTaskVO;

struct BattlePassTaskSelectData : SelectItemData {
    string taskId;
};
/// What it asks for, how far it is, and the experience that it brings.
struct BattlePassTaskSelectItemUI : BaseDragPlaySelectItemUIAT<BattlePassTaskSelectData>, ModuleControl {
    void OnLoadData() override;
    void ClickJump();
    void ClickComplete();
    Ref<LocalizationLabel> taskEventValueLabel, expLabel;
    Ref<Image> progress;
    Ref<Entity> jumpButton, completeButton, isCollectShow;
};
struct BattlePassTaskSelectUI : GameSelectUIAT<BattlePassTaskSelectItemUI, BattlePassTaskSelectData> {};

/// The tasks of the week, or of the season.
struct BattlePassTaskView : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickCompleteAllTasks();
    Ref<BattlePassTabUI> taskTabs;
    Ref<BattlePassTaskSelectUI> taskList;
    Ref<LocalizationLabel> remainLabel;
    Ref<Entity> completeAllBtn;
private:
    void OnChangeTab(Ref<BattlePassTabItemUI> tab);
    void ShowTasks();
    void RefreshTimes();
    Task<> RefreshRemainTime();
    List<string> GetShownTasks() const;
    bool inSeasonView = false, isAsking = false;
    string shownTime;
};
