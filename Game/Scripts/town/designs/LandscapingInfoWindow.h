/*
 * Declares the window for a single design, with its two lists: the filter tags and the buildings
 * needed. A LandscapingInfoWindowParam says which design to show and in what role; the UI looks it
 * up and holds it for the button handlers. List entries are plain data that the item classes turn
 * into text and icons in OnLoadData.
 */
#pragma once
#include "town/designs/BlueprintWindow.h"

struct Dropdown;
struct LandscapingData;

ENUM(BuildingFilterType, All = 0, Missing = 1);

struct LandscapingInfoWindowParam : Object, IUIParam {
    // Must not be empty: Open logs an error and shows nothing new without it.
    string landscapingId;
    // Decides whether the design counts as the player's own, and with that which buttons appear.
    LandscapingViewType viewType = LandscapingViewType::MyLandscaping;
};

/// A kind of building that the design needs, against what the player has in stock.
struct LandscapingBuildingListData : SelectItemData {
    // Key into BuildingObjectSceneInfoCfg, which may have no entry for it.
    string buildingId;
    int requiredCount = 0;
};
struct LandscapingBuildingListItemUI : PlaySelectItemUIAT<LandscapingBuildingListData>, ModuleControl {
    void OnLoadData() override;
    Ref<Image> buildingIcon;
    Ref<LocalizationLabel> countLabel;
};
struct LandscapingBuildingListUI : ScrollSelectUIAT<LandscapingBuildingListItemUI, LandscapingBuildingListData> {};
struct LandscapingBuildingTagData : SelectItemData {
    BuildingFilterType filterType = BuildingFilterType::All;
};
struct LandscapingBuildingTagItemUI : PlaySelectItemUIAT<LandscapingBuildingTagData> {
    void OnLoadData() override;
};
struct LandscapingBuildingTagUI : GameSelectUIAT<LandscapingBuildingTagItemUI, LandscapingBuildingTagData> {};

/// One design: its picture, whose it is, what it needs, and what can be done with it.
struct LandscapingInfoUI : BaseObject, ModuleControl {
    void Open(Ref<LandscapingInfoWindowParam> param);
    void OnStart() override;
    void UpdateUI();
    bool IsRemoteTemporaryData() const;    // looked up, and not kept yet
    void OnPlaceButtonClick();
    void OnDeleteButtonClick();
    // Takes the id by value, since it is needed again after the wait, when the caller's string may
    // be gone.
    Task<> Delete(string id);
    void OnUnfavoriteButtonClick();
    void OnFavoriteButtonClick();
    void OnCopyUidButtonClick();
    void OnBuildingTagChanged(Ref<LandscapingBuildingTagItemUI> item);

    Ref<Image> screenshotImage;
    Ref<LocalizationLabel> landscapingNameText, uidText, playerNameText, shareTimeText;
    Ref<Button> copyUidButton, placeButton, deleteButton, unfavoriteButton, favoriteButton;
    Ref<Dropdown> shareStatusDropdown;
    Ref<LandscapingBuildingTagUI> buildingTagSelectUI;
    Ref<LandscapingBuildingListUI> buildingListSelectUI;
private:
    // Needs a design: callers check currentLandscapingData first.
    void ShowBuildings();
    // Choice 0 is the first option set in OnStart, the public one.
    void OnShareStatusChanged(int choice) { ChangeShareStatus(choice == 0); }
    Task<> ChangeShareStatus(bool isPublic);
    Ref<LandscapingInfoWindowParam> param;
    // Empty until Open has found a design.
    Ref<LandscapingData> currentLandscapingData;
    // Open doesn't reset it, so the filter carries over to the next design shown.
    BuildingFilterType currentFilterType = BuildingFilterType::All;
};
struct LandscapingInfoWindow : WindowOf<LandscapingInfoWindow, LandscapingInfoUI, LandscapingInfoWindowParam> {
    bool NeedsParam() const override { return true; }
    bool AutoHideOtherWindow() const override { return true; }
};
