/*
 * Supplies the timed end of actions, the complaint about a missing figure, and the lookup that
 * turns "#ID" in a tree into an entity.
 */
#include "units/ai/UnitTasks.h"
#include "units/UnitModule.h"

DESCRIBE(BDAction, BaseBDAction);
DESCRIBE(BaseBDAIMotion, BaseBDAction, target);
DESCRIBE(BaseBDAIConditional, BaseBDConditional, target);
DESCRIBE(BaseStaticObjectCondition, BaseBDConditional, target);
DESCRIBE(BaseSceneUnitConditional, BaseStaticObjectCondition);
DESCRIBE(BaseStaticObjectAct, BDAction, target);
DESCRIBE(BaseSceneUnitAct, BaseStaticObjectAct);

TaskStatus BDAction::OnActionUpdate() {
    // Without SucceedAfter there is no endTime, and only the task itself ends its run.
    if (endTime && Frame::time >= *endTime) TaskSuccess();
    return Status();
}
void BaseStaticObjectAct::OnStart() {
    AboutFigure::OnStart();
    if (!Target()) LogError("没有找到AI源目标,{0}", OnCheckNodeComment());
}

// "#ID" in a tree: a named place or thing of the scene
static const bool knowsIds = (BehaviorTree::findById = [](const string& id) {
    // An unknown id gives null.
    auto object = ModuleControl::UnitModule->GetIdObject<IDObject>(id);
    return object ? Ref<Entity>(object->entity) : nullptr;
}, true);
