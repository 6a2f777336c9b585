#pragma once
#include "tasks/todo/DailyTaskEventUI.h"
#include "ui/WindowOf.h"

struct RedPointItem;
struct RewardSelectUI;

/// A leaf of the calendar.
struct DailyLoginRewardDateSelectData : SelectItemData {
    int dayIndex = 0;
};    // from 1
struct DailyLoginRewardDateSelectItemUI : PlaySelectItemUIAT<DailyLoginRewardDateSelectData>, ModuleControl {
    void OnLoadData() override;
    void CheckOnClick() override {
        if (Interactable()) PlaySelectItemUIAT::CheckOnClick();
    }
    Ref<Entity> isDone, isOpen, lockedPanel;
    Ref<RedPointItem> redPoint;
};
struct DailyLoginRewardDateSelectUI : GameSelectUIAT<DailyLoginRewardDateSelectItemUI, DailyLoginRewardDateSelectData> {};

/// One of its tasks.
struct DailyLoginRewardTaskSelectData : SelectItemData {
    string taskId;
};
struct DailyLoginRewardTaskSelectItemUI : PlaySelectItemUIAT<DailyLoginRewardTaskSelectData>, ModuleControl {
    void OnLoadData() override;
    void ClickJump();
    void ClickComplete();
    Ref<RewardSelectUI> rewardList;
    Ref<LocalizationLabel> countLabel;
    Ref<Entity> jumpToBtn, completeBtn, collectedTip;
private:
    void Complete(const string& taskId);
};
struct DailyLoginRewardTaskSelectUI : GameSelectUIAT<DailyLoginRewardTaskSelectItemUI, DailyLoginRewardTaskSelectData> {};

/// A reward for so many points.
struct DailyLoginRewardTotalRewardSelectItemUI : DailyAwardRewardSelectItemUI {
    AwardRewardState State() const override;
    void Collect() override;
};
struct DailyLoginRewardTotalRewardSelectUI : GameSelectUIAT<DailyLoginRewardTotalRewardSelectItemUI, DailyAwardRewardSelectData> {
};

/// The calendar of visits, in a window of its own or as a page of the activities.
struct DailyLoginRewardUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<DailyLoginRewardDateSelectUI> dailyLoginRewardDateSelectUI;
    Ref<DailyLoginRewardTaskSelectUI> dailyLoginRewardTaskSelectUI;
    Ref<DailyLoginRewardTotalRewardSelectUI> dailyLoginRewardTotalRewardSelectUI;
    Ref<LocalizationLabel> activityPointLabel;
    Ref<Image> pointProgressBar;
private:
    void Refresh();
    void ShowDays();
    void ShowTasks();
    int FirstOpenDay() const;    // where something waits, else the last one that has begun
    int shownDay = 1;
};
struct DailyLoginRewardWindow : WindowOf<DailyLoginRewardWindow> {};
