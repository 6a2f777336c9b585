/*
 * Runs the life of an effect, from its first sound to the moment its entity goes. Show starts it
 * and DestroyObject begins its end; subclasses fill in OnShowStart and OnShowEnd. Effects made of
 * particles then wait in Update until the last one has died. Transitions take a path of their own:
 * they close, run the cut-in action, stay dark for darkDuration, open, and remove themselves
 * through End. InitCutToParam must therefore come before Show.
 */
#include "scene/EffectObjects.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Volume.h"
#include "scene/DayNightModule.h"
#include "scene/TweenShaderValue.h"
#include "scene/VolumeTween.h"
#include "sound/AudioModule.h"
#include "sound/PlayAmbientAudio.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/RectTransform.h"

DESCRIBE(BaseEffectObject, BaseObject, (linkAmbientAudioId));
DESCRIBE(ParticleEffectObject, BaseEffectObject, (particleSystems), (ignoredParticleCount), (SetRangeTimeActive), (timeStart),
    (timeEnd), (rangeTimeObj));
DESCRIBE(CameraEffectObject, ParticleEffectObject, (effectVolume), (volumInTIme), (volumOutTIme));
DESCRIBE(SceneEffectObject, ParticleEffectObject);
DESCRIBE(BaseCutToEffectObject, BaseEffectObject);
DESCRIBE(CutToEffectObject, BaseCutToEffectObject, tweenShaderValueIn, tweenShaderValueOut);
DESCRIBE(EnterGameEffectObject, BaseCutToEffectObject, eff, playTweenIn, playTweenOut, (isInOut));

constexpr float AudioFade = 1;

void BaseEffectObject::Show(const string& id) {
    AudioModule->PlayEffect(AudioKey::Effect_CutTo);
    effectId = id;
    // Cleared before OnShowStart, because a transition without a picture ends inside that call and
    // sets the flag again.
    IsDestroying = false;
    OnShowStart();
    CheckInLinkAmbientAudio(AudioFade);
}
void BaseEffectObject::DestroyObject() {
    // Only marks the end and starts the fading; the entity stays. Particle effects look at this
    // flag in Update and go when they are done.
    IsDestroying = true;
    OnShowEnd();
    CheckOutLinkAmbientAudio(AudioFade);
}
void BaseEffectObject::PlayDestroySelfEnd() {
    OnPlayDestroySelfEndAct();
    // The action before this may have removed the effect itself, so that is tested before the
    // entity is used.
    if (IsDestroyed()) LogError("特效已经不存在：{0}", effectId);
    else entity->Destroy();
}
void BaseEffectObject::CheckInLinkAmbientAudio(float fadeIn) {
    if (linkAmbientAudioId.empty()) return;
    // The sound is made once and kept, so showing the effect again only raises its volume.
    if (!ambientAudio) ambientAudio = AudioModule->CreatePlayAmbientAudio(linkAmbientAudioId, entity);
    if (!ambientAudio) return;
    ambientAudio->SetLoop(audioLoop());
    ambientAudio->InVolume(fadeIn);
}
void BaseEffectObject::CheckOutLinkAmbientAudio(float fadeOut) {
    if (ambientAudio) ambientAudio->OutVolume(fadeOut);
}

// ---- particles

void ParticleEffectObject::OnStart() {
    BaseEffectObject::OnStart();
    if (particleSystems.IsEmpty()) LoadAllParticleSystem();
}
void ParticleEffectObject::OnEnable() {
    BaseEffectObject::OnEnable();
    if (!SetRangeTimeActive) return;
    Listen(
        DayNightModule->EventCenter, DayNightEventName::DayNightTimeChange, {this, &ParticleEffectObject::OnDayNightTimeChange});
    // The event tells only of changes, so the present hour is applied once by hand. Otherwise the
    // object could be wrong until the clock next moves.
    OnDayNightTimeChange();
}
void ParticleEffectObject::OnDayNightTimeChange() {
    const float hour = DayNightModule->GetDayNightTimeClamp();
    // The start hour counts and the end hour does not: with 6 and 18 the object shows at 17:59 and
    // is gone at 18:00. Both hours belong to the same day, the start before the end.
    rangeTimeObj->SetActive(float(timeStart) <= hour && hour < float(timeEnd));
}
void ParticleEffectObject::LoadAllParticleSystem() { particleSystems = FindComponents<ParticleSystem>(true); }
void ParticleEffectObject::PtsPlay() {
    if (particleSystems.IsEmpty()) LoadAllParticleSystem();    // it is shown before its first frame
    for (auto& system : particleSystems)
        if (system) system->Play();
}
void ParticleEffectObject::PtsStop() {
    for (auto& system : particleSystems)
        if (system) system->Stop();
}
void ParticleEffectObject::Update() {
    // Empty references count as finished, and so does an empty list, so an effect without
    // particles goes in the first Update after its end began.
    if (IsDestroying &&
        (ignoredParticleCount || !particleSystems.Any([](auto& system) { return system && system->LiveCount() > 0; })))
        PlayDestroySelfEnd();
    OnUpdateHandle();
}

void CameraEffectObject::OnShowStart() {
    entity->localPosition = {0, 0, 10};
    // With a volume the particles wait until it has reached full weight, after volumInTIme. The
    // end mirrors this: the volume fades first and the particles stop only then, so they still
    // live while Update watches them.
    if (effectVolume) VolumeTween::TweenWeight(effectVolume, volumInTIme, 0, 1, false, {this, &CameraEffectObject::PtsPlay});
    else PtsPlay();
}
void CameraEffectObject::OnShowEnd() {
    if (effectVolume) VolumeTween::TweenWeight(effectVolume, volumOutTIme, 1, 0, false, {this, &CameraEffectObject::PtsStop});
    else PtsStop();
}

Ref<VokTweener> VolumeTween::TweenWeight(
    const Ref<Volume>& volume, float duration, float from, float to, bool, Action<> onComplete) {
    auto tweener = VokTweenPro::To(volume->entity, duration, from, to,
        {volume, [volume = volume.Get()](float weight) { volume->weight = weight; }}, TweenClassType::floatTween);
    tweener->AddOnFinished(onComplete, true);
    return tweener;
}
Ref<VokTweener> VolumeTween::TweenWeightTo(
    const Ref<Volume>& volume, float duration, float to, bool snapping, Action<> onComplete) {
    // Starts from the weight the volume has now, so a fade caught at 0.4 goes on from 0.4 without
    // a jump.
    return TweenWeight(volume, duration, volume->weight, to, snapping, std::move(onComplete));
}

// ---- transitions

void BaseCutToEffectObject::InitCutToParam(float duration, Action<> onCutIn, Action<> onEnd) {
    darkDuration = duration;
    OnCutInAction = std::move(onCutIn);
    OnEffectEndAction = std::move(onEnd);
}
void BaseCutToEffectObject::OnShowStart() {
    // Without a picture there is nothing to wait for: the change and the end happen in this one
    // call, and darkDuration plays no part.
    OnCutInAction();
    End();
}
void BaseCutToEffectObject::End() {
    IsDestroying = true;
    // Runs the end action while the entity still exists, since the handler from PlayCutToEffect
    // moves that entity to another layer.
    OnShowEnd();
    CheckOutLinkAmbientAudio(AudioFade);
    entity->Destroy();
}

void CutToEffectObject::OnShowStart() {
    tweenShaderValueOut->Stop();    // tweeners begin by themselves
    tweenShaderValueIn->SetOnFinished({this, &CutToEffectObject::OnCutIn});
    tweenShaderValueIn->PlayForward();
}
void CutToEffectObject::OnCutIn() {
    // The closing tween has done its work; without its listener it cannot cause a second cut.
    tweenShaderValueIn->RemoveAllOnFinished();
    // The delay is the time in the dark: the opening is started now but waits for darkDuration. It
    // is arranged before the change runs, so the screen will open again whatever that change does.
    tweenShaderValueOut->SetDelay(darkDuration);
    tweenShaderValueOut->ResetToBeginning();
    tweenShaderValueOut->SetOnFinished({this, &CutToEffectObject::OnCutToOut});
    tweenShaderValueOut->PlayForward();
    OnCutInAction();
}

void EnterGameEffectObject::InitCutToParam(float duration, Action<> onCutIn, Action<> onEnd) {
    BaseCutToEffectObject::InitCutToParam(duration, std::move(onCutIn), std::move(onEnd));
    const float width = eff->Size().x;
    // For a width of 1920 the tweener named "L" gets x -1920 and the others 1920. They come in
    // from there and go out to there, so each half is just off the picture, whatever its size is
    // when the effect starts.
    auto aside = [width](const VokTweener& tweener) { return Vector3(tweener.Name() == "L" ? -width : width, 0, 0); };
    for (auto& tweener : playTweenIn->GetGroupTweeners())
        if (auto move = As<TweenPosition>(tweener)) move->from = aside(*move);
    for (auto& tweener : playTweenOut->GetGroupTweeners())
        if (auto move = As<TweenPosition>(tweener)) move->to = aside(*move);
}
void EnterGameEffectObject::OnShowStart() {
    playTweenIn->Stop();
    playTweenOut->Stop();
    playTweenIn->SetupToBeginning();
    if (isInOut) {
        playTweenIn->SetOnFinished({this, &EnterGameEffectObject::OnCutIn});
        playTweenIn->PlayForward();
    } else
        BehaviorActionModule::Instance()->WaitRealTimeDelay(0.15f, {Weak(this), [this] {
            playTweenIn->SetupToEnd();
            OnCutIn();
        }});
}
void EnterGameEffectObject::OnCutIn() {
    // The wait for the opening is set before the change runs, as in CutToEffectObject. With one
    // dark second after the 0.15 above, the halves part at 1.15.
    BehaviorActionModule::Instance()->WaitRealTimeDelay(darkDuration, {Weak(this), &EnterGameEffectObject::PlayShowOut});
    OnCutInAction();
}
void EnterGameEffectObject::PlayShowOut() {
    entity->GetOrAdd<CanvasGroup>()->blocksRaycasts = false;    // what shows between them can be tapped
    // This tween was only stopped when the effect began, so it is put back to its start before it
    // plays. Its end leads through OnCutToOut to End, which removes the effect.
    playTweenOut->SetupToBeginning();
    playTweenOut->SetOnFinished({this, &EnterGameEffectObject::OnCutToOut});
    playTweenOut->PlayForward();
}
