/*
 * Declares the panel that tells about one gacha banner. GachaUI hands GachaPoolInfoUIControl a
 * param that holds just a banner id. The control refers to a GachaPoolInfoView, which takes the
 * banner row itself and has one view for a friend and one for a building, each shown by its own
 * id. GachaUI closes the control when its own panel closes.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"

struct BannerVO;
struct Image;
struct LocalizationLabel;
struct PeriodicRefreshUI;
struct RawImage;
struct VokPlayTween;

/// A motion that only this friend has.
struct GachaPoolInfoAnimPreviewSelectData : SelectItemData {
    string animName;
};
struct GachaPoolInfoAnimPreviewSelectItemUI : SelectItemUI {
    void OnLoadData() override;
    Ref<Image> bg;
};
struct GachaPoolInfoAnimPreviewSelectUI
    : GameSelectUIAT<GachaPoolInfoAnimPreviewSelectItemUI, GachaPoolInfoAnimPreviewSelectData> {};

/// The friend who is easier to win: what he is good at, and his motions.
struct GachaPoolAnimalView : BaseObject, ModuleControl {
    void Show(const string& animalId);
    void OnClickDetail();
    Ref<Image> rarityIcon, talentBg, propertyIcon;
    Ref<LocalizationLabel> animalNameLabel, talentNameLabel, talentDescLabel;
    Ref<GachaPoolInfoAnimPreviewSelectUI> animPreviewSelectUI;
    string unitId;
private:
    // Takes the list entry and not a name; the name of the motion is in the entry's data, as
    // animName.
    void PlayMotion(Ref<GachaPoolInfoAnimPreviewSelectItemUI> item);
};
struct GachaPoolBuildingView : BaseObject, ModuleControl {
    void Show(const string& buildingId);
    Ref<Image> rarityIcon, buildingSprite;
    Ref<LocalizationLabel> buildingNameLabel, descLabel;
    bool showIconInsteadOfPreview = false;
};

struct GachaPoolInfoView : BaseObject, ModuleControl {
    void Show(const BannerVO& banner);
    Ref<GachaPoolAnimalView> animalView;
    Ref<GachaPoolBuildingView> buildingView;
    Ref<LocalizationLabel> bannerName, bannerUpName, limitedDuration;
    Ref<RawImage> rt;    // what the stage's camera sees
};

// GachaUI makes a new one for each banner it shows here.
struct GachaPoolInfoUIParam : Object, IUIParam {
    string bannerId;
};
/// All about the selected banner.
struct GachaPoolInfoUIControl : BaseObject, ModuleControl {
    void Show(Ref<GachaPoolInfoUIParam> shown);
    void Close();
    void OnClickCG();

    Ref<GachaPoolInfoUIParam> param;
    Ref<Image> infoBg, tipBg, backBg;
    Ref<Entity> cgBtn;
    // The leading colons are needed because the field has the name of its type and would hide it
    // inside this struct.
    Ref<::PeriodicRefreshUI> PeriodicRefreshUI;
    Ref<GachaPoolInfoView> infoView;
    Color limitedTipColor, permanentTipColor, limitedBackBgColor, permanentBackBgColor;
    Ref<LocalizationLabel> tipLabel;
    Ref<VokPlayTween> vokPlayTween;
private:
    void EnterPreview();
};
