/*
 * Manages the stage on which the fountain shows its rewards, and the scene in which a new
 * character appears. The stage is made from a prefab at the first request and kept in cgScene
 * until it is destroyed or let go. EnterCGView fills it, either as a preview or as a full outing
 * with music and a window; the end of such an outing leads to ExitCGView.
 */
#include "config/items/BannerCfg.h"
#include "config/town/BuildingTypes.h"
#include "items/GachaModule.h"
#include "items/fountain/GachaCGScene.h"
#include "outings/Outing.h"
#include "sound/AudioKey.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneActionModule.h"
#include "units/SceneUnit.h"

// ---- the stage

Ref<GachaCGScene> GachaModule::GetCGScene() const {
    const auto pattern = Load<Entity>(gachaCGScenePath);
    if (pattern) return Instantiate(pattern)->GetComponent<GachaCGScene>();
    LogError("路径{0}下不存在GachaCGScene预制", gachaCGScenePath);
    return nullptr;
}
Ref<GachaCGScene> GachaModule::CgScene() {
    if (!cgScene) cgScene = GetCGScene();
    return cgScene;
}
void GachaModule::RemoveCGScene() {
    // The member is emptied before the stage is destroyed, so whatever runs during the destruction
    // no longer finds it here.
    if (auto stage = std::exchange(cgScene, nullptr)) stage->entity->Destroy();
}
// Asking for the unit creates the stage if there is none; the result is null if the prefab cannot
// be loaded.
Ref<SceneUnit> GachaModule::CGSceneUnit() { return CgScene() ? cgScene->sceneUnit : nullptr; }
Ref<CellObject> GachaModule::CGSceneBuilding() { return CgScene() ? cgScene->building : nullptr; }
void GachaModule::SetCGSceneUnitAnim(const string& animName) {
    if (auto unit = CGSceneUnit()) unit->PlayAnimation(animName);
}

void GachaModule::EnterCGView(const Ref<BannerVO>& banner, bool isPreview) {
    if (!CgScene()) return;
    isRTMode = isPreview;
    // A preview stays where it is; the full view travels to the stage and names ExitCGView as what
    // to call on leaving.
    if (!isPreview) {
        auto param = New<GachaCGUIParam>();
        param->bannerId = banner->BannerId;
        Outing::GoTo({.scene = cgScene->entity,
            .music = BGMId::BGM_Gacha,
            .window = GachaCGWindow::Instance(),
            .param = param,
            .onLeft = {this, &GachaModule::ExitCGView}});
    }
    // The stage is reused between views, so the rewards of the last one have to go before new ones
    // are made.
    cgScene->DestroyRewards();
    SetCGSceneActive(true, isPreview);
    cgScene->CreateRewardPrefab(*banner, isPreview);
    // Repeated because the layer is given to the children present at the time: the first call
    // switched the stage on, this one reaches the reward just created.
    SetCGSceneActive(true, isPreview);
    GachaEvent->PostEvent(GachaEventName::OnCGViewChanged);
}
void GachaModule::ExitCGView() {
    // Lets go of the stage without destroying it, unlike RemoveCGScene; the next CgScene call
    // builds another.
    cgScene = nullptr;    // the fountain's panel gets a new one
    GachaEvent->PostEvent(GachaEventName::OnCGViewChanged);
}
void GachaModule::SetCGSceneActive(bool isActive, bool isPreview) {
    if (!CgScene()) return;
    cgScene->entity->SetActive(isActive);
    if (isPreview) SetLayerInAllChildren(cgScene->rewardTransform, Scene::LayerOf("GachaScene"));
}
// Sets the root as well as everything below it, at any depth.
void GachaModule::SetLayerInAllChildren(const Ref<Entity>& root, int layer) {
    root->layer = layer;
    for (auto& child : root->Children()) SetLayerInAllChildren(child, layer);
}

// ---- a new friend comes out of the water

void GachaModule::PlayCurrentPerformanceUnit(const string& unitId, const Action<>& onEnd) {
    currentPerformanceUnitId = unitId;
    auto param = New<ScenePerformanceParam>();
    param->sceneUnitId = unitId;
    // Without a fountain in town no reset point is given and the performance still starts.
    if (const auto fountain = SceneBuildModule->GetCellObject(BuildingObjectId::Fountain)) {
        param->isResetPoint = true;
        param->resetPoint = fountain->entity->Position();
    }
    // The same callback serves for all three endings, so the caller need not tell them apart.
    SceneActionModule->PlayScenePerformance(Gacha_SceneUnit_Get, param, onEnd, onEnd, onEnd);
}
string GachaModule::GetCurrentPerformanceUnit() const {
    Log("currentPerformanceUnitId: {0}", currentPerformanceUnitId);
    return currentPerformanceUnitId;
}
