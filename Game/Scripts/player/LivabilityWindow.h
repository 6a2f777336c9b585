#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;

struct LivabilityItemSelectData : SelectItemData {
    string buildingId;
};
/// A building, what it adds, and the way to more of it.
struct LivabilityItemSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnLoadData() override;
    void OnClickJumpToUI();
    void OnClickJumpToFountain();
    Ref<LocalizationLabel> livabilityLabel;
    Ref<Entity> jumpToUIBtn, jumpToFountainBtn;
};
struct LivabilityItemSelectUI : GameSelectUIAT<LivabilityItemSelectItemUI, LivabilityItemSelectData> {};

/// How comfortable the town is, and thanks to what.
struct LivabilityUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickDetailInfo();
    Ref<::LivabilityItemSelectUI> livabilityItemSelectUI;
    Ref<LocalizationLabel> totalLivLabel;
    Ref<Entity> emptyTip;
};
struct LivabilityWindow : BaseGamePopupWindow {
    static Ref<LivabilityWindow> Instance() { return InstanceOf<LivabilityWindow>(); }
    bool UnUseCloseTween() const override { return true; }
};

/// Three ways to more comfort.
struct LivabilityDetailUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickJumpToUI();
    void OnClickLivabilityTaskWindow();
    void OnClickJumpToFountain();
    Ref<Entity> wishBoardBtn, gachaBtn;
    Ref<LocalizationLabel> wishBoardTipLabel, gachaTipLabel;
};
struct LivabilityDetailWindow : BaseGamePopupWindow {
    static Ref<LivabilityDetailWindow> Instance() { return InstanceOf<LivabilityDetailWindow>(); }
    bool UnUseCloseTween() const override { return true; }
    bool PlayNormalOpenClick() const override { return false; }
};
