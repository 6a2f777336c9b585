/*
 * Answers whether an item is in force, which takes a current rod and the item equipped, and posts
 * when one has helped.
 */
#include "fishing/rod/FishingSkillModule.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"

SUPPLY(FishingSkillModule);

void FishingSkillModule::OnSkillEffected(const string& itemId) {
    FishingSkillEvent->PostEvent(FishingSkillEventName::OnSkillEffected, itemId);
}
bool FishingSkillModule::GetSkillStatus(const string& itemId) const {
    return FishingModule->currentRodVO && FishingModule->IsEquippedItem(itemId);
}
