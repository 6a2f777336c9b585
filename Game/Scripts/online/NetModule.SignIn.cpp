/*
 * Takes the player from the menu into the game and out of it again. At the menu a stored token or
 * password is tried first, and the start itself then passes a row of gates: maintenance and
 * version, sign-in, save, ban and the rules for minors. After signing in, the player's row is
 * found or made and the other modules are started in a fixed order; signing out saves and uploads
 * before anything is cleared. Much of this waits for the network, so several methods check after a
 * wait that the same player is still signed in.
 */
#include "Tolve/TolveClient.h"
#include "account/AccountService.h"
#include "account/anti/AddictionNotices.h"
#include "account/login/AccountLoginSystem.h"
#include "account/login/UserBindingWindow.h"
#include "account/service/GameCustomInfoConfig.h"
#include "account/service/NetDataModule.h"
#include "account/service/VokDatabaseConfig.h"
#include "account/service/UserModule.h"
#include "animals/AnimalModule.h"
#include "config/settings/GlobalSettingCfg.h"
#include "fishing/FishingModule.h"
#include "flow/BehaviorActionModule.h"
#include "frame/LevelManager.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "minigames/adventure/AdventureModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/RowCache.h"
#include "online/TumbroNetWork.h"
#include "online/VokIMSystem.h"
#include "player/PlayerDiskData.h"
#include "player/card/Keepsakes.h"
#include "production/SLGModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "progress/TutorialModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "resources/Device.h"
#include "save/SaveDataManager.h"
#include "settings/SettingsModule.h"
#include "social/FriendModule.h"
#include "social/mail/EmailModule.h"
#include "tasks/LinkedTaskModules.h"
#include "ui/AlertWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/redpoints/RedPointGameEventListen.h"
#include "views/LoginWindow.h"

using WendleGameService::AccountInfoResponse, WendleGameService::AccountLoginSettings, WendleGameService::AccountLoginSystem,
    WendleGameService::AccountSystemKey;
using WendleGameService::AccountSystemSaveSystem, WendleGameService::Fail, WendleGameService::FailResponse,
    WendleGameService::GameCustomInfoConfigAPIResult;
using WendleGameService::LoginChannel, WendleGameService::LoginSuccessResponse, WendleGameService::NoAnswer,
    WendleGameService::RequestManager, WendleGameService::Success;
using WendleGameService::UserModule;

// ---- at the menu

Task<> NetModule::SignInByItself() {
    // Shared, because the login answers through callbacks after this coroutine has ended. Both
    // callbacks hold a copy, so the job lives until the last of them is let go.
    auto waiting = std::make_shared<ShortLoadJob>(
        ShortLoadKey::ClickStartGame, Localized("校验登录信息……", "UI_CheckStartGame_StartLoading"));
    if (co_await CheckServerMaintenance()) co_return;
    auto user = Visitor::user.Get();
    const string account = AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_account);
    const string password = AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_password);
    // The token goes before the stored password. Account and password are looked at only when
    // there is no token.
    const bool hasToken = !user->Token().empty();
    if (!hasToken && (account.empty() || password.empty())) co_return;    // a try without a password would only lock the account
    // The phone question follows a login by token only; after one by password nothing more is done
    // here.
    const Success<LoginSuccessResponse> success{this, [this, waiting, hasToken](const auto&) {
        if (hasToken) CheckPhoneBindStatus();
    }};
    const Fail fail{this, [this, waiting](const Ref<FailResponse>& failure) { FailHandle(failure); }};
    if (hasToken) user->LoginWithToken(user->Token(), success, fail);
    else user->Login(account, password, success, fail);
}

/// Who was turned away when the game started, or got no answer then, need not type his password for that.
Task<bool> NetModule::SignInByToken() {
    auto user = Visitor::user.Get();
    if (user->Token().empty()) co_return false;
    // The callback may run when this coroutine is suspended, so the flag lives on the heap and
    // both sides share it.
    const auto hasFailed = std::make_shared<bool>(false);
    user->LoginWithToken(user->Token(), {}, {nullptr, [hasFailed](const auto&) { *hasFailed = true; }});
    // The wait has three ends: a failure, being online, or a token that has been emptied
    // meanwhile. The last one matters because otherwise the loop could go on with nothing left to
    // wait for.
    co_await Until([=] { return *hasFailed || user->IsLoginOnline() || user->Token().empty(); });
    // The state itself is returned and not the opposite of hasFailed, so an emptied token counts
    // as not signed in, too.
    co_return user->IsLoginOnline();
}

// Splits failures in two. A final one is told to the player and ends there; after any other he is
// asked whether to try again, and confirming runs AutoLogin.
void NetModule::FailHandle(Ref<FailResponse> failure) {
    if (failure->IsFinal()) {
        const bool isWrongPassword = failure->code == "401";
        // Only the password is emptied, the account name stays. SignInByItself then stops at its
        // check for an empty password unless there is a token.
        if (isWrongPassword)
            AccountSystemSaveSystem::SetString(
                AccountSystemKey::AccountSystem_password, "");    // changed since: it must not be tried at every start
        return AlertWindow::Tell(
            isWrongPassword ? Localized("密码已经改过了，请重新登录。", "UI_FailHandle") : failure->Sentence());
    }
    AlertWindow::Show({.content = Localized("暂时联系不上小岛，要再试一次吗？", "UI_NetWork_TryAgain"),
        .buttonType = AlertButtonType::onlyConfirmAndCancel,
        .confirmAction = {this, &NetModule::AutoLogin}});
}

void NetModule::CheckPhoneBindStatus() {
    // The token is kept as it was when the question was asked. If it differs when the reply comes,
    // somebody else may have signed in and the reply is dropped, as it is when it has no data or
    // the phone is already bound.
    Visitor::user->GetAccountInfo({this,
                                      [token = Visitor::user->Token()](const Ref<AccountInfoResponse>& reply) {
        if (!reply->data || reply->data->phoneBindStatus || Visitor::user->Token() != token) return;
        AccountLoginSystem::StartSystemIfNecessary(
            AccountLoginSettings::Instance()->projectName, true, false);    // no window has needed it yet
        WendleGameService::UserLogin::UserBindingWindow::OpenForPhoneBind(
            [] { Log("[NetModule] 手机绑定成功"); }, [] { Log("[NetModule] 用户跳过手机绑定"); }, false);
    }},
        {this, [](const Ref<FailResponse>& failure) { LogWarning("[NetModule] 查询账户信息失败: {0}", failure->message); }});
}

/// Three numbers; each counts a thousand of the next.
static int VersionNumber(const string& version) {
    // "1.4.2" gives 1, then 1004, then 1004002, so versions compare as plain numbers. This order
    // holds while the second and third parts stay below 1000. Fewer than three parts or a part
    // that is no number throws; a fourth part is not looked at.
    const auto parts = Split(version, ".");
    int sum = 0;
    for (size_t i = 0; i < 3; ++i) {
        const auto number = i < parts.size() ? ParseNumber<int>(parts[i]) : std::nullopt;
        if (!number) throw Error("\"{0}\" is no version", version);
        sum = sum * 1000 + *number;
    }
    return sum;
}

// True means the player has to stay at the menu and has already been told why, so callers just
// return. False also covers the cases in which nothing could be found out: no answer, no config,
// or an exception, which is logged.
Task<bool> NetModule::CheckServerMaintenance() {
    const ShortLoadJob waiting(
        ShortLoadKey::CheckServerMaintenance, Localized("校验服务器配置……", "UI_CheckStartGame_CheckServerMaintenance"));
    auto answer =
        co_await Visitor::NetDataModule->API<GameCustomInfoConfigAPIResult>("/cloud-storage/application/config/customInfo");
    if (!answer) co_return false;
    // Kept in the member as well, because GetMaintenanceOpenDateTime below reads it from there.
    const auto config = gameCustomInfoConfig = answer->data;
    if (!config) co_return false;
    try {
        if (config->GetIsInMaintenance()) {
            const string message = config->GetMaintenanceMessage();
            AlertWindow::Tell(
                message.empty() ? Localized("小岛正在维护，请稍后再来。", "UI_CheckStartGame_Maintenance") : message);
            co_return true;
        }
        // An opening time counts even when the maintenance flag is off. A text that can't be read
        // as a time throws, which skips the version check below too and lets the player on.
        if (!config->GetMaintenanceOpenTime().empty()) {
            const DateTime opens = GetMaintenanceOpenDateTime(),
                           now = co_await GetNetWorkTime();    // a device that has lost its clock would wait for ever
            if (opens > now) {
                AlertWindow::Tell(Format(Localized("服务器将在 {0} 开服，请耐心等待。", "UI_CheckStartGame_OpensAt"),
                    opens.ToText(Localized("yyyy年MM月dd日 HH时mm分", "UI_CheckStartGame_OpenTime"))));
                co_return true;
            }
        }
        const string own = GlobalSettingCfg::Instance()->GetGlobalSettingData()->GameVersion, least = config->GetGameVersion();
        Log("游戏版本检查，当前版本：{0}，最小版本：{1} 当前平台：{2}", own, least, Device::Platform());
        // Equal versions pass. With 1.4.0 installed and 1.3.9 as the least, 1003009 <= 1004000
        // holds and the player goes on; with 1.4.1 as the least, 1004001 is greater and he is
        // asked to update.
        if (VersionNumber(least) <= VersionNumber(own)) co_return false;
        const string url = config->GetUpdateGameUrl();
        // The link is copied into the action, since the window outlives this method. Without a
        // link, confirming does nothing; either way the answer is true and the game does not
        // start.
        AlertWindow::Show({.content = Localized("游戏版本不匹配，请更新游戏。", "UI_CheckStartGame_VersionError"),
            .buttonType = AlertButtonType::onlyConfirmAndCancel,
            .confirmAction = {nullptr, [url] {
            if (!url.empty()) Device::OpenUrl(url);
        }}});
        co_return true;
    } catch (const std::exception& error) { LogException(error); }
    co_return false;
}

// No row counts as not banned. When the row can't be asked for, GetReCachePlayerLC throws instead,
// and CheckStartGame turns that into its connection message.
Task<bool> NetModule::IsBaned() {
    auto own = co_await GetReCachePlayerLC();    // asked anew: he may also have signed in elsewhere
    co_return own && own->IsBan();
}

// Every gate either lets the player through or returns, usually after showing a window. The order
// matters: the ban is read from the row of a signed-in player, and the rules for minors are asked
// when his save is already loaded.
Task<> NetModule::CheckStartGame() {
    const ShortLoadJob waiting(ShortLoadKey::ClickStartGame, Localized("校验登录信息……", "UI_CheckStartGame_StartLoading"));
    try {
        if (co_await CheckServerMaintenance()) co_return;
        // The login window ends this run. The start is not resumed from here once the player has
        // signed in there.
        if (!Visitor::user->IsLoginOnline() && !co_await SignInByToken()) co_return LoginWindow::Show();
        while (IsLogining) co_await NextFrame();
        if (!IsInited()) {    // the save has not been read: nobody plays on somebody else's
            co_await LoadPlayer();
            // Still no save after loading: the town must not be opened without one, so the start
            // ends here.
            if (!IsInited()) co_return;
        }
        if (co_await IsBaned()) co_return AlertWindow::Tell(Localized("您已被封禁,请联系管理员。", "UI_CheckStartGame_IsBaned"));
    } catch (const std::exception& error) {
        LogException(error);
        // Somebody who is not online gets no message about the connection, just the entry in the
        // log.
        if (Visitor::user->IsLoginOnline())
            AlertWindow::Tell(Localized("服务器连接错误，请稍后再试。", "UI_CheckStartGame_NotCanLink"));
        co_return;
    }
    auto rules = AntiAddictionSystem::Instance();
    // The rules are asked only of players of the OFFICAL channel who are not known as adults; for
    // everybody else the whole block is skipped.
    if (AccountLoginSystem::Instance()->curLoginChannel == LoginChannel::OFFICAL && !rules->IsAdult()) {
        if (!co_await rules->CheckRules()) co_return;
        // The window gets CheckRegister as its action, so what happens next is decided there and
        // this start is over.
        if (!rules->IsCanShowTimeUI()) {
            AddictionKindTipsWindow::Open(KindTipsType::underAgeWarning, {rules, &AntiAddictionSystem::CheckRegister});
            co_return;
        }
        if (!co_await rules->CheckMayPlay()) co_return;
    }
    if (!IsInited()) co_return;    // another device has signed in while the rules were asked
    // The scene is not loaded from inside this coroutine but handed over to run in the next frame.
    BehaviorActionModule::Instance()->NextFrame([] { Visitor::Level()->LoadScene(TumbroLevelManager::Town); });
}

// ---- after signing in

Task<> NetModule::LoadPlayer() {
    // Without a TumbroNetWork in the scene this returns with nothing loaded and no error. Callers
    // therefore have to look at IsInited afterwards, as CheckStartGame does.
    if (auto driver = FindInScene<TumbroNetWork>()) co_await driver->OnLoginSuccessAsync();
}

// The order is part of the work. Time and the table of periodic dates are awaited first, so the
// modules after them start with both in place; OnLoginEnd and the red points come when the modules
// have been started.
Task<> NetModule::CheckLoginData() {
    InitFrameCache();
    co_await TimeModule->Init();
    co_await PeriodicRefreshModule->InitTableDate();
    SLGModule->CheckResetProductionPoints();
    GuildModule->Init();
    AnimalModule->Init();
    Keepsakes::HandOver();
    ItemModule->HandOverBuildings();
    AdventureModule->Init();
    GameStageModule->Init();
    AnimalSportsMeetingModule->Init();
    SettingsModule->Init();
    EmailModule->Init();
    TutorialModule->Init();
    FishingModule->CheckInit();
    MiniGameModule->Init();
    FriendModule->ClearVisitFriendChannelChatCache();
    FriendModule->CheckFriendRequestRedPoint();
    co_await FriendModule->LoadIsWateredFarm();
    // An empty id replaces the mark of both limited gachas at each login.
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::GachaLimitedCharacter, "");
    PeriodicRefreshModule->MarkRefreshedItemID(PeriodicID::GachaLimitedBuilding, "");
    OnLoginEnd();
    // The listener may not exist yet, and then the red points are left alone.
    if (auto marks = RedPointGameEventListen::Instance()) marks->CheckInitRedPoint();
    EmailModule->CheckNewAnnouncement();
}

// Makes the signed-in player's row ready and sets currentUser. It throws when the player has gone
// or a new row can't be stored, and currentUser is then left as it was.
Task<> NetModule::Init() {
    const ShortLoadJob waiting(ShortLoadKey::NetModule_Init, "正在运输快递……");
    auto account = Visitor::user.Get();
    auto user = co_await FindUserData(SystemId());
    if (!IsOwnSaveLoaded()) throw Error("the player has signed out");    // whoever has signed in meanwhile would get his name
    // No row yet means a new player. The row is filled with the stored account name, the name from
    // his save and his id, and goes into the dictionary only after it has been stored, so no
    // unsaved row is found there later.
    if (!user) {
        user = New<LCUserData>();
        user->UserName(AccountSystemSaveSystem::GetString(AccountSystemKey::AccountSystem_account));
        user->PlayerName(PlayerDiskData()->GetPlayerName());
        user->WendleGameSystemId(SystemId());
        Log("<color=#00ff00>创建新的用户：{0}</color>", user->UserName());
        if (!co_await user->TrySave()) throw NoAnswer("the player's row could not be made");
        UserDataDictionary->rows[SystemId()] = user;
    }
    // Runs once for a save, as Inited marks it. The account's nickname is taken if there is one,
    // else the default name from the settings.
    if (auto player = PlayerDiskData(); !player->IsInited()) {
        Log("更新数据");
        player->SetPlayerName(account->NickName().empty()
                                  ? GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultPlayerName
                                  : account->NickName());
        player->SetPlayerAvatarId(user->PlayerAvatarId());
        player->Inited();
    }
    // Who signed up in English was stored as Islander, for everybody
    if (const string usual = GlobalSettingCfg::Instance()->GetGlobalSettingData()->DefaultPlayerName,
        own = PlayerDiskData()->GetPlayerName();
        PlayerDiskData()->IsFirstSetName() && own != usual && own == Localized(usual)) {
        // The name goes back to its untranslated form in the save and in the row, so that both
        // keep the same text whatever language is set.
        PlayerDiskData()->SetPlayerName(usual);
        user->PlayerName(usual);
    }
    // Set after the last throw above, so a failed Init does not leave a half-prepared user here.
    currentUser = user;
    SettingsModule->SetBlockSocialRequests(user->RefusesRequests());    // he may have chosen so on another device
    SettingsModule->SetBlockUnknownVisitors(user->RefusesVisitors());
    const auto database = VokDatabaseConfig::Instance();
    TolveClient = New<::TolveClient>(database->GetAppId(),
        RequestManager::CombineUrl(RequestManager::ServerUrl(), "cloud-storage/1.1/"), database->GetAppKey());
}

// ---- signing out

Task<> NetModule::CheckLogOut() {
    const ShortLoadJob waiting(ShortLoadKey::TumbroNetWork_LogOut, Localized("正在离开小岛……", "UI_NetWork_LogOut"));
    try {
        // The chat link is closed before the save goes out, and the player is signed out only
        // after that, because the upload needs to know whose save it is.
        co_await VokIMSystem::Intance()->StopLink();
        if (auto store = Visitor::SaveData()->Default()) store->SaveDataNow();    // the last seconds count as well
        const auto uploading = UploadPlayerSaveData(true);
        // At most ten seconds of unscaled time, so a paused or slowed game doesn't lengthen the
        // wait.
        const double patience = Frame::unscaledTime + 10;
        co_await Until([=] { return uploading.IsDone() || Frame::unscaledTime > patience; });
        // Result throws again what made the upload fail, and the catch logs it. An upload that is
        // still under way is not waited for any longer.
        if (uploading.IsDone()) uploading.Result();
    } catch (...) { Core::LogCurrentException(); }    // what has not arrived waits on this device
    // Outside the try, so signing out happens even if the link, the save or the upload has failed.
    LogOut();
    Visitor::user->SaveAccountAndPassWord("", "");
    ClearModuleCache();
}
