/*
 * Signs a player in by password, by phone code or through another platform. The callbacks of an
 * opening travel in a Listeners object to OnShowIng, which also shows the block of the configured
 * channel and fills the form from the saved account. ClickConfirmBtn sends the request of the
 * current mode, and Succeed or Fail deals with the answer. A platform's sign-in goes another way:
 * its result comes through the static handles of UserBindingWindow, after this window has closed.
 */
#include "account/login/UserLoginWindow.h"
#include "account/anti/AntiWidgets.h"
#include "account/login/AccountLoginSystem.h"
#include "account/login/AccountSystemSaveSystem.h"
#include "account/login/InputTextItem.h"
#include "account/login/TipMessageBox.h"
#include "account/login/UserBindingWindow.h"
#include "account/login/UserRegisterWindow.h"
#include "account/service/ServiceConfig.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"

namespace WendleGameService::UserLogin {

DESCRIBE(UserLoginWindow, CaptchaWindow, account, passWord, agreementBtn, agreeSavedPassBtn, offical_login, taptap_login,
    open3839_login, isPasswordMode, child_AccountPassword, child_ModeVerificationCode, modeText, ClickRegister,
    ClickForgotPassword, ClickPlatformLogin, ClickChangModeBtn);

static const ALGUIControl::OnLoad loginWindow({UserLoginWindow::RESOURCE_NAME, UserLoginWindow::WINDOW_NAME});

namespace {
// An Action can itself be empty, so the optional is needed to tell "no callback given" from
// "given, but empty".
struct Listeners : Object {
    Action<Ref<LoginSuccessResponse>> success;
    optional<Action<Ref<FailResponse>>> failure;    // none: the one of the last opening stays
};
void OpenLogin(
    const Action<Ref<LoginSuccessResponse>>& success, const optional<Action<Ref<FailResponse>>>& failure, bool closeCurrent) {
    auto listeners = New<Listeners>();
    listeners->success = success;
    listeners->failure = failure;
    ALGUIControl::OpenWindow(UserLoginWindow::WINDOW_NAME, closeCurrent, listeners);
}
}    // namespace

// The success callback is replaced by an empty one, while the failure callback counts as not given
// and stays.
void UserLoginWindow::Open(bool closeCurrent) { OpenLogin({}, {}, closeCurrent); }
void UserLoginWindow::Open(const Action<Ref<LoginSuccessResponse>>& success, bool closeCurrent) {
    OpenLogin(success, {}, closeCurrent);
}
// Here an empty failure callback still counts as given, and so takes the place of the earlier one.
void UserLoginWindow::Open(
    const Action<Ref<LoginSuccessResponse>>& success, const Action<Ref<FailResponse>>& failure, bool closeCurrent) {
    OpenLogin(success, failure, closeCurrent);
}
// Works without the window: the answer goes straight to the two callbacks, with no greeting and
// without the clean-up that Fail does.
void UserLoginWindow::LoginByToken(const Action<Ref<LoginSuccessResponse>>& success, const Action<Ref<FailResponse>>& failure) {
    Visitor::user->LoginWithToken(Visitor::user->Token(), success, failure);
}

void UserLoginWindow::OnAwake() {
    SetCaretWidths({account, passWord});
    // The enter key does not pass through the confirm button, so locking that button is not
    // enough: BeginAsking in ClickConfirmBtn holds back the second request.
    passWord->_inputField->onSubmit += {Weak(this), [this](const string&) { ClickConfirmBtn(); }};
    passWord->onCheckFormat += {Weak(this), [this] {    // an input method may have made words of it, and he sees only dots
        const string password = passWord->GetInputValue();
        // An empty field is not reported, so the player can pass through it without an error.
        if (!password.empty() && !ServiceFormatConfig::Instance()->CheckMatchForPassWord(password))
            passWord->ShowError(UserRegisterWindow::passWordFormatErrorMsg);
    }};
    // A new channel needs its block here; for one that is not in the map OnShowIng logs an error
    // and leaves all blocks hidden.
    loginChannelMap = {
        {LoginChannel::OFFICAL, offical_login}, {LoginChannel::TAPTAP, taptap_login}, {LoginChannel::OPEN3839, open3839_login}};
}
void UserLoginWindow::OnShowIng(Ref<Object> arg) {
    ShowIdleButton();
    // Succeed closes the window without unlocking the button, so this is where it becomes usable
    // again.
    EndAsking();
    for (auto& [channel, block] : loginChannelMap) block->SetActive(false);
    const auto channel = AccountLoginSettings::Instance()->loginChannel;
    if (auto block = loginChannelMap.Get(channel)) block->SetActive(true);
    else LogError("未支持的登录渠道: {0}", channel);

    auto listeners = As<Listeners>(arg);
    // The success callback belongs to one opening and is replaced each time, the failure callback
    // only if a new one was given.
    loginSuccess = listeners ? listeners->success : Action<Ref<LoginSuccessResponse>>();
    if (listeners && listeners->failure) loginFailed = *listeners->failure;

    const string name = AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_account);
    const string password = AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password);
    account->SetInpuValue(name);
    passWord->SetInpuValue(password);
    // ClickConfirmBtn saves a name only after a sign-in with this box ticked, so a saved name
    // brings the tick back.
    agreementBtn->IsOn(!name.empty());
    agreeSavedPassBtn->IsOn(!password.empty());
    // isPasswordMode is not reset, so the window comes back in the mode it was last in.
    ShowMode();
}
void UserLoginWindow::ShowMode() {
    child_AccountPassword->SetActive(isPasswordMode);
    child_ModeVerificationCode->SetActive(!isPasswordMode);
    auto texts = LocalizationManager::Instance();
    // The button names the mode it leads to, not the current one: in password mode it offers the
    // phone.
    modeText->text = isPasswordMode ? texts->CheckLocalization("手机登录", "UI_Login_ByPhone")
                                    : texts->CheckLocalization("密码登录", "UI_Login_ByPassword");
}
void UserLoginWindow::ClickChangModeBtn() {
    isPasswordMode = !isPasswordMode;
    ShowMode();
}

void UserLoginWindow::ClickConfirmBtn() {
    if (!agreementBtn->IsOn()) return InformationWindow::Open(loginFailedTitle, agreementErrorMsg);
    // Comes after the agreement check, whose early return would otherwise leave the button locked.
    if (!BeginAsking()) return;
    AccountLoginSystem::Instance()->curLoginChannel = LoginChannel::OFFICAL;
    // As it is now: until the answer he can type on. By phone he may be somebody else than the password's owner
    const string name = account->GetInputValue(), password = passWord->GetInputValue(),
                 remembered = isPasswordMode && agreeSavedPassBtn->IsOn() ? password : "";
    const Action<Ref<LoginSuccessResponse>> success{this, [=, this](const Ref<LoginSuccessResponse>& reply) {
        Visitor::user->SaveAccountAndPassWord(name, remembered);
        // Reading back shows whether the password was really stored. With the box unticked,
        // remembered is "" and so is the value read, and no message appears; if "abc" was to be
        // kept and "" comes back, the player is told.
        if (AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password) != remembered)
            AntiMessageBoard::ShowMessage(Localized("电脑的密钥环没有打开，密码这次没能记住。"), MessageBoardType::Normal);
        Succeed(reply);
    }};
    const Action<Ref<FailResponse>> failure{this, &UserLoginWindow::Fail};
    if (isPasswordMode) Visitor::user->Login(name, password, success, failure);
    else Visitor::user->PhoneCaptchaLogin(phoneNumber->GetInputValue(), verificationCode->GetInputValue(), success, failure);
}
// The window is told to close before the caller hears of the success, so a window that the
// callback opens is not the one closed here.
void UserLoginWindow::Succeed(const Ref<LoginSuccessResponse>& reply) {
    SetScreenClose();
    loginSuccess(reply);
    TipMessageBox::Open(reply);
}
// Leaves the window open with what was typed and unlocks the button for another try. The token is
// emptied before loginFailed runs, so the listener already finds the player signed out.
void UserLoginWindow::Fail(Ref<FailResponse> failure) {
    EndAsking();
    Log("登录失败 {0} {1}", failure->code, failure->message);
    Visitor::user->Token("");
    loginFailed(failure);
    InformationWindow::Open(loginFailedTitle, failure->Sentence());
    if (!failure->code.empty())
        Visitor::user->ClearAccountAndPassWord();    // without an answer nobody has said that they are wrong
}

void UserLoginWindow::ClickRegister() {
    // The listener runs when the registration closes and carries its own copies of both callbacks,
    // because this window's members may have been replaced by then.
    UserRegisterWindow::Open({this,
                                 [this, success = loginSuccess, failure = loginFailed] {
        if (Visitor::user->IsLoginOnline()) return;    // he had pressed the other button before, and is in by now
        // Must come before the fields are filled: OnShowIng writes the saved account into them,
        // and the new name and password have to win over it.
        Open(success, failure, true);
        const auto [name, password] =
            Cast<UserRegisterWindow>(ALGUIControl::GetWindow(UserRegisterWindow::WINDOW_NAME))->TakeNew();
        // Without a new account the form keeps what OnShowIng has filled in.
        if (name.empty()) return;
        isPasswordMode = true;    // he may have come from the phone's form
        ShowMode();
        account->SetInpuValue(name);
        passWord->SetInpuValue(password);
        agreementBtn->IsOn(true);    // he has just agreed
    }},
        true);
}
void UserLoginWindow::ClickForgotPassword() { LoginConfig::ForgotPassword(); }

// ---- other platforms

void UserLoginWindow::ClickPlatformLogin() {
    try {
        AccountLoginSystem::Instance()->curLoginChannel = AccountLoginSettings::Instance()->loginChannel;
        // Both handles are set before the platform's program is started, since its result arrives
        // through them.
        UserBindingWindow::onBindingSuccess() = {this, &UserLoginWindow::SucceedByPlatform};
        UserBindingWindow::onBindingFailure() = {this, &UserLoginWindow::FailByPlatform};
        AccountBridge::StartPlatformLogin();
    } catch (const std::exception& error) { LogError("UserLoginWindow: 登录 - {0}", error.what()); }
    // Reached after an exception too: the error is logged and the window closes all the same.
    SetScreenClose();
}
// Closes nothing, unlike Succeed, because ClickPlatformLogin has already done so.
void UserLoginWindow::SucceedByPlatform(Ref<LoginSuccessResponse> reply) {
    loginSuccess(reply);
    TipMessageBox::Open(reply);
}
// Needs no EndAsking, as the platform's route does not go through BeginAsking. A failure without a
// code leaves the saved account alone, as in Fail.
void UserLoginWindow::FailByPlatform(Ref<FailResponse> failure) {
    loginFailed(failure);
    InformationWindow::Open(loginFailedTitle, failure->Sentence());
    if (!failure->code.empty()) Visitor::user->ClearAccountAndPassWord();
}

}    // namespace WendleGameService::UserLogin
