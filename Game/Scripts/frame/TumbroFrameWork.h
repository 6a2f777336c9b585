#pragma once
#include "frame/BaseFrameWork.h"
#include "modules/ModuleControl.h"

struct CheckActionList;
namespace WendleGameService {
struct FailResponse;
}

/// Drives the game's clocks.
struct TimeRuning : Object, ModuleControl {
    void Update();
private:
    double lastUpdateTime = 0;
};

/// The game's launcher: services, the check of the network, the login, the notice, the menu.
struct TumbroFrameWork : FrameWork, ModuleControl {
    static constexpr const char* ProjectName = "Tumbrovale";
    static bool& loadMap();    // false: the town starts without its map

    void OnInitialized() override;
    void OnUninitialized() override;
    void OnLaunch() override {}
    void Update() override;

    Task<> InitNetWork();
    Task<> RelinkNetWork() { return InitNetWork(); }
    void StartLogin();
    void LoginSuccess();
    void LoginFail(const string& reason);
    static void InGameEnd();
    static void JumpToMainMenu();
    void OnGlobalFailResponseHandle(Ref<WendleGameService::FailResponse> failure);
    static bool NeedBackToMenu();
    void SetIsLandscape(bool isLandscape);
    static void WriteLine(const string& text) { Log("LC：{0}", text); }
    static Ref<::CheckActionList> CheckActionList();
    static Ref<::BehaviorActionModule> BehaviorActionModule();

    bool enterWithNet = true;    // false: services only, for tests and tools
private:
    void OnAntiDataLoaded();
    Ref<TimeRuning> timeRuning = New<TimeRuning>();
    bool lastIsLandscape = false;
    bool updateTimeRunning = false;
};
