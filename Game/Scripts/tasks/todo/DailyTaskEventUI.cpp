/*
 * Shows the day's tasks, their points and the chests, and turns taps into calls on
 * DailyActivityModule, which holds the real progress. A claimed task comes back as the
 * CollectTaskEventReward event: the page sends an icon flying from the task's entry, sorts the
 * list anew, and counts the number up once the icon lands. OnLoadData rebuilds the whole page and
 * ends each count, so what the animation showed is replaced by the module's total. Entries hold
 * ids and config values and ask the module for their state whenever they load.
 */
#include "tasks/todo/DailyTaskEventUI.h"
#include "config/tasks/DailyTaskEventCfg.h"
#include "graphics/Sprite.h"
#include "progress/ObjectStateModule.h"
#include "sound/AudioModule.h"
#include "tasks/DailyActivityModule.h"
#include "resources/Resources.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointModule.h"
#include "ui/messages/PropDowningTip.h"
#include "ui/widgets/GeneralProgressBarUI.h"
#include "ui/widgets/SecondTap.h"
#include "util/Glide.h"
#include "util/InstanceContainer.h"

DESCRIBE(DailyTaskEventSelectItemUI, PlaySelectItemUI, completeButton, jumpButton, isCollectShow, buttons, tweenPosStartTransform,
    taskEventValueLabel, dailyActivityLabel, progress, ClickJump, ClickComplete);
DESCRIBE(DailyTaskEventSelectUI, BaseGameSelectUIAT);
DESCRIBE(DailyAwardRewardSelectItemUI, PlaySelectItemUI, bgColor, canGetRewardColor, notGetRewardColor, needSubmitOrderCountLabel,
    getCollectEnd, canGetRewardTween);
DESCRIBE(DailyAwardRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(DailyTaskTweenIcon, BaseTweenIcon);
DESCRIBE(DailyTaskEventUI, TodoListViewSelectItemUI, dailyAwardRewardSelectUI, dailyTaskEventSelectUI, currentDailyActivity,
    dailyActivityWay, toPostTrasform, fullTip, flying, dailyTaskTweenIcon, OnLoadData);

// ---- a task

void DailyTaskEventSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& id = IData->dailyTaskEventId;
    const auto row = DailyTaskEventCfg::Instance()->GetData(id);
    const auto state = DailyActivityModule->GetTaskEventState(id);
    // Only a running task shows its counter. A complete or collected one shows the full number,
    // such as 5/5, whatever the counter says by now.
    const int whole = row->TaskEventValue->GetCheckMaxValue(),
              done = state == TaskEventState::Running ? row->TaskEventValue->GetCheckValue() : whole;
    SetData(row->GetDescription(), row->GetIcon());
    taskEventValueLabel->ChangeText(Format("{0}/{1}", done, whole));
    // 3 of 4 fills 0.75. A task that needs nothing counts as full, which also avoids dividing by
    // zero.
    progress->fill = whole > 0 ? float(done) / float(whole) : 1;
    dailyActivityLabel->ChangeText("+" + Text(row->DailyActivity));
    jumpButton->SetActive(state == TaskEventState::Running && row->TaskEventValue->IsCanJump());
    completeButton->SetActive(state == TaskEventState::Complete);
    isCollectShow->SetActive(state == TaskEventState::CollectEnd);
    // Once the day's points have reached MaxDailyAward, this group stays on only for tasks already
    // collected.
    buttons->SetActive(
        state == TaskEventState::CollectEnd || DailyActivityModule->GetDailyAward() < ::DailyActivityModule::MaxDailyAward);
}
void DailyTaskEventSelectItemUI::ClickJump() {
    // ClickComplete arms SecondTap, and a claim sorts the list anew, so a quick second tap could
    // land on another entry's jump button.
    if (SecondTap::Is()) return;
    // Fetched before the window closes, since IData belongs to an entry of that window.
    const auto task = DailyTaskEventCfg::Instance()->GetData(IData->dailyTaskEventId)->TaskEventValue;
    TodoListWindow::CloseForJump();
    task->JumpToTarget();
}
void DailyTaskEventSelectItemUI::ClickComplete() {
    // A copy, because the claim can lead to UpdateTask, which fills the entries with other ids
    // while this call is still running.
    const string id = IData->dailyTaskEventId;
    // The state is asked again at the tap, so a task that is already collected isn't claimed
    // twice.
    if (DailyActivityModule->GetTaskEventState(id) != TaskEventState::Complete) return;
    SecondTap::Expect();
    AudioModule->PlayEffect(AudioKey::TodoList_ClaimTheReward);
    DailyActivityModule->CompleteDailyTaskEvent(id);
}
Vector3 DailyTaskEventSelectItemUI::TweenPos() const { return tweenPosStartTransform->Position(); }
Ref<DailyTaskEventSelectItemUI> DailyTaskEventSelectUI::GetLinkItemByTaskId(const string& taskId) const {
    // Entries without data are skipped. The result is null if no entry shows the task, and
    // OnCompleteTaskEvent relies on that.
    return GetListAT().Find([&](auto& item) { return item->GetIData() && item->GetIData()->dailyTaskEventId == taskId; });
}

// ---- a chest

AwardRewardState DailyAwardRewardSelectItemUI::State() const {
    return DailyActivityModule->GetAwardRewardState(IData->submitOrderRewardId);
}
void DailyAwardRewardSelectItemUI::Collect() { DailyActivityModule->CollectAwardReward(IData->submitOrderRewardId); }
void DailyAwardRewardSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    // The id is ignored: each chest reloads when one is collected, and those whose state is
    // unchanged leave their tween alone.
    Listen(DailyActivityModule->TaskEvent, DailyActivityEventName::CollectAwardReward,
        {this, [this](const string&) { OnLoadData(); }});
}
void DailyAwardRewardSelectItemUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    // Forgotten on closing, so a chest that is still waiting plays its sound and tween again at
    // the next opening.
    couldGet = false;
    HidePreview();    // its window has closed under the finger
}
void DailyAwardRewardSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto state = State();
    const bool canGet = state == AwardRewardState::CanGet;
    needSubmitOrderCountLabel->ChangeText(IData->needSubmitOrderCount);
    SetData(IData->picture);
    bgColor->color = canGet ? canGetRewardColor : notGetRewardColor;
    getCollectEnd->SetActive(state == AwardRewardState::CollectEnd);
    // Only a change goes on from here. From false to true starts the sound and the tween, from
    // true to false stops and rewinds it, and a reload with the same answer returns, so the tween
    // isn't restarted.
    if (std::exchange(couldGet, canGet) == canGet) return;
    if (!canGet) {
        canGetRewardTween->Stop();
        canGetRewardTween->SetupToBeginning();
        return;
    }
    AudioModule->PlayEffect(AudioKey::TodoList_UnlockReward);
    canGetRewardTween->PlayForward();
}
void DailyAwardRewardSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // Asks the module rather than couldGet, which is only as fresh as the last load.
    if (State() == AwardRewardState::CanGet) Collect();
}
void DailyAwardRewardSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointerDownHandle(event);
    const auto tip = PropDowningTip::Instance();
    // A chest that can be claimed shows no preview, as the same press is about to open it.
    if (!tip || couldGet) return;
    tip->ShowPropsTip(IData->itemCounts, entity->Position());
    isPreviewing = true;
}
void DailyAwardRewardSelectItemUI::OnPointerUpHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointerUpHandle(event);
    HidePreview();
}
void DailyAwardRewardSelectItemUI::HidePreview() {
    // The tip is shared, so it is closed only if this chest opened it. Clearing the flag in the
    // same step makes a second call do nothing, as when the finger lifts and the page then closes.
    if (!std::exchange(isPreviewing, false)) return;
    if (auto tip = PropDowningTip::Instance()) tip->CloseTip();
}

// ---- the page

void DailyTaskEventUI::OnEnable() {
    TodoListViewSelectItemUI::OnEnable();
    Listen(DailyActivityModule->TaskEvent, TaskEventName::CollectTaskEventReward, {this, &DailyTaskEventUI::OnCompleteTaskEvent});
    Listen(DailyActivityModule->TaskEvent, TaskEventName::StartTaskEvent, {this, [this](const string&) {    // a new day has begun
        // Many tasks may start at once. The first event sets a reload 0.1 seconds ahead and the
        // others find it waiting, so twenty starts within that time cost one rebuild. The text
        // must match the method's name.
        if (!IsInvoking("OnLoadData")) Invoke("OnLoadData", 0.1f);
    }});
    OnLoadData();
}
void DailyTaskEventUI::OnDisable() {
    // A count cut short loses nothing: the points are in the module, and the next OnEnable reads
    // them from there.
    Glide::KillAll(this);
    TodoListViewSelectItemUI::OnDisable();
}
void DailyTaskEventUI::ShowPoints(float points) {
    // Kept with its fraction, so that a new count can go on from exactly here. The label and the
    // bar get whole points: 37.8 shows as 37.
    shownPoints = points;
    currentDailyActivity->ChangeText(int(points));
    dailyActivityWay->BuildBar(
        DailyTaskEventRewardCfg::Instance()->ConfigList().Select([](auto& chest) { return chest->DailyActivity; }), int(points));
}
void DailyTaskEventUI::OnLoadData() {
    // A count still running would write its older numbers over the total set below.
    Glide::KillAll(this);
    ShowPoints(float(DailyActivityModule->GetDailyAward()));
    const auto chests = DailyTaskEventRewardCfg::Instance()->ConfigList();
    dailyAwardRewardSelectUI->OpenEach(chests, [&](auto& row, auto& chest) {
        // Whole-number division spreads three pictures over the chests. With five of them, places
        // 0 to 4 give 0, 0, 1, 1, 2 and so Chest_1, 1, 2, 2, 3. With no chests this never runs, so
        // it can't divide by zero.
        chest->picture = Load<Sprite>(
            Format("Icon/Fishing/Chest_{0}", 1 + chests.IndexOf(row) * 3 / chests.Count()));    // the last ones are the finest
        chest->submitOrderRewardId = row->RewardId;
        chest->needSubmitOrderCount = row->DailyActivity;
        chest->itemCounts = row->Reward;
    });
    const bool isFull = DailyActivityModule->GetDailyAward() >= ::DailyActivityModule::MaxDailyAward;
    fullTip->SetActive(isFull);
    // With the day full the tasks bring no more points, so the red point goes out.
    if (isFull) RedPointModule::Instance()->ClearRedPointActive(RedPath::TodoList_DailyEvent);
    UpdateTask();
}
void DailyTaskEventUI::UpdateTask() {
    std::vector<std::pair<TaskEventState, string>> tasks;
    for (auto& row : DailyTaskEventCfg::Instance()->ConfigList())
        if ((row->UnlockId.empty() || ObjectStateModule->IsUnlock(row->UnlockId)) &&
            !DailyActivityModule->IsOutOfReach(row->TaskEventId))
            tasks.emplace_back(DailyActivityModule->GetTaskEventState(row->TaskEventId), row->TaskEventId);
    // Sorts by state alone, in the order of the enum's values. Being stable, it keeps tasks of
    // equal state in the order of the config.
    std::ranges::stable_sort(tasks, {}, &std::pair<TaskEventState, string>::first);
    dailyTaskEventSelectUI->OpenEach(tasks, [](auto& task, auto& entry) { entry->dailyTaskEventId = task.second; });
}

/// Its points fly up, then the day's number follows.
void DailyTaskEventUI::OnCompleteTaskEvent(const string& taskId) {
    const auto item = dailyTaskEventSelectUI->GetLinkItemByTaskId(taskId);
    // Without an entry there is no place to fly from, so the page is rebuilt at once, with the new
    // total.
    if (!item) return OnLoadData();
    // The position must be read before UpdateTask, which may give this entry another task or
    // place. The number isn't touched yet: it waits for the icon.
    PlayCompleteTween(item->TweenPos());
    UpdateTask();
}
void DailyTaskEventUI::PlayCompleteTween(Vector3 from) {
    auto& pool = InstancePool::Of(dailyTaskTweenIcon->entity, flying);
    const auto icon = pool.Take<DailyTaskTweenIcon>(0);
    // The total as it stands at the start of the flight, so each icon counts up to its own. If two
    // claims leave 30 and then 50, the first landing counts towards 30 and the second towards 50.
    const int points = DailyActivityModule->GetDailyAward();
    icon->Fly(from, toPostTrasform->Position(), BaseTweenIcon::SomewhereBelow(), {Weak(this), [this, icon, points] {
        // The icon goes back to the pool even if the page was hidden during the flight. Only the
        // counting needs a visible page.
        InstancePool::Of(dailyTaskTweenIcon->entity, flying).Park(icon->entity);
        if (IsActiveAndEnabled()) CountTo(points);
    }});
}
void DailyTaskEventUI::CountTo(int points) {
    Glide::KillAll(this);
    // Begins at the number on display, not at the last goal: a count from 20 to 30 that is stopped
    // at 26 goes on from 26. After half a second OnLoadData sets the real total and refreshes the
    // chests.
    Glide::Start(this, shownPoints, float(points), 0.5f, {Weak(this), &DailyTaskEventUI::ShowPoints},
        {Weak(this), &DailyTaskEventUI::OnLoadData});
}
