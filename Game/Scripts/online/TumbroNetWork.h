#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

/// Makes a player of an account that has signed in: his save, the modules, his row, the line for news.
/// It stands beside the launcher, for its end signs the player out.
struct TumbroNetWork : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnDestroy() override;
    void OnApplicationPause(bool isPaused) override;    // hidden, the game rests, and may never wake
    void OnApplicationQuit() override;
    void OnLoginSuccess() { OnLoginSuccessAsync(); }
    Task<> OnLoginSuccessAsync();    // one run after the other
    static void CheckAntiAddictionSystem();
    static void ResaveBirthDay(const string& birthday);
    static Task<> LogOut();
    void OnUserNameChanged() { Log("OnUserNameChanged"); }
private:
    Task<> Load();
    Task<> CheckLoginData();
};
