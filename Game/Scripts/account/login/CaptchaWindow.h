#pragma once
#include "account/login/ALGUIControl.h"

struct Button;

namespace WendleGameService {
struct LoginSuccessResponse;
struct FailResponse;
}

namespace WendleGameService::UserLogin {

struct InputTextItem;

/// What a window is opened with that says when it closes.
struct CloseListener : Object {
    Action<> onClose;
};

/// What the windows around an account have in common: a phone number, the code that is sent to it, and one question to
/// the services.
struct CaptchaWindow : ALWindow {
    static constexpr const char *dialogTitle = "错误", *phoneFormatErrorMsg = "手机号格式错误",
                                *verificationCodeErrorMsg = "验证码不能为空";

    void OnDestroy() override;
    void ClickSendSmsBtn();
    virtual void ClickConfirmBtn() {}

    Ref<InputTextItem> phoneNumber, verificationCode;
    Ref<Button> sendSmsBtn, confirmBtn;
    Ref<SdfText> sendSmsBtnText;
    float secound = 60;    // until the next code may be asked for

protected:
    bool IsPhone() const;
    void CheckPhoneFormat();    // when the player leaves the field
    void StartCountdown();      // up to _endTIme
    void ShowIdleButton();
    static void SetCaretWidths(const List<Ref<InputTextItem>>& items);
    /// One question at a time: its button sleeps until the answer. False: the last one is still under way.
    bool BeginAsking();
    void EndAsking();
    double _endTIme = 0;    // Frame::RealTime: the device's clock may be put back
private:
    bool bindinging = false;    // a question is under way
    Routine Countdown(double end);
    RunningRoutine countdown;
};

/// Tells the player what went wrong. What it says stays until it is closed.
struct InformationWindow : ALWindow {
    static constexpr const char *WINDOW_NAME = "Information", *RESOURCE_NAME = "InformationWindow";
    static void Open(const string& title, const string& message);
    static bool IsOpen() { return ALGUIControl::IsWindowShow(WINDOW_NAME); }
    void OnShowIng(Ref<Object> arg) override;
    void ClickConfirmBtn() { SetScreenClose(); }
    Ref<SdfText> _titleInfo, _messageInfo;
};

/// "I have read the agreement and the privacy terms": a row of texts, two of which are links.
struct UsersAndPrivacy : ALBaseObject {
    void OnEnable() override { StartRoutine(LayOut()); }    // each time: the language may have changed
    void ClickUserAgreementBtn();
    void ClickPrvacyProlicyBtn();
    List<Ref<RectTransform>> sortTexts;
    float interval = 0;
private:
    Routine LayOut();
};

}    // namespace WendleGameService::UserLogin
