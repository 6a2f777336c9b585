/*
 * Runs the town's own tasks and passes what happens in the game on to the other task modules. Two
 * things are added to the base class. Friends named by a task are brought into the scene while it
 * runs and sent away when its reward is collected. Tasks marked IsEntertainment are wishes for a
 * building: they are noted in WishModule when they start, and OnInit puts back those that are
 * missing there.
 */
#include "tasks/TaskModule.h"
#include "animals/AnimalModule.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/TestDebugLog.h"
#include "guild/GuildModule.h"
#include "production/WishDiskData.h"
#include "production/WishModule.h"
#include "tasks/LinkedTaskModules.h"
#include "tasks/TaskDiskData.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "tasks/conditions/TownConditions.h"
#include "town/grid/GridSystem.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"

SUPPLY(TaskModule);

void TaskModule::OnInit() {
    linkOtherTaskEventModules = {DailyActivityModule.Get(), FishingActivityModule.Get(), GameStageModule.Get(),
        DailyLoginActivityModule.Get(), GuildModule.Get(), BattlePassTaskModule.Get(), SportSeasonStageModule.Get(),
        GameStageCleanObstacleEventModule.Get(), AchievementTaskModule.Get()};
    // All linked modules are initialised before any behaviour resumes, because a trigger fired
    // from here on is passed to each of them. The wishes are repaired in between, so the
    // behaviours resume with complete lists.
    for (auto& linked : linkOtherTaskEventModules) linked->Init();
    FixWishWaitBuildingList();
    ResumeBehaviors();
    for (auto& linked : linkOtherTaskEventModules) linked->ResumeBehaviors();
}

void TaskModule::TriggerTaskEvent(TaskEventType taskEventType, const List<Value>& values) {
    TestDebugLog::Log(
        DebugLogType::TaskLog, [&] { return Format("TriggerTaskEvent => {0}", linkOtherTaskEventModules.Count()); });
    BaseTaskEventModule::TriggerTaskEvent(taskEventType, values);
    // Loops over a copy, so the list of modules may change while a trigger is being handled. The
    // town's own tasks have had the trigger before.
    for (auto& linked : List(linkOtherTaskEventModules)) linked->TriggerTaskEvent(taskEventType, values);
}

/// While a wish waits, all wishes together have an entry in front.
List<string> TaskModule::GetRuningTaskEventList() {
    // Works on a copy, so the extra entry does not get into the list of the base. With a task A
    // and a running wish W the result is the common entry, A, W; a wish that is complete but not
    // collected does not bring it in.
    auto running = BaseTaskEventModule::GetRuningTaskEventList();
    if (running.Any([this](auto& id) {
        return TaskEventCfg::RowOf(id)->IsEntertainment && GetTaskEventState(id) == TaskEventState::Running;
    }) &&
        !running.Contains(TaskEventId::EntertainmentBuildings))
        running.Insert(0, TaskEventId::EntertainmentBuildings);
    return running;
}

void TaskModule::OnStartTaskEvent(const string& taskEventId) {
    const auto row = TaskEventCfg::RowOf(taskEventId);
    // The wish has to be noted before the friends are checked: CheckNPCToScene turns back for a
    // wish whose building is not waiting in WishModule.
    if (row->IsEntertainment) NoteWish(row, GetGetWishTaskEventBuilding(row));
    // While the grid is still placing its objects nobody is fetched here; CheckTaskNPC can do it
    // afterwards for all running tasks. Without a grid the check does run.
    if (auto grid = SceneBuildModule->GridSystem(); !grid || !grid->IsInitingCellObject()) CheckNPCToScene(row);
}
void TaskModule::OnCollectTaskEventReward(const string& taskEventId) {
    // Friends leave before the base class goes on, so one who is called over during that call is
    // not sent away again by this loop.
    for (auto& friendId : TaskEventCfg::RowOf(taskEventId)->TaskNPCId)
        SceneBuildLinkModule->RemoveNotBuildLinkSceneUnit(friendId);
    BaseTaskEventModule::OnCollectTaskEventReward(taskEventId);
}

// ---- friends

bool TaskModule::HasClickTaskEvent(const string& sceneUnitId) {
    return GetRunningTaskListByTaskEventType(TaskEventType::ClickUnit).Any([&](auto& id) {
        return TaskEventCfg::RowOf(id)->HasTaskNPC(sceneUnitId);
    });
}
List<string> TaskModule::GetTaskEventBySceneUnit(const string& sceneUnitId) {
    List<string> tasks;
    for (auto& id : GetRuningTaskEventList())
        for (auto& friendId : TaskEventCfg::RowOf(id)->TaskNPCId)
            if (friendId == sceneUnitId) tasks.Add(id);
    return tasks;
}
void TaskModule::CheckTaskNPC() {
    for (auto& id : GetRuningTaskEventList()) CheckNPCToScene(TaskEventCfg::RowOf(id));
}

/// Who takes part and does not live here yet comes over while the task runs.
void TaskModule::CheckNPCToScene(const Ref<TaskEventVO>& task) {
    if (task->IsEntertainment && !WishModule->HasWishWaitBuilding(GetGetWishTaskEventBuilding(task))) return;
    for (auto& friendId : task->TaskNPCId)
        if (!AnimalModule->CheckIsUnlockAnimal(friendId)) SceneBuildLinkModule->AddNotBuildLinkSceneUnit(friendId, false);
}

List<string>& TaskModule::GetEndTaskEvents() { return TaskDiskData()->GetCollectEndTaskEventList(); }

bool TaskModule::HasRunningJumpStep(JumpStepType jumpStepType, const string& targetId) {
    return GetRunningTaskListByTaskEventType(TaskEventType::JumpStep).Any([&](auto& id) {
        auto step = As<EventCompletionParameter_JumpStep>(GetTaskValue(id)->EventCompletionParameter);
        // A running task whose parameter is not a jump step matches whatever is asked. Otherwise
        // both the type and the target must be the same.
        return !step || (step->JumpStepType == jumpStepType && step->TargetId == targetId);
    });
}

// ---- wishes

string TaskModule::GetGetWishTaskEventBuilding(const Ref<TaskEventVO>& task) const {
    // The building of a wish is the one that its build condition asks for. A task without a value,
    // or with another kind of condition, gives an empty string, and callers have to expect that.
    auto wish =
        task->TaskEventValue ? As<EventCompletionParameter_Build>(task->TaskEventValue->EventCompletionParameter) : nullptr;
    return wish ? wish->BuildId : string();
}
bool TaskModule::HasWishWaitBuildingByTaskEventId(const string& taskEventId) {
    const auto row = TaskEventCfg::RowOf(taskEventId);
    return row->IsEntertainment && WishModule->HasWishWaitBuilding(GetGetWishTaskEventBuilding(row));
}
string TaskModule::GetWishTaskEventSceneUnit(const Ref<TaskEventVO>& task) const {
    const string building = GetGetWishTaskEventBuilding(task);
    if (building.empty()) {
        LogError("心愿栏任务事件配置错误：{0}", task->TaskEventId);
        return {};
    }
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(building);
    // The first friend listed for the building speaks the wish. An empty string means that the
    // building has none, which is no error, unlike a wish without a building above.
    return row->HasWishSceneUnit() ? row->InteractiveSceneUnit[0] : string();
}
void TaskModule::NoteWish(const Ref<TaskEventVO>& task, const string& buildingId) {
    if (WishModule->GetWishList().Contains(buildingId)) return;    // he has told it already
    // A wish that need not wait goes straight to the completed ones and ends here; neither its
    // building nor its task id is put among the waiting.
    if (task->NotWaitEntertainment) return WishModule->AddCompleteWishWaitBuilding(buildingId);
    WishModule->AddWishWaitBuilding(buildingId);
    WishModule->AddWishWaitTaskEventId(task->TaskEventId);
}

void TaskModule::FixWishWaitBuildingList() {
    // Asks the base class for the list, because the override would put the common wish entry in
    // front, and that is not a task to repair.
    const auto running = BaseTaskEventModule::GetRuningTaskEventList();
    const auto waiting = WishDiskData()->GetWishWaitBuildingList(), granted = WishDiskData()->GetWishBuildingList();
    Log("[心愿任务修复] 开始检查，运行中任务数: {0}, WishWaitList: {1}, WishList: {2}", running.Count(), Join(waiting, ","),
        Join(granted, ","));
    for (auto& id : running) {
        const auto row = TaskEventCfg::RowOf(id);
        if (!row->IsEntertainment || GetTaskEventState(id) != TaskEventState::Running) continue;
        const string building = GetGetWishTaskEventBuilding(row);
        if (building.empty()) {
            LogWarning("[心愿任务修复] 任务 {0} 无法获取对应建筑ID", id);
            continue;
        }
        // A wish is in order when its building is in either list. With A waiting, B granted and
        // running wishes for A, B and C, only C goes on to NoteWish.
        const bool isWaiting = waiting.Contains(building), isGranted = granted.Contains(building);
        if (isWaiting || isGranted) {
            Log("[心愿任务修复] 任务 {0} 建筑 {1} 状态正常 - inWaitList:{2}, inCompleteList:{3}", id, building, isWaiting,
                isGranted);
            continue;
        }
        // The two branches differ only in what they log; NoteWish looks at the same flag again and
        // picks the list.
        if (row->NotWaitEntertainment)
            Log("[心愿任务修复] 任务 {0} 正在运行(NotWait)，但建筑 {1} 不在WishList中，补充添加", id, building);
        else Log("[心愿任务修复] 任务 {0} 正在运行，但建筑 {1} 不在WishWaitList中，补充添加", id, building);
        NoteWish(row, building);
    }
}
