/*
 * Plays sounds that stay at a place, fades them, and swaps a group of them between day and night.
 * A sound takes clip and pitch from the table row of its audioId, and its volume is the effect
 * volume times the ambient factor times its current fade. Volume events reach the source only
 * while isPlaying is set, whereas a running fade reads the volume afresh at each step. The group
 * sets new ids on its sources, loads them and starts them whenever day and night change.
 */
#include "sound/PlayAmbientAudio.h"
#include "audio/AudioSource.h"
#include "config/settings/AudiosDataCfg.h"
#include "flow/BehaviorActionModule.h"
#include "scene/DayNightModule.h"
#include "sound/AudioModule.h"
#include "sound/PlayAudio.h"

DESCRIBE(BasePlayAudio, BaseObject, audioId);
DESCRIBE(PlayAmbientAudio, BasePlayAudio, autoStart, (audioSource), autoRuin, Play, Ruin, InVolume, OutVolume);
DESCRIBE(OceanAudioGroup, BaseObject, sources, dayAudioId, nightAudioId);

float BasePlayAudio::AudioVolume() const { return AudioModule->GetAudioVolume_Effect(audioId); }
Ref<AudioDataVO> BasePlayAudio::AudioData() const { return AudiosDataCfg::Instance()->GetData(audioId); }

float PlayAmbientAudio::AudioVolume() const { return BasePlayAudio::AudioVolume() * AudioModule->GetAmbientVolumeEffect(); }
void PlayAmbientAudio::OnStart() {
    BaseObject::OnStart();
    LoadAudio();
    if (!autoStart) return;
    Play();
    audioSource->volume = AudioVolume();
    isPlaying = true;
}
void PlayAmbientAudio::OnEnable() {
    BaseObject::OnEnable();
    Listen(AudioModule->AudioEvent, AudioEventName::EffectVolumeChange, {this, &PlayAmbientAudio::UpdateVolume});
    UpdateVolume();
}
void PlayAmbientAudio::UpdateVolume() {
    if (isPlaying && audioSource) audioSource->volume = AudioVolume() * fade;
}

void PlayAmbientAudio::LoadAudio() {
    Guard([&] {
        // The source is made before the row is looked up, so callers have one even for an unknown
        // id; the clip then stays as it was.
        if (!audioSource) audioSource = GetOrAdd<::AudioSource>();
        auto row = AudioData();
        if (!row) return;
        audioSource->clip = row->AudioClip();
        audioSource->pitch = row->GetPitch();
    });
}
void PlayAmbientAudio::Play() {
    if (!audioSource) LoadAudio();
    fade = 1;
    audioSource->volume = AudioVolume();
    audioSource->Play();
    // Counted from this start, so autoRuin has to be set before Play to have an effect on it.
    if (autoRuin && audioSource->clip) Invoke("Ruin", audioSource->clip->length);
}
// Takes the whole entity, with everything else on it, and not just this component.
void PlayAmbientAudio::Ruin() { Ref<Entity>(entity)->Destroy(); }
void PlayAmbientAudio::FadeTo(float share, float duration) {
    if (!audioSource) LoadAudio();
    // Starts from the present fade, so turning back halfway makes no jump: from 0.3, InVolume
    // climbs to 1 and OutVolume sinks to 0.
    NumberTweener::Begin(entity, duration, fade, share, {this, [this](float value) {
        fade = value;
        audioSource->volume = AudioVolume() * fade;    // the player may turn it down meanwhile
    }})->SetEasyType(EaseMethod::easeInOutQuart);
}
void PlayAmbientAudio::InVolume(float duration) {
    FadeTo(1, duration);
    isPlaying = true;
}
void PlayAmbientAudio::OutVolume(float duration) {
    if (IsDestroyed())
        return LogError("PlayAmbientAudio is null, cannot call OutVolume. Please check if the object is destroyed or not "
                        "initialized properly.");
    FadeTo(0, duration);
    // Cleared at once, so a volume event cannot bring the sound back. The source is not stopped
    // but runs on at volume 0.
    isPlaying = false;
}
void PlayAmbientAudio::SetLoop(bool loop) {
    if (!audioSource) LoadAudio();
    audioSource->loop = loop;
    autoRuin = !loop;
    // A looping sound has no end to be removed at, so a removal that Play has already scheduled is
    // dropped.
    if (loop) CancelInvoke("Ruin");
}

void OceanAudioGroup::OnEnable() {
    BaseObject::OnEnable();
    PlayHour();
    BehaviorActionModule::Instance()->WaitDelay(2, {this, &OceanAudioGroup::CheckPlay});
    Listen(DayNightModule->EventCenter, DayNightEventName::DayNightHourChange, {this, &OceanAudioGroup::OnHourChange});
}
void OceanAudioGroup::OnDisable() {
    BaseObject::OnDisable();
    // Otherwise the delayed CheckPlay could still switch the sources off and on after the group
    // was disabled.
    BehaviorActionModule::Instance()->StopWaitDelay({this, &OceanAudioGroup::CheckPlay});
}
void OceanAudioGroup::PlayHour() {
    isdayTimeCache = DayNightModule->IsDay();
    for (auto& source : sources)
        if (source) {
            // The id must be set before LoadAudio, which finds the row by it.
            source->audioId = isdayTimeCache ? dayAudioId : nightAudioId;
            source->LoadAudio();
            source->Play();
        }
}
void OceanAudioGroup::CheckPlay() {
    for (auto& source : sources)
        if (source) {
            source->entity->SetActive(false);
            source->entity->SetActive(true);
        }
}
void OceanAudioGroup::OnHourChange() {
    // An hour that passes within the day, or within the night, leaves the sounds running without a
    // restart.
    if (DayNightModule->IsDay() != isdayTimeCache) PlayHour();
}
