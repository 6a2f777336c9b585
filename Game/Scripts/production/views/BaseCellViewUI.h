#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

struct CellObject;
struct ProduceSequenceDataChangedData;

/// A panel around the building that the player has chosen.
struct BaseCellViewUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    virtual void OnCellViewChangedHandle() {}    // another building, or none
    virtual void BtnCloseView();
    Ref<CellObject> SelectCellObject() const;    // whose view is open
    string SelectedUId() const;
private:
    void OnCellViewChanged();
    void OnBuildingModeStateChanged() { UpdateIsActive(); }
};

/// A panel of a field.
struct BaseFarmViewUI : BaseCellViewUI {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void OnProduceStateDatasChanged(Ref<ProduceSequenceDataChangedData> changed) { UpdateIsActive(); }
};
