#include "fishing/rod/FishingSkillModule.h"
#include "fishing/FishingEvents.h"

SUPPLY(FishingSkillModule);

void FishingSkillModule::OnSkillEffected(const string& itemId) { FishingSkillEvent->PostEvent(FishingSkillEventName::OnSkillEffected, itemId); }

// ---- not written yet
bool FishingSkillModule::GetSkillStatus(const string&) const { return false; }
void FishingSkillModule::SetSkillStatus(const string&, bool) {}
