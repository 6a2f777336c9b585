/*
 * Sets a node's status before its own start hook runs, so that an answer given inside
 * OnActionStart isn't overwritten.
 */
#include "flow/BaseBDAction.h"

DESCRIBE(BaseBDAction, BehaviorAction);
DESCRIBE(BaseBDConditional, BehaviorCondition);

void BaseBDAction::OnStart() {
    _taskStatus = TaskStatus::Running;
    OnActionStart();
}
void BaseBDConditional::OnStart() {
    taskStatus = AutoSuccess() ? TaskStatus::Success : TaskStatus::Running;
    OnActionStart();
}
