/*
 * Declares the views of the town hall: a list of workshops whose rows each hold a paged list of
 * places for helpers, and a second window that shows what the helpers add to one workshop. Each
 * row class is paired with a small data struct, and draws itself in OnLoadData from the data it
 * was given. The second window gets its workshop through a parameter object, which is read back
 * from the control when the window has to be filled again.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "production/ProductPreview.h"
#include "production/TownHallModule.h"
#include "ui/WindowOf.h"
#include "ui/lists/PageSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;
struct PageIndexSelectUI;
struct StarInfo;
struct UnitWorkStateUI;

/// A place for a helper.
struct TownHallUnitSelectData : SelectItemData {
    // Held by reference, so a row that loads again sees the slot as it is now and not as it was
    // when the list was made.
    Ref<TownHallBuildingSlotData> slotData;
};
struct TownHallUnitSelectItemUI : PlaySelectItemUIAT<TownHallUnitSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<Entity> unlockActive, lockActive, hasUnitActive, notUnitActive;
    Ref<LocalizationLabel> unlockSlotLivability;
    Ref<UnitWorkStateUI> unitWorkStateUI;
    Ref<Image> bg;
private:
    string Comfort() const;    // that opens it
    void ChooseHelpers();
};
struct TownHallUnitSelectUI : PageSelectUIAT<TownHallUnitSelectItemUI, TownHallUnitSelectData> {};

/// A kind of workshop, and who helps there.
struct TownHallBuildingSelectData : SelectItemData {
    // The id is all a row is given: the rest has to be looked up while it loads, and OnChanged can
    // tell by the id alone whether a change concerns it.
    string buildingId;
};
struct TownHallBuildingSelectItemUI : PlaySelectItemUIAT<TownHallBuildingSelectData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void ClickEfficiencyDetail();
    void ClickWorkingNumber();
    void ClickProductPreview();
    Ref<TownHallUnitSelectUI> unitSelectUI;
    List<Ref<Image>> workingNumberUnlockTips;    // one for each who can help at a time
    Ref<Entity> workingNumberTransform;          // around them
    Color unlockWorkingNumberColor, lockWorkingNumberColor;
    ProductPreview productPreview;
    Ref<Entity> nothingMade;
    Ref<PageIndexSelectUI> pageIndexSelectUI;
    Ref<Image> tagIcon;
private:
    // Draws the row again only if the change is in the workshop it shows: a row for A ignores a
    // change in B. The null test has to come first, because a row may be told of a change before
    // it has data.
    void OnChanged(string buildingId) {
        if (IData && IData->buildingId == buildingId) OnLoadData();
    }
    // A negative page stands for no choice and is dropped, so the helper list keeps its page; 0 is
    // the lowest that gets through.
    void OnPageIndexChanged(int page) {
        if (page >= 0) unitSelectUI->ChangePage(page);
    }
};
struct TownHallBuildingSelectUI : GameSelectUIAT<TownHallBuildingSelectItemUI, TownHallBuildingSelectData> {
    bool Asyn() const override { return true; }
    int AsynStep() const override { return 1; }
};

/// The town hall: all workshops with their helpers.
struct TownHallUI : BaseObject, ModuleControl {
    void Open();
    Ref<TownHallBuildingSelectUI> buildingSelectUI;
};
struct TownHallWindow : WindowOf<TownHallWindow, TownHallUI> {};

/// What a helper adds to his workshop.
struct TownHallAnimalInfoSelectData : SelectItemData {
    string unitId, buildingId;
};
struct TownHallAnimalInfoSelectItemUI : PlaySelectItemUIAT<TownHallAnimalInfoSelectData>, ModuleControl {
    void OnLoadData() override;
    void ClickAnimalInfo();
    Ref<LocalizationLabel> talentName, talentDesc, addStack, produceLabel;
    Ref<Image> scrollbar;
    Ref<StarInfo> starInfo;
};
struct TownHallAnimalInfoSelectUI : GameSelectUIAT<TownHallAnimalInfoSelectItemUI, TownHallAnimalInfoSelectData> {};

struct TownHallBuildingInfoWindowParam : Object, IUIParam {
    string buildingId;
};
struct TownHallBuildingInfoUI : BaseObject, ModuleControl {
    void Open(Ref<TownHallBuildingInfoWindowParam> shown);
    Ref<LocalizationLabel> title, addStack;
    Ref<Image> buildingIcon;
    Ref<TownHallAnimalInfoSelectUI> animalInfoSelectUI;
    Ref<Entity> notObjectShow;
    // Read by the window's OnUnHide to open the same workshop again, so it has to be still set
    // when the window comes back.
    Ref<TownHallBuildingInfoWindowParam> param;
};
/// How much faster a workshop is, and thanks to whom.
struct TownHallBuildingInfoWindow
    : WindowOf<TownHallBuildingInfoWindow, TownHallBuildingInfoUI, TownHallBuildingInfoWindowParam> {
    // The workshop is known only from the buildingId in the parameter, so there is nothing to show
    // without one.
    bool NeedsParam() const override { return true; }
    void OnUnHide() override {    // back from a helper's page: he may have grown
        // The base does its own part first, then the control is opened anew with the parameter it
        // already holds, since nobody hands over a new one on the way back.
        WindowOf::OnUnHide();
        Control()->Open(Control()->param);
    }
};
