/*
 * Holds the progress of tasks as plain lists and dictionaries keyed by task id, which the task
 * modules read and change. A task may wait in its group's list, run with a saved number, and end
 * in the list of collected ones; the methods change one of these at a time, so the caller has to
 * make the moves between them. The kinds of save share this base, and only the game stage adds a
 * field and a version step of its own.
 */
#pragma once
#include "save/BaseDiskData.h"

/// How far the tasks of one kind are.
struct BaseTaskDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
    void OnUpdateDataVer(int version) override;

    bool HasCollectEndTaskEvent(const string& taskId) const { return collectEndTaskEventList.Contains(taskId); }
    void AddCollectEndTaskEvent(const string& taskId) {
        // Adding once matters: the season's gifts are measured by the length of this list, so a
        // double entry would bring them too early.
        if (collectEndTaskEventList.AddOnce(taskId)) SetDirty();
    }
    List<string>& GetCollectEndTaskEventList() { return collectEndTaskEventList; }

    void SaveTaskData_Int(const string& taskId, int value) {
        // Replaces the old value and does not add to it: 3 and then 5 leaves 5.
        taskSaveData_Int[taskId] = value;
        SetDirty();
    }
    int GetTaskData_Int(const string& taskId) const { return taskSaveData_Int.Get(taskId); }
    void RemoveTaskData(const string& taskId) {
        taskSaveData_Int.Remove(taskId);
        SetDirty();
    }

    void AddRuningTaskEvent(const string& taskId) {
        runingTaskList.AddOnce(taskId);
        SetDirty();
    }
    void RemoveRuningTaskEvent(const string& taskId) {
        runingTaskList.Remove(taskId);
        SetDirty();
    }
    bool HasRuningTaskEvent(const string& taskId) const { return runingTaskList.Contains(taskId); }
    // Returns a copy, so tasks may start or end while a caller loops over it.
    List<string> GetRunningTaskList() const { return runingTaskList; }

    void AddBeginTaskEvent(const string& groupId, const string& taskId) {
        // Joins the end of the group's queue, and only if it is not there yet.
        beginTaskEventList[groupId].AddOnce(taskId);
        SetDirty();
    }
    List<string>* GetBeginTaskEventList(const string& groupId) {
        return beginTaskEventList.Find(groupId);
    }    // none: nothing ever waited there
    void RemoveBeginTaskEvent(const string& groupId, const string& taskId) {
        if (auto* waiting = GetBeginTaskEventList(groupId)) waiting->Remove(taskId);
    }
    void InsertTaskEventToFirst(const string& groupId, const string& taskId) {
        // Goes ahead of those already waiting: C put before A and B gives C, A, B. Unlike
        // AddBeginTaskEvent, it does not look whether the task is there already.
        beginTaskEventList[groupId].Insert(0, taskId);
        SetDirty();
    }

    void RemoveTaskEventAllData(const string& taskId);
    void ClearTaskData();

    void AddOnlyClickBuilding(const string& taskId) {
        if (onlyClickBuildingList.AddOnce(taskId)) SetDirty();
    }
    void RemoveOnlyClickBuilding(const string& taskId) {
        if (onlyClickBuildingList.Remove(taskId)) SetDirty();
    }
    List<string>& GetOnlyClickBuildingList() { return onlyClickBuildingList; }

    Dictionary<string, int> taskSaveData_Int;    // how much of each is done
    Dictionary<string, bool> runingTaskMap;      // of version 0
    List<string> runingTaskList, collectEndTaskEventList;
    Dictionary<string, List<string>> beginTaskEventList;    // by group: those that wait for their turn
    List<string> onlyClickBuildingList;                     // while they run, a building answers to them alone
};
struct TaskDiskData : BaseTaskDiskData {};
struct GameStageCleanObstacleTask : BaseTaskDiskData {};
struct GameStageDiskData : BaseTaskDiskData {
    // One higher than the base, for the step that lifts a stage below 1.
    int NowSaveDataVer() const override { return 2; }
    void OnUpdateDataVer(int version) override;
    int GetGameStage() const { return gameStage; }
    void NextGameStage() {
        ++gameStage;
        SetDirty();
    }
    void ResetData() { gameStage = 1; }
    int gameStage = 1;
};
