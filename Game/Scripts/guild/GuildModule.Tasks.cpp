/*
 * Runs the weekly guild tasks. A task goes from canAcceptGuildTasks into ongoingGuildTasks with
 * false, and to true once its reward is paid; giving it up puts it back on offer.
 * ReceiveGuildTaskReward brings the points to the guild before it hands out the items, with
 * `claiming` keeping out a second claim meanwhile. CheckGuildTaskInit turns the week: it pays for
 * finished tasks that nobody claimed, then draws new ones.
 */
#include "config/guild/GuildCfg.h"
#include "guild/GuildData.h"
#include "guild/GuildDeed.h"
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
    // False means not yet paid. A paid task stays in the map with true, since the limits and the
    // points of the week are counted from it.
    ongoingGuildTasks[taskId] = false;
    SetDirty();
}
void GuildTaskDiskData::EndReceiveGuildTask(const string& taskId) {
    ongoingGuildTasks.Remove(taskId);
    // AddOnce, so that a task that is on offer already isn't listed twice.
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
    // A reset may have taken the task away; a missing one must not come back as paid.
    if (!isPaid) return;
    *isPaid = true;
    SetDirty();
}

// ---- the tasks

const List<string>& GuildModule::GetCanAcceptGuildTasks() const { return GuildTaskDiskData()->canAcceptGuildTasks; }
const Dictionary<string, bool>& GuildModule::GetOngoingGuildTasks() const { return GuildTaskDiskData()->ongoingGuildTasks; }
bool GuildModule::IsCompletRewardGuildTask(const string& taskId) const {
    return GuildTaskDiskData()->IsCompletRewardGuildTask(taskId);
}
List<string> GuildModule::GetUnpaidGuildTasks() const {
    return GetOngoingGuildTasks().Keys().Where([this](auto& id) { return !IsCompletRewardGuildTask(id); });
}
bool GuildModule::IsCanAcceptGuildTask() const {
    // The first limit counts paid tasks too, the second only unpaid ones. With 3 ongoing tasks, 2
    // of them paid, 3 is compared with the weekly limit and 1 with the other, so a claimed reward
    // makes room for a new task but not for more in the week.
    return GetOngoingGuildTasks().Count() < WeeklyGuildTasksCount &&
           GetUnpaidGuildTasks().Count() < defaultCanAcceptGuildTasksCount;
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
    // A task being claimed can't be given up either: its points may have reached the guild
    // already.
    if (!isPaid || *isPaid || claiming.Contains(taskId)) return;    // what is paid counts for this week
    GuildTaskDiskData()->EndReceiveGuildTask(taskId);
    RemoveRuningTaskEvent(taskId);
    TellTaskChange();
}

static int PointsOfTask(const string& taskId) { return GuildTaskItemEventCfg::Instance()->GetData(taskId)->Integral; }

// Takes the id by value, because it is used after a co_await, when a caller's string may be gone.
Task<> GuildModule::ReceiveGuildTaskReward(string taskId) {
    const auto record = GuildTaskDiskData();
    const auto* isPaid = record->ongoingGuildTasks.Find(taskId);
    // AddOnce stands last, so a task is marked as being claimed only if all other tests pass. A
    // second tap during the request finds it there and ends here.
    if (!isPaid || *isPaid || !IsCompleteGuildTask(taskId) || !claiming.AddOnce(taskId)) co_return;
    const int points = PointsOfTask(taskId);
    // The most he can have brought this week: this task and all paid ones. With 20 for this one
    // and 30 and 10 paid, that is 60. If he is known with 40, AddIntegral adds 20; if an earlier
    // try got through unanswered, he is known with 60 and gets nothing twice.
    int most = points;
    for (auto& [id, paid] : record->ongoingGuildTasks)
        if (paid) most += PointsOfTask(id);
    std::exception_ptr problem;
    try {
        // The result isn't used: when points aren't counted, he still gets the items.
        co_await AddIntegral(points, most);
    } catch (...) { problem = std::current_exception(); }
    // Must run after a failure too, else the task could be neither claimed nor given up again.
    // Hence the exception is held back and thrown on afterwards.
    claiming.Remove(taskId);
    if (problem) std::rethrow_exception(problem);
    if (record != GuildTaskDiskData()) co_return;    // another player by now. He finds his reward when he comes back

    // Looked up again, since the map may have changed during the request and the old pointer with
    // it.
    isPaid = record->ongoingGuildTasks.Find(taskId);
    if (!isPaid || *isPaid) co_return;    // the week has ended meanwhile, and handed it over
    // Marked before the items are given and with no co_await between, so no other claim can slip
    // in.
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
    for (auto& id : GuildTaskDiskData()->GetRunningTaskList())    // also those of a newer game
        RemoveRuningTaskEvent(id);                                // else they would be half done when they are drawn again
    // Tasks out of his reach aren't drawn. If fewer than 9 are left, fewer are offered.
    const auto open = GuildTaskItemEventCfg::Instance()->taskList.Where([this](auto& id) { return !IsOutOfReach(id); });
    GuildTaskDiskData()->ResetTask(ListEx::GetRandoms(open, Offered));
    RedPointModule::Instance()->SetRedPointActive(RedPath::Guild_TaskRefresh, true);
    OnGuildTaskChange();
}

/// What he has done in the week is paid, though he hasn't come to take it.
void GuildModule::TakeWhatIsLeft() {
    List<Ref<ItemCount>> left;
    // A list of its own, so marking tasks as paid in the loop doesn't disturb it.
    for (auto& id : GetUnpaidGuildTasks()) {
        if (!IsCompleteGuildTask(id)) continue;
        GuildTaskDiskData()->SetTaskReward(id);
        // Items and the count only: AddIntegral isn't called, so tasks left unclaimed bring the
        // guild no points.
        left.AddRange(GuildTaskItemEventCfg::Instance()->GetData(id)->RewardItemList);
        GameStatisticsModule->AddNumber(GameStatisticsKey::GuildMission, 1);
    }
    ItemModule->AddItem(left, CurrencySourceType::GuildReward);
    TreasureRewardWindow::ShowLeft(left);
}
/// Its weeks are those of the services.
void GuildModule::CheckGuildTaskInit() {
    const auto guild = GetCacheInfoData();
    if (!guild) return;
    PeriodicRefreshModule->CheckPeriod(PeriodicID::RefreshDailyGuildTask);
    // Read before anything is drawn, as RefreshGuildTaskEvent fills the list. Without earlier
    // tasks there is nothing to pay for and no week to report on.
    const bool hadTasks = !GetCanAcceptGuildTasks().IsEmpty();
    // Goes on if the week has turned or nothing is on offer, as after the reset in NoteRank.
    if (!PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshDailyGuildTask, "") && hadTasks) return;
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::RefreshDailyGuildTask, "");
    // Before the refresh, which clears the ongoing tasks and with them what is still owed.
    if (hadTasks) TakeWhatIsLeft();
    RefreshGuildTaskEvent();
    PostInfoChangEven();
    EmailModule->CheckEmailRedPoint(true, true);    // a season may have ended
    if (hadTasks && !GuildData()->NeedShowRankTip && PeriodicRefreshModule->IsInSeason(PeriodicID::RefreshGuildSeason))
        SetNeedShowRankTip(true, guild->League());
    // Not awaited, and last: the tip above takes its league from the kept copy, before an answer
    // can replace it.
    GuildDeed(GetLcGuildItemInfo(false));    // what the others have brought, see BeginRewardWeek
}
