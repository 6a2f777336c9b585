/*
 * Fills one row of a guild task list with the task's text, its two rewards and its progress. The
 * task's state comes from GuildModule by id, and at most one of three things shows: the way to the
 * task, the collect button, or the mark that it is paid.
 */
#include "guild/tasks/GuildMainTaskSelectUI.h"
#include "config/guild/GuildCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildDeed.h"
#include "guild/GuildModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(GuildMainTaskSelectItemUI, PlaySelectItemUI, addIntegral, addStoreCoin, taskProcess, jumpToTaskBtn, cpRewardBtn,
    getedRewardTip, JumpToTask, ReceiveGuildTaskReward);
DESCRIBE(GuildMainTaskSelectUI, BaseGameSelectUIAT);

void GuildMainTaskSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& id = IData->taskID;
    const auto& row = *IData->guildTaskItemVO;
    SetData(row.Sketch, row.GetGuildTaskIcon());
    addIntegral->ChangeText(row.Integral);
    // Only the first reward has a label here, and a task without rewards shows 0.
    addStoreCoin->ChangeText(row.RewardItemList.IsEmpty() ? 0 : row.RewardItemList[0]->Count);
    auto& wanted = *row.TaskEventValue->EventCompletionParameter;
    taskProcess->ChangeText(Format(Localized("进度：{0}/{1}"), wanted.GetCheckValueString(), wanted.GetCheckValueMaxString()));
    const bool isDone = GuildModule->IsCompleteGuildTask(id), isPaid = GuildModule->IsCompletRewardGuildTask(id);
    jumpToTaskBtn->SetActive(!isDone && !isPaid && GuildModule->IsCanJump(id));
    cpRewardBtn->SetActive(isDone && !isPaid);
    getedRewardTip->SetActive(isPaid);
}
void GuildMainTaskSelectItemUI::JumpToTask() {
    // A copy, not a reference as in OnLoadData: the id is still needed after the windows have been
    // closed.
    const string id = IData->taskID;
    Visitor::Window->CloseAll(true);
    GuildModule->JumpTo(id);
}
void GuildMainTaskSelectItemUI::ReceiveGuildTaskReward() { GuildDeed(GuildModule->ReceiveGuildTaskReward(IData->taskID)); }
