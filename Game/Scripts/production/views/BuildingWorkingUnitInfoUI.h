#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AnimData;
struct TalentIconUI;
struct UnitWorkStateUI;

struct BuildingWorkingUnitSelectData : SelectItemData {
    Ref<AnimData> animData;
    string combineId;
};
struct BuildingWorkingUnitSelectItemUI : PlaySelectItemUIAT<BuildingWorkingUnitSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;    // to his page
    Ref<UnitWorkStateUI> unitWorkStateUI;
    Ref<TalentIconUI> talentIconUI;
};
struct BuildingWorkingUnitSelectUI : GameSelectUIAT<BuildingWorkingUnitSelectItemUI, BuildingWorkingUnitSelectData> {};

/// Who would help with the recipe under the finger, and how much faster it goes.
struct BuildingWorkingUnitInfoUI : BaseActiveEffectUI, ModuleControl {
    static Ref<BuildingWorkingUnitInfoUI> Instance();    // none outside the town
    void SetTipsCombineInfo(const string& combineId);
    void CloseTips() { Close(); }
    Ref<BuildingWorkingUnitSelectUI> buildingWorkingUnitSelectUI;
    Ref<LocalizationLabel> efficiencyLabel;
};
