/*
 * Puts the best reward of a banner on a separate stage, aims the stage's camera at it and fills
 * the labels for the full-screen view. CreateRewardPrefab chooses between a ready-made prefab, a
 * friend and a building, and sets a camera position to match. What it creates hangs under
 * rewardTransform, where DestroyRewards finds it again. DestroyRewards should run before the next
 * reward is created, since creating does not take off the last one.
 */
#include "items/fountain/GachaCGScene.h"
#include "behaviour/BehaviorTree.h"
#include "config/items/BannerCfg.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Camera.h"
#include "items/GachaModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "town/grid/CellObject.h"
#include "town/links/InteractiveUnits.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/LocalizationLabel.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "units/ai/AIDirectorTree.h"

DESCRIBE(GachaCGScene, BaseObject, cam, characterCamPos, characterCamRTPos, buildingCamPos, buildingCamRTPos, rewardTransform,
    plane, (backdrop));
DESCRIBE(GachaCGUIControl, BaseObject, bannerNameLabel, bannerUpNameLabel, remainTimeLabel, remainTimePanel);

// ---- the stage

static constexpr float CharacterSize = 3.5f, BuildingSize = 15;

void GachaCGScene::OnDisable() {
    BaseObject::OnDisable();
    DestroyRewards();
}
void GachaCGScene::DestroyRewards() {
    // The link is removed while building still refers to the object; after the loop below the
    // entity is given up.
    if (building) SceneBuildLinkModule->RemoveLinkObject(building);
    // Goes from the last child to the first, so that the remaining indices stay valid even if a
    // child leaves the list at once.
    for (int i = rewardTransform->ChildCount() - 1; i >= 0; --i) rewardTransform->Child(i)->Destroy();
    building = nullptr;
    sceneUnit = nullptr;
}
void GachaCGScene::SetCamPos(const Ref<Entity>& pose, float size) {
    cam->entity->Position(pose->Position());
    cam->isOrthographic = true;
    cam->orthographicSize = size;
    // The backdrop grows with the view: scale 3.5 behind a friend, 15 behind a building.
    if (backdrop) backdrop->localScale = Vector3(size);
}

void GachaCGScene::CreateRewardPrefab(const BannerVO& banner, bool isPreview) {
    Log("CreateRewardPrefab");
    // Only the references are forgotten. If neither branch below creates something, the fields
    // must not point at the reward of an earlier banner.
    building = nullptr;
    sceneUnit = nullptr;
    plane->SetActive(false);
    isRTMode = isPreview;
    // A prefab of its own takes precedence over the banner's type. It uses the full-screen
    // building camera at size 15, in the preview too.
    if (!banner.CGPrefab.empty()) {
        auto pattern = Load<Entity>(banner.CGPrefab);
        if (!pattern) return LogError("请检查{0}下预制", banner.CGPrefab);
        Instantiate(pattern, rewardTransform)->localPosition = Vector3(0);
        return SetCamPos(buildingCamPos, BuildingSize);
    }
    const auto golden = banner.GetCurrentUpIds();
    // A banner without a featured reward leaves the stage empty and the camera where it was.
    if (golden.IsEmpty()) return;
    if (banner.BannerType == BannerType::Character) {
        // Only the first featured reward is shown, even if the banner has several.
        CreateCharacterPrefab(golden[0]);
        SetCamPos(isPreview ? characterCamRTPos : characterCamPos, CharacterSize);
    } else if (banner.BannerType == BannerType::Building) {
        CreateBuildingPrefab(golden[0]);
        SetCamPos(isPreview ? buildingCamRTPos : buildingCamPos, BuildingSize);
    }
}

static void PutOn(const Ref<Entity>& stage, const Ref<Entity>& shown) {
    // The parent is set without keeping the world position, and the local pose is then zeroed, so
    // the reward stands exactly at the stage's origin.
    shown->SetParent(stage, false);
    shown->localPosition = shown->localRotation = Vector3(0);
}
Ref<CellObject> GachaCGScene::CreateBuildingPrefab(const string& buildingObjectId) {
    building = SceneBuildModule->CreateBuildingObject(buildingObjectId, "GachaStage");
    if (!building) return nullptr;
    PutOn(rewardTransform, building->entity);
    building->entity->localScale = Vector3(1.6f);    // the camera stands far off
    // The links have to be added before they can be looked up. A building without interactive
    // units yields null below and needs no update.
    SceneBuildLinkModule->AddInteractiveUnits(building);
    if (auto friends = SceneBuildLinkModule->GetSceneBuildLinkObject<InteractiveUnits>(building))
        friends->UpdateIsActiveInGachaCGMode();
    return building;
}
Ref<SceneUnit> GachaCGScene::CreateCharacterPrefab(const string& sceneUnitId) {
    sceneUnit = UnitModule->CreateSceneUnit(sceneUnitId, rewardTransform, Vector3(0), true, true);
    if (!sceneUnit) return nullptr;
    sceneUnit->prohibitInteraction = true;    // he stays on the stage, though it is far from where friends live
    PutOn(rewardTransform, sceneUnit->entity);
    // The stage behaviour is put in place before the tree is told to run, so the friend acts by it
    // from the start.
    sceneUnit->SetOverwriteBehavior(Load<ExternalBehavior>("AI/Gacha/_SceneUnit_Default_GachaCG"));
    sceneUnit->aiDirectorTree->CheckRun();
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({sceneUnit, [shown = Weak(sceneUnit)] {
        // The friend may be destroyed before the frame ends, so he is held weakly, and his
        // animation may not exist either.
        if (auto there = shown.Lock(); there && there->animCtl->skAnim) there->animCtl->skAnim->Enabled(true);
    }});
    return sceneUnit;
}

// ---- over the whole screen

void GachaCGUIControl::Open(Ref<GachaCGUIParam> param) {
    const auto banner = BannerCfg::Instance()->GetData(param->bannerId);
    const auto golden = banner->GetCurrentUpNames();
    bannerNameLabel->ChangeText(banner->Name);
    bannerUpNameLabel->ChangeText(golden.IsEmpty() ? string() : golden[0]);
    // The panel is switched in both cases, but the time is asked for only with a limited banner,
    // as only then is PeriodId used.
    remainTimePanel->SetActive(banner->IsLimited);
    if (banner->IsLimited)
        remainTimeLabel->ChangeText(PeriodicRefreshModule->GetDetailedRefreshTimeLimitFirstOfTwo(banner->PeriodId));
}
