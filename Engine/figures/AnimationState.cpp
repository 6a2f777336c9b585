/*
 * Plays motions on numbered tracks and mixes them into the bones and slots of a skeleton. Advance
 * moves the tracks on in time, starts what was queued and notes in `news` what happened; Tell
 * hands these notes out later, so that a listener can't disturb the walk over the tracks. Apply
 * writes the pose from the lowest track up, and within a track from the oldest motion still fading
 * to the newest. A frame therefore runs Advance, Apply, the skeleton's UpdateWorld, then Tell.
 */
#include "figures/AnimationState.h"

// With a duration of 1, a track time of 2.5 gives 0.5 in a loop and 1 otherwise. A motion without
// length stands at 0, since fmod by 0 would give no number.
float TrackEntry::AnimationTime() const {
    const float duration = animation->duration;
    if (duration <= 0) return 0;
    return loop ? std::fmod(std::max(trackTime, 0.0f), duration) : std::min(trackTime, duration);
}

// Set and Queue come here before they touch a track, so an unknown name throws and leaves what
// plays as it was.
Ref<SkeletonMotion> AnimationState::Find(const string& animation) const {
    auto found = data->FindAnimation(animation);
    if (!found) throw Error("the figure {0} has no animation \"{1}\"", data->path, animation);
    return found;
}

Ref<TrackEntry> AnimationState::Make(int track, const Ref<SkeletonMotion>& animation, bool loop) const {
    if (track < 0) throw Error("{0} is no track", track);
    auto entry = New<TrackEntry>();
    entry->trackIndex = track;
    entry->animation = animation;
    entry->loop = loop;
    // Only a default: Begin puts the time of the pair over it if SetMix gave one.
    entry->mixDuration = defaultMix;
    return entry;
}

/// It takes the track, and fades the one before.
void AnimationState::Begin(const Ref<TrackEntry>& entry) {
    const int track = entry->trackIndex;
    while (tracks.Count() <= track) tracks.Add(nullptr);
    auto old = std::exchange(tracks[track], entry);
    if (!old) return;
    // Whatever still waited behind the old entry is dropped with it. Advance takes the next one
    // out before it calls Begin, so that one isn't lost.
    old->next = nullptr;
    // If A plays and B and then C are set before the next Advance, B was never shown, and C fades
    // from A.
    entry->from = old->isNew ? std::exchange(old->from, nullptr) : old;    // one that never showed needs no fading
    // The line break keeps the two names apart, so that "a" with "bc" is another pair than "ab"
    // with "c".
    if (auto* mix = mixes.Find(old->animation->name + "\n" + entry->animation->name)) entry->mixDuration = *mix;
    news.push_back({News::End, old, nullptr});
}

Ref<TrackEntry> AnimationState::Set(int track, const string& animation, bool loop) {
    auto entry = Make(track, Find(animation), loop);
    Begin(entry);
    return entry;
}

// Hangs the entry behind the last one waiting on the track. On a free track it begins at once, and
// the delay counts for nothing.
Ref<TrackEntry> AnimationState::Queue(int track, const string& animation, bool loop, float delay) {
    auto entry = Make(track, Find(animation), loop);
    auto last = Current(track);
    if (!last) {
        Begin(entry);
        return entry;
    }
    while (last->next) last = last->next;
    last->next = entry;
    // An empty entry counts as long as its fade.
    const float duration = last->IsEmpty() ? last->mixDuration : last->animation->duration;
    // A loop first finishes its present round: with a duration of 2 and a track time of 5,
    // floor(2.5) + 1 = 3 rounds, so the next begins at 6. An entry that still waits stands at 0
    // and gets one round.
    const float rounds = last->loop && duration > 0 ? std::floor(last->trackTime / duration) + 1 : 1;
    last->nextAt = delay > 0 ? delay : duration * rounds;
    return entry;
}

Ref<TrackEntry> AnimationState::SetEmpty(int track, float mix) {
    static PerGame<Ref<SkeletonMotion>> empty;
    if (!empty.Get()) {
        empty = New<SkeletonMotion>();
        empty->name = TrackEntry::EmptyName;
    }
    auto entry = Make(track, empty, false);
    Begin(entry);
    // Comes after Begin, so that the caller's time has the last word over one from SetMix.
    entry->mixDuration = mix;
    return entry;
}

void AnimationState::SetMix(const string& from, const string& to, float seconds) {
    // The key takes the names from the motions found, because Begin builds its key from those too.
    // Either name throws if the figure doesn't know it.
    mixes[Find(from)->name + "\n" + Find(to)->name] = seconds;
}

Ref<TrackEntry> AnimationState::Current(int track) const {
    return track >= 0 && track < tracks.Count() ? tracks[track] : nullptr;
}

// Cuts the motion off without a fade. Its place in the list stays, now free, so the other tracks
// keep their numbers.
void AnimationState::Clear(int track) {
    if (auto old = Current(track)) {
        tracks[track] = nullptr;
        news.push_back({News::End, old, nullptr});
    }
}
void AnimationState::ClearAll() {
    for (int i = 0; i < tracks.Count(); ++i) Clear(i);
}

void AnimationState::Advance(float seconds) {
    for (int i = 0; i < tracks.Count(); ++i) {
        auto entry = tracks[i];
        if (!entry) continue;
        // A finished empty entry goes one step after its fade is over. Apply does nothing once all
        // tracks are free, so it needs that one step to show the pose without the faded motion.
        // `isNew` grants the same step to a fade of 0 seconds.
        if (entry->IsEmpty() && !entry->next && entry->mixTime >= entry->mixDuration && !entry->isNew) {
            Clear(i);
            continue;
        }
        // Collect leaves out the moment `before` itself. Starting a little under 0 lets an event
        // at time 0 be told.
        const float before = entry->isNew ? -1e-5f : entry->trackTime;
        entry->isNew = false;
        entry->trackTime = std::min(entry->trackTime + seconds * entry->timeScale, entry->trackEnd);
        entry->mixTime += seconds;
        // Follows the chain of fading entries. They move on at their own speed but aren't given to
        // Collect, so their events stay silent. Where a fade is complete, the entry below it is
        // let go, and with it those still further down.
        for (auto* fading = entry.Get(); fading->from; fading = fading->from.Get()) {
            if (fading->mixTime >= fading->mixDuration) {
                fading->from = nullptr;
                break;
            }
            fading->from->trackTime += seconds * fading->from->timeScale;
            fading->from->mixTime += seconds;
        }
        if (!entry->IsEmpty()) Collect(entry, before);
        constexpr float Hour = 3600;    // after a day and a half a float no longer feels a short frame: the figure would freeze
        // This comes after Collect, which needs the uncut time to count rounds. It must not happen
        // while another entry waits, because `nextAt` is measured on the same count.
        if (entry->loop && !entry->next && entry->trackTime > Hour) entry->trackTime = entry->AnimationTime();
        if (entry->next && entry->trackTime >= entry->nextAt) {
            auto next = std::exchange(entry->next, nullptr);
            // Hands over the time that ran past the change. At 1.05 with a change due at 1, speed
            // 1 here and speed 2 there, the next one starts at 0.1.
            next->trackTime = entry->timeScale > 0 ? (entry->trackTime - entry->nextAt) / entry->timeScale * next->timeScale : 0;
            Begin(next);
        }
    }
}

/// Notes what the entry came by since then.
void AnimationState::Collect(const Ref<TrackEntry>& entry, float before) {
    const float now = entry->trackTime, duration = entry->animation->duration;
    auto passed = [&](float time) {
        // The moment `now` counts and `before` doesn't, so two steps that meet at a time tell it
        // once.
        if (!entry->loop || duration <= 0) return before < time && time <= now;
        // Compares the rounds completed since that time. For an event at 0.5 in a motion of 1, a
        // step from 1.4 to 1.6 gives floor(1.1) = 1 against floor(0.9) = 0, so it is told. A step
        // across several rounds still tells it once.
        return std::floor((now - time) / duration) > std::floor((before - time) / duration);
    };
    for (auto& event : entry->animation->events)
        if (passed(event->time)) news.push_back({News::Event, entry, event});
    for (auto& call : entry->animation->calls)
        if (passed(call.time)) news.push_back({News::Call, entry, nullptr, &call});
    // The start a little under 0 is raised to 0, or a loop's first step would count as a finished
    // round. A motion of no length that doesn't loop uses that same start to complete exactly
    // once.
    const bool isRound = entry->loop && duration > 0 ? std::floor(now / duration) > std::floor(std::max(before, 0.0f) / duration)
                                                     : before < duration && now >= duration;
    if (isRound || (entry->loop && duration <= 0)) news.push_back({News::Complete, entry, nullptr});
}

void AnimationState::Tell(const Ref<Entity>& object) {
    if (news.empty()) return;
    // A listener may drop the last reference to this object, so it is held until the list is done.
    const Ref<AnimationState> kept(this);
    // The list is taken out first. What a listener causes by playing something goes into the new
    // one and is told by the next Tell.
    for (auto& item : std::exchange(news, {})) {
        switch (item.kind) {
        case News::Event: onEvent.CallGuarded(item.entry, item.event); break;
        case News::Complete: onComplete.CallGuarded(item.entry); break;
        case News::End: onEnd.CallGuarded(item.entry); break;
        case News::Call:
            Guard([&] {
                if (object && !CallByName(object, item.call->name, item.call->argument))
                    LogWarning("{0} of {1} calls {2}, which {3} has not", item.entry->animation->name, data->path,
                        item.call->name, object->Path());
            });
        }
    }
}

void AnimationState::Apply(Skeleton& skeleton) const {
    if (!tracks.Any([](auto& entry) { return bool(entry.pointer); })) return;
    // Only what the last Apply moved goes back to rest, so a bone placed by other code keeps its
    // place. The tracks then build on the rest pose and not on the last frame's result.
    for (auto& item : skeleton.bones) {
        auto& bone = *item.pointer;
        if (!std::exchange(bone.isDriven, false)) continue;
        bone.x = bone.rest.x;
        bone.y = bone.rest.y;
        bone.rotation = 0;
        bone.scaleX = bone.scaleY = 1;
    }
    for (size_t i = 0; i < skeleton.slots.size(); ++i)
        if (skeleton.slots[i].isDriven) skeleton.slots[i] = {skeleton.data->slots[i].picture, {}};
    for (auto& entry : tracks)
        if (entry.pointer) Apply(skeleton, *entry, nullptr);
}

// Needs no track: an entry with no mix and nothing before it has a full share. It doesn't loop, so
// a time past the end shows the end.
void Skeleton::Pose(const Ref<SkeletonMotion>& motion, float time) {
    SetToSetupPose();
    TrackEntry entry;
    entry.animation = motion;
    entry.trackTime = time;
    AnimationState::Apply(*this, entry, nullptr);
    UpdateWorld();
}

void AnimationState::Apply(Skeleton& skeleton, const TrackEntry& entry, const TrackEntry* above) {
    if (entry.from.pointer) Apply(skeleton, *entry.from, &entry);
    // `own` is the weight of this entry, `fading` what the one above has left over. For a motion
    // at 40 degrees under an empty one halfway through its fade, 1 - 0.5 leaves 20. A line the
    // upper motion also changes keeps its full weight, since the upper one then blends over it,
    // and weakening both would sag towards rest.
    const float time = entry.AnimationTime(), own = entry.alpha * entry.Share(), fading = above ? 1 - above->Share() : 1;
    const bool isAdded = entry.blend == MixBlend::Add;
    for (auto& line : entry.animation->lines) {
        // What the next motion moves too is handed over from here; the rest fades away
        const float share = above && !above->animation->Changes(line.target, line.channel) ? own * fading : own;
        if (line.channel == Channel::Picture) {
            // Pictures can't be blended, so one counts from half the share on.
            if (share < 0.5f) continue;
            auto& slot = skeleton.slots[size_t(line.target)];
            slot.picture = line.pictures[size_t(line.keys.IndexAt(time))];
            slot.isDriven = true;
            continue;
        }
        const Vector4 value = line.keys.At(time);
        if (line.channel == Channel::Color) {
            auto& slot = skeleton.slots[size_t(line.target)];
            slot.color = Lerp(slot.color, Color(value.x, value.y, value.z, value.w), share);
            slot.isDriven = true;
            continue;
        }
        auto& bone = *skeleton.bones[line.target].pointer;
        bone.isDriven = true;
        auto set = [&](float& part, float rest, float change) {
            part = isAdded ? part + change * share : Lerp(part, rest + change, share);
        };
        if (line.channel == Channel::Rotation) {
            // Brings the old angle within half a turn of the new one. From 350 to 10 the remainder
            // of 340 is -20, so the bone starts at -10 and turns by 20, not back by 340.
            if (!isAdded && share < 1)
                bone.rotation = value.x + std::remainder(bone.rotation - value.x,
                                              360.0f);    // by the shorter way: who has rolled over doesn't roll back
            set(bone.rotation, 0, value.x);
        } else if (line.channel == Channel::Position) {
            set(bone.x, bone.rest.x, value.x);
            set(bone.y, bone.rest.y, value.y);
        } else {
            set(bone.scaleX, 1, value.x - 1);
            set(bone.scaleY, 1, value.y - 1);
        }
    }
}
