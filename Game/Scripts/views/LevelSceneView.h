#pragma once
#include "modules/ModuleControl.h"
#include "ui/VokView.h"

/// The town, with all that lies over it. Here the ways to edit the town begin and end; the input module keeps which one is on.
struct LevelSceneView : VokView, ModuleControl {
    static Ref<LevelSceneView> Instance() { return InstanceOf<LevelSceneView>(); }

    // Building
    void OpenBuildingMode();
    void OpenBuildingModeAndJumpTo(const string& buildingId);
    void JumpToBuildingUI(const string& buildingId) { OnJumpToBuildingUI(buildingId); }
    void JumpToBuildingUIByTag(const string& tag) { OnJumpToBuildingUIByTag(tag); }
    void ExitBuildingMode();    // saves the island
    bool IsBuildingMode() const;
    void BuildingModeStateChanged() { OnBuildingModeStateChanged(); }

    // The town as a plan, while building
    void SetFoundationMode();
    void OpenFoundationMode();
    void ExitFoundationMode();
    bool IsFoundationMode() const;
    void FoundationModeStateChanged() { OnFoundationModeStateChanged(); }

    // Many buildings at once
    void CheckMultipleSelectMode();
    void OpenMultipleSelectMode();
    void ExitMultipleSelectMode();
    bool IsMultipleSelectMode() const;
    void OpenMultipleEditMode();
    void ExitMultipleEditMode();
    bool IsMultipleEditMode() const;

    // Each stroke places a building, or takes one away
    void SetQuickPlaceMode();
    void OpenQuickPlaceMode();
    void ExitQuickPlaceMode();
    bool IsQuickPlaceMode() const;
    void SetQuickRecycleMode();
    void OpenQuickRecycleMode();
    void ExitQuickRecycleMode();
    bool IsQuickRecycleMode() const;

    // The panel on the right
    void OpenPadMode();
    void ClosePadMode();
    bool IsOpenPadMode() const { return isPadMode; }

    void OnShowing(Ref<IUIParam> param) override;
    void OnBack() override;    // closes what is open, the last thing first

    Action<> OnBuildingModeStateChanged, OnFoundationModeStateChanged, OnMultipleSelectModeStateChanged,
        OnMultipleEditModeStateChanged, OnQuickPlaceModeStateChanged, OnQuickRecycleModeStateChanged;
    Action<string> OnJumpToBuildingUI, OnJumpToBuildingUIByTag;
    Action<> OnChangePadMode;
private:
    bool isPadMode = false;
};
