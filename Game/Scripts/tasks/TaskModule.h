#pragma once
#include "tasks/BaseTaskEventModule.h"

/// The wishes' entry in the list of tasks.
NAMES(TaskEventId, EntertainmentBuildings);

/// The tasks of the story. Whatever the player does is reported here, and goes on to all other modules of tasks:
/// TaskModule->TriggerTaskEvent(TaskEventType::Plant, {combineId, EventActionType::Start});
struct TaskModule : BaseTaskEventModule {
    void OnInit() override;
    void TriggerTaskEvent(TaskEventType taskEventType, const List<Value>& values) override;
    void OnStartTaskEvent(const string& taskEventId) override;
    void OnCollectTaskEventReward(const string& taskEventId) override;
    List<string> GetRuningTaskEventList() override;

    // Friends who have to do with a task
    void TriggerClickTaskEvent(const string& sceneUnitId) { TriggerTaskEvent(TaskEventType::ClickUnit, {sceneUnitId}); }
    bool HasClickTaskEvent(const string& sceneUnitId);
    List<string> GetTaskEventBySceneUnit(const string& sceneUnitId);
    List<string> GetRuningTaskEventListByNPCId(const string& sceneUnitId) { return GetTaskEventBySceneUnit(sceneUnitId); }
    bool HasTaskEventBySceneUnit(const string& sceneUnitId) { return !GetTaskEventBySceneUnit(sceneUnitId).IsEmpty(); }
    bool HasTaskEvent(const string& linkSceneUnit) { return HasTaskEventBySceneUnit(linkSceneUnit); }
    void CheckTaskNPC();
    void CheckNPCToScene(const Ref<TaskEventVO>& task);

    List<string>& GetEndTaskEvents();    // the record's own
    bool HasRunningJumpStep(JumpStepType jumpStepType, const string& targetId);

    // Wishes for buildings
    bool HasWishWaitBuildingByTaskEventId(const string& taskEventId);
    string GetGetWishTaskEventBuilding(const Ref<TaskEventVO>& task) const;
    string GetWishTaskEventSceneUnit(const Ref<TaskEventVO>& task) const;
    void FixWishWaitBuildingList();

private:
    void NoteWish(const Ref<TaskEventVO>& task, const string& buildingId);
    List<Ref<BaseTaskEventModule>> linkOtherTaskEventModules;
};
