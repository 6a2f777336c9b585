// What fish do about a hook, and what they do to one another.
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/fish/FishTasks.h"
#include "fishing/rod/FishingSkillModule.h"
#include "fishing/sea/FishingSceneController.h"
#include "graphics/Particles.h"
#include "resources/Resources.h"
#include "ui/TopMiddleMessage.h"

using Modules = ModuleControl;

namespace {

// ---- what they ask

/// There is something on the hook that it wants.
struct BDHasHookedFishCondition : BaseFishCondition {
    TaskStatus OnActionUpdate() override;
    // The part that differs between kinds of fish. A derived condition overrides only this and
    // keeps the shared tests of OnActionUpdate for the cast, the distance and a fish that was set
    // free.
    virtual bool WantsIt() const {
        return FishingModule->IsFishCanEatCurrentBait(fishUnit) || FishingModule->IsGoingToAttactHookFish(fishUnit);
    }
};
/// A whale takes any bait, and small fish.
struct BDHasHookedFishCondition_Whale : BDHasHookedFishCondition {
    bool WantsIt() const override { return FishingModule->IsHookedBait() || FishingModule->IsMatchBait(HookState::Small); }
};
// Asks whether a fish of the kind followTo can be found from where this one is. The one found is
// not kept, so whoever follows has to search again.
struct BDIsFindFollowToCondition : BaseFishCondition {
    TaskStatus OnActionUpdate() override {
        return FishingModule->GetClosestFollowFish(followTo, fishUnit->entity) ? TaskStatus::Success : TaskStatus::Failure;
    }
    string followTo;
};
/// One of these fights on the hook.
struct BDIsFishHookedCondition : BaseFishCondition {
    TaskStatus OnActionUpdate() override;
    // Kinds by their fishUnitId. An empty list never matches.
    List<string> targetFish;
};
/// The hook has passed the surface, since this fish began to ask.
struct BDIsFishRisedToWaterCondition : BaseFishCondition {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override {
        // The event only raises the flag, and the answer is given at the next update. A fish with
        // isOnFreed set gets Failure even when the hook has passed.
        return isTouchedWater && !fishUnit->isOnFreed ? TaskStatus::Success : TaskStatus::Failure;
    }
    void OnActionEnd() override;
    void OnTouchedWater() { isTouchedWater = true; }
    bool isTouchedWater = false;
};
struct BDIsInRangeCondition : BaseFishCondition {
    TaskStatus OnActionUpdate() override { return IsNearHook() ? TaskStatus::Success : TaskStatus::Failure; }
};
/// Never says yes: as long as it is asked, the fish looks at the rod.
struct BDIsStopStruggleCondition : BaseFishCondition {
    TaskStatus OnActionUpdate() override;
};

// ---- to the hook

struct BDFishCatchHook : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    void OnUseSkill(const Ref<FishSkillParam>& param) override {
        if (IsGassed(param)) forgetsAt = Frame::time + param->duration;
    }
private:
    // When the gas makes it give up, in frame time; 0 while no gas has reached it. Gassed at 12
    // for 3 seconds, it fails from 15 on, and another cloud before that sets the time anew.
    double forgetsAt = 0;
};
/// It is there: bites, eats, or finds nothing.
struct BDFishTouchHook : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    void OnUseSkill(const Ref<FishSkillParam>& param) override {
        // Only one that is already dazed by the puffer is held longer; at 0 the skill changes
        // nothing. Dazed until 20.5 and met by a skill of 3 seconds at 20.4, it waits until 23.4.
        if (dazedUntil > 0) dazedUntil = Frame::time + param->duration;
    }
private:
    double dazedUntil = 0;
};
/// A whale only cares for the puffer. Baits it eats in passing.
struct BDFishTouchHook_Whale : BaseFishingAct {
    void OnActionStart() override;
    // Seconds from the bite on the puffer until the action succeeds.
    float waitTime = 0;
};
struct BDFishCatchHook_Whale : BaseFishingAct {
    void OnActionStart() override;
};
struct BDFishAttack : BaseFishingAct {
    void OnActionStart() override;
};

// ---- on it

/// Fights for some seconds, rests, and fights again.
struct BDFishStruggle : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    bool stopStruggle = false;    // it has given up
private:
    void Begin(FishStatus next);
    FishStatus phase = FishStatus::None;    // none: it never fights
    // Frame time at which the phase ends. It means nothing while phase is None.
    double until = 0;
};
struct BDFishStopStruggle : BaseFishingAct {
    void OnActionStart() override;
};
/// Holds on to a friend who hangs there, and makes him heavier.
struct BDFishProtectTarget : BaseFishingAct {
    void OnActionStart() override;
    TaskStatus OnActionUpdate() override;
    void OnActionEnd() override;
    Ref<FishUnit> protectFish;
    bool hooked = false;    // holds on
};

// ---- skills

struct BDFishEffect_Gas : BaseFishingAct {
    void OnActionStart() override;
    // Made at the first use and kept for later ones, so one fish does not gather clouds.
    Ref<ParticleSystem> gasParticle;
    float range = 0, duration = 0;
};
/// Was it one of these?
struct BDFishEffectedBySkill : BaseFishingAct {
    void OnActionStart() override;
    // The kind whose skill counts, compared with the owner of skillParam and not with the fish
    // that asks.
    string fishId;
    SharedFishSkillParam skillParam;
};

}    // namespace

DESCRIBE(BaseFishCondition, BaseBDConditional);
DESCRIBE(BDHasHookedFishCondition, BaseFishCondition);
DESCRIBE(BDHasHookedFishCondition_Whale, BDHasHookedFishCondition);
DESCRIBE(BDIsFindFollowToCondition, BaseFishCondition, followTo);
DESCRIBE(BDIsFishHookedCondition, BaseFishCondition, targetFish);
DESCRIBE(BDIsFishRisedToWaterCondition, BaseFishCondition);
DESCRIBE(BDIsInRangeCondition, BaseFishCondition);
DESCRIBE(BDIsStopStruggleCondition, BaseFishCondition);
DESCRIBE(BDFishCatchHook, BaseFishingAct);
DESCRIBE(BDFishTouchHook, BaseFishingAct);
DESCRIBE(BDFishTouchHook_Whale, BaseFishingAct, waitTime);
DESCRIBE(BDFishCatchHook_Whale, BaseFishingAct);
DESCRIBE(BDFishAttack, BaseFishingAct);
DESCRIBE(BDFishStruggle, BaseFishingAct, stopStruggle);
DESCRIBE(BDFishStopStruggle, BaseFishingAct);
DESCRIBE(BDFishProtectTarget, BaseFishingAct);
DESCRIBE(BDFishEffect_Gas, BaseFishingAct, range, duration);
DESCRIBE(BDFishEffectedBySkill, BaseFishingAct, fishId, skillParam);

// ---- what they ask

void BaseFishCondition::OnActionStart() { fishUnit = Holder()->GetComponent<FishUnit>(); }
// Without a hook the distance counts as Furthest, which fails the first comparison. That one also
// spares the call of GetFishHookRange for distant fish, and it caps every range at 10: a fish with
// range 12 does not notice a hook at 11. With range 5 and the hook at 7 the second comparison says
// no.
bool BaseFishCondition::IsNearHook() const {
    constexpr float Furthest = 10;    // from where any fish notices a hook: most need not look closer
    const auto& hook = FishingModule->hookedHookTransform;
    const float distance = hook ? glm::distance(fishUnit->unitTransform->Position(), hook->Position()) : Furthest;
    return distance < Furthest && distance < FishingModule->GetFishHookRange(fishUnit);
}

TaskStatus BDHasHookedFishCondition::OnActionUpdate() {
    // The state of the cast is asked first, since it is the same for all fish. Distance and taste
    // are only looked at if a bite is possible at all.
    const bool canBite = FishingModule->IsStartFishing() && !FishingModule->CheckHookIsNoneOrEmpty() && !fishUnit->isOnFreed;
    return canBite && IsNearHook() && WantsIt() ? TaskStatus::Success : TaskStatus::Failure;
}
TaskStatus BDIsFishHookedCondition::OnActionUpdate() {
    const auto fish = FishingModule->GetHookedFish();
    // The hook may be empty, so the null test stands first. A fish already lifted out of the water
    // no longer counts as fighting.
    return fish && !fish->isOutOfWater && targetFish.Contains(fish->fishUnitId) ? TaskStatus::Success : TaskStatus::Failure;
}
// The base has to run too, for it finds the fishUnit that OnActionUpdate reads. The listener added
// here is taken away in OnActionEnd with the same object and method; if the two differed, the
// event would go on calling a condition that has ended.
void BDIsFishRisedToWaterCondition::OnActionStart() {
    BaseFishCondition::OnActionStart();
    FishingModule->FishingEvent->AddListener(
        FishingEventName::OnHookTouchedWater, {this, &BDIsFishRisedToWaterCondition::OnTouchedWater});
}
void BDIsFishRisedToWaterCondition::OnActionEnd() {
    FishingModule->FishingEvent->RemoveListener(
        FishingEventName::OnHookTouchedWater, {this, &BDIsFishRisedToWaterCondition::OnTouchedWater});
}
TaskStatus BDIsStopStruggleCondition::OnActionUpdate() {
    // Without a rod point the fish keeps its direction and the condition still goes on running.
    if (auto rod = FishingModule->baseThrowPoint) FaceTowards(*fishUnit, rod->Position());
    return TaskStatus::Running;
}

// ---- to the hook

void BDFishCatchHook::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // The action can start again on the same object. A time left from the last run would already
    // be past and would end the new one at its first update.
    forgetsAt = 0;
    if (!fishUnit) return;
    fishUnit->ChangeStatus(FishStatus::CatchHook);    // which takes it there
    fishUnit->PlayFindTween();
}
TaskStatus BDFishCatchHook::OnActionUpdate() {
    constexpr float Near = 1.2f;
    if (!fishUnit || (forgetsAt > 0 && Frame::time >= forgetsAt)) return TaskStatus::Failure;
    const auto& hook = FishingModule->hookedHookTransform;
    // The hook can vanish or leave the water while the fish is on its way, so this is asked at
    // every update and not only at the start.
    if (!hook || !FishingModule->IntoOrOutOfWater()) return TaskStatus::Failure;
    // Measured in x and y only: a difference in z must not keep a fish from arriving.
    auto away = [&](const Ref<Entity>& part) { return glm::distance(Vector2(part->Position()), Vector2(hook->Position())); };
    constexpr float There = 0.01f;    // the mouth of a large one may be past it by then
    // Either the mouth is within 1.2 or the body is practically on the hook. If the mouth sits 2
    // ahead of the body, a body that has arrived leaves the mouth 2 away, and without the second
    // test the fish would stay there for good.
    return away(fishUnit->hookPoint) < Near || away(fishUnit->unitTransform) < There ? TaskStatus::Success : TaskStatus::Running;
}

/// A barb is used up on it.
static bool TouchesBarb(FishUnit& fish) {
    // True means that the bite ends here: the callers then neither hook the fish nor let it eat
    // the bait. They ask IsHookedBait first, so a hooked fish never costs a barb.
    if (!Modules::FishingSkillModule->GetBarbStatus()) return false;
    Modules::FishingModule->RemoveTempItem(ItemCount::Of(FishingFuncItemId::Barb, 1));
    Modules::FishingSkillModule->OnSkillEffected(FishingFuncItemId::Barb);
    fish.SendEvent(BDFishEventName::OnTouchedBarb);
    return true;
}
void BDFishTouchHook::OnActionStart() {
    BaseFishingAct::OnActionStart();
    dazedUntil = 0;
    // Failure is set beforehand, so each early return below means that nothing was caught. Only a
    // fish that really hangs on the hook changes it to success.
    TaskFailure();
    if (!fishUnit || FishingModule->CheckHookIsNoneOrEmpty()) return;
    if (FishingModule->IsGoingToAttactHookFish(fishUnit)) {
        constexpr float Breath = 0.5f;    // until the puffer puffs
        // Asked before AttackFish, so that the answer does not depend on what the attack leaves on
        // the hook.
        const bool isPuffer = FishingModule->GetHookedFish()->fishUnitId == FishIdNames::BoxPufferfish;
        FishingModule->AttackFish(fishUnit);
        if (!isPuffer) return;
        // From here OnActionUpdate goes by the clock: Running for half a second, then Failure.
        // That keeps the attacker in place long enough for the gas to reach it, and OnUseSkill
        // then prolongs the wait.
        dazedUntil = Frame::time + Breath;
        fishUnit->ChangeStatus(FishStatus::Stop);
        fishUnit->PlayIdleAnim(true);
    } else if (FishingModule->IsHookedBait() && !TouchesBarb(*fishUnit)) {
        // Asked before the ordinary bite, because this kind takes the bait without being hooked.
        // The bait is gone and the action still counts as failed.
        if (FishingModule->IsFishCanEatBaitThenFlee(fishUnit)) return FishingModule->EatBait(fishUnit);
        if (!FishingModule->IsFishCanEatCurrentBait(fishUnit)) return;
        FishingModule->FishHooked(fishUnit);
        TaskSuccess();
    }
}
TaskStatus BDFishTouchHook::OnActionUpdate() {
    // Zero says that no puffer was attacked, so the result of OnActionStart stands.
    if (dazedUntil == 0) return Status();
    return Frame::time < dazedUntil ? TaskStatus::Running : TaskStatus::Failure;
}

/// True: it hangs there now, with the puffer inside.
static bool BitesAsWhale(const Ref<FishUnit>& whale, bool takesOthers) {
    const auto& sea = Modules::FishingModule;
    if (!whale || sea->CheckHookIsNoneOrEmpty()) return false;
    // Something lives on the hook. The puffer makes the whale the hooked fish; another one is
    // eaten off the hook only if takesOthers is set, and then the player is told what the whale
    // would like.
    if (sea->IsGoingToAttactHookFish(whale)) {
        if (sea->GetHookedFish()->fishUnitId == FishIdNames::BoxPufferfish) {
            sea->FishHooked(whale);
            return true;
        }
        if (!takesOthers) return false;
        TopMiddleMessage::Show("似乎只对圆鼓鼓河豚感兴趣……");
        sea->BaitBeEaten();
    } else if (sea->IsHookedBait() && !TouchesBarb(*whale)) sea->EatBait(whale);
    // Eating a bait, touching a barb and ignoring the hook all end here: the whale is still free.
    return false;
}
void BDFishTouchHook_Whale::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // With true, a small fish other than the puffer is lost to the whale as well. The wait delays
    // only the success, for the whale is on the hook already.
    if (BitesAsWhale(fishUnit, true)) SucceedAfter(waitTime);
    else TaskFailure();
}
void BDFishCatchHook_Whale::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // With false, a hooked fish that is no puffer is left alone and no message appears.
    if (!BitesAsWhale(fishUnit, false)) TaskFailure();
}
void BDFishAttack::OnActionStart() {
    BaseFishingAct::OnActionStart();
    if (FishingModule->IsHookedBait()) return;
    // The hooked fish may have gone or changed since the tree chose this action, so it is asked
    // again right before the attack.
    if (!fishUnit || !FishingModule->IsGoingToAttactHookFish(fishUnit)) return TaskFailure();
    FishingModule->AttackFish(fishUnit);
    TaskSuccess();
}

// ---- on it

void BDFishStruggle::OnActionStart() {
    BaseFishingAct::OnActionStart();
    phase = FishStatus::None;
    if (!fishUnit) return;
    // One that has given up succeeds before its status is touched or a phase begins.
    if (stopStruggle) return TaskSuccess();
    const auto sea = FishingSceneController::Instance();
    // Small fish fight only if the scene allows it or they are rare; larger ones always do.
    // Without a scene only the rare exception is left. For the others phase stays None, which
    // sends them straight to StopStruggle and switches off the clock in OnActionUpdate.
    if (fishUnit->FishType() != FishType::Small || (sea && sea->smallFishCanStruggle) || fishUnit->FishUnitVO()->IsRare())
        Begin(FishStatus::Struggling);
    fishUnit->ChangeStatus(phase == FishStatus::None ? FishStatus::StopStruggle : phase);
}
// Sets only the phase and its end. ChangeStatus is left to the callers, because OnActionUpdate
// also comes here when the fish has already changed its status by itself. A fight begun at 10 with
// 5 seconds drawn ends at 15, BeforeStopStruggle lasts until 16, and with a StruggleCD of 3 the
// next fight begins at 19.
void BDFishStruggle::Begin(FishStatus next) {
    const auto kind = fishUnit->FishUnitVO();
    auto seconds = [](const Ref<MinMaxRandomData>& range) { return float(Random(range->min, range->max)); };
    phase = next;
    until = Frame::time + (next == FishStatus::Struggling        ? seconds(kind->StruggleDuration)
                              : next == FishStatus::StopStruggle ? seconds(kind->StruggleCD)
                                                                 : 1);
}
TaskStatus BDFishStruggle::OnActionUpdate() {
    // Out of the water or dead, the fish keeps its phase and the clock is no longer looked at.
    if (phase == FishStatus::None || fishUnit->isOutOfWater || fishUnit->isDied) return Status();
    const auto status = fishUnit->FishStatus();
    // OnHook counts as rest too, so a fish that merely hangs there gets its full pause before it
    // fights again.
    const bool rests = status == FishStatus::StopStruggle || status == FishStatus::OnHook;
    if (rests && phase != FishStatus::StopStruggle) Begin(FishStatus::StopStruggle);    // its way has ended before its time
    else if (Frame::time >= until) {
        Begin(phase == FishStatus::Struggling           ? FishStatus::BeforeStopStruggle
              : phase == FishStatus::BeforeStopStruggle ? FishStatus::StopStruggle
                                                        : FishStatus::Struggling);
        // Only a phase that ended by the clock is passed on to the fish. In the branch above it
        // rests already.
        fishUnit->ChangeStatus(phase);
    }
    return Status();
}
void BDFishStopStruggle::OnActionStart() {
    BaseFishingAct::OnActionStart();
    if (fishUnit) FishingModule->OnStopStruggle(fishUnit);
}

void BDFishProtectTarget::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // Remembered to notice a change: another fish on the hook, even of the same kind, ends the
    // protection.
    protectFish = FishingModule->GetHookedFish();
    hooked = false;
    if (!fishUnit) return;
    fishUnit->ChangeStatus(FishStatus::Stop);
    fishUnit->PlaySwimAnim(true);
}
TaskStatus BDFishProtectTarget::OnActionUpdate() {
    const auto& hook = FishingModule->rodProtectHook;
    // Tested at every update, since the friend can be landed, lost or eaten while this one swims
    // to him or holds on. The failure leads to OnActionEnd, which gives the added strength back.
    if (!fishUnit || !protectFish || protectFish != FishingModule->GetHookedFish() || !FishingModule->IntoOrOutOfWater() || !hook)
        return TaskStatus::Failure;
    // Once it holds on, it is put on the hook at each update and so follows wherever the line is
    // pulled.
    if (hooked) fishUnit->unitTransform->Position(hook->Position());
    else if (SwimTo(hook->Position(), 1.5f * float(fishUnit->FishUnitVO()->Speed))) {
        hooked = true;
        // Added once, at the moment of arrival, because the branch above catches all later
        // updates. OnActionEnd subtracts the same amount.
        FishingModule->AddAdditionalFishStrength(fishUnit->FishUnitVO()->Strength);
        fishUnit->PlayStruggleAnim(true);
    } else FaceTowards(*fishUnit, hook->Position());
    return TaskStatus::Running;
}
void BDFishProtectTarget::OnActionEnd() {
    BaseFishingAct::OnActionEnd();
    // The exchange gives the strength back once, and only if it was added; a fish that never
    // arrived changes nothing. With friends of 30 and 20 the sum is 50, and when the first lets go
    // 20 must remain, so it subtracts and does not reset.
    if (std::exchange(hooked, false))
        FishingModule->AddAdditionalFishStrength(-fishUnit->FishUnitVO()->Strength);    // others may hold on
}

// ---- skills

void BDFishEffect_Gas::OnActionStart() {
    BaseFishingAct::OnActionStart();
    // Stands until the skill has been used. Without the template there is neither a cloud nor an
    // effect on others.
    TaskFailure();
    if (!fishUnit) return;
    if (!gasParticle) {
        const auto pattern = LoadTemplate("Prefabs/Effect/Fish_1108_Gas");
        if (!pattern) return LogError("粒子不存在");
        gasParticle = Instantiate(pattern, fishUnit->entity)->GetComponent<ParticleSystem>();
    }
    // The cloud is kept from use to use while the fish swims on, so it is brought to its present
    // place each time.
    gasParticle->entity->Position(fishUnit->unitTransform->Position());
    // With a range of 6 the puffs start in a shape scaled to 3 and are themselves 3 to 6 large.
    gasParticle->shapeScale = Vector3(range / 2);    // half of the cloud's size lies in its puffs
    gasParticle->startSize = {range / 2, range};
    gasParticle->Play();
    auto skill = New<FishSkillParam>();
    // BDFishEffectedBySkill tells by the owner whose skill it was.
    skill->owner = fishUnit;
    skill->range = range;
    skill->duration = duration;
    FishSkillModule->UseSkill(skill);
    TaskSuccess();
}
void BDFishEffectedBySkill::OnActionStart() {
    BaseFishingAct::OnActionStart();
    const Ref<FishSkillParam> skill = skillParam;
    // The shared parameter may be empty, or its owner missing; both count as not affected.
    if (skill && skill->owner && skill->owner->fishUnitId == fishId) TaskSuccess();
    else TaskFailure();
}
