#pragma once
#include "modules/ModuleControl.h"
#include "ui/LocalizationLabel.h"
#include "ui/VokView.h"

struct Sprite;

/// The title screen.
struct MainMenuView : VokView, ModuleControl {
    static Ref<MainMenuView> Instance() { return InstanceOf<MainMenuView>(); }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
};

/// Its buttons.
struct MainMenuViewControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void CheckShowButtons();
    void OnClickStartGame();
    void OnClickSetting();
    void OnClickAnnouncement();
    void OnClickLogOut();
    void OnClickDeleteGameData();
    void OnClickQuitGame();
    Ref<Entity> loginOutButton;                              // shows while the player is signed in
private:
    void LogOut();
    Task<> ConfirmAction();
};

/// The game's name is a picture in each language.
struct TitlePicture : LocalizeTarget {
    void OnLocalizeUpdateHandle() override;
    Ref<Sprite> chinese, others;
};
