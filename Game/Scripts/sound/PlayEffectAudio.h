#pragma once
#include "sound/PlayAmbientAudio.h"
#include "ui/widgets/TriggerObject.h"

/// Plays its sound once where it stands.
struct PlayEffectAudio : BasePlayAudio {
    void Play();
};

/// A sound when it is turned on, another one when it is turned off.
struct PlayAudioTrigger : TriggerObject, ModuleControl {
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    string turnOnAudio, turnOffAudio;
};

/// Fades an ambience in and out.
struct AmbientAudioTrigger : TriggerObject {
    void TurnOnHandle() override;
    void TurnOffHandle() override;
    float outTime = 0.2f, inTime = 0.2f;
    Ref<PlayAmbientAudio> playAmbientAudio;
};

struct AnimatorEvent_EffectAudioData {
    string eventName, audioId;
};
/// The sounds of an animation's events.
struct AnimatorEvent_EffectAudio : BaseObject, ModuleControl {
    void PlayEffectAudio(string eventName);
    List<AnimatorEvent_EffectAudioData> datas;
};

/// Sounds for the events of a template: onClick="Play(Effect_Coins)"
struct GameEventListenerToAudioListener : BaseObject, ModuleControl {
    void Play(string audioId) { PlayAudioEffect(audioId, entity); }
    static void PlayAudioEffect(const string& audioId, Ref<Entity> parent);
    void WaitDelayPlayAudioEffect(float delay, const string& audioId, Ref<Entity> parent);
};
