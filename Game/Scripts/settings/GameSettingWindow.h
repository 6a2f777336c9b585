#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"

/// All that the player can set. It is kept when the window closes.
struct GameSettingWindow : BaseGamePopupWindow, ModuleControl {
    static Ref<GameSettingWindow> Instance() { return InstanceOf<GameSettingWindow>(); }
    bool IsCache() const override { return false; }
    void OnClosed() override;
};

/// Back to the title screen.
struct GotoMainMenuButton : BaseObject, ModuleControl {
    void OnClickReturnMainMenu();
};
