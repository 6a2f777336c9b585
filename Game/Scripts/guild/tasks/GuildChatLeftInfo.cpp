/*
 * Fills the panel beside the guild chat: the guild's name, two tabs for help and tasks, and
 * buttons to the guild's windows. The task list rebuilds itself when it is enabled or GuildModule
 * reports a change, and a tap on a task opens the task window at the same index.
 */
#include "guild/tasks/GuildChatLeftInfo.h"
#include "config/guild/GuildCfg.h"
#include "guild/GuildMainWindow.h"
#include "guild/GuildModule.h"
#include "guild/help/GuildItemHelpWindow.h"
#include "guild/tasks/GuildTaskWindow.h"
#include "online/TellSilence.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(GuildTaskSelectItemUI, PlaySelectItemUI, (rewardTip), OnClickShowTask);
DESCRIBE(GuildTaskSelectUI, BaseGameSelectUIAT, redPointTip, nullTip);
DESCRIBE(GuildChatLeftInfo, BaseObject, guildName, itemHelpListShow, taskListShow, ClickGuildInfo, ClickGuildTask, ClickGuildHelp,
    ClickHelpItemTga, ClickTaskTga);

void GuildTaskSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(GuildTaskItemEventCfg::Instance()->GetData(IData->guildTaskId)->Sketch);
    if (rewardTip) rewardTip->SetActive(GuildModule->IsCompleteGuildTask(IData->guildTaskId));
    // Tasks marked iscompleted keep their row and are only hidden, so the index that
    // OnClickShowTask passes on still counts them.
    entity->SetActive(!IData->iscompleted);
}
void GuildTaskSelectItemUI::OnClickShowTask() {
    // Read before the window opens, so nothing that Show sets off can change it.
    const int own = index;
    GuildTaskWindow::Instance()->Show();
    GuildTaskWindow::Instance()->ShowRuningTask(own);
}

void GuildTaskSelectUI::OnEnable() {
    GameSelectUIAT::OnEnable();
    GuildModule->OnGuildTaskChange += {this, &GuildTaskSelectUI::CheckRuningTask};
    CheckRuningTask();
}
void GuildTaskSelectUI::OnDisable() {
    // Pairs with the subscription in OnEnable; without it a disabled list would still be called on
    // each change.
    GuildModule->OnGuildTaskChange -= {this, &GuildTaskSelectUI::CheckRuningTask};
    GameSelectUIAT::OnDisable();
}
void GuildTaskSelectUI::CheckRuningTask() {
    const auto& tasks = GuildModule->GetOngoingGuildTasks();
    OpenEach(tasks, [](auto& task, auto& entry) {
        entry->guildTaskId = task.first;
        entry->iscompleted = task.second;
    });
    const auto open = GuildModule->GetUnpaidGuildTasks();
    // Judged by the unpaid tasks and not by the number of rows, since the list can hold rows that
    // are all hidden.
    nullTip->SetActive(open.IsEmpty());
    redPointTip->SetActive(open.Any([](auto& id) { return GuildModule->IsCompleteGuildTask(id); }));
}

void GuildChatLeftInfo::OnEnable() {
    BaseObject::OnEnable();
    ClickTaskTga();
    TellSilence(ShowName());
}
Task<> GuildChatLeftInfo::ShowName() {
    const auto guild = co_await GuildModule->GetLcGuildItemInfo(false);
    // The panel may be destroyed or switched off by the time the name arrives.
    if (guild && !IsDestroyed() && IsActiveAndEnabled()) guildName->ChangeText(guild->guildName);
}
void GuildChatLeftInfo::ClickGuildInfo() { GuildMainWindow::Instance()->Show(); }
void GuildChatLeftInfo::ClickGuildTask() { GuildTaskWindow::Instance()->Show(); }
void GuildChatLeftInfo::ClickGuildHelp() { GuildItemHelpWindow::Instance()->Show(); }
void GuildChatLeftInfo::ShowTab(bool isHelp) {
    for (auto& part : itemHelpListShow) part->SetActive(isHelp);
    for (auto& part : taskListShow) part->SetActive(!isHelp);
}
