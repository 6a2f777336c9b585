#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct ParticleSystem;
struct PlayAmbientAudio;
struct RectTransform;
struct TweenShaderValue;
struct VokPlayTween;
struct VokTweener;
struct Volume;

/// An effect that knows how it begins and ends.
struct BaseEffectObject : BaseObject, ModuleControl {
    virtual bool audioLoop() const { return false; }
    virtual void OnShowStart() {}
    virtual void OnShowEnd() {}

    void Show(const string& id);
    void DestroyObject();         // its end begins
    void PlayDestroySelfEnd();    // it goes now
    void CheckInLinkAmbientAudio(float fadeIn);
    void CheckOutLinkAmbientAudio(float fadeOut);

    bool IsDestroying = false;
    string effectId;
    Action<> OnPlayDestroySelfEndAct;
    string linkAmbientAudioId;    // empty: it is silent
    Ref<PlayAmbientAudio> ambientAudio;
};

/// One made of particles: it goes when the last has ended.
struct ParticleEffectObject : BaseEffectObject {
    virtual void OnUpdateHandle() {}
    void OnShowStart() override { PtsPlay(); }
    void OnShowEnd() override { PtsStop(); }
    void PtsPlay();
    void PtsStop();
    void LoadAllParticleSystem();
    void OnDayNightTimeChange();

    void OnStart() override;
    void OnEnable() override;
    void Update() override;

    List<Ref<ParticleSystem>> particleSystems;
    bool ignoredParticleCount = false;    // it goes without waiting for them
    bool SetRangeTimeActive = false;      // rangeTimeObj is seen from timeStart to timeEnd, in hours
    int timeStart = 0, timeEnd = 24;
    Ref<Entity> rangeTimeObj;
};

/// Weather before the camera.
struct CameraEffectObject : ParticleEffectObject {
    bool audioLoop() const override { return true; }
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnEnterLevelHandle() {
        if (IsDestroying) PlayDestroySelfEnd();
    }
    Ref<Volume> effectVolume;
    float volumInTIme = 5, volumOutTIme = 5;
};

/// Weather on the island. What still flies ends its way.
struct SceneEffectObject : ParticleEffectObject {
    bool audioLoop() const override { return true; }
};

/// Covers the screen while what lies behind it changes.
struct BaseCutToEffectObject : BaseEffectObject {
    virtual void InitCutToParam(float duration, Action<> onCutIn, Action<> onEnd);
    void OnShowStart() override;    // without a picture: the change happens at once
    void OnShowEnd() override { OnEffectEndAction(); }
    Action<> OnCutInAction, OnEffectEndAction;
    float darkDuration = 0;
protected:
    void End();
};

/// With a picture whose shader closes and opens it.
struct CutToEffectObject : BaseCutToEffectObject {
    void OnShowStart() override;
    void OnCutIn();
    void OnCutToOut() { End(); }
    Ref<TweenShaderValue> tweenShaderValueIn, tweenShaderValueOut;
};

/// With two halves that come from the sides.
struct EnterGameEffectObject : BaseCutToEffectObject {
    void InitCutToParam(float duration, Action<> onCutIn, Action<> onEnd) override;
    void OnShowStart() override;
    void OnCutIn();
    void PlayShowOut();
    void OnCutToOut() { End(); }
    Ref<RectTransform> eff;
    Ref<VokPlayTween> playTweenIn, playTweenOut;
    bool isInOut = false;    // else it is closed from the beginning
};
