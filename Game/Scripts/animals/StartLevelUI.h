#pragma once
#include "animals/AnimalInfoWindow.h"

struct BaseUnlockBtn;
struct TalentDescPanel;

/// Something that a star costs: owned and needed.
struct ConsumeItem : BaseObject, ModuleControl {
    void SetInfo(const Ref<Sprite>& icon, const string& itemId, int needCount);
    void Hide();
    void ClickItem();    // where it comes from
    Ref<Image> itemIcon, process;
    Ref<LocalizationLabel> text;
    bool isEnoughItem = false, isActive = false;
    string ItemId;
};

/// A number now, and after the next star.
struct LevelUpAttributePoints : BaseObject {
    void SetValueData(const string& ownerText, const string& newText);
    Ref<LocalizationLabel> originalValue, newValue;
};
/// What the next star would make of him.
struct StartLevel : AnimalInfoWindowSelectItemUI {
    void UpdateUiInfo() override;
    Ref<LevelUpAttributePoints> ThreeValueLevelUpDesc, powerLevelUpDesc, speedLevelUpDesc, skillLevelUpDesc,
        productivityLevelUpDesc;
};

struct StarClickSelectData : SelectItemData {
    Ref<AnimData> animalData;
    int starIndex = 0;    // 0: what he could do from the start
};
struct StarClickSelectItemUI : PlaySelectItemUIAT<StarClickSelectData> {
    void OnLoadData() override;
    Ref<Image> starImage;
    Color activeColor, unActiveColor;
    Ref<Entity> canUpgrade;    // the next one
};
struct StarClickSelectUI : GameSelectUIAT<StarClickSelectItemUI, StarClickSelectData> {};

/// The page of his stars: what each brings, and how the next one is lit.
struct StartLevelUI : AnimalInfoWindowSelectItemUI {
    void OnEnable() override;
    void UpdateUiInfo() override;
    void InitPanel() { ShowPanel(false); }
    void OnClickOpen();
    void OnClickClose();
    void ClickConfirmStartLevelUpBtn();
    void OnStarClickSelectDataChanged(int index);

    Ref<StarClickSelectUI> starClickSelectUI;
    Ref<LocalizationLabel> titleLabel, descLabel2, nextStarLabel;
    Ref<Entity> startLevelUpBtn, maxStarLevelPrompt, summaryPanel, upgradePanel;
    List<Ref<ConsumeItem>> consumeItem;
    Ref<::TalentDescPanel> talentDescPanel;
    Ref<StartLevel> comparison;
    Ref<BaseUnlockBtn> starUpBtnMask;
private:
    void ShowPanel(bool isUpgrading);
    void ShowNextStar();
    bool IsMax() const;
    bool IsUnlocked() const;
    void UpdateConsumeItems();
};
