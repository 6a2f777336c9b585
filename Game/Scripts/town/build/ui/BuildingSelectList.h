#pragma once
#include "config/town/BuildingObjectCfg.h"
#include "town/build/ui/BuildingObjectSelectItemUI.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/Controls.h"
#include "ui/lists/GameSelectUIAT.h"

struct AdvancedDropdown;
struct VokPlayTween;

ENUM(SelectBuildingSortingType, Default, Count, Price, Area);

/// A kind of buildings in the menu.
struct BuildingTagSelectData : SelectItemData {
    static Ref<BuildingTagSelectData> Of(BuildingType type, const string& parentTag, const string& buildingTag);
    string buildingType, parentTag, buildingTag;
};
struct BuildingTagSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void OnChangeSelectState(bool isSelected) override;
    Ref<Entity> chosen;
    Ref<LocalizationLabel> subTagName;
    Ref<Image> tagIcon;
    Ref<Entity> canToSubTip;    // there are smaller kinds inside
    Ref<Entity> newTip;         // and something not looked at yet
};
struct BuildingTagSelectUI : GameSelectUIAT<BuildingTagSelectItemUI, BuildingTagSelectData> {};
struct BuildingObjectSelectUI : GameSelectUIAT<BuildingObjectSelectItemUI, BuildingObjectSelectData> {
    Ref<ScrollView> ScrollRect() const { return selectButtonUiContainer.parent->FindComponentAbove<ScrollView>(true); }
};

/// The menu of building mode, a strip at the lower edge: kinds above, their buildings below.
struct BuildingSelectList : BasePickHideUI, ModuleControl {
    static Ref<BuildingSelectList> Instance();    // none while no town is on the screen
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void OnClose() override;
    bool IsNeedDelayDestroy() const override { return false; }

    void ChangShowList(::BuildingType type);
    void ShowSceneObjectSelectList() { ChangeType(::BuildingType::SceneObject); }
    void ShowGroundObjectSelectList() { ChangeType(::BuildingType::GroundObject); }
    void UpdateTagList();
    void UpdateShowList(bool order);
    void SetSelectIndexByTagId(const string& tag);
    bool IsSubTag(const string& tag) const;    // one that stands inside another
    void OnJumpToBuildingUIByTag(string tag);
    void OnJumpToBuildingUI(string buildingId);

    void OnChangedValue();    // another order; the same again turns it round
    void OnExpandButtonClick();
    void ClickResetGround();
    void ClickBlueprint();
    void OnClickExitSubTag();
    void CloseView();
    void ExitBuildingMode();

    bool IsExpanded() const;
    void IsExpanded(bool value);

    Ref<BuildingTagSelectUI> buildingTagSelectUI;
    Ref<BuildingObjectSelectUI> buildingObjectSelectUI;
    ::BuildingType buildingType = ::BuildingType::SceneObject;
    string buildingTag;
    bool sortingOrder = true;
    SelectBuildingSortingType sortingType = SelectBuildingSortingType::Default;
    Dictionary<SelectBuildingSortingType, bool> sortOrder;
    Ref<AdvancedDropdown> dropdown;
    Ref<Entity> resetGroundBtn, subTagExitBtn, expandIcon, collapseIcon;
    Ref<Image> upperTagIcon;
    Ref<VokPlayTween> tagNameTween, sceneObjBuildTween, groundObjBuildTween;
    Ref<LocalizationLabel> tagNameLabel;
    Ref<RectTransform> targetRectTransform;    // as high as what it shows
    List<Ref<Entity>> hideUIsInMultipleMode;

private:
    using Rows = List<Ref<BuildingObjectSceneInfoVO>>;
    void ChangeType(::BuildingType type);
    void ShowTypeButtons();
    void ShowUpperTags(const string& tag);
    void ShowSubTags(const string& parentTag, const string& tag);
    void OnChangedTagIndex(Ref<BuildingTagSelectItemUI> item);
    void SetTagName();
    void Sort(Rows& rows) const;    // BuildingSelectList.Order.cpp
    void PointAt(const string& buildingId);
    void UpdateLayoutMode();
    void OnMultipleSelectModeStateChanged();
    void MarkSeenAsViewed();

    List<Ref<BuildingTagSelectData>> buildingTagSelectDatasCache;      // the upper row
    Dictionary<string, List<Ref<BuildingTagSelectData>>> subTagMap;    // what is inside each of them
    Dictionary<::BuildingType, string> buildingTypeTagMap;             // where the player left each
    List<Ref<BuildingObjectSelectData>> shownBuildings;
    List<string> firstSeenBuildingsCache;    // shown while still new
    bool isShowingUpperTags = false;         // going back is no choice yet
    bool isHeard = false;                    // it has sounded as it opened, so it does as it closes
    bool hasMadeRoom = false;                // for a thing in the hand
};
