/*
 * Plays the motions of a unit's figure. BaseAnimationSystem keeps the current action, its data and
 * the names that replace a type's motion; BaseSpineAnimSystem puts motions on numbered tracks
 * through the SKAnimCtl that it looks up for skAnim. Idle and body motions share the Default
 * track, and lastMoveAniName tells which one was last started there, so that a repeated request
 * does not restart it. Events of the figure reach the handle and the owner through listeners that
 * have to be put on again after a rebuild.
 */
#include "animation/BaseAnimationSystem.h"
#include "animation/BoneFollowers.h"
#include "animation/SpineAnimControl.h"
#include "core/Whim.h"
#include "frame/TestDebugLog.h"
#include "units/StaticObject.h"
#include "util/TransformEx.h"

DESCRIBE(ReplaceAnimationData, BaseKeyData, ReplaceAnimationType, ReplaceAnimationName);
DESCRIBE(BaseAnimationSystem, Object);
DESCRIBE(BaseSpineAnimSystem, BaseAnimationSystem, (skAnim));

// ---- what the owner does

Ref<StaticObject> BaseAnimationSystem::Owner() const { return owner.Lock(); }

void BaseAnimationSystem::SetAction(AvatarActionType type, const Ref<Object>& data) {
    TestDebugLog::ActionLog([&] {
        return Format("{0} => 动画开始动作：{1} data:{2}", Owner() ? Owner()->Name() : "", type, data ? ToJson(data) : "null");
    });
    lastAvatarType = std::exchange(currentAvatarType, type);
    // currentAvatarType is already the new one while the handler runs, but lastData is still that
    // of the action before; it is replaced only afterwards. On a reload lastAvatarType becomes
    // equal to currentAvatarType.
    OnSetActionHandle(type, data);
    lastData = data;
}
void BaseAnimationSystem::SetOverwriteAnimation(AvatarActionType type, const string& newAni) {
    if (newAni.empty() && overwriteAnimations.Contains(type)) overwriteAnimations.Remove(type);
    else overwriteAnimations[type] = newAni;
    ReloadAnimation(type);
}
void BaseAnimationSystem::ResetOverwriteAnimation(AvatarActionType type) {
    if (!overwriteAnimations.Contains(type)) return;
    overwriteAnimations.Remove(type);
    ReloadAnimation(type);
}
void BaseAnimationSystem::ReloadAnimation(AvatarActionType type) {
    // Only the running action is started anew, with the data it had; a change for another type
    // starts nothing now.
    if (type == currentAvatarType) SetAction(type, lastData);
}

// ---- its figure

void BaseSpineAnimSystem::Init(const Ref<StaticObject>& value, const Ref<SkeletonAnimation>& figure) {
    InitOwner(value);
    // Without a new figure the one already in skAnim stays. Having none at all is only logged, and
    // OnInitHandle is called even so.
    if (figure) skAnim = figure;
    if (skAnim) skAnim->Enabled(true);
    else Log("动画为空:{0}", value ? value->Name() : "");
    OnInitHandle();
}
void BaseSpineAnimSystem::Enable() {
    OnEnableHandle();
    ClearLastBodyAnimation();
}
void BaseSpineAnimSystem::Destroy() {
    eventHandle = {};
    CheckRemoveListener();
    if (skAnim) skAnim->onRebuild -= {Weak(this), &BaseSpineAnimSystem::OnRebuildHandle};
    // Lets CheckInit subscribe to onRebuild again if the system is used once more; the
    // subscription has just been taken off.
    isInit = false;
    SpineAnimControl::Remove(skAnim);
}
Ref<SKAnimCtl> BaseSpineAnimSystem::skAnimCtl() const {
    auto entity = SpineAnimControl::GetOrCreateAnimCtl(skAnim);
    return entity ? As<SKAnimCtl>(entity->Controller()) : nullptr;
}
string BaseSpineAnimSystem::FigurePath() const { return skAnim ? skAnim->entity->Path() : string(); }
string BaseSpineAnimSystem::DataName() const { return skAnim && skAnim->skeletonData ? skAnim->skeletonData->path : string(); }

bool BaseSpineAnimSystem::HasAnimation(const string& name) const {
    return SpineAnimControl::HasSpineAnimation(Ref<SkeletonComponent>(skAnim), name);
}
bool BaseSpineAnimSystem::OnHasActionHandle(AvatarActionType type, const Ref<Object>&) const {
    return HasAnimation(GetAnimHandle(type, nullptr));
}
float BaseSpineAnimSystem::GetAnimDuration(const string& name) const {
    if (!skAnim || !skAnim->skeletonData) return 0;
    auto motion = skAnim->skeletonData->FindAnimation(name);
    if (!motion) Log("找不到动画：{0}", name);
    return motion ? motion->duration : 0;
}
List<string> BaseSpineAnimSystem::GetAnimationNames() const {
    return SpineAnimControl::GetSpineAnimations(Ref<SkeletonComponent>(skAnim));
}
Dictionary<int, string> BaseSpineAnimSystem::TrackAnimations() const {
    Dictionary<int, string> shown;
    if (!skAnim || !skAnim->state) return shown;
    for (int track = 0; track < skAnim->state->TrackCount(); ++track)
        if (auto entry = skAnim->state->Current(track))
            shown[track] = Format("{0} {1} {2}", entry->animation->name, entry->alpha, entry->blend);
    return shown;
}
void BaseSpineAnimSystem::ChangeSkin(const string& skin) {
    skinName = skin;
    if (auto ctl = skAnimCtl()) ctl->ChangeSkin(skin);
}

// ---- motions on tracks

Ref<TrackEntry> BaseSpineAnimSystem::SetAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd) {
    auto ctl = skAnimCtl();
    if (!ctl) return nullptr;
    // Names are noted before the ctl is asked. If it throws, lastMoveAniName still holds the name,
    // so SetBodyAnimation does not try the same motion again at each call; the error is logged and
    // null returned.
    if (track == PlayAniTrackIndex::Default) lastMoveAniName = name;
    TrackLastAnimation[track] = name;
    TestDebugLog::Log(
        DebugLogType::PlayAni, [&] { return Format("{0} SetAnimation: {1} trackIndex: {2}", FigurePath(), name, track); });
    try {
        return ctl->SetAnimation(track, name, isLoop, onEnd);
    } catch (const std::exception& error) {
        TestDebugLog::LogError(Format("设置动画失败：{0} 骨骼数据：{1} 物体：{2}", name, DataName(),
                                   Owner() ? TransformEx::DebugTransform(Owner()->entity) : ""),
            skAnim);
        TestDebugLog::LogException(error, Owner());
        return nullptr;
    }
}
void BaseSpineAnimSystem::SetAnimation(const string& name, float speed) {
    if (auto entry = SetAnimation(PlayAniTrackIndex::Default, name, true)) entry->timeScale = speed;
}

Ref<TrackEntry> BaseSpineAnimSystem::PlayAnimation(int track, const string& name, const Action<>& onEnd, bool isClearTrack) {
    if (isClearTrack)
        if (auto ctl = skAnimCtl()) ctl->ClearTrack(track);
    return SetAnimation(track, name, false, onEnd);
}

// A named motion that the skeleton lacks is answered by onEnd at once, so the caller is not left
// waiting; an empty name is let through. With isAttackSpeed the entry runs at 1 and the figure's
// timeScale is kept in lastActionSpeed for the next call. If that was 2, the next motion's entry
// gets 2 and lastActionSpeed goes back to -1, which stands for nothing kept.
bool BaseSpineAnimSystem::PlayAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd, bool isAttackSpeed) {
    if (!name.empty() && !HasAnimation(name)) {
        TestDebugLog::LogError(Format("动画文件中缺少动画：{0} sk {1}", name, DataName()), Owner());
        onEnd();
        return false;
    }
    attackTrackEntry = SetAnimation(track, name, isLoop, onEnd);
    if (lastActionSpeed != -1) {
        if (attackTrackEntry) attackTrackEntry->timeScale = lastActionSpeed;
        lastActionSpeed = -1;
    }
    if (isAttackSpeed) {
        lastActionSpeed = skAnim ? skAnim->timeScale : 1;
        if (attackTrackEntry) attackTrackEntry->timeScale = 1;
    }
    return true;
}

bool BaseSpineAnimSystem::PlayAnimation(const string& animName, bool isLoop) {
    try {
        return SpineAnimControl::PlayAnimation(skAnim, animName, isLoop);
    } catch (const std::exception& error) {
        TestDebugLog::LogError(Format("播放动画失败：{0} sk {1}", animName, DataName()), Owner());
        TestDebugLog::LogException(error, Owner());
        return false;
    }
}

/// The track is free again before its user hears of the end.
Action<> BaseSpineAnimSystem::ThenEmpty(int track, Action<> onEnd) {
    return {Weak(this), [this, track, onEnd] {
        // In the other order, a motion that onEnd starts on this track would be wiped out by the
        // empty one.
        SetEmptyAnimation(track, MixTime);
        onEnd();
    }};
}

void BaseSpineAnimSystem::PlayAction(const Ref<ActionData>& data) {
    constexpr int Track = PlayAniTrackIndex::Action;
    const auto motion = data->animationData;
    if (motion->rePlay) ClearTrack(Track);
    // A looping motion keeps its own callback: ThenEmpty would take it off the track as soon as
    // the callback came.
    PlayAnimation(Track, motion->animName, motion->isLoop,
        motion->isLoop ? data->onAnimPlayEnd : ThenEmpty(Track, data->onAnimPlayEnd), true);
}
// Unlike SetAnimation, this notes no names and catches no exception, so one from the ctl reaches
// the caller.
Ref<TrackEntry> BaseSpineAnimSystem::SetAttackAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd) {
    auto ctl = skAnimCtl();
    attackTrackEntry = ctl ? ctl->SetAnimation(track, name, isLoop, onEnd) : nullptr;
    if (attackTrackEntry) attackTrackEntry->timeScale = 1;
    return attackTrackEntry;
}
Ref<TrackEntry> BaseSpineAnimSystem::AddAnimation(int track, const string& name, bool isLoop, float delay) {
    auto ctl = skAnimCtl();
    return ctl ? ctl->AddAnimation(track, name, isLoop, delay) : nullptr;
}
Ref<TrackEntry> BaseSpineAnimSystem::ReplayAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd) {
    ClearTrack(track);
    return SetAnimation(track, name, isLoop, onEnd);
}
void BaseSpineAnimSystem::ReplayAnimation(const string& name, bool isLoop, const Action<>& onEnd) {
    PlayAnimation("", false);
    PlayAnimation(name, isLoop, onEnd, false);
}

// ---- one action at a time

void BaseSpineAnimSystem::PlayActionAnimation(const string& name, const Action<>& onEnd, bool isLoop) {
    if (skAnim && !skAnim->Enabled()) skAnim->Enabled(true);
    // An action that is cut off still gets its callback, before the new one is stored. The field
    // is emptied before the call, so the same callback is not found there a second time.
    std::exchange(lastActionComplete, {})();
    lastActionComplete = onEnd;
    trackEntry = PlayAction(PlayAniTrackIndex::Default, name, isLoop, {Weak(this), [this, onEnd] { OnActionPlayEnd(onEnd); }});
    if (trackEntry) return;
    TestDebugLog::LogError(Format("{0} 的动画 {1} 不存在，直接回调", DataName(), name), Owner());
    // With no entry no end would be reported, so it is done here at once.
    OnActionPlayEnd(onEnd);
}
void BaseSpineAnimSystem::OnActionPlayEnd(const Action<>& onEnd) {
    // Cleared first, because onEnd may start the next action, whose callback would otherwise be
    // lost.
    lastActionComplete = {};
    if (auto unit = Owner()) unit->OnCheckDo();
    onEnd();
}
void BaseSpineAnimSystem::CheckStopPlacActionAnimation() {
    // Nothing is stopped unless a callback is waiting. The action cut off is told before the track
    // is cleared and Idle is set.
    if (!lastActionComplete) return;
    std::exchange(lastActionComplete, {})();
    ClearTrack(PlayAniTrackIndex::Default);
    SetAction(AvatarActionType::Idle);
}

// ---- the body's loop

void BaseSpineAnimSystem::SetBodyAnimation(const string& name) {
    // A motion that already runs is not restarted; only its speed is brought up to date.
    if (name != lastMoveAniName) moveTk = SetAnimation(PlayAniTrackIndex::Default, name, true);
    UpdateMoveAniSpeed();
}
void BaseSpineAnimSystem::SetBodyAnimation(const string& loop, const string& start) {
    // With start "run_a" and loop "run_b", the first call plays run_a once and its end sets run_b.
    // Further calls find one of the two names in lastMoveAniName and so leave the sequence alone.
    if (lastMoveAniName != loop && lastMoveAniName != start)
        moveTk = SetAnimation(PlayAniTrackIndex::Default, start, false, {Weak(this), [this, loop] { SetBodyAnimation(loop); }});
    UpdateMoveAniSpeed();
}
void BaseSpineAnimSystem::SetIdleAnimation(const string& name) {
    // The flag holds for one call. std::exchange stands first in the condition, so it is used up
    // even when the name differs anyway.
    if (std::exchange(ForceSetAnimaion, false) || name != lastMoveAniName) StartIdle(name, {});
    ResetAnimationTimeScale();
}
void BaseSpineAnimSystem::SetIdleAnimation(const string& name, const Action<>& onPlayEnd) {
    // If this idle already plays, onPlayEnd is not attached to it.
    if (name != lastMoveAniName) StartIdle(name, onPlayEnd);
    ResetAnimationTimeScale();
}
void BaseSpineAnimSystem::StartIdle(const string& name, const Action<>& onPlayEnd) {
    moveTk = SetAnimation(PlayAniTrackIndex::Default, name, true, onPlayEnd);
    const Whim whim;
    // Starts at a random point of the loop, so units that begin together do not move in step.
    if (moveTk) moveTk->trackTime = Random(0.0f, moveTk->animation->duration);
}
float BaseSpineAnimSystem::MoveTimeScale() const {
    auto unit = Owner();
    return unit && unit->isRunMode ? 1.5f : 1;
}
void BaseSpineAnimSystem::ResetAnimationTimeScale() {
    if (moveTk) moveTk->timeScale = 1;
    if (attackTrackEntry) attackTrackEntry->timeScale = 1;
}
void BaseSpineAnimSystem::SetAnimationSpeed(float speed) {
    TestDebugLog::ActionLog([&] { return Format("{0} ====> 动画播放速度改变 : {1}", Owner() ? Owner()->Name() : "", speed); });
    if (skAnim) skAnim->timeScale = speed;
}
void BaseSpineAnimSystem::SetEmptyAnimation(int track, float mix) {
    if (auto ctl = skAnimCtl()) ctl->SetEmptyAnimation(track, mix);
}
void BaseSpineAnimSystem::SetDefaultMix(float mix) {
    if (auto ctl = skAnimCtl()) ctl->DefaultMix(mix);
}
float BaseSpineAnimSystem::DefaultMix() const {
    auto ctl = skAnimCtl();
    return ctl ? ctl->DefaultMix() : 0;
}
void BaseSpineAnimSystem::ClearTrack(int track) {
    auto ctl = skAnimCtl();
    if (!ctl) return;
    ctl->ClearTrack(track);
    TestDebugLog::Log(DebugLogType::PlayAni, [&] { return Format("{0} ClearTrack: {1}", FigurePath(), track); });
}
void BaseSpineAnimSystem::ClearAllTrack() {
    auto ctl = skAnimCtl();
    if (!ctl) return;
    skAnim->AnimationName("");
    // A name left in lastMoveAniName after the tracks are emptied would make SetBodyAnimation take
    // its motion as still running and start nothing.
    ClearLastBodyAnimation();
    ctl->ClearTracks();
    TestDebugLog::Log(DebugLogType::PlayAni, [&] { return FigurePath() + " ClearAllTrack"; });
}
void BaseSpineAnimSystem::ReloadAnimation(const Ref<SkeletonData>& asset) {
    if (auto ctl = skAnimCtl()) ctl->Reset(asset);
}
void BaseSpineAnimSystem::UpdateAnimationImmediately() {
    if (auto ctl = skAnimCtl()) ctl->UpdateImmediately();
}

// ---- news of the figure

void BaseSpineAnimSystem::AddEventListener(const AnimEventHandle& handle) {
    // There is room for one handle: a second call replaces the first, and the listeners already on
    // the figure serve it.
    eventHandle = handle;
    CheckAddListener();
}
void BaseSpineAnimSystem::RemoveEventListener() {
    eventHandle = {};
    CheckRemoveListener();
}
void BaseSpineAnimSystem::CheckInit() {
    if (std::exchange(isInit, true)) return;
    skAnim->onRebuild += {Weak(this), &BaseSpineAnimSystem::OnRebuildHandle};
}
void BaseSpineAnimSystem::CheckAddListener() {
    if (hasRegistered || !skAnim) return;
    // The state is looked at below, so the figure is made ready first. If there is still no state,
    // hasRegistered stays false and a later call tries again.
    skAnim->Initialize(false);
    CheckInit();
    if (skAnim->state) RegisterEvent();
}
void BaseSpineAnimSystem::CheckRemoveListener() {
    if (!std::exchange(hasRegistered, false) || !skAnim || !skAnim->state) return;
    RemoveEvent();
}
// Must match RemoveEvent line by line. Two of the listeners sit on the state, which a rebuild
// replaces, but onMeshUpdated belongs to skAnim and stays; without the removal in RegisterEvent it
// would be heard twice after one rebuild.
void BaseSpineAnimSystem::AddEvent() {
    skAnim->state->onEvent += {Weak(this), &BaseSpineAnimSystem::HandleEvent};
    skAnim->state->onEnd += {Weak(this), &BaseSpineAnimSystem::HandleEnd};
    skAnim->onMeshUpdated += {Weak(this), &BaseSpineAnimSystem::HandleMeshAndMaterialsUpdated};
}
void BaseSpineAnimSystem::RemoveEvent() {
    skAnim->state->onEvent -= {Weak(this), &BaseSpineAnimSystem::HandleEvent};
    skAnim->state->onEnd -= {Weak(this), &BaseSpineAnimSystem::HandleEnd};
    skAnim->onMeshUpdated -= {Weak(this), &BaseSpineAnimSystem::HandleMeshAndMaterialsUpdated};
}
/// The figure plays on a new state, which nobody hears yet.
void BaseSpineAnimSystem::OnRebuildHandle() {
    // hasRegistered is cleared with the first rebuild, so further ones before the frame's end
    // start no second routine. Without an eventHandle nothing is put on again.
    if (std::exchange(hasRegistered, false) && eventHandle) HandleAnimReset();
}
void BaseSpineAnimSystem::HandleAnimReset() {
    auto unit = Owner();
    if (!unit) return;
    // The routine is started only on an active unit; for an inactive one needRegister is set,
    // until RegisterEvent runs.
    if (unit->IsActiveAndEnabled()) unit->StartRoutine(RegisterAtEndOfFrame());
    else needRegister = true;
}
Routine BaseSpineAnimSystem::RegisterAtEndOfFrame() {
    co_await EndOfFrame();
    RegisterEvent();
}
void BaseSpineAnimSystem::RegisterEvent() {
    needRegister = false;
    if (!skAnim || !skAnim->state) return;
    RemoveEvent();    // each is heard once
    AddEvent();
    hasRegistered = true;
}
void BaseSpineAnimSystem::HandleEvent(Ref<TrackEntry> entry, Ref<SkeletonEvent> event) {
    if (!eventHandle) return;
    auto data = New<AnimEventData>();
    data->eventName = event->name;
    data->stringValue = event->stringValue;
    data->floatValue = event->floatValue;
    data->intValue = event->intValue;
    data->animation = entry->animation->name;
    eventHandle(data);
}
void BaseSpineAnimSystem::HandleEnd(Ref<TrackEntry> entry) {
    if (auto unit = Owner()) unit->StaticObjectEvent->PostEvent(StaticObjectEventName::OnAnimationEnd, entry->animation->name);
}
void BaseSpineAnimSystem::HandleMeshAndMaterialsUpdated() {
    auto unit = eventHandle ? Owner() : nullptr;
    if (unit) unit->StaticObjectEvent->PostEvent(StaticObjectEventName::Animation_OnMeshAndMaterialsUpdated);
}

// ---- its bones

Ref<BoneFollowerContainer> BaseSpineAnimSystem::FollowerContainer() {
    // Made at the first request and bound to the figure held then, so Init has to come before it.
    if (!boneFollowerContainer) {
        boneFollowerContainer = New<BoneFollowerContainer>();
        boneFollowerContainer->skeletonRenderer = skAnim;
        boneFollowerContainer->boneRoot = skAnim ? Ref<Entity>(skAnim->entity) : nullptr;
    }
    return boneFollowerContainer;
}
Ref<Entity> BaseSpineAnimSystem::GetTargetTransform(const string& boneName) { return FollowerContainer()->GetBone(boneName); }

Ref<BoneOverride> BaseSpineAnimSystem::SetOverwriteBonePoint(const string& boneName, Vector2 position) {
    if (!skAnim) return nullptr;
    // One override per bone is made and kept. ClearOverwriteBonePoint only disables it, and the
    // next call here enables and moves the same one.
    auto& pinned = BoneOverrides[boneName];
    if (pinned) pinned->Enabled(true);
    else {
        pinned = New<Entity>(boneName, skAnim->entity)->AddComponent<BoneOverride>();
        pinned->Init(skAnim, boneName);
    }
    pinned->SetPosition(position);
    return pinned;
}
void BaseSpineAnimSystem::ClearOverwriteBonePoint(const string& boneName) {
    if (auto pinned = BoneOverrides.Get(boneName)) pinned->Enabled(false);
}
