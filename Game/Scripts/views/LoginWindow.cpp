/*
 * Gives the account service's login windows a place in the game's own window system. Showing it
 * opens the login window, and each closed window leads to a look at the list of those still open;
 * when that is empty, this one closes too. Closing it from outside takes the remaining ones along.
 */
#include "views/LoginWindow.h"
#include "account/anti/AntiSaveDB.h"
#include "account/login/AccountLoginSystem.h"
#include "account/login/UserLoginWindow.h"
#include "frame/Visitor.h"
#include "ui/WindowManager.h"

DESCRIBE(LoginWindow, BaseGamePopupWindow);

using WendleGameService::AccountLoginSettings, WendleGameService::AccountLoginSystem, WendleGameService::LoginChannel;
using WendleGameService::UserLogin::ALGUIControl, WendleGameService::UserLogin::ALWindow;

void LoginWindow::Show() { Visitor::Window->Open(Instance()); }
void LoginWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    isModal = false;    // those windows bring a backdrop
}
void LoginWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    // Joined before the first login window opens, so that no closing is missed.
    ALWindow::On_ClosedHandle() += {this, &LoginWindow::OnClosedHandle};
    auto system = AccountLoginSystem::Instance();
    if (system->curLoginChannel == LoginChannel::OFFICAL)
        system->StartSystem(AccountLoginSettings::Instance()->projectName, true, false);
    StartLoginAndAnti();
}
void LoginWindow::OnClosing() {
    BaseGamePopupWindow::OnClosing();
    // Must come before the windows are closed below, or their closing would call back into Close
    // while this window is already closing.
    ALWindow::On_ClosedHandle() -= {this, &LoginWindow::OnClosedHandle};
    ALGUIControl::CloseAllWindows();    // they have no other place
}
void LoginWindow::StartLoginAndAnti() { WendleGameService::UserLogin::UserLoginWindow::Open({}, true); }
void LoginWindow::OnClosedHandle(Ref<ALWindow>) { On_WindowChangeHandle(); }
void LoginWindow::On_WindowChangeHandle() {
    if (ALGUIControl::CurrentWindowList().IsEmpty()) Close();
}

void LoginWindow::ClearBirtday() {
    AntiSaveSystem::SetString("BirthDay", "");
    AntiSaveSystem::SetString("IsRegistered", "0");
}
void LoginWindow::ResaveBirtday(const string& birthday) {
    // An empty birthday leaves both entries as they are.
    if (birthday.empty()) return;
    AntiSaveSystem::SetString("BirthDay", birthday);
    AntiSaveSystem::SetString("IsRegistered", "1");
}
