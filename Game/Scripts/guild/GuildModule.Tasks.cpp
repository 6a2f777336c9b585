#include "account/service/NetDataModule.h"
#include "config/guild/GuildCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "guild/GuildTaskDiskData.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TreasureRewardWindow.h"
#include "social/mail/EmailModule.h"
#include "tasks/TaskModule.h"
#include "ui/RedPointModule.h"
#include "util/ListEx.h"

DESCRIBE(GuildTaskDiskData, BaseTaskDiskData, canAcceptGuildTasks, ongoingGuildTasks);

// ---- the record

void GuildTaskDiskData::AcceptGuildTask(const string& taskId) {
    canAcceptGuildTasks.Remove(taskId);
    ongoingGuildTasks[taskId] = false;
    SetDirty();
}
void GuildTaskDiskData::EndReceiveGuildTask(const string& taskId) {
    ongoingGuildTasks.Remove(taskId);
    canAcceptGuildTasks.AddOnce(taskId);
    SetDirty();
}
void GuildTaskDiskData::ResetTask(const List<string>& taskIds) {
    ongoingGuildTasks.Clear();
    canAcceptGuildTasks = taskIds;
    SetDirty();
}
void GuildTaskDiskData::SetTaskReward(const string& taskId) {
    auto* isPaid = ongoingGuildTasks.Find(taskId);
    if (!isPaid) return;
    *isPaid = true;
    SetDirty();
}

// ---- the tasks

const List<string>& GuildModule::GetCanAcceptGuildTasks() const { return GuildTaskDiskData()->canAcceptGuildTasks; }
const Dictionary<string, bool>& GuildModule::GetOngoingGuildTasks() const { return GuildTaskDiskData()->ongoingGuildTasks; }
bool GuildModule::IsCompletRewardGuildTask(const string& taskId) const { return GuildTaskDiskData()->IsCompletRewardGuildTask(taskId); }
List<string> GuildModule::GetUnpaidGuildTasks() const {
    return GetOngoingGuildTasks().Keys().Where([this](auto& id) { return !IsCompletRewardGuildTask(id); });
}
bool GuildModule::IsCanAcceptGuildTask() const {
    return GetOngoingGuildTasks().Count() < WeeklyGuildTasksCount && GetUnpaidGuildTasks().Count() < defaultCanAcceptGuildTasksCount;
}
void GuildModule::TellTaskChange() {
    OnGuildTaskChange();
    PostInfoChangEven();
}

void GuildModule::AcceptGuildTask(const string& taskId) {
    if (!GetCanAcceptGuildTasks().Contains(taskId)) return;
    GuildTaskDiskData()->AcceptGuildTask(taskId);
    StartTaskEvent(taskId, true, true);
    TellTaskChange();
}
void GuildModule::EndReceiveGuildTask(const string& taskId) {
    const auto* isPaid = GetOngoingGuildTasks().Find(taskId);
    if (!isPaid || *isPaid) return;                      // what is paid counts for this week
    GuildTaskDiskData()->EndReceiveGuildTask(taskId);
    RemoveRuningTaskEvent(taskId);
    TellTaskChange();
}

static int PointsOfTask(const string& taskId) { return GuildTaskItemEventCfg::Instance()->GetData(taskId)->Integral; }

Task<> GuildModule::ReceiveGuildTaskReward(string taskId) {
    const auto record = GuildTaskDiskData();
    const auto* isPaid = record->ongoingGuildTasks.Find(taskId);
    if (!isPaid || *isPaid || !IsCompleteGuildTask(taskId) || !claiming.AddOnce(taskId)) co_return;
    const int points = PointsOfTask(taskId);
    int most = points;
    for (auto& [id, paid] : record->ongoingGuildTasks) if (paid) most += PointsOfTask(id);
    std::exception_ptr problem;
    try { co_await AddIntegral(points, most); }
    catch (...) { problem = std::current_exception(); }
    claiming.Remove(taskId);
    if (problem) std::rethrow_exception(problem);
    if (record != GuildTaskDiskData()) co_return;        // another player by now. He finds his reward when he comes back

    record->SetTaskReward(taskId);
    const auto rewards = GuildTaskItemEventCfg::Instance()->GetData(taskId)->RewardItemList;
    ItemModule->AddItem(rewards, CurrencySourceType::GuildReward, taskId);
    TreasureRewardWindow::ShowRewards(rewards);
    GameStatisticsModule->AddNumber(GameStatisticsKey::GuildMission, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::GuildMission, {EventActionType::Statistics});
    TellTaskChange();
}

// ---- the week

void GuildModule::RefreshGuildTaskEvent() {
    constexpr int Offered = 9;
    for (auto& id : GetRuningTaskEventList()) RemoveRuningTaskEvent(id);     // else they would be half done when they are drawn again
    GuildTaskDiskData()->ResetTask(ListEx::GetRandoms(GuildTaskItemEventCfg::Instance()->taskList, Offered));
    RedPointModule::Instance()->SetRedPointActive(RedPath::Guild_TaskRefresh, true);
    OnGuildTaskChange();
}

Task<> GuildModule::CheckGuildTaskInit() {
    const auto guild = GetCacheInfoData();
    if (!guild) co_return;
    const bool hadTasks = !GetCanAcceptGuildTasks().IsEmpty();
    const bool isNewWeek = PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyGuildTask, "") || !hadTasks;
    if (isNewWeek) {
        PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshDailyGuildTask, "");
        RefreshGuildTaskEvent();
        guild->guildIntegral = 0;                        // until it is read again: last week's points bring no more gifts
        ResetGuilfCount();
        PostInfoChangEven();
    }
    if (!isNewWeek && PeriodicRefreshModule->IsInSeason(PeriodicID::RefreshGuildSeason)) co_return;

    // Whoever has left the game open knows the dates of the last season only
    const auto record = GuildData();
    try { co_await PeriodicRefreshModule->InitTableDate(); }
    catch (const WendleGameService::NoAnswer& silence) { LogWarning("the season's dates stay as they are: {0}", silence.what()); }
    if (record != GuildData()) co_return;
    PeriodicRefreshModule->Init();
    if (isNewWeek) EmailModule->CheckEmailRedPoint(true, true);              // a season may have ended
    if (isNewWeek && hadTasks && !record->NeedShowRankTip && PeriodicRefreshModule->IsInSeason(PeriodicID::RefreshGuildSeason)) SetNeedShowRankTip(true, guild->League());
}
