/*
 * Carries tasks from their start to their reward. StartTaskEvent enters a task in the record as
 * running, or leaves it waiting under the group or task that blocks it. TriggerTaskEvent passes a
 * report to the running tasks of its type, and CollectTaskEventReward pays and tries those that
 * waited. The lists by type are only a cache of the record. Other actions go through a queue, and
 * marks and step counts let ResumeBehaviors take them up after a quit. Paying can start tasks and
 * set off reports, so the loops that pay walk copies and ask again whether a task still runs.
 */
#include "tasks/BaseTaskEventModule.h"
#include "config/story/BehaviorContentData.h"
#include "flow/BehaviorActionModule.h"
#include "frame/TestDebugLog.h"
#include "items/ItemModule.h"
#include "production/WishModule.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskDiskData.h"
#include "tasks/conditions/TownConditions.h"
#include "util/CheckActionList.h"

template <class F> static void TaskLog(F text) { TestDebugLog::Log(DebugLogType::TaskLog, text); }
static string CompleteMark(const string& taskEventId) { return "TaskComplete_" + taskEventId; }
static string BegunMark(const string& taskEventId) {
    return "TaskBegun_" + taskEventId;
}    // what it begins with has its place in the queue
static string IntroducedMark(const string& taskEventId) { return "TaskIntroduced_" + taskEventId; }    // and has ended
static string StepsOf(const string& mark) { return "Steps_" + mark; }    // how many actions of an open list have ended
/// A task of each day has been here before.
static void BeginAnew(const string& mark) {
    // With an old mark left, ResumeBehaviors would take a broken list for ended; with an old count
    // left, QueueBehaviors would skip that many actions.
    ModuleControl::ObjectStateModule->UnMark(mark);
    BaseModule::ObjectStateDiskData()->RemoveState(StepsOf(mark));
}

Ref<BaseTaskDiskData> BaseTaskEventModule::C_TaskDiskData() const { return TaskDiskData(); }
Ref<ITaskEventCfg> BaseTaskEventModule::C_TaskEventCfg() const { return TaskEventCfg::Instance(); }

// autoCompleteTaskCaches is left alone, so rewards held back for a show stay held through an Init.
void BaseTaskEventModule::ClearCaches() {
    triggerCompleteTaskEvents.Clear();
    runingTaskEventTypeCache.Clear();
}
void BaseTaskEventModule::OnPlayerLeft() {
    ClearCaches();
    autoCompleteTaskCaches.Clear();
    typesOf = resumedFor = nullptr;
}
void BaseTaskEventModule::Init() {
    ClearCaches();
    OnInit();
}
void BaseTaskEventModule::InitWithRefreshFlag(bool isNeedDailyRefresh) {
    ClearCaches();
    TaskLog([&] { return Class::Of(*this).name + (isNeedDailyRefresh ? " - 执行每日刷新初始化" : " - 执行普通初始化"); });
    if (isNeedDailyRefresh) OnDailyRefresh();
    else OnInit();
}

// ---- which tasks want to hear of what

bool BaseTaskEventModule::IsKnown(const string& taskEventId) const {
    const auto table = C_TaskEventCfg();
    if (!taskEventId.empty() && table->HasData(taskEventId)) return true;
    LogError("该配置表不存在该任务事件：{0}，请检查配置表：{1}", taskEventId, ClassOf(Ref<Object>(table.owner)).name);
    return false;
}
void BaseTaskEventModule::AddToTypes(const string& taskEventId) {
    if (IsKnown(taskEventId)) runingTaskEventTypeCache[GetTaskValue(taskEventId)->TaskEventType].AddOnce(taskEventId);
}
/// From the record, when nothing is listed yet; anew for another player's record.
void BaseTaskEventModule::BuildTypes() {
    const auto record = C_TaskDiskData();
    // Both tests are needed: lists made for another record are wrong, and ClearCaches empties the
    // lists but keeps typesOf. With nothing running the cache stays empty and is built again at
    // each call.
    if (typesOf == record && !runingTaskEventTypeCache.IsEmpty()) return;
    typesOf = record;
    runingTaskEventTypeCache.Clear();
    for (auto& id : GetRuningTaskEventList()) AddToTypes(id);
}
List<string> BaseTaskEventModule::GetRunningTaskListByTaskEventType(TaskEventType taskEventType) {
    BuildTypes();
    return runingTaskEventTypeCache.Get(taskEventType);
}

// ---- start

bool BaseTaskEventModule::StartTaskEvent(string taskEventId, bool isCheckGroup, bool collectToComplete) {
    // An empty, unknown or collected task is refused without being put on a waiting list, a
    // running one answers true, and a blocked one is refused but left waiting. A collected task
    // begins again only after its data is removed, as ReStartTaskEvent does.
    if (taskEventId.empty()) {
        LogError("无法开始一个空任务");
        return false;
    }
    if (!IsKnown(taskEventId)) return false;
    if (HasCollectEndTaskEvent(taskEventId)) {
        TaskLog([&] { return "任务已收集: " + taskEventId; });
        return false;
    }
    const auto row = C_TaskEventCfg()->GetDataT(taskEventId);
    // Neither the start behaviour nor the event comes a second time. The place in the waiting list
    // goes, or CollectTaskEventReward would take this task for the group's next one and end its
    // search there.
    if (HasRuningTaskEvent(taskEventId)) {    // two tables may begin it
        C_TaskDiskData()->RemoveBeginTaskEvent(row->TaskEventListId, taskEventId);
        return true;
    }
    // The group is checked last, so a task that also needs another one waits for that first. For
    // the group story the added cells are CheckGroup, story and True, and IsBlocked finds story
    // and True as the values.
    auto conditions = row->PreCondition;
    if (isCheckGroup && !row->TaskEventListId.empty())
        conditions.Add(ConfigUtil::ParserToKeyData<PreConditionData>(
            List<string>{NameOf(PreConditionType::CheckGroup), row->TaskEventListId, collectToComplete ? "True" : "False"}));
    if (IsBlocked(taskEventId, conditions)) return false;

    const auto record = C_TaskDiskData();
    // Entered before its start behaviour runs: should that list lead back to this task, it is
    // found running, and StartTaskEvent returns instead of going round.
    AddRuningTaskEvent(taskEventId);
    record->RemoveBeginTaskEvent(row->TaskEventListId, taskEventId);
    if (!row->GetStartBehavior().IsEmpty()) {
        // The begun mark without the introduced one tells ResumeBehaviors that this list is still
        // owed. An old introduced mark must go before the list is queued, since the list can end
        // during that call and set it.
        ObjectStateModule->Mark(BegunMark(taskEventId));
        BeginAnew(IntroducedMark(taskEventId));
        RunTaskListBehavior(row->GetStartBehavior(), false, IntroducedMark(taskEventId));
    }
    OnStartTaskEvent(taskEventId);
    TaskEvent->PostEvent(TaskEventName::StartTaskEvent, taskEventId);

    if (!row->HasCondition()) {
        LogError("任务事件配置错误：{0}", taskEventId);
        return true;
    }
    // The condition may hold already: a task that counts statistics is complete at its start if
    // the number was reached before. Nothing is paid here even then; an automatic reward comes
    // with the next report of its type or with RefreshAutoCompleteTask.
    row->TaskEventValue->EventCompletionParameter->StartTaskEvent();
    if (row->IsComplete()) {
        TaskEvent->PostEvent(TaskEventName::MarkCompleteTaskEvent, taskEventId);
        TaskLog([&] { return "任务 " + taskEventId + " 已完成，仅发送了事件"; });
    }
    return true;
}

/// The first condition that does not hold decides where the task waits.
bool BaseTaskEventModule::IsBlocked(const string& taskEventId, const List<Ref<PreConditionData>>& conditions) {
    for (auto& condition : conditions) {
        if (condition->values.IsEmpty()) continue;
        const string key = condition->values[0];
        bool isBlocked = false;
        if (condition->PreConditionType == PreConditionType::CheckGroup) {
            // A second value of True asks for one open task at a time. A member whose reward is
            // uncollected holds the group just as a running one does: with A complete, B waits
            // until A is collected.
            const bool isOneAtATime = condition->values.Count() > 1 && ConfigUtil::ToBool(condition->values[1]);
            isBlocked = isOneAtATime && C_TaskEventCfg()->GetTaskEventListGroupByTaskListId(key).Any([&](auto& member) {
                const auto state = GetTaskEventState(member);
                return state == TaskEventState::Complete || (state == TaskEventState::Running && member != taskEventId);
            });
        } else if (condition->PreConditionType == PreConditionType::CompletedTaskEvent) isBlocked = !IsTaskCompleted(key);
        if (!isBlocked) continue;
        // Only the first obstacle is noted. When it falls, CollectTaskEventReward tries the task
        // again, and a second obstacle then puts it under that key.
        AddBeginTaskEvent(key, taskEventId);
        return true;
    }
    return false;
}

void BaseTaskEventModule::AddRuningTaskEvent(const string& taskEventId) {
    const auto record = C_TaskDiskData();
    TaskLog([&] { return Format("开始任务：{0}==>{1}", Class::Of(*record).name, taskEventId); });
    BuildTypes();    // else those that ran before would never be listed
    AddToTypes(taskEventId);
    record->AddRuningTaskEvent(taskEventId);
    const auto row = C_TaskEventCfg()->GetDataT(taskEventId);
    if (row->OnlyClickBuilding) record->AddOnlyClickBuilding(row->BuildingId);
}
void BaseTaskEventModule::RemoveRuningTaskEvent(const string& taskEventId) {
    const auto record = C_TaskDiskData();
    // An id without a row still leaves the record, and its count with it; only what needs the row
    // is passed over.
    if (C_TaskEventCfg()->HasData(taskEventId)) {
        const auto row = C_TaskEventCfg()->GetDataT(taskEventId);
        if (auto* running = runingTaskEventTypeCache.Find(row->TaskEventValue->TaskEventType)) running->Remove(taskEventId);
        if (row->OnlyClickBuilding) record->RemoveOnlyClickBuilding(row->BuildingId);
    }
    record->RemoveRuningTaskEvent(taskEventId);
    RemoveTaskData(taskEventId);
}
void BaseTaskEventModule::StartNewTaskEvents() {
    for (auto& row : C_TaskEventCfg()->GetDataList())
        if (GetTaskEventState(row->TaskEventId) == TaskEventState::None) StartTaskEvent(row->TaskEventId, true, true);
}
void BaseTaskEventModule::ReStartTaskEvent(const string& taskEventId) {
    TaskLog([&] { return "重新开始任务事件：" + taskEventId; });
    // Both removals are needed: StartTaskEvent answers true at once for a running task and refuses
    // a collected one.
    RemoveRuningTaskEvent(taskEventId);
    C_TaskDiskData()->RemoveTaskEventAllData(taskEventId);
    StartTaskEvent(taskEventId, true, true);
}

// ---- behaviours

void BaseTaskEventModule::RunTaskListBehavior(
    const List<Ref<BehaviorContentData>>& behaviors, bool isSetTaskToFirst, const string& behaviorCompleteMark) {
    if (behaviors.IsEmpty()) return;
    QueueBehaviors(behaviors, behaviorCompleteMark);
    for (auto& behavior : List(behaviors)) {
        if (behavior->actionObjectType != ActionObjectType::StartTaskEvent) continue;
        const string next = behavior->Subject();
        const string group =
            isSetTaskToFirst && C_TaskEventCfg()->HasData(next) ? C_TaskEventCfg()->GetDataT(next)->TaskEventListId : string();
        // With others waiting in the group, the task is put before them and not started;
        // CollectTaskEventReward walks that list right afterwards. If B waits and A brings C, the
        // list becomes C, B, and C runs next.
        if (!group.empty() && HasBeginTaskCount(group)) InsertTaskEventToFirst(group, next);
        else StartTaskEvent(next, true, true);
    }
}
/// All but the tasks: they run one list after the other, each when nothing else holds the player up.
/// One that was broken off goes on after the last action that has ended.
void BaseTaskEventModule::QueueBehaviors(const List<Ref<BehaviorContentData>>& behaviors, const string& mark) {
    // Tasks are left out because RunTaskListBehavior deals with them at once, and a resumed list
    // must not start them again.
    auto actions = behaviors.Where([](auto& behavior) { return behavior->actionObjectType != ActionObjectType::StartTaskEvent; });
    // The count is held to the length of the list, in case the table now has fewer actions. With
    // three actions of which one has ended, the last two are left.
    const int ended = mark.empty() ? 0 : std::min(ObjectStateModule->GetState(StepsOf(mark)), actions.Count());
    actions = actions.Range(ended, actions.Count());
    CheckActionList::AddAction(CheckActionKey::TaskList, {this, [actions, mark, ended](CheckActionEnd end) {
        // count covers this run alone, so the actions skipped are added: with one ended earlier,
        // the first to end now is saved as 2.
        const Action<int> keepCount = {nullptr, [mark, ended](int count) {
            if (!mark.empty()) ModuleControl::ObjectStateModule->SetStateData(StepsOf(mark), ended + count);
        }};
        // BeginAnew takes away the mark as well as the count, so it has to come before Mark. end
        // comes last and lets the queue go on; a list that never called it would hold up what is
        // behind it.
        const Action<> finish = {nullptr, [mark, end] {
            if (!mark.empty()) {
                BeginAnew(mark);
                ModuleControl::ObjectStateModule->Mark(mark);
            }
            end();
        }};
        BehaviorActionModule::Instance()->StartBehaviorActions(actions, {.Complete = finish, .Step = keepCount});
    }});
}
void BaseTaskEventModule::ResumeBehaviors() {
    const auto record = C_TaskDiskData();
    // Lists still queued in this run have no mark yet either, so a second pass over the same
    // record would queue them twice.
    if (resumedFor == record) return;    // what this run has finished waits in its queue
    resumedFor = record;
    for (auto& id : List(record->GetCollectEndTaskEventList())) {
        // Collected but without the mark means that the list never reached its end. Tasks without
        // any completion behaviour lack the mark too, hence the look at the list itself.
        if (ObjectStateModule->HasMark(CompleteMark(id)) || !C_TaskEventCfg()->HasData(id)) continue;
        if (const auto& behaviors = C_TaskEventCfg()->GetDataT(id)->CompletionBehavior; !behaviors.IsEmpty())
            QueueBehaviors(behaviors, CompleteMark(id));
    }
    for (auto& id : record->GetRunningTaskList())
        if (ObjectStateModule->HasMark(BegunMark(id)) && !ObjectStateModule->HasMark(IntroducedMark(id)) &&
            C_TaskEventCfg()->HasData(id))
            QueueBehaviors(C_TaskEventCfg()->GetDataT(id)->GetStartBehavior(), IntroducedMark(id));
}

// ---- what the player does

void BaseTaskEventModule::TriggerTaskEvent(TaskEventType taskEventType, const List<Value>& values) {
    triggerCompleteTaskEvents.Clear();
    // A snapshot, so a task that a listener or a reward starts below does not hear this same
    // report.
    const auto running = GetRunningTaskListByTaskEventType(taskEventType);
    if (running.IsEmpty()) return;
    TaskLog([&] { return Format("runingTaskEvents: {0} {1}", taskEventType, running[0]); });
    List<string> completed;
    for (auto& id : running) {
        if (!IsKnown(id) || completed.Contains(id)) continue;
        const auto row = C_TaskEventCfg()->GetDataT(id);
        if (!row->HasCondition() || row->TaskEventValue->TaskEventType != taskEventType) continue;
        // A task that was complete before is not told again but still goes on to the second loop;
        // this is how one that was done at its start gets its automatic reward.
        if (!row->IsComplete()) row->TaskEventValue->EventCompletionParameter->CheckTrigger(values);
        if (!row->IsComplete()) continue;
        completed.Add(id);
        // Copied before the event, so that listeners find this id in the member. The local list is
        // kept beside it because a listener may report something itself, which clears the member.
        triggerCompleteTaskEvents = completed;
        TaskEvent->PostEvent(TaskEventName::CompleteTaskEvent, id);
    }
    // A reward can bring another report, which may have ended one of these already
    for (auto& id : completed)
        if (!autoCompleteTaskCaches.Contains(id) && HasRuningTaskEvent(id)) MarkAndCollect(id);
}
// The id is taken by value, since listeners and the reward can change the list it came from.
// Without CompleteByAuto the task is only announced and stays in the record until somebody
// collects it.
void BaseTaskEventModule::MarkAndCollect(string taskEventId) {
    TaskEvent->PostEvent(TaskEventName::MarkCompleteTaskEvent, taskEventId);
    if (C_TaskEventCfg()->GetDataT(taskEventId)->CompleteByAuto) {
        TaskLog([&] { return "自动完成任务 => " + taskEventId; });
        CollectTaskEventReward(taskEventId);
    }
    autoCompleteTaskCaches.Remove(taskEventId);
}

void BaseTaskEventModule::MarkAutoDelayCompleteTask(TaskEventType taskEventType) {
    for (auto& id : GetRuningTaskEventListByTaskType(taskEventType))
        if (C_TaskEventCfg()->GetDataT(id)->CompleteByAuto) autoCompleteTaskCaches.AddOnce(id);
}
void BaseTaskEventModule::CheckAutoDelayCompleteTaskList(TaskEventType taskEventType) {
    const auto held = autoCompleteTaskCaches.Where([&](auto& id) {
        const auto row = C_TaskEventCfg()->GetDataT(id);
        return row->CompleteByAuto && row->TaskEventValue->TaskEventType == taskEventType;
    });
    for (auto& id : held)
        if (IsCanCompleteTaskEvent(id) && HasRuningTaskEvent(id)) MarkAndCollect(id);
    // Those not yet complete are let go too, and are paid with the report that finishes them.
    autoCompleteTaskCaches.RemoveWhere([&](auto& id) { return held.Contains(id); });
}
void BaseTaskEventModule::RefreshAutoCompleteTask() {
    const auto ready = GetRuningTaskEventList().Where([&](auto& id) {
        return C_TaskEventCfg()->HasData(id) && C_TaskEventCfg()->GetDataT(id)->CompleteByAuto && IsCanCompleteTaskEvent(id);
    });
    for (auto& id : ready) {
        // A reward paid earlier in this loop may have ended this one.
        if (!HasRuningTaskEvent(id)) continue;
        TaskLog([&] { return "[RefreshAutoCompleteTask] 任务 " + id + " 已达成完成条件，执行自动完成"; });
        CollectTaskEventReward(id);
    }
}

// ---- the reward

void BaseTaskEventModule::CollectTaskEventReward(string taskEventId) {
    TaskLog([&] { return "收集任务奖励： " + taskEventId; });
    const auto row = C_TaskEventCfg()->GetDataT(taskEventId);
    // Noted as collected before anything is paid or started, so the group is free and the tasks
    // that wait for this one find it done.
    OnCollectTaskEventReward(taskEventId);
    RemoveRuningTaskEvent(taskEventId);
    if (!row->CompletionBehavior.IsEmpty()) BeginAnew(CompleteMark(taskEventId));
    for (auto& item : List(row->RewardItemList)) ItemModule->AddItem(item, CurrencySourceType::TaskReward, taskEventId);
    RunTaskListBehavior(row->CompletionBehavior, true, CompleteMark(taskEventId));
    // The first that starts is enough, as the group has one open task at a time. The loop walks a
    // copy, because StartTaskEvent takes a started task out of the waiting list.
    if (!row->TaskEventListId.empty())
        for (auto& next : GetBeginTaskEventList(row->TaskEventListId))
            if (StartTaskEvent(next, true, true)) break;
    // All of these may start, unlike those of the group. StartTaskEvent clears only the group's
    // list, so the entry under this task's id has to be removed here.
    for (auto& next : GetBeginTaskEventList(taskEventId))
        if (StartTaskEvent(next, true, true)) C_TaskDiskData()->RemoveBeginTaskEvent(taskEventId, next);
    TaskEvent->PostEvent(TaskEventName::CollectTaskEventReward, taskEventId);
}
void BaseTaskEventModule::OnCollectTaskEventReward(const string& taskEventId) {
    C_TaskDiskData()->AddCollectEndTaskEvent(taskEventId);
}

// ---- questions

TaskEventState BaseTaskEventModule::GetTaskEventState(const string& taskEventId) {
    if (!IsKnown(taskEventId)) return TaskEventState::None;
    // A collected task is never asked whether its condition holds. One that waits for its turn
    // reads None, like one that was never tried.
    if (HasCollectEndTaskEvent(taskEventId)) return TaskEventState::CollectEnd;
    if (!HasRuningTaskEvent(taskEventId)) return TaskEventState::None;
    return IsCanCompleteTaskEvent(taskEventId) ? TaskEventState::Complete : TaskEventState::Running;
}
bool BaseTaskEventModule::IsTaskCompleted(const string& taskEventId) {
    const auto state = GetTaskEventState(taskEventId);
    return state == TaskEventState::Complete || state == TaskEventState::CollectEnd;
}
bool BaseTaskEventModule::IsCanCompleteTaskEvent(const string& taskEventId) const {
    return C_TaskEventCfg()->GetDataT(taskEventId)->IsComplete();
}
bool BaseTaskEventModule::IsOutOfReach(const string& taskEventId) {
    return !IsTaskCompleted(taskEventId) && !GetTaskValue(taskEventId)->EventCompletionParameter->CanStillBeDone();
}
bool BaseTaskEventModule::HasCollectEndTaskEvent(const string& taskEventId) const {
    return C_TaskDiskData()->HasCollectEndTaskEvent(taskEventId);
}
bool BaseTaskEventModule::HasRuningTaskEvent(const string& taskEventId) const {
    const auto record = C_TaskDiskData();
    const bool isRunning = record->HasRuningTaskEvent(taskEventId);
    TaskLog(
        [&] { return Format("{0} runingTaskList 检查任务事件 {1} => {2}", Class::Of(*record).name, taskEventId, isRunning); });
    return isRunning;
}
/// Those that this game knows. What a newer one has begun stays in the record, and goes on there.
List<string> BaseTaskEventModule::GetRuningTaskEventList() {
    return C_TaskDiskData()->GetRunningTaskList().Where([table = C_TaskEventCfg()](auto& id) { return table->HasData(id); });
}
List<string> BaseTaskEventModule::GetRuningTaskEventListByTaskType(TaskEventType taskEventType) {
    return GetRuningTaskEventList().Where([&](auto& id) {
        return C_TaskEventCfg()->HasData(id) && C_TaskEventCfg()->GetDataT(id)->TaskEventValue->TaskEventType == taskEventType;
    });
}

List<string> BaseTaskEventModule::GetNeedTipsBuildingEvent() {
    return ObjectStateModule->IsUnlock(UnlockId::TaskEventListUI) ? List<string>() : GetBuildingEvent("");
}
List<string> BaseTaskEventModule::GetBuildingEvent(const string& buildId) {
    return GetRuningTaskEventListByTaskType(TaskEventType::Build).Where([&](auto& id) {
        const auto row = C_TaskEventCfg()->GetDataT(id);
        const auto built = As<EventCompletionParameter_Build>(row->TaskEventValue->EventCompletionParameter);
        // An entertainment building counts only while it is on the wish list. A task whose reward
        // waits is left out, since its state is Complete.
        return built && (buildId.empty() || built->BuildId == buildId) &&
               (!row->IsEntertainment || WishModule->GetWishList().Contains(built->BuildId)) &&
               GetTaskEventState(id) == TaskEventState::Running;
    });
}
const List<string>& BaseTaskEventModule::GetOnlyClickBuildingList() const { return C_TaskDiskData()->GetOnlyClickBuildingList(); }

Ref<TaskEventValue> BaseTaskEventModule::GetTaskValue(const string& taskEventId) const {
    return C_TaskEventCfg()->GetDataT(taskEventId)->TaskEventValue;
}
bool BaseTaskEventModule::IsCanJump(const string& taskEventId) const {
    const auto wanted = GetTaskValue(taskEventId);
    return wanted && wanted->IsCanJump();
}
void BaseTaskEventModule::JumpTo(const string& taskEventId) {
    const auto wanted = GetTaskValue(taskEventId);
    if (!wanted || !wanted->EventCompletionParameter) return LogError("任务事件配置错误：{0}", taskEventId);
    TaskLog([&] { return wanted->CellText(); });
    wanted->JumpToTarget();
}

// ---- the record

int BaseTaskEventModule::GetTaskData_Int(const string& taskEventId) const {
    return C_TaskDiskData()->GetTaskData_Int(taskEventId);
}
void BaseTaskEventModule::SaveTaskData_Int(const string& taskEventId, int value) {
    C_TaskDiskData()->SaveTaskData_Int(taskEventId, value);
}
void BaseTaskEventModule::RemoveTaskData(const string& taskEventId) { C_TaskDiskData()->RemoveTaskData(taskEventId); }
List<string> BaseTaskEventModule::GetBeginTaskEventList(const string& key) const {
    // Null when nobody waits under the key. The copy lets callers start tasks while they walk it.
    const auto* waiting = C_TaskDiskData()->GetBeginTaskEventList(key);
    return waiting ? *waiting : List<string>();
}
void BaseTaskEventModule::AddBeginTaskEvent(const string& key, const string& taskEventId) {
    C_TaskDiskData()->AddBeginTaskEvent(key, taskEventId);
}
void BaseTaskEventModule::InsertTaskEventToFirst(const string& key, const string& taskEventId) {
    const auto record = C_TaskDiskData();
    // Removed first, so that it stands in the list once even if it waited there already.
    record->RemoveBeginTaskEvent(key, taskEventId);
    record->InsertTaskEventToFirst(key, taskEventId);
}
