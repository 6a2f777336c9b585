#pragma once
#include "audio/AudioClip.h"

struct AudioVoice;

/// How a sound gets softer on its way from the middle of the picture.
ENUM(AudioRolloff, Logarithmic, Linear, Custom);

/// Plays a sound where its object stands, or everywhere alike.
/// Its clock is the game's: a clip ends in the same frame with and without loudspeakers.
struct AudioSource : Component {
    Ref<AudioClip> clip;
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool mute = false;
    bool playOnAwake = true;    // whenever its object is switched on
    float spatialBlend = 0;     // 0 everywhere alike, 1 from its place
    float minDistance = 1;      // up to here it is at its loudest
    float maxDistance = 500;    // from here on it is silent
    AudioRolloff rolloff = AudioRolloff::Logarithmic;
    Curve rolloffCurve;    // for Custom: the volume from 0 near to 1 far; without keys one of our own

    void Play();    // from the start
    void Pause();
    void UnPause();
    void Stop();
    /// One more sound on top; several may overlap.
    void PlayOneShot(const Ref<AudioClip>& sound, float volumeScale = 1);
    bool IsPlaying() const;    // false while paused
    float Time() const;        // seconds into the clip
    void Time(float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void OnApplicationPause(bool isPaused) override;

private:
    friend struct AudioLoop;
    /// One sound under way, with its own clock.
    struct Run {
        Ref<AudioClip> clip;
        float scale = 1;
        double position = 0;
        std::shared_ptr<AudioVoice> voice;    // none: it runs silently
        bool hadNoRoom = false;
        bool isNew = true;    // its time begins as soon as it is heard
    };
    void Enter();
    void LeaveVoices();
    void Advance(float seconds);
    void Sound();
    void Sound(Run& run, bool isLooping, float gain, float side);
    float GainAt(Vector3 place, float& side) const;

    Run main;
    std::vector<Run> shots;
    bool isPlaying = false;
    bool isPaused = false;
    bool isListed = false;
};
