/*
 * Lays out the gear window: a row of tabs, a set of pages, and the rod page that the control runs
 * itself. A caller goes through ShowRod, ShowShip, ShowProp or ShowAnimal, which differ only in
 * the FishingEquipmentType they hand to OnShow. Tabs and pages both carry such a type, so the two
 * can be paired by value and not by their place in a list. On the rod page, rod and line have twin
 * sets of labels, level marks and buttons.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct FishingShopItemVO;
struct FishingSlotItemSelectUI;
struct Image;
struct LocalizationLabel;

ENUM(FishingEquipmentType, None, Rod, Ship, Prop, Animal);

struct FishingEquipmentParam : Object, IUIParam {
    FishingEquipmentType equiementType = FishingEquipmentType::None;
};

/// A page of the gear, and the tab that leads to it.
struct FishingEquipmentTagSelectItemUI : PlaySelectItemUI {
    FishingEquipmentType equipmentType = FishingEquipmentType::None;
};
struct FishingEquipmentTagSelectUI : GameSelectUIAT<FishingEquipmentTagSelectItemUI, SelectItemData> {};
struct FishingEquipmentViewSelectItemUI : PlaySelectItemUI {
    FishingEquipmentType equipmentType = FishingEquipmentType::None;
};
struct FishingEquipmentViewSelectUI : GameSelectUIAT<FishingEquipmentViewSelectItemUI, SelectItemData> {
    void OnChangeIndex(Ref<FishingEquipmentViewSelectItemUI> page) override;
};

/// A level that has been reached, or not yet.
struct FishingEquipLevelUpTipSelectData : SelectItemData {
    bool isUpgraded = false;
};
struct FishingEquipLevelUpTipSelectItemUI : PlaySelectItemUIAT<FishingEquipLevelUpTipSelectData> {
    void OnLoadData() override;
    Color upgradedColor, unUpgradedColor;
};
struct FishingEquipLevelUpTipSelectUI : GameSelectUIAT<FishingEquipLevelUpTipSelectItemUI, FishingEquipLevelUpTipSelectData> {
    // Marks the levels reached so far: after the third upgrade of the line, three of its marks
    // have isUpgraded set.
    void ShowLevel(int level, int highest);
};

/// All that one fishes with: rod and line, boats, gadgets, friends. The first page is its own, the others have theirs.
struct FishingEquipmentUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<FishingEquipmentParam> opened);
    void ShowInfo();
    void LoadLevelUpPanel();
    Routine CheckTutorial();
    void SelectTutorialSlot();    // for lessons: the first place of the rod
    void OnClickRodIcon();
    void OnClickAddTempItem();
    void OnClickRodLine();
    void OnClickAddRodLevel();
    void OnClickAddLineLevel();

    Ref<FishingEquipmentTagSelectUI> tagSelectUI;
    Ref<FishingEquipmentViewSelectUI> viewSelectUI;
    Ref<FishingSlotItemSelectUI> fishingTempItemSelectUI;
    Ref<Image> fishingRodIcon, fishingLineIcon, rodLevelUpIcon, lineLevelUpIcon;
    Ref<LocalizationLabel> rodName, lineName, rodLevelUpValueLabel, rodLevelUpCurrencyLabel, lineLevelUpValueLabel,
        lineLevelUpCurrencyLabel;
    Ref<FishingEquipLevelUpTipSelectUI> rodLevelUpSelectUI, lineLevelUpSelectUI;
    // For the line, canLineLevelUpGo shows while another level can be bought, and lineFullLevelGo
    // once the fifth has been reached.
    Ref<Entity> canRodLevelUpGo, rodFullLevelGo, canLineLevelUpGo, lineFullLevelGo;
    Ref<FishingShopItemVO> rodShopVO, lineShopVO;
private:
    // Only declared here, so its fields can change without touching those who include this header.
    struct LevelPanel;
    void OnChangedIndex(Ref<FishingEquipmentTagSelectItemUI> tab);
    void LoadLevelUpRodPanel();
    void LoadLevelUpLinePanel();
    void Load(const LevelPanel& panel);
};
struct FishingEquipmentWindow : WindowOf<FishingEquipmentWindow, FishingEquipmentUIControl, FishingEquipmentParam>,
                                ModuleControl {
    bool NeedsParam() const override { return true; }
    // Picks the page only when the window opens. If it is already open, the page in view stays,
    // even when another type is asked for.
    void OnShow(FishingEquipmentType type);
    void ShowRod() { OnShow(FishingEquipmentType::Rod); }
    void ShowShip() { OnShow(FishingEquipmentType::Ship); }
    void ShowProp() { OnShow(FishingEquipmentType::Prop); }
    void ShowAnimal() { OnShow(FishingEquipmentType::Animal); }
    void OnClosed() override;
};
