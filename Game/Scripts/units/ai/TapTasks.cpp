// What a friend does when he is tapped: AI/_ClickAnimal tries these in its order.
#include "units/ai/UnitTasks.h"

namespace {
/// His greeting, the first time of a day.
struct BDAIClickAction_FirstClick : BaseSceneUnitAct {
    void OnActionStart() override;
};
/// A remark about what the player does for him.
struct BDAIClickAction_TaskEventClick : BaseSceneUnitAct {
    void OnActionStart() override;
};
struct BDAIClickAction_IdleAnimation : BaseSceneUnitAct {
    void OnActionStart() override;
};
struct BDAIClickAction_InteractionAnimationClick : BaseSceneUnitAct {
    void OnActionStart() override;
};
/// What he would like to get.
struct BDAIClickAction_FavorabilityAnimation : BaseSceneUnitAct {
    void OnActionStart() override;
};
/// He is in the middle of something that goes on with each tap.
struct BDAIClickAction_HasSquenceAnimation : BaseSceneUnitConditional {
    TaskStatus OnActionUpdate() override;
};
}    // namespace

DESCRIBE(BDAIClickAction_FirstClick, BaseSceneUnitAct);
DESCRIBE(BDAIClickAction_TaskEventClick, BaseSceneUnitAct);
DESCRIBE(BDAIClickAction_IdleAnimation, BaseSceneUnitAct);
DESCRIBE(BDAIClickAction_InteractionAnimationClick, BaseSceneUnitAct);
DESCRIBE(BDAIClickAction_FavorabilityAnimation, BaseSceneUnitAct);
DESCRIBE(BDAIClickAction_HasSquenceAnimation, BaseSceneUnitConditional);

void BDAIClickAction_FirstClick::OnActionStart() {
    if (auto unit = SceneUnit()) unit->TriggerFirstClickAction() ? TaskSuccess() : TaskFailure();
}
void BDAIClickAction_TaskEventClick::OnActionStart() {
    if (auto unit = SceneUnit()) unit->TriggerTaskEventClickAction() ? TaskSuccess() : TaskFailure();
}
void BDAIClickAction_IdleAnimation::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    unit->TriggerIdleAnimation();
    TaskSuccess();
}
void BDAIClickAction_InteractionAnimationClick::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    unit->TriggerInteractionAnimationClick();
    TaskSuccess();
}
void BDAIClickAction_FavorabilityAnimation::OnActionStart() {
    auto unit = SceneUnit();
    if (!unit) return;
    unit->TriggerFavorabilityAnimation();
    TaskSuccess();
}
TaskStatus BDAIClickAction_HasSquenceAnimation::OnActionUpdate() {
    auto unit = SceneUnit();
    return unit && unit->HasSquenceAnimation() ? TaskStatus::Success : TaskStatus::Failure;
}
