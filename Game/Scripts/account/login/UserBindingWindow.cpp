/*
 * Binds a phone in one of two modes, which OnShowIng chooses by whether an AppThirdAuth came with
 * the opening. Without one, the form sends phone and code to UpdatePhone for the account that is
 * signed in. With one, ThriderLogin tries the platform's sign-in first and shows the form only if
 * nothing is bound yet; BindAccount then fetches a token and signs in with it. Results go out
 * through static handles, which last longer than one opening.
 */
#include "account/login/UserBindingWindow.h"
#include "account/login/InputTextItem.h"
#include "account/login/TipMessageBox.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"

namespace WendleGameService::UserLogin {

DESCRIBE(UserBindingWindow, CaptchaWindow, loginInterface, ClickBackBtn);

static const ALGUIControl::OnLoad bindingWindow({UserBindingWindow::RESOURCE_NAME, UserBindingWindow::WINDOW_NAME});

constexpr const char* PhoneIsTaken = "1906";

namespace {
struct Wish : CloseListener {
    Ref<AppThirdAuth> appThirdAuth;    // none: the phone only
};
void OpenBinding(Ref<AppThirdAuth> appThirdAuth, const Action<>& onClose, bool closeCurrent) {
    auto wish = New<Wish>();
    wish->appThirdAuth = appThirdAuth;
    wish->onClose = onClose;
    ALGUIControl::OpenWindow(UserBindingWindow::WINDOW_NAME, closeCurrent, wish);
}
}    // namespace

void UserBindingWindow::Open(Ref<AppThirdAuth> appThirdAuth, const Action<>& onClose, bool closeCurrent) {
    OpenBinding(appThirdAuth, onClose, closeCurrent);
}
void UserBindingWindow::OpenForPhoneBind(const Action<>& onSuccess, const Action<>& onClose, bool closeCurrent) {
    // Only this way of opening sets the handle; the plain Open leaves it as it was.
    onPhoneBindSuccess() = onSuccess;
    OpenBinding(nullptr, onClose, closeCurrent);
}
Action<Ref<LoginSuccessResponse>>& UserBindingWindow::onBindingSuccess() {
    static PerGame<Action<Ref<LoginSuccessResponse>>> handle;
    return handle;
}
Action<Ref<FailResponse>>& UserBindingWindow::onBindingFailure() {
    static PerGame<Action<Ref<FailResponse>>> handle;
    return handle;
}
Action<>& UserBindingWindow::onBindingClose() {
    static PerGame<Action<>> handle;
    return handle;
}
Action<>& UserBindingWindow::onPhoneBindSuccess() {
    static PerGame<Action<>> handle;
    return handle;
}

void UserBindingWindow::OnStart() {
    SetCaretWidths({phoneNumber, verificationCode});
    phoneNumber->onCheckFormat += {Weak(this), [this] { CheckPhoneFormat(); }};
}
void UserBindingWindow::OnShowIng(Ref<Object> arg) {
    auto wish = As<Wish>(arg);
    // An opening without a Wish empties the handle, so that a listener from an earlier opening is
    // not called when this one closes.
    onBindingClose() = wish ? wish->onClose : Action<>();
    appThirdAuth = wish ? wish->appThirdAuth : nullptr;
    isPhoneBindMode = !appThirdAuth;
    loginInterface->SetActive(isPhoneBindMode);
    // The window may have been closed during a request, with the button still locked.
    EndAsking();
    // Takes up the wait that _endTIme still holds: shown again 20 seconds into a wait of 60, the
    // button counts on from 40.
    StartCountdown();
    if (!isPhoneBindMode) ThriderLogin();
}
// Runs after a success as well as after the back button, so onClose alone does not tell how the
// binding went.
void UserBindingWindow::OnClosed() { onBindingClose()(); }

void UserBindingWindow::ThriderLogin() {
    const Action<Ref<FailResponse>> refuse{this, &UserBindingWindow::RefusePlatform};
    Visitor::user->ThriderLogin(New<AccountAppThirdAuthForm>(appThirdAuth),
        {this,
            [this, refuse](const Ref<ThirdLoginSuccessResponse>& reply) {
        if (!reply->data) return;
        // The token is kept in both cases. If the account is already bound, the window closes and
        // the token signs the player in; if not, the form appears and the rest waits for
        // ClickConfirmBtn.
        Visitor::user->Token(reply->data->token);
        if (!reply->data->bindStatus) return loginInterface->SetActive(true);
        SetScreenClose();
        Visitor::user->LoginWithToken(reply->data->token, {this, &UserBindingWindow::LoginSuccess}, refuse);
    }},
        refuse);
}
// ThriderLogin may already have set a token when LoginWithToken fails, so it is emptied here.
void UserBindingWindow::RefusePlatform(Ref<FailResponse> failure) {
    Log("登录失败 {0} {1}", failure->code, failure->message);
    Visitor::user->Token("");
    InformationWindow::Open(bindingFailedTitle, failure->Sentence());
}

void UserBindingWindow::ClickConfirmBtn() {
    const string phone = phoneNumber->GetInputValue(), code = verificationCode->GetInputValue();
    if (!IsPhone()) return InformationWindow::Open(dialogTitle, phoneFormatErrorMsg);
    if (code.empty()) return InformationWindow::Open(dialogTitle, verificationCodeErrorMsg);
    // Comes after the checks of the input: a return between BeginAsking and the request would
    // leave the button locked, with no answer to free it.
    if (!BeginAsking()) return;
    if (!isPhoneBindMode) return BindAccount(phone, code);
    Visitor::user->UpdatePhone(phone, code,
        {this,
            [this](const Ref<SuccessResponse>&) {
        EndAsking();
        SetScreenClose();
        // Called last, when this window has been told to close, so the listener may open another
        // one.
        onPhoneBindSuccess()();
    }},
        {this, &UserBindingWindow::BindingFail});
}
// Two requests in a row under one BeginAsking. The first reply does not unlock the button; that is
// left to LoginSuccess or BindingFail, whichever ends the chain.
void UserBindingWindow::BindAccount(const string& phone, const string& code) {
    Visitor::user->ThriderBindingAccount(New<AccountBindingForm>(phone, code, appThirdAuth),
        {this,
            [this](const Ref<ThirdLoginSuccessResponse>& reply) {
        const string token = reply->data ? reply->data->token : "";
        Visitor::user->Token(token);
        Visitor::user->LoginWithToken(token, {this, &UserBindingWindow::LoginSuccess}, {this, &UserBindingWindow::BindingFail});
    }},
        {this, &UserBindingWindow::BindingFail});
}
// The common end of both platform routes. ThriderLogin has closed the window by now, BindAccount
// has not, so it is closed here.
void UserBindingWindow::LoginSuccess(Ref<LoginSuccessResponse> reply) {
    SetScreenClose();
    TipMessageBox::Open(reply);
    EndAsking();
    Log("[UserBindingWindow] BindingSuccess");
    onBindingSuccess()(reply);
}
// The window stays open, and EndAsking frees the button so that the player can correct the phone
// or the code and try again. The failure's code decides only the title of the dialog.
void UserBindingWindow::BindingFail(Ref<FailResponse> failure) {
    Log("[UserBindingWindow] BindingFail");
    EndAsking();
    InformationWindow::Open(failure->code == PhoneIsTaken ? bindingFailedTitle : dialogTitle, failure->Sentence());
    onBindingFailure()(failure);
}

}    // namespace WendleGameService::UserLogin
