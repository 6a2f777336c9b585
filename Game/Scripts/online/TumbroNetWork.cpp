/*
 * Brings a signed-in account into the game and out again. A login starts a coroutine that loads
 * the save, checks the login data, starts the modules and opens the message line, then chat, and
 * posts the outcome as an event. NetModule->IsLogining makes a second run wait for the first, and
 * the token noted at the start shows a run whether its login still holds. A failed load ends in a
 * choice between two saves, a request to update the game or an offer to try again.
 */
#include "online/TumbroNetWork.h"
#include "account/AccountService.h"
#include "account/anti/AntiSaveDB.h"
#include "account/login/AccountLoginSystem.h"
#include "account/service/NetDataModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "online/TwoSaves.h"
#include "online/VokIMSystem.h"
#include "script/Program.h"
#include "social/chat/ChatModule.h"
#include "ui/AlertWindow.h"
#include "ui/ShortLoadWindow.h"

DESCRIBE(TumbroNetWork, BaseObject);

using WendleGameService::AccountLoginSystem, WendleGameService::LoginChannel, WendleGameService::NoAnswer;

void TumbroNetWork::OnAwake() {
    BaseObject::OnAwake();
    NetModule->OnInitStart();
    Visitor::user->OnLoginSuccess += {Weak(this), &TumbroNetWork::OnLoginSuccess};
}
void TumbroNetWork::OnDestroy() {
    Visitor::user->OnLoginSuccess -= {Weak(this), &TumbroNetWork::OnLoginSuccess};
    LogOut();
    BaseObject::OnDestroy();
}
void TumbroNetWork::OnApplicationPause(bool isPaused) {
    if (isPaused) NetModule->KeepAll();
}
void TumbroNetWork::OnApplicationQuit() { Program::farewell = NetModule->SendTheLast(); }
Task<> TumbroNetWork::LogOut() {
    // Without modules at work there is nothing to end, so signing out twice does no more than
    // once.
    if (!NetModule->IsInited()) co_return;
    co_await NetModule->UnInit();
    co_await ChatModule->UnInit();
}

void TumbroNetWork::ResaveBirthDay(const string& birthday) { AntiSaveDB::BirthDay(birthday); }
void TumbroNetWork::CheckAntiAddictionSystem() {
    const string player = Visitor::user->UserId();
    AntiAddictionSystem::SetCustomSaveFile(New<AntiSaveFileForPrefs>(player));    // two children at one device have an hour each
    ResaveBirthDay(Visitor::user->BirthDay());                                    // empty: not registered
    AntiAddictionSystem::Instance()->StartSystem(player);
}

Task<> TumbroNetWork::OnLoginSuccessAsync() {
    while (NetModule->IsLogining) co_await NextFrame();
    // Read only after the wait: a run that waited through a sign-out finds no id here and stops.
    const string playerId = Visitor::user->UserId(), token = Visitor::user->Token();
    if (playerId.empty()) co_return;
    NetModule->OnInitStart();
    NetModule->IsLogining = true;
    if (AccountLoginSystem::Instance()->curLoginChannel == LoginChannel::OFFICAL && Guard([] { CheckAntiAddictionSystem(); }))
        Log("启动防沉迷系统");
    ShortLoadWindow::Instance()->StartLoading(ShortLoadKey::TumbroNetWork_LogIn, Localized("正在前往小岛……", "UI_NetWork_LogIn"));
    bool isLoaded = false, needsNewerGame = false;
    optional<TwoSaves> choice;
    try {
        co_await Load();
        isLoaded = true;
    } catch (const NewerSave& error) {
        LogException(error);
        needsNewerGame = true;
    } catch (const TwoSaves& saves) {
        Log("{0}", saves.what());
        // Only kept here. The question must wait until the loading window is closed and IsLogining
        // is false, for its answer starts this whole run again.
        choice = saves;
    } catch (...) { Core::LogCurrentException(); }
    // Load may take long. If the player has left meanwhile, his modules are not declared ready and
    // chat is not started.
    if (isLoaded && Visitor::user->Token() == token) {
        NetModule->OnInitEnd();
        try {
            co_await ChatModule->Init();
        } catch (...) { Core::LogCurrentException(); }    // who can't talk can play
    }
    ShortLoadWindow::Instance()->EndLoading(ShortLoadKey::TumbroNetWork_LogIn);
    const bool isCurrent = Visitor::user->Token() == token;    // nobody has signed out meanwhile, or in anew
    // An outdated run posts no event and opens no window; it only sets the modules back to their
    // beginning.
    if (!isCurrent) NetModule->OnInitStart();
    else NetModule->NetEvent->PostEvent(isLoaded ? NetEventName::OnLoginSuccess : NetEventName::OnLoadFailed);
    // Whatever Load or the chat threw was caught above, so this line is reached. Otherwise the
    // next login would wait in the loop at the top for good.
    NetModule->IsLogining = false;
    if (!isCurrent || isLoaded) co_return;
    if (choice) choice->Ask({this, &TumbroNetWork::OnLoginSuccess});
    else if (needsNewerGame)
        AlertWindow::Tell(
            Localized("这座小岛是用更新的游戏建的。它好好地存着；请先更新游戏，再回来接着玩。", "UI_NetWork_NewerSave"));
    else
        AlertWindow::Show({.content = Localized("暂时联系不上小岛，你的进度都好好地存着。要再试一次吗？", "UI_NetWork_LoadAgain"),
            .buttonType = AlertButtonType::onlyConfirmAndCancel,
            .confirmAction = {this, &TumbroNetWork::OnLoginSuccess}});
}
// The order matters: the save comes before the modules that use it, and they need the player whom
// CheckLoginData settles. StartLink doesn't report a line that stayed shut, so he gets in without
// one while further tries go on.
Task<> TumbroNetWork::Load() {
    co_await NetModule->InitPlayerSaveData();
    co_await CheckLoginData();
    co_await NetModule->Init();
    co_await VokIMSystem::Intance()->StartLink();
}
Task<> TumbroNetWork::CheckLoginData() {
    const ShortLoadJob waiting(
        ShortLoadKey::TumbroNetWork_CheckLoginData, Localized("正在检查登录数据……", "UI_NetWork_CheckLoginData"));
    try {
        // Handlers are tried from the top, so silence must be caught before the general ones. It
        // ends the load, whereas other errors are logged and the load goes on.
        co_await NetModule->CheckLoginData();
    } catch (const NoAnswer&) {
        throw;
    }    // the modules after it don't know their player
    catch (Error& error) {
        error.source = "正在检查登录数据时出现错误" + error.source;
        LogException(error, error.source);
    } catch (const std::exception& error) { LogException(error, "正在检查登录数据时出现错误"); }
}
