#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct FishUnit;

ENUM(FishSkills, BoxPufferfishSkill);

/// What a fish does to those around it.
struct FishSkillParam : Object {
    Ref<FishUnit> owner;
    FishSkills skillName = FishSkills::BoxPufferfishSkill;
    float range = 0, duration = 0;    // seconds
};

/// Fish that do something to other fish.
struct FishSkillModule : BaseModule {
    void UseSkill(const Ref<FishSkillParam>& param);
    bool CheckIsInSkillRange(const Ref<FishSkillParam>& param, const Ref<FishUnit>& target);    // whom it reaches is told

    Ref<EventCenter> FishSkillEvent = New<EventCenter>();
};
