#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;

struct LivabilityItemSelectData : SelectItemData {
    string buildingId;
    int count = 1;
};
/// All of a building, what they add, and the way to more.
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
    void Open();
    void OnClickDetailInfo();
    Ref<::LivabilityItemSelectUI> livabilityItemSelectUI;
    Ref<LocalizationLabel> totalLivLabel;
    Ref<Entity> emptyTip;
};
struct LivabilityWindow : WindowOf<LivabilityWindow, LivabilityUIControl> {
    static int LivabilityOf(const string& buildingId);    // what one adds; the museum as much as the fossils in it
    bool UnUseCloseTween() const override { return true; }
};

/// Three ways to more comfort.
struct LivabilityDetailUIControl : BaseObject, ModuleControl {
    void Open();
    void OnClickJumpToUI();
    void OnClickLivabilityTaskWindow();
    void OnClickJumpToFountain();
    Ref<Entity> wishBoardBtn, gachaBtn;
    Ref<LocalizationLabel> wishBoardTipLabel, gachaTipLabel;
};
struct LivabilityDetailWindow : WindowOf<LivabilityDetailWindow, LivabilityDetailUIControl> {
    bool UnUseCloseTween() const override { return true; }
    bool PlayNormalOpenClick() const override { return false; }
};
