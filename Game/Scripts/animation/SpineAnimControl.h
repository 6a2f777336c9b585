#pragma once
#include "animation/BaseSkCtl.h"
#include "ui/BaseObject.h"
#include "ui/EventList.h"

/// A figure's controller, whatever kind of component shows the figure. Without one all of it does nothing.
struct SpineEntity : Object {
    explicit SpineEntity(const Ref<Component>& target);    // the figure itself, or another component of its object
    Ref<BaseSkCtl> Controller() const { return _spineCtl; }
    Ref<::SkeletonComponent> SkeletonComponent() const { return Ctl().SkeletonComponent(); }

    void PlayAnimation(const string& animName, bool isLoop, const Action<>& complete = {}) {
        Ctl().PlayAnimation(animName, isLoop, complete);
    }
    Ref<TrackEntry> SetAnimation(int track, const string& animName, bool isLoop, const Action<>& complete = {}) {
        return Ctl().SetAnimation(track, animName, isLoop, complete);
    }
    Ref<TrackEntry> AddAnimation(int track, const string& animName, bool isLoop, float delay) {
        return Ctl().AddAnimation(track, animName, isLoop, delay);
    }
    void ClearTrack(int track) { Ctl().ClearTrack(track); }
    void ClearTracks() { Ctl().ClearTracks(); }
    void ClearTrackMix(int track = 0) { Ctl().ClearTrackMix(track); }
    void SetMix(const string& fromName, const string& toName, float duration) { Ctl().SetMix(fromName, toName, duration); }
    float DefaultMix() const { return Ctl().DefaultMix(); }
    void DefaultMix(float value) { Ctl().DefaultMix(value); }
    void ChangeSkin(const string& skin) { Ctl().ChangeSkin(skin); }
    bool HasSkin(const string& skin) const { return Ctl().HasSkin(skin); }
    string CurrentSkin() const { return Ctl().CurrentSkin(); }
    void UpdateImmediately() { Ctl().UpdateImmediately(); }
    void Reset(const Ref<SkeletonData>& asset = nullptr) { Ctl().Reset(asset); }
    void GotoAndPlayTime(float time) { Ctl().GotoAndPlayTime(time); }
    void GotoAndStopTime(float time) { Ctl().GotoAndStopTime(time); }
    void GotoAndPlayFrame(int frame) { Ctl().GotoAndPlayFrame(frame); }
    void GotoAndStopFrame(int frame) { Ctl().GotoAndStopFrame(frame); }
    void GotoAndPlayPercent(float percent) { Ctl().GotoAndPlayPercent(percent); }
    void GotoAndStopPercent(float percent) { Ctl().GotoAndStopPercent(percent); }
    string AnimationName() const { return Ctl().AnimationName(); }
    float TotalTime() const { return Ctl().TotalTime(); }
    float CurrentTime() const { return Ctl().CurrentTime(); }
    int CurrentFrame() const { return Ctl().CurrentFrame(); }
    int TotalFrame() const { return Ctl().TotalFrame(); }
    void AddCompleteListener(const PlayCompleteHandle& handle) { Ctl().AddCompleteListener(handle); }
    void RemoveCompleteListener(const PlayCompleteHandle& handle) { Ctl().RemoveCompleteListener(handle); }
    void AddAnimationEventListener(const SpineEventHandle& handle) { Ctl().AddAnimationEventListener(handle); }
    void RemoveAnimationEventListener(const SpineEventHandle& handle) { Ctl().RemoveAnimationEventListener(handle); }
    void Destroy() { Ctl().Destroy(); }
private:
    BaseSkCtl& Ctl() const { return *(_spineCtl ? _spineCtl : idle).pointer; }
    Ref<BaseSkCtl> _spineCtl, idle;
};

/// Plays figures by their components. Each has one controller from its first use until Remove.
struct SpineAnimControl {
    /// False when track 0 shows that motion already, whatever the track asked for: it goes on, and `complete` is forgotten.
    static bool PlayAnimation(
        const Ref<SkeletonComponent>& skAnim, const string& animName, bool isLoop, const Action<>& complete = {});
    static bool PlayAnimation(
        const Ref<SkeletonComponent>& skAnim, int trackIndex, const string& animName, bool isLoop, const Action<>& complete);
    static Ref<SpineEntity> GetOrCreateAnimCtl(const Ref<SkeletonComponent>& skAnim);
    static void ReloadAnimation(const Ref<SkeletonComponent>& skAnim, const Ref<SkeletonData>& asset = nullptr);
    static void UpdateAnimationImmediately(const Ref<SkeletonComponent>& skAnim);
    static void ClearTrack(const Ref<SkeletonComponent>& skAnim, int trackIndex);
    static void ClearTracks(const Ref<SkeletonComponent>& skAnim);
    static float GetDefaultMix(const Ref<SkeletonComponent>& skAnim);
    static void SetDefaultMix(const Ref<SkeletonComponent>& skAnim, float duration);
    static void ChangeSkin(const Ref<SkeletonComponent>& skAnim, const string& skin);
    static void SetMix(const Ref<SkeletonComponent>& skAnim, const string& fromName, const string& toName, float duration);
    static void UpdateAnimationSorting(const Ref<SkeletonComponent>& skAnim, const string& sortingLayer);
    static void UpdateAnimationSorting(const Ref<SkeletonComponent>& skAnim, const string& sortingLayer, int sortingOrder);
    static void Remove(const Ref<SkeletonComponent>& skAnim);
    static void Clear();

    // What a figure has
    static Ref<SkeletonData> DataOf(const Ref<SkeletonComponent>& skAnim) { return skAnim ? skAnim->skeletonData : nullptr; }
    static bool HasSpineAnimation(const Ref<SkeletonData>& asset, const string& name);
    static bool HasSpineAnimation(const Ref<SkeletonComponent>& skAnim, const string& name) {
        return HasSpineAnimation(DataOf(skAnim), name);
    }
    static List<string> GetSpineAnimations(const Ref<SkeletonData>& asset);
    static List<string> GetSpineAnimations(const Ref<SkeletonComponent>& skAnim) { return GetSpineAnimations(DataOf(skAnim)); }
    static List<string> GetSpineSkinNames(const Ref<SkeletonData>& asset);
    static List<string> GetSpineSkinNames(const Ref<SkeletonComponent>& skAnim) { return GetSpineSkinNames(DataOf(skAnim)); }
    static List<Ref<SkeletonEvent>> GetAnimationEvents(const Ref<SkeletonData>& asset, const string& animationName);
    static List<Ref<SkeletonEvent>> GetAnimationEventTimeLines(const Ref<SkeletonData>& asset, const string& animationName) {
        return GetAnimationEvents(asset, animationName);
    }
    static List<Ref<SkeletonEvent>> GetEventDatas(
        const Ref<SkeletonData>& asset, const string& animation, const string& eventName);
    static List<string> GetSpineBoneNames(const Ref<SkeletonAnimation>& skAnim);
    /// Of a motion's first picture, which stays on show: its size in the interface, its middle in the figure's units.
    static void GetAnimationUISizeAndCenter(
        const Ref<SkeletonGraphic>& graphic, const string& animationName, Vector2& uiSize, Vector2& uiCenter);
};

/// Gives the figure of its object, or of another one, a controller of its own.
struct SpineController : Component {
    void Awake() override;
    Ref<SpineEntity> Controller() const { return _spineEntity; }
    Ref<Component> controlTarget;    // none: itself
private:
    Ref<SpineEntity> _spineEntity;
};

/// A figure and the motions that its user plays.
struct SkAnimData : Object {
    Ref<Component> SpineTarget() const { return target && !spineTarget ? target : spineTarget; }
    string GetAnim(int index) const { return index >= 0 && index < anims.Count() ? anims[index] : string(); }
    bool HasAnim(const string& animName) const { return anims.Contains(animName); }
    Ref<SpineEntity> Controller();    // its own one, made on first use

    Ref<Component> target, spineTarget;
    List<string> anims;
private:
    Ref<SpineEntity> _controller;
};

struct AnimatorEventData : Object {
    string eventName;
    EventList<> action;
};
/// Does what the template has bound to the name of an event. Clips and buttons call it.
struct AnimatorEvent : BaseObject {
    void SendEvent(string eventName);
    List<Ref<AnimatorEventData>> actionEvents;
};
