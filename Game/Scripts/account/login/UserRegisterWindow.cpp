/*
 * Runs the form for a new account. Opening wraps the caller's callback in a listener, which
 * OnShowIng takes out again and which is called when the window closes. Fields report their own
 * format errors while the player fills them in, and confirming checks the whole form once more
 * before one request goes out. Success keeps the new name and password for the login, empties the
 * form and closes the window; failure leaves everything typed in place.
 */
#include "account/login/UserRegisterWindow.h"
#include "account/anti/AntiWidgets.h"
#include "account/login/InputTextItem.h"
#include "account/service/ServiceConfig.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"

namespace WendleGameService::UserLogin {

DESCRIBE(UserRegisterWindow, CaptchaWindow, account, passWord, agreementBtn, eyeBtn, ClickBackBtn, ClickEyeBtnEvent);

// Registers the window while the program loads, so the name is known when the kit copies its list.
// The template's name comes first, the window's second.
static const ALGUIControl::OnLoad registerWindow({UserRegisterWindow::RESOURCE_NAME, UserRegisterWindow::WINDOW_NAME});

void UserRegisterWindow::Open(const Action<>& onClose, bool closeCurrent) {
    // A window is opened with a single Object as argument, so the action travels inside one.
    auto listener = New<CloseListener>();
    listener->onClose = onClose;
    ALGUIControl::OpenWindow(WINDOW_NAME, closeCurrent, listener);
}
void UserRegisterWindow::Register(const string& account, const string& password, const string& nickName, const string& phone,
    const string& captcha, const Action<Ref<SuccessResponse>>& success, const Action<Ref<FailResponse>>& failure) {
    Visitor::user->Register(New<AccountPasswordRegisterForm>(account, password, nickName, phone, captcha), success, failure);
}

bool UserRegisterWindow::IsAccount() const {
    return ServiceFormatConfig::Instance()->CheckMatchForAccount(account->GetInputValue());
}
bool UserRegisterWindow::IsPassWord() const {
    return ServiceFormatConfig::Instance()->CheckMatchForPassWord(passWord->GetInputValue());
}

void UserRegisterWindow::OnStart() {
    account->onCheckFormat += {Weak(this), [this] {
        if (!IsAccount()) account->ShowError(accountFormatErrorMsg);
    }};
    passWord->onCheckFormat += {Weak(this), [this] {
        if (!IsPassWord()) passWord->ShowError(passWordFormatErrorMsg);
    }};
    // The phone is optional, so an empty field is no error here.
    phoneNumber->onCheckFormat += {Weak(this), [this] {
        if (!phoneNumber->GetInputValue().empty()) CheckPhoneFormat();
    }};
    eyeBtn->onChange += {Weak(this), &UserRegisterWindow::ClickEyeBtnEvent};
    SetCaretWidths({account, passWord, phoneNumber, verificationCode});
}
void UserRegisterWindow::OnShowIng(Ref<Object> arg) {
    auto listener = As<CloseListener>(arg);
    // Replaces the callback of an earlier showing, since the window is kept and used again.
    // Without a listener it becomes an empty action.
    onRegistrationClose = listener ? listener->onClose : Action<>();
    EndAsking();
    StartCountdown();
}
void UserRegisterWindow::ClickEyeBtnEvent(bool isOn) {
    passWord->SetContentType(isOn ? ContentType::Standard : ContentType::Password);
}

void UserRegisterWindow::ClickConfirmBtn() {
    const bool hasPhone = !phoneNumber->GetInputValue().empty(), hasCode = !verificationCode->GetInputValue().empty();
    // The first match wins, so the order decides which of several problems is named. With phone
    // and code both empty the last two checks are skipped and the account is made without a phone;
    // a code alone still leads to the phone check.
    const char* problem = !agreementBtn->IsOn()                 ? agreementErrorMsg
                          : !IsAccount()                        ? accountFormatErrorMsg
                          : !IsPassWord()                       ? passWordFormatErrorMsg
                          : (hasPhone || hasCode) && !IsPhone() ? phoneFormatErrorMsg
                          : hasPhone && !hasCode                ? verificationCodeErrorMsg
                                                                : nullptr;    // not everybody has a phone of this country
    if (problem) return InformationWindow::Open(dialogTitle, problem);
    // Comes after the checks, because a form turned down there returns without an EndAsking and
    // would otherwise stay locked.
    if (!BeginAsking()) return;
    const std::pair wished(account->GetInputValue(), passWord->GetInputValue());    // until the answer he can type on
    Register(wished.first, wished.second, "", phoneNumber->GetInputValue(), verificationCode->GetInputValue(),
        {Weak(this),
            [this, wished](const Ref<SuccessResponse>&) {
        // Has to be set before Succeed, which closes the window and so calls onRegistrationClose.
        // A listener that calls TakeNew there would otherwise get two empty strings.
        made = wished;
        Succeed();
    }},
        {Weak(this), [this](const Ref<FailResponse>& failure) {
        EndAsking();
        InformationWindow::Open(dialogTitle, failure->Sentence());
    }});
}

void UserRegisterWindow::Succeed() {
    EndAsking();
    for (auto& field : {account, passWord, phoneNumber, verificationCode})
        field->SetInpuValue("");    // the next one at this device signs up anew
    agreementBtn->IsOn(false);
    SetScreenClose();
    AntiMessageBoard::ShowMessage(Localized("注册成功！点“登录”就能上岛啦。", "UI_Register_Done"), MessageBoardType::Normal);
}

}    // namespace WendleGameService::UserLogin
