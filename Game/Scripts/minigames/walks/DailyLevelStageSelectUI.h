#pragma once
#include "modules/ModuleControl.h"
#include "ui/lists/GameSelectUIAT.h"

struct DifficultySelectData;
struct LocalizationLabel;
struct VokPlayTween;

struct DailyLevelStageSelectData : SelectItemData {
    Ref<DifficultySelectData> stageData;
};
struct DailyLevelStageSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    void CheckState();
    void ClickMaskTip();
    Ref<Entity> lockMask, isSelectTip;
};

/// How hard the walk of the day shall be. It folds up as soon as one is chosen.
struct DailyLevelStageSelectUI : GameSelectUIAT<DailyLevelStageSelectItemUI, DailyLevelStageSelectData>, ModuleControl {
    void OnEnable() override;
    void UpdataShow();
    void ClickSelect();
    void OnChangeIndexHandle(int index) override;
    Ref<LocalizationLabel> level;
    Ref<VokPlayTween> tween;
    bool isOpenSelect = false;
};
