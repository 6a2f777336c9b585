/*
 * Declares the window that asks for a number of one item, and the data a caller opens it with. The
 * caller sets the item, the limit and the callback; the type decides which tip appears beside the
 * slider.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Image;
struct LocalizationLabel;
struct Slider;

// Sell shows sale proceeds; Coin, Diamond and Shell show a shop price in that currency; Vitality
// also needs a gameId.
ENUM(ItemCountSelectType, None, Coin, Diamond, Sell, Self, Vitality, Shell);

struct ItemCountSelectOpenData : Object, IUIParam {
    string itemId, gameId;
    // At 1 or less the slider is hidden; at 0 confirming reports nothing.
    int maxCount = 1;
    Action<int> callBack;
    ItemCountSelectType type = ItemCountSelectType::None;
};

/// How many of an item, and what they bring.
struct ItemCountSelectUI : BaseObject, ModuleControl {
    void Open(Ref<ItemCountSelectOpenData> openData);
    void OnSliderValueChanged(float value);
    void UpdateSell();
    void UpdateVitality();
    void ClickClose();
    void ClickConfirm();

    Ref<Image> icon, tipImg;
    Ref<LocalizationLabel> nameLabel, sliderText, tipText;
    Ref<Slider> slider;
    Ref<Entity> tipShow;
    Ref<Entity> vitShow;    // for the strength of a small game
    Ref<LocalizationLabel> vitAddLabel, vitCurrentLabel;
    Ref<Image> vitIcon;
private:
    Ref<ItemCountSelectOpenData> data;
    int count = 1;
};
struct ItemCountSelectWindow : WindowOf<ItemCountSelectWindow, ItemCountSelectUI, ItemCountSelectOpenData> {
    bool NeedsParam() const override { return true; }
};
