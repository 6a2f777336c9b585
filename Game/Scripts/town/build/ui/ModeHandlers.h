#pragma once
#include "modules/ModuleControl.h"

struct CellObject;
struct MoveBuildingUI;

/// What the editing buttons show and do in one mode.
struct BaseModeHandler : Object, ModuleControl {
    virtual void AddEventListeners() {}
    virtual void RemoveEventListeners() {}
    virtual void UpdateUI();    // nothing but yes and no
    virtual void HandleConfirm() = 0;
    virtual void HandleCancel() = 0;
    virtual bool ShouldActivateUI() = 0;
    virtual void OnUpdate() {}    // each frame
    virtual void OnLateUpdate() {}

    Back<MoveBuildingUI> moveBuildingUI;
protected:
    void HideAllNormalModeButtons();
    void ShowConfirm(optional<int> price, const char* words = "放在这里");    // without a price nothing is bought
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
    void OnConfirmed() { Log("多选模式确认事件"); }
    void OnCancelled() { Log("多选模式取消事件"); }
    void OnModeChanged();
};

/// Each stroke places copies of one building; here they are paid.
struct QuickPlaceModeHandler : BaseModeHandler {
    void AddEventListeners() override;
    void RemoveEventListeners() override;
    void UpdateUI() override;
    void HandleConfirm() override;
    void HandleCancel() override;
    bool ShouldActivateUI() override;
private:
    void OnConfirmed();
    void OnCancelled();
    void OnChosen(string buildingId);
    void OnCreated(Ref<CellObject> building);
};

/// Each stroke takes buildings away.
struct QuickRecycleModeHandler : BaseModeHandler {
    void AddEventListeners() override;
    void RemoveEventListeners() override;
    void UpdateUI() override;
    void HandleConfirm() override;
    void HandleCancel() override;
    bool ShouldActivateUI() override;
private:
    void OnConfirmed() { Log("快速收纳确认事件"); }
    void OnCancelled() { Log("快速收纳取消事件"); }
    void OnModeChanged();
};
