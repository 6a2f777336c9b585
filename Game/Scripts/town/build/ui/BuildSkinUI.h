#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct CellObject;
struct Image;
struct VokPlayTween;

/// A look of a building: a row of the table, or one that the object itself carries.
struct BuildingSkinSelectData : SelectItemData {
    string Name() const;
    Ref<Sprite> icon() const;
    bool isUnlock() const;
    string buildingId, buildingSkinId;    // without an id: the plain look
    int peSkinIndex = -1;                 // its place in the row, for those of the object
};
struct BuildingSkinSelectItemUI : PlaySelectItemUIAT<BuildingSkinSelectData> {
    void OnLoadData() override;
    Ref<Image> skinImg;
    Ref<Entity> lockShow;
};
struct BuildingSkinSelectUI : GameSelectUIAT<BuildingSkinSelectItemUI, BuildingSkinSelectData> {};

/// The looks of one building. A tap dresses it; it stays the same house.
struct BuildSkinSelectUIControl : BaseObject, ModuleControl {
    void OnShowing(const Ref<CellObject>& object);
    void OnSelectSkin(Ref<BuildingSkinSelectItemUI> item);
    void ChangeSkin(const BuildingSkinSelectData& look);
    static bool HasChoice(const Ref<CellObject>& object);
    Ref<BuildingSkinSelectUI> buildingSkinSelectUI;
    Ref<CellObject> selectingCellObject;
private:
    static List<Ref<BuildingSkinSelectData>> LooksOf(const CellObject& object);
    void PutOn(const string& skinId);
};

/// On the town screen, while a building is edited.
struct BuildSkinUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void OpenList();
    void CloseList();
    void CloseUI();
    void UpDataShow();
    void IOpenList() { ShowList(true); }
    void ICloseList() { ShowList(false); }
    Ref<CellObject> selectSkinCellObject;
    Ref<BuildSkinSelectUIControl> BuildSkinSelectUI;
    Ref<Entity> closeBtn, listShowObj, listHideObj;
private:
    void OnPickUpBuildingChanged();
    void ShowList(bool isShown);
    bool isShowListing = false, isOpenListSet = false;    // Set: the player has opened it
};

struct BuildSkinSelectWindowData : Object, IUIParam {
    Ref<CellObject> BuildingCellObject;
    Action<> OnClose;
};
/// The same for a house that he has tapped. The house stays in sight.
struct BuildSkinSelectWindow : WindowOf<BuildSkinSelectWindow> {
    bool NeedsParam() const override { return true; }
    float ModalAlpha() const override { return 0; }
    bool IsUseTween() const override { return false; }
    bool IsUseBlur() const override { return false; }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
private:
    Action<> OnCloseAction;
};
