#pragma once
#include "modules/ModuleControl.h"
#include "scene/EffectModule.h"
#include "ui/BaseObject.h"

struct TweenColor;
struct VokPlayTween;

/// Fades the whole picture to a colour, and back. After a fade In the colour stays until a later one opens the picture again.
struct ScreenEffect : BaseObject, ModuleControl {
    void PlayScreenEffect(Ref<PlayEffectData> data);
    void AddCutToEffect(const string& effectId) { EffectModule->PlayCutToEffect(effectId, 0.5f); }
    void AddCameraEffect(const string& effectId, const string& path) { EffectModule->AddCameraEffect(effectId, path); }
    void RemoveCameraEffect(const string& effectId) { EffectModule->RemoveCameraEffect(effectId); }
    void AddSceenEffect(const string& effectId, const string& path) { EffectModule->AddSceneEffect(effectId, path); }
    void RemoveSceenEffect(const string& effectId) { EffectModule->RemoveSceneEffect(effectId); }
    void OnStart() override;
    void OnEnable() override;

    Ref<TweenColor> lightImage;
    Ref<VokPlayTween> light;
    Curve lightCurveFadeOut, lightCurveFadeIn, lightCurveFadeInOut;
    Ref<PlayEffectData> playingEffectData;    // none: idle
private:
    const Curve& CurveOf(LightCurveFadeType mode) const;
    void Play(const Ref<PlayEffectData>& data);
    void OnPlayed();
};
