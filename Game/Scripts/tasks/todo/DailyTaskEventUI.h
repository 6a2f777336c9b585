/*
 * Declares the daily page and its two lists, one of tasks and one of chests. Each list has a data
 * struct, an entry that draws it, and a selector that opens one entry for each piece of data.
 * DailyTaskEventUI fills both and listens to DailyActivityModule for changes.
 */
#pragma once
#include "config/KeyRecords.h"
#include "tasks/DailyActivityModule.h"
#include "tasks/todo/TodoListWindow.h"
#include "ui/messages/GetItemTips.h"

struct GeneralProgressBarUI;
struct Image;

// Just the id: the entry looks up text, progress and state at each load, so nothing here can go
// stale.
struct DailyTaskEventSelectData : SelectItemData {
    string dailyTaskEventId;
};
struct DailyTaskEventSelectItemUI : PlaySelectItemUIAT<DailyTaskEventSelectData>, ModuleControl {
    void OnLoadData() override;
    void ClickJump();
    void ClickComplete();
    Vector3 TweenPos() const;
    Ref<Entity> completeButton, jumpButton, isCollectShow, buttons, tweenPosStartTransform;
    Ref<LocalizationLabel> taskEventValueLabel, dailyActivityLabel;
    Ref<Image> progress;
};
struct DailyTaskEventSelectUI : GameSelectUIAT<DailyTaskEventSelectItemUI, DailyTaskEventSelectData> {
    Ref<DailyTaskEventSelectItemUI> GetLinkItemByTaskId(const string& taskId) const;
};

/// A chest on a way of points: here the day's.
struct DailyAwardRewardSelectData : SelectItemData {
    string submitOrderRewardId;
    // The points that open the chest; the daily page fills it from the row's DailyActivity.
    int needSubmitOrderCount = 0;
    Ref<Sprite> picture;
    List<Ref<ItemCount>> itemCounts;
};
struct DailyAwardRewardSelectItemUI : PlaySelectItemUIAT<DailyAwardRewardSelectData>, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnLoadData() override;
    void OnClick() override;
    void OnPointerDownHandle(Ref<PointerEvent> event) override;
    void OnPointerUpHandle(Ref<PointerEvent> event) override;
    // State and Collect are the chest's only questions to the module about its own reward, so a
    // subclass that overrides both can use the same look for other points. The event in OnEnable
    // stays the daily one.
    virtual AwardRewardState State() const;
    virtual void Collect();
    Ref<Image> bgColor;
    Color canGetRewardColor, notGetRewardColor;
    Ref<LocalizationLabel> needSubmitOrderCountLabel;
    Ref<Entity> getCollectEnd;
    Ref<VokPlayTween> canGetRewardTween;
private:
    void HidePreview();
    // Whether this chest has opened the shared tip, and whether it could be claimed at the last
    // load.
    bool isPreviewing = false, couldGet = false;
};
struct DailyAwardRewardSelectUI : GameSelectUIAT<DailyAwardRewardSelectItemUI, DailyAwardRewardSelectData> {};

/// The points of a task on their way to the day's.
struct DailyTaskTweenIcon : BaseTweenIcon {};

/// Today: its tasks, their points, and the chests that these open.
struct DailyTaskEventUI : TodoListViewSelectItemUI {
    void OnEnable() override;
    void OnDisable() override;
    void OnLoadData();
    void UpdateTask();
    void OnCompleteTaskEvent(const string& taskId);
    Ref<DailyAwardRewardSelectUI> dailyAwardRewardSelectUI;
    Ref<DailyTaskEventSelectUI> dailyTaskEventSelectUI;
    Ref<LocalizationLabel> currentDailyActivity;
    Ref<GeneralProgressBarUI> dailyActivityWay;
    Ref<Entity> toPostTrasform, fullTip, flying;
    // The template of the flying icon. Together with flying it names the pool, so taking and
    // parking must both pass the same pair.
    Ref<DailyTaskTweenIcon> dailyTaskTweenIcon;
private:
    void PlayCompleteTween(Vector3 from);
    void CountTo(int points);
    void ShowPoints(float points);
    // The number on the label, which lags behind the module while icons fly and the count runs.
    float shownPoints = 0;
};
