/*
 * A track drives one audio source and keeps the volume it was asked for, the level a fade has
 * reached and its manager's factor apart, so that the source can be given their product anew
 * whenever one changes. Play starts the source and, if asked, a routine that waits for the silence
 * and then sends COMPLETE; pausing and stopping end that routine first. The pool makes tracks from
 * one inactive prefab, switches their entities on and off as they are lent and returned, and lets
 * a clip's data go when no active track uses it.
 */
#include "sound/SoundTrack.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"
#include "util/Glide.h"
#include "util/VokTool.h"

static constexpr Event<Ref<SoundTrack>> Started(EventName::START), Completed(EventName::COMPLETE), Stopped(EventName::STOP);

void SoundTrack::Play(Ref<AudioClip> clip, float volume, bool loop, float pitch, bool completeEvent) {
    if (IsDestroy()) return;
    _isPause = false;    // a paused one that the pool lends again would count as silent
    _volume = _heard = volume;
    _audioSource->clip = clip;
    _audioSource->volume = _volumeFactor * volume;
    _audioSource->loop = loop;
    _audioSource->pitch = pitch;
    _completeEvent = completeEvent;
    _audioSource->Play();
    DispatchEvent(Started, Ref<SoundTrack>(this));
    // This comes after the source has started, because PlayAction takes a source that is not
    // playing for one that has ended.
    CheckCompleteEvent();
}
void SoundTrack::PlayOneShot(Ref<AudioClip> clip, float volume) {
    _audioSource->pitch = 1;
    _audioSource->volume = 1;
    _audioSource->loop = false;
    _audioSource->PlayOneShot(clip, _volumeFactor * volume);
}
void SoundTrack::Pause() {
    if (IsDestroy()) return;
    _isPause = true;
    // The wait ends before the source pauses, or the silence could pass for the end of the clip.
    RemoveCompleteCor();
    _audioSource->Pause();
}
void SoundTrack::UnPause() {
    if (IsDestroy()) return;
    _isPause = false;
    _audioSource->UnPause();
    CheckCompleteEvent();
}
void SoundTrack::Stop() {
    if (IsDestroy()) return;
    _isPause = false;
    RemoveCompleteCor();
    _audioSource->Stop();
    DispatchEvent(Stopped, Ref<SoundTrack>(this));
    // The listeners go after STOP has reached them, so whoever wants to hear the next Play must
    // add itself again.
    RemoveAllEvent();
}
void SoundTrack::Mute(bool value) {
    if (!IsDestroy()) _audioSource->mute = value;
}

void SoundTrack::Fade(float from, float to, float duration, Action<> finished) {
    Glide::KillAll(_audioSource);    // two would pull its volume to and fro
    _fade = Glide::Start(_audioSource, from, to, duration,
        {Weak(this),
            [this](float volume) {
        // Kept without the factor, so VolumeChanged can scale it at any point of the fade.
        _heard = volume;
        _audioSource->volume = _volumeFactor * volume;    // the player may turn it down meanwhile
    }},
        finished);
}
void SoundTrack::FadeOut(float duration, Action<> finished) {
    if (!IsDestroy()) Fade(_heard, 0, duration, finished);
}
void SoundTrack::FadeIn(float duration, Action<> finished) {
    if (!IsDestroy()) Fade(0, _heard, duration, finished);
}
void SoundTrack::FadeTo(float duration, float volume, Action<> finished) {
    if (!IsDestroy()) Fade(_heard, volume, duration, finished);
}
void SoundTrack::Destroy() {
    _isPause = false;
    if (!IsDestroy()) _audioSource->Stop();
    RemoveCompleteCor();
    RemoveAllEvent();
    _audioSource = nullptr;
}

void SoundTrack::VolumeFactor(float value) {
    _volumeFactor = value;
    VolumeChanged();
}
void SoundTrack::VolumeChanged() {
    // A running fade keeps its level: at 0.6 with a new factor of 0.5 the source gets 0.3 and the
    // fade goes on from there.
    if (const auto fade = _fade.Lock(); !fade || !fade->IsRunning()) _heard = _volume;
    if (_audioSource && _audioSource->clip) _audioSource->volume = _volumeFactor * _heard;
}

void SoundTrack::AddCompleteCor() {
    RemoveCompleteCor();
    auto watch = Visitor::Driver()->StartOneRoutine(PlayAction());
    if (watch) _completeRoutine = watch;
}
Routine SoundTrack::PlayAction() {
    while (_audioSource && _audioSource->IsPlaying()) co_await NextFrame();
    // Emptied before the event, since a listener may call Play again and the new wait must not be
    // overwritten or stop this routine.
    _completeRoutine = {};
    DispatchEvent(Completed, Ref<SoundTrack>(this));
}

Ref<Entity> AudioSourcePool::CreateDefaultPrefab() {
    auto prefab = New<Entity>("_Audio_Prefab_", _parent);
    prefab->SetActive(false);
    prefab->AddComponent<AudioSource>()->playOnAwake = false;
    return prefab;
}
Ref<SoundTrack> AudioSourcePool::CreateInstance() {
    if (!_prefab) _prefab = CreateDefaultPrefab();
    return New<SoundTrack>(VokTool::Instance<AudioSource>(_prefab, _parent));
}
void AudioSourcePool::OnObjectSpawned(Ref<SoundTrack> track) {
    TemplatePool::OnObjectSpawned(track);
    auto source = track->AudioSource();
    source->playOnAwake = false;
    source->entity->SetActive(true);
}
void AudioSourcePool::OnObjectDeSpawned(Ref<SoundTrack> track) {
    TemplatePool::OnObjectDeSpawned(track);
    auto source = track->AudioSource();
    if (!source) return;
    Glide::KillAll(source);    // else it would silence whoever gets the track next
    source->Stop();
    source->entity->SetActive(false);
    CleanAudioSource(track);
}
void AudioSourcePool::CleanAudioSource(Ref<SoundTrack> track) {
    auto source = track->AudioSource();
    if (!source || !source->clip) return;
    // The clip is taken off first, so this source doesn't count as a user of it. With two tracks
    // on one clip, the first to go leaves the data for the second.
    const auto clip = std::exchange(source->clip, nullptr);
    if (!ActiveObjects().Any([&](auto& other) { return other->AudioSource() && other->AudioSource()->clip == clip; }))
        clip->UnloadData();
}
void AudioSourcePool::DestroyInstance(Ref<SoundTrack> track) {
    CleanAudioSource(track);
    if (auto source = track->AudioSource()) Ref<Entity>(source->entity)->Destroy();
}
