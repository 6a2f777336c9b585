/*
 * Runs the title screen and its buttons, which mostly hand over to the net module or open a
 * window. Replacing or deleting the save takes the longest path: a question, then the request to
 * the cloud, and only after its consent the way back to the menu and a fresh load. The log-out
 * button follows the sign-in state, and the title picture follows the language.
 */
#include "views/MainMenuView.h"
#include "account/AccountService.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "online/NetEventName.h"
#include "online/NetModule.h"
#include "save/DataFactory.h"
#include "script/Program.h"
#include "settings/GameSettingWindow.h"
#include "settings/SettingsModule.h"
#include "social/mail/AnnouncementWindow.h"
#include "sound/AudioModule.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/ShortLoadWindow.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"

DESCRIBE(MainMenuView, VokView);
DESCRIBE(MainMenuViewControl, BaseObject, loginOutButton, OnClickStartGame, OnClickSetting, OnClickAnnouncement, OnClickLogOut,
    OnClickDeleteGameData, OnClickQuitGame);
DESCRIBE(TitlePicture, LocalizeTarget, chinese, others);

void MainMenuView::OnInitialize() {
    VokView::OnInitialize();
    SettingsModule->UpdateLanguage();    // the player's own, before anybody has signed in
}
void MainMenuView::OnShowing(Ref<IUIParam> param) {
    VokView::OnShowing(param);
    AudioModule->CheckBGM();
}

void MainMenuViewControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(NetModule->NetEvent, NetEventName::OnLoginSuccess, {this, &MainMenuViewControl::CheckShowButtons});
    Listen(NetModule->NetEvent, NetEventName::OnLoadFailed, {this, &MainMenuViewControl::CheckShowButtons});
    Listen(NetModule->NetEvent, NetEventName::OnLoginOut, {this, &MainMenuViewControl::CheckShowButtons});
    // The events tell only of later changes, so the present state is read once here.
    CheckShowButtons();
}
void MainMenuViewControl::CheckShowButtons() { loginOutButton->SetActive(Visitor::user->IsLoginOnline()); }
void MainMenuViewControl::OnClickStartGame() { NetModule->CheckStartGame(); }
void MainMenuViewControl::OnClickSetting() { GameSettingWindow::Instance()->Show(); }
void MainMenuViewControl::OnClickAnnouncement() { AnnouncementWindow::Instance()->Show(); }
void MainMenuViewControl::OnClickQuitGame() { Program::Quit(); }

void MainMenuViewControl::OnClickLogOut() {
    AlertWindow::Show({.content = Localized("确定要退出登录吗？", "UI_MainMenu_LogOut"),
        .confirmAction = {this, &MainMenuViewControl::LogOut}});
}
void MainMenuViewControl::LogOut() { NetModule->CheckLogOut(); }

void MainMenuViewControl::AskToBeginAnew() {
    if (!Visitor::user->IsLoginOnline())
        return AlertWindow::Tell(Localized("登录之后才能删除存档。", "UI_MainMenu_DeleteNeedsLogin"));
    // BeginAnew is called with its default, an empty save, which means deletion.
    AlertWindow::Show(
        {.content = Localized("是否删除存档？", "UI_MainMenu_IsDeleteData"), .confirmAction = {nullptr, [] { BeginAnew(); }}});
}
// The save is taken by value, so the coroutine owns it while it waits.
Task<bool> MainMenuViewControl::BeginAnew(Dictionary<string, string> save) {
    // Has to be read before the save is moved away below; afterwards a replaced save could pass
    // for a deleted one.
    const bool isDeleted = save.IsEmpty();
    bool isDone = false;
    {
        // The inner block ends the job before a message is shown or the menu loads.
        const ShortLoadJob waiting(ShortLoadKey::DeleteGameDataButton,
            isDeleted ? Localized("正在删除存档……", "UI_MainMenu_OnDeleteData") : "正在读取存档……");
        isDone = co_await NetModule->ReplaceSave(std::move(save));
    }
    if (!isDone) {
        // A player who is no longer signed in gets no message here, but the caller still gets
        // false.
        if (Visitor::user->IsLoginOnline())
            AlertWindow::Tell(isDeleted ? Localized("存档还没有从云端删除，请检查网络后再试一次。", "UI_MainMenu_DeleteFailed")
                                        : "云端没有收下这份存档，现在的进度都还在。请稍后再试一次。");
        co_return false;
    }
    // From here on the cloud has accepted the change; a refusal has returned above with the local
    // game untouched.
    if (isDeleted) PlayModule->OnDeleteGameData();
    Visitor::Window->CloseAll(true);
    Visitor::Level()->BackToMenu();
    // Awaited, so that true comes only after the load has run.
    co_await NetModule->LoadPlayer();
    co_return true;
}

void TitlePicture::OnLocalizeUpdateHandle() {
    // Only Chinese has a picture of its own; each other language shares the second one.
    GetComponent<Image>()->sprite = CurrentLanguage() == LanguageId::Chinese ? chinese : others;
}
