/*
 * Lets scene objects, triggers, animation events and template events make sounds without handling
 * sources themselves. One-shot sounds all go to the audio module's PlayEffect with an id and the
 * entity they belong to, so its rules hold for them too. The ambience trigger instead drives the
 * PlayAmbientAudio it is given, which must be set beforehand.
 */
#include "sound/PlayEffectAudio.h"
#include "flow/BehaviorActionModule.h"
#include "sound/AudioModule.h"

DESCRIBE(PlayEffectAudio, BasePlayAudio, Play);
DESCRIBE(PlayAudioTrigger, TriggerObject, turnOnAudio, turnOffAudio);
DESCRIBE(AmbientAudioTrigger, TriggerObject, outTime, inTime, playAmbientAudio);
DESCRIBE(AnimatorEvent_EffectAudioData, void, eventName, audioId);
DESCRIBE(AnimatorEvent_EffectAudio, BaseObject, datas, PlayEffectAudio);
DESCRIBE(GameEventListenerToAudioListener, BaseObject, Play);

void PlayEffectAudio::Play() { AudioModule->PlayEffect(audioId, entity); }

void PlayAudioTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    AudioModule->PlayEffect(turnOnAudio, entity);
}
void PlayAudioTrigger::TurnOffHandle() {
    TriggerObject::TurnOffHandle();
    AudioModule->PlayEffect(turnOffAudio, entity);
}

void AmbientAudioTrigger::TurnOnHandle() {
    TriggerObject::TurnOnHandle();
    playAmbientAudio->Play();
    playAmbientAudio->InVolume(inTime);
}
void AmbientAudioTrigger::TurnOffHandle() {
    TriggerObject::TurnOffHandle();
    // Turning off only fades the ambience; its source and entity stay for the next time.
    playAmbientAudio->OutVolume(outTime);
}

void AnimatorEvent_EffectAudio::PlayEffectAudio(string eventName) {
    // An event name without an entry gives a negative place and plays nothing.
    const int place = datas.FindIndex([&](auto& data) { return data.eventName == eventName; });
    if (place >= 0) AudioModule->PlayEffect(datas[place].audioId, entity);
}

void GameEventListenerToAudioListener::PlayAudioEffect(const string& audioId, Ref<Entity> parent) {
    AudioModule->PlayEffect(audioId, parent);
}
void GameEventListenerToAudioListener::WaitDelayPlayAudioEffect(float delay, const string& audioId, Ref<Entity> parent) {
    // Id and parent are captured by value, because the caller's string may be gone when the delay
    // ends.
    BehaviorActionModule::Instance()->WaitDelay(delay, {this, [audioId, parent] { PlayAudioEffect(audioId, parent); }});
}
