#pragma once
#include "production/views/JumpTimeCountdownUI.h"

/// A hint beside a control that speeds something up, until the player has done so once.
struct FirstSpeedUpTip : BaseObject, ModuleControl {
    void OnEnable() override;
    string speedUpType = FirstSpeedUpType::Build;
    Ref<Entity> child;
private:
    void Check();
};
