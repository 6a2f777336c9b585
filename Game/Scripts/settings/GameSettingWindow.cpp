/*
 * Saves the settings once their window has closed, as a choice by itself changes only the record
 * in memory, and runs the button to the main menu, which hides itself when that menu is already
 * the current view.
 */
#include "settings/GameSettingWindow.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"
#include "ui/ViewManager.h"
#include "views/MainMenuView.h"

DESCRIBE(GotoMainMenuButton, BaseObject, OnClickReturnMainMenu);

void GameSettingWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    SettingsModule->SaveSettings();
}
void GotoMainMenuButton::OnEnable() {
    BaseObject::OnEnable();
    if (Visitor::View->IsCurrentView<MainMenuView>()) entity->SetActive(false);    // he is there
}
void GotoMainMenuButton::OnClickReturnMainMenu() {
    AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
    Visitor::Level()->BackToMenu();
}
