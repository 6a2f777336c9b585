/*
 * Dresses a fish in the figure and skin of its config row, chooses its animations and tells it
 * what happens around it. Init does the setting up and does nothing until fishUnitId is filled in;
 * LoadAnima and LoadAI then take figure and behaviour tree from the row of that id. The current
 * status is kept in the path controller, not here, so ChangeStatus plays a fitting animation and
 * passes the status on. Events of FishingModule switch the quest tip and the medal particles.
 */
#include "fishing/fish/FishUnit.h"
#include "animation/BaseAnimationSystem.h"
#include "animation/SpineAnimControl.h"
#include "behaviour/BehaviorTree.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishingQuestCfg.h"
#include "figures/SkeletonAnimation.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishGroupArea.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/sea/FishingSceneController.h"
#include "graphics/Lines.h"
#include "graphics/Particles.h"
#include "tweens/VokPlayTween.h"
#include "units/ai/AIDirectorTree.h"

DESCRIBE(BaseFishUnit, StaticObject);
DESCRIBE(FishUnit, BaseFishUnit, (fishUnitId), isLoadAI, isReloadAnima, unitTransform, unitBackTransform, hookPoint, headEffect,
    bubble, rareParticle, medalParticle, questTip, findTween, circleLineRenderer);

// ---- its figure

void BaseFishUnit::OnAwake() {
    StaticObject::OnAwake();
    animCtl = New<BaseSpineAnimSystem>();
    animCtl->Init(this, FindComponent<SkeletonAnimation>(true));
}
void BaseFishUnit::OnDestroy() {
    StaticObject::OnDestroy();
    animCtl->Destroy();
}
void BaseFishUnit::OnPlayAnimation(const string& name, const Action<>& success, bool isLoop) {
    StaticObject::OnPlayAnimation(name, success, isLoop);
    SpineAnimControl::PlayAnimation(animCtl->skAnim, name, isLoop, success);
}

void FishUnit::Play(string name, bool isLoop, const Action<>& onEnd) {
    animCtl->skAnim->Enabled(true);
    PlayAnimation(name, onEnd, isLoop);
}
// A figure without "normal_idle" falls back to "animation".
void FishUnit::PlayIdleAnim(bool isLoop, const Action<>& onEnd) {
    Play(animCtl->HasAnimation("normal_idle") ? "normal_idle" : "animation", isLoop, onEnd);
}
void FishUnit::PlaySwimAnim(bool isLoop, const Action<>& onEnd) {
    if (animCtl->HasAnimation("normal_swim")) Play("normal_swim", isLoop, onEnd);
}
// Falls back to swimming, and a figure with neither animation goes on with what it is playing;
// onEnd is then not called either.
void FishUnit::PlayStruggleAnim(bool isLoop, const Action<>& onEnd) {
    if (animCtl->HasAnimation("normal_struggle")) Play("normal_struggle", isLoop, onEnd);
    else PlaySwimAnim(isLoop, onEnd);
}
void FishUnit::PlayFindTween() {
    findTween->entity->SetActive(true);
    // The callback takes itself off before the way back, or the end of the reverse run would start
    // another one.
    findTween->SetOnFinished({this, [this] {
        findTween->RemoveAllOnFinished();
        findTween->PlayReverse();
    }});
    findTween->PlayForward();
}

// ---- what it is

FishUnit::~FishUnit() {
    // The controller keeps a pointer back to this fish, which must not outlive it.
    if (path.pointer) path.pointer->fishUnit = {};
}

Ref<FishUnitVO> FishUnit::FishUnitVO() const {
    // The row is cached and fetched again as soon as fishUnitId differs, so the id may be changed
    // at any time.
    if (!row || row->FishUnitId != fishUnitId) row = FishUnitCfg::Instance()->GetData(fishUnitId);
    return row;
}
Ref<FishRandomPathController> FishUnit::PathController() const {
    if (!path) path = unitTransform->GetComponent<FishRandomPathController>();
    return path;
}
FishType FishUnit::FishType() const { return FishUnitVO()->FishType; }
bool FishUnit::IsStatic() const { return FishUnitVO()->IsStatic(); }
float FishUnit::Speed() const {
    constexpr float AtLeisure = 0.22f;    // in the tank nobody hurries
    // A struggle has its own speed, which the tank does not slow down. Otherwise a Speed of 10
    // stays 10 in the sea and becomes 2.2 in the aquarium.
    return isStruggling ? FishUnitVO()->GetStruggleSpeed()
                        : float(FishUnitVO()->Speed) * (fishState == ::FishState::Aquarium ? AtLeisure : 1);
}

void FishUnit::OnAwake() {
    // The base comes first, as it makes the animCtl that LoadAnima reaches through Init.
    BaseFishUnit::OnAwake();
    Init();
}
void FishUnit::Init() {
    // Without an id there is no row to read, so Init has to be called again once the id is set.
    if (fishUnitId.empty()) return;
    if (isReloadAnima) LoadAnima();
    // The aquarium goes before isLoadAI: a fish there gets a swimming status and no tree, even if
    // the flag is set.
    if (fishState == ::FishState::Aquarium)
        ChangeStatus(IsStatic() ? ::FishStatus::Static_Swimming : ::FishStatus::Swimming);    // it needs no mind there
    else if (isLoadAI) LoadAI();
    originPos = unitTransform->Position();
    originUnitPos = entity->Position();

    if (auto sea = FishingSceneController::Instance()) bubble->ceiling = sea->seaLevel;
    rareParticle->entity->SetActive(FishUnitVO()->IsRare());
    // Grows by half a unit with each step of the type: type 1 gives 2, type 3 gives 3.
    rareParticle->entity->localScale = Vector3(float(FishType()) * 0.5f + 1.5f);
    medalParticle->maxCount = FishUnitVO()->AquariumAddMedal;
}
void FishUnit::LoadAnima() {
    const auto& figure = animCtl->skAnim;
    // Data and skin are set before Initialize, which builds the skeleton from them; the bones can
    // only be looked up afterwards.
    figure->skeletonData = FishUnitCfg::Instance()->GetUnitAnim(fishUnitId);
    figure->initialSkinName = FishUnitVO()->SkinName;
    figure->timeScale = spineTimeScale;
    figure->Initialize();
    // Puts the markers where the bones are. A figure that lacks one of the bones leaves that
    // marker in its place.
    for (auto& [bone, place] : {std::pair("mouth", hookPoint), {"HeadEffect", headEffect}})
        if (auto found = figure->skeleton->FindBone(bone)) place->Position(figure->PlaceOf(*found));
}
void FishUnit::LoadAI() {
    behaviorTree = GetOrAdd<BehaviorTree>();
    behaviorTree->startWhenEnabled = false;    // its director starts it
    behaviorTree->External(FishUnitVO()->GetBehaviorTree());
    // A kind without a tree stops here and gets no director. With one, a second call hands the new
    // tree to the director that is already there.
    if (!behaviorTree->External()) return;
    if (!aiDirectorTree) aiDirectorTree = New<AIDirectorTree>(this, behaviorTree);
    else aiDirectorTree->Init(behaviorTree);
    aiDirectorTree->CheckIsCanRun();
}

void FishUnit::SendEvent(const string& name) {
    if (behaviorTree) behaviorTree->SendEvent(name);
}

// ---- what it does

FishStatus FishUnit::FishStatus() const { return PathController()->fishStatus; }
void FishUnit::UpdateSpeed() { PathController()->ChangeSpeed(); }
// Struggling and idle animations play for a dead fish too; only the swimming one is held back. The
// status is stored before ChangeSpeed and the handler run, so that both can find the new one.
void FishUnit::ChangeStatus(::FishStatus status) {
    using enum ::FishStatus;
    if (status == Struggling) PlayStruggleAnim(true);
    else if (status == BeforeStopStruggle || status == StopStruggle || status == OnHook) PlayIdleAnim(true);
    else if (!isDied) PlaySwimAnim(true);
    const auto body = PathController();
    body->fishStatus = status;
    body->ChangeSpeed();
    body->ChangeStatusHandler();
}

void FishUnit::OnEnable() {
    BaseFishUnit::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::FishHookedStateChanged, {this, &FishUnit::OnHookedStateChanged});
    Listen(FishingModule->FishingEvent, FishingEventName::OnQuestChanged, {this, [this](string) { UpdateQuestTip(); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnAquariumLureChanged, {this, &FishUnit::OnLureChanged});
    // The events only tell of later changes, so the state of this moment is worked out here.
    UpdateQuestTip();
    OnLureChanged();
    if (aiDirectorTree) aiDirectorTree->CheckIsCanRun();
}
void FishUnit::OnDisable() {
    BaseFishUnit::OnDisable();
    if (aiDirectorTree) aiDirectorTree->CheckIsCanRun();
}
void FishUnit::OnDestroy() {
    BaseFishUnit::OnDestroy();
    // The area is held weakly and may be gone already.
    if (auto area = ownArea.Lock()) area->fishUnits.Remove(this);    // also one that was eaten
    // Taken out before it is called, so it cannot run a second time even if it leads back here.
    std::exchange(onDestroyAction, {})();
    aiDirectorTree = nullptr;
}
void FishUnit::OnHookedStateChanged(Ref<FishUnit> fish) {
    // The event reaches each listening fish, and those that are not meant drop out here, as they
    // do when it carries no fish.
    if (fish != this) return;
    // When the line breaks the rod clears isHooked but not hideCircle.
    isHooked = hideCircle = true;
    questTip->SetActive(false);
}
void FishUnit::OnLureChanged() {
    medalParticle->entity->SetActive(
        fishState == ::FishState::Aquarium && FishingModule->FishingDiskData()->GetAquariumLures() > 0);
}

// ---- what is shown about it

void FishUnit::UpdateQuestTip() {
    const auto quest = FishingModule->GetRunningQuestVO();
    // isQuestTarget remains true for a hooked fish; only the tip is hidden.
    isQuestTarget = quest && quest->GetType() == FishingQuestType::HookFish && quest->GetId() == fishUnitId;
    questTip->SetActive(isQuestTarget && !isHooked);
}
void FishUnit::ShowRange(bool isOn) {
    const auto& circle = circleLineRenderer;
    circle->entity->SetActive(isOn && !hideCircle);
    // A hidden circle keeps its old points, as they are worked out anew at the next showing.
    if (!circle->entity->IsActive()) return;
    constexpr int Points = 36;
    const float range = FishingModule->GetFishHookRange(this);
    circle->points.Clear();
    for (int i = 0; i < Points; ++i) {
        // Goes round in steps of 10 degrees from straight up: point 0 is (0, range), point 9 is
        // (-range, 0). The last is at 350 degrees, so the first is not repeated.
        const float turn = glm::radians(float(i) * 360 / Points);
        circle->points.Add(Vector3(-std::sin(turn), std::cos(turn), 0) * range);
    }
}
void FishUnit::LateUpdate() {
    bubble->entity->localPosition = medalParticle->entity->localPosition =
        unitTransform->localPosition;    // they rise, however it turns
    if (isQuestTarget) questTip->Position(headEffect->Position());
    if (circleLineRenderer->entity->IsActive()) circleLineRenderer->entity->Position(unitTransform->Position());
}
