/*
 * Builds the sound system from its settings and plays clips on pooled tracks. AudioRawGetter turns
 * a sound id into a clip, SoundManager takes a track from its pool and plays the clip on it, and
 * CheckRelease gives ended tracks back. AudioSystem drives this from outside: frames trigger
 * clean-ups, low memory releases the pools, and volume events from UserData set the factor of the
 * active tracks. Created must build both managers before it fetches the volumes.
 */
#include "sound/AudioSystem.h"
#include "frame/DriverManager.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "save/UserData.h"

DESCRIBE(AudioParam, Object, audioId, name, volumeFactor, pitchFactor, audioPath, randomAudios);
DESCRIBE(AudioMaterialParam, Object, matchAudioId, materials);
DESCRIBE(AudioSystemSetting, SettingsAsset, gcFrameRate, maxSoundPool, maxMusicPool, audioParams, audioMaterials);

Ref<AudioSystemSetting> AudioSystemSetting::Instance() {
    return SettingsOf<AudioSystemSetting>("AudioSystemSetting", "项目未设置AudioSystemSetting");
}

void AudioRawGetter::CreateIndex() {
    audioMaterialParams.Clear();
    auto setting = AudioSetting();
    if (!setting) return;
    // A repeated id is logged and the loop goes on, so one bad entry doesn't cost the rest.
    for (auto& param : setting->audioParams)
        if (!audioParamsDic.Add(param->audioId, param)) LogError("Audio键值重复：{0}", param->audioId);
    for (auto& param : setting->audioMaterials)
        if (!audioMaterialParams.Add(param->ID(), param)) LogError("AudioMaterial键值重复：{0}", param->ID());
}
Ref<AudioClip> AudioRawGetter::GetClipByAudioId(const string& audioId) const {
    auto param = GetAudioParam(audioId);
    if (!param) return nullptr;
    // 0 stands for audioPath and k for randomAudios[k - 1]. With two alternatives the pick is 0, 1
    // or 2, so the main clip is one of three choices.
    const int pick = param->randomAudios.IsEmpty() ? 0 : Random(0, param->randomAudios.Count() + 1);
    return GetClipByResPath("Audios/" + (pick == 0 ? param->audioPath : param->randomAudios[pick - 1]));
}
Ref<AudioClip> AudioRawGetter::GetClipByResPath(const string& path) { return path.empty() ? nullptr : Load<AudioClip>(path); }
string AudioRawGetter::GetAudioIdByMaterials(const List<string>& materials) const {
    auto param = GetAudioMaterial(materials);
    return param ? param->matchAudioId : string();
}

void SoundManager::Created() { _audioPool->OnObjectSpawn += {Weak(this), &SoundManager::OnSpawn}; }
void SoundManager::Destroy() {
    _audioPool->OnObjectSpawn -= {Weak(this), &SoundManager::OnSpawn};
    _audioPool->DespawnAllActiveObjects(true);
}

Ref<SoundTrack> SoundManager::Play(const string& audioId, bool loop, const string& trackName) {
    if (audioId.empty()) {
        LogError("播放音频id不能为空");
        return nullptr;
    }
    auto getter = Visitor::Audio->RawGetter();
    auto param = getter->GetAudioParam(audioId);
    if (!param) {
        LogError("播放音频项未配置:{0}", audioId);
        return nullptr;
    }
    auto clip = getter->GetClipByAudioId(audioId);
    // Ended tracks go back before one is taken, so the pool can give them out again.
    CheckRelease();
    auto track = trackName.empty() ? CreateTrack() : GetTrack(trackName);
    track->Play(clip, param->volumeFactor, loop, param->pitchFactor);
    return track;
}
// Needs no configured id; the volume comes from the caller instead of an AudioParam.
Ref<SoundTrack> SoundManager::Play(Ref<AudioClip> clip, float volume, bool loop) {
    CheckRelease();
    auto track = CreateTrack();
    track->Play(clip, volume, loop);
    return track;
}
void SoundManager::PauseAll() {
    for (auto& track : List(_audioPool->ActiveObjects())) track->Pause();
}
void SoundManager::UnPauseAll() {
    for (auto& track : List(_audioPool->ActiveObjects())) track->UnPause();
}
void SoundManager::VolumeFactor(float value) {
    _volumeFactor = value;
    VolumeChanged();
}
void SoundManager::VolumeChanged() {
    for (auto& track : List(_audioPool->ActiveObjects())) track->VolumeFactor(_volumeFactor);
}
// Walks a copy, because ReleaseTrack takes tracks out of the active ones during the loop.
void SoundManager::CheckRelease() {
    for (auto& track : List(_audioPool->ActiveObjects()))
        if (track->IsDestroy() || !track->IsPlaying()) ReleaseTrack(track);
}
// Ended tracks are returned first, so they count towards the limit of idle ones. Unused resources
// are unloaded only when the pool gave something up.
void SoundManager::AutoGC() {
    CheckRelease();
    if (_audioPool->ReleaseWithLimitCount(_poolCount)) UnloadUnused();
}

Ref<SoundTrack> MusicManager::PlayBgm(Ref<AudioClip> clip, float volume, bool loop, const string& trackName) {
    auto track = GetTrack(Named(trackName));
    track->Play(clip, volume, loop, 1, true);
    return track;
}
void MusicManager::FadeChangeBgm(const string& trackName, Ref<AudioClip> clip, float duration, float volume, bool loop) {
    const string name = Named(trackName);
    auto old = GetTrack(name);
    if (old->IsPlaying()) {
        // Takes the name off the old track, so GetTrack below brings another one and both sound
        // during the change. Without it the new clip would land on the track that is fading out.
        AudioPool()->CleanKeyObject(name);
        // The old track has no name any more, so the callback holds it and gives it back when the
        // fade ends.
        old->FadeOut(duration, {this, [this, old] { ReleaseTrack(old); }});
    }
    // When nothing was playing, this is the same track as old.
    auto track = GetTrack(name);
    track->Play(clip, volume, loop);
    track->FadeIn(duration);
}

void AudioSystem::Created() {
    auto setting = AudioSystemSetting::Instance();
    if (!setting) setting = New<AudioSystemSetting>();    // silence, rather than no game
    gcFrameRate = setting->gcFrameRate;
    auto place = New<Entity>("_AudioSystem_");
    place->SurviveLevels();
    _rawGetter = New<AudioRawGetter>();
    _rawGetter->Init();
    _soundManager = New<SoundManager>(New<Entity>("Audio", place), setting->maxSoundPool);
    _musicManager = New<MusicManager>(New<Entity>("Music", place), setting->maxMusicPool);
    // Without a driver there are no regular clean-ups; the rest works the same.
    if (auto driver = Visitor::Driver()) driver->AddFrameUpdate({this, &AudioSystem::OnFrame});
    Visitor::GameCenter->AddListener(EventName::LOW_MEMORY, {this, &AudioSystem::OnLowMemory});
    Visitor::UserData()->AddListener(EventName::SOUND_VOLUME_CHANGED, {this, &AudioSystem::UpdateSoundVolume});
    Visitor::UserData()->AddListener(EventName::MUSIC_VOLUME_CHANGED, {this, &AudioSystem::UpdateMusicVolume});
    // The events report only changes, so the stored volumes are applied once here.
    UpdateSoundVolume();
    UpdateMusicVolume();
}
void AudioSystem::OnFrame() {
    // The first test also keeps 0 out of the remainder. With 300, clean-ups fall on frames 300,
    // 600 and so on.
    if (gcFrameRate <= 0 || Frame::count % gcFrameRate != 0) return;
    _soundManager->AutoGC();
    _musicManager->AutoGC();
}
void AudioSystem::OnLowMemory() {
    _soundManager->AutoRelease();
    _musicManager->AutoRelease();
}
// The event brings no value along, so the volume is read back through UserData.
void AudioSystem::UpdateSoundVolume() { _soundManager->VolumeFactor(Visitor::UserData()->SoundVolume()); }
void AudioSystem::UpdateMusicVolume() { _musicManager->VolumeFactor(Visitor::UserData()->MusicVolume()); }
