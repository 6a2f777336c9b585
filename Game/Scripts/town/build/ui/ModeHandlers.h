#pragma once
#include "modules/ModuleControl.h"

struct CellObject; struct MoveBuildingUI;

/// What the editing buttons show and do in one mode.
struct BaseModeHandler : Object, ModuleControl {
    virtual void AddEventListeners() {}
    virtual void RemoveEventListeners() {}
    virtual void UpdateUI();                         // nothing but yes and no
    virtual void HandleConfirm() = 0;
    virtual void HandleCancel() = 0;
    virtual bool ShouldActivateUI() = 0;

    Back<MoveBuildingUI> moveBuildingUI;
protected:
    void HideAllNormalModeButtons();
    void ForceRebuildLayout();
};

/// One building in the hand.
struct NormalModeHandler : BaseModeHandler {
    void UpdateUI() override;
    void HandleConfirm() override;
    void HandleCancel() override;
    bool ShouldActivateUI() override;
private:
    void UpdateNormalModeButtons(const Ref<CellObject>& object);
};

/// Several at once.
struct MultipleSelectModeHandler : BaseModeHandler {
    void AddEventListeners() override;
    void RemoveEventListeners() override;
    void HandleConfirm() override;
    void HandleCancel() override;
    bool ShouldActivateUI() override;
private:
    void OnModeChanged();
};

/// A mode that has no tools of its own yet: both buttons lead back.
struct LeaveModeHandler : BaseModeHandler {
    void HandleConfirm() override;
    void HandleCancel() override {}
    bool ShouldActivateUI() override { return true; }
};
