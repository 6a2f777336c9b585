#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct LevelSceneView; struct Toggle;

/// A way of building that stays on until it is pressed again. The town's view begins and ends it; the switch shows what is on.
struct EditModeToggle : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Toggle> toggle;
protected:
    virtual bool IsOn() const { return false; }
    virtual void Switch(LevelSceneView& town) {}
    virtual Action<>* Changes(LevelSceneView& town) { return nullptr; }
private:
    void Show();
    void OnClick(bool);
};
struct FoundationModeToggle : EditModeToggle {
protected:
    bool IsOn() const override;
    void Switch(LevelSceneView& town) override;
    Action<>* Changes(LevelSceneView& town) override;
};
struct MultipleSelectToggle : EditModeToggle {
protected:
    bool IsOn() const override;
    void Switch(LevelSceneView& town) override;
    Action<>* Changes(LevelSceneView& town) override;
};
struct QuickPlaceModeToggle : EditModeToggle {
protected:
    bool IsOn() const override;
    void Switch(LevelSceneView& town) override;
    Action<>* Changes(LevelSceneView& town) override;
};
struct QuickRecycleModeToggle : EditModeToggle {
protected:
    bool IsOn() const override;
    void Switch(LevelSceneView& town) override;
    Action<>* Changes(LevelSceneView& town) override;
};

/// Back to the building whose window has sent the player away.
struct JumpToLastInputCellBuilding : BaseActiveEffectUI, ModuleControl {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
    void OnShow() override;
    void OnClick();
    string selfBuildingId;                           // never offered
    Ref<LocalizationLabel> buildingNameLabel;
private:
    string Target() const;
};
