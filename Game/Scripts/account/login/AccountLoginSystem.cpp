/*
 * Sets up the sign-in screens once and gives the rest of the program short ways into them.
 * StartSystem checks the settings, builds the canvas, hands its window layer to ALGUIControl and
 * from then on passes window changes on through OnBusyStateChanged. The remaining functions
 * forward to a window or to a page in the browser.
 */
#include "account/login/AccountLoginSystem.h"
#include "account/login/ALGUIControl.h"
#include "account/login/UserLoginWindow.h"
#include "account/login/UserRegisterWindow.h"
#include "account/service/RequestManager.h"
#include "resources/Device.h"
#include "util/VokUtils.h"

DESCRIBE(WendleGameService::AccountLoginSettings, SettingsAsset, projectName, textFont, fontAssetUI, caretWidth, loginChannel,
    StartAntiSystem, Register, Login);

namespace WendleGameService {

using UserLogin::ALCanvas, UserLogin::ALGUIControl, UserLogin::UserLoginWindow, UserLogin::UserRegisterWindow;

Ref<AccountLoginSettings> AccountLoginSettings::Instance() {
    return SettingsOf<AccountLoginSettings>("AccountLoginSettings", "项目未设置AccountLoginSettings");
}

void AccountLoginSettings::StartAntiSystem() { AccountLoginSystem::Instance()->StartSystem(projectName, true, false); }
void AccountLoginSettings::Register() { ALGUIControl::OpenWindow(UserRegisterWindow::WINDOW_NAME); }
void AccountLoginSettings::Login() { ALGUIControl::OpenWindow(UserLoginWindow::WINDOW_NAME); }

void AccountLoginSystem::StartSystem(const string& projectName, bool isLandscape, bool isTestMode) {
    auto settings = AccountLoginSettings::Instance();
    // Checked before _isStarted is set, so a start refused here can be tried again once the asset
    // has its projectName.
    if (!settings || settings->projectName.empty()) return LogError("请填写项目名称AntiSetting.projectName(需要后端注册)");
    // A second call ends here: the first name, orientation and test mode stay, and OnWindowChanged
    // is not subscribed twice.
    if (std::exchange(_isStarted, true)) return;
    _projectName = projectName;
    _isLandscape = isLandscape;
    _isTestMode = isTestMode;
    // The canvas has to be asked for before its windowLayer is read on the next line.
    ALCanvas::CheckCreate(isLandscape);
    ALGUIControl::Internal_Init(ALCanvas::Instance()->windowLayer);
    ALGUIControl::On_WindowChangeHandle() += {Weak(this), &AccountLoginSystem::OnWindowChanged};
}
// The result says whether the system is switched on, not whether StartSystem got through: without
// a projectName in the asset it is still true.
bool AccountLoginSystem::StartSystemIfNecessary(const string& projectName, bool isLandscape, bool isTestMode) {
    if (IsEnable()) Instance()->StartSystem(projectName, isLandscape, isTestMode);
    return IsEnable();
}
bool AccountLoginSystem::IsFullDisplay() { return VokUtils::IsFullDisplay(); }
void AccountLoginSystem::OpenLoginWindow() { UserLoginWindow::Open(true); }

// Throws on every call. UserLoginWindow::ClickPlatformLogin catches it, logs it and closes its
// window.
void AccountBridge::StartPlatformLogin() { throw Error("this machine has no program that signs in with another platform"); }

// Replaces the failure callback of an earlier opening, which AccountLoginSystem::OpenLoginWindow
// would leave in place.
void LoginAndAnti::OpenLoginWindow(const Action<Ref<LoginSuccessResponse>>& success, const Action<Ref<FailResponse>>& failed) {
    UserLoginWindow::Open(success, failed, true);
}

void LoginConfig::OpenURL(const string& address) { Device::OpenUrl(address); }
void LoginConfig::UserAgreement() {
    OpenURL(RequestManager::CombineUrl(RequestManager::ServerUrl(), "Privacy/Web/privacy_cn.htm"));
}
void LoginConfig::ForgotPassword() {
    OpenURL(RequestManager::CombineUrl(RequestManager::ServerUrl(), "serverstore/service/#/retrieve"));
}

}    // namespace WendleGameService
