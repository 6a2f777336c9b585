#pragma once
#include "figures/Skeleton.h"

ENUM(MixBlend, Replace, Add);

/// A motion on a track.
struct TrackEntry : Object {
    /// It lets go of the track and fades what was there.
    bool IsEmpty() const { return animation->name == EmptyName; }
    float AnimationTime() const;    // where in the motion it stands
    static constexpr const char* EmptyName = "<empty>";

    int trackIndex = 0;
    Ref<SkeletonMotion> animation;
    bool loop = false;
    float trackTime = 0;                                        // a loop goes on counting
    float trackEnd = std::numeric_limits<float>::infinity();    // here it stands still
    float timeScale = 1;                                        // times the component's
    float mixDuration = 0;                                      // seconds in which it takes over
    float alpha = 1;
    MixBlend blend = MixBlend::Replace;

private:
    friend struct AnimationState;
    float Share() const {
        return mixDuration > 0 && (from.pointer || trackIndex > 0) ? std::min(mixTime / mixDuration, 1.0f) : 1;
    }
    Ref<TrackEntry> from;    // the one before, as long as it fades
    Ref<TrackEntry> next;    // waits
    float nextAt = 0;        // until this track time
    float mixTime = 0;
    bool isNew = true;
};

/// What a figure plays. A higher track covers the lower ones where it has keys.
struct AnimationState : Object {
    explicit AnimationState(const Ref<SkeletonData>& data) : data(data) {}

    // These three throw when the figure has no motion of that name, so also for an empty one.
    Ref<TrackEntry> Set(int track, const string& animation, bool loop);
    /// After the track's last one: `delay` seconds after that began, or when it ends if 0.
    Ref<TrackEntry> Queue(int track, const string& animation, bool loop, float delay = 0);
    void SetMix(const string& from, const string& to, float seconds);

    Ref<TrackEntry> SetEmpty(int track, float mix = 0.1f);
    Ref<TrackEntry> Current(int track) const;            // none when the track is free
    int TrackCount() const { return tracks.Count(); }    // beyond it all are free
    void Clear(int track);                               // the pose stays until something else plays
    void ClearAll();

    float defaultMix = 0.2f;

    // Told while the figure moves on. Listeners may play on the same track or destroy the figure.
    Action<Ref<TrackEntry>> onComplete;    // came to its end: a loop each time round
    Action<Ref<TrackEntry>> onEnd;         // was replaced, emptied or cleared
    Action<Ref<TrackEntry>, Ref<SkeletonEvent>> onEvent;

    void Advance(float seconds);
    void Apply(Skeleton& skeleton) const;
    /// Tells what happened, and runs the calls of the clips on the object.
    void Tell(const Ref<Entity>& object);

private:
    friend struct Skeleton;
    struct News {
        enum Kind { Event, Call, Complete, End } kind;
        Ref<TrackEntry> entry;
        Ref<SkeletonEvent> event;
        const KeyedCall* call = nullptr;
    };
    Ref<SkeletonMotion> Find(const string& animation) const;
    Ref<TrackEntry> Make(int track, const Ref<SkeletonMotion>& animation, bool loop) const;
    void Begin(const Ref<TrackEntry>& entry);
    void Collect(const Ref<TrackEntry>& entry, float before);
    static void Apply(Skeleton& skeleton, const TrackEntry& entry, const TrackEntry* above);

    Ref<SkeletonData> data;
    List<Ref<TrackEntry>> tracks;
    Dictionary<string, float> mixes;
    std::vector<News> news;
};
