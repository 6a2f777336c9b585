/*
 * Changes how a building looks: skins, the outline, the fade that lets one see behind it, the dust
 * after a long absence, and the figures at work. SetHide swaps renderers to mask materials and
 * remembers the originals in rendererMaterialDic; Update then moves tweenEffect towards 1 or 0 and
 * writes it to the masks. Back at 0, RevertShader restores the originals, or ChangShader applies
 * the old look while LongTimeLoadObj is set. Both looks share that dictionary, so an original has
 * to be recorded before its material is replaced, and once only.
 */
#include "town/grid/CellObject.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "figures/SkeletonAnimation.h"
#include "graphics/Particles.h"
#include "graphics/Renderer.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "scene/EffectModule.h"
#include "scene/SceneDecorations.h"
#include "scene/VokPostOutline.h"
#include "sound/AudioModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/BuildingPickUpTipsControl.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/Tweeners.h"
#include "ui/TopMiddleMessage.h"
#include "units/PlayModule.h"

DESCRIBE(CellObjectWorkAnimations, BaseObject, workSkeletons, workAnimName, idleAnimName);

/// What keeps its look while a building fades: the ground under it and its shadows.
static constexpr const char* keepsItsLook[] = {"地皮", "投影", "SpritFire光"};
/// These never show an outline.
static constexpr const char* outlineFilterObjIds[] = {"1014"};
static constexpr const char* NightLightKey = "NightLight";

template <class Words> static bool ContainsAny(const string& text, const Words& words) {
    return std::any_of(std::begin(words), std::end(words), [&](auto& word) { return Contains(text, word); });
}
static string NameOfMaterial(const Ref<Material>& material) { return material ? material->Name() : string(); }

// ---- skins

void CellObject::InitSkinMap() {
    auto skins = BuildingObjectSkinCfg::Instance()->GetVOByBuildingId(buildingObjectId);
    if (!skins) return;
    // A skin is a child whose name is its id, sought in the group once that exists and directly
    // under the entity before.
    for (auto& child : (group ? group : Ref<Entity>(entity))->Children())
        if (skins->SkinRes.Contains(child->name)) skinMap[child->name] = child;
}

void CellObject::InitSkin() {
    InitSkinMap();
    if (skinMap.IsEmpty()) return;
    OnSkinChanged += {this, &CellObject::OnSkinChangedHandler};
    ChangeSkin(buildingSkinId.empty() ? DefaultSkin() : buildingSkinId);
}

void CellObject::ChangeSkin(const string& skinId) {
    buildingSkinId = skinId;
    OnSkinChanged();
    if (BuildingNow::IsBuildingMode() || BuildingNow::HasPickUpCellObject()) SetActiveOutline(true);
}

void CellObject::OnSkinChangedHandler() {
    for (auto& [name, child] : skinMap) child->SetActive(name == buildingSkinId);
}

void CellObject::ChangeNextSkin() {
    InitSkinMap();
    if (skinMap.IsEmpty()) return TopMiddleMessage::Show(Format(Localized("{0}未拥有可置换的皮肤"), ConfigData()->BuildingName));
    const auto names = Skins();
    // Steps round the list: with three skins, index 1 gives 2 % 3 = 2, and index 2 gives 3 % 3 =
    // 0, the first again.
    ChangeSkin(names[(names.IndexOf(buildingSkinId) + 1) % names.Count()]);
    // The handler is subscribed in InitSkin, which may have found no skins or not have run, so the
    // children are switched directly too; a second call changes nothing.
    OnSkinChangedHandler();
}

// ---- outline

void CellObject::SetActiveOutline(bool isActive) {
    if (IsDestroyed()) return;
    if (onlyPickUpShow) onlyPickUpShow->SetActive(isActive);
    // Made on first use, so a null _postOutline tells UpdateIsShowGroupInFoundationMode that there
    // is no outline to clear.
    if (!_postOutline) _postOutline = GetOrAdd<VokPostOutline>();
    BuildingPickUpTipsControl::SetActive(this, isActive);
    if (std::find(std::begin(outlineFilterObjIds), std::end(outlineFilterObjIds), buildingObjectId) ==
        std::end(outlineFilterObjIds))
        _postOutline->SetOutlineActive(isActive);
    // Materials with a tree shader get _Power 0 while the outline is on and 1 when it goes off.
    SetTreeShakePower(isActive ? 0.0f : 1.0f);
}
bool CellObject::IsActiveOutline() const { return _postOutline && _postOutline->IsActiveOutline(); }

void CellObject::SetTreeShakePower(float power) {
    for (auto& renderer : FindComponents<Renderer>(true)) {
        const auto shader = renderer->material ? renderer->material->GetShader() : nullptr;
        if (shader && Contains(shader->Name(), "Tree")) renderer->OwnMaterial()->SetFloat("_Power", power);
    }
}

// ---- see-through

static Ref<Material> MaskMaterial(const char* shaderName) { return New<Material>(Shader::Find(shaderName)); }

List<Ref<Renderer>> CellObject::RenderersToHide() {
    if (maskGroups.IsEmpty()) return FindComponents<Renderer>(true);
    List<Ref<Renderer>> found;
    for (auto& part : maskGroups) found.AddRange(part->FindComponents<Renderer>());
    return found;
}

Ref<Material> CellObject::MaskFor(Renderer& renderer) {
    const auto own =
        rendererMaterialDic.Get(Ref<Renderer>(&renderer), renderer.material);    // it may still fade back from the last mask
    // Night lights share one mask and sprites another, so one material serves many renderers; any
    // other renderer gets its own mask with the values of its own material.
    if (ContainsAny(NameOfMaterial(own), SceneBuildModule->LightFilterRules)) return hideEffectMaterial_NightLight;
    if (As<SpriteRenderer>(&renderer)) return defaultHideEffectMaterial;
    auto mask = MaskMaterial("TumbroSimpleLitMask");
    mask->CopyValues(*own);
    return mask;
}

void CellObject::SetHide(bool hides) {
    if (hides) EffectModule->AddHideCellObject(this);
    else EffectModule->RemoveHideCellObject(this);
    isHide = hides;
    if (!defaultHideEffectMaterial || LongTimeLoadObj)
        defaultHideEffectMaterial = MaskMaterial(LongTimeLoadObj ? "TumbroSimpleLitOldMask" : "TumbroSimpleLitMask");
    if (!hideEffectMaterial_NightLight) hideEffectMaterial_NightLight = MaskMaterial("TumbroSimpleLitMask_NightLight");
    const auto renderers = RenderersToHide();
    // Shadows are switched as a whole instead of fading, and the loop below passes them over.
    for (auto& renderer : renderers)
        if (renderer->material && ContainsAny(renderer->material->Name(), SceneBuildModule->ShadowFilterRules))
            renderer->entity->SetActive(!hides);
    if (!hides) return;    // it fades back first, then gets its own materials
    for (auto& renderer : renderers) {
        if (!renderer->material || As<ParticleSystem>(renderer) ||
            ContainsAny(renderer->material->Name(), SceneBuildModule->ShadowFilterRules))
            continue;
        // A second hide during the fade back finds a mask in renderer->material; recording that
        // would lose the original.
        if (!rendererMaterialDic.Contains(renderer)) rendererMaterialDic[renderer] = renderer->material;
        if (ContainsAny(renderer->Name(), keepsItsLook)) continue;
        renderer->material = hideEffectMaterials[renderer] = MaskFor(*renderer);
    }
    // Takes a step at once, so that while the fade is still running fresh masks get the present
    // _TweenValue in this same call.
    Update();
}

void CellObject::ShowHideShare() {
    for (auto& [renderer, material] : hideEffectMaterials)
        if (material) material->SetFloat("_TweenValue", tweenEffect);
    if (defaultHideEffectMaterial) defaultHideEffectMaterial->SetFloat("_TweenValue", tweenEffect);
}

// A full fade takes half a second: a frame of 0.1 s moves tweenEffect by 0.2, so 0 reaches 1 in
// about five such frames. Turning round midway goes on from the present value. The clamps give
// exactly 0 or 1, where the branches stop matching, so the materials are put back once per fade.
void CellObject::Update() {
    if (isHide && tweenEffect < 1) {
        tweenEffect = std::min(tweenEffect + 2 * Frame::deltaTime, 1.0f);
        ShowHideShare();
    } else if (!isHide && tweenEffect > 0) {
        tweenEffect = std::max(tweenEffect - 2 * Frame::deltaTime, 0.0f);
        ShowHideShare();
        if (tweenEffect > 0) return;
        if (LongTimeLoadObj) ChangShader("SceneObjectOld");
        else RevertShader();
    }
}

void CellObject::ChangShader(const string& shaderName) {
    // Goes back to the originals first, so that the names tested and the materials copied below
    // are theirs and not those of masks.
    if (!rendererMaterialDic.IsEmpty()) RevertShader();
    for (auto& renderer : FindComponents<Renderer>()) {
        if (As<ParticleSystem>(renderer) || !renderer->material) continue;
        if (!rendererMaterialDic.Contains(renderer)) rendererMaterialDic[renderer] = renderer->material;
        // Tested before the sprite case, so a sprite with a night light material gets a copy of it
        // instead of the given shader.
        if (Contains(renderer->material->Name(), NightLightKey)) renderer->material = New<Material>(*renderer->material);
        else if (As<SpriteRenderer>(renderer)) renderer->material = MaskMaterial(shaderName.c_str());
    }
}

void CellObject::RevertShader() {
    for (auto& [renderer, material] : rendererMaterialDic) {
        if (!renderer) continue;
        if (material) {
            renderer->material = cacheMaterial = material;
            continue;
        }
        // Materials were not null when recorded, so this is for one that has gone since: a new
        // material takes the values of the last one restored, if there was one.
        auto rebuilt = MaskMaterial("TumbroSimpleLit");
        if (cacheMaterial) rebuilt->CopyValues(*cacheMaterial);
        renderer->material = rebuilt;
    }
    rendererMaterialDic.Clear();
    hideEffectMaterials.Clear();
}

// ---- after a long absence

void CellObject::CheckLongTimeNoLogin() {
    auto row = ConfigData();
    if (row->BuildingType() != ::BuildingType::SceneObject || row->BuildingObjectType != BuildingObjectType::Building) return;
    if (SceneBuildModule->IsFriendMode() || (!PlayerModule->IsLongTimeNoLogin() && !PlayerModule->IsNeedRenovate(GetUId())))
        return;
    // The stored flag brings the dust back on later loads until Renovate clears it, even when the
    // player no longer counts as long absent.
    PlayerModule->SetNeedRenovate(GetUId(), true);
    // If the prefab does not load, an empty entity takes its place, because a set LongTimeLoadObj
    // is what marks the old look for SetHide, Update and isLongTimeNoLogin.
    if (auto dust = Load<Entity>("Scene/LongTimeUnLoagInEff")) LongTimeLoadObj = Instantiate(dust, entity);
    else LongTimeLoadObj = New<Entity>("LongTimeUnLoagInEff", entity);
    if (auto cloud = LongTimeLoadObj->GetComponent<ParticleSystemSizeByCellObject>()) cloud->CheckSize(*this);
    ChangShader("SceneObjectOld");
}

void CellObject::Renovate() {
    for (auto& reward : GlobalSettingCfg::Instance()->GetGlobalSettingData()->GetRenovateRewards())
        ItemModule->AddItem(reward->ItemId, reward->Count, CurrencySourceType::ActivityReward, GetUId());
    TopMiddleMessage::Show("建筑清理完成");
    PlayerModule->SetNeedRenovate(GetUId(), false);
    if (auto cloud = LongTimeLoadObj ? LongTimeLoadObj->GetComponent<ParticleSystemSizeByCellObject>() : nullptr) cloud->Clened();
    else if (LongTimeLoadObj) LongTimeLoadObj->Destroy();    // a later fade must not bring the dust back
    // Cleared so that the end of a running fade takes the RevertShader branch in Update.
    LongTimeLoadObj = nullptr;
    RevertShader();
}

void CellObject::SetPartOfBuildingsActive(bool isActive) {
    for (auto& part : hideTargets) part->SetActive(isActive);
}

void CellObject::PlayPickUpEffect() { AudioModule->PlayEffect("Effect_Pick_Up"); }
void CellObject::PlayDownEffect() {
    TweenPosition::Begin(entity, 0.2f, {entity->localPosition.x, entity->localPosition.y, 0});
    AudioModule->PlayEffect("Effect_Pick_Down");
}

// ---- figures at work

void CellObjectWorkAnimations::OnAwake() {
    BaseObject::OnAwake();
    cellObject = GetComponent<CellObject>();
}
void CellObjectWorkAnimations::OnEnable() {
    BaseObject::OnEnable();
    Listen(SLGModule->SLGEventCenter, SLGEventName::ProduceStateDatasChanged,
        {this, [this](Ref<ProduceSequenceDataChangedData> data) {
        if (data->buildingUId == cellObject->buildingUId) ShowWork();
    }});
    Listen(PlayModule->PlayEventCenter, PlayEventName::OnSetStoryMode, {this, &CellObjectWorkAnimations::ShowWork});
}
void CellObjectWorkAnimations::OnStart() {
    BaseObject::OnStart();
    // Sets the first animation, as the events report only later changes.
    ShowWork();
}
void CellObjectWorkAnimations::ShowWork() {
    const string& name = cellObject->HasWorking() ? workAnimName : idleAnimName;
    for (auto& skeleton : workSkeletons) skeleton->AnimationName(name);
}
