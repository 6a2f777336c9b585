/*
 * Shows the tasks of the week or the season, and lets their rewards be taken singly or all at
 * once. The chosen tab sets inSeasonView, GetShownTasks picks and sorts the ids, and each entry
 * looks up its row and state again from its id. Task events rebuild the list, while the countdown
 * only renews the remaining time. Both ways of taking rewards leave the follow-up to
 * BattlePassModule once the tasks are completed.
 */
#include "tasks/pass/BattlePassTaskView.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "progress/TimeModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tasks/BattlePassModule.h"
#include "tasks/BattlePassTaskModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/SecondTap.h"

DESCRIBE(BattlePassTaskSelectItemUI, PlaySelectItemUI, taskEventValueLabel, expLabel, progress, jumpButton, completeButton,
    isCollectShow, ClickJump, ClickComplete);
DESCRIBE(BattlePassTaskSelectUI, BaseGameSelectUIAT);
DESCRIBE(BattlePassTaskView, BaseObject, taskTabs, taskList, remainLabel, completeAllBtn, OnClickCompleteAllTasks);

static TaskEventState StateOf(const string& taskId) { return ModuleControl::BattlePassTaskModule->GetTaskEventState(taskId); }

void BattlePassTaskSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = BattlePassTaskCfg::RowOf(IData->taskId);
    const auto state = StateOf(IData->taskId);
    // The counter is read for a running task only; in other states the full amount stands in. A
    // running task at 3 of 5 shows 3/5 and a bar of 0.6, a collected one 5/5.
    const int whole = row->TaskEventValue->GetCheckMaxValue(),
              done = state == TaskEventState::Running ? row->TaskEventValue->GetCheckValue() : whole;
    SetData(row->GetSketch(), row->GetIcon());
    taskEventValueLabel->ChangeText(Format("{0}/{1}", done, whole));
    // A target of 0 counts as full, which also avoids dividing by zero.
    progress->Fill(whole > 0 ? float(done) / float(whole) : 1);
    expLabel->ChangeText(Format("+{0}", row->Exp));
    jumpButton->SetActive(state == TaskEventState::Running && row->TaskEventValue->IsCanJump());
    completeButton->SetActive(state == TaskEventState::Complete && !row->Repeating);
    isCollectShow->SetActive(state == TaskEventState::CollectEnd);
}
void BattlePassTaskSelectItemUI::ClickJump() {
    if (SecondTap::Is()) return;
    const auto task = BattlePassTaskCfg::RowOf(IData->taskId)->TaskEventValue;
    BattlePassWindow::Instance()->Close();
    task->JumpToTarget();
}
void BattlePassTaskSelectItemUI::ClickComplete() {
    SecondTap::Expect();
    // The callback captures nothing of this entry, so it does not matter if the list has been
    // rebuilt by the time it runs.
    BattlePassTaskModule->CompleteBattlePassTaskEvent(IData->taskId, {nullptr, [] {
        ModuleControl::BattlePassModule->PostCollectBattleTaskReward();
        ModuleControl::AudioModule->PlayEffect(AudioKey::BattlePass_Reward);
    }});
}

void BattlePassTaskView::OnEnable() {
    BaseObject::OnEnable();
    for (auto& name : {TaskEventName::CollectTaskEventReward, TaskEventName::StartTaskEvent})    // taken, or begun anew
        Listen(BattlePassTaskModule->TaskEvent, name, {this, [this](const string&) { ShowTasks(); }});
    Listen(TimeModule->TimeEvent, TimeEventName::OrderTimeCountdown, {this, &BattlePassTaskView::RefreshTimes});
    // The handler has to be in place before the first tab is selected: the first list and time are
    // drawn by OnChangeTab, not here.
    taskTabs->OnChangedIndex = {Weak(this), &BattlePassTaskView::OnChangeTab};
    taskTabs->Open(Action<int>());
    taskTabs->SetSelectIndex(0);
}
void BattlePassTaskView::OnChangeTab(Ref<BattlePassTabItemUI> tab) {
    if (!tab) return;
    if (std::exchange(inSeasonView, tab->index == 1) != inSeasonView) AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    ShowTasks();
    RefreshTimes();
}

/// Of a group only the first that is open, and all that are over. What can be taken stands first, what has been taken last.
List<string> BattlePassTaskView::GetShownTasks() const {
    const auto& rows = inSeasonView ? BattlePassTaskModule->GetSeasonTasks() : BattlePassTaskModule->GetWeeklyTasks();
    List<string> shown, groups;
    for (auto& row : rows) {
        if (BattlePassTaskModule->IsOutOfReach(row->TaskEventId)) continue;
        const auto state = StateOf(row->TaskEventId);
        const bool isOpen = state == TaskEventState::Running || state == TaskEventState::Complete;
        // The order of the tests matters, because AddOnce claims the group. With A collected, B
        // running and C running in one group, A passes without claiming it, B claims it and is
        // shown, and C is held back. Tasks without a group are not limited.
        if (row->UIShowGroupId.empty() || state == TaskEventState::CollectEnd || (isOpen && groups.AddOnce(row->UIShowGroupId)))
            shown.Add(row->TaskEventId);
    }
    const auto rank = [](const string& id) {
        return StateOf(id) == TaskEventState::Complete ? 0 : StateOf(id) == TaskEventState::CollectEnd ? 2 : 1;
    };
    shown.SortBy(rank);
    return shown;
}
void BattlePassTaskView::ShowTasks() {
    const auto tasks = GetShownTasks();
    taskList->OpenEach(tasks, [](auto& id, auto& entry) { entry->taskId = id; });
    completeAllBtn->SetActive(tasks.Any([](auto& id) { return StateOf(id) == TaskEventState::Complete; }));
}
void BattlePassTaskView::RefreshTimes() {
    // The countdown can fire again while an answer is awaited; the flag keeps it to one request at
    // a time.
    if (!std::exchange(isAsking, true)) RefreshRemainTime();
}
Task<> BattlePassTaskView::RefreshRemainTime() {
    const string week = co_await BattlePassModule->GetWeekRemainTimeDesc();
    // The tab is read after the wait, so a switch made meanwhile, whose own request was turned
    // away by the flag, still gets the right text.
    isAsking = false;
    // In seconds, 31,622,400. A season with 400 days left therefore reads as lasting for good, one
    // with 300 days shows its time.
    constexpr long long Year = 366 * 24 * 3600;
    const string text = !inSeasonView                      ? Format(Localized("还剩{0}"), week)
                        : BattlePassModule->IsSeasonOver() ? Localized("这一季已经结束了")
                        : BattlePassModule->GetPassSeaonRemainTime() > Year
                            ? Localized("一直都在")
                            : Format(Localized("还剩{0}"), BattlePassModule->GetSeasonRemainTimeDesc());
    // The label is touched only when the text differs from the last one shown.
    if (std::exchange(shownTime, text) != text) remainLabel->ChangeText(text);
}
void BattlePassTaskView::OnClickCompleteAllTasks() {
    // States are read afresh at the click, and only from the shown tasks, so one held back by its
    // group is not sent.
    const auto done = GetShownTasks().Where([](auto& id) { return StateOf(id) == TaskEventState::Complete; });
    if (done.IsEmpty()) return TopMiddleMessage::Show("暂无奖励可领取！");
    BattlePassTaskModule->CompleteBattlePassTaskEvents(done, {nullptr, [] {
        ModuleControl::BattlePassModule->PostCollectBattleTaskReward();
        ModuleControl::AudioModule->PlayEffect(AudioKey::BattlePass_Reward);
        if (ModuleControl::BattlePassModule->CheckLevelIsMax()) TopMiddleMessage::Show("已满级");
    }});
}
