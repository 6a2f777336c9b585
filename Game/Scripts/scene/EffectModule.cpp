/*
 * Creates, keeps and removes the effects that no single building owns, and hides the buildings
 * that stand before a chosen one. Effects come from templates through CopyTemplate. Camera and
 * scene effects are cached by id and shown again if asked for twice, while a transition is made
 * anew each time and ends by itself. Layers and hidden buildings are remembered in the module so
 * that they can be put back, and OnPlayerLeft forgets all of this between players.
 */
#include "scene/EffectModule.h"
#include "flow/BehaviorActionModule.h"
#include "resources/Resources.h"
#include "scene/CameraModule.h"
#include "scene/LineLinkTransform.h"
#include "scene/ScreenEffect.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "ui/UIExtensionModule.h"

SUPPLY(EffectModule);
DESCRIBE(SceneObjectMaskEffect, BaseObject, child);

void SceneObjectMaskEffect::OnAwake() {
    BaseObject::OnAwake();
    // Hands itself to the module when it awakes. Until then the module holds no mask, which is why
    // its users there test for null.
    EffectModule->InitSceneMaskEffect(this);
}

void EffectModule::PlayScreenEffect(const Ref<PlayEffectData>& data) {
    // The picture is made once, and only when there is a layer to hold it. It is made before the
    // event goes out, so it exists when the request is posted; without a layer the event is still
    // posted.
    if (auto layer = UIExtensionModule->GetMessageLayer(); layer && !screenEffect)
        screenEffect = CreateObject<ScreenEffect>("UI/ScreenEffect", layer);
    EffectEvent->PostEvent(EffectEventName::OnScreenEffect, data);
}
void EffectModule::PlayScreenEffect(ScreenEffectPlayType color, LightCurveFadeType fade, float duration) {
    auto data = New<PlayEffectData>();
    data->screenEffectPlayType = color;
    data->lightCurveFadeType = fade;
    data->duration = duration;
    PlayScreenEffect(data);
}
void EffectModule::SetUIHDRMode(bool isOpen) {
    Log("SetUIHDRMode");
    EffectEvent->PostEvent(EffectEventName::OnRollEffect, isOpen);
}
void EffectModule::CheckTriggerClickEffect(const Action<>& action) {
    // The flag is set before the action runs, so a second call in the same frame is dropped, even
    // one made from inside the action.
    if (std::exchange(isTriggedClickEffect, true)) return;
    BehaviorActionModule::Instance()->NextFrame({this, [this] { isTriggedClickEffect = false; }});
    action();
}
Ref<RectTransform> EffectModule::FindCanvas() const { return UIExtensionModule->GetRootCanvasRectTrans(); }

// ---- effects by their templates

Ref<Entity> EffectModule::CopyTemplate(const string& path, const Ref<Entity>& parent) {
    try {
        if (auto pattern = Load<Entity>(path)) return Instantiate(pattern, parent);
    } catch (...) {
        LogError("加载特效错误：{0}", path);
        throw;
    }
    // A missing template still yields an empty entity, so CreateObject can put its component on it
    // and callers get an object. A load that throws is logged and passed on instead.
    LogError("找不到特效:{0}", path);
    return New<Entity>("", parent);
}

Ref<BaseCutToEffectObject> EffectModule::PlayCutToEffect(
    const string& effectId, float darkDuration, Action<> onCutIn, Action<> onEnd) {
    Log("加载转场特效：{0}", effectId);
    auto effect = CreateObject<BaseCutToEffectObject>("VFX/CutToEffect/" + effectId, UIExtensionModule->GetTopWindowLayer());
    // The callbacks must be set before Show, since a plain BaseCutToEffectObject runs both of them
    // inside Show. The end handler is stored in the effect itself, so it holds the effect only
    // weakly. At the end the effect leaves the top window layer first, and only then is the camera
    // of that layer checked.
    effect->InitCutToParam(darkDuration, std::move(onCutIn), {this, [effect = Weak(effect), onEnd] {
        if (auto layer = UIExtensionModule->GetMessageLayer(); effect && layer) effect->entity->SetParent(layer);
        UIExtensionModule->CheckUseTopUICamer();
        onEnd();
    }});
    effect->Show(effectId);
    return effect;
}
Ref<CameraEffectObject> EffectModule::AddCameraEffect(const string& effectId, const string& name) {
    Log("加载摄像机特效：{0}", effectId);
    return AddEffect(cameraEffectObjects, effectId, "VFX/CameraEffect/" + name, CameraModule->MainCameraTransform());
}
void EffectModule::RemoveCameraEffect(const string& effectId) {
    Log("移除摄像机特效：{0}", effectId);
    // The id is free again at once, while the effect fades out on its own. Adding the same id
    // during the fade makes a new object.
    RemoveEffect(cameraEffectObjects, effectId);
}
Ref<SceneEffectObject> EffectModule::AddSceneEffect(const string& effectId, const string& name, Ref<Entity> parent) {
    auto grid = GridSystem::Instance();
    if (!grid) return nullptr;
    Log("加载场景特效：{0}", effectId);
    return AddEffect(sceneEffectObjects, effectId, "VFX/SceneEffect/" + name, parent ? parent : grid->SeneEffectParent);
}
void EffectModule::RemoveSceneEffect(const string& effectId) {
    Log("移除场景特效：{0}", effectId);
    RemoveEffect(sceneEffectObjects, effectId);
}

// ---- the mask of the scene

void EffectModule::AddSceneMaskEffect(const Ref<Entity>& object) {
    // The old layer must be noted before it is overwritten: an object on layer 3 comes back to 3
    // when the mask is removed.
    lastSceneMaskEffect[object] = object->layer;
    object->layer = Scene::LayerOf(::LayerName::SceneObjectMask);
}
void EffectModule::RemoveSceneMaskEffect(const Ref<Entity>& object) {
    const auto* layer = lastSceneMaskEffect.Find(object);
    if (!layer) return;
    object->layer = *layer;
    lastSceneMaskEffect.Remove(object);
}

// ---- buildings that let others be seen

void EffectModule::ChangShader(const Ref<CellObject>& object, const string& shaderPath) { object->ChangShader(shaderPath); }
void EffectModule::ShowAllHideCellObjects() {
    // Goes through a copy, so the list may change while the objects react.
    for (auto& object : List(hideCellObjects)) object->SetHide(false);
    hideCellObjects.Clear();
}
void EffectModule::SetFrontBuildingsHide(const Ref<CellObject>& target) {
    if (!target) return RestoreFrontBuildingsVisibility();
    // Buildings hidden for an earlier target come back first, so only those before the present one
    // stay hidden.
    ShowFrontBuildings();
    if (sceneObjectMaskEffect) sceneObjectMaskEffect->SetActive(true);
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    if (!layout) return;
    // Who stands before it, that is south of it, and is not beside it
    constexpr float Reach = 4;    // cells that a tall house hides
    const Vector2 low = target->LeftDownPos(), high = target->RightUpPos();
    for (auto& one : layout->GetCellObjects()) {
        auto object = As<CellObject>(one);
        if (!object || object == target || object->buildingType != BuildingType::SceneObject) continue;
        const Vector2 left = object->LeftDownPos(), right = object->RightUpPos();
        // For a target whose lower edge is at y 10, a building is hidden if its upper edge lies
        // from 6 to 10, with 0.01 to spare for rounding. Their x ranges must truly overlap: a
        // building that only touches the target's side stays visible.
        if (right.y > low.y + 0.01f || right.y < low.y - Reach || right.x <= low.x || left.x >= high.x) continue;
        object->SetHide(true);
        frontHiddenCellObjects.Add(object);
    }
}
void EffectModule::RestoreFrontBuildingsVisibility() {
    ShowFrontBuildings();
    if (sceneObjectMaskEffect) sceneObjectMaskEffect->SetActive(false);
}
void EffectModule::ShowFrontBuildings() {
    // The list is emptied before the first building is shown, and references that have become
    // empty are skipped.
    for (auto& object : std::exchange(frontHiddenCellObjects, {}))
        if (object) object->SetHide(false);
}
void EffectModule::OnPlayerLeft() {
    hideCellObjects.Clear();
    frontHiddenCellObjects.Clear();
    lastSceneMaskEffect.Clear();
    sceneEffectObjects.Clear();
    cameraEffectObjects.Clear();
    if (screenEffect) {    // who had to open the picture again may be gone
        screenEffect->entity->SetActive(false);
        Ref<Entity>(screenEffect->entity)->Destroy();
    }
    screenEffect = nullptr;
    // Reset by hand, because the picture may have been destroyed while it was playing and could no
    // longer clear the flag.
    IsPlayingScreenEffect = false;
}
