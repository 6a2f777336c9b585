#pragma once
#include "figures/SkeletonComponent.h"

struct Renderer;
struct SkeletonAnimation;
struct SkeletonGraphic;

/// What a motion has told on its way.
struct SpineEventData : Object {
    string eventName;
    int intValue = 0;
    float floatValue = 0;
    string stringValue, audioPath;
    float audioVolume = 1, audioBalanace = 0;
};
using PlayCompleteHandle = Action<Ref<TrackEntry>>;
using SpineEventHandle = Action<Ref<SpineEventData>>;

/// What was last set on a track, and what follows each time it comes to its end.
struct TrackParam : Object {
    Action<> completeHandle;
    string animName;
};

/// Plays, queues and seeks the motions of a figure, in the scene or in a window alike. Without a figure it does nothing.
struct BaseSkCtl : Object {
    virtual Ref<::SkeletonComponent> SkeletonComponent() const { return nullptr; }
    virtual void OnPlayAnimation(const string& animName, bool isLoop, const Action<>& complete) {}
    virtual void OnResetHandle(const Ref<SkeletonData>& asset) {}
    virtual void OnAddRebuildEvent() {}
    virtual void OnRemoveRebuildEvent() {}

    Ref<AnimationState> CurrentAnimState() const {
        auto figure = SkeletonComponent();
        return figure ? figure->state : nullptr;
    }
    Ref<Skeleton> CurrentSkeleton() const {
        auto figure = SkeletonComponent();
        return figure ? figure->skeleton : nullptr;
    }

    // Tracks. A name that the figure lacks throws
    void PlayAnimation(const string& animName, bool isLoop, const Action<>& complete = {}) {
        OnPlayAnimation(animName, isLoop, complete);
    }
    Ref<TrackEntry> SetAnimation(int trackIndex, const string& animName, bool isLoop, const Action<>& complete);
    void SetAnimOnComplete(int trackIndex, const string& animName, const Action<>& complete);
    Ref<TrackEntry> AddAnimation(int trackIndex, const string& animName, bool isLoop, float delay);
    Ref<TrackEntry> GetAnimation(int trackIndex) const;
    void SetEmptyAnimation(int trackIndex, float mixDuration = 0.1f);
    void ClearTrack(int trackIndex);
    void ClearTracks();
    void ClearTrackMix(int trackIndex = 0);
    void SetMix(const string& fromName, const string& toName, float duration);
    float DefaultMix() const;
    void DefaultMix(float value);

    // Where they stand. Frames are thirtieths of a second. Who stops sets the time scale to 0: it stays so
    void GotoAndPlayTime(float time);
    void GotoAndPlayFrame(int frame) { GotoAndPlayTime(float(frame) / FrameRate); }
    void GotoAndStopTime(float time) {
        GotoAndPlayTime(time);
        TimeScale(0);
    }
    void GotoAndStopFrame(int frame) {
        GotoAndPlayFrame(frame);
        TimeScale(0);
    }
    void GotoAndPlayPercent(float percent) { GotoAndPlayTime(Clamp01(percent) * TotalTime()); }
    void GotoAndStopPercent(float percent) {
        GotoAndPlayPercent(percent);
        TimeScale(0);
    }
    static Ref<TrackEntry> GotoTime(const Ref<TrackEntry>& entry, float time, bool skipEvents, bool stop);
    float TotalTime() const;
    float CurrentTime() const;    // a loop goes on counting
    int TotalFrame() const { return ToInt(TotalTime() * FrameRate); }
    int CurrentFrame() const { return ToInt(CurrentTime() * FrameRate); }
    string AnimationName() const;
    float TimeScale() const;
    void TimeScale(float value);

    // Looks
    string InitialSkinName() const;
    void InitialSkinName(const string& value);
    void ChangeSkin(const string& skin);            // also for the time after a reset
    void SetSkin(const Ref<SkeletonSkin>& skin);    // only until then
    bool HasSkin(const string& skinName) const;
    string CurrentSkin() const;
    void SetToSetupPose();
    void SetBonesToSetupPose();
    void SetSlotsToSetupPose();
    void UpdateImmediately() { OnUpdateImmediately(); }
    void OnUpdateImmediately();    // this frame shows the new pose
    void Reset(const Ref<SkeletonData>& asset = nullptr) { OnResetHandle(asset); }

    // Who hears of ends and events
    void AddCompleteListener(const PlayCompleteHandle& handle);
    void RemoveCompleteListener(const PlayCompleteHandle& handle) { On_PlayCompleteHandle -= handle; }
    void AddAnimationEventListener(const SpineEventHandle& handle);
    void RemoveAnimationEventListener(const SpineEventHandle& handle);
    Ref<TrackParam> GetTrackParam(int trackIndex) const { return completeHandles.Get(trackIndex); }
    Action<> GetCompleteHandle(int trackIndex) const;
    void CleanCompleteListener(int trackIndex) { completeHandles.Remove(trackIndex); }
    void CleanEventListeners() { completeHandles.Clear(); }
    void ExcuteEvent(int trackIndex) { GetCompleteHandle(trackIndex)(); }

    void AddCompleteHandle();
    void RemoveCompleteHandle();
    void AddAnimationEvent();
    void RemoveAnimationEvent();
    void AddRebuildEvent() { OnAddRebuildEvent(); }
    void RemoveRebuildEvent() { OnRemoveRebuildEvent(); }
    void AnimationChangedBefore();    // another component takes the place of this one
    void AnimationChangedAfter() { OnAddRebuildEvent(); }
    void Destroy();

    PlayCompleteHandle On_PlayCompleteHandle;
    SpineEventHandle On_SpineEventHandle;
protected:
    static constexpr float FrameRate = 30;
    void Rebuild(const Ref<SkeletonData>& asset);
    void PlayComplete(Ref<TrackEntry> entry);
    void OnAnimationEvent(Ref<TrackEntry> entry, Ref<SkeletonEvent> event);
    Dictionary<int, Ref<TrackParam>> completeHandles;
    bool hasRegisterCompleteEvent = false, hasRegisterAnimEvent = false;
};

/// For a figure in the scene.
struct SKAnimCtl : BaseSkCtl {
    explicit SKAnimCtl(const Ref<SkeletonAnimation>& figure);
    void Created() override { OnAddRebuildEvent(); }
    Ref<::SkeletonComponent> SkeletonComponent() const override;
    /// The same name again changes nothing, an empty one clears the track, an unknown one is passed over.
    void OnPlayAnimation(const string& animName, bool isLoop, const Action<>& complete) override;
    void OnResetHandle(const Ref<SkeletonData>& asset) override { Rebuild(asset); }
    void OnAddRebuildEvent() override;
    void OnRemoveRebuildEvent() override;

    Ref<SkeletonAnimation> SkAnim() const { return skAnim; }
    void SkAnim(const Ref<SkeletonAnimation>& value);
    void UpdateSortingLayer(const string& sortingLayer);
    void UpdateSortingLayer(const string& sortingLayer, int sortingOrder);
    void UpdateSortingOrder(int sortingOrder);
private:
    void HandleAnimReset();
    Routine HookAgain(void (BaseSkCtl::*hook)());
    Ref<SkeletonAnimation> skAnim;
    Ref<Renderer> meshRender;    // of the first one
};

/// For a figure in a window.
struct SkGraphicCtl : BaseSkCtl {
    explicit SkGraphicCtl(const Ref<SkeletonGraphic>& figure);
    Ref<::SkeletonComponent> SkeletonComponent() const override;
    void OnPlayAnimation(const string& animName, bool isLoop, const Action<>& complete) override;
    void OnResetHandle(const Ref<SkeletonData>& asset) override;

    Ref<SkeletonGraphic> SkAnim() const { return skAnim; }
    void SkAnim(const Ref<SkeletonGraphic>& value);
private:
    Ref<SkeletonGraphic> skAnim;
};
