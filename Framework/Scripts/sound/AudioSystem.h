/*
 * Declares the sound settings, the index over them and the players for sounds and music.
 * AudioSystem holds one SoundManager and one MusicManager, each with its own pool and volume
 * factor, so changing one kind leaves the other alone. MusicManager builds on named tracks: a name
 * stands for one place where a piece plays, and the empty name means the default track. Playing by
 * id needs an AudioRawGetter whose Init has run.
 */
#pragma once
#include "resources/Resources.h"
#include "sound/SoundTrack.h"

/// A configured sound. With alternatives each play picks one.
struct AudioParam : Object {
    string audioId, name;
    float volumeFactor = 1, pitchFactor = 1;
    string audioPath;    // below Audios/
    // Further paths below Audios/, drawn from together with audioPath and not instead of it.
    List<string> randomAudios;
};
/// The sound of things that are made of these materials.
struct AudioMaterialParam : Object {
    string ID() const { return CombinedId(materials); }
    // Sorted, so the order in the settings doesn't matter: wood, metal and metal, wood both give
    // metal_wood. The list comes by value, which keeps the caller's own order.
    static string CombinedId(List<string> names) { return Join(names.Sort(), "_"); }
    string matchAudioId;
    List<string> materials;
};

/// AudioSystemSetting.asset
struct AudioSystemSetting : SettingsAsset {
    static Ref<AudioSystemSetting> Instance();
    int gcFrameRate = 300;                      // frames between two clean-ups; 0: none
    int maxSoundPool = 16, maxMusicPool = 4;    // idle sources that stay
    List<Ref<AudioParam>> audioParams;
    List<Ref<AudioMaterialParam>> audioMaterials;
};

/// Finds clips by the ids of configured sounds.
struct AudioRawGetter : Object {
    // Needed before the first lookup; until then no id is found.
    void Init() { CreateIndex(); }
    Ref<AudioParam> GetAudioParam(const string& audioId) const { return audioParamsDic.Get(audioId); }
    Ref<AudioClip> GetClipByAudioId(const string& audioId) const;
    static Ref<AudioClip> GetClipByResPath(const string& path);
    // The whole set must match: wood alone doesn't find an entry for metal and wood.
    Ref<AudioMaterialParam> GetAudioMaterial(const List<string>& materials) const {
        return audioMaterialParams.Get(AudioMaterialParam::CombinedId(materials));
    }
    string GetAudioIdByMaterials(const List<string>& materials) const;
    static Ref<AudioSystemSetting> AudioSetting() { return AudioSystemSetting::Instance(); }
private:
    void CreateIndex();
    Dictionary<string, Ref<AudioParam>> audioParamsDic;
    Dictionary<string, Ref<AudioMaterialParam>> audioMaterialParams;
};

/// The tracks of one kind, and their common volume.
struct SoundManager : Object {
    SoundManager(Ref<Entity> parent, int poolCount) : _audioPool(New<AudioSourcePool>(parent)), _poolCount(poolCount) {}
    void Created() override;
    void Destroy();
    /// None when the id is not configured. A named track is used again, even while it plays.
    Ref<SoundTrack> Play(const string& audioId, bool loop = false, const string& trackName = {});
    Ref<SoundTrack> Play(Ref<AudioClip> clip, float volume = 1, bool loop = false);
    Ref<SoundTrack> CreateTrack() { return _audioPool->Spawn(); }
    // Spawns by name, so a caller gets a track even when nothing has played under that name yet.
    Ref<SoundTrack> GetTrack(const string& trackName) { return _audioPool->Spawn(trackName); }
    bool ClearTrack(const string& trackName) { return _audioPool->Despawn(trackName); }
    void ReleaseTrack(Ref<SoundTrack> track) {
        if (track) _audioPool->Despawn(track);
    }
    void StopAll() { _audioPool->DespawnAllActiveObjects(); }
    void PauseAll();
    void UnPauseAll();
    float VolumeFactor() const { return _volumeFactor; }
    // Reaches the active tracks at once; later ones get the factor in OnSpawn.
    void VolumeFactor(float value);
    void VolumeChanged();
    void CheckRelease();    // takes back what no longer plays
    void AutoGC();
    void AutoRelease() { _audioPool->Release(); }
    Ref<AudioSourcePool> AudioPool() const { return _audioPool; }
private:
    // Runs for each spawned track, so one that starts after a volume change doesn't sound at
    // another level than the rest.
    void OnSpawn(Ref<SoundTrack> track, Ref<TemplatePool<SoundTrack>> pool) { track->VolumeFactor(_volumeFactor); }
    Ref<AudioSourcePool> _audioPool;
    // How many idle tracks AutoGC leaves in the pool.
    int _poolCount;
    float _volumeFactor = 1;
};

/// Music: one piece on each named track, and soft changes between them.
struct MusicManager : SoundManager {
    using SoundManager::SoundManager;
    static constexpr const char* DefaultTrackName = "DefaultTrackName";
    // An id that isn't configured returns null before the track is touched, so the current music
    // goes on.
    Ref<SoundTrack> PlayBgm(const string& audioId, bool loop = true) { return Play(audioId, loop, DefaultTrackName); }
    Ref<SoundTrack> PlayBgm(Ref<AudioClip> clip, float volume, bool loop, const string& trackName = {});
    void StopBgm(const string& trackName = {}) { ClearTrack(Named(trackName)); }
    void PauseBgm(const string& trackName = {}) { GetTrack(Named(trackName))->Pause(); }
    void UnPauseBgm(const string& trackName = {}) { GetTrack(Named(trackName))->UnPause(); }
    // When a piece is playing, both sound while one fades out and the other in; otherwise the new
    // one only fades in.
    void FadeChangeBgm(const string& trackName, Ref<AudioClip> clip, float duration, float volume, bool loop);
    void FadeChangeBgm(Ref<AudioClip> clip, float duration, float volume, bool loop) {
        FadeChangeBgm({}, clip, duration, volume, loop);
    }
    Ref<SoundTrack> DefaultBgmTrack() { return GetTrack(DefaultTrackName); }
private:
    // Makes the empty name and DefaultTrackName the same track, so StopBgm() ends what PlayBgm
    // started by id.
    static string Named(const string& trackName) { return trackName.empty() ? DefaultTrackName : trackName; }
};

/// All sound of the framework.
struct AudioSystem : Object {
    void Created() override;
    Ref<SoundManager> Sound() const { return _soundManager; }
    Ref<MusicManager> Music() const { return _musicManager; }
    Ref<AudioRawGetter> RawGetter() const { return _rawGetter; }
private:
    void OnFrame();
    void OnLowMemory();
    void UpdateSoundVolume();
    void UpdateMusicVolume();
    Ref<SoundManager> _soundManager;
    Ref<MusicManager> _musicManager;
    Ref<AudioRawGetter> _rawGetter;
    // Copied from the settings in Created; a later change there isn't seen.
    int gcFrameRate = 300;
};
