#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct LocalizationLabel;

/// Opened by the flag in the town: the way to the walks.
struct AnimalExpeditionControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void ClickStartGame();
    void ClickOpenAnimas();
    void ClickLevelReward();
    void ClickDaily();
    Ref<LocalizationLabel> startCountLabel;
};
struct AnimalExpeditionWindow : WindowOf<AnimalExpeditionWindow> {};
