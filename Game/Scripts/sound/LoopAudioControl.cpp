/*
 * Drives an audio source in two separate ways: one component plays a clip found by its id, the
 * other keeps the source's volume in step with the user data. The player starts on enabling, and
 * its pause, resume and stop calls do nothing until a clip is set. The volume component listens
 * while it is enabled and multiplies the player's volume by its own ratio; its two subclasses
 * differ only in the event they listen to and the volume they read.
 */
#include "sound/LoopAudioControl.h"
#include "audio/AudioSource.h"
#include "frame/Visitor.h"
#include "save/UserData.h"
#include "sound/AudioSystem.h"

DESCRIBE(LoopAudioControl, BaseObject, audioSource, audioId, isEnablePause, PauseAudio, UnPauseAudio, StopAudio, ReplayAudio,
    PlayAudioOneShot, PlayFromRandomTime);
DESCRIBE(VolumeAdaption, BaseObject, ratio);
DESCRIBE(MusicVolumeAdaption, VolumeAdaption);
DESCRIBE(SoundVolumeAdaption, VolumeAdaption);

static Ref<AudioClip> ClipOf(const string& audioId) {
    return audioId.empty() ? nullptr : Visitor::Audio->RawGetter()->GetClipByAudioId(audioId);
}

// With isEnablePause the clip is still set and started first, so that UnPauseAudio has something
// to resume.
void LoopAudioControl::OnEnable() {
    BaseObject::OnEnable();
    PlayAudio();
    if (isEnablePause) PauseAudio();
}
// An empty id leaves the source as it is, and a source that is already playing is not started
// again.
void LoopAudioControl::PlayAudio() {
    if (audioId.empty()) return;
    audioSource->clip = ClipOf(audioId);
    if (!audioSource->IsPlaying()) audioSource->Play();
}
void LoopAudioControl::PlayAudio(bool loop) {
    PlayAudio();
    audioSource->loop = loop;
}
void LoopAudioControl::PauseAudio() {
    if (audioSource->clip) audioSource->Pause();
}
void LoopAudioControl::UnPauseAudio() {
    if (audioSource->clip) audioSource->UnPause();
}
void LoopAudioControl::StopAudio() {
    if (audioSource->clip) audioSource->Stop();
}
// The stop comes first because PlayAudio would leave a playing source running on.
void LoopAudioControl::ReplayAudio() {
    if (audioSource->IsPlaying()) StopAudio();
    PlayAudio();
}
// Looks the clip up for itself, so it works before PlayAudio and leaves the source's own clip in
// place.
void LoopAudioControl::PlayAudioOneShot() {
    if (auto clip = ClipOf(audioId)) audioSource->PlayOneShot(clip);
}
void LoopAudioControl::PlayFromRandomTime() {
    if (audioSource->clip) audioSource->Time(Random(0.0f, audioSource->clip->length));
}

void VolumeAdaption::OnAwake() {
    BaseObject::OnAwake();
    music = GetComponent<::AudioSource>();
    // Silent until UpdateVolume has set the right volume; otherwise the source could be heard at
    // its stored one first.
    if (music) music->mute = true;
}
void VolumeAdaption::OnStart() {
    BaseObject::OnStart();
    UpdateVolume();
}
void VolumeAdaption::OnEnable() {
    BaseObject::OnEnable();
    AddListener();
    // Catches up on changes missed while disabled. Before the start it does nothing, and OnStart
    // makes the first update.
    UpdateVolume();
}
void VolumeAdaption::OnDisable() {
    BaseObject::OnDisable();
    RemoveListener();
}
void VolumeAdaption::UpdateVolume() {
    if (!IsStarted() || !music) return;
    music->mute = false;
    // For example, a player volume of 0.5 with a ratio of 0.8 gives 0.4.
    music->volume = RealVolume();
}

void MusicVolumeAdaption::AddListener() {
    Visitor::UserData()->AddListener(EventName::MUSIC_VOLUME_CHANGED, {this, &MusicVolumeAdaption::UpdateVolume});
}
void MusicVolumeAdaption::RemoveListener() {
    // Names the same object and method as AddListener, so that it is that subscription which is
    // taken away.
    Visitor::UserData()->RemoveListener(EventName::MUSIC_VOLUME_CHANGED, {this, &MusicVolumeAdaption::UpdateVolume});
}
float MusicVolumeAdaption::Volume() const { return Visitor::UserData()->MusicVolume(); }
void SoundVolumeAdaption::AddListener() {
    Visitor::UserData()->AddListener(EventName::SOUND_VOLUME_CHANGED, {this, &SoundVolumeAdaption::UpdateVolume});
}
void SoundVolumeAdaption::RemoveListener() {
    Visitor::UserData()->RemoveListener(EventName::SOUND_VOLUME_CHANGED, {this, &SoundVolumeAdaption::UpdateVolume});
}
float SoundVolumeAdaption::Volume() const { return Visitor::UserData()->SoundVolume(); }
