#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;

/// A wish that was granted: what its entry tells, the entry, and the list of them.
struct WishItemData : SelectItemData {
    string text;
};
struct WishItem : PlaySelectItemUIAT<WishItemData> {
    void OnLoadData() override;
};
struct WishList : GameSelectUIAT<WishItem, WishItemData> {};

/// Shows the coins and sells wishes.
struct WellUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void Open() { ShowWishes(); }
    void OnClickWish(string text);

    Ref<LocalizationLabel> coinLabel;    // the template's objects of these names
    Ref<Entity> sparkle, nobody;
    Ref<WishList> wishes;
private:
    void ShowCoins(int coins);
    void ShowWishes();
    Routine Sparkle(float seconds);
};

/// The window around it: WellWindow::Instance()->Show();
struct WellWindow : WindowOf<WellWindow, WellUIControl> {};
