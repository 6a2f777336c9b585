#pragma once
#include "fishing/windows/FishingStorageWindow.h"

struct FishValueData;
struct ParticleSystem;

struct FishingPoolUIParam : Object, IUIParam {
    bool hidePanel = false;    // he comes from the town, not from the sea
};

/// A fish on show, and what it earns each second. A tap asks what shall become of it.
struct FishingPoolExhibitSelectData : SelectItemData {
    string fishId;
    int count = 1;
};
struct FishingPoolExhibitSelectItemUI : PlaySelectItemUIAT<FishingPoolExhibitSelectData> {
    void OnLoadData() override;
    void OnClick() override;
    Ref<LocalizationLabel> medalRateLabel;
};
struct FishingPoolExhibitSelectUI : GameSelectUIAT<FishingPoolExhibitSelectItemUI, FishingPoolExhibitSelectData> {};

/// The same by kind: the best ones first.
struct FishingPoolCreateMedalSelectData : SelectItemData {
    string fishId;
};
struct FishingPoolCreateMedalSelectItemUI : PlaySelectItemUIAT<FishingPoolCreateMedalSelectData> {
    void OnLoadData() override;
};
struct FishingPoolCreateMedalSelectUI : GameSelectUIAT<FishingPoolCreateMedalSelectItemUI, FishingPoolCreateMedalSelectData> {};

/// The guests: how long they stay, and what they have left.
struct FishingPoolLureTipUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void SetPanel(bool isShown);
    void OnClickShowPanel() { SetPanel(!isShowPanel); }
    void OnClickWindow();
    void OnClickCollect();

    Ref<LocalizationLabel> lureRatioLabel, lureCountLabel, remainTimeLabel, accumulatedMedalLabel;
    Ref<Image> lureBarImg;
    Ref<ParticleSystem> getMedalParticle;
    Ref<VokPlayTween> panelTween;
    Ref<FishingPoolCreateMedalSelectUI> fishingPoolCreateMedalSelectUI;
    Ref<Entity> collect;    // its button, while there is something
    bool isShowPanel = false;
private:
    void UpdateInfo();
    void UpdateFishMedalList();
};

/// In front of the tank: who is on show, and all ways from here.
struct FishingPoolUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<FishingPoolUIParam> param);
    void OnClickBack();
    void OnClickBackToFishingScene();
    void OnClickStorage();
    void OnClickPutAllBackToStorage();
    void OnClickFold();

    Ref<FishingPoolExhibitSelectUI> fishingPoolExhibitSelectUI;
    Ref<FishingPoolLureTipUI> fishingPoolLureTipUI;
    Ref<LocalizationLabel> poolFishCountLabel;
    Ref<VokPlayTween> foldTween;
    Ref<Entity> addBtn, fishingBtnInBuilding, nobody;
    bool isFold = false, hidePanel = false;
private:
    void UpdateData();
    void Leave(const string& curtain, void (::FishingModule::*way)());
    bool isLeaving = false;
};
struct FishingPoolWindow : WindowOf<FishingPoolWindow, FishingPoolUIControl, FishingPoolUIParam>, ModuleControl {
    bool CanBackScreen() const override { return false; }
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    void OnShowing(Ref<IUIParam> param) override;
};

/// One of them: back into the basket, or sold.
struct FishingPoolSellUIControl : BaseObject, ModuleControl {
    void Open(Ref<FishingCountSelectParam> asked);
    void OnSliderValueChanged(float value);
    void OnClickMoveFishToStorage();
    void OnClickSell();

    Ref<Image> icon;
    Ref<LocalizationLabel> nameLabel, countLabel, maxCountLabel, medalLabel, aquariumMedalLabel;
    Ref<Slider> slider;
    Ref<Entity> howMany;
    Ref<ItemIconBuildUIContainer> starUI;
private:
    Ref<FishValueData> Answer();    // none for a second tap
    Ref<FishingCountSelectParam> param;
};
struct FishingPoolSellWindow : WindowOf<FishingPoolSellWindow, FishingPoolSellUIControl, FishingCountSelectParam> {
    bool NeedsParam() const override { return true; }
    bool IsUseBlur() const override { return false; }
};
