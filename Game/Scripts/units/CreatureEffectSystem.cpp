/*
 * Changes how the figure of an owner looks: tints, shader values, other shaders and ghost images.
 * Values go into the property blocks of the renderers in meshRenderers, while another shader goes
 * into their materials, with the own one kept in shaderDic. Tints and ghosts are stored by id and
 * multiplied, so one can end while others go on. Timed changes run as tweens that hold this object
 * weakly. Init comes first, since the work goes through Owner.
 */
#include "units/CreatureEffectSystem.h"
#include "animation/BaseAnimationSystem.h"
#include "flow/BehaviorActionModule.h"
#include "scene/TweenShaderValue.h"
#include "sound/AudioModule.h"
#include "sound/PlayAudio.h"
#include "tweens/ShortcutExtensions.h"
#include "units/StaticObject.h"
#include "util/GameUtils.h"

DESCRIBE(ShaderEffectKeyData, BaseKeyData, variableName, startValue, endValue, duration);

// An effect from 0 to 1 comes back as one from 1 to 0 over the same time. It is a new object, so
// the first stays as it is.
Ref<ShaderEffectKeyData> ShaderEffectKeyData::GetReverse() const {
    auto back = New<ShaderEffectKeyData>();
    back->variableName = variableName;
    back->startValue = endValue;
    back->endValue = startValue;
    back->duration = duration;
    return back;
}

void RendererShader::Set(ShaderValues::Content value) const {
    auto block = New<PropertyBlock>();
    // The present block is read first, so that writing it back keeps the values set under other
    // names.
    meshRenderer->GetBlock(block);
    block->Set(mId, value);
    meshRenderer->SetBlock(block);
}
float RendererShader::GetFloat() const {
    auto block = New<PropertyBlock>();
    meshRenderer->GetBlock(block);
    return block->GetFloat(mId);
}

Ref<Entity> VirtualWorld::DefaultParent() { return ModuleControl::AudioModule->DefaultParent(); }
Ref<Component> VirtualWorld::Take(const string& path) { return ModuleControl::AudioModule->LoadObj(path); }
Ref<VokTweenObject> VirtualWorld::CheckTweenPlay(
    const string& id, const Ref<Entity>& target, float duration, float from, float to, Action<float> update) {
    auto tween = LoadObj<VokTweenObject>(VirtualWorldSettings::VokTweenObjectPath);
    // Without a tween object the caller gets null, and update is not handed to anything.
    if (!tween) return nullptr;
    tween->entity->SetParent(target);
    tween->entity->name = "Tween: " + id;
    tween->SetPlay(duration, from, to, update);
    tween->PlayInit();
    return tween;
}

// ---- his pictures

void CreatureEffectSystem::Init(const Ref<StaticObject>& owner) {
    Owner = owner;
    OnInitHandle();
}
void CreatureEffectSystem::OnInitHandle() {
    Owner->StaticObjectEvent->AddListener(
        StaticObjectEventName::Animation_OnMeshAndMaterialsUpdated, {Weak(this), &CreatureEffectSystem::OnRebuildAnimation});
}
void CreatureEffectSystem::Destroy() {
    // The owner may be gone before his effects, and then there is no event to leave.
    if (auto owner = Owner.Lock())
        owner->StaticObjectEvent->RemoveListener(
            StaticObjectEventName::Animation_OnMeshAndMaterialsUpdated, {Weak(this), &CreatureEffectSystem::OnRebuildAnimation});
}
Ref<SkeletonAnimation> CreatureEffectSystem::Figure() const {
    auto owner = Owner.Lock();
    auto system = owner ? owner->AnimSystem() : nullptr;
    return system ? system->skAnim : nullptr;
}
Ref<Entity> CreatureEffectSystem::Root() const {
    auto figure = Figure();
    return figure ? figure->entity : Owner->entity;
}
void CreatureEffectSystem::CheckMeshRender() {
    // An empty entry means that a renderer has gone, perhaps because the figure was rebuilt, so
    // the whole list is collected again.
    if (meshRenderers.IsEmpty() || meshRenderers.Any([](auto& renderer) { return !renderer; })) ResetMeshRenderer();
}
void CreatureEffectSystem::ResetMeshRenderer() {
    // Without a figure the list stays empty, and setting a value reaches nothing.
    meshRenderers.Clear();
    if (Figure())
        for (auto& figure : GetAllComponentsAuto<SkeletonAnimation>(true)) meshRenderers.Add(figure);
}
void CreatureEffectSystem::SetIsRenderer(bool isShown) {
    // Only what is visible now is noted, so showing again doesn't turn on parts that were off
    // before. Hiding twice adds nothing, as the first time has turned them all off.
    if (!isShown)
        renderers.AddRange(GetAllComponentsAuto<Renderer>(true).Where([](auto& renderer) { return renderer->Enabled(); }));
    for (auto& renderer : renderers)
        if (renderer) renderer->Enabled(isShown);
    if (isShown) renderers.Clear();
}
// Unlike SetIsRenderer this remembers nothing: every renderer found is switched, whatever its
// state was.
void CreatureEffectSystem::CheckGetAniRenderer(bool isShown) {
    for (auto& renderer : GetAllComponentsAuto<Renderer>(true)) renderer->Enabled(isShown);
}

// ---- values

void CreatureEffectSystem::SetValue(const string& name, ShaderValues::Content value) {
    CheckMeshRender();
    for (auto& renderer : meshRenderers) GetMaterialPropertyBlock(renderer, name).Set(value);
}
void CreatureEffectSystem::SetAnimationMainColor(const string& colorId, Color color) {
    // Color() is also where the product below starts, so a layer of that colour counts as no tint
    // and is removed.
    if (color == Color()) colorMap.Remove(colorId);
    else colorMap[colorId] = color;
    Color all;
    for (auto& [id, layer] : colorMap) all = all * layer;
    // The product is formed anew from all layers each time, so taking one away leaves no trace of
    // it in the result.
    SetValue("_Color", all);
}
Ref<VokTweenObject> CreatureEffectSystem::TweenFloat(const string& tweenId, float duration, Action<float> update) {
    auto tween = VirtualWorld::CheckTweenPlay(tweenId, Owner->entity, duration, 0, 1, update);
    // The tween keeps its pace while the game is slowed down or paused.
    if (tween) tween->SetIgnoreTimeScale(true);
    return tween;
}
Ref<VokTweener> CreatureEffectSystem::TweenAnimationColor(const string& colorId, float duration, Color start, Color end) {
    // Collected once at the start, so that the steps of the tween meet the present renderers.
    ResetMeshRenderer();
    auto tween = TweenFloat("TweenAnimationColor_" + colorId, duration, {Weak(this), [this, colorId, start, end](float factor) {
        // The tween itself runs from 0 to 1, and each step turns that into a colour: with red from
        // 1 to 0.5, a factor of 0.5 gives 0.75. The layer stays after the end, unless the end
        // colour is Color().
        SetAnimationMainColor(colorId, Lerp(start, end, Clamp01(factor)));
    }});
    return tween ? tween->GetTweener() : nullptr;
}
Ref<VokTweener> CreatureEffectSystem::TweenAnimationEmission(float duration, float start, float end) {
    ResetMeshRenderer();
    return ShortcutExtensions::TweenTo(
        start, Owner->entity, duration, end, {Weak(this), &CreatureEffectSystem::SetAnimationEmission});
}

// ---- shaders

void CreatureEffectSystem::ShaderChange(const string& shaderUrl, bool addTween, float duration) {
    // Remembered for UpdateShader, which puts the effect on again later. A direct call of
    // SetShader isn't remembered.
    currentShaderUrl = shaderUrl;
    SetShader(shaderUrl, addTween, duration);
}
void CreatureEffectSystem::SetShader(const string& shaderUrl, bool addTween, float duration) {
    ResetMeshRenderer();
    const auto next = shaderUrl.empty() ? nullptr : Shader::Find(shaderUrl);
    if (next)
        for (auto& renderer : meshRenderers) {
            // Noted only once for a renderer: when effect B follows effect A, the entry still
            // holds the own shader and not A.
            if (!shaderDic.Contains(renderer))
                shaderDic[renderer] = renderer->OwnMaterial()->GetShader();    // one effect may follow another
            ChangeShader(renderer, next);
            if (addTween) TweenShaderValue(renderer, duration);
        }
    // An empty url ends the effect. The dictionary is emptied as its entries are restored, so the
    // next effect notes the own shaders afresh.
    if (shaderUrl.empty())
        for (auto& [renderer, own] : std::exchange(shaderDic, {}))
            if (renderer) ChangeShader(renderer, own);
    Owner->StaticObjectEvent->PostEvent(StaticObjectEventName::ChangedShader);
}
/// The figure may have been made anew meanwhile.
void CreatureEffectSystem::UpdateShader() {
    const auto effect = currentShaderUrl.empty() ? nullptr : Shader::Find(currentShaderUrl);
    // Runs at each step of a shader effect, so renderers that already have the shader are left
    // alone.
    if (effect)
        for (auto& renderer : meshRenderers)
            if (renderer && renderer->OwnMaterial()->GetShader() != effect) ChangeShader(renderer, effect);
}
void CreatureEffectSystem::ChangeShader(const Ref<Renderer>& renderer, const Ref<Shader>& shader) {
    // Every material of the renderer gets the same shader, though only the first kind of query,
    // OwnMaterial, is used to note the own one.
    for (auto& material : renderer->OwnMaterials())
        if (material) material->SetShader(shader);
    renderer->Redraw();
}
void CreatureEffectSystem::TweenShaderValue(const Ref<Renderer>& renderer, float duration) {
    auto tween = VokTweener::Begin<::TweenShaderValue>(renderer->entity, duration);
    tween->shaderName = "_TweenValue";
    tween->fromValue = 0;
    tween->toValue = 1;
    // This one follows the time of the game, and stands still when that is paused.
    tween->IgnoreTimeScale(false);
    tween->Replay(true);
}
void CreatureEffectSystem::PlayShaderEffect(const string& shaderUrl, const Ref<ShaderEffectKeyData>& effect) {
    ShaderChange(shaderUrl, false, 1);
    if (auto tweener = PlayShaderEffect(effect))
        tweener->AddOnFinished({Weak(this),
                                   [this, effect] {
            // The own shaders are back before onPlayEnd is called, so it can start another effect
            // without this one clearing it.
            ShaderChange({}, false, 1);
            effect->onPlayEnd();
        }},
            true);
}
Ref<VokTweener> CreatureEffectSystem::PlayShaderEffect(const Ref<ShaderEffectKeyData>& effect) {
    const auto owner = Owner.Lock();
    if (!owner) return nullptr;
    ResetMeshRenderer();
    auto tween = VirtualWorld::CheckTweenPlay(effect->variableName, owner->entity, effect->duration, effect->startValue,
        effect->endValue, {Weak(this), [this, name = effect->variableName](float value) {
        // Comes before the value, so a renderer in the list that has lost the effect shader gets
        // it back first.
        UpdateShader();
        SetValue(name, value);
    }});
    if (!tween) return nullptr;
    tween->SetIgnoreTimeScale(false);
    return tween->GetTweener();
}

void CreatureEffectSystem::StartBuffTween(const string& buffId, const List<Ref<VokTweener>>& tweeners) {
    // Tweeners are added to those already running under this id, and go to and fro until
    // StopBuffTween ends them together.
    buffTweeners[buffId].AddRange(tweeners);
    for (auto& tweener : tweeners) tweener->SetLoopType(VokTweenerStyle::PingPong);
}
void CreatureEffectSystem::StopBuffTween(const string& buffId) {
    auto* running = buffTweeners.Find(buffId);
    // The list is emptied before its tweeners are sent to their end, so a second stop finds
    // nothing to do. An unknown id is ignored.
    if (running)
        for (auto& tweener : std::exchange(*running, {}))
            if (tweener) tweener->SetLoopType(VokTweenerStyle::Once)->SetAutoKill(true)->SetupToEnd();
}

// ---- shadows

static constexpr const char* Nameless = "RD_";

void CreatureEffectSystem::PlayGhost(float time, Color color) {
    OpenGhost(color);
    ::BehaviorActionModule::Instance()->WaitDelay(time, {Weak(this), [this] { CloseGhost(); }});
}
// Each nameless ghost gets an id of its own, so several can be open at once. The prefix is how
// CloseGhost without an id recognises them.
void CreatureEffectSystem::OpenGhost(const OpenGhostValue& value) { OpenGhost(Nameless + GameUtils::NewGuid(), value); }
void CreatureEffectSystem::OpenGhost(const string& id, const OpenGhostValue& value) {
    // Opening an id again replaces its value and adds no second layer.
    openGhostValues[id] = value;
    CheckGhost();
}
void CreatureEffectSystem::CloseGhost(const string& id) {
    openGhostValues.Remove(id);
    CheckGhost();
}
void CreatureEffectSystem::CloseGhost() {
    string last;
    for (auto& [id, value] : openGhostValues)
        if (id.starts_with(Nameless)) last = id;
    CloseGhost(last);
}
void CreatureEffectSystem::CheckGhost() {
    const auto figure = Figure();
    // Made only when the first ghost is wanted and there is a figure to carry it. Later it is
    // switched on and off instead of being made anew.
    if (!openGhostValues.IsEmpty() && !ghost && figure) ghost = figure->entity->GetOrAdd<SkeletonGhost>();
    if (!ghost) return;
    // Brings a share to the nearest of 256 steps: 0.5 * 255 is 127.5, which becomes 128, and 128 /
    // 255 is about 0.502.
    const auto rounded = [](float share) { return std::nearbyint(Clamp01(share) * 255) / 255; };
    Color all;
    for (auto& [id, value] : openGhostValues) {
        all = all * value.ghostColor;
        // Rounded after each layer and not just at the end, so the product stays on those steps
        // throughout.
        all = {rounded(all.r), rounded(all.g), rounded(all.b), rounded(all.a)};
    }
    ghost->color = all;
    // Closing the last ghost turns the component off, while closing one of several only changes
    // the colour.
    ghost->Enabled(!openGhostValues.IsEmpty());
}
