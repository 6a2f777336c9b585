/*
 * Moves the hook through a round of fishing: hanging at the rod, thrown, sinking, pulled in and
 * back at the rod. Animation, touch events and clicks only set flags, forces and camera;
 * FixedUpdate reads the flags and decides who moves the hook: a fish that got away, the way home,
 * the pull of the player or plain physics. hookOnAir lasts from the throw to the first touch of
 * water or land, canTakeBackHook begins once the hook has sunk, and autoTakeBackHook once it has
 * left the water. Rounds end in ResetRodHook, which clears these flags, mostly by way of
 * OneFishingFinished.
 */
#include "fishing/rod/FishingRod.h"
#include "animation/SimpleState.h"
#include "config/fishing/FishCfg.h"
#include "figures/SkeletonAnimation.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/rod/FishingLines.h"
#include "fishing/rod/FishingSkillModule.h"
#include "fishing/sea/FishingCamController.h"
#include "fishing/sea/FishingSceneController.h"
#include "fishing/sea/FishingShip.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Renderer.h"
#include "graphics/Volume.h"
#include "physics/Physics2D.h"
#include "progress/TutorialModule.h"
#include "resources/Resources.h"
#include "scene/VolumeTween.h"

DESCRIBE(FishingRod, BaseObject, rodHook, rodProtectHook, rodHookedHook, originHookPos, baseThrowPoint, rodAnim, rodBoneFollower,
    hookBoneFollower, hookIcon, baitSprite, baitParticle, sinkParticle, updateBaitEffect, basicColor, smallColor, mediumColor,
    sinkDrag, rush, HoldStart, HoldEnd, AutoThrow, EndThrowing);

static constexpr float HookWeight = 5;    // times the world's gravity
static constexpr float WaterDrag = 5;     // until something holds the line: a fish, or his hand
static constexpr float HeldDrag = 200;

static void LookAt(FishingCamState state, const Ref<Entity>& follow = nullptr) {
    if (auto camera = FishingCamController::Instance()) camera->ChangeCamera(state, follow);
}
static bool IsFighting(const FishUnit& fish) {
    return fish.FishStatus() == FishStatus::Struggling || fish.FishStatus() == FishStatus::BeforeStopStruggle;
}
// Unlike FishUnit::ChangeStatus this starts no animation and does not call the status handler.
static void SetQuietly(const FishUnit& fish, FishStatus status) {    // nobody is told
    fish.PathController()->fishStatus = status;
    fish.PathController()->ChangeSpeed();
}

/// Leaves at 45 degrees and comes down at the end. A body that moves in steps falls half a step ahead.
static Vector2 LaunchVelocity(Vector2 start, Vector2 end, float gravity) {
    // At 45 degrees the hook would rise as far as it goes across, so gravity has to pull it down
    // by that much plus the difference in height. With 8 across and an end 2 below the start, fall
    // is 10.
    const float across = end.x - start.x, fall = start.y + std::abs(across) - end.y;
    // The flight takes sqrt(2 * fall / gravity), and the speed is the way across divided by that.
    // With a fall of 10 and a gravity of 20 it takes 1 second, so 8 across need a speed of 8. An
    // end on or above the 45 degree line cannot be reached and gives 0.
    const float speed = fall > 0 ? std::abs(across) * std::sqrt(gravity / fall / 2) : 0;
    // The extra upward speed makes up for the stepping: a gravity of 20 and a step of 0.02 add
    // 0.2.
    return {std::copysign(speed, across), speed + gravity * Frame::FixedStep / 2};
}

void FishingRod::OnAwake() {
    BaseObject::OnAwake();
    hookRb = rodHook->GetComponent<Rigidbody2D>();
    hingeJoint2D = rodHook->GetComponent<HingeJoint2D>();
    rodAnim->Initialize(false);
}

void FishingRod::OnEnable() {
    BaseObject::OnEnable();
    const auto& sea = FishingModule->FishingEvent;
    using Events = FishingEventName;
    Listen(sea, Events::OnHookTouchedWater, {this, &FishingRod::OnHookTouchedWater});
    Listen(sea, Events::OnHookTouchedWaterSink, {this, &FishingRod::OnHookTouchedWaterSink});
    Listen(sea, Events::OnHookTouchedGround, {this, &FishingRod::OnHookTouchedLand});
    Listen(sea, Events::OnHookTouchedDeck, {this, &FishingRod::OnHookTouchedLand});
    Listen(sea, Events::FishHookedStateChanged, {this, &FishingRod::OnFishHookedStateChanged});
    Listen(sea, Events::OnBaitBeEaten, {this, &FishingRod::OnBaitBeEaten});
    Listen(sea, Events::OnStartStruggle, {this, &FishingRod::OnStartStruggle});
    Listen(sea, Events::OnDisconnectFishingLine, {this, &FishingRod::OnDisconnectFishingLine});
    Listen(sea, Events::OnInitShip, {this, [this](const string&) { ResetRodHook(); }});
    Listen(sea, Events::OnBackToGround, {this, &FishingRod::OnBackToGround});
    Listen(sea, Events::OnChangeRod, {this, &FishingRod::OnChangeRod});
    Listen(sea, Events::OnSommonFish, {this, [this](const string& fishId) { StartRoutine(ShowGuest(fishId)); }});
    Listen(sea, Events::OnFirstPlay, {this, [this] { StartRoutine(ShowSea()); }});
    // The module gets these places before the reset, so that whoever asks it finds the ones of
    // this rod.
    FishingModule->hookTransform = rodHook;
    FishingModule->hookedHookTransform = rodHookedHook;
    FishingModule->rodProtectHook = rodProtectHook;
    FishingModule->baseThrowPoint = baseThrowPoint;
    ResetRodHook();
}
void FishingRod::OnStart() {
    BaseObject::OnStart();
    // The module must know rod and bait first, as InitBait reads the state of the hook from it.
    FishingModule->Init(FishingModule->GetCurrentFishingRodId(), FishingSceneController::Instance()->initialBait);
    InitBait();
}

void FishingRod::Play(const char* motion, const char* then) {
    // A motion with nothing after it loops; otherwise it plays once and the following one loops.
    rodAnim->state->Set(0, motion, !then);
    if (then) rodAnim->state->Queue(0, then, true);
}

// ---- at the rod

bool FishingRod::IsAtRest() const { return hingeJoint2D->Enabled(); }

void FishingRod::ResetRodHook() {
    // Without a scene nothing is reset; OnInitShip and OnBackToGround come here again later.
    if (!FishingSceneController::Instance()) return;
    MoveCameraToInit();
    hookOnAir = canTakeBackHook = autoTakeBackHook = isSwinging = throwForward = false;
    fugitive = nullptr;
    SetPulling(false);
    sinkParticle->Stop();
    rodHook->Position(originHookPos->Position());
    hookRb->velocity = Vector2(0);
    // Hold may have left the hook without gravity, and the next throw is reckoned with this value.
    hookRb->gravityScale = HookWeight;
    hingeJoint2D->Enabled(true);
    Play("normal_idle");
    FishingModule->intoOrOutOfWater = FishingModule->isStartFishing = false;
    FishingModule->OnEndFishingUI();
}
void FishingRod::MoveCameraToInit() {
    const auto sea = FishingSceneController::Instance();
    if (sea->isOnShip) LookAt(FishingCamState::FollowShip, sea->currentFishingShip->entity);
    else LookAt(FishingCamState::Shore);
}
void FishingRod::OnBackToGround() {
    FishingSceneController::Instance()->isOnShip = false;
    ResetRodHook();
}

void FishingRod::OnChangeRod(string rodId) {
    // The last character of the id chooses skin and bones: an id ending in 2 uses skin "2",
    // "rodPoint2" and "originHook2". The id must not be empty.
    const string look(1, rodId.back());
    rodAnim->skeleton->SetSkin(look);
    rodBoneFollower->SetBone("rodPoint" + look);
    hookBoneFollower->SetBone("originHook" + look);
    hookIcon->sprite = FishingModule->GetHookIcon(rodId);
}
void FishingRod::InitBait() {
    baitSprite->entity->SetActive(true);
    baitParticle->Play();
    // With no bait on the hook the colours stay as they were.
    if (!FishingModule->IsHookedBait()) return;
    const auto bait = FishingModule->GetHookState();
    // A state other than the three baits gives a fully transparent colour, so the sprite is active
    // but not seen.
    baitSprite->color = bait == HookState::BasicBait    ? basicColor
                        : bait == HookState::SmallBait  ? smallColor
                        : bait == HookState::MediumBait ? mediumColor
                                                        : Color(0, 0, 0, 0);
    baitParticle->startColor = baitParticle->startColor2 = baitSprite->color;
}
void FishingRod::OnBaitBeEaten() {
    baitSprite->entity->SetActive(false);
    baitParticle->Stop();
}
void FishingRod::ChangeFishToBait() {
    // Comes before InitBait, which colours the bait by the state that this call may change.
    const bool isBait = FishingModule->ChangeHookStateOnThrowing();
    updateBaitEffect->Play();
    if (auto fish = FishingModule->GetHookedFish(); fish && isBait) fish->entity->Destroy();
    InitBait();
}

// ---- the cast

void FishingRod::EndClickFishing(float heldSeconds) {
    if (!IsReady()) return;
    constexpr float FullCharge = 1.5f;
    // Full strength is reached after 1.5 seconds: 0.6 seconds give 0.4, a short tap still gives
    // 0.2, and longer holding stays at 1.
    holdingTime = std::clamp(heldSeconds / FullCharge, 0.2f, 1.0f);
    isSwinging = true;
    Play("normal_flip", "normal_fishidle");    // which says when to throw
    FishingModule->StartFishing();
    FishingModule->OnStartFishingUI();
}
void FishingRod::HoldEnd() {
    throwForward = true;
    const auto sea = FishingSceneController::Instance();
    if (sea->isOnShip) LookAt(FishingCamState::ThrowingOnShip, sea->currentFishingShip->entity);
    else LookAt(FishingCamState::ThrowingOnShore);
}
void FishingRod::Throw() {
    LookAt(FishingCamState::FollowHook, rodHook);
    if (auto camera = FishingCamController::Instance()) camera->TweenDistance(45, 3);
    VolumeTween::TweenWeight(rush, 0.8f, 1, 0, false, {});

    const auto sea = FishingSceneController::Instance();
    const auto& end = sea->throwEndPos;
    end->localPosition = {FishingModule->GetThrowDistance(holdingTime), 0, 0};
    // On a ship the aim moves along with the role: if he stands 3 to the right of his original
    // place, a distance of 10 becomes 13.
    if (sea->isOnShip) end->localPosition.x += sea->role->Position().x - sea->originPlayerPos->Position().x;
    // The hook has to be off the hinge before it gets its speed; from here on IsAtRest is false,
    // and Update no longer puts it back to the rod.
    hingeJoint2D->Enabled(false);
    hookOnAir = true;
    // LaunchVelocity reckons without drag, so what is left from the last round must go, or the
    // hook would fall short.
    hookRb->drag = 0;
    hookRb->velocity =
        LaunchVelocity(Vector2(rodHook->Position()), Vector2(end->Position()), -Physics2D::Gravity.y * hookRb->gravityScale);

    FishingModule->OnThrowingForward();
    InitBait();
    if (FishingModule->GetSkillStatus(FishingFuncItemId::AirPlane))
        FishingSkillModule->OnSkillEffected(FishingFuncItemId::AirPlane);
}
void FishingRod::EndThrowing() {
    isSwinging = throwForward = false;
    FishingModule->FishingEvent->PostEvent(FishingEventName::OnEndThrowing);
}

// ---- in the water

void FishingRod::OnHookTouchedWater() {
    // The hook is being carried by a fish that got away, and crossing the surface means nothing
    // then.
    if (fugitive) return;
    // The same event tells of both crossings. The first after a throw finds hookOnAir set and is
    // the way in; it sets intoOrOutOfWater, by which the next one is known as the way out. Each
    // flag is cleared when read, so further touches do nothing.
    if (std::exchange(hookOnAir, false)) {
        FishingModule->intoOrOutOfWater = true;
        // Made at the first splash and used again for later ones. If it cannot be loaded, camera
        // and sink particles are left out too, but the way out still works, as its flag is already
        // set.
        if (!spray) {
            if (auto pattern = LoadTemplate("Prefabs/Effect/FishingBaitCircleEffect"))
                spray = Instantiate(pattern, FishingSceneController::Instance()->effectParent)->GetComponent<ParticleSystem>();
            else return LogError("粒子不存在");
        }
        spray->entity->Position(rodHook->Position());
        spray->Play();
        if (auto camera = FishingCamController::Instance()) camera->TweenDistance(35, 5);
        sinkParticle->Play();
        return;
    }
    if (!std::exchange(FishingModule->intoOrOutOfWater, false)) return;
    FishingModule->isStartFishing = false;
    if (auto fish = FishingModule->GetHookedFish()) {
        fish->isOutOfWater = true;
        if (auto figure = fish->FindComponent<SkeletonAnimation>()) {
            figure->sortingLayer = SortingLayer::FishingWater;
            figure->sortingOrder = 50;
        }
        fish->ChangeStatus(FishStatus::HookedSuccess);
        Play("act_takein", "normal_idle");
    } else Play("act_takein2", "normal_idle");
    SetPulling(false);
    // From now on FixedUpdate brings the hook home by itself, and StartClickTakingBack refuses.
    autoTakeBackHook = true;
    sinkParticle->Stop();
    // The opening scene keeps its own camera.
    if (!FishingSceneController::Instance()->isPlayingCG) MoveCameraToInit();
}
void FishingRod::OnHookTouchedWaterSink() {
    canTakeBackHook = true;          // not before: it would be out again without passing the surface
    // Throw has set the drag to 0, so a value above that means the hook has been slowed or pulled
    // since.
    if (hookRb->drag > 0) return;    // on its way up
    hookRb->drag = FishingModule->GetSkillStatus(FishingFuncItemId::HugeHook) ? sinkDrag / 1.5f : WaterDrag;
}

void FishingRod::OnFishHookedStateChanged(Ref<FishUnit> fish) {
    // He may already be pulling when the fish bites, and that counts as dragging at once. An event
    // without a fish ends the dragging.
    isDragging = fish && startClickTakingBack;
    if (!fish) return;
    hookRb->drag = HeldDrag;
    sinkParticle->Play();
}
void FishingRod::OnStartStruggle(Ref<FishUnit> fish) {
    fish->isStruggling = true;
    // IncreaseClickDuration is given this time, so during a struggle it counts from the beginning
    // of the struggle and not from the earlier click.
    if (startClickTakingBack) lastClickTime = Frame::time;
}

void FishingRod::SetPulling(bool isOn) {
    const auto fish = FishingModule->GetHookedFish();
    const bool wasDragging = isDragging;
    startClickTakingBack = isOn;
    isDragging = isOn && fish;
    // The fish is told only when the dragging really changes; with no fish on the hook just the
    // click is noted.
    if (fish && isDragging != wasDragging) fish->UpdateSpeed();
}
void FishingRod::StartClickTakingBack() {
    // Pulling is possible only between the sinking and the way out of the water.
    if (!canTakeBackHook || autoTakeBackHook) return;
    lastClickTime = Frame::time;
    hookRb->drag = HeldDrag;
    SetPulling(true);
    Play("normal_idle2");
}
void FishingRod::EndClickTakingBack() {
    if (!startClickTakingBack) return;
    SetPulling(false);
    Play("normal_fishidle");
}

// Speed and gravity are taken away so that physics does not carry the hook off between two steps.
// The depth is kept. FixedUpdate gives the gravity back when nobody holds the hook any more.
void FishingRod::Hold(Vector3 place) {
    rodHook->Position({place.x, place.y, rodHook->Position().z});
    hookRb->velocity = Vector2(0);
    hookRb->gravityScale = 0;
}

/// As long as it hangs at the rod, it goes where that does, in the same picture.
void FishingRod::Update() {
    // The followers are brought up to date first, as the place of the hook is read right after.
    rodBoneFollower->boneFollower->Follow();
    hookBoneFollower->boneFollower->Follow();
    if (!IsAtRest()) return;
    rodHook->Position(originHookPos->Position());
    // The anchor goes along, or the joint would pull the hook back to where the rod was before.
    hingeJoint2D->connectedAnchor = Vector2(originHookPos->Position());
}
void FishingRod::FixedUpdate() {
    if (IsAtRest()) return;
    // The order matters: a fish that got away comes before the way home, and that before the
    // player. In the air none of the three applies, and the hook flies by physics alone.
    if (fugitive) Hold(fugitive->unitTransform->Position());
    else if (autoTakeBackHook) ComeHome();
    else if (canTakeBackHook) {
        hookRb->gravityScale = HookWeight;
        if (startClickTakingBack) Drag();
        // Asked for after Drag, which may just have ended the round.
        const auto fish = FishingModule->GetHookedFish();
        if (!fish) return;
        if (!startClickTakingBack) {
            FishingModule->DecreaseClickDuration();
            // The opposite of what Drag does: a tired fish is StopStruggle on a loose line and
            // OnHook while it is pulled.
            if (fish->FishStatus() == FishStatus::OnHook) SetQuietly(*fish, FishStatus::StopStruggle);
        }
        // In a fight the fish leads and the hook sits at its body, whatever Drag has just done
        // with it.
        if (IsFighting(*fish)) Hold(fish->unitTransform->Position());
    }
}
Vector2 FishingRod::WayHome() const { return Vector2(originHookPos->Position() - rodHook->Position()); }
Vector3 FishingRod::StepHome(float speed) const {
    const Vector2 way = WayHome();
    const float length = glm::length(way), step = speed * Frame::deltaTime;
    // The last step is cut to what is left, so the hook never shoots past: 30 at a step of 0.02
    // makes 0.6, but with 0.5 to go it moves 0.5. This also covers a way of zero, which could not
    // be divided by.
    return {length <= step ? way : way / length * step, 0};
}
void FishingRod::Drag() {
    // StepHome ends exactly at the rod, so a tiny tolerance is enough.
    if (glm::length(WayHome()) < 1e-5f) return OneFishingFinished();
    const auto fish = FishingModule->GetHookedFish();
    // An empty hook comes in twice as fast.
    const Vector3 move = StepHome(float(FishingModule->GetTakeUpSpeed()) * (fish ? 1 : 2));
    if (fish) {
        // A struggling fish gives way by only a share of the pull, depending on its kind.
        const float share = fish->FishStatus() == FishStatus::Struggling ? fish->FishUnitVO()->GetStruggleParamByType() : 1;
        fish->entity->Position(fish->entity->Position() + move * share);
        if (fish->FishStatus() == FishStatus::StopStruggle) SetQuietly(*fish, FishStatus::OnHook);
    }
    Hold(rodHook->Position() + move);
    FishingModule->IncreaseClickDuration(lastClickTime);    // the line may break
}

// ---- the way home

void FishingRod::ComeHome() {
    constexpr float Near = 0.1f;
    // Checked before moving, so the round ends in the step after the one that arrives.
    if (glm::length(WayHome()) <= Near) OneFishingFinished();
    else Hold(rodHook->Position() + StepHome(quickAutoTakeBack ? 50 : 30));
}
// Also called for a line that broke or a hook that came down on land after being in the water. The
// fish is hung on the hook first, so that it travels to the rod with it. EndFishing is last,
// because ResetRodHook still asks the module for the hooked fish when it stops the pulling.
void FishingRod::OneFishingFinished() {
    if (auto fish = FishingModule->GetHookedFish()) {
        fish->entity->SetParent(rodHook);
        // Both are cleared, as the body has swum away from its own entity and would hang beside
        // the hook.
        fish->entity->localPosition = fish->unitTransform->localPosition = Vector3(0);
        FishingModule->AddQuestFish(fish->fishUnitId, 1);
    }
    FishingModule->ResetClickDuration();
    ResetRodHook();
    FishingModule->EndFishing();
}

void FishingRod::OnHookTouchedLand(Ref<FishUnit>) {
    if (!IsAtRest() && !fugitive) StartRoutine(Land());
}
Routine FishingRod::Land() {
    // Has to be read before the flags are cleared in the next line.
    const bool hasFished = !hookOnAir;    // else it has missed the water
    hookOnAir = canTakeBackHook = autoTakeBackHook = false;
    // With the flags off FixedUpdate leaves the hook alone, and it drops freely for the second
    // that follows.
    hookRb->gravityScale = HookWeight;
    hookRb->drag = 0;
    co_await Seconds(1);
    if (IsAtRest() || hookOnAir) co_return;    // it has touched twice: that cast is over
    if (hasFished) OneFishingFinished();
    else ResetRodHook();
}

void FishingRod::OnDisconnectFishingLine(Ref<FishUnit> fish) {
    LookAt(FishingCamState::Stay);
    // The flags are cleared directly and not through SetPulling, which would call UpdateSpeed on
    // the hooked fish.
    canTakeBackHook = autoTakeBackHook = startClickTakingBack = isDragging = false;
    // From here on FixedUpdate keeps the hook at this fish until ResetRodHook lets go of it. The
    // event must bring a fish, as it is used without a check.
    fugitive = fish;
    fish->isHooked = fish->isStruggling = false;
    FishingModule->LineBroken();
    StartRoutine(LetGo());
}
Routine FishingRod::LetGo() {
    // For two seconds one sees the fish leave with the hook. The line was hidden by the same event
    // that started this and is shown again before the round is closed.
    co_await Seconds(2);
    if (auto rope = FishingSceneController::Instance()->fishingRodLineReal) rope->EnableLine(true);
    OneFishingFinished();
}

// ---- what else there is to see

Routine FishingRod::ShowGuest(string fishId) {
    co_await Seconds(0.5f);
    auto fish = FishingModule->GetClosestFollowFish(fishId, entity);
    if (!fish) {
        LogError("fish is null");
        co_return;
    }
    LookAt(FishingCamState::FollowFish, fish->unitTransform);
    co_await Seconds(5);
    // If another view has been chosen in these five seconds, such as that of a cast, it is left
    // alone.
    if (FishingModule->CamaState() == FishingCamState::FollowFish) MoveCameraToInit();
}

/// The first time: all of the sea, and its title.
Routine FishingRod::ShowSea() {
    const auto& events = FishingModule->FishingEvent;
    // Set before the waiting starts, so that a hook leaving the water meanwhile does not move the
    // camera.
    FishingSceneController::Instance()->isPlayingCG = true;
    LookAt(FishingCamState::CG);
    events->PostEvent(FishingEventName::StartCG);
    co_await Seconds(1);
    events->PostEvent(FishingEventName::ShowCGHeader_UI);
    co_await Seconds(3);
    OnAnimatorEndPlay();
}
void FishingRod::OnAnimatorEndPlay() {
    // From here a hook that leaves the water may move the camera again.
    FishingSceneController::Instance()->isPlayingCG = false;
    FishingModule->FishingEvent->PostEvent(FishingEventName::EndCG);
    MoveCameraToInit();
    BehaviorActionModule::Instance()->WaitDelay(1, {this, [] {
        TutorialModule->TriggerTutorial(TutorialId::Tutorial_Fishing_FirstPlay, TutorialTrigger_Fishing::OnCGEnd);
    }});
}
