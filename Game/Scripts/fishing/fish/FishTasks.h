#pragma once
#include "fishing/fish/FishSkillModule.h"
#include "fishing/fish/FishUnit.h"
#include "units/ai/UnitTasks.h"

using SharedFishSkillParam = Shared<Ref<FishSkillParam>>;

/// The base of all that fish do in their trees. What a fish nearby does to others reaches it while it runs.
struct BaseFishingAct : BaseStaticObjectAct {
    void OnActionStart() override;
    void OnActionEnd() override;
    string OnCheckNodeComment() const override { return Format("请检查{0}的行为树变量Target是否设置", Holder()->name); }
    void UseSkill(Ref<FishSkillParam> param);
    virtual void OnUseSkill(const Ref<FishSkillParam>& param) {}

    Ref<FishUnit> fishUnit;                 // none: the figure is no fish
    Ref<FishSkillParam> skillOwnerParam;    // the last one
protected:
    bool IsGassed(const Ref<FishSkillParam>& param) const;    // by a puffer, and is none itself
    /// The body's way to a place. True: it is there.
    bool SwimTo(Vector3 place, float speed) const;
};
void FaceTowards(const FishUnit& fish, Vector3 place);

/// The base of all that they ask.
struct BaseFishCondition : BaseBDConditional, ModuleControl {
    void OnActionStart() override;
    Ref<FishUnit> fishUnit;
protected:
    bool IsNearHook() const;    // so near that it notices it
};
