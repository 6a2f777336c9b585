/*
 * Declares the window in which a player keeps whole island layouts in numbered slots and smaller
 * designs in a list. A chosen tab item carries a BlueprintTagType, and BlueprintUI takes that tag
 * in SwitchToView to pick one of its pages. The pages share OnViewShow and OnViewHide, which
 * LandscapingView overrides because it has lists and a search of its own. Slot cards and the
 * design list refresh themselves through change handlers that ignore what the change carries.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/ScrollSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Button;
struct Image;
struct InputField;
struct LocalizationLabel;

ENUM(BlueprintTagType, BlueprintView = 0, LandscapingView = 1);
ENUM(LandscapingViewType, MyLandscaping = 0, FavoriteLandscaping = 1);

/// One page of the window.
struct BlueprintView : BaseObject, ModuleControl {
    // A page is visible exactly while its entity is active. An override replaces this line, so it
    // has to call the base or activate the entity itself, or the page stays dark.
    virtual void OnViewShow() { entity->SetActive(true); }
    virtual void OnViewHide() { entity->SetActive(false); }
    // Uses the same enum as the tab data, which is what lets a tab and its page be matched. It
    // starts as BlueprintView, so a page of another kind needs it set.
    BlueprintTagType blueprintTag = BlueprintTagType::BlueprintView;
};

struct BlueprintTagSelectData : SelectItemData {
    BlueprintTagType tagType = BlueprintTagType::BlueprintView;
};
struct BlueprintTagSelectItemUI : PlaySelectItemUIAT<BlueprintTagSelectData> {
    void OnLoadData() override;
};
struct BlueprintTagSelectUI : GameSelectUIAT<BlueprintTagSelectItemUI, BlueprintTagSelectData> {};

/// Whole layouts, and designs of corners.
struct BlueprintUI : BaseObject, ModuleControl {
    void Open();
    void OnSelectTag(Ref<BlueprintTagSelectItemUI> item);
    void SwitchToView(BlueprintTagType tag);
    void ClickBack();
    Ref<BlueprintTagSelectUI> blueprintTagSelectUI;
    Ref<Entity> backButton;    // to the town as it stood before a layout was put up
    List<Ref<BlueprintView>> blueprintViewList;
private:
    void ShowBack();
    // Kept so that a switch can hide the old page before another one takes its place.
    Ref<BlueprintView> currentView;
};
struct BlueprintWindow : WindowOf<BlueprintWindow, BlueprintUI>, ModuleControl {
    float ModalAlpha() const override { return 0; }    // the island stays in sight
    void OnShowing(Ref<IUIParam> param) override;
    // The Designs test expects houses to be movable as soon as Close returns, with no frame run in
    // between, so the hold on picking up can't wait for a closing animation.
    void OnClosing() override;
};

// ---- layouts

/// A slot: the island is saved into it, and put up from it.
struct BlueprintMapItemUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void SetData(int slot);
    void ClickSave();
    void ClickLoad();
    void ClickShare();
    Ref<LocalizationLabel> blueprintNameLabel;
    Ref<Image> blueprintImage;
    Ref<Entity> activeShare, notActiveShare;
    List<Ref<Entity>> hasBuildings;    // shown while there is a layout
    Ref<Entity> emptyShow;
private:
    // The number is ignored: a card redraws itself even when the change was in another slot.
    void OnChanged(int) { UpdateShowData(); }
    void UpdateShowData();
    Task<> Save();
    Task<> ShowPicture();
    // Zero is none of the slots in BlueprintList, which start at 1, so SetData has to come before
    // a save or a load.
    int index = 0;
};
struct BlueprintList : BlueprintView {
    void OnEnable() override;
    List<Ref<BlueprintMapItemUI>> blueprintMapItemUIs;    // of slots 1, 2, 3
};

/// The code of a shared layout, and whether it is shared at all.
struct ShareBlueprintUI : BaseObject, ModuleControl {
    static Ref<ShareBlueprintUI> Instance();
    void OnAwake() override;
    void OnEnable() override;
    void ShowShareUI(int slot);
    void ClickCopy();
    // Publishing and withdrawing share one task and differ only in the flag. The click doesn't
    // wait for it, so its outcome has to be shown from inside Change.
    void ClickPublish() { Change(true); }
    void ClickStopPublish() { Change(false); }
    // Hides only the child, so this component's own entity stays as it was and ShowShareUI can be
    // used again.
    void ClickClose() { showChild->SetActive(false); }
    Ref<LocalizationLabel> codeLabel, publishLabel, blueprintNameLabel;
    Ref<Entity> showChild;
    List<Ref<Entity>> shareShows;    // while it is shared
private:
    Task<> Change(bool isShared);
    int showIndex = 0;
    string code;
};
/// Another player's layout, by its code.
struct InputBlueprintCodeUI : BaseObject, ModuleControl {
    void Show();
    void ClickConfirm(string code) { Find(code); }
private:
    Task<> Find(string code);
};

// ---- designs

struct LandscapingSelectData : SelectItemData {
    string landscapingId;
    bool isCreate = false;    // the empty card that makes a new one
};
struct LandscapingSelectItemUI : PlaySelectItemUIAT<LandscapingSelectData>, ModuleControl {
    void OnLoadData() override;
    Ref<Entity> emptyIcon;
};
struct LandscapingSelectUI : ScrollSelectUIAT<LandscapingSelectItemUI, LandscapingSelectData> {};
struct LandscapingViewTypeSelectData : SelectItemData {
    LandscapingViewType viewType = LandscapingViewType::MyLandscaping;
};
struct LandscapingViewTypeSelectItemUI : PlaySelectItemUIAT<LandscapingViewTypeSelectData> {
    void OnLoadData() override;
};
struct LandscapingViewTypeSelectUI : GameSelectUIAT<LandscapingViewTypeSelectItemUI, LandscapingViewTypeSelectData> {};

struct LandscapingView : BlueprintView {
    void OnViewShow() override;
    void OnViewHide() override;
    void OnSelectViewType(Ref<LandscapingViewTypeSelectItemUI> item);
    void OnSelectLandscaping(Ref<LandscapingSelectItemUI> item);
    void OnSearchUidButtonClick();
    void RefreshLandscapingList();
    void CreateNewLandscaping();
    void ShowLandscapingInfo(const string& uid, LandscapingViewType type);

    Ref<LandscapingSelectUI> landscapingSelectUI;
    Ref<LandscapingViewTypeSelectUI> landscapingViewTypeSelectUI;
    Ref<InputField> uidInputField;
    Ref<Button> searchUidButton;
    Ref<Entity> uidSearchPanel;
    // The Designs test creates ten designs and is refused the eleventh, so a change here has to
    // agree with the limit in LandscapingModule.
    int maxLandscapingCount = 10;
private:
    // The string is ignored and the whole list is built again, whichever design changed.
    void OnDesignsChanged(string) { RefreshLandscapingList(); }
    Task<> FindLandscapingByUI(string uid);
    LandscapingViewType currentViewType = LandscapingViewType::MyLandscaping;
};
