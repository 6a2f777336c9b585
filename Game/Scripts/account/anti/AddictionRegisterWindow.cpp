/*
 * Asks for a player's name and identity card number and has a service check them. ClickConfirmBtn
 * tests the input, then StartRequestRegister sends it, waits for the answer and asks the user
 * service whether a birthday is known by now. Either success informs AntiAddictionSystem and
 * closes the window; otherwise a message appears and the player can try again. While a request
 * runs, the canvas group is not interactable, and this state also guards against a second press.
 */
#include "account/anti/AddictionRegisterWindow.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AntiSaveDB.h"
#include "account/anti/AntiUtil.h"
#include "account/anti/AntiWidgets.h"
#include "account/login/InputTextItem.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "net/Web.h"
#include "resources/Device.h"
#include "script/Program.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"

DESCRIBE(AddictionRegisterWindow, AntiWindow, nameInputField, idInputField, registerTipText, errorText, loading, canvasGroup,
    ClickConfirmBtn, ClickCancelBtn, CloseError);

static const AntiGUIControl::OnLoad cardWindow({AddictionRegisterWindow::RESOURCE_NAME, AddictionRegisterWindow::WINDOW_NAME});

namespace {
struct CardInfo {
    string cardNo, realName, projectName, ai, userId;
};
struct RealNameResult {
    string result;    // "1": right; "3": it takes a while
    string realname, idcard, error_code, reason;
    bool isok = false;
};
}    // namespace
DESCRIBE(CardInfo, void, cardNo, realName, projectName, ai, userId);
DESCRIBE(RealNameResult, void, result, realname, idcard, error_code, reason, isok);

// Does nothing while the window is closed, since the request runs on the open window and reports
// there.
void AddictionRegisterWindow::Internal_RequestRegister(
    const string& cardName, const string& cardNum, const string& ai, const string& userId) {
    if (IsOpen())
        Cast<AddictionRegisterWindow>(AntiGUIControl::GetWindow(WINDOW_NAME))
            ->StartRequestRegister(cardName, cardNum, ai, userId);
}

// Clears what an earlier showing may have left: name, number, error and the loading state. The
// Close button is hidden, so the player leaves by registering or by ClickCancelBtn.
void AddictionRegisterWindow::OnShowIng(Ref<Object>) {
    entity->Find("Close")->SetActive(false);
    registerTipText->text = AntiSetting::RegisterTips();
    nameInputField->SetInpuValue("");
    idInputField->SetInpuValue("");
    CloseError();
    SetLoading(false);
}

/// At the workbench nobody plays: the services know nobody whose age they could keep.
static bool IsSample() { return Program::Has("--gallery"); }

void AddictionRegisterWindow::ClickConfirmBtn() {
    // Trimmed first, so that input of spaces alone counts as empty.
    const string name = Trim(nameInputField->GetInputValue()), number = Trim(idInputField->GetInputValue());
    if (name.empty()) return ShowError(Localized("身份证姓名不能为空", "UI_RealName_NoName"));
    if (number.empty()) return ShowError(Localized("请输入正确的身份证号码", "UI_RealName_NoNumber"));
    // The group is not interactable while a request is under way, so pressing again sends nothing.
    // The card number goes in twice, as cardNum and as ai.
    if (canvasGroup->interactable) StartRequestRegister(name, number, number, AntiAddictionSystem::Instance()->UserId());
}
// Refusing to register ends the program, except at the workbench, where only the window closes.
void AddictionRegisterWindow::ClickCancelBtn() {
    Log("关闭游戏");
    SetScreenClose();
    if (!IsSample()) Program::Quit();
}
void AddictionRegisterWindow::ShowError(const string& content) {
    errorText->text = content;
    // Drops the pending call of an earlier error. Otherwise, with errors at 0 and 1.5, the second
    // would vanish at 2 instead of 3.5.
    CancelInvoke("CloseError");
    Invoke("CloseError", 2);
}
void AddictionRegisterWindow::CloseError() { errorText->text = ""; }
void AddictionRegisterWindow::SetLoading(bool show) {
    loading->SetActive(show);
    canvasGroup->interactable = !show;
}

/// Services on this computer need none.
static bool HasNetworkTo(const string& url) {
    // Loopback addresses work without any network, so they pass even when the device reports none.
    return Device::Network() != Reachability::None || Contains(url, "://127.") || Contains(url, "://localhost");
}

// The texts are taken by value because the coroutine outlives the call: after the first co_await,
// references to the caller's strings could dangle.
Task<> AddictionRegisterWindow::StartRequestRegister(string cardName, string cardNum, string ai, string userId) {
    if (IsSample()) {
        // At the workbench the card number is only checked for its form, and no request leaves the
        // machine.
        if (!AntiUtil::CheckIDCard18(cardNum)) co_return ShowError(Localized("请输入正确的身份证号码", "UI_RealName_NoNumber"));
        AntiAddictionSystem::Instance()->Internal_RegisterSuccess(cardNum);
        co_return SetScreenClose();
    }
    if (!HasNetworkTo(AntiSetting::isRealIdUrl())) co_return AntiMessageBoard::ShowMessage(Localized("无网络连接"));
    SetLoading(true);
    auto request = New<WebRequest>("POST", AntiSetting::isRealIdUrl(),
        ToJson(CardInfo{cardNum, cardName, AntiSetting::Instance()->projectName, ai, userId}));
    Log("请求实名制地址：{0}", request->url);
    request->headers = {{"Content-Type", "application/json;charset=utf-8"},
        {"token", Visitor::user->Token()}};    // players tell only their own age
    const auto reply = co_await request->Send();
    // Stays empty if the request fails or the body cannot be read, which later leads to the
    // message about the network.
    RealNameResult result;
    if (reply.IsOk()) {
        try {
            result = FromJson<RealNameResult>(reply.body);
        } catch (const std::exception&) {}    // what is wrong with it would bring the name into the log
    }
    // Logs only the status and the result code, as the reply may hold the name and card number.
    Log("实名制请求返回的信息：{0} {1}", reply.status, result.result);
    // Both must agree: "1" with isok false counts as a wrong card unless the birthday turns out to
    // be known.
    const bool isRight = result.result == "1" && result.isok;
    const bool isKnown = co_await IsKnownAlready();    // also where the answer has got lost
    // Comes before the check below, so that an early return does not leave the window locked.
    SetLoading(false);
    // During the waits the window may have closed or another player may have logged in; the answer
    // then no longer concerns what is on screen.
    if (!IsOpened() || Visitor::user->UserId() != userId) co_return;
    if (isRight || isKnown) {
        // A right answer brings the card number along. If only the birthday is known,
        // IsKnownAlready has just stored it, and the system starts over with it.
        if (isRight) AntiAddictionSystem::Instance()->Internal_RegisterSuccess(result.idcard);
        else AntiAddictionSystem::Instance()->RestartSystem();
        SetScreenClose();
    } else if (result.result.empty())
        AntiMessageBoard::ShowMessage(Localized("请求错误，请确定网络状态并重新尝试！", "UI_RealName_NoAnswer"));
    else if (result.result == "3")
        AntiMessageBoard::ShowMessage(
            Localized("身份实名认证中，当前无法进入，如多次尝试验证失败，建议24小时后重试", "UI_RealName_Waits"));
    else AntiMessageBoard::ShowMessage(Localized("身份证错误或身份证姓名不匹配！请重新认证！", "UI_RealName_Wrong"));
}
// Also stores the birthday it finds, so it has to finish before RestartSystem. An empty answer
// leaves the stored one as it was.
Task<bool> AddictionRegisterWindow::IsKnownAlready() {
    const string birthday = co_await Visitor::user->AskBirthDay();
    if (!birthday.empty()) AntiSaveDB::BirthDay(birthday);
    co_return !birthday.empty();
}
