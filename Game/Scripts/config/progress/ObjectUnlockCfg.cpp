/*
 * Decides when a button or feature opens. A task that TaskEventCfg links to the UnlockId comes
 * before the row's own columns: its level replaces UnlockLevel and its completion replaces
 * UnlockTaskId. The checks ask the player, task and object state modules at each call; the table
 * only groups its rows by level once it is parsed.
 */
#include "config/progress/ObjectUnlockCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "graphics/Sprite.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/TownConditions.h"

DESCRIBE(ObjectUnlockVO, Object, UnlockId, UnlockInfo, LinkBuilding, UnlockTaskId, UnlockLevel, Description, IconRes);
DESCRIBE(ObjectUnlockCfg, BaseConfig);

Ref<Sprite> ObjectUnlockVO::GetIcon() const { return Load<Sprite>(IconRes); }
int ObjectUnlockVO::GetUnlockLevel() const {
    const string taskId = TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(UnlockId);
    return taskId.empty() ? UnlockLevel : TaskEventCfg::Instance()->GetData(taskId)->Level;
}
bool ObjectUnlockVO::IsUnlocked() const {
    // An unlock already recorded counts even where the level or building below would refuse it.
    if (ModuleControl::ObjectStateModule->IsUnlock(UnlockId)) return true;
    if (ModuleControl::PlayerModule->GetLevel() < GetUnlockLevel()) return false;
    if (!LinkBuilding.empty() && !ModuleControl::PlayerModule->HasBuildingById(LinkBuilding)) return false;
    string taskId = TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(UnlockId);
    if (taskId.empty()) taskId = UnlockTaskId;
    return taskId.empty() || ModuleControl::TaskModule->IsTaskCompleted(taskId);
}
string ObjectUnlockVO::GetMissingBuilding() const {
    if (ModuleControl::ObjectStateModule->IsUnlock(UnlockId)) return {};
    string buildingId = LinkBuilding;
    const string taskId = TaskEventCfg::Instance()->GetUnlockBtnLinkTaskId(UnlockId);
    const auto wanted = taskId.empty() ? nullptr : TaskEventCfg::Instance()->GetData(taskId)->TaskEventValue;
    // A linked build task overrules LinkBuilding; another kind of task leaves it in place.
    if (auto task = wanted ? As<EventCompletionParameter_Build>(wanted->EventCompletionParameter) : nullptr)
        buildingId = task->BuildId;
    // With no building named, both outcomes are the empty string.
    return ModuleControl::PlayerModule->IsBuildingCompleteById(buildingId) ? string() : buildingId;
}
void ObjectUnlockCfg::OnParserEndHandle() {
    UnlockObjectByLevel.Clear();
    // Grouped by the column alone, so a level taken from a task doesn't move the row.
    for (auto& row : ConfigList()) UnlockObjectByLevel[row->UnlockLevel].Add(row);
}
