/*
 * Holds what the windows with a phone code share, and the error dialog and agreement links that go
 * with them. A click on the send button checks the number, locks the button for a countdown and
 * asks the service for a code. Derived windows put their own request between BeginAsking and
 * EndAsking. The deadline is kept in _endTIme apart from the routine, so a window that is shown
 * again can take up the wait with StartCountdown.
 */
#include "account/login/CaptchaWindow.h"
#include "account/login/AccountLoginSystem.h"
#include "account/login/InputTextItem.h"
#include "account/service/CaptchaModule.h"
#include "account/service/ServiceConfig.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"
#include "ui/Layout.h"

namespace WendleGameService::UserLogin {

DESCRIBE(CaptchaWindow, ALWindow, phoneNumber, verificationCode, sendSmsBtn, confirmBtn, sendSmsBtnText, secound, ClickSendSmsBtn,
    ClickConfirmBtn);
DESCRIBE(InformationWindow, ALWindow, _titleInfo, _messageInfo, ClickConfirmBtn);
DESCRIBE(UsersAndPrivacy, ALBaseObject, sortTexts, interval, ClickUserAgreementBtn, ClickPrvacyProlicyBtn);

static const ALGUIControl::OnLoad information({InformationWindow::RESOURCE_NAME, InformationWindow::WINDOW_NAME});

// ---- codes by phone

bool CaptchaWindow::IsPhone() const { return ServiceFormatConfig::Instance()->CheckMatchForPhone(phoneNumber->GetInputValue()); }
// Only sets an error and does not remove one: InputTextItem::InputEnd has emptied the line before
// it runs this check.
void CaptchaWindow::CheckPhoneFormat() {
    if (!IsPhone()) phoneNumber->ShowError(phoneFormatErrorMsg);
}
void CaptchaWindow::OnDestroy() { StopAllRoutines(); }
void CaptchaWindow::SetCaretWidths(const List<Ref<InputTextItem>>& items) {
    for (auto& item : items) item->SetCaretWidth(AccountLoginSettings::Instance()->caretWidth);
}

void CaptchaWindow::ClickSendSmsBtn() {
    if (!IsPhone()) return InformationWindow::Open(dialogTitle, phoneFormatErrorMsg);
    // The deadline must be set before StartCountdown reads it. The wait begins with the click, not
    // with the reply, and goes on if the request fails.
    _endTIme = Frame::RealTime() + secound;
    StartCountdown();
    Visitor::captchaModule->SendSmsByPhone(phoneNumber->GetInputValue(),
        {Weak(this),
            [this](const Ref<SendSmsSuccessResponse>& reply) {
        Log("请求验证码，发送成功");
        if (!reply->data.empty()) verificationCode->SetInpuValue(reply->data);    // no message will come to the phone
    }},
        {Weak(this), [](const Ref<FailResponse>& failure) { InformationWindow::Open(dialogTitle, failure->Sentence()); }});
}
void CaptchaWindow::StartCountdown() {
    // Two routines would both write to the button, and the one that ends first would unlock it too
    // early.
    countdown.Stop();
    countdown = StartRoutine(Countdown(_endTIme));
}
Routine CaptchaWindow::Countdown(double end) {
    sendSmsBtn->interactable = false;
    // A deadline that has passed, such as the initial 0, skips the loop and frees the button at
    // once. Rounding up shows 1 rather than 0 while 0.4 seconds are left.
    while (Frame::RealTime() < end) {
        sendSmsBtnText->text = Text(int(std::ceil(end - Frame::RealTime())));
        co_await RealSeconds(1);
    }
    ShowIdleButton();
}
void CaptchaWindow::ShowIdleButton() {
    sendSmsBtn->interactable = true;
    sendSmsBtnText->text = LocalizationManager::Instance()->CheckLocalization("获取", "UI_Login_SendCode");
}

// Whoever gets true owes an EndAsking, at the answer or at the latest when the window is next
// shown; until then the confirm button stays locked.
bool CaptchaWindow::BeginAsking() {
    if (std::exchange(bindinging, true)) return false;
    confirmBtn->interactable = false;
    return true;
}
void CaptchaWindow::EndAsking() {
    bindinging = false;
    confirmBtn->interactable = true;
}

// ---- messages

namespace {
struct Information : Object {
    Information(string title, string message) : title(std::move(title)), message(std::move(message)) {}
    string title, message;
};
}
// Passes false for closing the current window, so the form that reports the error stays open with
// its input.
void InformationWindow::Open(const string& title, const string& message) {
    ALGUIControl::OpenWindow(WINDOW_NAME, false, New<Information>(title, message));
}
void InformationWindow::OnShowIng(Ref<Object> arg) {
    auto information = As<Information>(arg);
    if (!information) return;
    // The text is part of its own key: the title "错误" is looked up as "Login_错误".
    _titleInfo->text = Localized(information->title, "Login_" + information->title);
    _messageInfo->text = Localized(information->message, "Login_" + information->message);
}

// ---- the agreement

Routine UsersAndPrivacy::LayOut() {
    co_await NextFrame();
    if (sortTexts.IsEmpty()) co_return;
    LayoutTool::Rebuild(entity);    // as wide as their words now are
    // The first text keeps its place and each later one starts where the one before it ends, plus
    // the interval. From x = 10, with widths 100 and 40 and an interval of 5, the texts stand at
    // 10, 115 and 160. An empty entry takes no room.
    float x = sortTexts[0]->AnchoredPosition().x;
    for (auto& text : sortTexts) {
        if (!text) continue;
        text->AnchoredPosition({x, 0});
        x += text->Size().x + interval;
    }
}
void UsersAndPrivacy::ClickUserAgreementBtn() { LoginConfig::UserAgreement(); }
void UsersAndPrivacy::ClickPrvacyProlicyBtn() { LoginConfig::PrvacyProlicy(); }

}    // namespace WendleGameService::UserLogin
