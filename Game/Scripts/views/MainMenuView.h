#pragma once
#include "ui/VokView.h"

/// The menu.
struct MainMenuView : VokView {
    static Ref<MainMenuView> Instance() { return InstanceOf<MainMenuView>(); }
};
