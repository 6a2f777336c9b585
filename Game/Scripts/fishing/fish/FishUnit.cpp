#include "fishing/fish/FishUnit.h"
#include "animation/BaseAnimationSystem.h"
#include "behaviour/BehaviorTree.h"
#include "config/fishing/FishCfg.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/fish/FishRandomPathController.h"
#include "graphics/Lines.h"
#include "graphics/Particles.h"
#include "tweens/VokPlayTween.h"
#include "units/ai/AIDirectorTree.h"

DESCRIBE(BaseFishUnit, StaticObject);
DESCRIBE(FishUnit, BaseFishUnit, (fishUnitId), isLoadAI, isReloadAnima, unitTransform, unitBackTransform, hookPoint, headEffect, bubble, rareParticle, medalParticle,
         questTip, findTween, circleLineRenderer);

Ref<::FishUnitVO> FishUnit::FishUnitVO() const { return FishUnitCfg::Instance()->GetData(fishUnitId); }
::FishType FishUnit::FishType() const { return FishUnitVO()->FishType; }
bool FishUnit::IsStatic() const { return FishUnitVO()->IsStatic(); }
Ref<FishRandomPathController> FishUnit::PathController() const { return unitTransform ? unitTransform->GetComponent<FishRandomPathController>() : nullptr; }
void FishUnit::SendEvent(const string& name) { if (behaviorTree) behaviorTree->SendEvent(name); }
::FishStatus FishUnit::FishStatus() const {
    auto path = PathController();
    return path ? path->fishStatus : ::FishStatus::None;
}

// ---- not written yet
void FishUnit::Init() {}
void FishUnit::ChangeStatus(::FishStatus) {}
float FishUnit::Speed() const { return 0; }
void FishUnit::PlayIdleAnim(bool, const Action<>&) {}
void FishUnit::PlaySwimAnim(bool, const Action<>&) {}
void FishUnit::PlayStruggleAnim(bool, const Action<>&) {}
void FishUnit::PlayFindTween() {}
void FishUnit::UpdateQuestTip() {}
