#pragma once
#include "tweens/VokPlayTween.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/widgets/ItemCountUI.h"
#include "views/hud/BuildingHideUI.h"

struct LocalizationLabel;
struct PointDownOutArea;
struct RedPointItem;
struct TaskEventInfoUI;

struct TaskEventTipsSelectData : SelectItemData {
    string taskEventId;
};
/// A task of the list in the town.
struct TaskEventTipsSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void RefreshCompleteTip();
    void ShowProgress();
    const string& TaskId() { return GetIData<TaskEventTipsSelectData>()->taskEventId; }
    Color completeColor{0, 1, 0}, runingColor{1, 1, 1};
    Ref<Sprite> defaultSprite;
    Ref<Image> bg;
    Ref<Entity> clickTips;             // a finger
    Ref<RedPointItem> redPointItem;    // not looked at yet
    Ref<Entity> completeTip;           // its reward waits
    List<Ref<VokTweener>> tweeners;    // how it comes in
    Ref<LocalizationLabel> titleLabel;
    Ref<Entity> progress;    // how far it is, until its reward waits
    Ref<Image> progressBar;
    Ref<LocalizationLabel> progressLabel;
};
struct TaskEventTipsSelectUI : GameSelectUIAT<TaskEventTipsSelectItemUI, TaskEventTipsSelectData> {};

/// The tasks that run, those with a waiting reward first.
struct TaskEventListUI : BuildingHideUI {
    static Ref<TaskEventListUI> Instance();
    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;
    void UpdateTaskList();
    List<string> ShownTasks();
    void PointAt(const string& taskId);    // a finger; at no other
    bool IsPointing() const { return !pointedAt.empty(); }
    void OnSelect(Ref<TaskEventTipsSelectItemUI> item);
    void OnClickHide();
    void OnChangeRestState() { UpdateIsActive(); }
    Ref<TaskEventTipsSelectUI> taskEventTipsSelectUI;
    Ref<::TaskEventInfoUI> taskEventInfoUI;
    Ref<VokPlayTween> hideTween;
    Ref<Entity> hideContent, arrow;
private:
    void OnTask(const string&) { UpdateTaskList(); }
    void OnHidden();
    void Unfold();
    string pointedAt;        // the task
    string shownTo;          // the player
    bool isToHide = true;    // what the next press of the button does
};

/// What a task wants, how far it is, what it brings.
struct TaskEventInfoUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    void ShowData(const string& taskId, Vector3 itemPosition);
    void ShowProgress();
    bool PointAtButton(const string& taskId);    // a finger. False: it isn't open, or has none for that task
    void OnClickJump();
    void OnClickComplete();
    void CloseInfo();
    Ref<LocalizationLabel> descLabel, titleLabel, taskEventValueLabel;
    Ref<RectTransform> updateLayout;
    Ref<Image> taskIcon;
    Ref<Entity> jumpButton, completeButton, hand;
    Ref<PointDownOutArea> pointDownAndNotBlockRaycast;
    ItemCountContainerUI itemCountContainerUI;
    Ref<Entity> arrow;
    string taskEventId;
    bool isShownTheWay = false;    // a finger has led here
};
