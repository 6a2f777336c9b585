/*
 * The defaults that conditions fall back on. Progress is one number in the module's record under
 * taskEventId, so LinkTaskEventId and LinkModule must have run before it is read or written. Where
 * to jump and which icon to show come from the task's row.
 */
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "resources/Resources.h"
#include "tasks/NextStep.h"
#include "tasks/TaskModule.h"
#include "town/build/JumpTo.h"

DESCRIBE(BaseEventCompletionParameter, BaseKeyData);

Ref<TaskEventVO> BaseEventCompletionParameter::TaskEventVO() const {
    // Without an id there is a fresh row, so callers can read its fields without asking for null.
    return taskEventId.empty() ? New<::TaskEventVO>() : TaskEventCfg::Instance()->GetData(taskEventId);
}
int BaseEventCompletionParameter::Progress() const { return GetTaskModule()->GetTaskData_Int(taskEventId); }
void BaseEventCompletionParameter::Progress(int value) {
    if (value != Progress())
        GetTaskModule()->SaveTaskData_Int(taskEventId, value);    // states are asked for all the time, and each write is a save
}

bool BaseEventCompletionParameter::IsText(const List<Value>& values, int index, const string& text) {
    return index < values.Count() && values[index].IsText() && values[index].ToText() == text;
}
// A missing value or one that is no number gives -1. Whoever adds the result to a count must
// refuse it first, or progress would fall.
int BaseEventCompletionParameter::NumberAt(const List<Value>& values, int index) {
    return index < values.Count() && values[index].IsNumber() ? values[index].To<int>() : -1;
}

int BaseEventCompletionParameter::GetCheckValue() { return Progress(); }
void BaseEventCompletionParameter::OnJumpToTarget() {
    if (const string building = TaskEventVO()->BuildingId; !building.empty()) JumpTo::BuildingOrTell(building);
}
bool BaseEventCompletionParameter::IsCanJump() { return OnIsCanJump() || !TaskEventVO()->BuildingId.empty(); }
NextStep BaseEventCompletionParameter::OnNextStep() { return {.byCard = IsCanJump()}; }

// Three sources in turn: the building's icon, the picture named after the event type, then the
// first NPC of the task. One without a picture gives way to the next, and the end may be null.
Ref<Sprite> BaseEventCompletionParameter::OnGetIcon() {
    const auto row = TaskEventVO();
    if (!row->BuildingId.empty())
        if (auto icon = BuildingObjectSceneInfoCfg::Instance()->GetData(row->BuildingId)->GetIcon()) return icon;
    if (row->TaskEventValue)
        if (auto icon = Load<Sprite>("Icon/Task/" + NameOf(row->TaskEventValue->TaskEventType))) return icon;
    return row->HasTaskNPC() ? SceneUnitCfg::Instance()->GetData(row->FirstTaskUnitId())->GetIcon() : nullptr;
}
