#include "settings/GameSettingWindow.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "settings/SettingsModule.h"
#include "ui/WindowManager.h"
#include "views/AudioModule.h"

DESCRIBE(GameSettingWindow, BaseGamePopupWindow);
DESCRIBE(GotoMainMenuButton, BaseObject, OnClickReturnMainMenu);

void GameSettingWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    SettingsModule->SaveSettings();
}
void GotoMainMenuButton::OnClickReturnMainMenu() {
    AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
    Visitor::Window->CloseAll(true);
    Visitor::Level()->BackToMenu();
}
