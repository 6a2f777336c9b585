#pragma once
#include "player/card/DesignerPages.h"
#include "ui/WindowOf.h"

struct TabPages;

struct PlayerCustomizationUIControl : BaseObject, ModuleControl {
    void Open();
    void ClickSave();
    void ClickReset();
    void OnClose();    // asks, if something would be lost

    Ref<PlayerPortraitPanel> card;
    Ref<TabPages> tagSelectUI;
    Ref<Entity> stickerDisplayPanel, bottomBtnsRect;
private:
    void OnChangeTagIndex(int index);
    Task<> Save();
    Task<> Reset();
    Task<bool> Send(CardLook look);
    string saved;    // the card, as everybody sees it
    Task<> saving;
};
/// The designer: the player's own card, with all that he can do to it.
struct PlayerCustomizationWindow : WindowOf<PlayerCustomizationWindow, PlayerCustomizationUIControl> {
    bool AutoHideOtherWindow() const override { return true; }
    bool CanBackScreen() const override { return false; }
};
