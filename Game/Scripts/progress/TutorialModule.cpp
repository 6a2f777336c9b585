/*
 * Leads the player through lessons step by step. The step reached is a number kept in
 * ObjectStateModule under the lesson's id, 0 before it begins. StartTutorial queues a lesson and
 * EnterTutorial shows it at once; both lead to ShowTutorial, which moves on, posts the new step,
 * sees to the clock and runs the waiting actions at the end. TriggerTutorial asks for the next
 * step when something happens. Lessons with rows in FishingTutorialCfg can also move by
 * ShowNextTutorial and its relatives, and help pages have marks of their own.
 */
#include "progress/TutorialModule.h"
#include "config/progress/TutorialCfg.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "progress/tutorial/TutorialPages.h"
#include "ui/UIExtensionModule.h"
#include "util/CheckActionList.h"

SUPPLY(TutorialModule);
DESCRIBE(TutorialValue, Object, tutorialId, index, triggerType);

// ---- how far the player is

int TutorialModule::GetTutorialIndex(const string& tutorialId) const { return ObjectStateModule->GetState(tutorialId); }
int TutorialModule::GetTutorialMaxIndex(const string& tutorialId) const {
    return TutorialCfg::Instance()->GetSubTutorialMaxIndex(tutorialId);
}
bool TutorialModule::CheckIsInTutorial(const string& tutorialId) const {
    return !IsFirstStartTutorial(tutorialId) && !CheckIsFinished(tutorialId);
}
bool TutorialModule::IsInTutorial(const string& tutorialId) const {
    if (!CheckIsInTutorial(tutorialId)) return false;
    Log("【教程】有教程正在进行 => {0}", tutorialId);
    return true;
}
bool TutorialModule::IsInTutorial() const {
    return TutorialResetCfg::Instance()->ConfigList().Any([&](auto& row) { return IsInTutorial(row->TutorialId); });
}
// Null when no row carries the number reached, so callers have to test it.
Ref<TutorialVO> TutorialModule::GetRunningTutorialByBaseId(const string& baseId) const {
    const int index = GetTutorialIndex(baseId);
    return TutorialCfg::Instance()->GetSubVOs(baseId).Find([&](auto& row) { return row->Index == index; });
}
Ref<TutorialVO> TutorialModule::GetTutorialVO(const string& id) const { return TutorialCfg::Instance()->GetData(id); }
Ref<TutorialResetVO> TutorialModule::GetTutorialResetVO(const string& id) const {
    return TutorialResetCfg::Instance()->GetData(id);
}
bool TutorialModule::CheckIsResetOnBroken(const string& id) const { return GetTutorialResetVO(id)->ResetOnBroken; }
bool TutorialModule::CheckNeedToShow(const string& id) const { return GetTutorialVO(id)->NotToNext; }
List<string> TutorialModule::GetSubTutorialIds(const string& baseId) const {
    return baseId.empty() ? List<string>()
                          : TutorialCfg::Instance()->GetSubVOs(baseId).Select([](auto& row) { return row->TutorialId; });
}
// Lists the lessons with an action waiting for their end, whatever their step. One that was shown
// without onFinished is missing here.
List<string> TutorialModule::GetRunningTutorials() const {
    List<string> ids;
    for (auto& [id, onFinished] : onTutorialFinishedMap) ids.Add(id);
    return ids;
}

// ---- one step after the other

void TutorialModule::Init() {
    for (auto& row : List(TutorialResetCfg::Instance()->ConfigList()))
        if (CheckIsNeedReset(row->TutorialId)) {
            ResetTutorial(row->TutorialId);
            ShowTutorial(row->TutorialId, true);
        }
}
static string WaitsMark(const string& tutorialId) { return "TutorialWaits_" + tutorialId; }    // for its turn in the queue
// The lesson waits in the queue with its step at 0 and a mark set. The mark goes when its turn
// comes, since from then on the step tells how far it is.
void TutorialModule::StartTutorial(const string& tutorialId) {
    if (const int index = GetTutorialIndex(tutorialId); index >= 1)
        return Log("StartTutorial 时教程已经开始，tutorialId => {0} currentIndex => {1}", tutorialId, index);
    ResetTutorial(tutorialId);
    ObjectStateModule->Mark(WaitsMark(tutorialId));
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [this, tutorialId](CheckActionEnd end) {
        ObjectStateModule->UnMark(WaitsMark(tutorialId));
        if (IsFirstStartTutorial(tutorialId)) ShowTutorial(tutorialId, true);    // asked for twice, it begins once
        // The queue goes on once the first step is shown; it does not wait for the whole lesson.
        end();
        TutorialEvent->PostEvent(TutorialEventName::TutorialChanged, tutorialId);
    }});
}
// A lesson still marked has not had its turn, so its step is 0 and StartTutorial queues it afresh.
void TutorialModule::ResumeWaiting() {
    for (auto& row : TutorialResetCfg::Instance()->ConfigList())
        if (ObjectStateModule->HasMark(WaitsMark(row->TutorialId))) StartTutorial(row->TutorialId);
}
// Unless IsFirstStartTutorial agrees, nothing is shown and onFinished is not called.
void TutorialModule::EnterTutorial(const string& tutorialId, const Action<>& onFinished) {
    if (IsFirstStartTutorial(tutorialId)) ShowTutorial(tutorialId, false, onFinished, true);
}
bool TutorialModule::GetIsFirstUnlock(const string& tutorialId, bool usePrefix) const {
    return ObjectStateModule->GetIsFirstUnlock(FirstUnlockPrefix + tutorialId, usePrefix);
}
void TutorialModule::StartTutorialIfFirstUnlock(const string& tutorialId, const Action<>& onEnd, bool callBackOnFinished) {
    ObjectStateModule->CheckFirstUnlockWithUnlockAction(
        FirstUnlockPrefix + tutorialId, {this, [this, tutorialId, onEnd, callBackOnFinished] {
        ShowTutorial(tutorialId, false, {this, [onEnd] { onEnd(); }}, callBackOnFinished);
    }});
}
// Moves the lesson on and deals with its end if that was reached. The reset flag sets nothing
// back, it lets a finished lesson past the first check; the setting back is done by ResetTutorial.
void TutorialModule::ShowTutorial(const string& tutorialId, bool reset, const Action<>& onFinished, bool callBackOnFinished) {
    Log("ShowTutorial =>{0}", tutorialId);
    if (CheckIsFinished(tutorialId) && !reset) return;
    ShowNextTutorialDirectly(tutorialId);
    CheckNeedPauseTime(tutorialId);
    // Stored before the check for the end, so a lesson of a single step still calls it. Adding
    // with += keeps the actions of earlier callers.
    if (onFinished) onTutorialFinishedMap[tutorialId] += onFinished;
    // The end may come in a later call that brings no onFinished, such as one from
    // TriggerTutorial. Through awaited, an action given at step 1 still runs when step 3 ends the
    // lesson.
    if (onFinished && callBackOnFinished) awaited.AddOnce(tutorialId);
    if (!CheckIsFinished(tutorialId)) return;
    if (callBackOnFinished || awaited.Contains(tutorialId)) OnTutorialShowFinished(tutorialId);
    OnTutorialFinishedPostEvent(tutorialId);
}
// The state has to change first, as both CheckUnlockBtn and the index in the event read it.
void TutorialModule::ShowNextTutorialDirectly(const string& tutorialId) {
    AddTutorialIdState(tutorialId);
    CheckUnlockBtn(tutorialId);
    auto value = New<TutorialValue>();
    value->tutorialId = tutorialId;
    value->index = GetTutorialIndex(tutorialId);
    Log("【教程】 {0} 进行至第 {1} 步 ", tutorialId, value->index);
    TutorialEvent->PostEvent(TutorialEventName::ShowTutorial, value);
}
void TutorialModule::AddTutorialIdState(const string& tutorialId) {
    const auto steps = TutorialCfg::Instance()->GetSubVOs(tutorialId);
    const int last = GetTutorialMaxIndex(tutorialId);
    // Step n is steps[n - 1]. Rows with IsStep are passed over, though not beyond the last step:
    // with last = 5, the state at 1 and IsStep on rows 2 and 3, the index goes 2, 3, 4 and stays
    // there. The test against Count keeps the subscript inside the list.
    int index = GetTutorialIndex(tutorialId) + 1;
    while (index < last && index <= steps.Count() && steps[index - 1]->IsStep) ++index;
    ObjectStateModule->ChangeState(tutorialId, index);
}
void TutorialModule::CheckUnlockBtn(const string& tutorialId) {
    if (auto row = GetRunningTutorialByBaseId(tutorialId))
        for (auto& button : row->UnlockButton) ObjectStateModule->SetUnlock(button, true);
}
void TutorialModule::OnTutorialShowFinished(const string& tutorialId) {
    const auto onFinished = onTutorialFinishedMap.Get(tutorialId);
    onTutorialFinishedMap.Remove(tutorialId);    // first: it may begin the next lesson
    awaited.Remove(tutorialId);
    onFinished();
}
void TutorialModule::OnTutorialFinishedPostEvent(const string& tutorialId) {
    TutorialEvent->PostEvent(TutorialEventName::TutorialChanged, tutorialId);
    UIExtensionModule->ReTackSc();
}
void TutorialModule::TriggerTutorial(const string& tutorialBaseId, const string& trigger) {
    const auto running = GetRunningTutorialByBaseId(tutorialBaseId);
    if (!running && CheckIsFinished(tutorialBaseId)) return;
    const auto steps = TutorialCfg::Instance()->GetSubVOs(tutorialBaseId);
    // With the second row running, IndexOf gives 1 and next is 2, the third row. If no step is
    // running, next is 0, the first row.
    const int next = running ? steps.IndexOf(running) + 1 : 0;
    if (next >= steps.Count()) return;
    // A step with an empty TriggerType accepts any trigger.
    if (steps[next]->TriggerType.empty() || steps[next]->TriggerType == trigger) ShowTutorial(tutorialBaseId);
}
// Walks through what is left instead of writing the last number, so buttons are unlocked and steps
// posted on the way. The waiting actions run next, and after them a pause held for the lesson
// ends.
void TutorialModule::SkipTutorial(const string& tutorialId) {
    while (!CheckIsFinished(tutorialId)) ShowNextTutorialDirectly(tutorialId);
    OnTutorialShowFinished(tutorialId);
    CheckNeedPauseTime(tutorialId);
    OnTutorialFinishedPostEvent(tutorialId);
}
void TutorialModule::ResetTutorial(const string& stateId) {
    ObjectStateModule->ChangeState(stateId, 0);
    LockButtons(stateId);
    TutorialEvent->PostEvent(TutorialEventName::OnResetTutorial, stateId);
}
void TutorialModule::OnPlayerLeft() {
    // Walks a copy, because SetOnScreen removes from onScreen during the loop. It also ends a
    // pause that this module began.
    for (auto& id : List(onScreen)) SetOnScreen(id, false);
    // Dropped without a call: the player these actions were meant for is gone.
    onTutorialFinishedMap.Clear();
    awaited.Clear();
}

// ---- the clock

void TutorialModule::SetOnScreen(const string& tutorialId, bool isSeen) {
    if (isSeen) onScreen.AddOnce(tutorialId);
    else onScreen.Remove(tutorialId);
    // Hiding a hint ends the pause even if the lesson is not finished.
    CheckNeedPauseTime(tutorialId, !isSeen);
}
// Stops the clock while an unfinished lesson with PauseTime has its hint on screen, and lets it
// run again when the hint goes or the lesson ends. The lesson must have a row in TutorialResetCfg.
void TutorialModule::CheckNeedPauseTime(const string& tutorialId, bool recover) {
    if (!GetTutorialResetVO(tutorialId)->PauseTime) return;
    if (recover || CheckIsFinished(tutorialId)) {
        // The flag is cleared in the same step, so time is resumed once, and a pause begun
        // elsewhere is left alone.
        if (std::exchange(hasPaused, false)) TimeModule->RecoverTime();
    } else if (onScreen.Contains(tutorialId) && TimeModule->IsGameRunning()) {
        // IsGameRunning has just said yes, so PauseTime will take effect; without that test the
        // flag could claim a pause that did not happen.
        hasPaused = true;
        TimeModule->PauseTime();
    }
}

// ---- lessons whose hints their own windows show

void TutorialModule::UnlockButtonsOf(const string& stateId, int stepIndex) {
    const auto row = FishingTutorialCfg::Instance()->FindEqualsIndexVO(stateId, stepIndex);
    if (!row || row->UnlockButton.IsEmpty()) return;
    Log("activeIndex: {0} 解锁按钮: {1}", stepIndex, Join(row->UnlockButton, ","));
    for (auto& button : row->UnlockButton) ObjectStateModule->SetUnlock(button, true);
}
void TutorialModule::ShowNextTutorial(const string& stateId, int activeIndex) {
    // A call for a step already past or not yet reached changes nothing, so a hint may report
    // twice.
    if (GetTutorialIndex(stateId) != activeIndex) return;
    ObjectStateModule->ChangeState(stateId, activeIndex + 1);
    UnlockButtonsOf(stateId, activeIndex + 1);
    // The mark belongs to the step left behind, not to the new one: leaving step 3 marks the id
    // followed by 3. CheckIsRunningDelayStep looks for it.
    ObjectStateModule->Mark(stateId + Text(activeIndex));
}
// Moves on from whatever step is reached and, unlike ShowNextTutorial, leaves no mark.
void TutorialModule::EnterNextTutorial(const string& stateId) {
    const int next = GetTutorialIndex(stateId) + 1;
    ObjectStateModule->ChangeState(stateId, next);
    UnlockButtonsOf(stateId, next);
}
// One call moves one step at most: with {2, 4} a state of 2 becomes 3, and 3 stays 3. Buttons and
// marks are left alone.
void TutorialModule::ShowNextTutorials(const string& stateId, const List<int>& activeIndexes) {
    if (const int index = GetTutorialIndex(stateId); activeIndexes.Contains(index))
        ObjectStateModule->ChangeState(stateId, index + 1);
}
bool TutorialModule::CheckIsRunningDelayStep(const string& stateId, int delayIndex) const {
    if (GetTutorialIndex(stateId) != delayIndex) return false;
    // The first delayed row without a mark decides. With delayed steps 2 and 5 and a mark for 2,
    // the answer is yes for 5. Once all are marked, 0 alone gets a yes.
    for (auto& row : FishingTutorialCfg::Instance()->ConfigList())
        if (row->DelayStep && !ObjectStateModule->HasMark(stateId + Text(row->StepIndex))) return row->StepIndex == delayIndex;
    return delayIndex == 0;
}
void TutorialModule::RunningDelayStep(const string& stateId, int delayIndex) {
    if (CheckIsRunningDelayStep(stateId, delayIndex)) EnterNextTutorial(stateId);
}
// Takes back what the steps gave. If the marks stayed, the delayed steps of a lesson begun again
// would count as done.
void TutorialModule::LockButtons(const string& stateId) {
    for (auto& row : FishingTutorialCfg::Instance()->FindEqualsStateIdVOs(stateId)) {
        for (auto& button : row->UnlockButton) ObjectStateModule->SetUnlock(button, false);
        if (row->DelayStep) ObjectStateModule->UnMark(stateId + Text(row->StepIndex));
    }
}

// ---- pages of help

bool TutorialModule::IsPageWindowUnlocked(const string& pageWindowId) const {
    return ObjectStateModule->HasMark(PageWindowPrefix + pageWindowId);
}
void TutorialModule::UnlockPageWindow(const string& pageWindowId) {
    if (!IsPageWindowUnlocked(pageWindowId)) ObjectStateModule->Mark(PageWindowPrefix + pageWindowId);
}

static void ShowPages(const string& pageId, const Action<>& onClose) {
    auto param = New<TutorialPageParam>();
    param->tutorialId = pageId;
    param->onClose = onClose;
    TutorialPageWindow::Instance()->Show(param);
}
void TutorialModule::OpenTutorialPageWindow(const string& pageWindowId, const Action<>& onClose, const Action<>& onShow) {
    ShowPages(pageWindowId, onClose);
    onShow();
}
void TutorialModule::OpenTutorialPageSummaryWindow(
    const List<string>& pageWindowIds, const Action<>& onClose, const Action<>& onShow) {
    // A single page opens directly and gets the same two actions as the summary would.
    if (pageWindowIds.Count() == 1)
        return OpenTutorialPageWindow(pageWindowIds[0], onClose, onShow);    // there is nothing to choose
    auto param = New<TutorialPageSummaryUIParam>();
    param->onClose = onClose;
    for (auto& id : pageWindowIds) {
        auto& value = param->tutorials.Add(New<TutorialPageValue>());
        value->tutorialId = id;
        value->description = TutorialPageCfg::Instance()->GetData(id)->Description;
    }
    TutorialPageSummaryWindow::Instance()->Show(param);
    onShow();
}
void TutorialModule::OpenWindowInTutorial(const string& tutorialId, const string& pageWindowId, const Action<>& onClickEvent) {
    Log("OpenWindowInTutorial => {0}", pageWindowId);
    // The lesson stays at its step while the page is open. Closing it runs onClickEvent first and
    // then moves the lesson on.
    ShowPages(pageWindowId, {this, [this, tutorialId, onClickEvent] {
        onClickEvent();
        ShowTutorial(tutorialId);
    }});
    TutorialEvent->PostEvent(TutorialEventName::OpenWindow, pageWindowId);
}
void TutorialModule::CheckPageWindowOnFirstUnlock(
    const string& pageWindowId, bool usePrefix, const Action<>& onFirstUnlock, const Action<>& onClose) {
    // The same mark that UnlockPageWindow sets and IsPageWindowUnlocked asks for.
    const string mark = PageWindowPrefix + pageWindowId;
    ObjectStateModule->CheckFirstUnlockWithUnlockAction(mark,
        {this,
            [pageWindowId, onFirstUnlock, onClose] {
        ShowPages(pageWindowId, onClose);
        onFirstUnlock();
    }},
        true, mark, {}, usePrefix);
}
