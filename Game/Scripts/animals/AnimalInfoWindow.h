#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AnimData;
struct Favorability;
struct FriendFigure;
struct Image;
struct LocalizationLabel;
struct OrderInfo;
struct RedPointItem;
struct StarInfo;
struct UIRarityColorItem;

/// Which friend to show. onlyInfo: no more than who he is.
struct AnimalInfoWindowParam : Object, IUIParam {
    string unitId;
    bool onlyInfo = false;
};

/// What stands above a page: what he is good at, or how much he likes the player.
ENUM(AnimalInfoTag, Attribute, Favor);

struct AnimalInfoTagSelectData : SelectItemData {};
struct AnimalInfoTagSelectItemUI : PlaySelectItemUIAT<AnimalInfoTagSelectData> {
    AnimalInfoTag tagType = AnimalInfoTag::Attribute;
};
struct AnimalInfoTagSelectUI : GameSelectUIAT<AnimalInfoTagSelectItemUI, AnimalInfoTagSelectData>, ModuleControl {
    void OnClickActHandle(Ref<SelectItemUI> item) override;
};

/// A page of the window. Its friend is always the one that the window shows.
struct AnimalInfoWindowSelectItemUI : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void UpdateUiInfo() {}
    virtual bool IsLock() const { return false; }    // something is on its way that a change of pages would cut off
    Ref<AnimData> AnimalData() const;
};

/// A friend: his picture, how he is, and the pages below his tabs. Page k belongs to tab k.
struct AnimalInfoUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open(Ref<AnimalInfoWindowParam> shown);
    void ChangeAnimal(bool isNeedUpdateUI);
    void SetSelectAnimData();
    void ChangeSelectAnimal(int offset);
    void ClickRightBtn() { Step(1); }
    void ClickLeftBtn() { Step(-1); }
    void OnSelectTag(int index);
    void UpdateShowInfo();
    void UpdateAnimalSpine(const string& npcUnit);
    void CheckStarLevel();    // the head, again
    void UpdateColor(const string& unitId);
    bool IsLock() const;

    Ref<AnimalInfoWindowParam> param;
    Ref<LocalizationLabel> animalName, comprehensiveAbility, tagTypeName, specialtyBuildingLabel;
    Ref<::StarInfo> starInfo;
    Ref<AnimalInfoTagSelectUI> detailsTag;
    Ref<FriendFigure> animal;
    Ref<::OrderInfo> orderInfo;
    Ref<Entity> rightBtn, leftBtn, favorabilityInfo, attributeInfo, infoHideObj;
    List<Ref<UIRarityColorItem>> uiRarityColorItems;
    List<Ref<AnimalInfoWindowSelectItemUI>> subViews;
    List<Ref<RedPointItem>> starRedPoints;
    Ref<::Favorability> favorability;
    Ref<Image> tagType, tagTypeBg, buildingBg, specialtyBuildingIcon;
    string animalNameId;     // whom the head shows
    int selectIndex = -1;    // his place among those who live here
    Ref<AnimData> selectAnimData;
private:
    void Step(int offset);
};

/// A friend and all that one can do for him.
struct AnimalInfoWindow : WindowOf<AnimalInfoWindow, AnimalInfoUI, AnimalInfoWindowParam> {
    AnimalInfoWindow() { autoHideOtherWindow = true; }
    using WindowOf::Show;
    void Show(const Ref<AnimalInfoWindowParam>& param, bool hidesOthers);
    static void ShowAnimal(const string& unitId);
    void OnClosed() override;
    bool CanBackScreen() const override { return WindowOf::CanBackScreen() && !IsLock(); }
    bool UnUseCloseTween() const override { return true; }
    bool NeedsParam() const override { return true; }
    bool IsLock() const { return Control()->IsLock(); }
    void UpdateFavorabilityInfo();
    void CheckStarLevel() { Control()->CheckStarLevel(); }

    /// Whom the arrows lead to, in the order in which the friends' book was last seen.
    static const List<Ref<AnimData>>& UnlockAnim();
    static void UnlockAnim(const List<Ref<AnimData>>& animals);
};
