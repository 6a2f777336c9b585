/*
 * Builds the completion condition of a task from its table row and answers questions about the
 * task through it. ReadCondition joins two columns into one value, which creates the condition by
 * its kind, fills it, and is then linked to the task's id and module. Texts, icons, progress and
 * state ask that condition first and fall back to the row or to fixed answers. After parsing, the
 * rows are also indexed by task group, by the unlock they grant and by the friend whose wish they
 * are.
 */
#include "config/tasks/TaskEventCfg.h"
#include "config/items/ItemCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/story/BehaviorContentData.h"
#include "frame/TestDebugLog.h"
#include "graphics/Sprite.h"
#include "resources/Resources.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/GameConditions.h"
#include "util/DictionaryEx.h"

DESCRIBE(TaskEventValue, BaseKeyData);
DESCRIBE(OverridingNPCBehaviorTree, BaseKeyData, unitId, behaviorTreeUrl);
DESCRIBE(BaseTaskEventVO, Object, TaskEventId, BuildingId, OnlyClickBuilding, Sketch, Description, NotAutoHideClick,
    HideOtherTaskEvent, PermanentUI, HideTask, UnlockId, OverridingNPCBehaviorTrees, OverridingNPCBehaviorTreeList,
    TaskEventListId, PreCondition, RewardItemList, CompletionBehavior, StartBehavior, IsEntertainment, NotWaitEntertainment,
    TaskNPCId, TaskClickTalkList, CompleteByAuto);
DESCRIBE(TaskEventVO, BaseTaskEventVO);
DESCRIBE(TaskEventCfg, BaseConfig);

/// The class of a kind: EventCompletionParameter_Plant. Kinds without one count each event, as "3" or "3#Statistics" asks.
static Ref<BaseEventCompletionParameter> NewCondition(TaskEventType type) {
    // Two kinds have classes whose names don't follow the pattern, so they are named here; the
    // others are looked up by prefix and kind.
    const Class* known = Class::Find(type == TaskEventType::Level        ? "EventCompletLevelUp"
                                     : type == TaskEventType::Livability ? "EventCompletLivabilityUP"
                                                                         : "EventCompletionParameter_" + NameOf(type));
    return known ? Cast<BaseEventCompletionParameter>(known->make()) : New<EachCondition>(NameOf(type).c_str());
}

void TaskEventValue::OnInit(const List<string>& texts) {
    if (texts.IsEmpty()) return;
    TaskEventType = ConfigUtil::ToStringEnum<::TaskEventType>(texts[0]);
    // A value without a name in the enum is refused here, before a condition is made for it.
    if (!NamesOfEnum(TaskEventType).Find(int(TaskEventType))) throw Error("out of range: TaskEventType {0}", texts[0]);
    // These kinds get no condition. The pointer stays null, which is why the methods below test it
    // before use.
    if (TaskEventType == ::TaskEventType::None || TaskEventType == ::TaskEventType::GetItem ||
        TaskEventType == ::TaskEventType::EquipFishingItem)
        return;
    EventCompletionParameter = NewCondition(TaskEventType);
    // The kind is cut off and the rest is joined again: a kind followed by 3 and Statistics hands
    // over "3#Statistics". The task id and module are linked only later, so they aren't there yet
    // during Init.
    EventCompletionParameter->Init(Join(texts.Range(1, texts.Count()), "#"));
}
// Mirrors OnInit: the kind comes first, then the condition's own text if it has one.
void TaskEventValue::OnWrite() {
    WriteData(TaskEventType);
    if (EventCompletionParameter) WriteData(EventCompletionParameter->GetTableStringData());
}
void TaskEventValue::InitLink(const string& id, TaskModuleOf module) {
    LinkTaskEventId(id);
    LinkModule(module);
}
// The id is kept here as well as in the condition, so a value without a condition still knows its
// task.
void TaskEventValue::LinkTaskEventId(const string& id) {
    taskEventId = id;
    if (EventCompletionParameter) EventCompletionParameter->LinkTaskEventId(id);
}
void TaskEventValue::LinkModule(TaskModuleOf module) {
    if (EventCompletionParameter) EventCompletionParameter->LinkModule(module);
}

int TaskEventValue::GetCheckValue() const {
    if (!EventCompletionParameter) return 0;
    // A completed condition reports its maximum instead of its counter, so a count of 5 where 3
    // were asked reads as 3.
    return EventCompletionParameter->IsComplete() ? EventCompletionParameter->GetCheckMaxValue()
                                                  : EventCompletionParameter->GetCheckValue();
}
int TaskEventValue::GetCheckMaxValue() const {
    // Without a condition the progress reads 0 of 1, so the task looks undone and the maximum is
    // never zero here.
    return EventCompletionParameter ? EventCompletionParameter->GetCheckMaxValue() : 1;
}
string TaskEventValue::GetCheckValueString() const {
    return EventCompletionParameter ? EventCompletionParameter->GetCheckValueString() : "0";
}
string TaskEventValue::GetCheckValueMaxString() const {
    return EventCompletionParameter ? EventCompletionParameter->GetCheckValueMaxString() : "1";
}
bool TaskEventValue::IsCanJump() const { return EventCompletionParameter && EventCompletionParameter->IsCanJump(); }
void TaskEventValue::JumpToTarget() const {
    // Without a condition there is nowhere to go, so no sound is played either.
    if (!EventCompletionParameter) return;
    ModuleControl::AudioModule->PlayEffect(AudioKey::TodoList_Jump);
    EventCompletionParameter->JumpToTarget();
}

// The condition may word its own text; the table's column is used only when that text is empty.
// GetDescription follows the same rule.
string BaseTaskEventVO::GetSketch() const {
    const string own = HasCondition() ? TaskEventValue->EventCompletionParameter->GetSketch() : string();
    return own.empty() ? Sketch : own;
}
string BaseTaskEventVO::GetDescription() const {
    const string own = HasCondition() ? TaskEventValue->EventCompletionParameter->GetDescription() : string();
    return own.empty() ? Description : own;
}
// Tries the most specific picture first: the task's own, then the condition's, then the one shared
// by its kind. A row without a value stops after the first.
Ref<Sprite> BaseTaskEventVO::GetIcon() const {
    auto own = Load<Sprite>("Icon/Task/" + TaskEventId);
    if (!own && HasCondition()) own = TaskEventValue->EventCompletionParameter->GetIcon();
    return own || !TaskEventValue ? own : Load<Sprite>("Icon/Task/" + NameOf(TaskEventValue->TaskEventType));
}

// The module is reached through the condition that InitLink tied to it. A row without a condition
// therefore has no module: its state is None, it has no group, and setting it to run does nothing.
static Ref<BaseTaskEventModule> ModuleOf(const BaseTaskEventVO& row) {
    return row.HasCondition() ? row.TaskEventValue->EventCompletionParameter->GetTaskModule() : nullptr;
}
TaskEventState BaseTaskEventVO::TaskEventState() const {
    auto module = ModuleOf(*this);
    return module ? module->GetTaskEventState(TaskEventId) : ::TaskEventState::None;
}
Ref<TaskGroupInfo> BaseTaskEventVO::TaskGroupInfo() const {
    auto module = ModuleOf(*this);
    if (!module || TaskEventListId.empty()) return nullptr;
    auto group = New<::TaskGroupInfo>();
    group->TaskEventListId = TaskEventListId;
    // Takes the first task of the group that the module reports as running, in the order of the
    // table's group list.
    group->runingTaskEventId = module->GetTaskEventCfg()->GetTaskEventListGroupByTaskListId(TaskEventListId).Find([&](auto& id) {
        return module->HasRuningTaskEvent(id);
    });
    group->TaskEventIdList = module->GetBeginTaskEventList(TaskEventListId);
    return group;
}
void BaseTaskEventVO::SetTaskToRuning() const {
    if (auto module = ModuleOf(*this)) module->ReStartTaskEvent(TaskEventId);
}

void ITaskEventCfg::ReadCondition(const CSVLine& line, BaseTaskEventVO& row, TaskModuleOf module) {
    row.TaskEventValue = ConfigUtil::ParserToKeyData<::TaskEventValue>(
        line.GetString("EventCompletionType") + "#" + line.GetString("EventCompletionParameter"));
    // The row's TaskEventId must already be read at this point, as the condition is linked to it.
    row.TaskEventValue->InitLink(row.TaskEventId, module);
}
// Rebuilds the indexes from all rows, starting empty so that a reload leaves nothing behind.
// ObjectUnlockCfg is asked about each unlock id, so its rows must be available by then.
void ITaskEventCfg::BuildLists() {
    TaskEventListGroup.Clear();
    unlockMap.Clear();
    const auto rows = GetDataList();
    firstTaskEventId = rows.IsEmpty() ? string() : rows[0]->TaskEventId;
    for (auto& row : rows) {
        // A row's own list id wins. Without one, the row is filed under the first value of each
        // CheckGroup condition, so it can belong to several groups.
        if (!row->TaskEventListId.empty()) DictionaryEx::AddCEList(TaskEventListGroup, row->TaskEventListId, row->TaskEventId);
        else
            for (auto& condition : row->PreCondition)
                if (condition->PreConditionType == PreConditionType::CheckGroup && !condition->values.IsEmpty())
                    DictionaryEx::AddCEList(TaskEventListGroup, condition->values[0], row->TaskEventId);
        auto behaviors = row->StartBehavior;
        behaviors.AddRange(row->CompletionBehavior);
        for (auto& behavior : behaviors) {
            // Other kinds of behavior give an empty id and are skipped, as are ids that the unlock
            // table doesn't know.
            const string unlockId = behavior->actionObjectType == ActionObjectType::SetUnlock ? behavior->Subject() : string();
            if (unlockId.empty() || !ObjectUnlockCfg::Instance()->HasData(unlockId)) continue;
            // When several tasks grant the same unlock, the last row is the one remembered.
            unlockMap[unlockId] = row->TaskEventId;
            TestDebugLog::Log(
                DebugLogType::TaskLog, [&] { return Format("设置解锁绑定任务：{0} => {1}", unlockId, row->TaskEventId); });
        }
    }
}

// Adds up only the rewards that are experience: 20 and 10 give 30, whatever other items lie
// between them.
float TaskEventVO::Exp() const {
    return float(RewardItemList.Sum([](auto& item) { return item->ItemId == ItemId::Exp ? item->Count : 0; }));
}
// The tasks that follow are those its completion behaviors start; StartTaskEvent#M1 gives M1.
List<string> TaskEventVO::GetNextTaskEventList() const {
    return CompletionBehavior.Where([](auto& behavior) {
        return behavior->actionObjectType == ActionObjectType::StartTaskEvent;
    }).Select([](auto& behavior) { return behavior->Subject(); });
}
TaskEventCfg::TaskEventCfg()
    : BaseTaskEventCfg("Config/Task/TaskEvent", [] { return Ref<BaseTaskEventModule>(ModuleControl::TaskModule.Get()); }) {}
void TaskEventCfg::OnParserEndHandle() {
    BaseTaskEventCfg::OnParserEndHandle();
    // Only entertainment tasks whose condition is to build something count as wishes. The building
    // is listed under each friend the task names, so one friend can collect several buildings.
    wishLinkBuildingIds.Clear();
    for (auto& row : ConfigList())
        if (auto wish = row->IsEntertainment && row->TaskEventValue
                            ? As<EventCompletionParameter_Build>(row->TaskEventValue->EventCompletionParameter)
                            : nullptr)
            for (auto& friendId : row->TaskNPCId) DictionaryEx::AddCEList(wishLinkBuildingIds, friendId, wish->BuildId);
}
