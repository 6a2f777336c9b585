#pragma once
#include "config/ConfigUtil.h"
#include "figures/SkeletonAnimation.h"

struct BoneFollowerContainer;
struct BoneOverride;
struct SKAnimCtl;
struct StaticObject;

/// What a friend or fish is doing.
ENUM(AvatarActionType, None, Idle, Move, Action, Run);

/// Tracks of their own: a higher one covers the lower ones.
struct PlayAniTrackIndex {
    static constexpr int Default = 0, Action = 4, Special = 5;
};
NAMES(SpineBoneName, BodyEffect, HeadEffect, (Root, "root"));
NAMES(SortingLayerName, FloorLayer, MiddleLayer);

struct ActionAnimationData : Object {
    string animName;
    bool isLoop = false, rePlay = false;
};
struct ActionData : Object {
    Ref<ActionAnimationData> animationData;
    Action<> onAnimPlayEnd;
};
/// What the figure has told in the middle of a motion.
struct AnimEventData : Object {
    string eventName, stringValue;
    float floatValue = 0;
    int intValue = 0;
    string animation;
};
using AnimEventHandle = Action<Ref<AnimEventData>>;

/// "2#normal_carry": another motion for an action.
struct ReplaceAnimationData : BaseKeyData {
    List<string> GetValues() override { return {Text(int(ReplaceAnimationType)), ReplaceAnimationName}; }
    AvatarActionType ReplaceAnimationType = AvatarActionType::None;
    string ReplaceAnimationName;
    Action<Action<>> ReplaceAction;
};

/// What its owner does now, and which motions replace the usual ones. A part of the owner, written in its template.
struct BaseAnimationSystem : Object {
    virtual void OnInitHandle() {}
    virtual void OnSetActionHandle(AvatarActionType type, const Ref<Object>& data) {}
    virtual bool OnHasActionHandle(AvatarActionType type, const Ref<Object>& data) const { return false; }
    virtual bool PlayAnimation(const string& animName, bool isLoop) { return false; }

    void InitOwner(const Ref<StaticObject>& value) { owner = value; }
    void SetAction(AvatarActionType type, const Ref<Object>& data = nullptr);
    void SetOverwriteAnimation(AvatarActionType type, const string& newAni);    // an empty one: the usual again
    void ResetOverwriteAnimation(AvatarActionType type);
    string GetOverwriteAnimation(AvatarActionType type) const { return overwriteAnimations.Get(type); }
    void ReloadAnimation(AvatarActionType type);

    AvatarActionType CurrentAvatarType() const { return currentAvatarType; }
    AvatarActionType LastAvatarType() const { return lastAvatarType; }
    Ref<StaticObject> Owner() const;
protected:
    AvatarActionType currentAvatarType = AvatarActionType::None, lastAvatarType = AvatarActionType::None;
    Weak<StaticObject> owner;
    Dictionary<AvatarActionType, string> overwriteAnimations;
    Ref<Object> lastData;
};

/// Plays the motions of its owner's figure: its body loop, one action at a time, and what lies over both.
struct BaseSpineAnimSystem : BaseAnimationSystem {
    virtual string GetAnimHandle(AvatarActionType type, const Ref<Object>& data) const { return GetOverwriteAnimation(type); }
    virtual void UpdateRunAction() {}
    virtual bool HasRunAnimation() const { return false; }
    virtual void OnEnableHandle() {}
    virtual void OnDisableHandle() {}
    bool OnHasActionHandle(AvatarActionType type, const Ref<Object>& data) const override;
    bool PlayAnimation(const string& animName, bool isLoop) override;

    void Init(const Ref<StaticObject>& owner, const Ref<SkeletonAnimation>& figure = nullptr);
    void Enable();
    void Destroy();
    Ref<SKAnimCtl> skAnimCtl() const;

    // What the figure has
    bool HasAnimation(const string& name) const;
    bool HasAction(AvatarActionType type, const Ref<Object>& data = nullptr) const { return OnHasActionHandle(type, data); }
    string GetAnimName(AvatarActionType type, const Ref<Object>& data = nullptr) const { return GetAnimHandle(type, data); }
    float GetAnimDuration(const string& name) const;
    List<string> GetAnimationNames() const;
    string GetTrackLastAnimation(int track) const { return TrackLastAnimation.Get(track); }
    Dictionary<int, string> TrackAnimations() const;
    void ChangeSkin(const string& skin);
    string GetSkinName() const { return skinName; }

    bool IsPlaying(AvatarActionType type) const { return playingAvatarActionTypes.Contains(type); }
    void AddPlaying(AvatarActionType type) { playingAvatarActionTypes.AddOnce(type); }
    void RemovePlaying(AvatarActionType type) { playingAvatarActionTypes.Remove(type); }
    void ActionComplete() { actionCompleteHandle(currentAvatarType); }
    void SetIsPlayerDeadAnimation(bool value) { isPlayDeadAni = value; }

    // Motions on tracks. `onEnd` comes each time the motion does; the next one on the track takes its place
    Ref<TrackEntry> SetAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd = {});
    void SetAnimation(const string& name, float speed);
    Ref<TrackEntry> PlayAnimation(int track, const string& name) { return SetAnimation(track, name, true); }
    Ref<TrackEntry> PlayAnimation(const string& name) { return SetAnimation(PlayAniTrackIndex::Default, name, true); }
    Ref<TrackEntry> PlayAnimation(int track, const string& name, const Action<>& onEnd, bool isClearTrack);
    Ref<TrackEntry> PlayAnimation(const string& name, const Action<>& onEnd) {
        return PlayAnimation(PlayAniTrackIndex::Default, name, onEnd, true);
    }
    bool PlayAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd, bool isAttackSpeed);
    bool PlayAnimation(const string& name, bool isLoop, const Action<>& onEnd, bool isAttackSpeed) {
        return PlayAnimation(PlayAniTrackIndex::Default, name, isLoop, onEnd, isAttackSpeed);
    }
    // These leave the track free afterwards
    Ref<TrackEntry> PlayAction(int track, const string& name, const Action<>& onEnd) {
        return PlayAction(track, name, false, onEnd);
    }
    Ref<TrackEntry> PlayAction(int track, const string& name, bool isLoop, const Action<>& onEnd) {
        return SetAnimation(track, name, isLoop, ThenEmpty(track, onEnd));
    }
    void PlayAction(int track, const string& name, bool isLoop, const Action<>& onEnd, bool isAttackSpeed) {
        PlayAnimation(track, name, isLoop, ThenEmpty(track, onEnd), isAttackSpeed);
    }
    void PlayAction(const Ref<ActionData>& data);
    Ref<TrackEntry> SetAttackAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd);
    Ref<TrackEntry> AddAnimation(int track, const string& name, bool isLoop, float delay);
    Ref<TrackEntry> ReplayAnimation(int track, const string& name, bool isLoop, const Action<>& onEnd);
    void ReplayAnimation(const string& name, bool isLoop, const Action<>& onEnd = {});
    void StartSpecialAction(const string& anim) { SetAnimation(PlayAniTrackIndex::Special, anim, true); }
    void StopSpecialAction() { SetEmptyAnimation(PlayAniTrackIndex::Special, MixTime); }

    /// One action at a time: an earlier one counts as done when the next begins. Afterwards the owner looks what it does now.
    void PlayActionAnimation(const string& name, const Action<>& onEnd, bool isLoop = false);
    void CheckStopPlacActionAnimation();    // the owner is sent away: the action counts as done

    // The body's loop
    void SetBodyAnimation(const string& name);
    void SetBodyAnimation(const string& loop, const string& start);
    void SetIdleAnimation(const string& name);    // begins anywhere in its round, so that neighbours don't breathe together
    void SetIdleAnimation(const string& name, const Action<>& onPlayEnd);
    void UpdateMoveAniSpeed() {
        if (moveTk) moveTk->timeScale = MoveTimeScale();
    }
    float MoveTimeScale() const;
    float AttackTimeScale() const { return 1; }
    void ResetAnimationTimeScale();
    void ClearLastBodyAnimation() { lastMoveAniName.clear(); }
    void SetAnimationSpeed(float speed);
    void ResetAnimationSpeed() { SetAnimationSpeed(1); }
    void SetEmptyAnimation(int track, float mix);
    void SetDefaultMix(float mix);
    float DefaultMix() const;
    void ClearTrack(int track);
    void ClearAllTrack();
    using BaseAnimationSystem::ReloadAnimation;
    void ReloadAnimation(const Ref<SkeletonData>& asset = nullptr);
    void UpdateAnimationImmediately();

    // News of the figure. Ends of motions are posted on the owner's event centre
    void AddEventListener(const AnimEventHandle& handle);
    void RemoveEventListener();
    void CheckRegister() {
        if (needRegister) RegisterEvent();
    }    // for an owner who has been away
    bool HasRegistered() const { return hasRegistered; }

    // Its bones
    Ref<::BoneFollowerContainer> FollowerContainer();
    Ref<Entity> GetTargetTransform(const string& boneName);    // moves with the bone; none when there is no such bone
    Ref<BoneOverride> SetOverwriteBonePoint(const string& boneName, Vector2 position);
    void ClearOverwriteBonePoint(const string& boneName);

    Ref<SkeletonAnimation> skAnim;
    Action<AvatarActionType> actionCompleteHandle;
    Dictionary<int, string> TrackLastAnimation;
    bool ForceSetAnimaion = false;    // the next idle loop begins again though it is the same
    Dictionary<string, Ref<BoneOverride>> BoneOverrides;

private:
    static constexpr float MixTime = 0.1f;
    string FigurePath() const;
    string DataName() const;
    Action<> ThenEmpty(int track, Action<> onEnd);
    void OnActionPlayEnd(const Action<>& onEnd);
    void StartIdle(const string& name, const Action<>& onPlayEnd);
    void CheckInit();
    void CheckAddListener();
    void CheckRemoveListener();
    void AddEvent();
    void RemoveEvent();
    void OnRebuildHandle();
    void HandleAnimReset();
    Routine RegisterAtEndOfFrame();
    void RegisterEvent();
    void HandleEvent(Ref<TrackEntry> entry, Ref<SkeletonEvent> event);
    void HandleEnd(Ref<TrackEntry> entry);
    void HandleMeshAndMaterialsUpdated();

    AnimEventHandle eventHandle;
    bool isInit = false, hasRegistered = false, needRegister = false, isPlayDeadAni = true;
    Ref<::BoneFollowerContainer> boneFollowerContainer;
    string lastMoveAniName, skinName;
    Ref<TrackEntry> moveTk, attackTrackEntry, trackEntry;
    float lastActionSpeed = -1;    // of the whole figure, until the next motion takes it over
    List<AvatarActionType> playingAvatarActionTypes;
    Action<> lastActionComplete;
};
