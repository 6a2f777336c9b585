/*
 * Turns finished tasks into pass experience in two steps: CompleteBattlePassTaskEvents decides
 * whether the player must be asked first, and Take collects the tasks and hands their experience
 * to BattlePassModule. TakeAll goes straight to Take, so it never asks. Weekly experience is cut
 * to what the week still has room for; that of the season is not.
 */
#include "tasks/BattlePassTaskModule.h"
#include "config/tasks/BattlePassCfg.h"
#include "localization/LocalizationManager.h"
#include "tasks/BattlePassModule.h"
#include "tasks/BattlePassTaskDiskData.h"
#include "ui/AlertWindow.h"

DESCRIBE(BattlePassTaskDiskData, BaseTaskDiskData, activityPoint);

SUPPLY(BattlePassTaskModule);

Ref<BaseTaskDiskData> BattlePassTaskModule::C_TaskDiskData() const { return BattlePassTaskDiskData(); }
Ref<ITaskEventCfg> BattlePassTaskModule::C_TaskEventCfg() const { return BattlePassTaskCfg::Instance(); }
const List<Ref<BattlePassTaskVO>>& BattlePassTaskModule::GetWeeklyTasks() const {
    return BattlePassTaskCfg::Instance()->weeklyTasks;
}
const List<Ref<BattlePassTaskVO>>& BattlePassTaskModule::GetSeasonTasks() const {
    return BattlePassTaskCfg::Instance()->seasonTasks;
}

void BattlePassTaskModule::OnInit() {
    BaseTaskEventModule::OnInit();
    Log("【CheckInit");
    BattlePassModule->CheckSeason();
    BattlePassModule->CheckAvatarFrame();
    InitBPTaskEvent();
}
void BattlePassTaskModule::Restart(const List<Ref<BattlePassTaskVO>>& tasks) {
    for (auto& row : tasks) ReStartTaskEvent(row->TaskEventId);
}
void BattlePassTaskModule::TakeAll(const List<Ref<BattlePassTaskVO>>& tasks) {
    Take(tasks.Select([](auto& row) { return row->TaskEventId; }));
}

void BattlePassTaskModule::CompleteBattlePassTaskEvents(const List<string>& taskEventIds, Action<> taken) {
    const auto isDone = [this](auto& id) { return GetTaskEventState(id) == TaskEventState::Complete; };
    const auto done = taskEventIds.Where(isDone);
    const int exp = done.Sum([](auto& id) {
        return BattlePassTaskCfg::RowOf(id)->DateType == BattlePassDateType::Week ? BattlePassTaskCfg::RowOf(id)->Exp : 0;
    });
    // done and taken are copied in, because the answer may come long after this call has ended.
    // Without a confirmation nothing is collected and taken doesn't run.
    const Action<> take = {this, [this, done, taken] {
        Take(done);
        taken();
    }};
    // Only weekly tasks count here. An exact fit asks nothing, and at the highest level there is
    // no experience left to lose.
    const bool isLost =
        exp > 0 && BattlePassModule->GetWeekExp() + exp > BattlePassModule->MaxWeekExp() && !BattlePassModule->CheckLevelIsMax();
    if (!isLost) return take();
    AlertWindow::Show({.content = Localized("本周经验已达上限，超出经验不再累计，是否继续领取？"),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = take});
}
/// All at once: whoever rises by several levels hears of it once.
void BattlePassTaskModule::Take(const List<string>& taskEventIds) {
    Dictionary<BattlePassDateType, int> sums;
    for (auto& id : taskEventIds) {
        // The state is asked again, since it may have changed while the question was open; an id
        // given twice also falls out here.
        if (GetTaskEventState(id) != TaskEventState::Complete) continue;
        const auto row = BattlePassTaskCfg::RowOf(id);
        sums[row->DateType] += row->Exp;
        CollectTaskEventReward(id);
    }
    for (auto& [dateType, exp] : sums) {
        // With 20 left and 100 earned, AddExp gets 20; a full week gives 0, never a negative
        // number.
        const int room = dateType == BattlePassDateType::Week
                             ? std::max(BattlePassModule->MaxWeekExp() - BattlePassModule->GetWeekExp(), 0)
                             : exp;
        BattlePassModule->AddExp(std::min(exp, room), dateType);
    }
}
