/*
 * Shoots pooled objects described by config rows and gives them back when they end.
 * InjectCreaterUtil checks row and template, takes an instance, hands it its parameters and calls
 * Shoot, which runs OnInitHandle, OnShootHandle and OnShootEndHandle in that order. The kinds
 * override some of these steps and can add ends of their own to those by distance, time, linked
 * animation or owner. PlayFinish acts once per shot; SetDead then takes off listeners and pending
 * calls, because the same object will be shot again.
 */
#include "scene/injects/BaseInject.h"
#include "config/settings/InjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "core/Whim.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "frame/LevelManager.h"
#include "graphics/Particles.h"
#include "sound/AudioModule.h"
#include "town/links/SceneBuildLinkModule.h"
#include "tweens/VokPlayTween.h"
#include "units/SceneUnit.h"

DESCRIBE(BaseInject, PoolObject, OnDeadTimeEnd);
DESCRIBE(PrefabInject, BaseInject, needUpdateMove);
DESCRIBE(ParticlePrefabInject, PrefabInject, particleSystems, checkEndingTime, deadIdle, StartToEnd, OnPlayEnd);
DESCRIBE(PrefabInject_PlayTween, PrefabInject, playTween);
DESCRIBE(PrefabInject_Butterfly, PrefabInject, skeleton, playAnimationName, randomSkins, playTimeMin, playTimeMax, PlayEnd);
DESCRIBE(PrefabInject_Spine, PrefabInject, skeleton, playAnimationName, randomAnimations, randomSkins, loop, FadeAway, End);

// ---- its way

void BaseInject::Shoot() {
    OnInitHandle();
    OnShootHandle();
    OnShootEndHandle();
}
void BaseInject::OnInitHandle() {
    injectVo = InjectCfg::Instance()->GetData(injectId);
    // From the pool the object may still carry the angle and mirroring of its last shot.
    entity->localRotation = Vector3(0);
    entity->localScale = Vector3(1);
    // A direction.x of 0 counts as left, so a shot straight up is mirrored under FollowSpeed.
    const bool goesRight = direction.x > 0;
    if (injectVo->InjectRotateWithDirType == InjectRotateWithDirType::FollowSpeed) entity->localScale.x = goesRight ? 1 : -1;
    if (injectVo->InjectRotateWithDirType == InjectRotateWithDirType::RevSpeed) entity->localScale.x = goesRight ? -1 : 1;
    // The shot starts under the parent it was given and moves to its owner after 0.1 seconds. The
    // captured param tells whether it is still the same shot, as the object may have been recycled
    // and shot again meanwhile.
    if (injectVo->InjectFollowType == InjectFollowType::FollowPointOutToOwner)
        BehaviorActionModule::Instance()->WaitDelay(0.1f, {Weak(this), [this, shot = injectParam] {
            if (isFlying && shot == injectParam && ShootOwner()) entity->SetParent(ShootOwner()->entity);
        }});
    MovePosition(MovePosition() + Vector3(0, 0, injectVo->OffsetZ));
    deadDistance = 0;
    bornPos = MovePosition();
    speedX = injectVo->SpeedX;
    speedY = injectVo->SpeedY;
    speedZ = injectVo->SpeedZ;
    loopPlay = false;
    isFlying = true;
}
void BaseInject::OnShootHandle() {
    const auto limit = ParseNumber<float>(injectVo->DeadParam);
    // Each DeadType but none must come with a number, which the lines below read without asking
    // again.
    if (injectVo->DeadType != InjectDeadType::none && !limit) throw Error("the inject {0} needs a number in DeadParam", injectId);
    if (injectVo->DeadType == InjectDeadType::deadByDistance) deadDistance = *limit;
    CancelDeadByTime();
    if (injectVo->DeadType == InjectDeadType::deadByTime) Invoke("OnDeadTimeEnd", *limit);
    if (auto owner = ShootOwner())
        owner->StaticObjectEvent->AddListener(StaticObjectEventName::OnAnimationEnd, {Weak(this), &BaseInject::OnAnimationEnd});
}
void BaseInject::OnUpdateHandle() {
    // The check for the end sits behind the same switch: without move updates, neither
    // deadDistance nor the particle count is looked at from here.
    if (!NeedUpdateMove()) return;
    MovePosition(MovePosition() + OnAddDistance());
    OnCheckDead();
}
Vector3 BaseInject::GetDefaultAddDistance() const {
    // SpeedX runs along direction, SpeedY and SpeedZ along fixed axes: direction (-1, 0, 0) with
    // speeds 4, 1 and 0 gives (-4, 1, 0) a second.
    return (direction * SpeedX() + Vector3(0, SpeedY(), SpeedZ())) * Frame::deltaTime;
}
void BaseInject::OnCheckDead() {
    // Only x and y count for the distance, and a deadDistance of 0 sets no limit.
    if (deadDistance > 0 && glm::distance(Vector2(bornPos), Vector2(MovePosition())) >= deadDistance) PlayFinish();
}
void BaseInject::OnAnimationEnd(string name) {
    if (injectVo->LinkAnimationEnd && name == injectParam->linkAnimationName) PlayFinish();
}
void BaseInject::PlayFinish() {
    // Several ends may come for one shot, but only the first passes, so that the object enters the
    // pool once.
    if (!std::exchange(isFlying, false)) return;
    SetDead();
}
void BaseInject::SetDead() {
    if (auto owner = ShootOwner()) {
        owner->CheckInjectsDead -= {Weak(this), &BaseInject::PlayFinish};
        owner->StaticObjectEvent->RemoveListener(
            StaticObjectEventName::OnAnimationEnd, {Weak(this), &BaseInject::OnAnimationEnd});
    }
    // A call still pending, such as FadeAway or PlayEnd, would otherwise strike the next shot of
    // this object.
    CancelInvoke();
    OnInjectDeadHandle();
    injectParam = nullptr;
    if (auto home = InjectCreaterUtil::DefaultParent()) entity->SetParent(home);    // its owner may go before it is used again
    CachePoolManager::RecycleOne(Ref<IPoolObject>(this));
}
void BaseInject::OnDestroy() {
    // Makes a late PlayFinish do nothing, so that an object being destroyed does not go back to
    // the pool.
    isFlying = false;
    injectParam = nullptr;    // its owner, who carries it, may end in the same moment
    PoolObject::OnDestroy();
}

// ---- kinds

void ParticlePrefabInject::OnShootEndHandle() {
    if (particleSystems.IsEmpty()) particleSystems = entity->FindComponents<ParticleSystem>(true);
    for (auto& particles : particleSystems) {
        particles->Clear();
        particles->Play();
    }
    // Just after the start there may be no live particles yet; while this is false, OnCheckDead
    // does not take that for the end.
    isCheckEnding = false;
    Invoke("StartToEnd", checkEndingTime);
}
void ParticlePrefabInject::OnCheckDead() {
    PrefabInject::OnCheckDead();
    if (!isCheckEnding || particleSystems.Any([](auto& particles) { return particles && particles->LiveCount() > 0; })) return;
    // Cleared so that OnPlayEnd is booked once, although this check runs again with each update.
    isCheckEnding = false;
    Invoke("OnPlayEnd", deadIdle);
}
void ParticlePrefabInject::OnInjectDeadHandle() {
    for (auto& particles : particleSystems)
        if (particles) particles->Stop();
}

void PrefabInject_PlayTween::OnShootHandle() {
    PrefabInject::OnShootHandle();
    // The end of the tween is the end of the shot, unless one of the shared ends comes first.
    playTween->SetOnFinished({Weak(this), &PrefabInject_PlayTween::PlayFinish});
    playTween->PlayForward(true);
}

static void SetSkin(const Ref<SkeletonAnimation>& figure, const List<string>& skins) {
    if (skins.IsEmpty()) return;
    const Whim whim;
    figure->initialSkinName = skins[Random(0, skins.Count())];
    figure->Initialize(true);
}
void PrefabInject_Butterfly::OnShootHandle() {
    PrefabInject::OnShootHandle();
    // The skin comes before the animation: Initialize(true) builds the figure anew, and an
    // animation set earlier would be lost.
    SetSkin(skeleton, randomSkins);
    skeleton->state->Set(0, playAnimationName, true);
    // With playTimeMin 4 and playTimeMax 6 the whole visit takes 5 to 7 seconds: half a second to
    // fade in, the stay, and half a second to fade out in PlayEnd.
    Fade(0, 1, {Weak(this), [this] {
        const Whim whim;
        Invoke("PlayEnd", Random(playTimeMin, playTimeMax));
    }});
}
void PrefabInject_Butterfly::Fade(float from, float to, const Action<>& onEnd) {
    // This also undoes the mirroring that OnInitHandle may have set.
    entity->localScale = Vector3(1);
    SceneBuildLinkModule->SetLinkObjectFade(skeleton->entity, 0.5f, from, to, skeleton, onEnd);
}
void PrefabInject_Butterfly::PlayEnd() {
    Fade(1, 0, {Weak(this), [this] {
        skeleton->state->ClearAll();
        PlayFinish();
    }});
}

void PrefabInject_Spine::OnShootHandle() {
    PrefabInject::OnShootHandle();
    skeleton->Initialize();
    const Whim whim;
    if (!randomAnimations.IsEmpty()) playAnimationName = randomAnimations[Random(0, randomAnimations.Count())];
    SetSkin(skeleton, randomSkins);
    skeleton->state->ClearAll();
    auto unit = As<SceneUnit>(ShootOwner());
    const auto row = unit ? SceneUnitAICfg::Instance()->GetData(unit->sceneUnitId) : nullptr;
    // Set for each shot, since a pooled figure may still have the speed of its last owner.
    skeleton->timeScale = row ? row->GetEmojiSpeed() : 1;
    // Whether it shall go on for a while is said right after the shot
    BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), [this, shot = injectParam] {
        // SetDead clears injectParam, so a shot that ended within the frame stops here, as does
        // one whose object has been shot again.
        if (shot != injectParam || !shot) return;
        const bool isEndless = loop || loopPlay;
        auto entry = skeleton->state->Set(0, playAnimationName, isEndless);
        // With loop it plays until a shared end comes; with loopPlay alone it stays a while and
        // fades; with neither it plays once and ends when this very entry completes.
        if (!loop && loopPlay) PlayForAWhile();
        else if (!loop)
            skeleton->state->onComplete = {Weak(this), [this, entry](Ref<TrackEntry> ended) {
                if (ended == entry) End();
            }};
    }});
}
static constexpr float FadeTime = 0.3f;
static float AWhile() {
    const Whim whim;
    return Random(1.5f, 3.0f);
}
/// Calls outlast an outing; a routine would end when the town is hidden, and leave it here for ever.
void PrefabInject_Spine::PlayForAWhile() {
    SceneBuildLinkModule->SetLinkObjectFade(entity, FadeTime, 0, 1, skeleton);
    // Counted from the start of the fade-in: if AWhile gives 2, FadeAway runs at 2 seconds and End
    // at 2.3.
    Invoke("FadeAway", AWhile());
}
void PrefabInject_Spine::FadeAway() {
    SceneBuildLinkModule->SetLinkObjectFade(entity, FadeTime, 1, 0, skeleton);
    Invoke("End", FadeTime);
}
void PrefabInject_Spine::End() {
    // Taken off first, so that neither clearing the tracks nor a later shot can call End through
    // it.
    skeleton->state->onComplete = {};
    skeleton->state->ClearAll();
    PlayFinish();
}

// ---- how they come

Vector3 InjectCreaterUtil::GetOwnerFaceDir(const StaticObject& owner, Vector3 from) {
    return from + Vector3(owner.FaceDir(), 0, 0);
}
Ref<Entity> InjectCreaterUtil::DefaultParent() {
    auto level = LevelObject::Instance();
    return level ? Ref<Entity>(level->entity) : nullptr;
}
Ref<BaseInject> InjectCreaterUtil::ShootInject(const string& id, const Ref<StaticObject>& owner, Vector3 from) {
    // The owner must not be null here, as its entity becomes the parent; the next form needs it
    // too, for the facing direction.
    return ShootInject(id, owner, from, owner->entity);
}
Ref<BaseInject> InjectCreaterUtil::ShootInject(
    const string& id, const Ref<StaticObject>& owner, Vector3 from, const Ref<Entity>& parent) {
    return ShootInject(id, owner, from, GetOwnerFaceDir(*owner, from), parent);
}
Ref<BaseInject> InjectCreaterUtil::ShootInject(
    const string& id, const Ref<StaticObject>& owner, Vector3 from, Vector3 to, const Ref<Entity>& parent) {
    auto param = New<InjectDataParam>();
    param->owner = owner;
    param->fromPos = from;
    param->toPos = to;
    param->shootParent = parent;
    return ShootInjectByParamObject(id, param);
}
Ref<BaseInject> InjectCreaterUtil::ShootInjectByParamObject(const string& id, const Ref<InjectDataParam>& param) {
    const Vector3 way = param->toPos - param->fromPos;
    // From (0, 0, 0) to (3, 4, 0) the direction is (0.6, 0.8, 0). Normalising a zero way would
    // give NaN, so equal points give zero, and only SpeedY and SpeedZ move the shot.
    param->direction = glm::length(way) > 1e-5f ? glm::normalize(way) : Vector3(0);
    return ShootInject(id, param);
}
Ref<BaseInject> InjectCreaterUtil::ShootInject(const string& id, const Ref<InjectDataParam>& param) {
    // Each failed check logs and returns null before anything is taken from the pool, so callers
    // must be ready for null.
    if (!InjectCfg::Instance()->HasData(id)) {
        LogError("不存在发射物：{0}", id);
        return nullptr;
    }
    const auto row = InjectCfg::Instance()->GetData(id);
    if (row->InjectType != InjectType::prefab) {
        LogError("发射物类型未定义：{0} id: {1}", NameOf(row->InjectType), id);
        return nullptr;
    }
    const string path = row->GetInjectPath();
    const auto pattern = LoadTemplate(path);
    if (!pattern || !pattern->GetComponent<BaseInject>()) {
        LogError("【发射物】未配置预制：{0} Id:{1}", path, id);
        return nullptr;
    }
    auto inject = CachePoolManager::GetOne<BaseInject>(pattern, DefaultParent());
    // Inactive while parent, place, id and direction are set, so it does not show at its old
    // place. Shoot comes after InitInject because it reads injectId and direction.
    inject->entity->SetActive(false);
    InitInject(id, inject, param);
    inject->entity->SetActive(true);
    inject->Shoot();
    ModuleControl::AudioModule->PlayEffect(row->ShootAudioId, inject->entity);
    // Lets the owner end the shot early; SetDead takes this handler off again.
    if (param->owner) param->owner->CheckInjectsDead += {Weak(inject), &BaseInject::PlayFinish};
    return inject;
}
void InjectCreaterUtil::InitInject(const string& id, const Ref<BaseInject>& inject, const Ref<InjectDataParam>& param) {
    inject->InitInjectParam(param);
    const auto follow = InjectCfg::Instance()->GetData(id)->InjectFollowType;
    if (follow != InjectFollowType::None) {
        // FollowOwner goes straight to the owner's entity; the other following types prefer
        // shootParent and fall back on the owner. With None it stays under DefaultParent.
        if (param->shootParent && follow != InjectFollowType::FollowOwner) inject->entity->SetParent(param->shootParent);
        else if (param->owner) inject->entity->SetParent(param->owner->entity);
    }
    // Placed after the change of parent, so that the change cannot shift it.
    inject->entity->Position(param->fromPos);
    inject->injectId = id;
    inject->direction = param->direction;
}
