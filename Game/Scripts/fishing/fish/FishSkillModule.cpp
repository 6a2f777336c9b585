#include "fishing/fish/FishSkillModule.h"
#include "fishing/FishingEvents.h"
#include "fishing/fish/FishUnit.h"

DESCRIBE(FishSkillParam, Object, owner, skillName, range, duration);

SUPPLY(FishSkillModule);

void FishSkillModule::UseSkill(const Ref<FishSkillParam>& param) { FishSkillEvent->PostEvent(FishSkillEventName::OnUseSkill, param); }

// ---- not written yet
bool FishSkillModule::CheckIsInSkillRange(const Ref<FishSkillParam>&, const Ref<FishUnit>&) { return false; }
