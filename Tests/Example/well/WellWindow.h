#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseGamePopupWindow.h"

struct LocalizationLabel;

/// Shows the coins and sells wishes.
struct WellUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnClickWish(string text);

    Ref<LocalizationLabel> coinLabel;       // the template's objects of these names
    Ref<Entity> sparkle;
private:
    void ShowCoins(int coins);
    Routine Sparkle(float seconds);
};

/// The window around it: WellWindow::Instance()->Show();
struct WellWindow : BaseGamePopupWindow {
    static Ref<WellWindow> Instance() { return InstanceOf<WellWindow>(); }
};
