#include "devtools/workbench/AccountForms.h"
#include "account/service/ServiceConfig.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "ui/Controls.h"
#include <random>

using WendleGameService::AccountPasswordForm, WendleGameService::AccountPasswordRegisterForm,
    WendleGameService::PhoneCaptchaRegisterForm, WendleGameService::PhoneForm;
using WendleGameService::FailResponse, WendleGameService::SuccessResponse, WendleGameService::LoginSuccessResponse,
    WendleGameService::ServiceFormatConfig;

DESCRIBE(InputFormBase, BaseObject, text_Tips);
DESCRIBE(AccountInputForm, InputFormBase, input_Account);
DESCRIBE(AccountLoginInputForm, AccountInputForm);
DESCRIBE(PasswordInputForm, InputFormBase, input_Password);
DESCRIBE(ConfirmPasswordInputForm, InputFormBase, input_ConfirmPassword, (passwordInput));
DESCRIBE(PhoneInputForm, InputFormBase, input_Phone);
DESCRIBE(CaptchaInputForm, InputFormBase, input_Captcha);
DESCRIBE(CaptchaButtonForm, BaseObject, waitTime, button_GetCaptcha, text_Captcha, (relationInputForm), getCaptchaStr,
    getCaptchaOverStr, UrlToGetCaptcha);
DESCRIBE(UI_UserModeBase, BaseObject, switchStr, (tipsText));
DESCRIBE(UI_AccountLogin, UI_UserModeBase, accountInput, passwordInput, AutoLogin);
DESCRIBE(UI_PhoneModeBase, UI_UserModeBase, phoneInput, captchaInput, captchaButton);
DESCRIBE(UI_PhoneLogin, UI_PhoneModeBase);
DESCRIBE(UI_AccountRegister, UI_UserModeBase, accountInput, passwordInput, confirmPasswordInput);
DESCRIBE(UI_PhoneRegister, UI_PhoneModeBase);
DESCRIBE(UI_UserBackBase, BaseObject, button_Action, modeArr, text_Switch, SwitchMode, ActionToUrl);
DESCRIBE(UI_LoginBack, UI_UserBackBase, registerBack, (button_ToRegister), ToRegisterBack);
DESCRIBE(UI_RegisterBack, UI_UserBackBase, loginBack, ReturnToLoginBack);

// ---- forms

string InputFormBase::InputStr() const { return Field()->Text(); }
void InputFormBase::Init() {
    text_Tips->ChangeText("");
    Field()->Text("");
}
bool InputFormBase::CheckToTips() {
    const bool isRight = CheckInput();
    text_Tips->ChangeText(!isRight ? CheckTips() : InputStr() == refused ? refusal : string());
    return isRight;
}
void InputFormBase::Refuse(const string& why) {
    refusal = why;
    refused = InputStr();
    text_Tips->ChangeText(why);
}

static bool HasLength(const string& text, int least, int most) {
    const int length = Utf16Length(text);
    return least <= length && length <= most;
}
bool AccountInputForm::CheckInput() const { return HasLength(InputStr(), 5, 16); }
bool PasswordInputForm::CheckInput() const { return HasLength(InputStr(), 8, 12); }
bool PhoneInputForm::CheckInput() const { return ServiceFormatConfig::Instance()->CheckMatchForPhone(InputStr()); }
bool CaptchaInputForm::CheckInput() const { return ServiceFormatConfig::Instance()->CheckMatchForCaptcha(InputStr()); }

// ---- the code for a phone

void CaptchaButtonForm::Init() {
    button_GetCaptcha->interactable = false;
    text_Captcha->ChangeText(getCaptchaStr);
}
void CaptchaButtonForm::SetCaptchaButton(bool active) {
    button_GetCaptcha->interactable = active;
    if (!gettingCaptcha) text_Captcha->ChangeText(getCaptchaStr);
}
void CaptchaButtonForm::UrlToGetCaptcha() {
    if (!CanGetCaptcha()) return;
    SetCaptchaButton(false);
    isAsking = true;
    Visitor::user->SendSms(New<PhoneForm>(relationInputForm->InputStr()),
        {Weak(this),
            [this](const Ref<SuccessResponse>&) {
        isAsking = false;
        CountDown();
    }},
        {Weak(this), [this](const Ref<FailResponse>& failure) {
        isAsking = false;
        relationInputForm->Refuse(failure->Sentence());
    }});
}
Task<> CaptchaButtonForm::CountDown() {
    gettingCaptcha = true;
    for (unsigned rest = waitTime; rest > 0; --rest) {
        text_Captcha->ChangeText(Format("{0}({1}秒)", getCaptchaOverStr, rest));
        co_await RealSeconds(1);
        if (!text_Captcha) co_return;
    }
    gettingCaptcha = false;
    SetCaptchaButton(true);
}

// ---- ways to sign in

void UI_UserModeBase::Init() {
    for (auto& form : Forms()) form->Init();
}
void UI_UserModeBase::CheckInputToAction() {
    checkAction = true;
    for (auto& form : Forms()) checkAction &= form->CheckToTips();    // each says what it lacks
}
bool UI_UserModeBase::UserUrl(const Action<Reply>&, const Action<Reply>&) {
    if (checkAction && !std::exchange(isAsking, true)) Ask();
    return checkAction;
}
void UI_UserModeBase::UrlSuccess(Reply reply, const Action<Reply>& callback) {
    callback(reply);
    Log("{0}", reply->message);
    CheckInputToAction();
}
Task<> UI_UserModeBase::ShowTips(string text) {
    if (!tipsText) co_return;
    tipsText->ChangeText(text);
    co_await RealSeconds(3);
    if (tipsText) tipsText->ChangeText("");
}
void UI_UserModeBase::Answer(const string& text) {
    isAsking = false;
    ShowTips(text);
}
WendleGameService::Fail UI_UserModeBase::Failing(const string& before) {
    return {Weak(this), [this, before](const Ref<FailResponse>& failure) { Answer(before + failure->Sentence()); }};
}

static string SignedIn() { return "登录成功：" + Visitor::user->UserId(); }
static constexpr const char *Registered = "注册成功，请返回登录", *NotRegistered = "注册失败：";

void UI_AccountLogin::Ask() {
    Visitor::user->Login(New<AccountPasswordForm>(accountInput->InputStr(), passwordInput->InputStr(), 0),
        {Weak(this), [this](const Ref<LoginSuccessResponse>&) { Answer(SignedIn()); }}, Failing());
}
void UI_AccountLogin::AutoLogin() {
    const string token = Visitor::user->Token();
    if (token.empty()) ShowTips("Token不存在，请重新登录");
    else
        Visitor::user->LoginWithToken(
            token, {Weak(this), [this](const Ref<LoginSuccessResponse>&) { Answer(SignedIn()); }}, Failing());
}
void UI_AccountRegister::Ask() {
    Visitor::user->Register(New<AccountPasswordRegisterForm>(accountInput->InputStr(), passwordInput->InputStr(), "测试"),
        {Weak(this), [this](const Ref<SuccessResponse>&) { Answer(Registered); }}, Failing(NotRegistered));
}

void UI_PhoneModeBase::Init() {
    UI_UserModeBase::Init();
    captchaButton->Init();
}
void UI_PhoneModeBase::CheckInputToAction() {
    UI_UserModeBase::CheckInputToAction();
    captchaButton->CheckRelationInput();
}
void UI_PhoneLogin::Ask() {
    isAsking = false;
    LogError("该接口已经移除");
}

/// Who registers by phone signs in by a code. Nobody needs to know this one, so nobody can.
static string PasswordOfNobody() {
    static constexpr string_view Letters = "abcdefghijkmnopqrstuvwxyzABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::random_device dice;
    string password;
    while (password.size() < 12) password += Letters[std::uniform_int_distribution<size_t>(0, Letters.size() - 1)(dice)];
    return password;
}
void UI_PhoneRegister::Ask() {
    Visitor::user->Register(New<PhoneCaptchaRegisterForm>(phoneInput->InputStr(), captchaInput->InputStr(), PasswordOfNobody()),
        {Weak(this), [this](const Ref<SuccessResponse>&) { Answer(Registered); }}, Failing(NotRegistered));
}

// ---- panels

void UI_UserBackBase::OnStart() {
    BaseObject::OnStart();
    Init();
}
void UI_UserBackBase::Init() {
    currentLoginIndex = modeArr.Count() - 1;
    SwitchMode(true);
}
void UI_UserBackBase::SwitchMode(bool isInit) {
    currentLoginIndex = (currentLoginIndex + 1) % modeArr.Count();
    for (auto& mode : modeArr) {
        if (isInit) mode->Init();
        mode->entity->SetActive(false);
    }
    const auto shown = modeArr[currentLoginIndex];
    shown->entity->SetActive(true);
    text_Switch->ChangeText(shown->switchStr);
    shown->CheckInputToAction();
}
void UI_UserBackBase::UpdateAction() {
    const auto shown = modeArr[currentLoginIndex];
    shown->CheckInputToAction();
    SetActionButton(shown->CheckAction());
}
void UI_UserBackBase::SetActionButton(bool isActive) { button_Action->interactable = isActive; }
void UI_UserBackBase::ActionToUrl() {
    modeArr[currentLoginIndex]->UserUrl({Weak(this), &UI_UserBackBase::UrlSuccess}, {Weak(this), &UI_UserBackBase::UrlFail});
}
void UI_UserBackBase::ChangeTo(const Ref<UI_UserBackBase>& other) {
    other->entity->SetActive(true);
    entity->SetActive(false);
}
void UI_LoginBack::ToRegisterBack() { ChangeTo(registerBack); }
