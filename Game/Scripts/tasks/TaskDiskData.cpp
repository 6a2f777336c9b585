/*
 * Lists the fields that each kind of task save stores, brings older saves up to date, and wipes
 * the data of one task or of all.
 */
#include "tasks/TaskDiskData.h"

DESCRIBE(BaseTaskDiskData, BaseDiskData, taskSaveData_Int, runingTaskMap, runingTaskList, collectEndTaskEventList,
    beginTaskEventList, onlyClickBuildingList);
DESCRIBE(TaskDiskData, BaseTaskDiskData);
DESCRIBE(GameStageCleanObstacleTask, BaseTaskDiskData);
DESCRIBE(GameStageDiskData, BaseTaskDiskData, gameStage);

void BaseTaskDiskData::OnUpdateDataVer(int version) {
    if (version != 1) return;
    // Only the keys move over; the bool beside them is not read.
    for (auto& [taskId, isRunning] : runingTaskMap) runingTaskList.AddOnce(taskId);
    runingTaskMap.Clear();
}
void BaseTaskDiskData::RemoveTaskEventAllData(const string& taskId) {
    runingTaskList.Remove(taskId);
    collectEndTaskEventList.Remove(taskId);
    taskSaveData_Int.Remove(taskId);
    for (auto& [groupId, waiting] : beginTaskEventList) waiting.Remove(taskId);
    SetDirty();
}
void BaseTaskDiskData::ClearTaskData() {
    taskSaveData_Int.Clear();
    runingTaskList.Clear();
    collectEndTaskEventList.Clear();
    beginTaskEventList.Clear();
    SetDirty();
}

void GameStageDiskData::OnUpdateDataVer(int version) {
    BaseTaskDiskData::OnUpdateDataVer(version);
    // The base acts at version 1 and this at version 2: a stage of 0 becomes 1, while a 3 stays 3.
    if (version != 2 || gameStage >= 1) return;
    gameStage = 1;
    Log("GameStageDiskData 存档升级");
}
