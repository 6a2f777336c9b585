/*
 * Carries three wishes of the player to the services: to have a text cleaned of unwanted words, to
 * report somebody, and to close his account. Where the services answer by callbacks, AsyncConvert
 * makes that something to await. Failure looks different in each: the text comes back unchanged,
 * the report throws, the deletion returns false.
 */
#include "account/service/Asker.h"
#include "account/service/CaptchaModule.h"
#include "account/service/NetDataModule.h"
#include "account/service/UserModule.h"
#include "frame/TestDebugLog.h"
#include "frame/Visitor.h"
#include "online/LCReportPlayer.h"
#include "online/NetModule.h"
#include "player/PlayerModule.h"

using WendleGameService::BaseResponse, WendleGameService::FailResponse, WendleGameService::JsonRequest,
    WendleGameService::NoAnswer;
using WendleGameService::ReplaceSensitiveResponse, WendleGameService::RequestManager, WendleGameService::SensitiveWordPostForm;

static const LCRow<LCReportPlayer> complaints(LCClassName::ReportPlayer);

Task<string> NetModule::CheckSendSensitiveWord(string text) {
    const WendleGameService::Asker asker;
    const auto cleaned = co_await AsyncConvert<Ref<ReplaceSensitiveResponse>>(
        {nullptr, [text](const Action<Ref<ReplaceSensitiveResponse>>& answer) {
        // The failure callback answers null instead of keeping silent: without an answer the await
        // would not end.
        Visitor::sensitive->ReplaceSensitiveWords(
            New<SensitiveWordPostForm>(text), {nullptr, answer}, {nullptr, [answer](const auto&) { answer(nullptr); }});
    }});
    asker.MustBeHere();
    if (!cleaned || !cleaned->data) {
        LogError("屏蔽词API调用失败");
        co_return text;
    }
    Log("屏蔽词API调用成功，返回结果：{0}", ToJson(cleaned->data));
    co_return cleaned->data->content;
}

Task<> NetModule::ReportPlayer(string playerId, string reason) {
    auto report = New<LCReportPlayer>();
    report->Reported(playerId);
    report->Reason(reason);
    report->Reporter(PlayerModule->GetWendleGameUserId());
    if (!co_await report->TrySave())
        throw NoAnswer(
            "the report about {0} did not arrive", playerId);    // who reports somebody shall not be thanked for nothing
}

/// The code of the answer; empty when none came.
static Task<string> CloseAccount() {
    return VokNet::AsyncConvert<string>({nullptr, [](const Action<string>& answer) {
        RequestManager::Post<BaseResponse>("wendle/deletePlayer", New<JsonRequest>("{}"),
            {nullptr, [answer](const Ref<BaseResponse>& reply) { answer(reply->code); }},
            {nullptr, [answer](const Ref<FailResponse>& failure) {
            // A refusal hands back its code just as a success does, and isn't thrown, because
            // DeleteAccount must compare it with 410.
            TestDebugLog::NetServiceLog([&] { return "删除账号失败：" + ToJson(failure); }, LogType::Error);
            answer(failure->code);
        }});
    }});
}
Task<bool> NetModule::DeleteAccount() {
    constexpr const char* ClosedAlready = "410";
    const string token = Visitor::user->Token();    // of whoever has wished it, not of whoever signs in meanwhile
    string code = co_await CloseAccount();
    if (code.empty() && Visitor::user->Token() == token)
        code = co_await CloseAccount();    // it may be done all the same: then they say so
    // This comes before the look at the code: even if the deletion succeeded, isClosed and the
    // stored account would now concern whoever has signed in since.
    if (Visitor::user->Token() != token) co_return false;
    if (code != RequestManager::SuccessCode() && code != ClosedAlready) co_return false;
    // From here on IsOwnSaveLoaded is false, so no new upload of his save begins. LeaveSave resets
    // it for the next player.
    isClosed = true;
    Visitor::user->SaveAccountAndPassWord("", "");    // else the next start would sign him in, and open it again
    co_return true;
}
