/*
 * Keeps a moving window of ruin goals over a configuration table. CheckRuningTaskEventList walks
 * the rows in table order and starts those without a state, and HasCanCollectReward looks for a
 * complete one among the ids it returns, so asking can start goals too.
 */
#include "tasks/GameStageCleanObstacleEventModule.h"
#include "config/tasks/GameStageCfg.h"
#include "tasks/TaskDiskData.h"

SUPPLY(GameStageCleanObstacleEventModule);

Ref<BaseTaskDiskData> GameStageCleanObstacleEventModule::C_TaskDiskData() const { return GameStageCleanObstacleTask(); }
Ref<ITaskEventCfg> GameStageCleanObstacleEventModule::C_TaskEventCfg() const {
    return GameStageCleanObstacleEventCfg::Instance();
}

List<string> GameStageCleanObstacleEventModule::CheckRuningTaskEventList() {
    constexpr int Most = 4;
    List<string> open;
    for (auto& row : GameStageCleanObstacleEventCfg::Instance()->ConfigList()) {
        const auto state = GetTaskEventState(row->TaskEventId);
        if (state == TaskEventState::CollectEnd) continue;
        if (state == TaskEventState::None) StartTaskEvent(row->TaskEventId, true, true);
        open.Add(row->TaskEventId);
        // Collected rows don't count: with rows 1 and 2 collected, rows 3 to 6 are open.
        if (open.Count() == Most) break;
    }
    return open;
}
bool GameStageCleanObstacleEventModule::HasCanCollectReward() {
    return CheckRuningTaskEventList().Any([this](auto& id) { return GetTaskEventState(id) == TaskEventState::Complete; });
}
