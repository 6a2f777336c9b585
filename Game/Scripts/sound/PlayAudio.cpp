/*
 * Holds two pooled helpers: one plays a single clip, the other leads a number from one value to
 * another through a tween. Both return to their pool by themselves, the player once its source has
 * fallen silent, the tween object shortly after its tween has finished. A tween object needs
 * SetPlay before PlayInit, since the first only stores the values that the second uses.
 */
#include "sound/PlayAudio.h"
#include "audio/AudioSource.h"
#include "flow/BehaviorActionModule.h"
#include "sound/AudioModule.h"

DESCRIBE(PlayAudio, PoolObject, (audioSource));
DESCRIBE(VokTweenObject, PoolObject, ignoreTimeScale);

constexpr float LeastTime = 0.1f;    // seconds that a player or a tween stays out of its pool

Ref<AudioSource> PlayAudio::Play(const string& path, float volume, float pitch, Action<> onPlayEnd) {
    if (!audioSource) audioSource = GetOrAdd<::AudioSource>();
    auto module = ModuleControl::AudioModule.Get();
    audioSource->clip = module ? module->GetAudioClip(path) : Load<AudioClip>(path);
    audioSource->volume = volume;
    audioSource->pitch = pitch;
    this->onPlayEnd = onPlayEnd;
    audioSource->Play();
    lastOpenTime = Frame::unscaledTime;
    return audioSource;
}
void PlayAudio::Update() {
    // Silence counts as the end only after LeastTime: a clip that stops after 0.05 seconds is kept
    // until 0.1 have passed. Unscaled time keeps this independent of the game's speed.
    if (!audioSource || audioSource->IsPlaying() || Frame::unscaledTime - lastOpenTime <= LeastTime) return;
    // Emptied before the call, so the callback runs once and does not stay with the object for its
    // next use.
    std::exchange(onPlayEnd, {})();
    Recycle();
}

Ref<NumberTweener> NumberTweener::Begin(const Ref<Entity>& object, float duration, float from, float to, Action<float> step) {
    auto tweener = VokTweener::Begin<NumberTweener>(object, duration);
    tweener->from = from;
    tweener->to = to;
    tweener->step = step;
    return tweener;
}

void VokTweenObject::SetPlay(float duration, float from, float to, Action<float> tweenUpdate) {
    this->duration = duration;
    this->from = from;
    this->to = to;
    this->tweenUpdate = tweenUpdate;
}
void VokTweenObject::PlayInit() {
    auto tween = NumberTweener::Begin(entity, duration, from, to, tweenUpdate);
    PlayInit(tween);
    tween->SetupToBeginning();
}
void VokTweenObject::PlayInit(Ref<VokTweener> tweener) {
    vokTweener = tweener;
    vokTweener->IgnoreTimeScale(ignoreTimeScale);
    vokTweener->SetOnFinished({this, &VokTweenObject::OnPlayEnd});
}
void VokTweenObject::OnPlayEnd() { BehaviorActionModule::Instance()->WaitDelay(LeastTime, {this, &VokTweenObject::Kill}); }
void VokTweenObject::Kill() {
    // The reference is cleared first, so the object goes back to the pool without holding on to
    // its old tween.
    if (auto tween = std::exchange(vokTweener, nullptr)) tween->Kill();
    Recycle();
}
void VokTweenObject::SetIgnoreTimeScale(bool value) {
    ignoreTimeScale = value;
    // A running tween is changed at once; without one the value waits for the next PlayInit.
    if (vokTweener) vokTweener->IgnoreTimeScale(value);
}
