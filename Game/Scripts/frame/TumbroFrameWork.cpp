/*
 * Brings the game from its start to the main menu and then keeps its clocks going. OnInitialized
 * sets up services and interface, then InitNetWork tests the link; from there each step is started
 * by the callback of the one before: anti-addiction data, login, notice, assets, menu. A failed
 * test ends in an alert whose closing starts InitNetWork over. With enterWithNet false,
 * OnInitialized doesn't start this chain, and the services and clocks run alone. Otherwise Update
 * holds the clocks back until network, scene input and time are ready.
 */
#include "frame/TumbroFrameWork.h"
#include "account/AccountService.h"
#include "flow/BehaviorActionModule.h"
#include "frame/AdaptionModule.h"
#include "frame/LoginFlow.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "online/VokIMSystem.h"
#include "progress/TimeModule.h"
#include "resources/Device.h"
#include "save/DataFactory.h"
#include "save/SaveDataManager.h"
#include "scene/DayNightModule.h"
#include "scene/injects/ShootInjectByArea.h"
#include "scene/TumbroSceneInput.h"
#include "script/Program.h"
#include "settings/SettingsModule.h"
#include "ui/AlertWindow.h"
#include "ui/InGameTipsWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/messages/BaseMessage.h"
#include "ui/UIExtensionModule.h"
#include "util/CheckActionList.h"
#include "views/EmptyView.h"
#include "views/MainMenuView.h"
#include "views/VokAssetModule.h"

DESCRIBE(TumbroFrameWork, FrameWork, (enterWithNet));

/// Who uses the interface before the start level has come gets the launcher without network.
static const Supply<BaseFrameWork> plain([]() -> Ref<BaseFrameWork> {
    // The entity stays inactive until enterWithNet is set, because OnInitialized reads the flag to
    // decide on the empty view and the check of the network.
    auto place = New<Entity>("TumbroFrameWork");
    place->SetActive(false);
    auto launcher = place->AddComponent<TumbroFrameWork>();
    launcher->enterWithNet = false;
    place->SetActive(true);
    return launcher;
});
// The constant exists to run the assignment while statics are set up; the comma operator makes its
// value true. While there is no Visitor::user, the account id is an empty string.
static const bool knowsAccount =
    (DefaultLoginFlow::accountUserId = [] { return Visitor::user ? Visitor::user->UserId() : string(); }, true);

// Returns a reference into the value kept per game, so a caller can also write through it. The
// first question in a game fills it with true.
bool& TumbroFrameWork::loadMap() {
    static PerGame<optional<bool>> value;
    if (!value.Get()) value.Get() = true;
    return *value.Get();
}

void TumbroFrameWork::OnInitialized() {
    Log("当前设备运行内存: {0} MB", Device::MemoryMegabytes());
    FillVisitor(New<LoaderEngine_Tumbro>(), New<TumbroLevelManager>());
    UIExtensionModule->SetTopWindowLayer(topWindowLayer);
    UIExtensionModule->SetMessageLayer(messageLayer);
    messageLayer->GetOrAdd<TopMessagesInit>();
    New<Entity>("touchSparks", rootCanvas->entity)->AddComponent<ClickEffect_UI>();
    UIExtensionModule->SetRootCanvas(rootCanvas);
    Visitor::TrackingPointModule->projectName = ProjectName;
    // OnUninitialized takes this handler off again. The event belongs to RequestManager, not to
    // the launcher, so the two lines have to stay a pair.
    WendleGameService::RequestManager::OnGlobalFailResponseHandle() += {this, &TumbroFrameWork::OnGlobalFailResponseHandle};
    // Called without comparing, since Update reports changes alone: lastIsLandscape begins as
    // false, so a game started upright would otherwise never tell Adaption its orientation.
    SetIsLandscape(!Screen::IsUpright());
    if (enterWithNet) Visitor::View->ChangeView(EmptyView::Instance());
    Visitor::Localization()->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    if (::SettingsModule::HasGameSettings())
        SettingsModule->UpdateLanguage();    // the notice, and that there is no network, stand before any sign-in
    // Not awaited: OnInitialized returns while the test of the link may still be running, and
    // InitNetWork carries the flow on by itself.
    if (enterWithNet) InitNetWork();
}
void TumbroFrameWork::OnUninitialized() {
    FrameWork::OnUninitialized();
    WendleGameService::RequestManager::OnGlobalFailResponseHandle() -= {this, &TumbroFrameWork::OnGlobalFailResponseHandle};
}

// Runs at the start and again for each new try, so every step in it has to bear repetition.
Task<> TumbroFrameWork::InitNetWork() {
    // Update asks for this flag when enterWithNet is set, so the clocks stand still from here
    // until the link is proven.
    NetModule->IsInitNetWork = false;
    ShortLoadWindow::Instance()->StartLoading(ShortLoadKey::InitNetWork, "检查网络中……");
    timeRuning = New<TimeRuning>();
    Device::VerticalSync(0);
    const bool isLinked = co_await NetModule->TestLink();
    ShortLoadWindow::Instance()->EndLoading(ShortLoadKey::InitNetWork);    // in any case: it would lie over the question
    if (!isLinked) {
        static constexpr const char* NoLink = "网络连接失败，请检查网络后重试！";
        LogError(NoLink);
        // Who plays on somebody else's host, which shows in hostKeys being filled, is told about
        // that host instead of his own network.
        const string asGuest =
            Localized("主人的小岛没有回应。请问问它开着没有；开着的话，就要一份新的加入码，它的地址可能变了。进度都还在。",
                "UI_NetWork_NoHost");
        AlertWindow::Show({.content = Program::hostKeys.empty() ? Localized(NoLink) : asGuest,
            .buttonType = AlertButtonType::confirm,
            .closeAction = {this, [this] { RelinkNetWork(); }}});    // behind it there is nothing else to press
        co_return;
    }
    NetModule->IsInitNetWork = true;
    // A login flow that has already succeeded skips the anti-addiction data, the login and the
    // notice. An online user is logged out first; JumpToMainMenu calls AutoLogin at the end.
    if (Visitor::LoginFlow->IsSuccess()) {
        if (Visitor::user->IsLoginOnline()) {    // signing out forgets what the player typed: keep it
            const string account = WendleGameService::AccountSystemSaveSystem::GetString("AccountSystem_account");
            const string password = WendleGameService::AccountSystemSaveSystem::GetString("AccountSystem_password");
            co_await NetModule->CheckLogOut();
            Visitor::user->SaveAccountAndPassWord(account, password);
        }
        InGameEnd();
        co_return;
    }
    auto rules = AntiAddictionSystem::Instance();
    // Taking the handler off before adding it keeps it single when InitNetWork runs again before
    // the data came. It is added ahead of InitSystem, so that even an immediate answer finds it.
    rules->OnLoadDataFinishHandle -= {this, &TumbroFrameWork::OnAntiDataLoaded};
    rules->OnLoadDataFinishHandle += {this, &TumbroFrameWork::OnAntiDataLoaded};
    rules->InitSystem();
}
void TumbroFrameWork::OnAntiDataLoaded() {
    // Takes itself off, so that a later load of the same data doesn't start a second login.
    AntiAddictionSystem::Instance()->OnLoadDataFinishHandle -= {this, &TumbroFrameWork::OnAntiDataLoaded};
    // Both outcomes are only logged, and the login doesn't wait for either of them.
    Visitor::TrackingPointModule->PostChannel(ProjectName, {nullptr, [](const auto&) { Log("初始化埋点成功"); }},
        {nullptr, [](const auto&) { Log("初始化埋点失败"); }});
    StartLogin();
}

void TumbroFrameWork::StartLogin() {
    Visitor::LoginFlow->Init(true);
    Visitor::LoginFlow->StartLogin({this, &TumbroFrameWork::LoginSuccess}, {this, &TumbroFrameWork::LoginFail});
}
void TumbroFrameWork::LoginSuccess() {
    Log("登录成功");
    Visitor::SaveData()->Default()->RegisterSubData(GameSubSaveData::Instance());
    auto notice = New<InGameTipsOpenData>();
    // The chain pauses here until the player closes the notice; InGameEnd goes on from there.
    notice->onClose = &TumbroFrameWork::InGameEnd;
    InGameTipsWindow::Show(notice);
}
void TumbroFrameWork::LoginFail(const string& reason) {
    LogError("登录失败：{0}", reason);
    Visitor::Level()->BackToMenu();
}
void TumbroFrameWork::InGameEnd() { AssetModule->Initialize(&TumbroFrameWork::JumpToMainMenu); }
void TumbroFrameWork::JumpToMainMenu() {
    Visitor::View->ChangeView(MainMenuView::Instance());
    NetModule->AutoLogin();
}

// Only codes 720 and 450 end the session; any other code is logged and leaves the user and the
// view as they are.
void TumbroFrameWork::OnGlobalFailResponseHandle(Ref<WendleGameService::FailResponse> failure) {
    const char* text = failure->code == "720"   ? "登录已过期，请重新登录！"
                       : failure->code == "450" ? "已在其他设备登录！"
                                                : nullptr;
    if (!text) return LogError("网络错误：{0}", failure->message);
    if (failure->isOutdated) return;    // the player has signed in anew since
    // Read before Logout, which would change the answer needed three lines below.
    const bool wasOnline = Visitor::user->IsLoginOnline();
    Visitor::user->Logout();    // whole: the start button offers to sign in again
    // Outside the menu and the empty view, the player is brought back and told in every case.
    // Inside them he is told only if he had been online.
    if (NeedBackToMenu()) Visitor::Level()->BackToMenu();
    else if (!wasOnline) return;    // a try to sign in, which tells how it went by itself
    // The code is part of the text's key: 720 looks up "Service_720", with the Chinese line passed
    // along.
    AlertWindow::Tell(Visitor::Localization()->CheckLocalization(text, "Service_" + failure->code));
}
bool TumbroFrameWork::NeedBackToMenu() {
    return !Visitor::View->IsCurrentView<MainMenuView>() && !Visitor::View->IsCurrentView<EmptyView>();
}

void TumbroFrameWork::Update() {
    // Without network nothing has to be waited for. With it, all four conditions are asked anew
    // each frame, so the clocks stop again as soon as one of them fails.
    updateTimeRunning = !enterWithNet ||
                        (NetModule->IsInited() && NetModule->IsInitNetWork && TumbroSceneInput::Instance() && TimeModule->IsInit);
    if (updateTimeRunning) timeRuning->Update();
    const bool isLandscape = !Screen::IsUpright();
    if (isLandscape != lastIsLandscape) SetIsLandscape(isLandscape);
}
void TumbroFrameWork::SetIsLandscape(bool isLandscape) {
    lastIsLandscape = isLandscape;
    Visitor::Adaption->SetIsLandscape(isLandscape);
}
// The leading :: is needed because inside the class the plain name means this method and not the
// type.
Ref<CheckActionList> TumbroFrameWork::CheckActionList() { return ::CheckActionList::Instance(); }
Ref<BehaviorActionModule> TumbroFrameWork::BehaviorActionModule() { return ::BehaviorActionModule::Instance(); }

void TimeRuning::Update() {
    // The block runs at most once in a little over a second, while the checks below run every
    // frame. Last run at 10.0: a frame at 11.0 doesn't pass, one at 11.02 does, and the next must
    // come after 12.02. Missed seconds are not made up.
    if (Frame::time - lastUpdateTime > 1) {
        lastUpdateTime = Frame::time;
        TimeModule->UpdateOATime();
        VokIMSystem::Intance()->CheckConfermEvent();
    }
    TimeModule->CheckTimeCountdown();
    TimeModule->ChcekOrderTimeCountdown();
    DayNightModule->CheckDayNightTime();
    TimeModule->CheckVitalityTimeCountdown();
    TimeModule->CheckTempBuffTimeCountdown();
    TimeModule->CheckItemRemainTimeCountdown();
    TimeModule->CheckAquariumLureTimeCountdown();
    // Unscaled time, so that play time also counts while the time scale is 0.
    TimeModule->AddPlayGameTime(Frame::unscaledDeltaTime);
}
