#pragma once
#include "config/ConfigUtil.h"
#include "graphics/Renderer.h"
#include "modules/ModuleControl.h"

struct SkeletonAnimation;
struct SkeletonGhost;
struct StaticObject;
struct VokTweener;
struct VokTweenObject;

/// "_TweenValue#0#1#0.5": a value of a shader on its way.
struct ShaderEffectKeyData : BaseKeyData {
    Ref<ShaderEffectKeyData> GetReverse() const;
    string variableName;
    float startValue = 0, endValue = 0, duration = 0;
    Action<> onPlayEnd;
};
struct OpenGhostValue {
    Color ghostColor;
    float fadeTime = 0.3f;
};

/// One value of one renderer; its others stay.
struct RendererShader {
    void SetColor(Color value) const { Set(value); }
    void SetFloat(float value) const { Set(value); }
    void Set(ShaderValues::Content value) const;
    float GetFloat() const;
    PropertyName mId;
    Ref<Renderer> meshRenderer;
};

/// Things of the scene from their pools.
struct VirtualWorld {
    static Ref<Entity> DefaultParent();
    template <class T> static Ref<T> LoadObj(const string& path) { return GetInjectInstance<T>(path); }
    template <class T> static Ref<T> GetInjectInstance(const string& path) { return As<T>(Take(path)); }
    static Ref<VokTweenObject> CheckTweenPlay(
        const string& id, const Ref<Entity>& target, float duration, float from, float to, Action<float> update);
private:
    static Ref<Component> Take(const string& path);
};

/// What happens to the look of one friend alone: colours over colours, glow, rim, another shader for a while, shadows
/// that run after him.
struct CreatureEffectSystem : Object, ModuleControl {
    void Init(const Ref<StaticObject>& owner);
    void OnInitHandle();
    void Destroy();
    void OnRebuildAnimation() { UpdateShader(); }

    // His pictures
    void CheckMeshRender();
    void ResetMeshRenderer();
    const List<Ref<Renderer>>& GetMeshRenderers() const { return meshRenderers; }
    RendererShader GetMaterialPropertyBlock(const Ref<Renderer>& renderer, const string& name) const { return {name, renderer}; }
    template <class T> List<Ref<T>> GetAllComponentsAuto(bool includeInactive) const {
        return Root()->FindComponents<T>(includeInactive);
    }
    void SetIsRenderer(bool isShown);    // switches on only what it has switched off
    void CheckGetAniRenderer(bool isShown);

    // Values. A colour belongs to an id; white takes it away
    void SetAnimationMainColor(const string& colorId, Color color);
    void SetAnimationEmission(float size) { SetValue("_EmissionSize", size); }
    void SetLightSize() { SetValue("_LightSizeLerp", 0.5f); }
    void SetOutLine() { SetValue("_OutLineSize", 0.001f); }
    void CloseOutLine() { SetValue("_OutLineSize", 0.0f); }
    void ResetAfterBeAttack() { SetValue("_BeAttackedSize", 0.0f); }
    Ref<VokTweener> TweenAnimationColor(const string& colorId, float duration, Color start, Color end);
    Ref<VokTweener> TweenAnimationEmission(float duration, float start, float end);
    Ref<VokTweenObject> TweenFloat(const string& tweenId, float duration, Action<float> update);

    // Shaders by their names; an empty one gives him his own back
    const string& CurrentShaderUrl() const { return currentShaderUrl; }
    void ShaderChange(const string& shaderUrl, bool addTween, float duration);
    void SetShader(const string& shaderUrl, bool addTween, float duration);
    void CheckShader() { SetShader(currentShaderUrl, false, 1); }
    void UpdateShader();
    static void ChangeShader(const Ref<Renderer>& renderer, const Ref<Shader>& shader);
    static void TweenShaderValue(const Ref<Renderer>& renderer, float duration);
    void PlayShaderEffect(const string& shaderUrl, const Ref<ShaderEffectKeyData>& effect);
    Ref<VokTweener> PlayShaderEffect(const Ref<ShaderEffectKeyData>& effect);

    void StartBuffTween(const string& buffId, const List<Ref<VokTweener>>& tweeners);    // there and back, until
    void StopBuffTween(const string& buffId);

    // Shadows: their colours multiply
    void PlayGhost(float time, Color color);
    void OpenGhost(Color color) { OpenGhost(OpenGhostValue{color}); }
    void OpenGhost(const OpenGhostValue& value);
    void OpenGhost(const string& id, const OpenGhostValue& value);
    void CloseGhost(const string& id);
    void CloseGhost();    // the last one without an id
    void CheckGhost();

    Weak<StaticObject> Owner;
private:
    Ref<SkeletonAnimation> Figure() const;
    Ref<Entity> Root() const;
    void SetValue(const string& name, ShaderValues::Content value);
    List<Ref<Renderer>> meshRenderers, renderers;        // drawn by his figure; switched off
    Dictionary<Ref<Renderer>, Ref<Shader>> shaderDic;    // before the switch
    Dictionary<string, Color> colorMap;
    Dictionary<string, List<Ref<VokTweener>>> buffTweeners;
    Dictionary<string, OpenGhostValue> openGhostValues;
    Ref<SkeletonGhost> ghost;
    string currentShaderUrl;
};
