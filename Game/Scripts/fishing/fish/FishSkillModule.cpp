/*
 * Announces a fish's skill to whatever task is listening, and settles for each fish that asks
 * whether it is reached; a yes also informs that fish's tree.
 */
#include "fishing/fish/FishSkillModule.h"
#include "behaviour/BehaviorTree.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishUnit.h"

DESCRIBE(FishSkillParam, Object, owner, skillName, range, duration);

SUPPLY(FishSkillModule);

void FishSkillModule::UseSkill(const Ref<FishSkillParam>& param) {
    FishSkillEvent->PostEvent(FishSkillEventName::OnUseSkill, param);
}
bool FishSkillModule::CheckIsInSkillRange(const Ref<FishSkillParam>& param, const Ref<FishUnit>& target) {
    if (!target || target == param->owner) return false;
    if (glm::distance(target->unitTransform->Position(), param->owner->unitTransform->Position()) > param->range) return false;
    // The variable goes first, so that whoever handles the event finds the skill there.
    if (target->behaviorTree) target->behaviorTree->SetVariable("Skill", param);
    target->SendEvent(BDFishEventName::OnSkillEffected);
    return true;
}
