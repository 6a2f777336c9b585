/*
 * Declares the window that makes an account, along with the messages its checks show. It can be
 * opened as a form, or Register can be called directly without one. The window that opened it
 * learns of the closing through a callback and then fetches the new name and password with
 * TakeNew.
 */
#pragma once
#include "account/login/CaptchaWindow.h"

struct Toggle;

namespace WendleGameService {
struct SuccessResponse;
}

namespace WendleGameService::UserLogin {

/// Makes a new account.
struct UserRegisterWindow : CaptchaWindow {
    static constexpr const char *WINDOW_NAME = "UserRegister", *RESOURCE_NAME = "UserRegisterWindow";
    static constexpr const char *agreementErrorMsg = "请阅读并同意协议",
                                *accountFormatErrorMsg = "帐号格式错误：仅限英文字母、数字、下划线。长度5~15位",
                                *passWordFormatErrorMsg = "密码格式错误：仅限英文字母、数字、下划线。长度8~15位";
    static void Open(const Action<>& onClose, bool closeCurrent);
    static bool IsOpen() { return ALGUIControl::IsWindowShow(WINDOW_NAME); }
    static void Register(const string& account, const string& password, const string& nickName, const string& phone,
        const string& captcha, const Action<Ref<SuccessResponse>>& success, const Action<Ref<FailResponse>>& failure);

    /// Name and password of an account that has just been made, for the one who signs in with it. Once.
    std::pair<string, string> TakeNew() { return std::exchange(made, {}); }

    void OnStart() override;
    void OnShowIng(Ref<Object> arg) override;
    // Also runs when the player goes back without signing up, so being called doesn't mean that an
    // account was made. TakeNew then gives two empty strings.
    void OnClosed() override { onRegistrationClose(); }
    void ClickConfirmBtn() override;
    void ClickBackBtn() { SetScreenClose(); }
    void ClickEyeBtnEvent(bool isOn);    // shows the password

    Ref<InputTextItem> account, passWord;
    Ref<Toggle> agreementBtn, eyeBtn;
private:
    bool IsAccount() const;
    bool IsPassWord() const;
    void Succeed();
    Action<> onRegistrationClose;
    // Filled by a successful registration and emptied by TakeNew, so it is handed out once.
    std::pair<string, string> made;
};

}    // namespace WendleGameService::UserLogin
