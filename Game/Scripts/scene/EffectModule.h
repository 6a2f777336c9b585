#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "scene/EffectObjects.h"

struct CellObject;
struct RectTransform;
struct SceneObjectMaskEffect;
struct ScreenEffect;

ENUM(ScreenEffectPlayType, Black, White, Teal);
ENUM(LightCurveFadeType, None, In, Out);    // None: in and out again

/// A colour over the whole screen.
struct PlayEffectData : Object {
    ScreenEffectPlayType screenEffectPlayType = ScreenEffectPlayType::Black;
    float duration = 2;
    float delay = 0;
    LightCurveFadeType lightCurveFadeType = LightCurveFadeType::None;
    Action<> ActionSuccess, ActionFail;
};

struct EffectEventName {
    static constexpr Event<Ref<PlayEffectData>> OnScreenEffect = "OnScreenEffect";
    static constexpr Event<bool> OnRollEffect = "OnRollEffect";
};
NAMES(CutToEffectId, CutToEffect_Points, CutToEffect_Ring, CloudInOut, EnterGameCloud);

/// Seconds that interface and scene share.
struct TweenTimeSetting {
    static constexpr float quick = 0.15f, ordinary = 0.3f, slow = 0.5f, cloudAnim = 1.75f;
};

/// Effects that belong to no single building: transitions, weather before the camera and on the island, the see-through
/// of what hides others.
struct EffectModule : BaseModule {
    void PlayScreenEffect(const Ref<PlayEffectData>& data);
    void PlayScreenEffect(ScreenEffectPlayType color, LightCurveFadeType fade, float duration);
    void SetUIHDRMode(bool isOpen);
    /// At most one effect of a tap in each frame.
    void CheckTriggerClickEffect(const Action<>& action);
    Ref<RectTransform> FindCanvas() const;

    /// Covers the screen, runs onCutIn behind it, opens it again and runs onEnd.
    Ref<BaseCutToEffectObject> PlayCutToEffect(
        const string& effectId, float darkDuration, Action<> onCutIn = {}, Action<> onEnd = {});
    Ref<CameraEffectObject> AddCameraEffect(const string& effectId, const string& name);
    void RemoveCameraEffect(const string& effectId);
    Ref<SceneEffectObject> AddSceneEffect(const string& effectId, const string& name, Ref<Entity> parent = nullptr);
    void RemoveSceneEffect(const string& effectId);

    // Objects that a mask of the scene shows
    void InitSceneMaskEffect(const Ref<SceneObjectMaskEffect>& effect) { sceneObjectMaskEffect = effect; }
    void AddSceneMaskEffect(const Ref<Entity>& object);
    void RemoveSceneMaskEffect(const Ref<Entity>& object);

    // Buildings that let others be seen
    void ChangShader(const Ref<CellObject>& object, const string& shaderPath);
    void AddHideCellObject(const Ref<CellObject>& object) { hideCellObjects.AddOnce(object); }
    void RemoveHideCellObject(const Ref<CellObject>& object) { hideCellObjects.Remove(object); }
    void ShowAllHideCellObjects();
    void SetFrontBuildingsHide(const Ref<CellObject>& target);
    void RestoreFrontBuildingsVisibility();
    void OnPlayerLeft() override;

    /// The one under that id, or a new one from the template at the path.
    template <class T> Ref<T> AddEffect(
        Dictionary<string, Ref<T>>& cache, const string& effectId, const string& path, const Ref<Entity>& parent) {
        auto effect = cache.Get(effectId);
        if (effect) effect->entity->SetActive(true);
        else cache[effectId] = effect = CreateObject<T>(path, parent);
        effect->Show(effectId);
        return effect;
    }
    template <class T> void RemoveEffect(Dictionary<string, Ref<T>>& cache, const string& effectId) {
        auto effect = cache.Get(effectId);
        if (!effect) return;
        cache.Remove(effectId);
        effect->DestroyObject();
    }
    template <class T> static Ref<T> CreateObject(const string& path, const Ref<Entity>& parent) {
        return CopyTemplate(path, parent)->GetOrAdd<T>();
    }

    Ref<ScreenEffect> screenEffect;        // made when it is first needed
    bool IsPlayingScreenEffect = false;    // it says so
    Ref<EventCenter> EffectEvent = New<EventCenter>();
    Ref<SceneObjectMaskEffect> sceneObjectMaskEffect;
    Dictionary<string, Ref<CameraEffectObject>> cameraEffectObjects;
    Dictionary<string, Ref<SceneEffectObject>> sceneEffectObjects;
    List<Ref<CellObject>> hideCellObjects, frontHiddenCellObjects;

private:
    void ShowFrontBuildings();
    static Ref<Entity> CopyTemplate(const string& path, const Ref<Entity>& parent);
    bool isTriggedClickEffect = false;
    Dictionary<Ref<Entity>, int> lastSceneMaskEffect;    // the layers they had
};

/// A mask over the scene, which the effect module switches.
struct SceneObjectMaskEffect : BaseObject, ModuleControl {
    void OnAwake() override;
    void SetActive(bool isOn) { child->SetActive(isOn); }
    Ref<Entity> child;    // shown while one building is looked at
};
