#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct LevelSceneView;
struct Toggle;

/// A way of building that stays on until it is pressed again. The town's view begins and ends it; the switch shows what is on.
struct EditModeToggle : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Toggle> toggle;
protected:
    bool (::InputControlModule::*isOn)() const = nullptr;
    void (LevelSceneView::*press)() = nullptr;
    Action<> LevelSceneView::* changes = nullptr;
private:
    void Show();
    void OnClick(bool);
};
struct FoundationModeToggle : EditModeToggle {
    FoundationModeToggle();
};
struct MultipleSelectToggle : EditModeToggle {
    MultipleSelectToggle();
};
struct QuickPlaceModeToggle : EditModeToggle {
    QuickPlaceModeToggle();
};
struct QuickRecycleModeToggle : EditModeToggle {
    QuickRecycleModeToggle();
};

/// Back to the building whose window has sent the player away.
struct JumpToLastInputCellBuilding : BaseActiveEffectUI, ModuleControl {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
    void OnShow() override;
    void OnClick();
    string selfBuildingId;    // never offered
    Ref<LocalizationLabel> buildingNameLabel;
private:
    string Target() const;
};
