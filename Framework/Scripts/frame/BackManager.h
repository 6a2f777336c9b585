#pragma once
#include "events/EventCenter.h"

/// What lies above the game's windows takes the back key first, the lowest turn before all others:
/// static const BackTaker notices(10, [] { return .. });
struct BackTaker {
    BackTaker(int turn, bool (*take)());    // take gives false when nothing is there
};

/// Hands the back key to the window or view on top; without any it says CUSTOM_BACK.
struct BaseBackManager : EventDispatcher {
    void Created() override { OnInit(); }
    void Init() { OnInit(); }
    void Back();
    virtual void OnInit();
    virtual void OnUpdate() {}
};

/// Hears Escape, the device's back key.
struct ExampleBackManager : BaseBackManager {
    void OnUpdate() override;
};
