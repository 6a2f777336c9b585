/*
 * Fills the fountain's panel for one banner: its texts and colours, the details of its first
 * featured reward, and a live picture of that reward. Show clears the stage, writes everything
 * that needs no scene and leaves the picture to EnterPreview one frame later. EnterPreview links
 * the stage's camera to the panel through a shared render texture. OnClickCG cuts that link again
 * to show the same banner over the whole screen. Both paths share the stage in
 * GachaModule->cgScene, which may be null.
 */
#include "items/fountain/GachaPoolInfo.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "animals/gifts/SelectUnitInfoUI.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/items/BannerCfg.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Camera.h"
#include "graphics/Sprite.h"
#include "items/GachaModule.h"
#include "items/fountain/GachaCGScene.h"
#include "localization/LocalizationManager.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/CameraModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/PeriodicRefreshUI.h"

DESCRIBE(GachaPoolInfoAnimPreviewSelectItemUI, SelectItemUI, bg);
DESCRIBE(GachaPoolInfoAnimPreviewSelectUI, BaseGameSelectUIAT);
DESCRIBE(GachaPoolAnimalView, BaseObject, rarityIcon, (talentBg), propertyIcon, animalNameLabel, talentNameLabel, talentDescLabel,
    animPreviewSelectUI, OnClickDetail);
DESCRIBE(GachaPoolBuildingView, BaseObject, rarityIcon, (buildingSprite), buildingNameLabel, descLabel, showIconInsteadOfPreview);
DESCRIBE(GachaPoolInfoView, BaseObject, animalView, buildingView, bannerName, bannerUpName, limitedDuration, rt);
// The two fields in parentheses are tested for null before use, so the panel works without them.
DESCRIBE(GachaPoolInfoUIControl, BaseObject, infoBg, (tipBg), (backBg), cgBtn, PeriodicRefreshUI, infoView, limitedTipColor,
    permanentTipColor, limitedBackBgColor, permanentBackBgColor, tipLabel, vokPlayTween, OnClickCG);

// ---- who or what it is

void GachaPoolInfoAnimPreviewSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    const auto looks = PlayUnitAnimationSO::Instance();
    const string& motion = GetIData<GachaPoolInfoAnimPreviewSelectData>()->animName;
    imageUI->sprite = looks->GetIcon(motion);
    bg->color = looks->GetBgColor(motion);
}
void GachaPoolAnimalView::Show(const string& animalId) {
    // Kept for OnClickDetail, which opens the friend shown last.
    unitId = animalId;
    const auto info = AnimalInfoCfg::Instance()->GetData(animalId);
    rarityIcon->sprite = GachaModule->GetRarityDetailIcon(AnimalModule->GetSceneUnitRarity(animalId));
    if (talentBg) talentBg->color = BuildingObject_TagCfg::Instance()->GetTagColor(info->BuildingTag);
    propertyIcon->sprite = info->GetTalentIcon();
    animalNameLabel->ChangeText(SceneUnitCfg::Instance()->GetData(animalId)->SceneUnitName);
    // The talent is asked for at index 0. A friend without one gets empty texts, so nothing
    // remains from the friend shown before.
    const auto talent = AnimalModule->GetAnimalTalentData(animalId, 0);
    talentNameLabel->ChangeText(talent ? talent->TalentName : string());
    talentDescLabel->ChangeText(talent ? talent->TalentDesc : string());
    animPreviewSelectUI->OpenEach(
        AnimalModule->GetSpecialAnims(animalId), [](auto& name, auto& entry) { entry->animName = name; });
    // Moving through the list and picking an entry both play the motion. The view is held weakly,
    // so the list does not keep it alive.
    animPreviewSelectUI->OnChangedIndex = animPreviewSelectUI->OnSelect = {Weak(this), &GachaPoolAnimalView::PlayMotion};
}
void GachaPoolAnimalView::PlayMotion(Ref<GachaPoolInfoAnimPreviewSelectItemUI> item) {
    // The list may report that no entry is chosen, and then the friend on the stage keeps his
    // motion.
    if (item) GachaModule->SetCGSceneUnitAnim(item->GetIData<GachaPoolInfoAnimPreviewSelectData>()->animName);
}

void GachaPoolAnimalView::OnClickDetail() { AnimalInfoWindow::ShowAnimal(unitId); }

void GachaPoolBuildingView::Show(const string& buildingId) {
    const auto row = BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
    if (buildingSprite) {
        // The sprite stands in for the live picture. GachaPoolInfoView switches rt by the same
        // flag, so a building shows one or the other.
        buildingSprite->entity->SetActive(showIconInsteadOfPreview);
        buildingSprite->sprite = row->GetIcon();
    }
    // A building that is not found among the rewards leaves the rarity icon as it was.
    if (auto reward = BannerRewardsCfg::Instance()->GetRewardVOByParam(buildingId)) rarityIcon->sprite = reward->GetRarityIcon();
    buildingNameLabel->ChangeText(row->BuildingName);
    descLabel->ChangeText(row->Desc);
}

void GachaPoolInfoView::Show(const BannerVO& banner) {
    const bool isAnimal = banner.BannerType == BannerType::Character;
    // Both lists may be empty, so the name is checked before it is used, and the ids are checked
    // further down before a view is filled.
    const auto ids = banner.GetCurrentUpIds(), names = banner.GetCurrentUpNames();
    bannerName->ChangeText(banner.Name);
    bannerUpName->ChangeText(names.IsEmpty() ? string() : Format(Localized("{0}获取概率提升"), names[0]));
    limitedDuration->entity->SetActive(banner.IsLimited);
    if (banner.IsLimited) {
        // The dates come from the season shared by limited banners of this type, not from the
        // banner's own PeriodId, which feeds the countdown in GachaPoolInfoUIControl.
        const auto season = PeriodicRefreshInfoCfg::Instance()->GetData(
            isAnimal ? PeriodicID::GachaLimitedCharacter : PeriodicID::GachaLimitedBuilding);
        limitedDuration->ChangeText(
            Format(Localized("限时许愿池：{0}—{1}"), season->StartDate->ToDateTime().ToText(Localized("yyyy年MM月dd日HH:mm")),
                season->OverDate->ToDateTime().ToText(Localized("MM月dd日HH:mm"))));
    } else limitedDuration->ChangeText("");
    animalView->entity->SetActive(isAnimal);
    buildingView->entity->SetActive(!isAnimal);
    // Friends are shown live in all cases, buildings only if their view does not ask for the icon
    // instead.
    rt->entity->SetActive(isAnimal || !buildingView->showIconInsteadOfPreview);
    // The banner's texts and the choice of view are already done at this point. Without a featured
    // reward the chosen view keeps its earlier content.
    if (ids.IsEmpty()) return;
    isAnimal ? animalView->Show(ids[0]) : buildingView->Show(ids[0]);
}

// ---- the banner

void GachaPoolInfoUIControl::Show(Ref<GachaPoolInfoUIParam> shown) {
    // The last banner's reward leaves the stage first, because the new one is created only in the
    // next frame and both would otherwise stand there together.
    if (GachaModule->cgScene) GachaModule->cgScene->DestroyRewards();
    // Set before the delayed call is planned, since EnterPreview reads the banner from it. If Show
    // runs twice within a frame, the later banner counts.
    param = shown;
    const auto banner = BannerCfg::Instance()->GetData(param->bannerId);
    vokPlayTween->PlayForward(true);
    infoBg->sprite = banner->GetBannerInfoBg();
    cgBtn->SetActive(banner->HasCG);
    PeriodicRefreshUI->entity->SetActive(banner->IsLimited);
    if (banner->IsLimited) PeriodicRefreshUI->UpdateId(banner->PeriodId);
    tipLabel->ChangeText(banner->IsLimited ? Localized("限时") : Localized("常驻"));
    if (tipBg) tipBg->color = banner->IsLimited ? limitedTipColor : permanentTipColor;
    if (backBg) backBg->color = banner->IsLimited ? limitedBackBgColor : permanentBackBgColor;
    infoView->Show(*banner);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), &GachaPoolInfoUIControl::EnterPreview});
}
void GachaPoolInfoUIControl::EnterPreview() {
    // A frame has passed since Show, and the panel may have been hidden meanwhile. Then no reward
    // is put on the stage.
    if (!param || !entity->IsActiveInScene()) return;
    GachaModule->EnterCGView(BannerCfg::Instance()->GetData(param->bannerId), true);
    // Read only after EnterCGView, so that a stage which that call provides is found.
    auto stage = GachaModule->cgScene;
    if (!stage) return;
    static constexpr int PreviewSize = 512;
    // The camera draws into the very texture that the panel displays, 512 by 512. Both must be set
    // together, or the panel would show an old picture.
    infoView->rt->texture = stage->cam->target = CameraModule->ResizeRenderTexture(RTTag::GachaInfo, PreviewSize, PreviewSize);
}
void GachaPoolInfoUIControl::Close() {
    // Only the rewards are taken off. The stage itself stays for the next banner.
    if (GachaModule->cgScene) GachaModule->cgScene->DestroyRewards();
}
void GachaPoolInfoUIControl::OnClickCG() {
    // The camera is released from the panel's texture before the full view begins, since it would
    // otherwise go on drawing into the small picture and not onto the screen.
    if (auto stage = GachaModule->cgScene) stage->cam->target = nullptr;
    GachaModule->EnterCGView(BannerCfg::Instance()->GetData(param->bannerId), false);
}
