/*
 * Shows the name and rewards of a collected task, sends the rewards flying and takes the tip away
 * again. The collect event reaches OnCompleteTaskEvent through the link, which queues an action;
 * when that runs, it builds the data and gives it to AddMessage, and OnShowMessage plays it. Two
 * clocks then run side by side: the queue is released after playStayTime, while RewardsFly follows
 * its own waits.
 */
#include "ui/messages/TaskCompleteTips.h"
#include "config/tasks/TaskEventCfg.h"
#include "flow/BehaviorActionModule.h"
#include "tasks/TaskModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/CheckActionList.h"

DESCRIBE(TaskCompleteTips, BaseMessage, interval, playStayTime, playGetItemTime, taskName, itemCountContainerUI, showChild);
DESCRIBE(UIMes_TaskCompleteTips, VokComponent);

static const MessageLinkEntry completed(&UIMes_TaskCompleteTips::AsLink);

void UIMes_TaskCompleteTips::OnAddEvent() {
    TaskModule->TaskEvent->AddListener(TaskEventName::CollectTaskEventReward, &UIMes_TaskCompleteTips::OnCollected);
}
void UIMes_TaskCompleteTips::OnRemoveEvent() {
    TaskModule->TaskEvent->RemoveListener(TaskEventName::CollectTaskEventReward, &UIMes_TaskCompleteTips::OnCollected);
}
void UIMes_TaskCompleteTips::OnCollected(string id) { Instance()->OnCompleteTaskEvent(id); }

/// One after the other, and nothing else of the queue meanwhile.
void TaskCompleteTips::OnCompleteTaskEvent(const string& id) {
    auto row = TaskEventCfg::Instance()->GetData(id);
    // Hidden tasks and tasks without rewards queue nothing and leave the fields below as they
    // were.
    if (row->HideTask || row->RewardItemList.IsEmpty()) return;
    taskEventId = id;
    lastPlayStartTime = Frame::time;
    // The action passes its end callback on in the data instead of calling it, so the queue stays
    // held until OnShowMessage has it called.
    CheckActionList::AddAction(CheckActionKey::TaskList, {Weak(this), [this, row](CheckActionEnd end) {
        auto data = New<TaskCompleteTipsData>();
        data->taskName = row->GetSketch();
        data->itemCounts = row->RewardItemList;
        data->onPlayEnd = end;
        AddMessage(data);
    }});
}
void TaskCompleteTips::OnShowMessage(Ref<TaskCompleteTipsData> data) {
    if (data->onPlayEnd)
        BehaviorActionModule::Instance()->WaitDelay(
            playStayTime, data->onPlayEnd);    // first: others wait for it, whatever becomes of the tip
    message = data;
    if (auto notices = TopMiddleMessage::This()) notices->LeaveRoom(true);
    TopMiddleMessage::KeepOffEdge(showChild->TweenTarget(), lowered);
    taskName->ChangeText(data->taskName);
    itemCountContainerUI.SetDatas(data->itemCounts);
    // RewardsFly shrinks these places to 0, so a place that is used again needs its full size
    // back.
    for (auto& reward : itemCountContainerUI.Objects()) reward->entity->localScale = Vector3(1);
    showChild->TweenTarget()->SetActive(true);
    // The handler of an earlier tip would switch this one off when the tween finishes.
    showChild->RemoveAllOnFinished();
    showChild->PlayForward(true);
    // An earlier RewardsFly still waiting would read the new message and send its rewards off too
    // soon.
    StopAllRoutines();
    StartRoutine(RewardsFly());
}
Routine TaskCompleteTips::RewardsFly() {
    static constexpr float Step = 0.2f;
    co_await Seconds(playGetItemTime + Step);
    for (int i = 0; i < itemCountContainerUI.Count(); ++i) {
        auto place = itemCountContainerUI.Objects()[i]->entity;
        auto& reward = message->itemCounts[i];
        TipsModule->ShowGetItemTips(reward->ItemId, reward->Count, place->Position(), Vector3(0), false);
        place->localScale = Vector3(0);    // its room stays: else the name would move below what flies
    }
    // Example with the default times and three rewards: 1 + 0.2, then 0.2 * 2, so the tip starts
    // to leave after 1.6 seconds. The max keeps the wait at 0 for an empty list.
    co_await Seconds(Step * float(std::max(itemCountContainerUI.Count() - 1, 0)));
    showChild->SetOnFinished({Weak(this), [this] {
        showChild->TweenTarget()->SetActive(false);
        if (auto notices = TopMiddleMessage::This()) notices->LeaveRoom(false);
    }});
    showChild->PlayReverse();
}
