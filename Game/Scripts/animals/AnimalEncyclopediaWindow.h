#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct AdvancedDropdown;
struct AnimData;
struct ChosenLook;
struct Group;
struct Image;
struct LocalizationLabel;
struct RedPointItem;
struct StarInfo;
enum class AnimalAttributeType : int;

/// What the other ways to sort are called, in the order of the list.
ENUM(AnimalEncycloPediaSortingType, Comprehensive, Rarity, Level, StarLevel, Ingredients, Processing, Production);

/// A friend on his card: what he is called, and the number that the cards are ordered by.
struct AnimalItemData : SelectItemData, ModuleControl {
    void Init(const string& unitId, const string& name, int starLevel, int mostStars);
    void UpdateShowAnimalAttributesValue(const Ref<AnimData>& animal, AnimalAttributeType type);
    Ref<Sprite> GetIcon() const;
    Ref<AnimData> GetAnimData() const;
    string npcUnit, animalName, showAnimalAttributesValue;
    int currentStarLevel = 0, maxStarLevel = 0;
};
struct AnimalItem : PlaySelectItemUIAT<AnimalItemData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<StarInfo> starInfo;
    Ref<Image> animalAvatar, tagTypeIconUI, bgImg;
    Ref<Group> avatarGroup;    // pale as long as he has not come
    Ref<LocalizationLabel> animalAttributesValue, animalName;
    Ref<Entity> notUnlockIcon;
    Ref<RedPointItem> redPointItem;
private:
    string HowHeComes() const;
};
struct AnimItemSelectUI : ScrollSelectUIAT<AnimalItem, AnimalItemData> {};

/// One of the numbers to order by.
struct AnimalAttributeSortBtn : BaseObject {
    AnimalAttributeType attributesType{};
    Ref<ChosenLook> look;
};

/// The book of friends: first those who live here, the best in front, then all who are still to come.
struct AnimalEncyclopediaUI : BaseObject, ModuleControl {
    void Open();
    void OnAwake() override;
    void OnEnable() override;
    void ClickAttribute(string attribute);    // once more: the other way round
    void ClickSort();
    void UpdateSorting(AnimalAttributeType type, bool largestFirst);
    void UpdateAnimalItemInfo();

    Ref<AnimItemSelectUI> animItemSelectUI;
    Ref<AnimalAttributeSortBtn> comprehensive, power, speed, skill;
    Ref<AdvancedDropdown> dropdown;
    Ref<Entity> sortIcon;    // points down while the largest stand first
private:
    void OnDropdown();
    void Refresh(string) { UpdateAnimalItemInfo(); }
    AnimalAttributeType currentShowSortAccording{};
    bool unRise = true;
};

struct AnimalEncyclopediaWindow : WindowOf<AnimalEncyclopediaWindow, AnimalEncyclopediaUI> {
    void SetHideShow(bool hidesOthers);    // opens it with or without the windows behind it
    bool AutoHideOtherWindow() const override { return hidesOthers; }
private:
    bool hidesOthers = true;
};
