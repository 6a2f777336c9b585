/*
 * Lists the running tasks as entries and shows one of them at a time on a card with its rewards,
 * progress and buttons. ShownTasks picks and sorts the ids, UpdateTaskList opens an entry for
 * each, and a tap on an entry goes through OnSelect to ShowData on the card. Entries and card keep
 * only the task's id and read the task table and TaskModule afresh whenever they refresh, also on
 * a timer of one second. The list's pointedAt and the card's isShownTheWay carry the guidance
 * along, so that a jump from the card knows whether the player was led there.
 */
#include "views/hud/TaskEventListUI.h"
#include "config/tasks/TaskEventCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "resources/Markup.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioModule.h"
#include "tasks/NextStep.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/TownConditions.h"
#include "ui/Controls.h"
#include "ui/RedPointItem.h"
#include "ui/widgets/PointDownOutArea.h"

DESCRIBE(TaskEventTipsSelectItemUI, PlaySelectItemUI, completeColor, runingColor, (defaultSprite), (bg), (clickTips),
    (redPointItem), (completeTip), (tweeners), (titleLabel), (progress), (progressBar), (progressLabel), ShowProgress);
DESCRIBE(TaskEventTipsSelectUI, BaseGameSelectUIAT);
DESCRIBE(
    TaskEventListUI, BuildingHideUI, taskEventTipsSelectUI, taskEventInfoUI, (hideTween), (hideContent), (arrow), OnClickHide);
DESCRIBE(TaskEventInfoUI, BaseActiveEffectUI, descLabel, titleLabel, taskEventValueLabel, updateLayout, taskIcon, jumpButton,
    completeButton, hand, pointDownAndNotBlockRaycast, itemCountContainerUI, (arrow), OnClickJump, OnClickComplete, ShowProgress);

constexpr const char* SubmitOrder = "SubmitOrder";    // what there always is to do
constexpr float DelayOfEach = 0.2f;                   // seconds between two entries that come in
// Serves both as the path of the red point and as the mark that the task has been looked at. With
// another prefix, tasks already looked at would count as new again.
static string RedPath(const string& taskId) { return "TaskEventCheck/" + taskId; }

// ---- an entry

void TaskEventTipsSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const string id = TaskId();
    if (redPointItem) {
        redPointItem->SetRedPointPath(RedPath(id));
        // The point is lit until OnClick has set the mark for this task.
        if (!ObjectStateModule->HasMark(RedPath(id))) redPointItem->SetIsShowRedPoint(true);
    }
    // An id without a row, such as one the table no longer has, gets no further than its red
    // point.
    if (!TaskEventCfg::Instance()->HasData(id)) return;
    auto row = TaskEventCfg::Instance()->GetData(id);
    auto icon = row->GetIcon();
    // Picture and text exclude each other: without an icon the task's short text takes its place.
    if (imageUI) imageUI->entity->SetActive(bool(icon));
    if (textUI) textUI->entity->SetActive(!icon);
    if (icon) SetData(icon);
    else SetData(row->GetSketch());
    if (titleLabel) titleLabel->ChangeText(row->GetSketch());
    if (clickTips) clickTips->SetActive(false);
    // Entries come in one after the other: the one with index 3 waits 0.6 seconds. The reset lets
    // the movement play again when an entry is loaded anew.
    for (auto& tweener : tweeners) {
        tweener->SetDelay(float(index) * DelayOfEach);
        tweener->ResetToBeginning();
        tweener->PlayForward();
    }
    RefreshCompleteTip();
    // Loading again must not start a second timer beside the one that runs.
    if (progress && !IsInvoking("ShowProgress")) Invoke("ShowProgress", 1, 1);
}
// The tip for a finished task and the red point are never switched on together. ShowProgress uses
// progress without a check of its own, so whoever calls it has to make sure there is one, as here
// and before the timer starts.
void TaskEventTipsSelectItemUI::RefreshCompleteTip() {
    const bool isComplete = TaskModule->IsCanCompleteTaskEvent(TaskId());
    if (completeTip) completeTip->SetActive(isComplete);
    if (redPointItem) redPointItem->entity->SetActive(!isComplete);
    if (progress) ShowProgress();
}
void TaskEventTipsSelectItemUI::ShowProgress() {
    auto row = TaskEventCfg::Instance()->GetData(TaskId());
    // Tasks that are always there have no progress to show, and finished ones have the tip
    // instead.
    progress->SetActive(!row->PermanentUI && !TaskModule->IsCanCompleteTaskEvent(TaskId()));
    if (!progress->IsActive()) return;
    const int value = row->TaskEventValue->GetCheckValue(), whole = row->TaskEventValue->GetCheckMaxValue();
    // 3 of 4 fills the bar to 0.75. A task whose maximum is 0 leaves it empty instead of dividing
    // by zero.
    if (progressBar) progressBar->Fill(whole > 0 ? float(value) / float(whole) : 0);
    if (progressLabel) progressLabel->ChangeText(Format("{0}/{1}", value, whole));
}
void TaskEventTipsSelectItemUI::OnClick() {
    PlaySelectItemUI::OnClick();
    const string path = RedPath(TaskId());
    // Only the first tap sets the mark and puts the point out.
    if (!ObjectStateModule->HasMark(path)) {
        ObjectStateModule->Mark(path);
        if (redPointItem) redPointItem->SetIsShowRedPoint(false);
    }
    if (clickTips) clickTips->SetActive(false);
}

// ---- the list

static PerGame<Weak<TaskEventListUI>> instance;
// Gives null before a list has started in this game and after it is gone, as only a weak reference
// is kept.
Ref<TaskEventListUI> TaskEventListUI::Instance() { return instance.Get().Lock(); }

void TaskEventListUI::OnStart() {
    BuildingHideUI::OnStart();
    instance = Weak(this);
    if (hideTween) hideTween->Stop(true);    // tweeners begin by themselves
    // These stay from start to destruction, so they also reach a list that is switched off.
    // OnDestroy has to name the same events and the same methods.
    for (auto name : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::StartTaskEvent, TaskEventName::CollectTaskEventReward})
        TaskModule->TaskEvent->AddListener(name, {this, &TaskEventListUI::OnTask});
    Visitor::Localization()->AddListener(EventName::CHANGED, {this, &TaskEventListUI::UpdateTaskList});
}
void TaskEventListUI::OnDestroy() {
    BuildingHideUI::OnDestroy();
    for (auto name : {TaskEventName::MarkCompleteTaskEvent, TaskEventName::StartTaskEvent, TaskEventName::CollectTaskEventReward})
        TaskModule->TaskEvent->RemoveListener(name, {this, &TaskEventListUI::OnTask});
    Visitor::Localization()->RemoveListener(EventName::CHANGED, {this, &TaskEventListUI::UpdateTaskList});
}
void TaskEventListUI::OnEnable() {
    BuildingHideUI::OnEnable();
    Listen(EveningPartyModule->EveningPartyEvent, EveningPartyEventName::OnChangeRestState,
        {this, &TaskEventListUI::OnChangeRestState});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::SetLevel,
        {this, &TaskEventListUI::UpdateTaskList});    // the last card's words
    // The exchange notes the new player at once, so the list unfolds once for each change of
    // player and stays folded when the same one comes back to it.
    if (const string player = NetModule->SystemId(); std::exchange(shownTo, player) != player) Unfold();
    BehaviorActionModule::Instance()->NextFrame({Weak(this), &TaskEventListUI::UpdateTaskList});
}

/// What he shall build isn't there yet: the task waits for it.
static bool IsComing(const Ref<TaskEventVO>& task) {
    // Stays null for tasks that have no value or ask for something other than building, and those
    // never count as coming.
    const auto wish =
        task->TaskEventValue ? As<EventCompletionParameter_Build>(task->TaskEventValue->EventCompletionParameter) : nullptr;
    return wish && BuildingObjectSceneInfoCfg::Instance()->GetData(wish->BuildId)->IsComing();
}
List<string> TaskEventListUI::ShownTasks() {
    auto table = TaskEventCfg::Instance();
    auto running = TaskModule->GetRuningTaskEventList();
    // The first running task that wants to be alone pushes out all others. It is shown even if the
    // filter below would have dropped it.
    const int only = running.FindIndex([&](auto& id) { return table->GetData(id)->HideOtherTaskEvent; });
    auto shown = only >= 0 ? List<string>{running[only]} : running.Where([&](auto& id) {
        return !table->GetData(id)->HideTask && !table->GetData(id)->IsEntertainment && !IsComing(table->GetData(id));
    });
    // The list is never empty: with nothing else to show, the standing order task fills it.
    if (shown.IsEmpty()) shown.Add(SubmitOrder);
    // Rewards first, then what completes by itself, then what the player can be led to
    auto rank = [&](const string& id) {
        auto row = table->GetData(id);
        // The lowest number comes first. A reward to collect gives at least -4 and so beats a task
        // that completes by itself and can be jumped to, with -3; one that can only be jumped to
        // has -1.
        return -4 * TaskModule->IsCanCompleteTaskEvent(id) - 2 * row->CompleteByAuto - row->TaskEventValue->IsCanJump();
    };
    return shown.SortBy(rank);
}
void TaskEventListUI::UpdateTaskList() {
    if (!IsInited()) return;
    const auto tasks = ShownTasks();
    taskEventTipsSelectUI->OnSelect = {this, &TaskEventListUI::OnSelect};
    taskEventTipsSelectUI->OpenEach(tasks, [](auto& id, auto& entry) { entry->taskEventId = id; });
    if (arrow) arrow->SetActive(!tasks.IsEmpty());
}
// Moves the guiding hand to a task, or takes it away if the id is empty. If the open card can show
// the hand at its own button, the entry in the list goes without.
void TaskEventListUI::PointAt(const string& taskId) {
    const string before = std::exchange(pointedAt, taskId);
    if (before.empty() && taskId.empty()) return;
    const auto cards = taskEventTipsSelectUI->GetListAT();
    const bool isRead = taskEventInfoUI->PointAtButton(taskId);
    for (auto& card : cards)
        if (card->clickTips) card->clickTips->SetActive(!isRead && card->TaskId() == taskId);
    const int place = cards.FindIndex([&](auto& card) { return card->TaskId() == taskId; });
    // Scrolls only when the task is a new one, so that repeated calls don't pull the list back
    // from where the player has moved it.
    if (before == taskId || place < 0) return;
    // 1 is the top of the list and 0 its end: the second of five entries gives 1 - 1/4 = 0.75. The
    // max keeps a single entry from dividing by zero.
    if (auto list = taskEventTipsSelectUI->entity->FindComponentAbove<ScrollView>())
        list->VerticalPosition(1 - float(place) / float(std::max(1, cards.Count() - 1)));
    else pointedAt.clear();    // all of it has faded: it can be scrolled when it is back
}
void TaskEventListUI::OnSelect(Ref<TaskEventTipsSelectItemUI> item) {
    // With a card open, a tap on any entry just closes it; the next tap opens another.
    if (taskEventInfoUI->IsOpen()) return taskEventInfoUI->CloseInfo();
    // Has to be settled before PointAt clears pointedAt below.
    taskEventInfoUI->isShownTheWay = item->TaskId() == pointedAt;
    if (taskEventInfoUI->isShownTheWay) NextStep::HasFollowed();
    PointAt("");
    taskEventInfoUI->ShowData(item->TaskId(), item->entity->Position());
}
void TaskEventListUI::OnClickHide() {
    AudioModule->PlayEffect(AudioKey::Left_Flip);
    // isToHide tells what the next press will do, so it is true while the list is unfolded. The
    // exchange acts on the old value and flips it for the next press.
    if (std::exchange(isToHide, !isToHide)) {
        hideTween->SetOnFinished({this, &TaskEventListUI::OnHidden});
        hideTween->PlayForward();
    } else {
        // Without this, the end of the way back could still call OnHidden and switch the content
        // off.
        hideTween->RemoveAllOnFinished();
        hideContent->SetActive(true);
        hideTween->PlayReverse();
    }
}
/// Whoever comes next on this device has not folded it away.
void TaskEventListUI::Unfold() {
    // True already means unfolded, and then nothing moves. Otherwise the list opens at once,
    // without playing the tween.
    if (std::exchange(isToHide, true)) return;
    hideTween->RemoveAllOnFinished();
    hideTween->SetupToBeginning();
    hideContent->SetActive(true);
}
void TaskEventListUI::OnHidden() {
    hideTween->RemoveAllOnFinished();
    hideContent->SetActive(false);
}

// ---- one task

void TaskEventInfoUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Invoke("ShowProgress", 1, 1);
}
void TaskEventInfoUI::ShowData(const string& taskId, Vector3 itemPosition) {
    taskEventId = taskId;
    if (arrow) {
        // Only the height follows the tapped entry. The local height read afterwards picks one of
        // three places for the card: 100 gives -130, -200 gives -210, and -500 gives -330.
        arrow->Position({arrow->Position().x, itemPosition.y, itemPosition.z});
        const float height = arrow->localPosition.y;
        updateLayout->entity->localPosition.y = height > 30 ? -130 : height < -430 ? -330 : -210;
    }
    // Has to come before ShowProgress below, which does nothing while the card is closed.
    Open();
    auto row = TaskEventCfg::Instance()->GetData(taskId);
    descLabel->ChangeText(row->GetDescription());
    titleLabel->ChangeText(row->GetSketch());
    taskIcon->sprite = row->GetIcon();

    ShowProgress();
    pointDownAndNotBlockRaycast->onPointDownAction = {this, &TaskEventInfoUI::CloseInfo};
    pointDownAndNotBlockRaycast->SetActive(true);
    itemCountContainerUI.SetDatas(row->RewardItemList);
    // Comes last, when the texts and rewards that decide the size are in.
    LayoutTool::Rebuild(updateLayout->entity);
}
/// It may go on, and end, while the card is open.
void TaskEventInfoUI::ShowProgress() {
    if (!IsOpen()) return;
    auto row = TaskEventCfg::Instance()->GetData(taskEventId);
    const int value = row->TaskEventValue->GetCheckValue(), whole = row->TaskEventValue->GetCheckMaxValue();
    taskEventValueLabel->ChangeText(row->PermanentUI ? string() : Format("{0}/{1}", value, whole));
    // 3 of 5 is red, 5 of 5 green. The buttons below don't go by these numbers but by what
    // TaskModule says.
    taskEventValueLabel->ChangeColor(value >= whole ? *PaletteColor("green") : *PaletteColor("red"));
    const bool isComplete = TaskModule->IsCanCompleteTaskEvent(taskEventId);
    jumpButton->SetActive(!isComplete && row->TaskEventValue->IsCanJump());
    completeButton->SetActive(isComplete);
}
bool TaskEventInfoUI::PointAtButton(const string& taskId) {
    const bool isPointing = IsOpen() && taskId == taskEventId && (jumpButton->IsActive() || completeButton->IsActive());
    hand->SetActive(isPointing);
    // Once the hand has been here it stays noted, even when it is taken away, until OnSelect
    // decides anew for the next card.
    isShownTheWay |= isPointing;
    return isPointing;
}
// The area that catches taps beside the card is switched on in ShowData and off only here, so the
// card should be closed through this method and not by Close alone.
void TaskEventInfoUI::CloseInfo() {
    pointDownAndNotBlockRaycast->SetActive(false);
    Close();
}
void TaskEventInfoUI::OnClickJump() {
    auto step = NextStep::Of(taskEventId);                       // to what he can do for it, be it only to get the flour
    if (!step && isShownTheWay) step = NextStep::Meanwhile();    // while it takes its time
    // If there is no step to go, the task's own target is the fallback. Either way the card closes
    // afterwards.
    if (!step.Go()) {
        NextStep::HasLed(taskEventId);
        TaskEventCfg::Instance()->GetData(taskEventId)->TaskEventValue->JumpToTarget();
    }
    CloseInfo();
}
void TaskEventInfoUI::OnClickComplete() {
    AudioModule->PlayEffect(AudioKey::Effect_Bubblingpopmarkfull);
    TaskModule->CollectTaskEventReward(taskEventId);
    CloseInfo();
}
