#pragma once
#include "account/login/AccountLoginSettings.h"

namespace WendleGameService {

struct LoginSuccessResponse;
struct FailResponse;

/// Prepares the screens for signing in, and knows how the player did it.
struct AccountLoginSystem : Object {
    static constexpr const char* AccountLoginSystemVersion = "1.0.0";
    static Ref<AccountLoginSystem> Instance() { return InstanceOf<AccountLoginSystem>(); }
    static bool StartSystemIfNecessary(const string& projectName, bool isLandscape, bool isTestMode);
    static bool IsEnable() { return AccountLoginSettings::supportAccountLoginSystem; }
    static bool IsFullDisplay();
    static void OpenLoginWindow();

    void StartSystem(const string& projectName, bool isLandscape, bool isTestMode);    // once
    const string& ProjectName() const { return _projectName; }
    bool IsLandScape() const { return _isLandscape; }
    void OnWindowChanged() { OnBusyStateChanged.CallGuarded(); }

    LoginChannel curLoginChannel = LoginChannel::OFFICAL;    // of the last sign-in
    Action<> OnBusyStateChanged;                             // a window has opened or closed
private:
    bool _isStarted = false, _isLandscape = false, _isTestMode = false;
    string _projectName;
};

/// The sign-in of other platforms. Only a phone's own program can run it.
struct AccountBridge {
    static void StartPlatformLogin();
};

/// Opens the sign-in window for whoever wants to hear how it went.
struct LoginAndAnti {
    static void OpenLoginWindow(const Action<Ref<LoginSuccessResponse>>& success, const Action<Ref<FailResponse>>& failed);
};

/// Pages in the browser.
struct LoginConfig {
    static void UserAgreement();
    static void PrvacyProlicy() { UserAgreement(); }    // one page has both
    static void ForgotPassword();
    static void OpenURL(const string& address);
};

}    // namespace WendleGameService
