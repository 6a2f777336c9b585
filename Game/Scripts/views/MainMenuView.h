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
    void OnClickDeleteGameData() { AskToBeginAnew(); }
    static void AskToBeginAnew();
    void OnClickQuitGame();
    /// The player's whole save becomes another one, by default a new island: he comes to the menu, and it loads.
    /// False: all is as it was, and he has heard so.
    static Task<bool> BeginAnew(Dictionary<string, string> save = {});
    Ref<Entity> loginOutButton;    // shows while the player is signed in
private:
    void LogOut();
};

/// The game's name is a picture in each language.
struct TitlePicture : LocalizeTarget {
    void OnLocalizeUpdateHandle() override;
    Ref<Sprite> chinese, others;
};
