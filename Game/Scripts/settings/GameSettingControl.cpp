/*
 * Shows one settings page at a time, chosen by the tabs. Enabling hides the pages and opens the
 * first; a change of tab then swaps the page shown. The settings are saved when the application
 * quits.
 */
#include "settings/GameSettingControl.h"
#include "settings/SettingsModule.h"
#include "sound/AudioModule.h"

DESCRIBE(GameSettingControl, BaseObject, tagSelect, preferenceSettingViews);
DESCRIBE(GameSettingTag, PlaySelectItemUI, (selectShow));
DESCRIBE(GameSettingSelect, GameSettingTag);

void GameSettingControl::OnEnable() {
    BaseObject::OnEnable();
    InitShow();
}
void GameSettingControl::OnApplicationQuit() {
    BaseObject::OnApplicationQuit();
    SettingsModule->SaveSettings();
}
void GameSettingControl::InitShow() {
    // No handler while the tabs are reset, or the reset could open a page. It is back before
    // SelectIndex, which needs it to show page 0.
    tagSelect->OnChangedSelectHandle = {};
    tagSelect->Open(Action<int>());
    for (auto& page : preferenceSettingViews) page->SetActive(false);
    tagSelect->ForceResetIndex();
    tagSelect->OnChangedSelectHandle = {this, &GameSettingControl::OnChangedSelectHandle};
    tagSelect->SelectIndex(0);
}
void GameSettingControl::OnChangedSelectHandle(int tagIndex) {
    if (tagIndex < 0) return;
    if (activePreferenceSettingView) activePreferenceSettingView->SetActive(false);
    // Tab and page share an index, so both lists must keep the same order.
    activePreferenceSettingView = preferenceSettingViews[tagIndex];
    activePreferenceSettingView->SetActive(true);
    AudioModule->PlayEffect(AudioKey::TodoList_SwitchTags);
}

void GameSettingTag::OnChangeSelectState(bool isSelected) {
    PlaySelectItemUI::OnChangeSelectState(isSelected);
    if (selectShow) selectShow->SetActive(isSelected);
}
