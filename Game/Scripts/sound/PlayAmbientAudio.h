#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct AudioDataVO;
struct AudioSource;

/// Has a sound of the table.
struct BasePlayAudio : BaseObject, ModuleControl {
    virtual void OnAudioIdChanged() {}
    virtual float AudioVolume() const;
    Ref<AudioDataVO> AudioData() const;
    string audioId;
};

/// A sound that belongs to a place: the waves at the shore, the fire under the kettle.
struct PlayAmbientAudio : BasePlayAudio {
    void Play();
    void InVolume(float duration);
    void OutVolume(float duration);
    void SetLoop(bool loop);
    void LoadAudio();
    void Ruin();
    bool IsPlaying() const { return isPlaying; }
    void OnAudioIdChanged() override { LoadAudio(); }
    float AudioVolume() const override;
    void OnStart() override;
    void OnEnable() override;

    bool autoStart = false;
    Ref<::AudioSource> audioSource;
    bool isPlaying = false;    // follows the player's volume; faded out it does not
    bool autoRuin = false;     // gone after its clip
private:
    void UpdateVolume();
    void FadeTo(float share, float duration);
    float fade = 1;    // the share of its volume that is heard
};

/// By day another sound than at night.
struct OceanAudioGroup : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void CheckPlay();
    void OnHourChange();
    List<Ref<PlayAmbientAudio>> sources;
    string dayAudioId, nightAudioId;
private:
    void PlayHour();
    bool isdayTimeCache = false;
};
