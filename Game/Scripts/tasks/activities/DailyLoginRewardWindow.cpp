/*
 * Shows a calendar of days, the tasks of the chosen day and the rewards for points. shownDay ties
 * the lists together: picking a leaf changes it and reloads the tasks alone, while Refresh
 * rebuilds everything from DailyLoginActivityModule. Claims run through
 * ActivityModule->WhileItLasts and change the module, not the lists. The control listens for the
 * module's collect events and redraws from there.
 */
#include "tasks/activities/DailyLoginRewardWindow.h"
#include "config/items/ItemCfg.h"
#include "config/tasks/ActivityCfg.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/ActivityModule.h"
#include "tasks/DailyLoginActivityModule.h"
#include "tasks/activities/ActivityWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/messages/TaskCompleteTips.h"
#include "ui/widgets/RewardSelectUI.h"
#include "units/MessageModule.h"

DESCRIBE(DailyLoginRewardDateSelectItemUI, PlaySelectItemUI, isDone, isOpen, lockedPanel, redPoint);
DESCRIBE(DailyLoginRewardDateSelectUI, BaseGameSelectUIAT);
DESCRIBE(DailyLoginRewardTaskSelectItemUI, PlaySelectItemUI, rewardList, countLabel, jumpToBtn, completeBtn, collectedTip,
    ClickJump, ClickComplete);
DESCRIBE(DailyLoginRewardTaskSelectUI, BaseGameSelectUIAT);
DESCRIBE(DailyLoginRewardTotalRewardSelectItemUI, DailyAwardRewardSelectItemUI);
DESCRIBE(DailyLoginRewardTotalRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(DailyLoginRewardUIControl, BaseObject, dailyLoginRewardDateSelectUI, dailyLoginRewardTaskSelectUI,
    dailyLoginRewardTotalRewardSelectUI, activityPointLabel, pointProgressBar);

// ---- a leaf

void DailyLoginRewardDateSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const int day = IData->dayIndex;
    // Completion is asked only for a day that has started. Exactly one of the three marks below is
    // therefore active: locked when not started, open when started with tasks left, done when all
    // are completed.
    const bool isStarted = DailyLoginActivityModule->GetDayTaskIsStarted(day),
               isOver = isStarted && DailyLoginActivityModule->GetIsCompletedAllTasksInDay(day);
    SetData(NameOfDay(day));
    lockedPanel->SetActive(!isStarted);
    isOpen->SetActive(isStarted && !isOver);
    isDone->SetActive(isOver);
    redPoint->SetRedPointPath(RedPath::Activity_DailyLogin_Task + Text(day));
}

// ---- a task

void DailyLoginRewardTaskSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = DailyLoginTaskEventCfg::Instance()->GetData(IData->taskId);
    const auto state = DailyLoginActivityModule->GetTaskEventState(IData->taskId);
    // The live counter is read only while the task is running. For a target of 5 with 2 done, that
    // shows 2/5; before the start it shows 0/5, and once complete or collected 5/5, whatever the
    // counter says by then.
    const int whole = row->TaskEventValue->GetCheckMaxValue(), done = state == TaskEventState::None ? 0
                                                                      : state == TaskEventState::Running
                                                                          ? row->TaskEventValue->GetCheckValue()
                                                                          : whole;
    SetData(row->GetSketch());
    // The points come first, then the items. They are gathered in a new list, so the row's own
    // RewardItemList is not added to.
    List<Ref<ItemCount>> rewards{ItemCount::Of(ItemId::ActivityPoints, row->Activity)};
    rewards.AddRange(row->RewardItemList);
    rewardList->Show(rewards);
    countLabel->ChangeText(Format("{0}/{1}", done, whole));
    // At most one of these three is active, as each wants a different state. A task in state None
    // shows none of them, and a running one shows the jump button only if its target can be jumped
    // to.
    jumpToBtn->SetActive(state == TaskEventState::Running && row->TaskEventValue->IsCanJump());
    completeBtn->SetActive(state == TaskEventState::Complete);
    collectedTip->SetActive(state == TaskEventState::CollectEnd);
}
void DailyLoginRewardTaskSelectItemUI::ClickJump() {
    // Fetched before the windows close, so the jump at the end no longer needs this entry's data.
    const auto task = DailyLoginTaskEventCfg::Instance()->GetData(IData->taskId)->TaskEventValue;
    // The calendar may stand in its own window or as a page of the activities, so whichever of the
    // two is open gets closed.
    if (auto window = DailyLoginRewardWindow::Instance(); window->IsOpen()) window->Close();
    if (auto window = ActivityWindow::Instance(); window->IsOpen()) window->Close();
    task->JumpToTarget();
}
void DailyLoginRewardTaskSelectItemUI::ClickComplete() {
    // The id is copied at the click. If the entry is given another task before the callback runs,
    // the claim is still for the one that was touched.
    ActivityModule->WhileItLasts(ActivityId::DailyLogin, {Weak(this), [this, id = IData->taskId] { Complete(id); }});
}
void DailyLoginRewardTaskSelectItemUI::Complete(const string& id) {
    // Checked again because the state may have changed since the click: a second quick touch finds
    // the task collected and stops here.
    if (DailyLoginActivityModule->GetTaskEventState(id) != TaskEventState::Complete) return;
    DailyLoginActivityModule->CompleteDailyLoginTaskEvent(id);
    // Success is read back from the module, so the message and the sound come only after a claim
    // that went through.
    if (!DailyLoginActivityModule->IsCollect(id)) return;    // there was no room
    auto tip = New<TaskCompleteTipsData>();
    tip->taskName = Localized("每日登录奖励");
    // The message names the items alone; the activity points that the entry also lists are not
    // part of it.
    tip->itemCounts = DailyLoginTaskEventCfg::Instance()->GetData(id)->RewardItemList;
    MessageModule->ShowTopGetItemMessage(tip);
    AudioModule->PlayEffect(AudioKey::DailyLogin_ClickComplete);
}

// ---- a reward for points

AwardRewardState DailyLoginRewardTotalRewardSelectItemUI::State() const {
    return DailyLoginActivityModule->GetAwardRewardState(IData->submitOrderRewardId);
}
void DailyLoginRewardTotalRewardSelectItemUI::Collect() {
    // The callback carries only the reward's id, so what is claimed does not depend on what the
    // entry holds later.
    ActivityModule->WhileItLasts(ActivityId::DailyLogin,
        {this, [id = IData->submitOrderRewardId] { DailyLoginActivityModule->CollectActivityReward(id); }});
}

// ---- the calendar

void DailyLoginRewardUIControl::OnEnable() {
    BaseObject::OnEnable();
    const auto& center = DailyLoginActivityModule->TaskEvent;
    // Collecting a task or a points reward ends in a full Refresh, which is why the claim methods
    // above do not redraw anything.
    for (auto& name : {TaskEventName::CollectTaskEventReward, DailyLoginActivityEventName::CollectAwardReward})
        Listen(center, name, {this, [this](const string&) { Refresh(); }});
    // Has to be set before Refresh, since ShowDays selects this day and ShowTasks lists its tasks.
    shownDay = FirstOpenDay();
    dailyLoginRewardDateSelectUI->OnChangedIndex = {Weak(this), [this](Ref<DailyLoginRewardDateSelectItemUI> leaf) {
        // Refresh selects shownDay itself. Comparing the days keeps that from playing the sound
        // and loading the tasks a second time.
        if (!leaf || !leaf->GetIData() || leaf->GetIData()->dayIndex == shownDay) return;
        shownDay = leaf->GetIData()->dayIndex;
        AudioModule->PlayEffect(AudioKey::DailyLogin_ClickDay);
        ShowTasks();
    }};
    Refresh();
}
// Walks the days from 1 and stops at the first that has not started. With days 1 to 4 started and
// a reward waiting on day 3 it gives 3; with nothing waiting it gives 4; with no day started it
// stays at 1.
int DailyLoginRewardUIControl::FirstOpenDay() const {
    int last = 1;
    for (int day = 1;
        day <= DailyLoginTaskEventCfg::Instance()->GetTotalDays() && DailyLoginActivityModule->GetDayTaskIsStarted(day); ++day) {
        if (DailyLoginActivityModule->HasCanGetRewardInDay(day)) return day;
        last = day;
    }
    return last;
}
void DailyLoginRewardUIControl::Refresh() {
    ShowDays();
    ShowTasks();
    activityPointLabel->ChangeText(DailyLoginActivityModule->GetActivityPoint());
    pointProgressBar->Fill(DailyLoginActivityModule->GetRewardsFillAmount());
    dailyLoginRewardTotalRewardSelectUI->OpenEach(
        DailyLoginTaskEventRewardCfg::Instance()->ConfigList(), [](auto& row, auto& entry) {
        entry->submitOrderRewardId = row->RewardId;
        // The entry type is shared with other reward lists, so needSubmitOrderCount holds the
        // points needed here.
        entry->needSubmitOrderCount = row->Activity;
        entry->itemCounts = row->Reward;
        // Every row needs at least one reward, as the first one lends its icon.
        entry->picture = row->Reward[0]->GetIcon();
    });
}
void DailyLoginRewardUIControl::ShowDays() {
    List<Ref<DailyLoginRewardDateSelectData>> days;
    for (int day = 1; day <= DailyLoginTaskEventCfg::Instance()->GetTotalDays(); ++day) {
        auto leaf = days.Add(New<DailyLoginRewardDateSelectData>());
        leaf->dayIndex = day;
        // A day that has not started ignores touches: the leaf's CheckOnClick passes them on only
        // when it is interactable.
        leaf->interactable = DailyLoginActivityModule->GetDayTaskIsStarted(day);
    }
    dailyLoginRewardDateSelectUI->Open(days);
    // Days count from 1 and the list from 0, so day 3 is selected at index 2.
    dailyLoginRewardDateSelectUI->SetSelectIndex(shownDay - 1);
}
void DailyLoginRewardUIControl::ShowTasks() {
    dailyLoginRewardTaskSelectUI->OpenEach(
        DailyLoginActivityModule->GetAllTasksInDay(shownDay), [](auto& row, auto& entry) { entry->taskId = row->TaskEventId; });
}
