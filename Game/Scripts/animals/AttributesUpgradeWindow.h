#pragma once
#include "animals/AnimalModule.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AnimalCultivateAttributeUI;
struct FriendFigure;
struct Image;
struct LocalizationLabel;
struct StarInfo;

struct AttributesUpMateriaItemData : SelectItemData {
    Ref<AttributesUpMateria> attributesUpMateria;
    int chosen = 0;
};
/// A kind of fruit: a tap adds one, the minus takes one back.
struct AttributesUpMateriaItem : PlaySelectItemUIAT<AttributesUpMateriaItemData> {
    void OnLoadData() override;
    void ClickLess();
    Ref<Image> icon;
    Ref<LocalizationLabel> countLabel, chosenLabel;
    Ref<Entity> selectIcon;
    Action<Ref<AttributesUpMateria>> onLess;
};
struct AttributesUpMateriaItemSelectUI : GameSelectUIAT<AttributesUpMateriaItem, AttributesUpMateriaItemData> {};

/// What a friend has of one attribute, and the fruit for it.
struct AttributesUpInfo : BaseObject {
    AnimalAttributeType attributesType{};
    Ref<AnimalCultivateAttributeUI> value;
    Ref<AttributesUpMateriaItemSelectUI> attributesUpMateriaItemSelectUI;
};

struct AttributesUpgradeUI : BaseObject, ModuleControl {
    void Open();
    void ConfirmUpgrade();
    Ref<FriendFigure> animalSpine;
    Ref<LocalizationLabel> animalName, upgradeNeedMoney;
    Ref<StarInfo> starInfo;
    Ref<Entity> consumptionInfo;
    List<Ref<AttributesUpInfo>> attributesUpInfos;
private:
    void OnPick(Ref<AttributesUpMateriaItem> item);
    void TakeBack(Ref<AttributesUpMateria> materia);
    void Refresh();
    int AddedTo(AnimalAttributeType type) const;
    bool CheckIsCanAddUpgradeMateria(AnimalAttributeType type) const;
    List<Ref<ItemCount>> Costs() const;
    Ref<AnimData> SelectAnimal;
    Dictionary<string, int> chosen;    // so many of each fruit
};
/// The friend who is being looked at eats fruit, and is stronger, faster or more skilful for good.
struct AttributesUpgradeWindow : WindowOf<AttributesUpgradeWindow, AttributesUpgradeUI> {};
