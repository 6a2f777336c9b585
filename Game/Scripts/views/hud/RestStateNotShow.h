#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"

/// What is of no use while all have gone home for the night.
struct RestStateNotShow : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isActive) override;
};
