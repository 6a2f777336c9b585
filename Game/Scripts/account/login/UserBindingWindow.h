#pragma once
#include "account/login/CaptchaWindow.h"

namespace WendleGameService {
struct AppThirdAuth;
struct ThirdLoginSuccessResponse;
}

namespace WendleGameService::UserLogin {

/// Binds a phone: to the account that is signed in, or to the player's account with another platform.
struct UserBindingWindow : CaptchaWindow {
    static constexpr const char *WINDOW_NAME = "UserBinding", *RESOURCE_NAME = "UserBindingWindow",
                                *bindingFailedTitle = "绑定失败";
    static void Open(Ref<AppThirdAuth> appThirdAuth, const Action<>& onClose, bool closeCurrent);
    static void OpenForPhoneBind(const Action<>& onSuccess, const Action<>& onClose, bool closeCurrent);
    static bool IsOpen() { return ALGUIControl::IsWindowShow(WINDOW_NAME); }

    // They stay until others take their place
    static Action<Ref<LoginSuccessResponse>>& onBindingSuccess();
    static Action<Ref<FailResponse>>& onBindingFailure();
    static Action<>& onBindingClose();
    static Action<>& onPhoneBindSuccess();

    void OnStart() override;
    void OnShowIng(Ref<Object> arg) override;
    void OnClosed() override;
    void ClickConfirmBtn() override;
    void ClickBackBtn() { SetScreenClose(); }

    Ref<Entity> loginInterface;    // the form; hidden while another platform's sign-in is tried
private:
    void ThriderLogin();
    void BindAccount(const string& phone, const string& code);
    void LoginSuccess(Ref<LoginSuccessResponse> reply);
    void BindingFail(Ref<FailResponse> failure);
    void RefusePlatform(Ref<FailResponse> failure);
    Ref<AppThirdAuth> appThirdAuth;
    bool isPhoneBindMode = false;
};

}    // namespace WendleGameService::UserLogin
