/*
 * Declares a track, which wraps one audio source and sends events about it, and the pool that
 * lends such tracks to a manager. A track without a source counts as destroyed, and most of its
 * actions then do nothing. The volume of the source is worked out from the fields here, so change
 * it through the track and not on the source.
 */
#pragma once
#include "audio/AudioSource.h"
#include "events/EventCenter.h"
#include "pools/TemplatePool.h"

struct Glide;

/// One source of sound with what the framework knows of it. START, COMPLETE and STOP tell of it.
struct SoundTrack : EventDispatcher {
    explicit SoundTrack(Ref<::AudioSource> audioSource = nullptr) : _audioSource(audioSource) {}
    void SetAudioSource(Ref<::AudioSource> audioSource) { _audioSource = audioSource; }
    Ref<::AudioSource> AudioSource() const { return _audioSource; }
    bool IsDestroy() const { return !_audioSource; }
    // Needs a source, so ask IsDestroy() first where the track may have been destroyed.
    bool IsPlaying() const { return !_isPause && _audioSource->IsPlaying(); }

    void Play(Ref<AudioClip> clip, float volume = 1, bool loop = false, float pitch = 1, bool completeEvent = false);
    void PlayOneShot(Ref<AudioClip> clip, float volume = 1);
    void Pause();
    void UnPause();
    void Stop();
    void Mute(bool value);
    void FadeOut(float duration, Action<> finished = {});
    void FadeIn(float duration, Action<> finished = {});
    void FadeTo(float duration, float volume, Action<> finished = {});
    void Destroy();

    float VolumeFactor() const { return _volumeFactor; }    // its manager's volume
    void VolumeFactor(float value);
    void VolumeChanged();
    // Changes the caller's variable in place: 0.8 with a factor of 0.5 becomes 0.4.
    void ExchangeVolume(float& volume) const { volume *= _volumeFactor; }

    void CheckCompleteEvent() {
        if (_completeEvent) AddCompleteCor();
    }
    void AddCompleteCor();
    // The field is empty before Stop() runs, so nothing can find the old routine there.
    void RemoveCompleteCor() { std::exchange(_completeRoutine, {}).Stop(); }
private:
    Routine PlayAction();
    void Fade(float from, float to, float duration, Action<> finished);
    Ref<::AudioSource> _audioSource;
    // Set by Play and kept through a pause, so that UnPause knows whether to wait for the end
    // again.
    bool _completeEvent = false;
    RunningRoutine _completeRoutine;
    bool _isPause = false;
    float _volume = 1, _volumeFactor = 1;
    // Weak, so the track doesn't keep a fade alive; VolumeChanged locks it to see whether it still
    // runs.
    Weak<Glide> _fade;
    float _heard = 1;    // what a fade has made of its volume
};

namespace Vokworks {

/// The tracks of one manager.
struct AudioSourcePool : TemplatePool<SoundTrack> {
    explicit AudioSourcePool(Ref<Entity> parent) : _parent(parent) {}
    Ref<Entity> CreateDefaultPrefab();
    void CleanAudioSource(Ref<SoundTrack> track);
    void OnObjectSpawned(Ref<SoundTrack> track) override;
    void OnObjectDeSpawned(Ref<SoundTrack> track) override;
    Ref<SoundTrack> CreateInstance() override;
    void DestroyInstance(Ref<SoundTrack> track) override;
private:
    Ref<Entity> _prefab, _parent;
};

}    // namespace Vokworks
