/*
 * Plays the clearing of a ruin, from the work in progress to its vanishing. Init ties the site to
 * a CellObject, collects the renderers that will dissolve and sizes the decorations; UpdateShow
 * then picks the working or the finished look by asking PlayerModule. The RemoveObstacle event
 * starts two things side by side: a tween, whose end reaches OnCloseEnd and tells
 * SceneBuildModule, and a fade, which Update drives. OnDisable ends a running tween early, and
 * OnDestroy gives the swapped materials back. Without a cellObject the removal event is ignored,
 * so Init has to come first.
 */
#include "town/build/ObstacleConstructionSite.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Lines.h"
#include "graphics/Particles.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "scene/TumbroTreeEffect.h"
#include "sound/AudioModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/ground/MaterialCacheTool.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "units/PlayModule.h"

DESCRIBE(ObstacleConstructionSite, ConstructionSite, fadeSpeed, fadeTex);

// The site keeps no clock of its own; PlayerModule decides by the ruin's uid.
bool ObstacleConstructionSite::IsComplete() const { return PlayerModule->IsCleanObstacleTimeEnd(cellObject->GetUId()); }

void ObstacleConstructionSite::Init(Ref<CellObject> object) {
    if (!object) return;
    Begin(object);
    InitEffectRenderers();
    // Sizes are rounded up to whole cells, so a ruin of 1.2 by 2 gets a site of 2 by 2.
    SetSize({int(std::ceil(object->Size().x)), int(std::ceil(object->Size().y))});
    UpdateShow();
    const string uid = object->GetUId();
    if (!PlayerModule->IsCleanningObstacle(uid)) return;    // it came too late: the ruin is gone already
    if (const float remaining = PlayerModule->GetCleanObstacleTimeRemain(uid); remaining > 0)
        Log("废墟：{0}，起始时间：{1} 所需时间：{2} 剩余时间：{3}秒 当前时间：{4}", uid,
            PlayerModule->GetStartCleanObstacleTime(uid), PlayerModule->GetCleanObstacleTimeMaxWithBuff(uid), remaining,
            TimeModule->GetOrderTime());
}

void ObstacleConstructionSite::OnEnable() {
    ConstructionSite::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::RemoveObstacle, {this, &ObstacleConstructionSite::OnRemoveObstacle});
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnSetStoryMode, {this, &ObstacleConstructionSite::OnSetStoryMode});
    // The work may have ended while the site was disabled, so the look is settled again.
    if (cellObject) UpdateShow();
}

void ObstacleConstructionSite::OnDisable() {
    ConstructionSite::OnDisable();
    // A tween cut short would leave the removal unreported, so it is ended here at once.
    if (isPlayingTween) OnCloseEnd();
}

void ObstacleConstructionSite::OnDestroy() {
    ConstructionSite::OnDestroy();
    SceneBuildLinkModule->RemoveObstacleConstructionSites(this);
    for (auto& renderer : renderers) {
        // Just the renderers that OnRemoveObstacle touched have an entry; the others still wear
        // their own material.
        if (!defaultMaterials.Contains(renderer)) continue;
        if (renderer) ResetToDefaultMaterials(renderer);
        else MaterialCacheTool::CheckRemove(renderer);    // it went with its ruin
    }
}

/// What the player opened here has ended: the town's buttons come back.
void ObstacleConstructionSite::CloseOwnView() {
    // A panel opened on another object stays open.
    if (auto view = BuildingNow::GetCellViewSystem();
        view && view->HasCellView() && view->GetSelectingCellObject_UI() == cellObject)
        view->Close();
}

void ObstacleConstructionSite::OnCloseEnd() {
    // The flag falls first, so that if the calls below disable the site, OnDisable doesn't end it
    // a second time.
    isPlayingTween = false;
    CloseOwnView();
    if (cellObject) SceneBuildModule->OnRemoveObstacleEnd(cellObject);
}

// ---- at work

void ObstacleConstructionSite::UpdateShow() {
    if (!cellObject) return LogError("cellObject == null");
    const bool isComplete = IsComplete();
    fogEffect->entity->SetActive(!isComplete);
    if (buildingShow) buildingShow->SetActive(!isComplete);
    boxShow->SetActive(isComplete && !PlayModule->IsPlayCGMode());
    SetShakeMaterial(!isComplete);
    if (!isComplete) {
        SceneBuildLinkModule->AddObstacleConstructionSites(this);
        const string uid = cellObject->GetUId();
        // The next refresh is set for the moment the remaining time runs out.
        if (PlayerModule->IsCleanningObstacle(uid)) RefreshLater(PlayerModule->GetCleanObstacleTimeRemain(uid));
        return;
    }
    // Once the entry is gone, later calls stop here, so the panel is closed and the finish logged
    // a single time.
    if (!SceneBuildLinkModule->HasObstacleConstructionSites(this)) return;
    CloseOwnView();
    SceneBuildLinkModule->RemoveObstacleConstructionSites(this);
    Log("{0}清理完毕", cellObject->Name());
}

void ObstacleConstructionSite::OnSetStoryMode() {
    if (cellObject) boxShow->SetActive(!PlayModule->IsPlayCGMode() && IsComplete());
}

void ObstacleConstructionSite::SetShakeMaterial(bool isClearing) {
    isShaking = isClearing;
    if (auto trees = cellObject->GetComponent<TumbroTreeEffect>()) trees->ShakeOnCleanning(isClearing);
    // Update leaves the group wherever the last rattle put it, so it is set back to the middle.
    if (!isClearing) cellObject->CheckGroup()->localPosition.x = 0;
}

// Collects what will dissolve when the ruin goes. Renderers on the UI layer are left out, and so
// are those whose material name contains one of the ShadowFilterRules; a renderer without a
// material is judged by an empty name.
void ObstacleConstructionSite::InitEffectRenderers() {
    renderers.Clear();
    for (auto& renderer : cellObject->CheckGroup()->FindComponents<Renderer>()) {
        const string material = renderer->material ? renderer->material->Name() : string();
        if (renderer->sortingLayer == SortingLayer::UI ||
            SceneBuildModule->ShadowFilterRules.Any([&](auto& rule) { return Contains(material, rule); }))
            continue;
        renderers.AddOnce(renderer);
    }
}

// Lays everything out around the middle of the site, so the outline runs from minus half to plus
// half of width and height. The unit is twice the grid's cell size.
void ObstacleConstructionSite::UpdateSize() {
    const Vector3 cell = SceneBuildModule->GetCellSize() * 2.0f;
    const float width = cell.x * size.x, height = cell.y * size.y;
    areaTips->Init(float(size.x), float(size.y), cell);
    SetWork({width, height});
    if (lineRenderer)
        lineRenderer->points = {
            {-width / 2, -height / 2, 0}, {width / 2, -height / 2, 0}, {width / 2, height / 2, 0}, {-width / 2, height / 2, 0}};
    SetFog({float(size.x), float(size.y)}, 3, {width / 2 - 0.5f, height / 2 - 0.5f});
    boxShow->localPosition = {0, 0, 0};
    if (IsShowParticle()) {
        const float low = (1 - cell.y) * float(size.y / 2);
        // One confetti for each column, in its middle: with cell.x = 1 and size.x = 3 the width is
        // 3, and they stand at -1, 0 and 1.
        for (int i = 0; i < size.x; ++i) AddFeast(confettiParticle, cell, {-width / 2 + cell.x * (i + 0.5f), low, 0});
        AddFeast(fireworkParticle, {width / 2 - 0.5f, 1, 0}, {0, low, 0});
    }
    AddBeavers(width, height, ::BuildingType::ObstacleObject);
}

// ---- it is gone

void ObstacleConstructionSite::OnRemoveObstacle(string uid) {
    if (!cellObject || uid != cellObject->GetUId()) return;
    boxShow->SetActive(false);
    AudioModule->PlayEffect("Building_ConstructionEndFirework");
    Celebrate();
    // Set before the tween starts, because the finish callback does nothing without it.
    isPlayingTween = true;
    playTween->SetOnFinished({this, [this] {
        playTween->RemoveAllOnFinished();
        // OnDisable may have ended the removal already; then SceneBuildModule must not be told
        // again.
        if (!isPlayingTween) return;
        showChild->SetActive(false);
        OnCloseEnd();
    }});
    playTween->PlayForward();
    cellObject->isCanClicked = false;
    for (auto& renderer : renderers) {
        if (!renderer || !renderer->material) continue;
        // The first material seen is the one kept, so a second run can't overwrite it with the
        // dissolving one.
        if (!defaultMaterials.Contains(renderer)) defaultMaterials[renderer] = renderer->material;
        // A copy of the reference, so the callback below needs no access to the site.
        const auto texture = fadeTex;
        // The name is built from the present material: "Rock" asks for "Rock_Dissolve". Ruins with
        // the same material thus ask for the same name.
        auto dissolving = MaterialCacheTool::CheckMaterial(
            renderer->material->Name() + "_Dissolve", renderer, {nullptr, [texture](Ref<Material> material) {
            material->SetShader(Shader::Find("Unlit/TumbroSimpleLitV2_Dissolve"));
            material->SetTexture("_FadeTex", texture);
        }});
        if (!dissolving) continue;
        dissolving->SetFloat("_FadeAmount", 0);    // the last ruin of this look has left it at its end
        renderer->OwnMaterial(dissolving);
    }
    // With nothing to dissolve, Update has no fade to run.
    playFadeEffect = !renderers.IsEmpty();
}

void ObstacleConstructionSite::Update() {
    // Now and then it rattles
    if (isShaking)
        cellObject->CheckGroup()->localPosition.x =
            float(0.08 * std::sin(Frame::time * 30) * std::max(0.0, std::sin(Frame::time * 1.7) - 0.6));
    if (!playFadeEffect) return;
    for (auto& renderer : renderers) {
        if (!renderer) continue;
        fadeAmount += Frame::deltaTime * fadeSpeed;
        if (renderer->material) renderer->material->SetFloat("_FadeAmount", fadeAmount);
    }
    // Dead renderers don't advance fadeAmount, so once none is alive it would never reach 1; the
    // fade ends then as well.
    if (fadeAmount < 1 && renderers.Any([](auto& renderer) { return bool(renderer); })) return;
    playFadeEffect = false;
    fadeAmount = 0;
    // The group is hidden when the fade is over, not before, or the dissolving would not be seen.
    cellObject->SetIsShowGroup(false);
}

// Undoes the swap made in OnRemoveObstacle: the kept material returns, the property block is
// cleared and the cache lets go of the renderer. The renderer must have an entry in
// defaultMaterials.
void ObstacleConstructionSite::ResetToDefaultMaterials(const Ref<Renderer>& renderer) {
    if (!renderer) return LogError("重置材质球失败，mapMeshRenderer为null{0}", Name());
    renderer->material = defaultMaterials.Get(renderer);
    renderer->SetBlock(nullptr);
    MaterialCacheTool::CheckRemove(renderer);
}
