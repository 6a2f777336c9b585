#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

/// All that the player can set. It is kept when the window closes, or the game.
struct GameSettingWindow : WindowOf<GameSettingWindow>, ModuleControl {
    bool IsCache() const override { return false; }
    void OnClosed() override;
};

/// Back to the title screen.
struct GotoMainMenuButton : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickReturnMainMenu();
};
