/*
 * Keeps the progress of the player as plain containers: states and answers, mails, tasks, wishes
 * and counts. Writers such as ChangeState alter a container and then call SetDirty; where a list
 * takes a value only once, several call it only if the list really changed. Some getters hand out
 * the container itself by reference, and what is written through those doesn't reach SetDirty from
 * here. Task records also carry a data version, with OnUpdateDataVer as the hook for data of
 * another version.
 */
#pragma once
#include "save/BaseDiskData.h"

/// Numbered states of things, by kind and id, and what the player has answered in talks.
struct ObjectStateDiskData : BaseDiskData {
    // Indexing creates the inner map of a kind that is new, so even GetState and HasState can add
    // an empty one. That is why neither is const.
    Dictionary<string, int>& GetStateIndexs(const string& stateType) { return stateIndexsMap[stateType]; }
    void ChangeState(const string& stateType, const string& id, int index) { GetStateIndexs(stateType)[id] = index; SetDirty(); }
    // States given without a kind share one inner map, so their ids must differ from each other,
    // though not from ids under a named kind.
    void ChangeState(const string& id, int index) { ChangeState("", id, index); }
    int GetState(const string& stateType, const string& id) { return GetStateIndexs(stateType).Get(id); }
    int GetState(const string& id) { return GetState("", id); }
    bool HasState(const string& stateType, const string& id) { return GetStateIndexs(stateType).Contains(id); }
    bool HasState(const string& id) { return HasState("", id); }
    void RemoveState(const string& id) { GetStateIndexs("").Remove(id); SetDirty(); }
    // Keeps one option per dialogue: answering 2 after 1 leaves only 2, and HasDialogueSelect is
    // then false for 1.
    void AddDialogueSelect(const string& dialogueId, int option) { ChangeState(DialogueSelect, dialogueId, option); }
    // Asks HasState first, because GetState returns a bare int that can't say whether there was an
    // answer at all.
    bool HasDialogueSelect(const string& dialogueId, int option) { return HasState(DialogueSelect, dialogueId) && GetState(DialogueSelect, dialogueId) == option; }

    // A new mail starts as unread. A second one with the same id throws, and the mark of the first
    // stays as it was.
    void AddSendsEMail(const string& mailId) { if (!sendsEMail.Add(mailId, false)) throw Error("the mail {0} is there already", mailId); }
    bool HasEMail(const string& mailId) const { return sendsEMail.Contains(mailId); }
    List<string> GetEMailList() const { return sendsEMail.Keys(); }
    // Tells only about reading; whether the mail was sent at all is for HasEMail, which looks for
    // the key.
    bool IsReadedEMail(const string& mailId) const { return sendsEMail.Get(mailId); }
    bool HasNotReadEMail() const { return sendsEMail.Values().Contains(false); }
    void SetReadEMail(const string& mailId) { sendsEMail[mailId] = true; }

    // First by kind, then by id; the number is the state.
    Dictionary<string, Dictionary<string, int>> stateIndexsMap;
    Dictionary<string, bool> sendsEMail;                 // read or not
private:
    static constexpr const char* DialogueSelect = "DialogueSelect";
};

/// How far the tasks of one kind are.
struct BaseTaskDiskData : BaseDiskData {
    // Goes up when the layout of the saved fields changes, together with a step in OnUpdateDataVer
    // for the data already kept. Derived records may count on their own, as GameStageDiskData
    // does.
    int NowSaveDataVer() const override { return 1; }
    void OnUpdateDataVer(int version) override;

    bool HasCollectEndTaskEvent(const string& taskId) const { return collectEndTaskEventList.Contains(taskId); }
    // AddOnce tells whether the task was new, so reporting the same end twice neither doubles the
    // entry nor calls SetDirty again.
    void AddCollectEndTaskEvent(const string& taskId) { if (collectEndTaskEventList.AddOnce(taskId)) SetDirty(); }
    List<string>& GetCollectEndTaskEventList() { return collectEndTaskEventList; }

    void SaveTaskData_Int(const string& taskId, int value) { taskSaveData_Int[taskId] = value; SetDirty(); }
    int GetTaskData_Int(const string& taskId) const { return taskSaveData_Int.Get(taskId); }
    void RemoveTaskData(const string& taskId) { taskSaveData_Int.Remove(taskId); SetDirty(); }

    void AddRuningTaskEvent(const string& taskId) { runingTaskList.AddOnce(taskId); SetDirty(); }
    void RemoveRuningTaskEvent(const string& taskId) { runingTaskList.Remove(taskId); SetDirty(); }
    bool HasRuningTaskEvent(const string& taskId) const { return runingTaskList.Contains(taskId); }
    // Returned by value, while GetCollectEndTaskEventList gives the list itself: changing this
    // result doesn't change what runs.
    List<string> GetRunningTaskList() const { return runingTaskList; }

    void AddBeginTaskEvent(const string& groupId, const string& taskId) { beginTaskEventList[groupId].AddOnce(taskId); SetDirty(); }
    // Looks up without creating the group, unlike the indexing in AddBeginTaskEvent. A group whose
    // tasks have all been taken out still gives a list, an empty one, so callers must handle both.
    List<string>* GetBeginTaskEventList(const string& groupId) { return beginTaskEventList.Find(groupId); }      // none: nothing ever waited there
    void RemoveBeginTaskEvent(const string& groupId, const string& taskId) { if (auto* waiting = GetBeginTaskEventList(groupId)) waiting->Remove(taskId); }
    // Goes ahead of those already waiting: c put into [a, b] gives [c, a, b], where
    // AddBeginTaskEvent works with AddOnce.
    void InsertTaskEventToFirst(const string& groupId, const string& taskId) { beginTaskEventList[groupId].Insert(0, taskId); SetDirty(); }

    void RemoveTaskEventAllData(const string& taskId);
    void ClearTaskData();

    void AddOnlyClickBuilding(const string& taskId) { if (onlyClickBuildingList.AddOnce(taskId)) SetDirty(); }
    void RemoveOnlyClickBuilding(const string& taskId) { if (onlyClickBuildingList.Remove(taskId)) SetDirty(); }
    List<string>& GetOnlyClickBuildingList() { return onlyClickBuildingList; }

    Dictionary<string, int> taskSaveData_Int;            // how much of each is done
    Dictionary<string, bool> runingTaskMap;              // of version 0
    List<string> runingTaskList, collectEndTaskEventList;
    Dictionary<string, List<string>> beginTaskEventList; // by group: those that wait for their turn
    List<string> onlyClickBuildingList;                  // while they run, a building answers to them alone
};
// Adds nothing, but being a type of its own keeps its tasks apart from those of the other records.
struct TaskDiskData : BaseTaskDiskData {};
struct GameStageCleanObstacleTask : BaseTaskDiskData {};
struct GameStageDiskData : BaseTaskDiskData {
    int NowSaveDataVer() const override { return 2; }
    void OnUpdateDataVer(int version) override;
    int GetGameStage() const { return gameStage; }
    void NextGameStage() { ++gameStage; SetDirty(); }
    void ResetData() { gameStage = 1; }
    int gameStage = 1;
};

/// Buildings that the neighbours wish for.
struct WishDiskData : BaseDiskData {
    void AddWishWaitBuilding(const string& buildingId) { if (wishWaitBuildingList.AddOnce(buildingId)) SetDirty(); }
    void RemoveWishWaitBuilding(const string& buildingId) { if (wishWaitBuildingList.Remove(buildingId)) SetDirty(); }
    List<string>& GetWishWaitBuildingList() { return wishWaitBuildingList; }
    // Doesn't touch the waiting list. A wish that is granted takes two calls, this one and
    // RemoveWishWaitBuilding.
    void AddWishBuilding(const string& buildingId) { if (wishBuildingList.AddOnce(buildingId)) SetDirty(); }
    List<string>& GetWishBuildingList() { return wishBuildingList; }
    void AddWishWaitTaskEventId(const string& taskId) { if (wishWaitTaskEventIdList.AddOnce(taskId)) SetDirty(); }
    void RemoveWishWaitTaskEventId(const string& taskId) { if (wishWaitTaskEventIdList.Remove(taskId)) SetDirty(); }
    List<string>& GetWishWaitTaskEventIdList() { return wishWaitTaskEventIdList; }

    List<string> wishWaitBuildingList, wishBuildingList; // still wished for; granted
    List<string> wishWaitTaskEventIdList;                // tasks that wait for one, until the game ends
};

/// Counts of what the player has done, by "kind_id".
struct StatisticsDiskData : BaseDiskData {
    // Kind and id are joined into one key, so ("GetItem", "12") reads "GetItem_12". Each method
    // here has to join them the same way to meet the same count.
    int GetNumber(const string& statisticsKey, const string& id) const { return statisticsData.Get(statisticsKey + "_" + id); }
    int GetNumber(const string& keyStart) const;         // of all whose key begins so
    // Adds to what is there, while SetNumber replaces it: with a count of 3, an amount of 2 gives
    // 5 here and 2 there.
    void AddNumber(const string& statisticsKey, const string& id, int amount) { statisticsData[statisticsKey + "_" + id] += amount; SetDirty(); }
    void SetNumber(const string& statisticsKey, const string& id, int count) { statisticsData[statisticsKey + "_" + id] = count; SetDirty(); }
    Dictionary<string, int> statisticsData;
};
