#pragma once
#include "tasks/BaseTaskEventModule.h"

struct BattlePassTaskVO;
enum class BattlePassDateType : int;

/// The tasks that bring experience for the season's pass. Those of a week begin anew each Monday.
struct BattlePassTaskModule : BaseTaskEventModule {
    void OnInit() override;
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    Ref<ITaskEventCfg> C_TaskEventCfg() const override;
    void InitBPTaskEvent() { StartNewTaskEvents(); }
    void Restart(const List<Ref<BattlePassTaskVO>>& tasks);
    void TakeAll(
        const List<Ref<BattlePassTaskVO>>& tasks);    // the experience of those that are done, as far as the week has room
    /// Takes the experience of tasks that are done. The player is asked once when the week has no room for all of it.
    void CompleteBattlePassTaskEvents(const List<string>& taskEventIds, Action<> taken = {});
    void CompleteBattlePassTaskEvent(const string& taskEventId, Action<> taken = {}) {
        CompleteBattlePassTaskEvents({taskEventId}, taken);
    }
    bool IsCollect(const string& taskEventId) { return GetTaskEventState(taskEventId) == TaskEventState::CollectEnd; }
    const List<Ref<BattlePassTaskVO>>& GetWeeklyTasks() const;
    const List<Ref<BattlePassTaskVO>>& GetSeasonTasks() const;
private:
    void Take(const List<string>& taskEventIds);
};
