/*
 * Carries a building's old and new level, with the description of each, into a window that shows
 * them side by side. The param holds the data, the control holds the labels and pictures it goes
 * into, and the window type binds the two and sets the rules of its behaviour: it needs a param,
 * and a touch beside it does not close it.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;

/// What a building can do more on its new level.
struct BuildingLevelUpTipsParam : Object, IUIParam {
    string buildingId;
    // Both stay 0 until whoever opens the window fills them in.
    int lastLevel = 0, currentLevel = 0;
    string lastAdditionalDesc, currentAdditionalDesc;
};

struct BuildingLevelUpTipsUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Open(Ref<BuildingLevelUpTipsParam> levelUp);
    void OnClickConfirm();
    void SetEffectActive(bool isActive);

    Ref<BuildingLevelUpTipsParam> param;
    Ref<LocalizationLabel> headerLabel;
    Ref<Image> buildingIcon;
    Ref<LocalizationLabel> buildingNameLabel, lastLevelLabel, currentLevelLabel;
    Ref<Entity> effect;    // the feast, a second later
    Ref<Entity> additionalPanel;
    Ref<LocalizationLabel> lastAdditionalDescLabel, currentAdditionalDescLabel;
private:
    void ShowEffect() { SetEffectActive(true); }
};

/// A building has a new level.
struct BuildingLevelUpTipsWindow : WindowOf<BuildingLevelUpTipsWindow, BuildingLevelUpTipsUIControl, BuildingLevelUpTipsParam> {
    bool NeedsParam() const override { return true; }
    bool IsGlobalDny() const override { return true; }
    bool UseDnyBlur() const override { return true; }
    bool CloseIfTouchOutside() const override { return false; }
};
