#pragma once
#include "animals/AnimalAttributeUI.h"
#include "ui/lists/PlaySelectItemUI.h"

struct UIRarityColorItem;

/// A seat for a friend who helps: taken, free, or to be opened.
struct FishingEquipmentAnimalViewSelectData : SelectItemData {
    string slotId;
};
struct FishingEquipmentAnimalViewSelectItemUI : PlaySelectItemUIAT<FishingEquipmentAnimalViewSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void OnClickEmptyPanel();
    void OnClickUnlock();

    Ref<UIRarityColorItem> bg;
    Ref<AnimalCultivateAttributeUI> powerUI, skillUI, shipUI, vitUI;
    Ref<Entity> infoPanel, emptyPanel, lockPanel;
    Ref<LocalizationLabel> lockTipLabel_Level, lockTipLabel_Item, lockTipLabel_ItemCount;
    bool isCanUnlock = false;
    string unitId;
};
struct FishingEquipmentAnimalViewSelectUI
    : GameSelectUIAT<FishingEquipmentAnimalViewSelectItemUI, FishingEquipmentAnimalViewSelectData> {};

/// The page of friends, and what they bring together.
struct FishingEquipmentView_Animal : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<LocalizationLabel> groupNumberLabel, throwDistanceLabel, strengthLabel, takeUpSpeedLabel;
    Ref<FishingEquipmentAnimalViewSelectUI> selectUI;
private:
    void ShowAll();
    void ShowSums();
};

/// What a friend is good for at sea, where a team is chosen.
struct AnimalFishingAttributeGroupUI : BaseObject, ModuleControl {
    static Ref<AnimalAttributeData> HelpOf(
        const string& unitId, AnimalAttributeType type);    // now, and the most that he can ever give
    void UpdateAnimalAttribute(const Ref<AnimData>& animal);
    AnimalAttributeUIContainer animalAttributeUIContainer;
    List<AnimalAttributeType> needShowTypes;
};
