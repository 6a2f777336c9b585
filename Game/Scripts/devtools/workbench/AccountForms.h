#pragma once
#include "account/service/ServiceModule.h"
#include "ui/BaseObject.h"

struct Button;
struct InputField;
struct LocalizationLabel;

// A lighter set of screens for accounts, out of small pieces: forms that know whether their text is right, ways to sign
// in made of them, and panels that change between these ways.

/// A field with its rule, and a line for what is wrong.
struct InputFormBase : BaseObject {
    string InputStr() const;
    virtual string CheckTips() const { return {}; }
    void Init();
    virtual bool CheckInput() const { return true; }
    bool CheckToTips();
    void Refuse(const string& why);    // the services did: it stands there until the text is another one
    Ref<LocalizationLabel> text_Tips;
protected:
    virtual const Ref<InputField>& Field() const = 0;
private:
    string refusal, refused;
};
struct AccountInputForm : InputFormBase {
    string CheckTips() const override { return "账号名需5至16位"; }
    bool CheckInput() const override;
    const Ref<InputField>& Field() const override { return input_Account; }
    Ref<InputField> input_Account;
};
/// Of somebody who has one already: also his mail address or phone.
struct AccountLoginInputForm : AccountInputForm {
    string CheckTips() const override { return "需填写账号名/邮箱/手机号"; }
    bool CheckInput() const override { return !InputStr().empty(); }
};
struct PasswordInputForm : InputFormBase {
    string CheckTips() const override { return "密码需8至12位"; }
    bool CheckInput() const override;
    const Ref<InputField>& Field() const override { return input_Password; }
    Ref<InputField> input_Password;
};
/// The same password again; until that one is right it has nothing to say.
struct ConfirmPasswordInputForm : InputFormBase {
    string CheckTips() const override { return "密码不一致"; }
    bool CheckInput() const override {
        return !passwordInput || !passwordInput->CheckInput() || InputStr() == passwordInput->InputStr();
    }
    const Ref<InputField>& Field() const override { return input_ConfirmPassword; }
    Ref<InputField> input_ConfirmPassword;
    Ref<PasswordInputForm> passwordInput;
};
struct PhoneInputForm : InputFormBase {
    string CheckTips() const override { return "输入正确的11位手机号码"; }
    bool CheckInput() const override;
    const Ref<InputField>& Field() const override { return input_Phone; }
    Ref<InputField> input_Phone;
};
struct CaptchaInputForm : InputFormBase {
    string CheckTips() const override { return "输入6位验证码"; }
    bool CheckInput() const override;
    const Ref<InputField>& Field() const override { return input_Captcha; }
    Ref<InputField> input_Captcha;
};

/// Has a code sent to the phone, and not again for a while.
struct CaptchaButtonForm : BaseObject {
    bool CanGetCaptcha() const { return relationInputForm->CheckInput() && !gettingCaptcha && !isAsking; }
    void Init();
    void SetCaptchaButton(bool active);
    void CheckRelationInput() { SetCaptchaButton(CanGetCaptcha()); }
    void UrlToGetCaptcha();
    unsigned waitTime = 60;    // seconds
    Ref<Button> button_GetCaptcha;
    Ref<LocalizationLabel> text_Captcha;
    Ref<InputFormBase> relationInputForm;    // with the number
    string getCaptchaStr = "发送短信验证码", getCaptchaOverStr = "已发送验证码短信";
    bool gettingCaptcha = false;
private:
    Task<> CountDown();
    bool isAsking = false;    // a second tap sends no second code
};

/// One way to sign in or to register.
struct UI_UserModeBase : BaseObject {
    using Reply = Ref<WendleGameService::BaseResponse>;
    virtual void Init();
    virtual bool UserUrl(const Action<Reply>& success, const Action<Reply>& fail);
    virtual void CheckInputToAction();
    virtual void UrlSuccess(Reply reply, const Action<Reply>& callback);
    virtual void UrlFail(Reply reply, const Action<Reply>& callback) { callback(reply); }
    bool CheckAction() const { return checkAction; }
    Task<> ShowTips(string text);
    string switchStr;    // on the button that leads to the next one
    Ref<LocalizationLabel> tipsText;
protected:
    virtual List<Ref<InputFormBase>> Forms() const { return {}; }
    virtual void Ask() {}    // with forms that are all right
    void Answer(const string& text);
    WendleGameService::Fail Failing(const string& before = {});
    bool checkAction = false, isAsking = false;
};
struct UI_AccountLogin : UI_UserModeBase {
    void AutoLogin();    // as last time
    Ref<AccountLoginInputForm> accountInput;
    Ref<PasswordInputForm> passwordInput;
protected:
    List<Ref<InputFormBase>> Forms() const override { return {accountInput, passwordInput}; }
    void Ask() override;
};
struct UI_PhoneModeBase : UI_UserModeBase {
    void Init() override;
    void CheckInputToAction() override;
    Ref<PhoneInputForm> phoneInput;
    Ref<CaptchaInputForm> captchaInput;
    Ref<CaptchaButtonForm> captchaButton;
protected:
    List<Ref<InputFormBase>> Forms() const override { return {phoneInput, captchaInput}; }
};
struct UI_PhoneLogin : UI_PhoneModeBase {
    void Ask() override;
};
struct UI_AccountRegister : UI_UserModeBase {
    Ref<AccountInputForm> accountInput;
    Ref<PasswordInputForm> passwordInput;
    Ref<ConfirmPasswordInputForm> confirmPasswordInput;
protected:
    List<Ref<InputFormBase>> Forms() const override { return {accountInput, passwordInput, confirmPasswordInput}; }
    void Ask() override;
};
struct UI_PhoneRegister : UI_PhoneModeBase {
    void Ask() override;
};

/// Shows one of its modes, and one button that does it.
struct UI_UserBackBase : BaseObject {
    using Reply = UI_UserModeBase::Reply;
    virtual void Init();
    virtual void UpdateAction();
    virtual void UrlSuccess(Reply) {}
    virtual void UrlFail(Reply) {}
    void OnStart() override;
    void Update() override { UpdateAction(); }
    void SwitchMode(bool isInit);
    void SetActionButton(bool isActive);
    void ActionToUrl();
    Ref<Button> button_Action;
    List<Ref<UI_UserModeBase>> modeArr;
    Ref<LocalizationLabel> text_Switch;
    int currentLoginIndex = 0;
protected:
    void ChangeTo(const Ref<UI_UserBackBase>& other);
};
struct UI_RegisterBack;
struct UI_LoginBack : UI_UserBackBase {
    void ToRegisterBack();
    Ref<UI_RegisterBack> registerBack;
    Ref<Button> button_ToRegister;
};
struct UI_RegisterBack : UI_UserBackBase {
    void ReturnToLoginBack() { ChangeTo(loginBack); }
    Ref<UI_LoginBack> loginBack;
};
