/*
 * Declares the login window, which holds two forms, one for name and password and one for phone
 * and code, next to entries for platform channels. Callers don't need an instance: the static
 * functions open it by name, ask whether it is shown or sign in by token. They can hand over a
 * success and a failure callback, and the window has a field for each.
 */
#pragma once
#include "account/login/AccountLoginSettings.h"
#include "account/login/CaptchaWindow.h"

struct Toggle;

namespace WendleGameService::UserLogin {

/// Signs in: by name and password, or by a code sent to the phone.
struct UserLoginWindow : CaptchaWindow {
    static constexpr const char *WINDOW_NAME = "UserLogin", *RESOURCE_NAME = "UserLoginWindow";
    static constexpr const char *loginFailedTitle = "登录失败", *agreementErrorMsg = "请阅读并同意协议";
    static void Open(bool closeCurrent);
    static void Open(const Action<Ref<LoginSuccessResponse>>& success, bool closeCurrent);
    static void Open(
        const Action<Ref<LoginSuccessResponse>>& success, const Action<Ref<FailResponse>>& failure, bool closeCurrent);
    // Also true while another window lies on top, since the whole list of shown windows is
    // searched and not just the current one.
    static bool IsOpen() { return ALGUIControl::IsWindowShow(WINDOW_NAME); }
    static void LoginByToken(const Action<Ref<LoginSuccessResponse>>& success, const Action<Ref<FailResponse>>& failure);

    void OnAwake() override;
    void OnShowIng(Ref<Object> arg) override;
    void ClickConfirmBtn() override;
    void ClickRegister();
    void ClickForgotPassword();
    void ClickPlatformLogin();
    void ClickChangModeBtn();

    Ref<InputTextItem> account, passWord;
    Ref<Toggle> agreementBtn, agreeSavedPassBtn;
    Ref<Entity> offical_login, taptap_login, open3839_login;
    // A new window starts on the name and password form.
    bool isPasswordMode = true;
    Ref<Entity> child_AccountPassword, child_ModeVerificationCode;
    Ref<SdfText> modeText;    // of the button that changes between the two
private:
    void ShowMode();
    void Succeed(const Ref<LoginSuccessResponse>& reply);
    void Fail(Ref<FailResponse> failure);
    void SucceedByPlatform(Ref<LoginSuccessResponse> reply);
    void FailByPlatform(Ref<FailResponse> failure);
    Dictionary<LoginChannel, Ref<Entity>> loginChannelMap;
    Action<Ref<LoginSuccessResponse>> loginSuccess;
    Action<Ref<FailResponse>> loginFailed;
};

}    // namespace WendleGameService::UserLogin
