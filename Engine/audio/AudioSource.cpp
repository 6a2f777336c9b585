/*
 * Lets sounds pass by the game's clock, and gives them voices while the device is open. Play and
 * PlayOneShot put a source on a shared list; at the start of a frame Advance moves its runs on and
 * ends them, and later in the frame Sound starts missing voices and sets gain, pitch and side. A
 * voice can be dropped on a pause, in a hidden game or with a lost device, since the next one
 * starts at the run's position.
 */
#include "audio/AudioSource.h"
#include "audio/AudioVoice.h"
#include "resources/Device.h"

DESCRIBE(AudioSource, Component, (clip), volume, pitch, loop, mute, playOnAwake, spatialBlend, minDistance, maxDistance, rolloff,
    (rolloffCurve), Play, Pause, UnPause, Stop);

/// All sources that sound, moved on at the start of a frame and heard at its end.
struct AudioLoop {
    static void Advance() {
        for (auto& source : List(*playing)) Guard([&] { source->Advance(Frame::unscaledDeltaTime); });
        // The flag is written while deciding, so it agrees with the list and a later Play can
        // enter again. A paused source stays, as its runs are kept.
        playing.Get().RemoveWhere(
            [](const Ref<AudioSource>& source) { return !(source->isListed = source->isPlaying || !source->shots.empty()); });
    }
    static void Sound() {
        // LeaveVoices hands the voices over and StartAnew destroys them while the state still says
        // lost; after that the worker may open a device again.
        if (AudioVoice::AreLost()) {
            for (auto& source : *playing) source->LeaveVoices();
            AudioVoice::StartAnew();
        }
        // IsPossible opens the device on its first call, so it is asked last, when there is
        // something to hear.
        if (!playing.Get().IsEmpty() && !Device::IsHidden() && AudioVoice::IsPossible())
            for (auto& source : *playing) Guard([&] { source->Sound(); });
        AudioVoice::ForgetSilent();
    }
    /// Sounds are heard from the middle of the picture.
    static Ref<Entity> Ears() {
        Ref<Entity> found = ears.Get();
        if (!found || !found->IsActiveInScene()) ears = found = Scene::FindWithTag("MainCamera");
        return found;
    }
    static inline PerGame<List<Ref<AudioSource>>> playing;
    static inline PerGame<Weak<Entity>> ears;
};
static const Core::InFrame advancing(Phase::Start, &AudioLoop::Advance);
static const Core::InFrame sounding(Phase::Cameras, &AudioLoop::Sound, 100);

void AudioSource::Enter() {
    if (!std::exchange(isListed, true)) AudioLoop::playing.Get().Add(this);
}

void AudioSource::Play() {
    // Hushed before main is replaced: destroying the voice here would cut it off at once.
    AudioVoice::Hush(std::move(main.voice));
    main = {clip};
    isPaused = false;
    isPlaying = IsActiveAndEnabled() && clip && clip->length > 0;
    if (isPlaying) Enter();
}
void AudioSource::Pause() {
    isPaused = true;
    LeaveVoices();
}
void AudioSource::UnPause() { isPaused = false; }
void AudioSource::Stop() {
    isPlaying = isPaused = false;
    LeaveVoices();
    main = {};
    shots.clear();
}
void AudioSource::PlayOneShot(const Ref<AudioClip>& sound, float volumeScale) {
    if (!sound || sound->length <= 0 || !IsActiveAndEnabled()) return;
    shots.push_back({sound, volumeScale});
    Enter();
}
// A clip that was swapped counts as ended at once, before the next Advance notices it.
bool AudioSource::IsPlaying() const { return !isPaused && ((isPlaying && clip == main.clip) || !shots.empty()); }

float AudioSource::Time() const { return float(main.position); }
void AudioSource::Time(float seconds) {
    main.position = std::clamp(seconds, 0.0f, clip ? clip->length : 0);
    AudioVoice::Hush(std::move(main.voice));    // the next one starts there
}

void AudioSource::OnEnable() {
    if (playOnAwake) Play();
}
void AudioSource::OnDisable() { Stop(); }
/// A hidden game is silent, but its time goes on.
void AudioSource::OnApplicationPause(bool isHidden) {
    if (isHidden) LeaveVoices();
}
/// New ones are heard from where its time has got to.
void AudioSource::LeaveVoices() {
    AudioVoice::Hush(std::move(main.voice));
    for (auto& shot : shots) AudioVoice::Hush(std::move(shot.voice));
}

void AudioSource::Advance(float seconds) {
    if (isPaused) return;
    const double step = double(seconds) * std::max(pitch, 0.0f);
    std::erase_if(shots, [&](Run& shot) {
        if (std::exchange(shot.isNew, false)) return false;    // this frame's time passed before
        shot.position += step;
        if (shot.position < double(shot.clip->length)) return false;
        AudioVoice::LetRing(std::move(shot.voice));
        return true;
    });
    if (!isPlaying) return;
    if (clip != main.clip) {    // another one was put in: it waits for its own Play
        isPlaying = false;
        AudioVoice::Hush(std::move(main.voice));
        main = {};
        return;
    }
    if (std::exchange(main.isNew, false)) return;
    main.position += step;
    const double length = double(clip->length);
    if (main.position < length) return;
    // The rest is carried over: 2.3 seconds into a clip of 2 go on at 0.3. The voice loops by
    // itself.
    if (loop) main.position = std::fmod(main.position, length);
    else {
        isPlaying = false;
        main.position = 0;
        AudioVoice::LetRing(std::move(main.voice));
    }
}

/// A sound in the middle of the picture is near, whatever the zoom; to the sides it gets softer.
float AudioSource::GainAt(Vector3 place, float& side) const {
    const auto ears = AudioLoop::Ears();
    if (!ears) return 1;
    const Vector3 seen = ears->ToLocal(place);
    const float distance = std::hypot(seen.x, seen.y);
    // 10 units to the right give 0.5, 30 give 0.75: it nears 1 without passing it, which the
    // square root in AudioVoice::Set needs.
    side = seen.x / (std::abs(seen.x) + 10);
    if (distance <= minDistance) return 1;
    if (distance >= maxDistance) return 0;
    // The two returns above make sure that maxDistance is greater than minDistance here. From 1 to
    // 5, a distance of 2 has a share of 0.25: linear gives 0.75, logarithmic 0.5.
    const float share = (distance - minDistance) / (maxDistance - minDistance);
    switch (rolloff) {
    case AudioRolloff::Logarithmic: return std::max(minDistance, 0.01f) / distance;
    case AudioRolloff::Linear: return 1 - share;
    case AudioRolloff::Custom: return rolloffCurve.keys.empty() ? (1 - share) * (1 - share) : rolloffCurve.Evaluate(share);
    }
    return 1;
}

void AudioSource::Sound() {
    float side = 0, gain = mute ? 0 : volume;
    if (spatialBlend > 0) gain *= Lerp(1.0f, GainAt(entity->Position(), side), spatialBlend);
    side *= spatialBlend;
    if (isPlaying) Sound(main, loop, gain, side);
    for (auto& shot : shots) Sound(shot, false, gain, side);
}

void AudioSource::Sound(Run& run, bool isLooping, float gain, float side) {
    if (!run.voice && !run.hadNoRoom && !isPaused) {
        // Data() reads the file again if the samples were unloaded; the position lets a late voice
        // join in step with the clock.
        run.voice = AudioVoice::Start(run.clip->Data(), spatialBlend > 0, run.position, isLooping);
        run.hadNoRoom = !run.voice && !isLooping;    // a loop tries again, a short sound would come too late
    }
    if (!run.voice) return;
    run.voice->Set(gain * run.scale, pitch, side, isLooping);
}
