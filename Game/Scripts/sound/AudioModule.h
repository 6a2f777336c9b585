#pragma once
#include "modules/BaseModule.h"
#include "sound/AudioKey.h"

struct AudioClip;
struct AudioSource;
struct AudioSystem;
struct PlayAmbientAudio;

struct VirtualWorldSettings {
    static constexpr const char* VokTweenObjectPath = "VFX/Tool/VokTweenObject";
    static constexpr const char* PlayAudioPath = "Prefabs/Audio/PlayAudio";
};

/// All that is heard: sounds by their ids, the ambience of places, and the music that fits place and hour.
struct AudioModule : BaseModule {
    // Sounds: each id at most once a frame
    void PlayEffect(const string& audioId, Ref<Entity> target = nullptr);
    Ref<AudioSource> PlayResEffectAudio(const string& path, float volume, float pitch, Ref<Entity> target);
    Ref<AudioSource> PlayResAudio(const string& path, float volume, float pitch);
    float GetAudioVolume_Effect(const string& audioId) const;
    optional<Curve> GetCustomRolloffCurve() const { return {}; }
    void CheckEffectVolume() { AudioEvent->PostEvent(AudioEventName::EffectVolumeChange); }

    // Clips by their paths; one that is missing is not looked for again
    Ref<AudioClip> GetAudioClip(const string& path);
    bool HasAudioClip(const string& path) const { return bool(audioClipsCache.Get(path)); }
    void CheckAddAudioClicp(const string& path, Ref<AudioClip> clip) { audioClipsCache[path] = clip; }
    static Ref<AudioSystem> AudioSystem();
    Ref<Entity> DefaultParent();
    template <class T> Ref<T> GetInjectInstance(const string& path) { return As<T>(LoadObj(path)); }
    Ref<Component> LoadObj(const string& path);

    // Ambience
    Ref<PlayAmbientAudio> CreatePlayAmbientAudio(const string& audioId, Ref<Entity> parent);
    void StartAmbientAudio(const string& audioId, Ref<Entity> parent);
    void StopAmbientAudio(const string& audioId, Ref<Entity> parent);
    float GetAmbientVolumeEffect() const;
    void AmbientVolumeEffect(const string& key, float duration, float from, float to);
    void SetAmbientVolumeEffect(const string& key, float value);
    void CheckAmbientVolume() { AudioEvent->PostEvent(AudioEventName::EffectVolumeChange); }
    static string GetAmbientAudioKey(const string& audioId) { return "AmbientAudio_" + audioId; }

    // Music: AudioModule.Music.cpp
    void CheckBGM();                       // whenever the place or the hour has changed
    void SetBGM(const string& audioId);    // plays everywhere until
    void ReetBMG();
    void SetPanelMusic(const string& audioId);    // while it is open; empty: it has closed
    void OnPlayerLeft() override { panelMusic.clear(); }
    void ChangeBgm(const string& audioId);
    void FadeChangeBgm(const string& path, float duration);
    float GetAudioVolume_BGM(const string& audioId) const;
    void CheckBgmVolume();
    void SetBGMVolume(float volume);
    void BGMVolumeEffect(const string& key, float duration, float from, float to);
    void SetBgmEffectSize(const string& key, float value);
    void FadeBgm(const string& trackName, float duration, float toVolume, Action<> finished);
    void FadeBgm(const string& trackName, float duration, float, float toVolume, Action<> finished) {
        FadeBgm(trackName, duration, toVolume, finished);
    }

    Ref<EventCenter> AudioEvent = New<EventCenter>();
    string audioId_Bgm;    // the music chosen, also while it still loads
    Dictionary<string, Ref<PlayAmbientAudio>> playAmbientAudios;
    Dictionary<string, Ref<AudioClip>> audioClipsCache;
    Dictionary<string, int> framePlayAudioDic;
    int dayBgmIndex = -1, dayBgmHour = -1;    // each hour has its piece, however often somebody asks
    List<string> dayBgmA{BGMId::BGM_GameScene_Day1, BGMId::BGM_GameScene_Day2, BGMId::BGM_GameScene_Day3};
    Dictionary<string, float> bgmEffectSize, ambientVolumeEffect;    // what makes them softer for a while
    Ref<Entity> defaultParent;
private:
    string FittingBgm();
    string BgmOfHour();
    string panelMusic;
    void LeadFactor(const string& name, float duration, float from, float to, Action<float> set);
};
