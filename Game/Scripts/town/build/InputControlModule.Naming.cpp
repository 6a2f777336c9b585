/*
 * Asks the player for an island name, a signature or the reason for a report, and passes the
 * answer on from the window's confirm callback. A new name is validated, then confirmed in a
 * second window unless it is the first one, and set by a coroutine. The caller's taskSuccess runs
 * only after the player module has accepted the name or signature.
 */
#include "config/settings/GlobalSettingCfg.h"
#include "core/Whim.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "player/StringValidator.h"
#include "town/build/InputControlModule.h"
#include "ui/AlertWindow.h"
#include "ui/InputTextWindow.h"
#include "ui/LocalizationId.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "util/ListEx.h"

static constexpr int SignatureLength = 30;

static string AnyIslandName() {
    Whim whim;
    return Localized(ListEx::GetRandom(List<string>{"麦浪岛", "贝壳湾", "晚风岛", "海盐湾", "灯火岛", "云朵湾"}));
}

int InputControlModule::GetMonthlyRemainRenameCount() const { return monthlyMaxRenameCount - PlayerModule->GetReNamedCount(); }

void InputControlModule::ShowRenameInput(const Action<>& taskSuccess, const Ref<LCUserData>& userData, bool hideCancel) {
    // With a monthly maximum of 3 and 3 changes used, the remainder is 0 and the window does not
    // open.
    if (GetMonthlyRemainRenameCount() < 1) return TopMiddleMessage::Show("本月改名次数已达上限");
    const string name = PlayerModule->GetPlayerName(),
                 usual = GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultPlayerName;
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::Rename;
    // A player who still bears the default name, as configured or translated, starts with an empty
    // field and sees only the suggestion. Any other name is offered for editing.
    question->content = name == usual || name == Localized(usual) ? string() : name;
    question->suggestion = AnyIslandName();
    question->tipContent = "点击输入小岛名称";
    question->downTip = "请输入1-6个中文字符以内的汉字或英文字母";
    question->checkContentOnInput = true;
    question->hideCancelButton = hideCancel;
    question->confirmAction = {
        this, [this, taskSuccess, userData](string entered) { OnSetRenameInfo(taskSuccess, entered, userData); }};
    InputTextWindow::Instance()->Show(question);
}

/// Only a name that he really has now uses up his present, or one of the month's changes.
static Task<> Rename(Action<> taskSuccess, string name, Ref<LCUserData> userData) {
    auto& player = ModuleControl::PlayerModule;
    try {
        // A refusal ends here without an exception: nothing is counted or uploaded, and
        // taskSuccess is not called.
        if (!co_await player->SetPlayerName(name, userData)) co_return;
        if (player->IsFirstSetName()) player->NameSeted();
        else player->AddRenameCount();
        ModuleControl::NetModule->UploadPlayerSaveData(true);    // others read the new name already
        taskSuccess();
    } catch (const std::exception& problem) {
        // The try block also spans the upload and taskSuccess, so this message alone does not
        // prove that the name was refused. The exception is thrown again so that the task itself
        // still fails.
        LogError("设置昵称失败：{0}", problem.what());
        throw;
    }
}
// The validated text serves the test and the question, while Rename gets the name as it was
// entered. An entry is turned away here only if it had text and validation left nothing of it.
void InputControlModule::OnSetRenameInfo(const Action<>& taskSuccess, const string& playerName, const Ref<LCUserData>& userData) {
    string shown;    // as it would be kept
    StringValidator::ValidateString(playerName, shown, std::numeric_limits<int>::max(), true);
    if (!playerName.empty() && shown.empty()) return TopMiddleMessage::Show("名字无效，请重试");
    // The first name goes through without a question, because it costs none of the month's
    // changes.
    if (PlayerModule->IsFirstSetName()) {
        Rename(taskSuccess, playerName, userData);
        return;
    }
    AlertWindow::Show({.content = Format(Localized("是否将昵称修改为：<b>{0}</b>"), shown) + "\n" +
                                  Format(Localized("本月还可以修改<color=#ff0000>{0}</color>次，确认修改将消耗次数"),
                                      GetMonthlyRemainRenameCount()),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [taskSuccess, playerName, userData] { Rename(taskSuccess, playerName, userData); }}});
    AlertWindow::Instance()->SetLabelType(LabelTextFontType::Desc);
}

void InputControlModule::ShowSignatureInput(const Ref<LCUserData>& userData, const Action<>& taskSuccess) {
    auto question = New<InputContentParam>();
    question->inputType = InputTextWindowType::Signature;
    question->placeHolderText = "请输入签名";
    question->content = userData->Signature();
    question->maxLimit = SignatureLength;
    question->confirmAction = {
        this, [this, userData, taskSuccess](string entered) { OnSetSignature(entered, userData, taskSuccess); }};
    InputContentWindow::Instance()->Show(question);
}
// The arguments are copies, because the coroutine can resume after the window's callback has
// returned, when references to its values would no longer hold.
Task<> InputControlModule::OnSetSignature(string signature, Ref<LCUserData> userData, Action<> taskSuccess) {
    try {
        if (co_await PlayerModule->SetSignature(signature, userData)) taskSuccess();
    } catch (const std::exception& problem) {
        LogError("设置签名失败 => {0}", problem.what());
        throw;
    }
}

// The thanks come only once the awaited report has ended; if it throws, they are skipped.
static Task<> Report(string playerId, string reason) {
    co_await ModuleControl::NetModule->ReportPlayer(playerId, reason);
    AlertWindow::Tell(
        Localized("举报成功！感谢您的为小岛环境做出贡献！我们会尽快核实！", LocalizationId::UI_OtherPlayer_ReportSuccess));
}
void InputControlModule::ShowReportInput(const string& playerId) {
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::Report;
    // An empty reason leads to an alert whose confirm button opens this input again for the same
    // player. The cast to void gives both ways out of the lambda the same return type.
    question->confirmAction = {this, [this, playerId](string reason) {
        if (!reason.empty()) return void(TellSilence(Report(playerId, reason)));
        AlertWindow::Show({.content = Localized("请输入举报原因！", LocalizationId::UI_OtherPlayer_ReportNull),
            .buttonType = AlertButtonType::confirm,
            .confirmAction = {this, [this, playerId] { ShowReportInput(playerId); }}});
    }};
    InputTextWindow::Instance()->Show(question);
}
