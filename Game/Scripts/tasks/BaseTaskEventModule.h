#pragma once
#include "config/tasks/TaskEventCfg.h"
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct BaseTaskDiskData;
struct BehaviorContentData;

/// What a module of tasks tells; each with the id of the task.
struct TaskEventName {
    static constexpr Event<string> StartTaskEvent = "StartTaskEvent";
    static constexpr Event<string> CompleteTaskEvent = "CompleteTaskEvent";            // a report has just completed it
    static constexpr Event<string> MarkCompleteTaskEvent = "MarkCompleteTaskEvent";    // its reward waits
    static constexpr Event<string> CollectTaskEventReward = "CollectTaskEventReward";
    static constexpr Event<> ChangeTipsPointFarm = "ChangeTipsPointFarm";    // the first field needs its arrow anew
};

/// Runs the tasks of one table and keeps them in one record: starts them in their turn, tells their conditions what the
/// player does, pays, and starts what follows. A module adds its table and its record.
struct BaseTaskEventModule : BaseModule {
    virtual void OnDailyRefresh() { OnInit(); }
    virtual void OnInit() {}
    /// The player did something. What the values mean, each kind of condition knows.
    virtual void TriggerTaskEvent(TaskEventType taskEventType, const List<Value>& values);
    virtual TaskEventState GetTaskEventState(const string& taskEventId);
    virtual bool AutoCompleteTaskEvent() const { return true; }
    virtual void OnStartTaskEvent(const string& taskEventId) {}
    virtual void CollectTaskEventReward(string taskEventId);
    virtual void OnCollectTaskEventReward(const string& taskEventId);
    virtual void SaveTaskData_Int(const string& taskEventId, int value);
    virtual List<string> GetRuningTaskEventList();
    virtual Ref<BaseTaskDiskData> C_TaskDiskData() const;
    virtual Ref<ITaskEventCfg> C_TaskEventCfg() const;

    /// Not virtual: a feature that is also a module of tasks has an Init of its own, for the start of the game.
    void Init();
    void InitWithRefreshFlag(bool isNeedDailyRefresh);

    /// False when it has to wait, or is over. One that runs already goes on. With the group, it waits until no other of
    /// its group is open.
    bool StartTaskEvent(string taskEventId, bool isCheckGroup, bool collectToComplete);
    void StartNewTaskEvents();    // all of the table that have never begun
    void ReStartTaskEvent(const string& taskEventId);
    void RemoveTaskEvent(const string& taskEventId) { RemoveRuningTaskEvent(taskEventId); }
    void RemoveRuningTaskEvent(const string& taskEventId);

    // Rewards that come by themselves can wait for the end of a show
    void MarkAutoDelayCompleteTask(TaskEventType taskEventType);
    void CheckAutoDelayCompleteTaskList(TaskEventType taskEventType);
    void RefreshAutoCompleteTask();
    /// Starts the tasks that a list names, and queues its other actions. The mark is set when those have ended.
    void RunTaskListBehavior(
        const List<Ref<BehaviorContentData>>& behaviors, bool isSetTaskToFirst, const string& behaviorCompleteMark = {});

    /// What finished tasks still had to do when the game was quit, and what others had to begin with.
    void ResumeBehaviors();
    void OnPlayerLeft() override;    // what waits in the queues goes with them

    bool IsTaskCompleted(const string& taskEventId);
    bool CheckTaskMatchState(const string& taskEventId, TaskEventState state) { return GetTaskEventState(taskEventId) == state; }
    bool IsCanCompleteTaskEvent(const string& taskEventId) const;
    bool IsOutOfReach(const string& taskEventId);    // it is not done, and never will be: nobody need see it
    bool HasCollectEndTaskEvent(const string& taskEventId) const;
    bool HasRuningTaskEvent(const string& taskEventId) const;
    List<string> GetRuningTaskEventListByTaskType(TaskEventType taskEventType);
    List<string> FindRuningTaskEventListByTaskType(const std::function<bool(const string& taskEventId)>& test) {
        return GetRuningTaskEventList().Where(test);
    }
    List<string> GetRunningTaskListByTaskEventType(TaskEventType taskEventType);
    const List<string>& GetTriggerCompleteTaskEvents() const { return triggerCompleteTaskEvents; }
    List<string> GetNeedTipsBuildingEvent();
    List<string> GetBuildingEvent(const string& buildId);    // empty: of all buildings
    const List<string>& GetOnlyClickBuildingList() const;
    bool CheckCanClickBuilding(const string& buildId) const { return GetOnlyClickBuildingList().Contains(buildId); }

    int GetTaskData_Int(const string& taskEventId) const;
    void RemoveTaskData(const string& taskEventId);
    List<string> GetBeginTaskEventList(const string& key) const;    // who waits for a group or for a task
    void AddBeginTaskEvent(const string& key, const string& taskEventId);
    bool HasBeginTaskCount(const string& key) const { return !GetBeginTaskEventList(key).IsEmpty(); }
    void InsertTaskEventToFirst(const string& key, const string& taskEventId);

    Ref<ITaskEventCfg> GetTaskEventCfg() const { return C_TaskEventCfg(); }
    Ref<TaskEventValue> GetTaskValue(const string& taskEventId) const;
    bool IsCanJump(const string& taskEventId) const;
    void JumpTo(const string& taskEventId);

    Ref<EventCenter> TaskEvent = New<EventCenter>();

private:
    bool IsKnown(const string& taskEventId) const;    // told in the log when the table has no such row
    bool IsBlocked(const string& taskEventId, const List<Ref<PreConditionData>>& conditions);
    void AddRuningTaskEvent(const string& taskEventId);
    void AddToTypes(const string& taskEventId);
    void BuildTypes();
    void ClearCaches();
    void MarkAndCollect(string taskEventId);
    void QueueBehaviors(const List<Ref<BehaviorContentData>>& behaviors, const string& mark);

    List<string> triggerCompleteTaskEvents, autoCompleteTaskCaches;
    Dictionary<TaskEventType, List<string>> runingTaskEventTypeCache;
    Weak<Object> typesOf, resumedFor;    // the records that these were done for
};
