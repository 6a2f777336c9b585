/*
 * Declares a player for one configured sound and a family of components that fit a source's volume
 * to the player's settings, where subclasses supply the volume and the subscription.
 */
#pragma once
#include "ui/BaseObject.h"

struct AudioSource;

/// Plays a configured sound of the framework while it is enabled.
struct LoopAudioControl : BaseObject {
    void OnEnable() override;
    void PlayAudio();
    void PlayAudio(bool loop);
    void PauseAudio();
    void UnPauseAudio();
    void StopAudio();
    void ReplayAudio();
    void PlayAudioOneShot();
    void PlayFromRandomTime();
    Ref<::AudioSource> audioSource;
    string audioId;
    // When true, enabling leaves the sound paused until UnPauseAudio is called.
    bool isEnablePause = false;
};

/// Its source follows a volume of the player.
struct VolumeAdaption : BaseObject {
    virtual void AddListener() {}
    virtual void RemoveListener() {}
    // Without a subclass the volume is 1, so ratio alone decides.
    virtual float Volume() const { return 1; }
    float RealVolume() const { return Volume() * ratio; }
    void UpdateVolume();
    void OnAwake() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    float ratio = 1;
    // Found on the same entity in OnAwake; when there is none, UpdateVolume returns early.
    Ref<::AudioSource> music;
};
struct MusicVolumeAdaption : VolumeAdaption {
    void AddListener() override;
    void RemoveListener() override;
    float Volume() const override;
};
struct SoundVolumeAdaption : VolumeAdaption {
    void AddListener() override;
    void RemoveListener() override;
    float Volume() const override;
};
