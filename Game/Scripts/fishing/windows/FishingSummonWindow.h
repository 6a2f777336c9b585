/*
 * Declares the window that lists rare fish to summon and the one that shows the tutorial. A row's
 * data holds just a fish id, and OnLoadData derives everything visible from it. The tutorial keeps
 * one index, which its buttons change through ShowPage.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct Image;
struct LocalizationLabel;

/// A rare guest: who brings him, and how often he may be called.
struct FishingRareFishInfoSelectData : SelectItemData {
    string rareFishId;
};
struct FishingRareFishInfoSelectItemUI : PlaySelectItemUIAT<FishingRareFishInfoSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void OnClickSummon();
    Ref<Image> progressBar;
    Ref<LocalizationLabel> progressLabel, summonCountLabel, preFishLabel;
};
struct FishingRareFishInfoSelectUI : GameSelectUIAT<FishingRareFishInfoSelectItemUI, FishingRareFishInfoSelectData> {};
struct FishingSummonUIControl : BaseObject {
    void OnEnable() override;
    Ref<FishingRareFishInfoSelectUI> selectUI;
};
struct FishingSummonWindow : WindowOf<FishingSummonWindow> {};

/// How to fish, in some pages.
struct FishingTutorialUIControl : BaseObject {
    void OnEnable() override {
        BaseObject::OnEnable();
        // Each time it is enabled the tutorial starts at its first page, whatever index was left.
        ShowPage(0);
    }
    void OnClickNext() { ShowPage(index + 1); }
    void OnClickPrevious() { ShowPage(index - 1); }
    void OnClickConfirm();
    List<Ref<Entity>> pages;
    Ref<Entity> nextBtn, preBtn, exitBtn;
    Ref<LocalizationLabel> pageLabel;
private:
    void ShowPage(int page);
    // Counted from 0 and kept within the pages by ShowPage; the label shows it plus one.
    int index = 0;
};
struct FishingTutorialWindow : WindowOf<FishingTutorialWindow> {
    bool CanBackScreen() const override { return false; }
};
