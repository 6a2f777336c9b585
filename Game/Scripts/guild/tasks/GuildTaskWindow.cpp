/*
 * Shows the tasks that are free and those the player has taken, with the details of the chosen one
 * beside them. Open and each OnGuildTaskChange lead to UpdateTaskItem, which refills both lists
 * and ends in ShowTab. That selects the first entry, and SelectGuildTask then stores its id in
 * tsakItemID, which the buttons act on. The buttons themselves only ask GuildModule.
 */
#include "guild/tasks/GuildTaskWindow.h"
#include "config/guild/GuildCfg.h"
#include "config/items/ItemCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildDeed.h"
#include "guild/GuildModule.h"
#include "guild/season/RankingList_GuildMembers.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialPages.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointModule.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/RewardSelectUI.h"

DESCRIBE(GuildTaskItem, PlaySelectItemUI, selectBtn, bg, selectColor, defaultColor, rewardPoints, copmletedTip, getedRewardMask);
DESCRIBE(GuildTasktemSelectUI, BaseScrollSelectUIAT, thisTransform, content);
DESCRIBE(GuildTaskUI, BaseObject, canClaimTask, ongoingTask, taskInfo, taskProcess, taskCount, taskIcon, content, claimTaskBtn,
    removeTaskBtn, receiveGuildTaskRewardBtn, jumpToTaskBtn, rewardItemsSelectUI, detail, noneFree, noneOngoing,
    taskListTagSelect, taskListPanel, ClickCanClaimTaskTag, ClickOngoingTaskTag, OpenGuildMemberRank);

// ---- a task

void GuildTaskItem::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& id = IData->taskID;
    SetData(IData->taskTitle, IData->guildTaskItemVO->GetGuildTaskIcon());
    rewardPoints->ChangeText(IData->guildTaskItemVO->Integral);
    // An entry in the free list has no done mark, whatever the module says of its id.
    copmletedTip->SetActive(!IData->isCanClaim && GuildModule->IsCompleteGuildTask(id));
    getedRewardMask->SetActive(GuildModule->IsCompletRewardGuildTask(id));
}
void GuildTaskItem::OnChangeSelectState(bool isSelected) {
    PlaySelectItemUIAT::OnChangeSelectState(isSelected);
    bg->color = isSelected ? selectColor : defaultColor;
}

// ---- the lists

void GuildTaskUI::OnStart() {
    BaseObject::OnStart();
    // These handlers are not taken off again, so they are added at the start and not in OnEnable,
    // which runs each time the panel is switched on.
    claimTaskBtn->onClick += {this, &GuildTaskUI::ClickClaimTaskBtn};
    removeTaskBtn->onClick += {this, &GuildTaskUI::ClickRemoveTaskBtn};
    receiveGuildTaskRewardBtn->onClick += {this, &GuildTaskUI::ReceiveGuildTaskReward};
    jumpToTaskBtn->onClick += {this, &GuildTaskUI::ClickJumpToTaskBtn};
}
void GuildTaskUI::OnEnable() {
    BaseObject::OnEnable();
    GuildModule->OnGuildTaskChange += {this, &GuildTaskUI::UpdateTaskItem};
}
void GuildTaskUI::OnDisable() {
    GuildModule->OnGuildTaskChange -= {this, &GuildTaskUI::UpdateTaskItem};
    BaseObject::OnDisable();
}
void GuildTaskUI::Open() {
    // Set before UpdateTaskItem, which already selects an entry; later the details of that first
    // choice would stay unfilled. Plain assignment keeps one handler however often the window is
    // opened.
    for (auto& list : {canClaimTask, ongoingTask}) list->OnChangedIndex = {Weak(this), &GuildTaskUI::SelectGuildTask};
    RedPointModule::Instance()->SetRedPointActive(RedPath::Guild_TaskRefresh, false);
    // Comes before the lists are read, so whatever it changes in them is shown at once.
    GuildModule->CheckGuildTaskInit();
    UpdateTaskItem();
    ObjectStateModule->SetOnFirstUnlock(
        UnlockId::GuildTask, true, {nullptr, [] { TutorialModule->OpenTutorialPageWindow(TutorialPageId::GuildTask); }});
}
void GuildTaskUI::UpdateTaskItem() {
    const auto fill = [](bool isCanClaim) {
        // The flag is captured by value because fill has returned by the time the list calls this.
        return [isCanClaim](const string& id, const Ref<GuildTaskItemData>& entry) {
            entry->isCanClaim = isCanClaim;
            entry->taskID = id;
            entry->guildTaskItemVO = GuildTaskItemEventCfg::Instance()->GetData(id);
            entry->taskTitle = entry->guildTaskItemVO->Sketch;
        };
    };
    const auto ongoing = GuildModule->GetUnpaidGuildTasks();
    const auto& free = GuildModule->GetCanAcceptGuildTasks();
    canClaimTask->OpenEach(free, fill(true));
    ongoingTask->OpenEach(ongoing, fill(false));
    noneFree->SetActive(free.IsEmpty());
    noneOngoing->SetActive(ongoing.IsEmpty());
    // The first number is the ongoing tasks less the unpaid ones: with 5 and 2 it is 3.
    taskCount->ChangeText(Format(Localized("每周可领取任务次数：{0}/{1}"),
        GuildModule->GetOngoingGuildTasks().Count() - ongoing.Count(), ::GuildModule::WeeklyGuildTasksCount));
    // Stays on the tab that was open, but the choice goes back to its first entry.
    ShowTab(taskPanelIndex);
}
void GuildTaskUI::ShowTab(int tab) {
    taskPanelIndex = tab;
    for (int i = 0; i < taskListPanel.Count(); ++i) {
        taskListTagSelect[i]->SetActive(i == tab);
        taskListPanel[i]->SetActive(i == tab);
    }
    const auto list = tab == 0 ? canClaimTask : ongoingTask;
    // An empty list selects nothing, so tsakItemID keeps its former value while the details are
    // hidden.
    detail->SetActive(list->Count() > 0);
    if (list->Count() > 0) list->SetSelectIndex(0);
}
void GuildTaskUI::OpenGuildMemberRank() { RankingList_GuildMembers::Instance()->Show(); }

// ---- the chosen one

void GuildTaskUI::SelectGuildTask(Ref<GuildTaskItem> item) {
    if (!item) return;
    const auto task = item->GetIData();
    tsakItemID = task->taskID;
    const auto& row = *task->guildTaskItemVO;
    // isDone also asks for isOwn, so the collect button cannot show for a task that the player has
    // not taken.
    const bool isOwn = GuildModule->SelectTaskItemIsSelfAccept(tsakItemID), canTake = GuildModule->IsCanAcceptGuildTask(),
               isDone = isOwn && GuildModule->IsCompleteGuildTask(tsakItemID);
    // A foreign task offers at most the claim button. An own one offers removal, and the jump
    // where there is one, until it is done; after that only the reward is left.
    claimTaskBtn->entity->SetActive(!isOwn && canTake);
    removeTaskBtn->entity->SetActive(isOwn && !isDone);
    jumpToTaskBtn->entity->SetActive(isOwn && !isDone && GuildModule->IsCanJump(tsakItemID));
    receiveGuildTaskRewardBtn->entity->SetActive(isDone);

    taskInfo->ChangeText(row.Description);
    taskIcon->sprite = row.GetGuildTaskIcon();
    auto& wanted = *row.TaskEventValue->EventCompletionParameter;
    const bool isWeekFull = GuildModule->GetOngoingGuildTasks().Count() >= ::GuildModule::WeeklyGuildTasksCount;
    // The order matters: an own task shows its progress even in a full week. For the others, a
    // full week is named before the unfinished task, since finishing that one would not help until
    // next week.
    taskProcess->ChangeText(
        isOwn        ? Format(Localized("进度：{0}/{1}"), wanted.GetCheckValueString(), wanted.GetCheckValueMaxString())
        : canTake    ? string()
        : isWeekFull ? Localized("这一周的都接走了，下周再来。", "UI_Guild_TasksNone")
                     : Localized("必须先完成之前领取的任务"));
    // Guild points are not in the row's item list, so they are put in front as an item of their
    // own.
    List<Ref<ItemCount>> rewards{ItemCount::Of(ItemId::GuildIntegral, row.Integral)};
    rewards.AddRange(row.RewardItemList);
    rewardItemsSelectUI->Show(rewards);
}

void GuildTaskUI::ClickClaimTaskBtn() {
    // Asked again at the tap, as things may have changed since the button was drawn.
    if (GuildModule->IsCanAcceptGuildTask()) GuildModule->AcceptGuildTask(tsakItemID);
    else TopMiddleMessage::Show("必须先完成之前领取的任务");
}
void GuildTaskUI::ClickRemoveTaskBtn() {
    AlertWindow::Show({.content = "移除任务会重置进度，是否移除？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [id = tsakItemID] { GuildModule->EndReceiveGuildTask(id); }}});
}
void GuildTaskUI::ReceiveGuildTaskReward() { GuildDeed(GuildModule->ReceiveGuildTaskReward(tsakItemID)); }
void GuildTaskUI::ClickJumpToTaskBtn() {
    // Closing comes first; the other way round it would also close a window that the jump opens.
    Visitor::Window->CloseAll(true);
    GuildModule->JumpTo(tsakItemID);
}

// Goes through the tab's own handler, so the tab is remembered and later refills stay on it.
void GuildTaskWindow::ShowRuningTask(int) { Control()->ClickOngoingTaskTag(); }
