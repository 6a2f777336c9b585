#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct BaseModeHandler;
struct CellObject;
struct LocalizationLabel;
struct Toggle;
enum class InputControlMode : int;

/// The buttons around a building in the hand: put it there, buy it, put it away, turn it, dress it, or leave all as it was.
struct MoveBuildingUI : BaseActiveEffectUI, ModuleControl {
    void OnAddEventLink() override;
    void OnRemoveEventLink() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnShow() override;
    void OnClose() override;
    void Update() override;
    void LateUpdate() override;
    void UpdateUI();

    void OnClickMoveEnd();
    void OnClickCancel();
    void OnClickRecycle();
    void OnClickFlip();
    void OnClickChangeSkin();
    bool CanRecycleBuilding(const Ref<CellObject>& object) const;

    Ref<Entity> confirmBuyButton, ConfirmButton, recycleButton, flipButton, skinButton;
    Ref<LocalizationLabel> buyButtonLabel, confirmLabel;
    Ref<Entity> autoAlignGroup;    // strokes keep to one line
    Ref<Toggle> autoAlignToggle;
    Ref<Entity> landscapingControlPointsGroup;    // around the corner of the island that becomes a design
    List<Ref<Entity>> landscapingControlPoints;
    Ref<Entity> updateLayout;    // the row of the buttons
    List<Ref<CellObject>> pickUpCellObjects;
    Ref<BaseModeHandler> currentModeHandler;
private:
    void UpdateCurrentModeHandler();
    void OnClickOpenSkinwindow();
    void OnClickCloseSkinwindow();
    void OnSkinUIStateChanged(bool isOpen);
    void OnAutoAlignChanged(bool isOn);
    void OnPickUpBuildingChanged();
    void UpdateAtEndOfFrame();
    bool isSkinListOpen = false;
    Dictionary<InputControlMode, Ref<BaseModeHandler>> modeHandlers;
};

/// Yes and no while several buildings are being moved together.
struct MultipleSelectChildUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
    void OnClickMoveEnd();
    void OnClickCancel();
private:
    void OnPickUpBuildingMoveEnd();
};
