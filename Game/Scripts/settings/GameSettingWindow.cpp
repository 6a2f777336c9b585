#include "settings/GameSettingWindow.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"
#include "ui/WindowManager.h"

DESCRIBE(GotoMainMenuButton, BaseObject, OnClickReturnMainMenu);

void GameSettingWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    SettingsModule->SaveSettings();
}
void GotoMainMenuButton::OnClickReturnMainMenu() {
    AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
    Visitor::Level()->BackToMenu();
}
