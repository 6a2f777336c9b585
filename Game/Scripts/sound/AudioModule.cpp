/*
 * Plays sounds by id, runs the ambience of places and works out how loud everything is.
 * PlayEffect() finds the row, and PlayResEffectAudio() takes a pooled player through
 * PlayResAudio() and places its source in the room or leaves it without a place. Ambient players
 * are kept by sound and parent until they are stopped. Volumes are products of the table's value,
 * the settings and temporary factors under keys, which LeadFactor() can move over time.
 */
#include "sound/AudioModule.h"
#include "audio/AudioSource.h"
#include "config/settings/AudiosDataCfg.h"
#include "frame/LevelManager.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "settings/SettingsModule.h"
#include "sound/PlayAmbientAudio.h"
#include "sound/PlayAudio.h"
#include "ui/ClickListener.h"
#include "ui/UIExtensionModule.h"

SUPPLY(AudioModule);

/// A button that has made no sound of its own clicks.
static void PlayClick() {
    // Each id is stored with the frame in which it last played; one entry with the present frame
    // is enough to keep the click silent.
    auto& audio = ModuleControl::AudioModule;
    for (auto& [id, frame] : audio->framePlayAudioDic)
        if (frame == Frame::count) return;
    audio->PlayEffect("Effect_Click_Button");
}
static const ClickListener clicks(&PlayClick);

void AudioModule::PlayEffect(const string& audioId, Ref<Entity> target) {
    if (audioId.empty()) return;
    auto table = AudiosDataCfg::Instance();
    if (!table->HasData(audioId)) return LogError("找不到音效，Id：{0}", audioId);
    if (framePlayAudioDic.Get(audioId) == Frame::count) return;
    // Noted before the added sounds are played, so rows that name each other come to an end: the
    // second call in the same frame returns at once.
    framePlayAudioDic[audioId] = Frame::count;

    // The row may pick another one to be played. Path and pitch then come from the chosen row, but
    // the volume stays that of the id asked for.
    auto row = table->GetData(audioId), chosen = row->GetPlayAudioData();
    const string path = chosen->GetResPath();
    const float volume = GetAudioVolume_Effect(audioId);
    auto source = PlayResEffectAudio(path, volume, chosen->GetPitch(), target);
    TestDebugLog::AudioLog(
        [&] { return Format("{0} {1} {2} volume {3} of {4}", audioId, chosen->AudioDesc, path, volume, row->Volume); });
    // A sound of the interface is heard equally everywhere, even if its target has just given it a
    // place.
    if (source && chosen->IsUIAudio) source->spatialBlend = 0;
    for (auto& more : row->GetAddAudioId()) PlayEffect(more, target);
    if (chosen != row)
        for (auto& more : chosen->GetAddAudioId()) PlayEffect(more, target);
}
Ref<AudioSource> AudioModule::PlayResEffectAudio(const string& path, float volume, float pitch, Ref<Entity> target) {
    auto source = PlayResAudio(path, volume, pitch);
    if (!source) {
        LogError("AudioSource is Null");
        return nullptr;
    }
    // Only an active target outside the interface gives the sound a place: full spatial blend and
    // a reach of 50. Otherwise it is flat.
    const bool hasPlace = target && target->IsActiveInScene() && !target->rect;    // the interface is near in every corner
    source->spatialBlend = hasPlace ? 1 : 0;
    source->maxDistance = hasPlace ? 50 : 500;
    source->rolloff = hasPlace ? AudioRolloff::Custom : AudioRolloff::Linear;
    if (hasPlace) {
        source->entity->Position(target->Position());
        source->rolloffCurve = GetCustomRolloffCurve().value_or(Curve());
        source->entity->name = "Audio: " + path;
    }
    return source;
}
Ref<AudioSource> AudioModule::PlayResAudio(const string& path, float volume, float pitch) {
    auto player = GetInjectInstance<PlayAudio>(VirtualWorldSettings::PlayAudioPath);
    return player ? player->Play(path, volume, pitch) : nullptr;
}
float AudioModule::GetAudioVolume_Effect(const string& audioId) const {
    if (UIExtensionModule->HasLongLoading()) return 0;    // the player's settings stay as they are
    const float own = AudiosDataCfg::Instance()->GetData(audioId)->Volume;
    // A 0 in the table counts as 1. With settings of 0.8 and 0.5, a row of 0.5 gives 0.2 and a row
    // of 0 gives 0.4. The id must have a row, which PlayEffect() has checked.
    return (own == 0 ? 1 : own) * SettingsModule->GetAudioVolume_Effect() * SettingsModule->GetAllVolume();
}

Ref<AudioClip> AudioModule::GetAudioClip(const string& path) {
    // Find() tells a stored null from a path not yet tried, so a failed load is remembered, while
    // HasAudioClip() still answers false for it.
    auto* known = audioClipsCache.Find(path);
    return known ? *known : audioClipsCache[path] = Load<AudioClip>(path);
}
Ref<AudioSystem> AudioModule::AudioSystem() { return Visitor::Audio; }
Ref<Entity> AudioModule::DefaultParent() {
    // Looked up again on each call until there is a level.
    if (!defaultParent)
        if (auto level = LevelObject::Instance()) defaultParent = level->entity;
    return defaultParent ? defaultParent : nullptr;
}
// Null without a prefab, and GetInjectInstance() also gives null for another type; callers have to
// check.
Ref<Component> AudioModule::LoadObj(const string& path) {
    auto prefab = LoadTemplate(path);
    return prefab ? As<Component>(CachePoolManager::GetOne<IPoolObject>(prefab, DefaultParent())) : nullptr;
}

Ref<PlayAmbientAudio> AudioModule::CreatePlayAmbientAudio(const string& audioId, Ref<Entity> parent) {
    // The parent must exist; one with a rect belongs to the interface and gets the flat player.
    // The id has to be set before LoadAudio(), and that has to come before Play().
    auto prefab = LoadTemplate(parent->rect ? "Prefabs/Audio/PlayAmbientAudio" : "Prefabs/Audio/PlayAmbientAudio3D Variant");
    auto player = ::Instantiate(prefab, parent)->GetComponent<PlayAmbientAudio>();
    player->audioId = audioId;
    player->LoadAudio();
    player->Play();
    player->entity->localPosition = Vector3(0);
    return player;
}
static string AmbientKey(const string& audioId, const Ref<Entity>& parent) { return audioId + Text(parent->Id()); }
void AudioModule::StartAmbientAudio(const string& audioId, Ref<Entity> parent) {
    // The reference is the entry itself, so the new player is stored by the assignment. A second
    // start for the same sound and parent finds it and does nothing.
    auto& player = playAmbientAudios[AmbientKey(audioId, parent)];
    if (!player) player = CreatePlayAmbientAudio(audioId, parent);
}
void AudioModule::StopAmbientAudio(const string& audioId, Ref<Entity> parent) {
    const string key = AmbientKey(audioId, parent);
    // Stopping what was never started is harmless. The entry must go as well, or the next start
    // would find the old player.
    if (auto player = playAmbientAudios.Get(key)) Ref<Entity>(player->entity)->Destroy();
    playAmbientAudios.Remove(key);
}

// No factors give 1; 0.5 and 0.4 under two keys give 0.2.
static float Product(const Dictionary<string, float>& factors) {
    float product = 1;
    for (auto& [key, factor] : factors) product *= factor;
    return product;
}
// A value within 0.0001 of 1 changes nothing and is removed, so setting 1 is how a key is
// released. The same key replaces its value, while different keys multiply.
static void SetFactor(Dictionary<string, float>& factors, const string& key, float value) {
    if (std::abs(value - 1) < 0.0001f) factors.Remove(key);
    else factors[key] = value;
}
float AudioModule::GetAmbientVolumeEffect() const {
    return Product(ambientVolumeEffect) * SettingsModule->GetAudioVolume_Effect();
}
void AudioModule::SetAmbientVolumeEffect(const string& key, float value) {
    SetFactor(ambientVolumeEffect, key, value);
    CheckAmbientVolume();
}
void AudioModule::SetBgmEffectSize(const string& key, float value) {
    SetFactor(bgmEffectSize, key, value);
    CheckBgmVolume();
}
// Unlike with effects, a 0 in the table means silence here. The id must have a row.
float AudioModule::GetAudioVolume_BGM(const string& audioId) const {
    return Product(bgmEffectSize) * AudiosDataCfg::Instance()->GetData(audioId)->Volume * SettingsModule->GetAudioVolume_BGM() *
           SettingsModule->GetAllVolume();
}

// Each step of the tween sets the factor and tells the listeners. The last value stays: ending at
// 0.3 keeps the ambience soft until somebody sets the key to 1.
void AudioModule::AmbientVolumeEffect(const string& key, float duration, float from, float to) {
    LeadFactor("Tween: ambientVolumeEffect", duration, from, to,
        {this, [this, key](float value) { SetAmbientVolumeEffect(key, value); }});
}
void AudioModule::BGMVolumeEffect(const string& key, float duration, float from, float to) {
    LeadFactor("Tween: bgmEffectSize", duration, from, to, {this, [this, key](float value) { SetBgmEffectSize(key, value); }});
}
void AudioModule::LeadFactor(const string& name, float duration, float from, float to, Action<float> set) {
    auto tween = GetInjectInstance<VokTweenObject>(VirtualWorldSettings::VokTweenObjectPath);
    // Without the tween's prefab the factor jumps to its final value, so a fade back to 1 still
    // releases its key.
    if (!tween) return set(to);
    tween->entity->name = name;
    tween->SetPlay(duration, from, to, set);
    tween->PlayInit();
}
